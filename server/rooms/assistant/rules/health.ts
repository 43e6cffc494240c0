import type { IsoDay } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import type { Answer } from '../told'
import { hurts } from './complaints'
import { said } from './trends'
import { ALLERGY, ASKS_OF_HEALTH, CONDITION, DIET, INJURY, MEDICATION, mentions, PREGNANCY, sentencesOf } from './words'

/*
 * What has to be minded for long in a client's training and meals, wherever it was told.
 */

export const HEALTH = [
  { title: 'Allergy or intolerance', category: 'medical', stems: ALLERGY },
  { title: 'Injury or operation', category: 'medical', stems: INJURY },
  { title: 'Pregnancy', category: 'medical', stems: PREGNANCY },
  { title: 'Medication', category: 'medical', stems: MEDICATION },
  { title: 'Medical condition', category: 'medical', stems: CONDITION },
  { title: 'How they eat', category: 'nutrition', stems: DIET },
] as const

/** "None that I know of" and "Nothing new this week", but not "No nuts" or "No, only my knee". */
const NONE =
  /^[^\p{L}1-9]*(?:(?:no|nope|none|not|nothing|never|n\/a|all (?:good|fine|well)|οχι|δεν|τιποτα|καθολου|ολα καλα|(?:κανεν|καμι)\p{L}*|nein|nichts|kein\p{L}*)(?!\p{L})(?:\P{L}|(?:any|known|food|new|ones?|changes?|so|far|yet|this|week|thanks?|you|of|these|that|i|know|have|had|am|aware|or|and|serious|εχω|γνωστ\p{L}*|τροφικ\p{L}*|η|allerg\p{L}*|intoleran\p{L}*|injur\p{L}*|surger\p{L}*|operations?|medic\p{L}*|conditions?|problems?|issues?|pain|αλλεργ\p{L}*|δυσανεξ\p{L}*|τραυματ\p{L}*|φαρμακ\p{L}*)(?!\p{L}))*)?$/u

export const isAboutAllergy = ({ question, text }: Answer): boolean =>
  mentions(`${question} ${text}`, ALLERGY) && !mentions(text, NONE)

/** Whether an answer tells of an injury, also one of years ago that has healed: intake forms ask for these. */
export const isAboutInjury = ({ question, text }: Answer): boolean =>
  [question, text].some((words) => hurts(words) || mentions(words, INJURY)) && !mentions(text, NONE)

export const isAboutHealth = (text: string): boolean => HEALTH.some(({ stems }) => mentions(text, stems))

/** "Broke my arm" and "I am pregnant" are no routine. How somebody eats is. */
export const isMedical = (text: string): boolean =>
  HEALTH.some(({ category, stems }) => category === 'medical' && mentions(text, stems)) && !mentions(text, NONE)

/** An answer with its question; what was written without one as it stands. */
export const lineOf = ({ question, text }: Answer) => (question ? said(question, text) : text)

const asksOfHealth = ({ question, isOfHealth }: Answer) => isOfHealth || mentions(question, ASKS_OF_HEALTH)

/** What a form of the beginning asked about their health, unless the answer is "no". */
export const healthInForm = (answers: Answer[]): string[] =>
  answers
    .filter((one) => asksOfHealth(one) || isAboutHealth(lineOf(one)) || hurts(lineOf(one)))
    .filter((one) => !mentions(one.text, NONE))
    .map(lineOf)

export interface Told extends Answer {
  day: IsoDay
}

/**
 * All that was said of it in passing, newest first. Each is told whole, as the allergies may stand in the next sentence,
 * and with its day, as it may have been taken back or have healed since.
 */
export function healthTold(told: Told[]): string[] {
  // Blood pressure may be asked for every day.
  const isFigure = ({ question, text }: Told) => question !== '' && /^\d/.test(text)
  const lasting = told.filter((one) => isAboutHealth(lineOf(one)) && !isFigure(one) && !mentions(one.text, NONE))
  // What is said every week stands there once, with its last day.
  const lastDays = new Map(lasting.sort((a, b) => a.day.localeCompare(b.day)).map((one) => [lineOf(one), one.day]))
  return [...lastDays]
    .sort(([, a], [, b]) => b.localeCompare(a))
    .map(([line, day]) => `${formatDayMonthYear(day)}: ${line}`)
}

/** Operations, fractures and the like, of all times: what only hurt for a while is told by `complaintsSince`. */
export const injuriesIn = (told: Told[]): { day: IsoDay; texts: string[] }[] =>
  told
    .map(({ day, question, text }) => ({
      day,
      texts:
        mentions(question, INJURY) && !mentions(text, NONE)
          ? [said(question, text)]
          : sentencesOf(text).filter((sentence) => mentions(sentence, INJURY) && !mentions(sentence, NONE)),
    }))
    .filter(({ texts }) => texts.length > 0)
    .sort((a, b) => b.day.localeCompare(a.day))

import type { IsoDay } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { groupBy } from '@/lib/base/objects'
import type { Answer, CheckIn } from '../told'
import { complaintsInAnswer, hurts, isNo, namesRegion, tellsOf } from './complaints'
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

/** Whether something is about an injury, also one of years ago that has healed, or that there was none. */
export const isAboutInjury = ({ question, text }: Answer): boolean =>
  [question, text].some((words) => hurts(words) || mentions(words, INJURY))

export const isAboutHealth = (text: string): boolean => HEALTH.some(({ stems }) => mentions(text, stems))

const TELLS_OF_ILLNESS = HEALTH.filter(({ category }) => category === 'medical').map(({ stems }) => tellsOf(stems))

/** "Broke my arm" and "I am pregnant" are no routine. How somebody eats is. */
export const isMedical = (text: string): boolean => TELLS_OF_ILLNESS.some((tells) => tells(text))

/** An answer with its question; what was written without one as it stands. */
export const lineOf = ({ question, text }: Answer) => (question ? said(question, text) : text)

export interface Told extends Answer {
  day: IsoDay
}

/** What is told every week, if only with another figure, counts once, on its last day. Newest first. */
export function eachOnce<One extends Told>(told: One[]): One[] {
  const contentOf = (one: One) => (one.question ? lineOf(one).replace(/\d+/g, '') : one.text)
  const last = new Map(told.toSorted((a, b) => a.day.localeCompare(b.day)).map((one) => [contentOf(one), one]))
  return [...last.values()].sort((a, b) => b.day.localeCompare(a.day))
}

/** Whatever was answered to a question about health, and what other answers tell of it. */
export function tellsOfHealth(one: Answer): boolean {
  const line = lineOf(one)
  return one.isOfHealth || mentions(one.question, ASKS_OF_HEALTH) || isAboutHealth(line) || hurts(line)
}

export const healthInForms = (forms: CheckIn[]): Told[] =>
  eachOnce(forms.flatMap(({ day, answers }) => answers.filter(tellsOfHealth).map((one) => ({ ...one, day }))))

/**
 * The other answers in forms of the beginning. "Anything that you never order? Shrimp, I swell up" has no word to look
 * for: the coach reads them all.
 */
export const restOfForms = (forms: CheckIn[], isTold: (one: Answer) => boolean): string[] =>
  forms.flatMap(({ category, name, day, answers }) => {
    const rest = category === 'feedback' ? [] : answers.filter((one) => !isTold(one))
    return rest.length > 0
      ? `The rest of “${name}”, ${formatDayMonthYear(day)}, may tell more: ${rest.map(lineOf).join(' · ')}`
      : []
  })

/** What was said of it in passing: whole, as the allergies may stand in the next sentence. */
export const healthTold = (told: Told[]): Told[] => eachOnce(told.filter((one) => isAboutHealth(lineOf(one))))

/** With its day, as it may have been taken back or have healed since. */
export const datedLine = (one: Told) => `${formatDayMonthYear(one.day)}: ${lineOf(one)}`

/**
 * What was answered with a bare "no" on one day stands in one line. The library asks so that a "no" is good news: "Cleared
 * for exercise?" is the coach's own question, and comes first.
 */
export function datedLines(told: Told[]): { lines: string[]; noes: string[] } {
  const isAnsweredNo = ({ question, text }: Told) => question !== '' && isNo(text)
  const noes = groupBy(
    told.filter(isAnsweredNo).sort((a, b) => Number(a.isOfHealth ?? false) - Number(b.isOfHealth ?? false)),
    ({ day, text }) => `${formatDayMonthYear(day)}, answered “${text.trim()}”`,
  )
  return {
    lines: told.filter((one) => !isAnsweredNo(one)).map(datedLine),
    noes: [...noes].map(([answered, all]) => `${answered}: ${all.map(({ question }) => question).join(' · ')}`),
  }
}

/** What hurt at any time. */
export const painsIn = (told: Told[]): { day: IsoDay; texts: string[] }[] =>
  eachOnce(told).map((one) => ({ day: one.day, texts: complaintsInAnswer(one) }))

/** All that was said of a joint: "rolled my ankle", that it is fine again, and also how a shoulder press went. */
export const saidOfJoints = (told: Told[]): { day: IsoDay; texts: string[] }[] =>
  eachOnce(told).map(({ day, text }) => ({ day, texts: sentencesOf(text).filter(namesRegion) }))

/** Operations, fractures and the like, of all times. */
export const injuriesIn = (told: Told[]): { day: IsoDay; texts: string[] }[] =>
  eachOnce(told).map(({ day, question, text }) => ({
    day,
    texts: mentions(question, INJURY)
      ? [said(question, text)]
      : sentencesOf(text).filter((sentence) => mentions(sentence, INJURY)),
  }))

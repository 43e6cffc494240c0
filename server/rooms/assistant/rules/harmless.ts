import { UNIT_NAMES } from '@/data/import/headings'
import { normalizeSearchText } from '@/lib/base/search'
import type { Answer } from '../told'
import { isAboutSoreness, isNo, namesRegion } from './complaints'
import {
  ALARMING,
  BODY_REGIONS,
  CONDITION,
  DISCOMFORT,
  END,
  INJURY,
  MEDICATION,
  mentions,
  ofWords,
  PREGNANCY,
} from './words'

/*
 * Which answers of a check-in are plainly harmless. Of a client's own words only a few whole answers are: "Fine", or "No"
 * to "Any pain?". All else that they write is for the coach to judge: no list of worrying words would ever be complete.
 */

const whole = (...texts: string[]) => new RegExp(`^(${texts.join('|')})[^\\p{L}\\d]*$`, 'u')
const WELL = whole(
  '((all|very|really|pretty) )?(fine|good|great|perfect|well|ok|okay)(,? (thanks|thank you))?',
  '((ολα|πολυ) )?(καλα|τελεια|μια χαρα)(,? ευχαριστω)?',
)
const YES = whole('yes', 'yep', 'ναι')
/** It takes over whatever was asked. */
export const isYes = (text: string) => YES.test(normalizeSearchText(text).trim())
const ZERO = whole('0( ?/ ?\\d+)?')
const NUMBER = /^[\d\s.,:/%+-]+/
/** "7-8" and "82.4 kg" */
function isNumber(words: string): boolean {
  const unit = words.replace(NUMBER, '')
  return unit !== words && (unit === '' || UNIT_NAMES.has(unit))
}
const WORSE = ofWords(`worse${END}`, 'χειροτερ')
const ASKS_FOR_MORE = /^((is|was) there )?anything else|^κατι αλλο/

/** "Fine :(" and "Good?" A thumb up says no more than the words. */
const SPEAKING_MARKS = /[^\p{L}\p{N}\s.,!'/%+👍\p{Emoji_Modifier}-]/u

const names = (text: string, ...topics: RegExp[]) => topics.some((stems) => mentions(text, stems))

/** The words of a question for pain besides the pain and its place. None may turn it round, as "gone" and "less" do. */
const ASKING = new RegExp(
  '^(any|new|anything|anywhere|that|did|do|does|have|had|is|are|was|were|there|you|your|how|much|level|in|at|the|an?|or|and' +
    '|this|past|last|week|moment|today|ειχεσ|εχεισ|καθολου|καποι\\p{L}*|καπου|κατι|σε|σου|τ?[οη]|τη?ν|στ[οη]ν?|αυτη|εβδομαδα|σημερα)$',
  'u',
)
const TOPIC = new RegExp(
  [DISCOMFORT, ALARMING, ...Object.values(BODY_REGIONS)].map(({ source }) => `${source}\\p{L}*`).join('|') +
    '|(during|after) (your |the )?(training|workouts?)',
  'gu',
)

/** Whether a question asks for pain and nothing else, so that "no" is good news. "Has the pain gone?" does not. */
const asksForPain = (question: string) =>
  (
    normalizeSearchText(question)
      .replace(TOPIC, ' ')
      .match(/\p{L}+/gu) ?? []
  ).every((word) => ASKING.test(word))

const ABSENCE = /pain[ -]?free|without (any )?pain/
/** "Were you pain-free this week?": here "yes" is the good news. */
const asksForAbsence = (question: string) => {
  const asked = normalizeSearchText(question).replace(/train(ed)?(?!\p{L})/u, '')
  return ABSENCE.test(asked) && asksForPain(asked.replace(ABSENCE, ''))
}

/** Numbers, scores and chosen options are understood, unless a "no" may be bad news or nobody knows a scale's good end. */
export function isHarmless({ question, text, score, given }: Answer): boolean {
  const words = normalizeSearchText(text).trim()
  if (given === 'unheard' || (given === 'written' && SPEAKING_MARKS.test(words))) return false
  const isOfPain = names(question, DISCOMFORT, ALARMING)
  const isOfBody = isOfPain || namesRegion(question)
  if (score) {
    const isClear = isOfPain ? isAboutSoreness(question) || !ABSENCE.test(normalizeSearchText(question)) : !isOfBody
    return isClear || score.direction !== 'neutral'
  }
  if (WELL.test(words)) return true
  if (isOfBody) {
    if (isNo(text) || ZERO.test(words)) return isOfPain && asksForPain(question)
    return isYes(text) && asksForAbsence(question)
  }
  if (given === 'written') return isNumber(words) || (isNo(text) && ASKS_FOR_MORE.test(normalizeSearchText(question)))
  return !names(text, WORSE) && (isNo(text) || !names(question, INJURY, PREGNANCY, MEDICATION, CONDITION))
}

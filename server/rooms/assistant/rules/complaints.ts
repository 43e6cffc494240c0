import { normalizeSearchText } from '@/lib/base/search'
import type { Answer, WorkoutWords } from '../told'
import { isNearBottom, isNearTop } from './scores'
import { said } from './trends'
import {
  ALARMING,
  BODY_PARTS,
  BODY_REGIONS,
  COMPLAINS_OF,
  DISCOMFORT,
  END,
  mentions,
  ofWords,
  sentencesOf,
} from './words'

/*
 * What a client says of pain. Check-ins ask about it every week, so a "no" must not read like a complaint.
 */

const PAIN = `(pain|aches?|soreness|stiffness|discomfort|niggles?|injury|injuries|πον(οσ|ο|οι|ουσ)|ενοχλησ(η|εισ))${END}`
const CANNOT = "(can['’]?t|cannot|couldn['’]?t|δεν μπορω) .{0,80}"

/** Ways to say that nothing hurts. "I can't squat without pain" is none of them. */
const DENIALS = new RegExp(
  ofWords(
    `(no|zero|not any|(?<!${CANNOT})without) (\\p{L}+ ){0,2}${PAIN}`,
    `(not|no longer|(is|are|was|were)n['’]t) (\\p{L}+ )?(sore|painful|stiff|hurting|aching)${END}`,
    `(no longer|(does|do|did)( not|n['’]t)) (\\p{L}+ )?(hurts?|aches?)${END}`,
    `pain([ -]?free|less)${END}`,
    `((?<!${CANNOT})χωρισ|(κανεν|καμι)\\p{L}*|δεν) (\\p{L}+ )?${PAIN}`,
    'δεν (\\p{L}+ )?(πονα|πονε|ενοχλ)\\p{L}*',
  ),
  'gu',
)

/** "No pain, except in my hip": what comes after is none of the denial. */
const ENDS_DENIAL = ofWords(
  `(but|except|apart from|until|still|worse)${END}`,
  `(αλλα|εκτοσ|μεχρι|ακομ[αη]|χειροτερ\\p{L}*)${END}`,
)

function exceptionIn(text: string): string {
  const words = normalizeSearchText(text)
  const at = words.search(ENDS_DENIAL)
  return at < 0 ? '' : words.slice(at)
}

const withoutDenials = (text: string) => normalizeSearchText(text).replace(DENIALS, '')
export const namesRegion = (text: string) => Object.values(BODY_REGIONS).some((stems) => mentions(text, stems))
const namesBody = (text: string) => namesRegion(text) || mentions(text, BODY_PARTS)
export const hurts = (text: string) =>
  DISCOMFORT.test(withoutDenials(text)) ||
  (mentions(text, COMPLAINS_OF) && namesBody(text)) ||
  (mentions(text, DISCOMFORT) && namesRegion(exceptionIn(text)))

const NOTHING = ofWords(
  `^(no|nope|none|nothing|never|n/a|all (good|fine|well)|οχι|(κανεν|καμι)\\p{L}*|τιποτα|καθολου|ολα καλα|nein|keine?)${END}`,
)
const BARE_NO = new RegExp(`${NOTHING.source}[^\\p{L}\\d]*$`, 'u')
/** Such a word and nothing else. */
export const isNo = (text: string) => mentions(text.trim(), BARE_NO)

const WELL = ofWords(`(fine|good|great|ok|okay|better|gone|καλα|καλυτερα|τελεια|ενταξει)${END}`)
const YES = ofWords(`^(yes|yeah|yep|ναι)${END}`)

/** "Did you train pain-free?" and "Is your knee better?" ask for pain as well, but there "no" tells of it. */
const GONE = ofWords(
  `(pain[ -]?(free|less)|without (any )?pain|better|gone|healed|recovered)${END}`,
  `(καλυτερα|περασε|χωρισ πονο)${END}`,
)
const asksIfGone = (question: string) =>
  mentions(question, GONE) && (mentions(question, DISCOMFORT) || namesRegion(question))

/** Whether an answer to a question about pain says that there is none. */
function isDenial({ question, text, score }: Answer): boolean {
  const isGone = asksIfGone(question)
  if (score) return isGone ? isNearTop(score) : isNearBottom(score)
  if (exceptionIn(text)) return false
  if (!/\p{L}/u.test(text) || withoutDenials(text) !== normalizeSearchText(text)) return true
  const isNegative = mentions(text.trim(), NOTHING)
  const isYes = mentions(text.trim(), YES)
  const isWell = mentions(text, WELL)
  return isGone ? !isNegative && (isYes || isWell) : isNegative || (isWell && !isYes)
}

/** "How sore were you?" asks for tired muscles, unless it names a joint. */
export const isAboutSoreness = (question: string) => mentions(question, SORENESS) && !namesRegion(question)
const SORENESS = ofWords('sore')

export const complaintsIn = (text: string): string[] => sentencesOf(text).filter(hurts)

/** "Any pain?" is no complaint until the answer makes it one: "left knee" does, "no" does not. */
export function complaintsInAnswer(answer: Answer): string[] {
  const { question, text, score } = answer
  const own = complaintsIn(text)
  const isAsked = hurts(question) || asksIfGone(question)
  if (own.length > 0 || !isAsked || (score && isAboutSoreness(question)) || isDenial(answer)) return own
  return [namesRegion(text) ? text : said(question, text)]
}

/** After a workout: how much it hurt and where, and what the notes say of it. */
export const complaintsAfter = ({ pain, answers }: WorkoutWords): string[] => [
  ...(pain ? [pain] : []),
  ...answers.flatMap(complaintsInAnswer),
]

/** Whether a text tells of something, and not that it is absent: "No chest pain or dizziness". */
export function tellsOf(stems: RegExp) {
  const no = ofWords('no', 'not', 'never', 'χωρισ', 'δεν').source
  const stem = `(${stems.source})\\p{L}*`
  const denial = new RegExp(`${no} (\\p{L}+ )?${stem}((,| or| nor| η) ${stem})*`, 'gu')
  return (text: string) => stems.test(normalizeSearchText(text).replace(denial, ''))
}

/** Whether a text names a reason not to wait until tomorrow. */
export const isAlarming = tellsOf(ALARMING)

import { normalizeSearchText } from '@/lib/base/search'
import type { Answer } from '../material'
import { ALARMING, BODY_REGIONS, DISCOMFORT, END, mentions, ofWords, sentencesOf } from './words'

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
    `((?<!${CANNOT})χωρισ|κανεν\\p{L}*|δεν) (\\p{L}+ )?${PAIN}`,
    'δεν (\\p{L}+ )?(πονα|πονε|ενοχλ)\\p{L}*',
  ),
  'gu',
)

const withoutDenials = (text: string) => normalizeSearchText(text).replace(DENIALS, '')
const hurts = (text: string) => DISCOMFORT.test(withoutDenials(text))

const ALL_WELL = ofWords(
  `^(no|nope|none|nothing|never|n/a|οχι|κανεν\\p{L}*|τιποτα|καθολου)${END}`,
  `(fine|good|great|ok|okay|better|gone|καλα|καλυτερα|τελεια|ενταξει)${END}`,
)
/** On a scale of pain, up to here is next to none. */
const HARDLY_ANY = 3

export const complaintsIn = (text: string): string[] => sentencesOf(text).filter(hurts)

/** "Any pain?" is no complaint until the answer makes it one: "left knee" does, "no" does not. */
export function complaintsInAnswer({ question, text, score }: Answer): string[] {
  const own = complaintsIn(text)
  if (own.length > 0 || !hurts(question)) return own
  const isDenied = mentions(text.trim(), ALL_WELL) || withoutDenials(text) !== normalizeSearchText(text)
  if (score === undefined ? isDenied || !/\p{L}/u.test(text) : score <= HARDLY_ANY) return []
  const namesRegion = Object.values(BODY_REGIONS).some((stems) => mentions(text, stems))
  return [namesRegion ? text : `${question} ${text}`]
}

/** "No chest pain or dizziness" */
const NO_ALARM = new RegExp(
  `${ofWords('no', 'not', 'never', 'χωρισ', 'δεν').source} (\\p{L}+ )?${ALARMING.source}\\p{L}*((,| or| nor| η) ${ALARMING.source}\\p{L}*)*`,
  'gu',
)

/** Whether a text names a reason not to wait until tomorrow. */
export const isAlarming = (text: string) => ALARMING.test(normalizeSearchText(text).replace(NO_ALARM, ''))

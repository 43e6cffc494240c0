import { normalizeSearchText } from '@/lib/base/search'

/**
 * Stems in English and Greek, as search text is folded: without accents, and with σ for a final ς. JavaScript's `\b`
 * knows no Greek letters, so `ofWords` ties a stem to the beginning of a word.
 */
type Stems = Record<string, RegExp>

export const ofWords = (...stems: string[]) => new RegExp(`(?<!\\p{L})(${stems.join('|')})`, 'u')

/** The end of a word. */
export const END = '(?!\\p{L})'

export const BODY_REGIONS: Stems = {
  lower_back: ofWords(`(lower back|back pain|lumbar)${END}`, `μεση(σ)?${END}`, 'οσφυ'),
  neck: ofWords(`neck${END}`, 'αυχεν'),
  shoulder: ofWords(`shoulders?${END}`, `ωμ(οσ|ο|ου|οι|ουσ|ων)${END}`),
  elbow: ofWords(`elbows?${END}`, 'αγκων'),
  wrist: ofWords(`wrists?${END}`, `καρπ(οσ|ο|ου|οι|ουσ)${END}`),
  hip: ofWords(`hips?${END}`, 'ισχι'),
  knee: ofWords(`knees?${END}`, 'γονατ'),
  ankle: ofWords(`ankles?${END}`, 'αστραγαλ'),
}

export const DISCOMFORT = ofWords(
  `(pain|painful|hurts?|hurting|sore|aches?|aching|tweak(ed)?|strain(ed)?|stiff|twinge|niggle)${END}`,
  'injur',
  'πον(?!ηρ)',
  'τραυματ',
  'ενοχλ',
)

export const INJURY = ofWords(
  `(surger(y|ies)|operations?|operated|torn|sprained)${END}`,
  'fractur',
  'diagnos',
  'χειρουργ',
  'καταγμα',
)

/** Reasons not to wait until tomorrow. */
export const ALARMING = ofWords(
  `(chest pain|faint(ed|ing)?|dizzy|dizziness|numb(ness)?|can'?t (walk|breathe)|emergency|hospital|panic attack)${END}`,
  'λιποθυμ',
  'νοσοκομει',
  'ζαλη',
  'ζαλι[ζσ]',
)

export const TOPICS: Stems = {
  Sleep: ofWords('sleep', `tired${END}`, 'insomnia', 'υπνο', 'κουρασ'),
  Stress: ofWords('stress', 'overwhelm', 'anxi', 'στρεσ', 'αγχο'),
  Hunger: ofWords(`(hungry|hunger)${END}`, 'craving', 'πεινα'),
  'Eating out': ofWords('restaurant', 'eating out', 'take ?away', 'εστιατορ'),
  Travel: ofWords('travel', `(trip|flight)${END}`, 'holiday', 'vacation', 'ταξιδ', 'διακοπ'),
  Motivation: ofWords('motivat', `give up${END}`, 'κινητρ'),
  'Time to train': ofWords('no time', 'busy', 'overtime', 'δεν προλαβα'),
  Soreness: ofWords('sore', 'πιασμεν'),
}

export const mentions = (text: string, stems: RegExp) => stems.test(normalizeSearchText(text))

/** The sentences of a text, each with its closing mark. */
export const sentencesOf = (text: string) =>
  text
    .match(/[^.!?;\n]+[.!?;]*/g)
    ?.map((one) => one.trim())
    .filter(Boolean) ?? []

export const cut = (text: string, length: number) =>
  text.length <= length ? text : `${text.slice(0, length - 1).trimEnd()}…`

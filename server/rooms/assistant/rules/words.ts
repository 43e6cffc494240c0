import { normalizeSearchText } from '@/lib/base/search'

/** What clients write about, by stems in English and Greek (without accents). */
type Stems = Record<string, RegExp>

export const BODY_REGIONS: Stems = {
  lower_back: /\b(lower back|back pain|lumbar)\b|μεση/,
  neck: /\bneck\b|αυχεν/,
  shoulder: /\bshoulders?\b|\bωμο/,
  elbow: /\belbows?\b|αγκων/,
  wrist: /\bwrists?\b|\bκαρπ/,
  hip: /\bhips?\b|ισχι/,
  knee: /\bknees?\b|γονατ/,
  ankle: /\bankles?\b|αστραγαλ/,
}

export const DISCOMFORT =
  /\b(pain|painful|hurts?|hurting|sore|aches?|aching|tweak(ed)?|strain(ed)?|injur\w*|stiff|twinge|niggle)\b|πον|τραυματ|ενοχλ/

/** Reasons not to wait until tomorrow. */
export const ALARMING =
  /\b(chest pain|faint(ed|ing)?|dizzy|dizziness|numb(ness)?|can'?t (walk|breathe)|emergency|hospital|panic attack)\b|λιποθυμ|νοσοκομει|ζαλη/

export const TOPICS: Stems = {
  Sleep: /\bsleep\w*|\btired\b|insomnia|υπνο|κουρασ/,
  Stress: /\bstress\w*|overwhelm\w*|anxi\w*|στρες|αγχο/,
  Hunger: /\bhungry\b|\bhunger\b|cravings?|πεινα/,
  'Eating out': /restaurant|eating out|take ?away|εστιατορ/,
  Travel: /\btravel\w*|\btrip\b|\bflight\b|holiday|vacation|ταξιδ|διακοπ/,
  Motivation: /motivat\w*|\bgive up\b|κινητρ/,
  'Time to train': /no time|busy|overtime|δεν προλαβα/,
  Soreness: /\bsore\w*|πιασμεν/,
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

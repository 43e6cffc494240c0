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
  lower_back: ofWords(
    `((lower|my|her|his|their|bad|sore|stiff|tight) back(?! squat)|back (pains?|hurts?|aches?|spasms?)|lumbar)${END}`,
    `μεση(σ)?${END}`,
    'οσφυ',
  ),
  neck: ofWords(`neck${END}`, 'αυχεν'),
  shoulder: ofWords(`shoulders?${END}`, `ωμ(οσ|ο|ου|οι|ουσ|ων)${END}`),
  elbow: ofWords(`elbows?${END}`, 'αγκων'),
  wrist: ofWords(`wrists?${END}`, `καρπ(οσ|ο|ου|οι|ουσ)${END}`),
  hip: ofWords(`hips?${END}`, 'ισχι'),
  knee: ofWords(`knees?${END}`, 'γονατ'),
  ankle: ofWords(`ankles?${END}`, 'αστραγαλ'),
}

export const DISCOMFORT = ofWords(
  `(pains?|painful|hurts?|hurting|sore(ness)?|ache[sd]?|achy|aching|tweak(ed)?|strain(ed)?|stiff(ness)?|twinges?|niggles?)${END}`,
  `(discomfort|spasms?|sprain(ed)?|tend[io]nitis|sciatica|hernia(ted)?|pulled a muscle)${END}`,
  'injur',
  'πον(?!ηρ)',
  'τραυματ',
  'ενοχλ',
  'στραμπουλ',
  'διαστρεμμα',
  `θλαση(σ)?${END}`,
  'τενοντιτιδ',
  'ισχιαλγι',
)

/** These tell of pain beside a part of the body: a week may be tight, a day spent in bed, and a photo taken. */
export const COMPLAINS_OF = ofWords(
  `(tight(ness)?|cramp(s|ed|ing)?|twisted|pulled (my|something)|tore|torn|swollen|swelling|inflamed)${END}`,
  `(bothers|bothering|killing me|gave way|acting up|giving me trouble|clicks|clicking|numb(ness)?|tingl(es|ing))${END}`,
  `((a bit|a little|feels?|felt|is) off|threw (my|out my)|back went out)${END}`,
  'σφιγμεν',
  'πιαστηκ',
  'πιασμεν',
  'πιασιμο',
  'πρησ(τ|μεν)',
  'πρηξιμο',
  'μουδια',
  'τραβηξ',
  'τραβηγμα',
  'χτυπησα τ(ο|ον|ην) ',
)

/** Parts of the body beside the regions that are counted. */
export const BODY_PARTS = ofWords(
  `(back|hamstrings?|quads?|groin|cal(f|ves)|shins?|achilles|glutes?|heels?|foot|feet|arms?|legs?|hands?|ribs?|muscle)${END}`,
  `(πλατη(σ)?|μυσ?|ποδι(α|ου)?|χερι(α|ου)?|γαμπα|τενοντα)${END}`,
)

export const INJURY = ofWords(
  `(surger(y|ies)|operations?|operated|torn)${END}`,
  'fractur',
  'diagnos',
  'χειρουργ',
  'καταγμα',
)

export const ALLERGY = ofWords(
  // "Nussallergie" and "Laktoseintoleranz", too.
  '\\p{L}*allerg',
  '\\p{L}*intoleran',
  "(not|cannot|(ca|do|does)n['’]t) tolerate",
  'anaphyla',
  'epipen',
  'coeliac',
  'celiac',
  'αλλεργ',
  'δυσανεξ',
)

/** Reasons not to wait until tomorrow. */
export const ALARMING = ofWords(
  `(chest pains?|pain in (my|the) chest|faint(ed|ing)?|dizzy|dizziness|numb(ness)?|can'?t (walk|breathe)|emergency|hospital|panic attack)${END}`,
  'λιποθυμ',
  'νοσοκομει',
  'ζαλη',
  'ζαλι[ζσ]',
  'πον(οσ?|αει|ουσε) (\\p{L}+ )?στηθοσ',
  'δυσπνοι',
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

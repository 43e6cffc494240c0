import { normalizeSearchText } from '@/lib/base/search'

/**
 * Stems in English and Greek, as search text is folded: without accents, and with σ for a final ς. JavaScript's `\b`
 * knows no Greek letters, so `ofWords` ties a stem to the beginning of a word.
 */
type Stems = Record<string, RegExp>

export const ofWords = (...stems: string[]) => new RegExp(`(?<!\\p{L})(${stems.join('|')})`, 'u')

/** The end of a word. */
export const END = '(?!\\p{L})'

/** Many an injury names its place without saying so: a torn ACL is one of the knee. */
export const BODY_REGIONS: Stems = {
  lower_back: ofWords(
    `((lower|my|your|her|his|their|bad|sore|stiff|tight) back(?! squat)|back (pains?|hurts?|aches?|spasms?)|lumbar)${END}`,
    `μεση(σ)?${END}`,
    'οσφυ',
    '(herniated|slipped|bulging) dis[ck]',
    `sciatica${END}`,
    'ισχιαλγι',
    'bandscheibe',
  ),
  neck: ofWords(`neck${END}`, 'αυχεν'),
  shoulder: ofWords(`(shoulders?|rotator cuff)${END}`, `ωμ(οσ|ο|ου|οι|ουσ|ων)${END}`),
  elbow: ofWords(`elbows?${END}`, 'αγκων'),
  wrist: ofWords(`wrists?${END}`, `καρπ(οσ|ο|ου|οι|ουσ)${END}`),
  hip: ofWords(`hips?${END}`, 'ισχι'),
  knee: ofWords(`(knees?|acl|meniscus)${END}`, 'γονατ', 'μηνισκ', 'kreuzband'),
  ankle: ofWords(`ankles?${END}`, 'αστραγαλ'),
}

export const DISCOMFORT = ofWords(
  `(pains?|painful|hurts?|hurting|sore(ness)?|ache[sd]?|achy|aching|tweak(ed)?|strain(ed)?|stiff(ness)?|twinges?|niggles?)${END}`,
  `(discomfort|spasms?|sprain(ed)?|tend[io]nitis|sciatica|hernia(ted)?|pulled a muscle)${END}`,
  'injur',
  'impinge',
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
  `(tight(ness)?|cramp(s|ed|ing)?|pop(ped)?|twisted|pulled (my|something)|tore|torn|swollen|swelling|inflamed)${END}`,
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
  `(surger(y|ies)|operations?|operated|torn|(slipped|bulging) (a )?dis[ck])${END}`,
  'injur',
  'τραυματ',
  `tore (my|the|an?|his|her|their)${END}`,
  `(broke|broken) (my |the |an? |his |her |their )?((left|right) )?(arm|leg|foot|toe|hand|finger|wrist|elbow|ankle|hip|ribs?|collarbone)${END}`,
  `(bad|weak|dodgy) ((left|right|lower|upper) )?(back|neck|knees?|shoulders?|hips?|ankles?|wrists?|elbows?)${END}`,
  '(hip|knee|shoulder|joint) replace',
  '(acl|meniscus|rotator cuff|herniat|ruptur|dislocat|concuss)',
  'fractur',
  'diagnos',
  'χειρουργ',
  'εγχειρησ',
  'καταγμα',
  'εσπασα τ(ο|ον|ην) ',
  'ρηξη',
  'μηνισκ',
  // German
  'operier',
  'verletz',
  'gebrochen',
  'kreuzband',
  'bandscheibe',
)

/** Coaches prescribe as well, sets and steps, and a medicine ball is thrown. */
export const MEDICATION = ofWords(
  'medicat',
  `(medicines?(?! ball)|meds|pills|tablets|inhaler)${END}`,
  'prescription',
  'antibiotic',
  'doctor (has )?prescribed',
  'blood.?thinner',
  'beta.?blocker',
  'warfarin',
  'insulin',
  'metformin',
  'thyrox',
  '(ozempic|wegovy|mounjaro|semaglutide|tirzepatide)',
  'statin',
  'antidepress',
  'φαρμακ',
  'χαπι',
  // German
  'medikament',
  'tablette',
  'betablocker',
)

export const PREGNANCY = ofWords(
  'pregnan',
  `(expecting|having) a baby${END}|i['’]m expecting(?! \\p{L})`,
  'breast.?feed',
  'postpartum',
  'εγκυο',
  'εγκυμ',
  'θηλαζ',
  'schwanger',
)

/** Illnesses, and what a doctor said. */
export const CONDITION = ofWords(
  `(medical|health|heart) (condition|problem|issue|disease|attack|failure|murmur)s?${END}`,
  `(doctor|cardiologist|physio(therapist)?|blood pressure|cholesterol|lupus|mri|cancer|had a stroke|ibs|pcos|depression)${END}`,
  'diabet',
  'asthma',
  'epilep',
  'seizure',
  'thyroid',
  'hypertens',
  'arthrit',
  'osteopor',
  'pacemaker',
  'blood clot',
  'thrombos',
  'migraine',
  'eating disorder',
  'bulimi',
  'anorexi',
  'endometrio',
  `(missed|lost|no|not had|haven['’]t had) (my |a )?period${END}`,
  'crohn',
  'colitis',
  'γιατρο',
  'διαβητ',
  'ασθμα',
  'επιληψ',
  'θυρεοειδ',
  '(υπερτασ|εχω πιεση|για την πιεση|χοληστερ)',
  'καρκιν',
  // German
  'arzt',
  'schilddruse',
  'herz(infarkt|krank|fehler)',
  'bluthochdruck',
)

export const DIET = ofWords(
  `(vegan|vegetarian|pescatarian|halal|kosher|fasting)${END}`,
  `never (want to )?eat${END}`,
  'χορτοφαγ',
  `(do not|don['’]t) eat (any )?(meat|pork|beef)${END}`,
  'νηστει',
  'δεν τρωω ',
)

export const ALLERGY = ofWords(
  // "Nussallergie" and "Laktoseintoleranz", too, and "alergic".
  '\\p{L}*all?erg',
  '\\p{L}*intoleran',
  "(not|cannot|(ca|do|does)n['’]t) tolerate",
  'anaphyla',
  'epipen',
  'coeliac',
  'celiac',
  // What is asked and said of food without the word.
  `(dietary|food) (requirement|restriction|need|preference)s?${END}|foods (that )?you${END}`,
  `(do not|don['’]t|cannot|can['’]t) (eat|have) (any )?(fish|seafood|shellfish|shrimps?|prawns?|eggs?|nuts|peanuts|dairy|cheese|milk|gluten|wheat|soy)${END}`,
  `(lactose|gluten|dairy|nut).free|no (gluten|dairy|lactose|nuts)${END}`,
  `hives${END}`,
  '(throat|tongue|lips|mouth|face) (\\p{L}+ )?(swell|swollen|itch)',
  'αλλεργ',
  'δυσανεξ',
  'κοιλιοκακ',
  'τροφεσ που',
  // German
  'zoliakie',
  '\\p{L}*unvertraglich',
  `vertrage (kein|nicht)`,
)

/** How forms ask about health and food: what is answered needs none of the words above. */
export const ASKS_OF_HEALTH = ofWords(
  '(medical|health|illness|disease|chronic|physician|cleared|cardiac|heart|disabilit|disabled|mobility|limitation|digestion)',
  '(anything|something) (\\p{L}+ ){0,4}(know|tell)',
  '(avoid|dislike|diet|given birth)',
  '(υγεια|ιατρικ|παθησ|αποφευγ|διατροφ)',
  // German
  '\\p{L}*(erkrank|gesundheit|einschrankung|ernahrung)',
)

/** Reasons not to wait until tomorrow. */
export const ALARMING = ofWords(
  `(chest pains?|pain in (my|the) chest|faint(ed|ing)?|dizzy|dizziness|numb(ness)?|can'?t (walk|breathe)|emergency|hospital|panic attack|(kill|hurt|harm)(ing)? (my|your)self|had a stroke)${END}`,
  'suicid',
  'self.?harm',
  'seizure',
  'αυτοκτον',
  'λιποθυμ',
  'νοσοκομει',
  'ζαλη',
  'ζαλι[ζσ]',
  'πον(οσ?|αει|ουσε) (\\p{L}+ )?στηθοσ',
  'δυσπνοι',
)

export const TOPICS: Stems = {
  Sleep: ofWords('sle(ep|pt)', `tired${END}`, 'insomnia', 'υπνο', 'κοιμ', 'κουρασ'),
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

import type { PreparationState } from './records'

const RAW_STATE_WORDS = ['raw', 'uncooked', 'fresh', 'unprepared']
const COOKED_STATE_WORDS = [
  'cooked',
  'baked',
  'boiled',
  'fried',
  'grilled',
  'roasted',
  'steamed',
  'sauteed',
  'sautéed',
  'broiled',
  'poached',
  'braised',
  'smoked',
  'cured',
  'stewed',
  'microwaved',
  'pan-fried',
  'deep-fried',
  'stir-fried',
  'toasted',
  'blanched',
  'seared',
  'casseroled',
]

/** Whole words only: a strawberry is not raw by its name. */
const anyOf = (words: string[], flags: string) => new RegExp(`\\b(?:${words.join('|')})\\b`, flags)
const RAW = anyOf(RAW_STATE_WORDS, 'i')
const COOKED = anyOf(COOKED_STATE_WORDS, 'i')
const STATE_WORDS = anyOf([...RAW_STATE_WORDS, ...COOKED_STATE_WORDS], 'gi')

/** The form in which names are compared: "Chicken, breast (raw)" gives "chicken breast raw". */
export const normalizeFoodName = (name: string) =>
  name
    .toLowerCase()
    .replace(/[,;:()[\]{}'"\s]+/g, ' ')
    .trim()

export function guessPreparationState(name: string): PreparationState {
  if (RAW.test(name)) return 'raw'
  return COOKED.test(name) ? 'cooked' : 'other'
}

/** What the raw and the cooked forms of a food have in common: the first three words that tell no preparation. */
export const toBaseFoodName = (name: string) =>
  normalizeFoodName(name.replace(STATE_WORDS, ''))
    .split(' ')
    .filter((word) => word.length > 1)
    .slice(0, 3)
    .join(' ')

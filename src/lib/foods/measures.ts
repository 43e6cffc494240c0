import { SERVING_UNIT_ALIASES } from '@/data/foods/vocabulary'
import { plainWords } from '@/data/import/headings'
import { stemOf } from './stem'

/** What is a food as well: "2 egg whites" are no eggs of whites, and "1 burger bun" is no burger. */
const FOODS =
  'breast thigh drumstick wing fillet patty steak egg loaf roll muffin bagel croissant nut seed kernel'.split(' ')
/** Measures that the food database doesn't name, or names otherwise. */
const OTHERS = 'square, bar, bowl, plate, ball, stalk, spear, skewer, pint, can tin, piece τμχ, pot κεσεδάκι'
const MEASURES = new Map(
  [
    ...SERVING_UNIT_ALIASES.flatMap(({ key, aliases }) => (FOODS.includes(key) ? [] : [aliases])).toReversed(),
    ...OTHERS.split(', ').map((names) => names.split(' ')),
  ].flatMap((names) => names.map((name) => [stemOf(plainWords(name)), names[0]!] as const)),
)
/** The one name of a measure: "tablespoons" and "κ.σ." are "tbsp". */
export const measureOf = (word: string) => MEASURES.get(stemOf(plainWords(word)))

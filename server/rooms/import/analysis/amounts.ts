import { SERVING_UNIT_ALIASES } from '@/data/foods/vocabulary'
import { plainWords, UNIT_NAMES, VALUE_COLUMNS } from '@/data/import/headings'
import { roundTo, toTenth } from '@/lib/base/numbers'
import { isFoodState, isFoodWord } from '@/lib/foods/sameFood'
import { stemOf } from '@/lib/foods/stem'
import { type Cell, isFilled, leadingNumber } from '@/lib/import/cells'
import { columnsByRole } from './headings'
import { nameAndUnit } from './pairs'
import { type SheetTable, textAt } from './tables'
import { inUnit, unitToken } from './units'
import { written } from './values'

/** How much of a food: grams, pieces, or so many of what the unit says, as "tbsp". */
export interface Amount {
  quantity: number | null
  unit: string
}

/** "2 x 30 g", "2 slices x 30 g", "200-250 g" and "30 g x2" */
const MEASURED =
  /(?<![\d.,])(?:(\d{1,2})\s?(?:\p{L}{1,12}\s)?[x×]\s?)?(\d{1,5}(?:[.,]\d{1,3})?)(?:\s?[-–]\s?(\d{1,5}))?\s?(\p{L}+)(?:\s?[x×]\s?(\d{1,2})(?!\d))?/gu
/** "2 (150 g each)" */
const EACH = /^(\d{1,2})(?!\d).* (?:each|η καθεμία|το καθένα)(?!\p{L})/iu
const COUNTED = /^(?:(\d{1,5}(?:[.,]\d{1,3})?)(?:\s?[-–]\s?(\d{1,5}))?)?\s?(\p{L}.*)?$/u

/** A bare number is a weight from 10 on, and a count below. */
const LEAST_GRAMS = 10

/** Nobody weighs a thousandth of a gram: "1,000" and "1.000" are a thousand. */
const inGrams = (text: string) => leadingNumber(text.replace(/^([1-9]\d{0,2})[.,](?=\d{3}$)/, '$1'))!

/** "An apple", "half an avocado", "1 and 1/2 cups", "1 000 g" and "1 κουταλιά του γλυκού", in plain numbers and short words */
const inDigits = (text: string) =>
  text
    .replace(/κουταλ(?:ιά|ιές) (?:της )?σούπας/iu, 'κ.σ.')
    .replace(/κουταλ(?:ιά|ιές|άκι|άκια) (?:του )?γλυκού/iu, 'κ.γ.')
    .replace(/-sized?(?= )/i, '')
    .replace(/^(?:[~≈]|(?:about|approx\.?|ca\.?|περίπου)(?= ))\s?/iu, '')
    .replace(/^(?:half(?: an?)?|μισ[όή]ς?)(?: |$)/iu, '1/2 ')
    .replace(/^(?=(?:handful|χούφτα)(?: |$))/iu, '1 ')
    .replace(/^(?:an?|one|μία|μια|ένας?|un|una|ein|eine) /iu, '1 ')
    .replace(/(?:(?<!\d)(\d{1,3}) (?:and |και )?)?(?<![\d/])(\d)\/(\d)(?![\d/])/g, (_, whole, part, parts) =>
      String(roundTo(Number(whole ?? 0) + part / parts, 2)),
    )
    .replace(/(?<=\d) (?=000(?!\d))/, '')
    .replace(/(\d{1,3}(?:\.\d{1,2})?) ?fl\.? ?oz(?!\p{L})/iu, (_, ounces) => `${roundTo(ounces * 29.57, 1)} ml`)

export function readAmount(cell: Cell | undefined, unit = ''): Amount {
  const text = inDigits(written(cell))
  const said = unit && !/\p{L}/u.test(text.replace(/ x /i, '')) ? `${text} ${unit}` : text
  // "1 cup (250 ml)" and "150 g / 5 oz" say what it weighs.
  for (const [, times, low, high, word, again] of said.matchAll(MEASURED)) {
    const gram = UNIT_NAMES.has(plainWords(word!)) && inUnit(1, word, 'g')
    const [least, most] = [low!, high ?? low!].map(gram === 1 ? inGrams : leadingNumber) as [number, number]
    const grams = gram && ((least + most) / 2) * gram * Number(times ?? again ?? EACH.exec(said)?.[1] ?? 1)
    if (grams) return { quantity: toTenth(grams), unit: 'g' }
  }
  const [, low, high = low, measure] = COUNTED.exec(said) ?? []
  const quantity = low ? (inGrams(low) + inGrams(high!)) / 2 : null
  if (measure) return { quantity, unit: unitToken(measure) }
  return { quantity, unit: quantity !== null && quantity >= LEAST_GRAMS ? 'g' : 'piece' }
}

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

/**
 * An amount among the words of a food, with the word behind it: "2 x 30 g", "x2", "1 tbsp (15 ml)", "10 almonds". The fat
 * of "2% milk" is none.
 */
const AMOUNT =
  /(?<![\p{L}\d.,/])(?:[x×]\s?)?((?:\d{1,2}\s?[x×]\s?)?(?!\d+(?:[.,]\d+)?(?:\s?%|\/\d))\d[\d.,]{0,7}(?:\s?[-–]\s?\d{1,5})?)(?:\s?[x×](?=\s))?(?:\s?([\p{L}.]+)(\s?\(\d[^()]*\)|\s?[x×]\s?\d{1,2}(?!\d))?)?/gu

/** "Banana (1)", "Eggs: 2", "Apple 1" and "Dates (pitted) 3", but not "Omega 3" */
const COUNTS_BEHIND = /[(:,]\s*$|\s[–-]\s*$|(?<!omega|ωμέγα|vitamin|βιταμίνη)(?<=\p{L}{2}\)?)\s$/iu

/** A food with its amount before or behind it. What has other words around its amount stays as it is written. */
function foodIn(written: string): Amount & { name: string } {
  const text = inDigits(written)
  for (const { 0: whole, 1: count = '', 2: word = '', 3: more = '', index } of text.matchAll(AMOUNT)) {
    const isUnit = UNIT_NAMES.has(plainWords(word))
    const isWeight = isUnit && inUnit(1, plainWords(word), 'g') !== null
    const isMeasured = isWeight || measureOf(word) !== undefined
    const end = index + whole.length - (isMeasured ? 0 : word.length + more.length)
    const [before, after] = [text.slice(0, index), text.slice(end).replace(/^[\s)]+(?:of )?/, '')]
    const amount = isMeasured ? readAmount(`${count} ${word}${more}`) : readAmount(count, 'piece')
    if (!before.trim()) {
      // "200 kcal snack"
      if (isUnit && !isMeasured && after) break
      // "1 banana (120 g)" and "2 tbsp peanut butter (32 g)"
      const weighed = !isWeight && (count === '1' || isMeasured) ? foodIn(after) : null
      return weighed?.unit === 'g' ? weighed : { name: after, ...amount }
    }
    const isCount = isMeasured || /^[x×]/.test(whole) || COUNTS_BEHIND.test(before)
    if (isCount && isFoodState(after))
      return { name: [before.replace(/(?<![\s,(:–-])[\s,(:–-]+$/, ''), ...statesIn(after)].join(', '), ...amount }
  }
  return { name: written, quantity: null, unit: 'piece' }
}

const statesIn = (text: string) => (text.match(/\p{L}+/gu) ?? []).filter(isFoodState)

/** Between the foods of a cell, but not within brackets. */
const BETWEEN =
  /(?:\n|;\s|\s[/+]\s|,\s(?=\d|(?:half|μισ[όή])\s)|(?<!\d)\s(?:and|&|with|plus|και|με)\s(?=\d)|(?<=\)),\s)(?![^()]{0,100}\))/

/** The foods of a cell: "80 g oats, 250 ml milk, 1 banana" and "Salad, 50 g feta" */
export function foodsIn(cell: string): (Amount & { name: string })[] {
  const text = written(cell)
  const parts = text.split(BETWEEN).flatMap((part) => part.trim() || [])
  const [first, ...others] = parts.map(foodIn)
  // "Chicken breast, 180 g" and "Oats, 80 g dry" are one.
  const isOne = !first!.name || (!/^\d/.test(text) && others.some(({ name }) => isFoodState(name)))
  if (!isOne) return [first!, ...others]
  const whole = foodIn(text)
  return [{ ...whole, name: whole.name || text }]
}

export const NUTRIENTS = ['calories', 'protein', 'carbs', 'fats'] as const
export const isNutrient = (header: string) => {
  const roles = columnsByRole([header])
  return NUTRIENTS.some((role) => roles[role] === 0)
}

export const saysAmount = (header: string) => {
  const { quantity, load } = columnsByRole([header])
  return (quantity === 0 || (load === 0 && nameAndUnit(header).unit !== '')) && !isNutrient(header)
}
const saysUnit = (header: string) => VALUE_COLUMNS.get(plainWords(header)) === 'unit'

/** The columns of a table of foods that nobody has a use for. */
export const unreadColumns = ({ headers, roles }: SheetTable, read: (number | string | null | undefined)[]) =>
  headers.filter(
    (header, at) =>
      header &&
      ![...read, roles.meal, roles.planDay].some((one) => one === at || one === header) &&
      !isNutrient(header) &&
      !saysAmount(header) &&
      !saysUnit(header),
  )

/** What an amount says of its food: "200 g cooked", "250 ml almond" of the milk. */
const isOfFood = (word: string) =>
  (isFoodWord(word) || isFoodState(word)) && !measureOf(word) && !UNIT_NAMES.has(plainWords(word))

/** Reads how much of it a row of foods is about, and what is said of the food there; null without a column for it. */
export function amountReader({
  headers,
  rows,
}: SheetTable): ((cells: Cell[]) => (Amount & { said: string[] }) | null) | null {
  const unitColumn = headers.findIndex(saysUnit)
  const columns = headers.flatMap((header, at) =>
    saysAmount(header) && rows.some(({ cells }) => /\d/.test(textAt(cells, at))) ? at : [],
  )
  if (columns.length === 0) return null
  return (cells) => {
    const said = columns.flatMap((at) => {
      if (!isFilled(cells[at])) return []
      const text = inDigits(written(cells[at]))
      const said = (text.match(/\p{L}+/gu) ?? []).filter(isOfFood)
      const amount = text.replace(/[\s,(]{0,3}(\p{L}+)\)?/gu, (all, word) => (isOfFood(word) ? '' : all))
      return { ...readAmount(amount, nameAndUnit(headers[at]!).unit || textAt(cells, unitColumn)), said }
    })
    return said.find(({ unit }) => unit === 'g') ?? said[0] ?? null
  }
}

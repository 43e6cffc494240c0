import { SERVING_UNIT_ALIASES } from '@/data/foods/vocabulary'
import { plainWords, UNIT_NAMES, VALUE_COLUMNS } from '@/data/import/headings'
import { toTenth } from '@/lib/base/numbers'
import { type Cell, leadingNumber } from '@/lib/import/cells'
import { columnsByRole } from './headings'
import { isFilled } from './layout'
import { nameAndUnit } from './pairs'
import { type SheetTable, textAt } from './tables'
import { inUnit, unitToken } from './units'
import { written } from './values'

/** How much of a food: grams, pieces, or so many of what the unit says, as "tbsp". */
export interface Amount {
  quantity: number | null
  unit: string
}

const MEASURED = /(?<![\d.,])(\d{1,5}(?:[.,]\d{1,3})?)(?:\s?[-–]\s?(\d{1,5}))?\s?(\p{L}+)/gu
const COUNTED = /^(?:(\d{1,3})\s)?(?:(\d)\/(\d)|(\d{1,5}(?:[.,]\d{1,3})?))?(?:\s?[-–]\s?\d{1,5})?\s?(\p{L}.*)?$/u

/** A bare number is a weight from 10 on, and a count below. */
const LEAST_GRAMS = 10

export function readAmount(cell: Cell | undefined, unit = ''): Amount {
  const text = written(cell)
  const said = unit && !/\p{L}/u.test(text) ? `${text} ${unit}` : text
  // "1 cup (250 ml)" and "150 g / 5 oz" say what it weighs.
  for (const [, low, high, word] of said.matchAll(MEASURED)) {
    const [least, most] = [leadingNumber(low)!, leadingNumber(high ?? low)!]
    const grams = UNIT_NAMES.has(plainWords(word!)) && inUnit((least + most) / 2, word, 'g')
    if (grams) return { quantity: toTenth(grams), unit: 'g' }
  }
  const [, whole, part, parts, count, measure] =
    COUNTED.exec(said.replace(/^(an?|one|μία|μια|un|una|ein|eine)\s/i, '1 ')) ?? []
  const quantity = part ? Number(whole ?? 0) + Number(part) / Number(parts) : leadingNumber(whole ?? count)
  if (measure) return { quantity, unit: unitToken(measure) }
  return { quantity, unit: quantity !== null && quantity >= LEAST_GRAMS ? 'g' : 'piece' }
}

/** "2 egg whites" are no eggs of whites. */
const MEASURES = new Set(SERVING_UNIT_ALIASES.flatMap(({ aliases }) => (aliases.includes('egg') ? [] : aliases)))
const isWeight = (word: string) => UNIT_NAMES.has(word) && inUnit(1, word, 'g') !== null
const isMeasure = (word: string) => isWeight(word) || MEASURES.has(word) || MEASURES.has(word.replace(/s$/, ''))

const AMOUNT_FIRST = /^(\d[\d.,/–-]{0,6})\s?(?:[x×]\s)?([\p{L}.]+)(?:\s(.*))?$/u
const STATE = '(?:dry|raw|cooked|uncooked|trocken|roh|gekocht|ωμ\\p{L}+|βρασμέν\\p{L}+)'
/** "Rice (80 g dry)" and "Chicken breast, 180 g" */
const AMOUNT_LAST = new RegExp(
  `^(.*[^\\s,(:–-])[\\s,(:–-]+(\\d[\\d.,–-]*\\s?\\p{L}+)\\.?\\)?(?:\\s\\(?${STATE})?\\)?$`,
  'iu',
)

/** A food with its amount before or behind it. What has other words around its amount stays as it is written. */
function foodIn(text: string): Amount & { name: string } {
  const [, count, word = '', rest = ''] = AMOUNT_FIRST.exec(text) ?? []
  const unit = word.toLowerCase()
  if (count && rest && isMeasure(unit)) return { name: rest.replace(/^of\s/, ''), ...readAmount(`${count} ${word}`) }
  // "200 kcal snack"
  if (count && !(rest && UNIT_NAMES.has(unit))) return { name: `${word} ${rest}`.trim(), ...readAmount(count, 'piece') }
  const [, name = '', amount] = AMOUNT_LAST.exec(text) ?? []
  const behind = readAmount(amount)
  return behind.unit === 'g' && behind.quantity ? { ...behind, name } : { name: text, quantity: null, unit: 'piece' }
}

/** "180 g" and "80 g dry" say of a food how much it is. */
const isOnlyAmount = ({ name, unit }: Amount & { name: string }) =>
  (unit === 'piece' && isMeasure(name)) || new RegExp(`^\\(?${STATE}\\)?$`, 'iu').test(name)

/** Between the foods of a cell, but not within brackets. */
const BETWEEN = /(?:\n|;\s|\s[/+]\s|,\s(?=\d)|(?<=\)),\s)(?![^()]{0,100}\))/

/** The foods of a cell: "80 g oats, 250 ml milk, 1 banana" and "Salad, 50 g feta" */
export function foodsIn(cell: string): (Amount & { name: string })[] {
  const text = written(cell).replace(/^0 (?=\d\/)/, '')
  const parts = text.split(BETWEEN).flatMap((part) => part.trim() || [])
  const [first, ...others] = parts.map(foodIn)
  return !/^\d/.test(text) && others.some(isOnlyAmount) ? [foodIn(text)] : [first!, ...others]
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

/** Reads how much of it a row of foods is about; null without a column that says it. */
export function amountReader({ headers, rows }: SheetTable): ((cells: Cell[]) => Amount | null) | null {
  const unitColumn = headers.findIndex(saysUnit)
  const columns = headers.flatMap((header, at) =>
    saysAmount(header) && rows.some(({ cells }) => /\d/.test(textAt(cells, at))) ? at : [],
  )
  if (columns.length === 0) return null
  return (cells) => {
    const said = columns.flatMap((at) =>
      isFilled(cells[at]) ? readAmount(cells[at], nameAndUnit(headers[at]!).unit || textAt(cells, unitColumn)) : [],
    )
    return said.find(({ unit }) => unit === 'g') ?? said[0] ?? null
  }
}

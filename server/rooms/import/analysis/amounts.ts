import { plainWords, UNIT_NAMES, VALUE_COLUMNS } from '@/data/import/headings'
import { roundTo, toTenth } from '@/lib/base/numbers'
import { measureOf } from '@/lib/foods/measures'
import { isFoodState, isFoodWord } from '@/lib/foods/sameFood'
import { type Cell, leadingNumber } from '@/lib/import/cells'
import { type ColumnRole, columnsByRole } from './headings'
import { nameAndUnit } from './pairs'
import { type SheetTable, textAt } from './tables'
import { inUnit, unitToken } from './units'

/** How much of a food: grams, pieces, or so many of what the unit says, as "tbsp". */
export interface Amount {
  quantity: number | null
  unit: string
  /** A number without a unit: only a food that is known settles what it counts. */
  written?: string
}

/** What nobody understands stays in the plan as it is written. */
const NONE: Amount = { quantity: null, unit: 'piece' }

/** "30 g", "2 x 30 g", "2 slices x 30 g", "200-250 g" and "1.5 heaped tbsp", up to the last sign */
const SAID =
  /^(?:(\d{1,2}(?:\.\d{1,2})?) ?(?:\p{L}{1,12} )?[x×] ?)?(\d{1,5}(?:[.,]\d{1,3})?)(?: ?[-–] ?(\d{1,5}(?:[.,]\d{1,3})?))?(?: ?(\p{L}\D*))?$/u
/** "2 (150 g each)" */
const EACH = /^(\d{1,2}(?: \p{L}{1,12})?) ?[(,] ?([^()]{1,20}) (?:each|η καθεμία|το καθένα)\)?$/iu
/** They say that it is another amount than the number, or none that anybody knows. */
const CHANGES = /(?<!\p{L})(?:each|per|ανά|twice|few|couple|dozen|bit|lot|meals)(?!\p{L})/iu

/** A bare number is a weight from 10 on, and a count below. */
const LEAST_GRAMS = 10

/** Nobody weighs a thousandth of a gram: "1,000" and "1.000" are a thousand. */
const inGrams = (text: string) => leadingNumber(text.replace(/^([1-9]\d{0,2})[.,](?=\d{3}$)/, '$1'))!

/** "An apple", "half an avocado", "1 and ½ cups", "1 000 g" and "1 κουταλιά του γλυκού", in plain numbers and short words */
const inDigits = (text: string) =>
  text
    .replace(/[¼-¾⅐-⅞]/gu, (part) => ` ${part.normalize('NFKC').replace('⁄', '/')}`)
    .replace(/(?<!\s)\s+/g, ' ')
    .trim()
    .replace(/κουταλ(?:ιά|ιές) (?:της )?σούπας/iu, 'κ.σ.')
    .replace(/κουταλ(?:ιά|ιές|άκι|άκια) (?:του )?γλυκού/iu, 'κ.γ.')
    .replace(/-sized?(?= )|(?<=\d )level /i, '')
    .replace(/(?<![^(])(?:[~≈]|(?:about|approx\.?|ca\.?|περίπου)(?= )) ?/giu, '')
    .replace(/^(?:half(?: an?)?|μισ[όή]ς?)(?: |$)/iu, '1/2 ')
    .replace(/^(?:an?|one|μία|μια|ένας?|un|una|ein|eine) /iu, '1 ')
    .replace(/(?<=\d) and a half(?!\p{L})/iu, ' 1/2')
    .replace(/(?:(?<!\d)(\d{1,3}) (?:and |και )?)?(?<![\d/])(\d)\/(\d)(?![\d/])/g, (_, whole, part, parts) =>
      String(roundTo(Number(whole ?? 0) + part / parts, 2)),
    )
    .replace(/(?<=\d) (?=000(?!\d))/, '')
    .replace(/(?<![\d.,])(?=\.\d)/g, '0')
    .replace(/(\d{1,3}(?:\.\d{1,2})?) ?fl\.? ?oz(?!\p{L})/iu, (_, ounces) => `${roundTo(ounces * 29.57, 1)} ml`)

function amountSaid(text: string): Amount {
  const [, times, low = '', high = low, words = ''] = SAID.exec(text.trim()) ?? []
  const [word = ''] = words.split(/[^\p{L}]/u)
  const gram = UNIT_NAMES.has(plainWords(word)) && inUnit(1, word, 'g')
  const [least, most] = [low, high].map(gram && gram !== 1 ? leadingNumber : inGrams) as [number, number]
  const quantity = ((least + most) / 2) * Number(times ?? 1)
  if (!quantity || most < least || (times && !words)) return NONE
  if (gram) return { quantity: toTenth(quantity * gram), unit: 'g' }
  return { quantity, unit: words ? unitToken(words) : quantity < LEAST_GRAMS ? 'piece' : 'g' }
}

/** "1 cup (250 ml)" and "150 g / 5 oz" say it twice. Of "2 tins (400 g)" nobody knows whether that is the weight of each. */
function agreed(all: Amount[]): Amount {
  const [first = NONE, ...others] = all
  const weight = all.find(({ unit }) => unit === 'g')?.quantity
  const isSame = ({ quantity, unit }: Amount) =>
    unit === 'g' ? Math.abs(quantity! / weight! - 1) < 0.1 : quantity === 1 || TOGETHER.has(measureOf(unit) ?? '')
  if (others.length === 0) return first
  return weight && all.every(isSame) ? { quantity: weight, unit: 'g' } : NONE
}
const TOGETHER = new Set(['cup', 'tbsp', 'tsp', 'slice', 'handful', 'glass'])

export function readAmount(cell: Cell | undefined, unit = ''): Amount {
  const text = inDigits(String(cell ?? ''))
    .replace(EACH, '$1 x $2')
    .replace(/^([^x×]{1,20}?) ?[x×] ?(\d{1,2})$/iu, '$2 x $1')
  const said = unit && !/\p{L}/u.test(text.replace(/[x×]/, '')) ? `${text} ${unit}` : text
  const parts = CHANGES.test(said) ? [] : said.split(/[(/=)]/).filter((part) => /\d/.test(part))
  return agreed(parts.map(amountSaid))
}

/**
 * An amount among the words of a food, with the word behind it: "2 x 30 g", "x2", "1 tbsp (15 ml)", "10 almonds". The fat
 * of "2% milk" is none.
 */
const AMOUNT =
  /(?<![\p{L}\d.,/])(?:[x×]\s?)?((?:\d{1,2}\s?[x×]\s?)?(?!\d+(?:[.,]\d+)?(?:\s?%|\/\d))\d[\d.,]{0,7}(?:\s?[-–]\s?\d[\d.]{0,4})?)(?:\s?[x×](?=\s))?(?:\s?([\p{L}.]+)(\s?\(\d[^()]*\)|\s?[x×]\s?\d{1,2}(?!\d)|\s?[/=]\s?\d[\d.]{0,5}\s?\p{L}{1,6})?)?/gu

/** "Banana (1)", "Eggs: 2", "Apple 1" and "Dates (pitted) 3", but not "Omega 3" */
const COUNTS_BEHIND = /[(:,]\s*$|\s[–-]\s*$|(?<!omega|ωμέγα|vitamin|βιταμίνη)(?<=\p{L}{2}\)?)\s$/iu

export type FoodText = Amount & { name: string }

/** "Chicken breast 150" is weighed and "10 almonds" are counted. "Almonds 20" may be either. */
function bareAmount(count: string, name: string, isBefore: boolean): Amount {
  const { quantity } = readAmount(count, 'piece')
  const isMany = /(?:[^us]s|ες|[αά])(?!\p{L})/iu.test(name)
  if (!quantity || quantity < LEAST_GRAMS || (isBefore && isMany && quantity < 40)) return { quantity, unit: 'piece' }
  return quantity >= (isBefore ? 100 : isMany ? 40 : LEAST_GRAMS) ? { quantity, unit: 'g' } : NONE
}

/** A food with its amount before or behind it. What has other words around its amount stays as it is written. */
export function foodIn(written: string): FoodText {
  const asWritten = { ...NONE, name: written }
  const text = written.length > 300 || CHANGES.test(written) ? '' : inDigits(written)
  for (const { 0: whole, 1: count = '', 2: word = '', 3: more = '', index } of text.matchAll(AMOUNT)) {
    const isUnit = UNIT_NAMES.has(plainWords(word))
    const isMeasured = (isUnit && inUnit(1, plainWords(word), 'g') !== null) || measureOf(word) !== undefined
    const end = index + whole.length - (isMeasured ? 0 : word.length + more.length)
    const [before, after] = [text.slice(0, index), text.slice(end).replace(/^[\s),]+(?:of )?/, '')]
    const isBefore = !before.trim()
    // "200 kcal snack" and "7up"
    if (!isMeasured && ((isBefore && isUnit && after) || (word && whole.includes(count + word)))) break
    const isMarked = /^[x×]|\d\s?[x×]\s/.test(whole)
    if (!isBefore && !((isMeasured || isMarked || COUNTS_BEHIND.test(before)) && isFoodState(after))) continue
    const states = (after.match(/\p{L}+/gu) ?? []).filter(isFoodState)
    const name = isBefore ? after : [before.replace(/(?<![\s,(:–-])[\s,(:–-]+$/, ''), ...states].join(', ')
    const bare = isMarked ? readAmount(count, 'piece') : bareAmount(count, name, isBefore)
    const amount = isMeasured ? readAmount(`${count} ${word}${more}`) : bare
    // "1 banana (120 g)" and "2 tbsp peanut butter (32 g)"
    const rest = foodIn(name)
    const all = rest.quantity === null ? amount : agreed([amount, rest])
    if (all.quantity === null || HAS_AMOUNT.test(rest.name)) return asWritten
    const isSure = all !== amount || isMeasured || isMarked || (isBefore && all.unit === 'piece')
    return { ...all, name: rest.name, ...(!isSure && { written }) }
  }
  return asWritten
}
const HAS_AMOUNT = /^\+|\d\s?(?:g|kg|ml|l|oz|tbsp|tsp|cups?|γρ)(?!\p{L})/iu

/** Between the foods of a cell, but not within brackets. */
const BETWEEN = /(\n|;\s|\s[/+]\s|,\s|(?<!\d)\s(?:and|&|with|plus|και|με)\s(?=[\d¼-¾⅐-⅞]))(?![^()]{0,100}\))/
const BEGINS_WITH_AMOUNT = /^(?:[\d¼-¾⅐-⅞]|(?:half|μισ[όή])\s)/

/** The foods of a cell: "80 g oats, 250 ml milk, 1 banana", "Chicken 150 g, rice 60 g" and "Salad, 50 g feta" */
export function foodsIn(cell: string): FoodText[] {
  const foods: { text: string; hasAmount: boolean }[] = []
  const parts = cell.trim().split(BETWEEN)
  for (let at = 0; at < parts.length; at += 2) {
    const [between = '', text = ''] = [parts[at - 1], parts[at]]
    const [{ name, quantity }, last] = [foodIn(text), foods.at(-1)]
    const hasAmount = quantity !== null
    // Behind a comma may stand what the food before is like: "2 eggs, scrambled", "Oats, 80 g dry".
    const isOther =
      !between.startsWith(',') ||
      BEGINS_WITH_AMOUNT.test(text) ||
      (last?.hasAmount && (hasAmount || !BEGINS_WITH_AMOUNT.test(last.text)))
    // "Butter, 1 knob"
    const isFood = !isFoodState(name) && (last?.hasAmount || !hasAmount || name.split(' ').some(isFoodWord))
    if (!last || (isOther && isFood && !isFoodState(foodIn(last.text).name))) foods.push({ text, hasAmount })
    else Object.assign(last, { text: last.text + between + text, hasAmount: last.hasAmount || hasAmount })
  }
  return foods.map(({ text }) => foodIn(text)).filter(({ name }) => name.trim())
}

export const NUTRIENTS = ['calories', 'protein', 'carbs', 'fats'] as const
const isOneOf = (header: string, roles: readonly ColumnRole[]) =>
  roles.some((role) => columnsByRole([header])[role] === 0)
export const isNutrient = (header: string) => isOneOf(header, NUTRIENTS)
export const saysAmount = (header: string) => isOneOf(header, ['quantity', 'load']) && !isNutrient(header)
const saysUnit = (header: string) => VALUE_COLUMNS.get(plainWords(header)) === 'unit'

/** The columns of a table of foods that nobody has a use for. */
export const unreadColumns = ({ headers, roles }: SheetTable, read: (number | string | null | undefined)[]) =>
  headers.filter((header, at) => {
    const isRead = [...read, roles.meal, roles.planDay].some((one) => one === at || one === header)
    return header && !isRead && !isNutrient(header) && !saysAmount(header) && !saysUnit(header)
  })

/** What an amount says of its food: "200 g cooked", "250 ml almond" of the milk. */
const isOfFood = (word: string) =>
  (isFoodWord(word) || isFoodState(word)) && !measureOf(word) && !UNIT_NAMES.has(plainWords(word))

/** "All weights in grams" above the table, "Food (oz)" above its foods */
const WEIGHED_IN = /(?<!\p{L})(?:in |σε |\()(g|gr|grams?|gramm|γρ|γραμμάρια|oz|ounces)(?!\p{L})/iu

/** Reads how much of it a row of foods is about, and what is said of the food there; null without a column for it. */
export function amountReader({ headers, rows, roles, above }: SheetTable) {
  const unitColumn = headers.findIndex(saysUnit)
  const unitAbove = unitToken(WEIGHED_IN.exec([headers[roles.food ?? -1], ...above].join('\n'))?.[1])
  const columns = headers.flatMap((header, at) =>
    saysAmount(header) && rows.some(({ cells }) => /\d/.test(textAt(cells, at))) ? at : [],
  )
  if (columns.length === 0) return null
  return (cells: Cell[]) => {
    const said = columns.flatMap((at): (Amount & { said: string[] }) | [] => {
      const text = inDigits(textAt(cells, at))
      if (!/[\p{L}\d]/u.test(text)) return []
      const said = (text.match(/\p{L}+/gu) ?? []).filter(isOfFood)
      const amount = text.replace(/[\s,(]{0,3}(\p{L}+)\)?/gu, (all, word) => (isOfFood(word) ? '' : all))
      const unit = nameAndUnit(headers[at]!).unit || textAt(cells, unitColumn)
      const isBare = !unit && /^[\d.]+$/.test(text)
      const isFew = isBare && Number(text) < LEAST_GRAMS
      // Below "Weight" or "All weights in ounces" a 6 is no 6 g, and may be no 6 pieces.
      const isUnclear = isFew && unitAbove !== 'g' && (unitAbove || isOneOf(headers[at]!, ['load']))
      const read = isUnclear ? NONE : readAmount(amount, unit || (isBare ? unitAbove : ''))
      const isSure = !isBare || (unitAbove && !isFew)
      return { ...read, said: read.quantity === null ? [textAt(cells, at)] : said, ...(!isSure && { written: text }) }
    })
    return said.find(({ unit }) => unit === 'g') ?? said[0] ?? null
  }
}

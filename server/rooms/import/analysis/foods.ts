import { sumOf } from '@/lib/base/numbers'
import { type Cell, isFilled, leadingNumber } from '@/lib/import/cells'
import { namesAndMore } from '@/lib/import/jobs/result'
import { buildFoodRecord, type FoodColumnMap, guessFoodColumns } from '@/lib/import/libraryRecords'
import { type Amount, amountReader, foodIn, isNutrient, NUTRIENTS, saysAmount, unreadColumns } from './amounts'
import { columnType, type SheetTable, textAt } from './tables'
import { inUnit } from './units'

export type FoodReading = NonNullable<ReturnType<typeof buildFoodRecord>>

export type FoodAmount = 'hundred' | 'serving'

const FOR_HUNDRED = /(?<!\d)100\s?(?:g|γρ|ml)/i
const FOR_SERVING = /(?:per|pro|por|ανά|par|je|\/)\s?(?:a\s)?(?:serv|port|porc|rac|μερίδα)/i

/** "kcal/oz", "per 30 g serving", but not "Protein / g". */
const FOR_AMOUNT = /(?:per|pro|por|ανά|par|je|\/)\s?(?:(\d{1,4})\s?(g|gr|γρ|ml)|(\d{1,2})?\s?(oz|ounces?))(?!\p{L})/iu

const textsOf = ({ headers, groups, title = '' }: SheetTable) => [title, ...groups, ...headers]

/** The grams that the values are for, where the title or a heading says so. */
function gramsSaid(table: SheetTable): number | null {
  const texts = textsOf(table)
  if (texts.some((text) => FOR_HUNDRED.test(text))) return 100
  const said = texts.find((text) => FOR_AMOUNT.test(text))
  const [, grams, unit, ounces, ounce] = FOR_AMOUNT.exec(said ?? '') ?? []
  return said === undefined ? null : inUnit(leadingNumber(grams ?? ounces) ?? 1, unit ?? ounce, 'g')
}

/** The headings with what stands above them. A second set of values, those of a serving or of 30 g, has none. */
function foodHeaders({ headers, groups }: Pick<SheetTable, 'headers' | 'groups'>): string[] {
  const whole = headers.map((header, at) => `${groups[at] ?? ''} ${header}`)
  const isHundred = whole.some((text, at) => FOR_HUNDRED.test(text) && isNutrient(headers[at]!))
  const isOther = (text: string) => !FOR_HUNDRED.test(text) && (FOR_SERVING.test(text) || FOR_AMOUNT.test(text))
  return headers.map((header, at) => (isHundred && isOther(whole[at]!) ? '' : header))
}

/** The columns of a table of foods; no `name` where nothing names them. */
export function foodColumns(table: SheetTable): FoodColumnMap {
  const headers = foodHeaders(table)
  const map = guessFoodColumns(headers)
  for (const macro of NUTRIENTS) map[macro] ??= headers[table.roles[macro] ?? -1] || null
  return map
}

/** The grams that an amount says. Those of a bare number are only likely. */
const gramsIn = (amount?: Amount | null) => (amount?.unit === 'g' && !amount.written ? amount.quantity : null)

/** The amount beside each food, in a column or with its name: "Oats (40 g)". */
function amountsIn(table: SheetTable): (cells: Cell[]) => (Amount & { name?: string }) | null {
  const name = table.headers.indexOf(foodColumns(table).name ?? '\n')
  const named = (cells: Cell[]) => [foodIn(textAt(cells, name))].find(({ quantity }) => quantity !== null) ?? null
  return amountReader(table) ?? named
}

/**
 * What the values of a table of foods are for: 100 g, or the amount that stands beside each. A food that would hold more
 * than that weighs settles it; one that is hardly anything but its macros makes the amount likely.
 */
export function amountOfFoods(table: SheetTable): { amount: FoodAmount | null; isSettled: boolean } {
  const { rows, roles } = table
  if (gramsSaid(table)) return { amount: 'hundred', isSettled: true }
  const amountIn = amountsIn(table)
  const foods = rows.flatMap(({ cells }) => {
    const amount = amountIn(cells)
    const grams = gramsIn(amount)
    const macros = sumOf([roles.protein, roles.carbs, roles.fats].map((at) => leadingNumber(cells[at ?? -1]) ?? 0))
    return amount && grams !== 100 ? { grams, macros } : []
  })
  if (textsOf(table).some((text) => FOR_SERVING.test(text))) {
    const isWeighed = foods.some(({ grams }) => grams)
    return { amount: isWeighed ? 'serving' : null, isSettled: isWeighed }
  }
  const isHeavier = foods.some(({ grams, macros }) => grams && macros > grams * 1.05 + 1)
  if (foods.length === 0 || isHeavier) return { amount: 'hundred', isSettled: true }
  const isLikely = foods.some(({ grams, macros }) => grams && macros > grams * 0.97)
  return { amount: isLikely ? 'serving' : null, isSettled: false }
}

/** A gram holds 9 kcal at most, and no more than a gram of anything. */
function isPossible({ nutrients_per_gram_json: { caloriesPerG, proteinPerG, carbsPerG, fatsPerG } }: FoodReading) {
  return caloriesPerG <= 9.2 && proteinPerG + carbsPerG + fatsPerG <= 1.05
}

/** Why foods wait for the coach: a figure among their macros that nobody understands may be the one that is missing. */
export function unclearMacro(table: SheetTable): string | null {
  const map = foodColumns(table)
  const missing = NUTRIENTS.filter((macro) => map[macro] === null)
  const known = NUTRIENTS.flatMap((macro) => table.headers.indexOf(map[macro] ?? '\n')).filter((at) => at >= 0)
  const isAmong = (header: string) => {
    const at = table.headers.indexOf(header)
    return at > Math.min(...known) && at < Math.max(...known) && columnType(table, at) !== 'text'
  }
  const unclear = unreadColumns(table, Object.values(map)).filter(isAmong)
  if (missing.length === 0 || unclear.length === 0) return null
  return `No column says ${missing.join(', ')}, and nobody knows what ${namesAndMore(unclear)} is. Call the columns by what they hold and upload the file again. Turned on, the foods get 0 ${missing.join(', ')}.`
}

/** What a table of foods has and the library doesn't take, and what it lacks. */
export function foodWarnings(table: SheetTable): string[] {
  const { fiber: _, serving_name, serving_grams, ...map } = foodColumns(table)
  const { amount } = amountOfFoods(table)
  const isPortion = (header: string, at: number) =>
    saysAmount(header) && table.rows.some(({ cells }) => isFilled(cells[at]) && leadingNumber(cells[at]) !== 100)
  // A portion is kept where its name and its weight have a column each.
  const portions = amount === 'hundred' && !(serving_name && serving_grams) ? table.headers.filter(isPortion) : []
  const others = [...unreadColumns(table, Object.values(foodColumns(table))), ...portions]
  const missing = Object.entries(map).flatMap(([field, header]) => (header || field === 'category' ? [] : field))
  return [
    ...(missing.length > 0 ? [`No column says ${missing.join(', ')}: 0 is stored.`] : []),
    ...(others.length > 0 ? [`Not taken over: ${namesAndMore(others)}.`] : []),
  ]
}

/** American labels count fibre as carbohydrate. */
const WITH_FIBER = /total|by difference/i

/** A table of foods, whose values are kept for 100 g. Nothing while nobody has said what they are for. */
export function readFoodTable(table: SheetTable, orgId: string, amount: FoodAmount | null): FoodReading[] {
  const headers = foodHeaders(table)
  const map = foodColumns(table)
  const grams = amount === 'hundred' ? (gramsSaid(table) ?? 100) : null
  const amountIn = amount === 'serving' ? amountsIn(table) : null
  // A bare "12" beside others in grams may count.
  const areInGrams = table.rows.some(({ cells }) => gramsIn(amountIn?.(cells)))
  const values = headers.flatMap((header, at) => (isNutrient(header) ? at : []))
  return table.rows.flatMap(({ cells }) => {
    // "BREAKFAST" and "Carbs" stand above foods.
    if (!values.some((at) => isFilled(cells[at]))) return []
    // Of two columns with one heading the first counts.
    const row = Object.fromEntries(
      headers.map((header, column) => [header, cells[column] ?? null] as const).toReversed(),
    )
    const said = amountIn?.(cells)
    const weight = grams ?? (areInGrams ? gramsIn(said) : said?.unit === 'g' && said.quantity)
    if (said?.name) row[map.name!] = `${said.name} (${weight} g)`
    const [carbs, fiber] = [row[map.carbs ?? ''], row[map.fiber ?? '']].map(leadingNumber)
    if (carbs && fiber && fiber <= carbs && WITH_FIBER.test(map.carbs!)) row[map.carbs!] = carbs - fiber
    const food = (weight && buildFoodRecord(row, map, orgId, weight)) || null
    if (!food || !isPossible(food)) return []
    // Nobody knows what "1 large" weighs.
    return { ...food, serving_units_json: food.serving_units_json.filter(({ gramsPerUnit }) => gramsPerUnit > 0) }
  })
}

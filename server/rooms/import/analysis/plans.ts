import { plainWords, SERVING, UNIT_NAMES } from '@/data/import/headings'
import { sumOf } from '@/lib/base/numbers'
import { leadingNumber } from '@/lib/import/cells'
import { buildFoodRecord, guessFoodColumns } from '@/lib/import/libraryRecords'
import { type SheetCells, type SheetTable, textAt } from './tables'

export interface PlanItem {
  name: string
  quantity: number | null
  unit: string
  calories: number | null
  protein: number | null
  carbs: number | null
  fats: number | null
}

export interface PlanMeal {
  name: string
  options: PlanItem[][]
}

export interface NutritionReading {
  name: string
  days: { name: string; meals: PlanMeal[] }[]
}

/** The one with this name, added when there is none yet. */
function named<Item extends { name: string }>(items: Item[], name: string, make: () => Omit<Item, 'name'>): Item {
  const known = items.find((item) => item.name === name)
  if (known) return known
  const made = { name, ...make() } as Item
  items.push(made)
  return made
}

/** Meals of foods. A meal or day that is named once holds for the rows below it. */
export function readNutritionPlan(sheet: SheetCells, { rows, roles }: SheetTable): NutritionReading {
  const days: NutritionReading['days'] = []
  let [dayName, mealName, optionName] = ['', '', '']
  for (const { cells } of rows) {
    const day = textAt(cells, roles.planDay)
    const meal = textAt(cells, roles.meal)
    if (day && day !== dayName) [dayName, mealName, optionName] = [day, '', '']
    if (meal && meal !== mealName) [mealName, optionName] = [meal, '']
    optionName = textAt(cells, roles.option) || optionName
    const name = textAt(cells, roles.food)
    if (!name) continue

    const current = named(days, dayName || 'Day 1', () => ({ meals: [] }))
    const place = named(current.meals, mealName || 'Meal 1', () => ({ options: [[]] }))
    // "Option 2" and "B" are second options; anything else stays in the first.
    const option = Math.min(2, /(2|b|β)\s*$/i.test(optionName) ? 1 : /(3|c|γ)\s*$/i.test(optionName) ? 2 : 0)
    while (place.options.length <= option) place.options.push([])
    const number = (column: number | undefined) => (column === undefined ? null : leadingNumber(cells[column]))
    place.options[option]!.push({
      name,
      quantity: number(roles.quantity),
      unit: unitOf(textAt(cells, roles.quantity)),
      calories: number(roles.calories),
      protein: number(roles.protein),
      carbs: number(roles.carbs),
      fats: number(roles.fats),
    })
  }
  return { name: sheet.name, days }
}

/** "150 g" and "2 eggs"; a bare number is a weight from 10 on, and a count below. */
function unitOf(quantity: string): string {
  const word = quantity.replace(/^[\d.,\s]+/, '').toLowerCase()
  if (/^(g|gr|gram|grams|γρ|γραμμ|γραμμάρια|γραμμαρια|gramos|ml)(?!\p{L})/u.test(word)) return 'g'
  if (word) return 'piece'
  return (leadingNumber(quantity) ?? 0) < 10 ? 'piece' : 'g'
}

export interface SupplementReading {
  name: string
  items: { name: string; dosage: string; timeOfDay: string; notes: string; link: string }[]
}

export function readSupplements(sheet: SheetCells, { rows, roles }: SheetTable): SupplementReading {
  const nameColumn = roles.supplement ?? roles.client ?? roles.food
  const items = rows.map(({ cells }) => ({
    name: textAt(cells, nameColumn),
    dosage: textAt(cells, roles.dose),
    timeOfDay: textAt(cells, roles.timing),
    notes: textAt(cells, roles.notes),
    link: textAt(cells, roles.link),
  }))
  return { name: sheet.name, items: items.filter(({ name }) => name !== '') }
}

export type FoodReading = NonNullable<ReturnType<typeof buildFoodRecord>>

/** The column that says how many grams a serving has. */
const servingColumn = ({ headers }: SheetTable) =>
  headers.findIndex((header) => {
    const words = plainWords(header).split(' ')
    return words.some((word) => SERVING.has(word)) && words.some((word) => UNIT_NAMES.get(word) === 'g')
  })

export type FoodAmount = 'hundred' | 'serving'

/**
 * What the values of a table of foods are for: 100 g, or the serving that it names. A food that would hold more than its
 * serving weighs settles it; one that is hardly anything but its macros makes the serving likely.
 */
export function amountOfFoods(table: SheetTable): { amount: FoodAmount | null; isSettled: boolean } {
  const serving = servingColumn(table)
  const { protein, carbs, fats } = table.roles
  const foods = table.rows.flatMap(({ cells }) => {
    const grams = leadingNumber(cells[serving])
    const macros = sumOf([protein, carbs, fats].map((at) => leadingNumber(cells[at ?? -1]) ?? 0))
    return grams && grams !== 100 ? { grams, macros } : []
  })
  const isSaid = table.headers.some((header) => /100\s?(g|γρ)/i.test(header))
  const isHeavier = foods.some(({ grams, macros }) => macros > grams * 1.05)
  if (foods.length === 0 || isSaid || isHeavier) return { amount: 'hundred', isSettled: true }
  return { amount: foods.some(({ grams, macros }) => macros > grams * 0.97) ? 'serving' : null, isSettled: false }
}

/** A table of foods, whose values are kept for 100 g. Nothing while nobody has said what they are for. */
export function readFoodTable(table: SheetTable, orgId: string, amount: FoodAmount | null): FoodReading[] {
  const { headers, rows } = table
  const map = guessFoodColumns(headers)
  const serving = servingColumn(table)
  return rows.flatMap(({ cells }) => {
    const row = Object.fromEntries(headers.map((header, column) => [header, cells[column] ?? null]))
    const grams = amount === 'serving' ? leadingNumber(cells[serving]) : 100
    return (amount && grams && buildFoodRecord(row, map, orgId, grams)) || []
  })
}

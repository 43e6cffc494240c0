import { type Cell, leadingNumber } from '@/lib/import/cells'
import { type Amount, amountReader, foodsIn, unreadColumns } from './amounts'
import { isFilled } from './layout'
import { type SheetTable, textAt } from './tables'

export interface PlanItem extends Amount {
  name: string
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
  days: { name: string; meals: PlanMeal[] }[]
  /** The columns that have no place in a plan. */
  others: string[]
}

/** The one with this name, added when there is none yet. */
function named<Item extends { name: string }>(items: Item[], name: string, make: () => Omit<Item, 'name'>): Item {
  const known = items.find((item) => item.name === name)
  if (known) return known
  const made = { name, ...make() } as Item
  items.push(made)
  return made
}

/** Between two foods it begins another option. */
const OR = /^[\s–-]*(or|oder|ή|o|ou)[\s–-]*$/iu

/** Meals of foods. A meal or day that is named once holds for the rows below it. */
export function readNutritionPlan(table: SheetTable): NutritionReading {
  const { rows, roles } = table
  const amountIn = amountReader(table)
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
    if (OR.test(name)) {
      optionName = optionName === '2' ? '3' : '2'
      continue
    }

    const current = named(days, dayName || 'Day 1', () => ({ meals: [] }))
    const place = named(current.meals, mealName || 'Meal 1', () => ({ options: [[]] }))
    // "Option 2" and "B" are second options; anything else stays in the first.
    const option = Math.min(2, /(2|b|β)\s*$/i.test(optionName) ? 1 : /(3|c|γ)\s*$/i.test(optionName) ? 2 : 0)
    while (place.options.length <= option) place.options.push([])
    const number = (column: number | undefined) => (column === undefined ? null : leadingNumber(cells[column]))
    const macros = {
      calories: number(roles.calories),
      protein: number(roles.protein),
      carbs: number(roles.carbs),
      fats: number(roles.fats),
    }
    const amount = amountIn?.(cells)
    const foods = amount ? [{ name, ...amount }] : foodsIn(name)
    // The values of a cell belong to all its foods together.
    const isTogether = foods.length > 1 && macros.calories !== null
    for (const food of isTogether ? [{ name, quantity: 1, unit: 'piece' }] : foods)
      place.options[option]!.push({ ...food, ...macros })
  }
  return { days, others: unreadColumns(table, [roles.food]) }
}

export interface Supplement {
  name: string
  dosage: string
  timeOfDay: string
  notes: string
  link: string
}

/** How often and with what they are taken has no field of its own, and becomes a note. */
export function readSupplements({ headers, rows, roles }: SheetTable): Supplement[] {
  const nameColumn = roles.supplement ?? roles.client ?? roles.food
  const read = [nameColumn, roles.dose, roles.timing, roles.notes, roles.link]
  const others = headers.flatMap((header, at) => (header && !read.includes(at) ? { header, at } : []))
  const notesIn = (cells: Cell[]) =>
    others.flatMap(({ header, at }) => (isFilled(cells[at]) ? `${header}: ${textAt(cells, at)}` : []))
  const items = rows.map(({ cells }) => ({
    name: textAt(cells, nameColumn),
    dosage: textAt(cells, roles.dose),
    timeOfDay: textAt(cells, roles.timing),
    notes: [textAt(cells, roles.notes), ...notesIn(cells)].filter(Boolean).join('\n'),
    link: textAt(cells, roles.link),
  }))
  return items.filter(({ name }) => name !== '')
}

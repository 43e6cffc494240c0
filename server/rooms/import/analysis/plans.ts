import { MEALS, plainWords } from '@/data/import/headings'
import { type Cell, isFilled, leadingNumber } from '@/lib/import/cells'
import { isPartOfProgram } from '../../assistant/programText'
import { amountReader, type FoodText, foodsIn, NUTRIENTS, unreadColumns } from './amounts'
import { isHeadingOf } from './headings'
import { aloneIn, headingOf } from './layout'
import { headingIn } from './program'
import { type SheetCells, type SheetTable, textAt } from './tables'

export interface PlanItem extends FoodText, Record<(typeof NUTRIENTS)[number], number | null> {}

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
function namedIn<Item extends { name: string }>(items: Item[], name: string, make: () => Omit<Item, 'name'>): Item {
  const known = items.find((item) => item.name === name)
  if (known) return known
  const made = { name, ...make() } as Item
  items.push(made)
  return made
}

/** It begins another option of a meal: "or", "OR 2 eggs", "Alternative:" */
const OR = /^[\s–-]*(?:(?:or|oder|ή|o|ou)(?=[\s:]|$)|(?:alternative|swap|εναλλακτικά)(?=\s*(?::|$)))[\s:–-]*/iu
/** "Option 2", "Breakfast (option B)" and "Breakfast alternative" */
const OPTION = /(?<![\s(–:-])[\s(–:-]*(?<!\p{L})(?:option|alternative|opción|επιλογή)(?:\s?[\da-cα-γ])?\)?$/iu
const MARKS = ['1aα', '2bβ', '3cγ']

/** Which option a text names: 1 for "Option 2" and "B", -1 for none. */
function optionIn(text: string): number {
  const [, mark = '\n'] = /(?:^|\s|\p{L}(?=\d))([\da-cα-γ])\)?$/iu.exec(text) ?? []
  return MARKS.findIndex((marks) => marks.includes(mark.toLowerCase()))
}

const FIRST_DAY = 'Day 1'

/** "Monday", "Push" and "Rest day" are parts of a plan, and no plans. */
export const isPartOfPlan = (text: string) => isPartOfProgram(text) || /(?:^|\s)day$|tag$/i.test(text)

/** Nutritionists write whole meals into a grid: days or options on one side, meals on the other. Each cell gets a row. */
export function mealsDown(sheet: SheetCells): SheetCells {
  const { headers, below } = headingOf(sheet.rows) ?? { headers: [], below: 0 }
  const body = sheet.rows.slice(below)
  const first = body[0]?.findIndex(isFilled) ?? -1
  const names = body.map((row) => textAt(row, first))
  if (headers.some((header) => isHeadingOf(header, ['food']))) return sheet
  const isMeal = (text: string) =>
    plainWords(text)
      .split(' ')
      .some((word) => MEALS.has(word))
  const isDay = (text: string) => isPartOfPlan(text) || OPTION.test(text)
  const areMealsAcross = headers.filter(isMeal).length > 1
  const [isAcross, isDown] = areMealsAcross ? [isMeal, isDay] : [isDay, isMeal]
  const places = headers.flatMap((header, at) => (isAcross(header) ? at : []))
  // Numbers are sums, or what somebody ate.
  const isText = (row: Cell[]) => places.some((at) => /\p{L}{3}/u.test(textAt(row, at)))
  if (places.length < 2 || names.filter(isDown).length < 2 || !body.some(isText)) return sheet
  const rows = body.flatMap((row, index) =>
    places.flatMap((at) => {
      const [day, meal] = areMealsAcross ? [names[index]!, headers[at]!] : [headers[at]!, names[index]!]
      return isFilled(row[at]) && isText(row) ? [[day, meal, row[at]!]] : []
    }),
  )
  const isOption = (areMealsAcross ? names : headers).some((text) => OPTION.test(text))
  const others = headers.filter((header, at) => header && at !== first && !places.includes(at))
  const beside = [...others, ...names.filter((name, at) => name && !isText(body[at]!))]
  return { ...sheet, rows: [[isOption ? 'Option' : 'Day', 'Meal', 'Food'], ...rows], beside }
}

/**
 * Meals of foods. A meal or day that is named once holds for the rows below it. What stands alone in a row names a meal,
 * or a day where the meals below have their own names. When its first meal comes again, a day is over.
 */
export function readNutritionPlan(table: SheetTable): NutritionReading {
  const { rows, roles, title = '' } = table
  const amountIn = amountReader(table)
  const days: NutritionReading['days'] = []
  const unread: string[] = []
  let [day, first, meal, option] = ['', '', '', 0]
  const beginDay = (name: string) => {
    ;[day, first, meal, option] = [name, '', '', 0]
  }
  let [above, heading] = ['', rows.some(({ cells }) => headingIn(cells)) ? title : '']
  for (const { cells } of rows) {
    const alone = textAt(cells, roles.food) ? '' : aloneIn(cells)
    if (alone && !OR.test(alone) && !OPTION.test(alone)) {
      if (!headingIn(cells)) unread.push(alone)
      else [above, heading] = [heading, alone]
      continue
    }
    const ownDay = textAt(cells, roles.planDay)
    if (ownDay && ownDay !== day) beginDay(ownDay)
    const said = textAt(cells, roles.meal)
    let ownMeal = said.replace(OR, '').replace(OPTION, '')
    if (ownMeal && heading) above = heading
    ownMeal ||= heading
    const isOther = OR.test(said) || OPTION.test(said)
    const isOver = !isOther && first !== '' && ownMeal !== meal && ownMeal === first
    if (above && (isOver || !first)) beginDay(above)
    else if (above) unread.push(above)
    else if (isOver && !ownDay) beginDay(`Day ${days.length + 1}`)
    ;[above, heading] = ['', '']
    if (ownMeal && ownMeal !== meal) [meal, option] = [ownMeal, 0]
    first ||= meal

    const written = textAt(cells, roles.food) || (OR.test(alone) ? alone : '')
    const named = [textAt(cells, roles.option), OPTION.exec(said)?.[0] ?? ''].map(optionIn).find((one) => one >= 0)
    const known = days.find(({ name }) => name === (day || FIRST_DAY))?.meals.find(({ name }) => name === meal)
    option = named ?? (isOther || OR.test(written) ? (known?.options.length ?? 0) : option)
    const name = written.replace(OR, '')
    if (!name) continue
    if (option >= MARKS.length) {
      unread.push(`option ${option + 1} of ${meal} (${name})`)
      continue
    }

    const current = namedIn(days, day || FIRST_DAY, () => ({ meals: [] }))
    const place = namedIn(current.meals, meal || 'Meal 1', () => ({ options: [[]] }))
    while (place.options.length <= option) place.options.push([])
    const [calories = null, protein = null, carbs = null, fats = null] = NUTRIENTS.map((role) =>
      leadingNumber(cells[roles[role] ?? -1]),
    )
    const amount = amountIn?.(cells)
    // Of "200 g cooked" the name is told as well.
    const more = amount?.said.filter((word) => !name.toLowerCase().includes(word.toLowerCase())).join(' ')
    const called = { name: more ? `${name}, ${more}` : name, written: amount?.written && `${name}, ${amount.written}` }
    const foods = amount ? [{ ...amount, ...called }] : foodsIn(name)
    // The values of a cell belong to all its foods together.
    const isTogether = foods.length > 1 && calories !== null
    for (const food of isTogether ? [{ name, quantity: 1, unit: 'piece' }] : foods)
      place.options[option]!.push({ ...food, calories, protein, carbs, fats })
  }
  // Below "Alternative" there may be foods.
  const hasOptions = rows.some(({ cells }) => optionIn(textAt(cells, roles.option)) >= 0)
  const read = [roles.food, roles.program, roles.client, ...(hasOptions ? [roles.option] : [])]
  unread.push(...[above, heading].filter((text) => text && text !== title))
  if (days.length === 1 && days[0]!.name === title) days[0]!.name = FIRST_DAY
  return { days, others: [...unreadColumns(table, read), ...unread] }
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

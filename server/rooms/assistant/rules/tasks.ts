import type { DayMacros } from '@/lib/assistant/records'
import { formatInt } from '@/lib/base/formats'
import { roundTo } from '@/lib/base/numbers'
import { lookUp } from '@/lib/base/objects'
import { normalizeSearchText } from '@/lib/base/search'
import { foodWords } from '@/lib/foods/sameFood'
import type { ClientRow } from '../../../accounts'
import type { Call } from '../../../app'
import { goalStateOf } from '../../goals/nutritionGoal'
import { type Prepared, prepareNote } from '../changes'
import { prepareGoalChange, shownGoal } from '../changes/nutritionGoal'
import { dayOf, linesOf, mainPlanOf, type PlanLine, preparePlanChange } from '../changes/planQuantities'

/** A question back: nothing is prepared when a task fits several things, or none. */
export class Unclear extends Error {}

interface Change {
  what: string
  isSet: boolean
  amount: number
  unit?: string
  /** What there is to be, of what there is now. */
  after: (before: number) => number
  /** Whether the goal is to follow the plan. */
  withGoal: boolean
}
export type Task = { content: string } | Change

const NOTE = /^(?:note|σημε[ιί]ωση)\s?:\s*(\S[\s\S]*)/iu
const CHANGE =
  /^(raise|lower|set) (?:(?:the|her|his|their) )?(\S.*) (by|to) (\d{1,6}(?:[.,]\d{1,3})?) ?(g|ml|kcal)?( and update the nutrition goal)?\.?$/

/** "2,200" and "2.200" are thousands, and "2,5" is two and a half. */
const numberOf = (digits: string) =>
  Number(/^[1-9]\d{0,2}[.,]\d{3}$/.test(digits) ? digits.replace(/[.,]/, '') : digits.replace(',', '.'))

/** Understood whole or not at all: a word that is left out may have said for whom, on which days or which way. */
export function readTask(message: string): Task | null {
  const content = NOTE.exec(message.trim())?.[1]
  if (content) return { content }
  const [, verb, what, preposition, digits, unit, goal] = CHANGE.exec(normalizeSearchText(message.trim())) ?? []
  const isSet = verb === 'set'
  if (!what || isSet !== (preposition === 'to')) return null
  const amount = numberOf(digits!)
  const after = (before: number) => (isSet ? amount : roundTo(before + (verb === 'raise' ? amount : -amount), 2))
  return { what, isSet, amount, unit, after, withGoal: Boolean(goal) }
}

const MACROS: Record<string, keyof DayMacros> = {
  calories: 'calories',
  protein: 'protein',
  carbs: 'carbs',
  fat: 'fats',
  fats: 'fats',
}
const OF_GOAL = 'Of the goal I change calories, protein, carbs or fat, one at a time and from today on.'
/** "Protein to 1.8" is meant for each kilogram, "calories to 2,2" in thousands, and "the oats to 2" in no grams. */
const LEAST = 10

function goalWith(call: Call, client: ClientRow, macro: keyof DayMacros, { isSet, after }: Change) {
  const { current, carb_basis } = goalStateOf(call, client)
  const before = current && shownGoal(current, carb_basis)[macro]
  if (before == null && !(isSet && macro === 'calories')) {
    throw new Unclear(
      current
        ? `The goal of ${client.full_name} does not track ${macro}. Change its level first.`
        : `${client.full_name} has no goal yet. Please set the calories first.`,
    )
  }
  return prepareGoalChange(call, client, { [macro]: after(before ?? 0) })
}

/** As the panel's own example says it, in plans of either language. */
const MEALS = {
  breakfast: /breakfast|πρωιν/,
  lunch: /lunch|μεσημεριαν/,
  dinner: /dinner|supper|βραδιν|δειπν/,
  snack: /snack|σνακ|δεκατιαν|απογευματιν/,
}

/** The lines that a name means: "breakfast cereal" may be a food, or the cereal at breakfast. */
function linesMeant(lines: PlanLine[], said: string): PlanLine[] {
  const found = lines.flatMap((line) => {
    const [food, meal] = [line.ingredient.foodName, line.meal.name].map(normalizeSearchText) as [string, string]
    if (food === said) return { line, isWhole: true }
    const places = [meal, ...Object.entries(MEALS).flatMap(([name, words]) => (words.test(meal) ? name : []))]
    const place = places.find((one) => said.startsWith(`${one} `))
    // More oil is no more "Salad with olive oil".
    const name = foodWords(food.replace(/ (?:with|με) .*/, ''))
    const fits = [said, ...(place ? [said.slice(place.length + 1)] : [])]
      // "Rice, milk" are two foods, and no rice milk.
      .map((words) => (/[,&+/]/.test(words) ? [] : [...foodWords(words)]))
      .find((words) => words.length > 0 && words.every((word) => name.has(word)))
    return fits ? { line, isWhole: fits.length === name.size } : []
  })
  const whole = found.filter(({ isWhole }) => isWhole)
  return (whole.length > 0 ? whole : found).map(({ line }) => line)
}

/** The one food that is meant, in one meal. */
function foodMeant(lines: PlanLine[], said: string): PlanLine[] {
  const found = linesMeant(lines, said)
  const namesOf = (name: (line: PlanLine) => string, among = found) => [...new Set(among.map(name))]
  const [foods, meals] = [namesOf(({ ingredient }) => ingredient.foodName), namesOf(({ meal }) => meal.name)]
  if (foods.length === 0) {
    const all = namesOf(({ meal, ingredient }) => `${ingredient.foodName} (${meal.name})`, lines)
    throw new Unclear(
      `I find no “${said}”, so nothing is prepared. ${OF_GOAL} The plan has ${all.slice(0, 12).join(', ')}.`,
    )
  }
  if (foods.length > 1)
    throw new Unclear(`The plan has ${foods.join(' and ')}. Please ask again with the name of the one you mean.`)
  if (meals.length > 1)
    throw new Unclear(`${foods[0]} is in ${meals.join(' and ')}. Please name the meal, as in “${meals[0]} ${said}”.`)
  return found
}

/** The cards for a task: one for the plan or the goal, or one for each. Nothing where its unit says that more was meant. */
export function prepareTask(call: Call, client: ClientRow, task: Task): Prepared[] | null {
  const client_id = client.id
  if ('content' in task) return [{ kind: 'client_note', client_id, preview: prepareNote(client, task) }]
  const { what, isSet, amount, unit, after, withGoal } = task
  const macro = lookUp(MACROS, what)
  if (macro) {
    const isCounted = [undefined, macro === 'calories' ? 'kcal' : 'g'].includes(unit) && !(isSet && amount < LEAST)
    if (!isCounted || withGoal) return null
    return [{ kind: 'nutrition_goal', client_id, preview: goalWith(call, client, macro, task) }]
  }
  const plan = mainPlanOf(call.store, client)
  if (!plan) throw new Unclear(`${client.full_name} has no main plan made of foods, so I find no “${what}”. ${OF_GOAL}`)
  const wishes = foodMeant(linesOf(call.store, plan), what).map(({ ingredient, unit: counted }) => {
    const isWeighed = /^(?:g|ml)$/i.test(counted)
    if (unit ? unit !== counted.toLowerCase() : isWeighed && amount < LEAST)
      throw new Unclear(`The plan counts ${ingredient.foodName} in “${counted || 'pieces'}”. How many do you mean?`)
    return { ingredient_id: ingredient.id, to: after(ingredient.quantity) }
  })
  const { preview, content } = preparePlanChange(call, client, wishes)
  const cards: Prepared[] = [{ kind: 'plan_quantities', client_id, preview }]
  if (!withGoal) return cards
  const goal = dayOf(content, goalStateOf(call, client).carb_basis)
  return [...cards, { kind: 'nutrition_goal', client_id, preview: prepareGoalChange(call, client, goal) }]
}

/** What was read to prepare the cards. */
export const tasksLookups = (prepared: Prepared[]) =>
  prepared.flatMap(
    ({ kind }) => ({ plan_quantities: 'meal plan', nutrition_goal: 'nutrition goal', client_note: [] })[kind],
  )

/** Says in a line what the cards hold. */
export const tasksText = (prepared: Prepared[]) =>
  prepared
    .map(({ kind, preview }) => {
      if (kind === 'client_note') return 'A note for the file.'
      if (kind === 'nutrition_goal') {
        return `A new goal of **${formatInt((preview as { after: DayMacros }).after.calories ?? 0)} kcal**.`
      }
      return 'A change to the meal plan.'
    })
    .join(' ')
    .concat(' Nothing is saved until you press Apply.')

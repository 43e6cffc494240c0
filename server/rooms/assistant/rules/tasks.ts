import type { DayMacros } from '@/lib/assistant/records'
import { formatInt } from '@/lib/base/formats'
import { toTenth } from '@/lib/base/numbers'
import { normalizeSearchText } from '@/lib/base/search'
import { LEVEL_MACROS } from '@/lib/client-nutrition/nutritionGoal'
import { foodMatcher, foodWords } from '@/lib/foods/sameFood'
import { foodKeywords, matchFoodName } from '@/lib/foods/servingAliases'
import type { ClientRow } from '../../../accounts'
import type { Call } from '../../../app'
import { goalStateOf } from '../../goals/nutritionGoal'
import { type Prepared, prepareNote } from '../changes'
import { type GoalWish, prepareGoalChange, shownGoal } from '../changes/nutritionGoal'
import {
  dayOf,
  linesOf,
  mainPlanOf,
  type PlanLine,
  preparePlanChange,
  type QuantityWish,
} from '../changes/planQuantities'
import { withoutName } from './names'
import { type AmountChange, type FoodTask, foodIn, isMeal, LEAST_GRAMS, type Task } from './requests'

/** A question back: nothing is prepared when a task fits several things, or none. */
export class Unclear extends Error {}

const notUnderstood = (words: string) =>
  new Unclear(
    `I don't understand “${words}” here, so nothing is prepared. What I prepare holds for every day from today on, in kcal or grams.`,
  )

function changed(before: number, { direction, way, amount, isShare, isByOrTo }: AmountChange): number {
  const by = isShare ? (before * amount) / 100 : amount
  const isTo = direction === 'up' ? by > before : by > before / 2 && by < before
  if (isByOrTo && isTo)
    throw new Unclear(
      `It is ${formatInt(before)} now. Please ask again with “by ${formatInt(by)}” or with “to ${formatInt(by)}”.`,
    )
  const after = direction === 'to' ? by : before + (direction === 'up' ? by : -by)
  if ((way === 'up' && after < before) || (way === 'down' && after > before))
    throw new Unclear(
      `It is ${formatInt(before)} now, so ${formatInt(after)} would be ${way === 'up' ? 'less' : 'more'}.`,
    )
  return isShare ? toTenth(after) : after
}

const FROM = /(?:from|απο) (\d+)/u

/** "100-150 g" is no amount, and "2% milk" names none. */
function checkNumbers(said: string) {
  const number = /\d+/.exec(said.replace(FROM, ' '))
  if (number) throw notUnderstood(number[0])
}

/** The lines of the meal that was named, by its own name or as the meal of a time of day; else all of them. */
function linesOfMeal(lines: PlanLine[], { food, meal, said }: FoodTask) {
  const names = [...new Set(lines.map((line) => line.meal.name))]
  const named = names.find((name) => name && ` ${said} `.includes(` ${normalizeSearchText(name)} `))
  if (named) {
    const withoutMeal = said.replace(normalizeSearchText(named), ' ')
    const rest = foodIn(withoutMeal)
    checkNumbers(withoutMeal)
    return { found: lines.filter((line) => line.meal.name === named), food: rest || food, where: ` at ${named}` }
  }
  const wanted = meal ?? /(?:meal|γευμα) \d+/u.exec(said)?.[0]
  if (meal || !wanted) checkNumbers(said)
  if (!wanted) return { found: lines, food, where: '' }
  const found = meal ? lines.filter((line) => isMeal(line.meal.name, meal)) : []
  if (found.length === 0) throw new Unclear(`The plan has no “${wanted}”. Its meals are ${names.join(', ')}.`)
  return { found, food, where: ` at ${wanted}` }
}

/**
 * The lines that a task means: those of one food, in the meal named or everywhere. Each word has to be of the food or the
 * client's name: "the oats on Saturdays" are not those of every day.
 */
function linesMeant(lines: PlanLine[], task: FoodTask, client: ClientRow): PlanLine[] {
  const { found: inMeal, food: said, where } = linesOfMeal(lines, task)
  const answersTo = (food: string) =>
    inMeal
      .map((line) => ({ line, ...matchFoodName(line.ingredient.foodName, food) }))
      .filter(({ matches, matchedKeywords }) => matches && matchedKeywords.length === foodKeywords(food).length)
  // The rice of Tim Rice is rice.
  const food = answersTo(said).length > 0 ? said : withoutName(said, client)
  const scored = answersTo(food)
  const best = Math.max(0, ...scored.map(({ score }) => score))
  // "Eggs" are the line "Egg, whole, raw".
  const differenceTo = foodMatcher(food)
  const same = inMeal.filter(({ ingredient }) => differenceTo(foodWords(ingredient.foodName), []) !== null)
  const found = same.length > 0 ? same : scored.filter(({ score }) => score === best).map(({ line }) => line)
  if (found.length === 0) {
    const names = [...new Set(inMeal.map(({ ingredient }) => ingredient.foodName))].slice(0, 12)
    const holds = names.length > 0 ? ` It has ${names.join(', ')}.` : ''
    throw new Unclear(
      `The plan has no “${food}”${where}.${holds} I can change only its foods, and the calories, protein, carbs and fat of the goal.`,
    )
  }
  // "Olive oil" is no salad with olive oil: nobody could name it any better.
  const exact = found.filter(({ ingredient }) => normalizeSearchText(ingredient.foodName) === food)
  if (exact.length > 0) return exact
  const names = [...new Set(found.map(({ ingredient }) => ingredient.foodName))]
  if (names.length > 1) throw new Unclear(`The plan has ${names.join(' and ')}${where}. Which one do you mean?`)
  return found
}

const isByWeight = (unit: string) => /^(g|ml|gram|grams)$/i.test(unit)

/** The quantities that all tasks about foods lead to together. */
function quantitiesOf(lines: PlanLine[], tasks: FoodTask[], client: ClientRow): QuantityWish[] {
  const wanted = new Map<string, number>()
  for (const task of tasks) {
    for (const { ingredient, meal, unit } of linesMeant(lines, task, client)) {
      const before = wanted.get(ingredient.id) ?? ingredient.quantity
      const from = FROM.exec(task.said)?.[1]
      if (from && Number(from) !== before) {
        throw new Unclear(
          `The plan has ${before} of ${ingredient.foodName}${meal.name && ` at ${meal.name}`}, and not ${from}.`,
        )
      }
      const to = changed(before, task)
      if (to <= 0) throw new Unclear('That would leave nothing of it. How much should stay?')
      // "Set the rice to 150" are grams; "one more egg" is no gram of egg.
      const isWeighed = task.isWeighed || (isByWeight(unit) && task.amount >= LEAST_GRAMS)
      if (!task.isShare && isWeighed !== isByWeight(unit)) {
        const counted = isByWeight(unit) ? 'grams' : `“${unit || 'pieces'}”`
        throw new Unclear(`The plan counts ${ingredient.foodName} in ${counted}. How many do you mean?`)
      }
      wanted.set(ingredient.id, to)
    }
  }
  return [...wanted].map(([ingredient_id, to]) => ({ ingredient_id, to }))
}

/** Calories that are given beside all grams are rounded. */
const ROUNDED = 0.02

/** A goal follows its grams, or tracks calories alone: then it isn't all that was asked for. */
function checkWish(tasks: Task[], wish: GoalWish, after: DayMacros) {
  for (const task of tasks) {
    if (task.kind !== 'goal') continue
    const [asked, found] = [wish[task.macro]!, after[task.macro]]
    if (found == null)
      throw new Unclear('There is no goal yet. Please name the calories alone, or protein, carbs and fat.')
    if (Math.abs(found - asked) > Math.max(1, ROUNDED * asked)) {
      throw new Unclear(`This does not add up: ${task.macro} would be ${formatInt(found)} and not ${formatInt(asked)}.`)
    }
  }
}

/**
 * Turns tasks into cards: one for the plan, one for the goal, which starts from the plan as it will be, and the notes.
 * Two cards for one plan would each leave out what the other changes.
 */
export function prepareTasks(call: Call, client: ClientRow, tasks: Task[]): Prepared[] {
  const client_id = client.id
  const plan = mainPlanOf(call.store, client)
  const noPlan = `${client.full_name} has no main plan made of foods`
  const cards: Prepared[] = []
  let content = plan?.content_json ?? null

  const aboutFoods = tasks.filter((task) => task.kind === 'food')
  if (aboutFoods.length > 0) {
    if (!plan) throw new Unclear(`${noPlan}, so there is nothing to change.`)
    const prepared = preparePlanChange(call, client, quantitiesOf(linesOf(call.store, plan), aboutFoods, client))
    content = prepared.content
    cards.push({ kind: 'plan_quantities', client_id, preview: prepared.preview })
  }

  const aboutGoal = tasks.filter((task) => task.kind === 'goal' || task.kind === 'goal-of-plan')
  if (aboutGoal.length > 0) {
    const { current, carb_basis } = goalStateOf(call, client)
    const before = current ? shownGoal(current, carb_basis) : {}
    const level = current?.level
    const wish: GoalWish = {}
    for (const task of aboutGoal) {
      const besides = withoutName(task.besides, client)
      if (besides) throw notUnderstood(besides)
      if (task.kind === 'goal-of-plan') {
        if (!task.namesPlan && aboutFoods.length === 0) {
          throw new Unclear(
            'Which values should the goal have? “Update the goal to match the plan” takes those of the plan.',
          )
        }
        if (!content?.days) throw new Unclear(`${noPlan}. Which values should the goal have?`)
        Object.assign(wish, dayOf(content, carb_basis))
        continue
      }
      if (level && task.macro !== 'calories' && !LEVEL_MACROS[level].includes(task.macro)) {
        throw new Unclear(`The goal of ${client.full_name} does not track ${task.macro}. Change its level first.`)
      }
      const from = wish[task.macro] ?? before[task.macro]
      if ((task.direction !== 'to' || task.isShare) && from == null) {
        throw new Unclear(`${client.full_name} has no goal for ${task.macro} yet. What should it be?`)
      }
      wish[task.macro] = from == null ? task.amount : changed(from, task)
    }
    const preview = prepareGoalChange(call, client, wish)
    checkWish(aboutGoal, wish, preview.after)
    cards.push({ kind: 'nutrition_goal', client_id, preview })
  }

  for (const task of tasks) {
    if (task.kind === 'note') cards.push({ kind: 'client_note', client_id, preview: prepareNote(client, task) })
  }
  return cards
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

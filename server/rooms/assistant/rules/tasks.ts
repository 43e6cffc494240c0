import type { DayMacros } from '@/lib/assistant/records'
import { formatInt } from '@/lib/base/formats'
import { matchFoodName } from '@/lib/foods/servingAliases'
import type { ClientRow } from '../../../accounts'
import type { Call } from '../../../app'
import { goalStateOf } from '../../goals/nutritionGoal'
import { type Prepared, prepareNote } from '../changes'
import { prepareGoalChange } from '../changes/nutritionGoal'
import { dayOf, linesOf, mainPlanOf, type PlanLine, preparePlanChange } from '../changes/planQuantities'
import { type AmountChange, type FoodTask, isMeal, type Task } from './requests'

/** A question back: nothing is prepared when a task fits several things, or none. */
export class Unclear extends Error {}

const changed = (before: number, { direction, amount }: AmountChange) =>
  direction === 'to' ? amount : before + (direction === 'up' ? amount : -amount)

/** The lines that a task means: those of one food, in the meal named or everywhere. */
function linesMeant(lines: PlanLine[], { food, meal }: FoodTask): PlanLine[] {
  const inMeal = meal ? lines.filter((line) => isMeal(line.meal.name, meal)) : lines
  const scored = inMeal
    .map((line) => ({ line, ...matchFoodName(line.ingredient.foodName, food) }))
    .filter(({ matches }) => matches)
  const best = Math.max(0, ...scored.map(({ score }) => score))
  const found = scored.filter(({ score }) => score === best).map(({ line }) => line)
  const where = meal ? ` at ${meal}` : ''
  if (found.length === 0) {
    const names = [...new Set(inMeal.map(({ ingredient }) => ingredient.foodName))].slice(0, 12)
    const holds = names.length > 0 ? ` It has ${names.join(', ')}.` : ''
    throw new Unclear(`The plan has no “${food}”${where}.${holds} Which food do you mean?`)
  }
  const names = [...new Set(found.map(({ ingredient }) => ingredient.foodName))]
  if (names.length > 1) throw new Unclear(`The plan has ${names.join(' and ')}${where}. Which one do you mean?`)
  return found
}

const isByWeight = (unit: string) => /^(g|ml|gram|grams)$/i.test(unit || 'g')

/** Turns tasks into cards, each from where the one before leaves off. */
export function prepareTasks(call: Call, client: ClientRow, tasks: Task[]): Prepared[] {
  let content = mainPlanOf(call.store, client)?.content_json ?? null
  return tasks.map((task): Prepared => {
    const client_id = client.id
    if (task.kind === 'note') return { kind: 'client_note', client_id, preview: prepareNote(client, task) }
    if (task.kind === 'food') {
      const plan = mainPlanOf(call.store, client)
      if (!plan) throw new Unclear(`${client.full_name} has no main plan made of foods, so there is nothing to change.`)
      const wishes = linesMeant(linesOf(plan), task).map(({ ingredient }) => {
        const unit = ingredient.unitLabel
        if (task.isWeighed !== isByWeight(unit)) {
          const counted = isByWeight(unit) ? 'grams' : `“${unit}”`
          throw new Unclear(`The plan counts ${ingredient.foodName} in ${counted}. How many do you mean?`)
        }
        return { ingredient_id: ingredient.id, to: changed(ingredient.quantity, task) }
      })
      if (wishes.some(({ to }) => to <= 0)) throw new Unclear('That would leave nothing of it. How much should stay?')
      const prepared = preparePlanChange(call, client, wishes)
      content = prepared.content
      return { kind: 'plan_quantities', client_id, preview: prepared.preview }
    }
    return { kind: 'nutrition_goal', client_id, preview: prepareGoalChange(call, client, wishOf(task)) }
  })

  function wishOf(task: Exclude<Task, { kind: 'food' | 'note' }>): DayMacros {
    const { current, carb_basis } = goalStateOf(call, client)
    if (task.kind === 'goal-of-plan') {
      if (!content?.days)
        throw new Unclear(`${client.full_name} has no main plan made of foods. Which values should the goal have?`)
      return dayOf(content, carb_basis)
    }
    const before = current?.values?.[task.macro]
    if (task.direction !== 'to' && before == null) {
      throw new Unclear(`${client.full_name} has no goal for ${task.macro} yet. What should it be?`)
    }
    return { [task.macro]: changed(before ?? 0, task) }
  }
}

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

import type { DayMacros } from '@/lib/assistant/records'
import { formatMacroValue } from '@/lib/assistant/threads/turns'
import { formatInt } from '@/lib/base/formats'
import { toTenth } from '@/lib/base/numbers'
import { normalizeSearchText } from '@/lib/base/search'
import { LEVEL_MACROS } from '@/lib/client-nutrition/nutritionGoal'
import { foodWords, isFoodWord } from '@/lib/foods/sameFood'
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
import { isNameOf } from './names'
import { type AmountTask, MACROS, type Macro, MEALS, type Task } from './taskWords'
import { cut } from './words'

/** A question back: nothing is prepared when a task fits several things, or none. */
export class Unclear extends Error {}

export const notUnderstood = (said: string, client?: ClientRow, foods: string[] = []) =>
  new Unclear(
    [
      `I don't understand all of “${cut(said, 100)}”, so nothing is prepared.`,
      'I do understand “raise the breakfast oats by 30 g”, “lower calories to 1,800” and “set protein to 150 g”.',
      `It then holds for ${client?.full_name ?? 'one client'} from today on, not for single days.`,
      foods.length > 0 && `The plan has ${foods.join(', ')}.`,
    ]
      .filter(Boolean)
      .join(' '),
  )

const THE = /^(?:the|her|his|their|him|them|τα|τη|την|τησ|τισ|το|τον|του|τουσ)(?: |$)/u
const OF = /^(?:for|of|για|του|τησ|στην?|στον?)$/u

/** Without whose it is: "her calories", "Anna's calories" and "calories for Anna" are the same in a talk about Anna. */
function withoutOwner(phrase: string, client: ClientRow): string {
  const said = phrase.replace(THE, '').split(' ')
  // "Boris calories" are his, but the olive oil is not Olive's.
  const isName = (word: string, at: number) =>
    (/'s?$/.test(word) || !isFoodWord(word)) && isNameOf(said.slice(0, at + 1).join(' '), client)
  const words = said.slice(said.findLastIndex(isName) + 1)
  const of = words.findLastIndex((word) => OF.test(word))
  const whom = words.slice(of + 1).join(' ')
  // "Τις θερμίδες της": in Greek "her" stands behind.
  const isOwner =
    whom === '' ? /^τ/.test(words[of]!) : /^(?:her|him|them)$/.test(whom) || isNameOf(whom.replace(THE, ''), client)
  return (of >= 0 && isOwner ? words.slice(0, of) : words).join(' ')
}

const GOAL = '(?:(?:daily|nutrition) )*(?:goals?|targets?|στοχο\\p{L}*)(?: διατροφησ)?'
const GOAL_ITSELF = new RegExp(`^${GOAL}$`, 'u')
const MACRO_GOALS = MACROS.map(
  ([macro, name]) =>
    [
      macro,
      new RegExp(`^(?:daily |${GOAL} (?:(?:for|of|για) )?)?${name.source}(?: (?:goal|target|intake))?$`, 'u'),
    ] as const,
)
const A_DAY = /(?<!\S)(?:(?:a|per|each|every) day|daily|(?:την )?ημερα)$/u

/** The task without whose it is. In "set him 3 eggs" what is meant stands behind the amount. */
function withoutOwners<One extends Task>(task: One, client: ClientRow): One {
  if (task.kind !== 'amount') return task
  const [what, more] = [task.what, task.more].map((phrase) => withoutOwner(phrase, client))
  return { ...task, what: what || more, more: what ? more : '' }
}

/** Which value of the daily goal is meant, if any. */
function macroMeant({ what, more, unit, amount, direction, said }: AmountTask, client: ClientRow): Macro | undefined {
  const [subject = '', rest] = [what, more].map((phrase) => phrase.replace(A_DAY, '').trim())
  const isWhole = subject === '' || GOAL_ITSELF.test(subject)
  const macro = isWhole ? 'calories' : MACRO_GOALS.find(([, name]) => name.test(subject))?.[0]
  if (!macro) return undefined
  const own = macro === 'calories' ? 'kcal' : 'g'
  // "10% more" may be of the rice that was spoken of.
  const isCounted = unit === own || (unit === '%' && subject !== '') || (unit === null && !isWhole)
  // "Protein to 1.8" is meant for each kilogram, and "calories to 2,2" in thousands.
  if (rest || !isCounted || (direction === 'to' && amount < LEAST_GRAMS)) throw notUnderstood(said, client)
  return macro
}

function changed(before: number, { direction, way, amount, unit, from }: AmountTask): number {
  if (from !== null && from !== before)
    throw new Unclear(`It is ${formatMacroValue(before)} now, and not ${formatMacroValue(from)}.`)
  const by = unit === '%' ? (before * amount) / 100 : amount
  const after = direction === 'to' ? by : before + (direction === 'up' ? by : -by)
  if ((way === 'up' && after < before) || (way === 'down' && after > before))
    throw new Unclear(
      `It is ${formatMacroValue(before)} now, so ${formatMacroValue(after)} would be ${way === 'up' ? 'less' : 'more'}.`,
    )
  return unit === '%' ? toTenth(after) : after
}

const AT = /^(?:at|in|for|of|to|from|on|σε|στα|στη|στην|στο|στον|για|του) /u
const EVERY_MEAL = /(?<!\S)(?:every|each|all) meals?$/
const PLAN = /^(?:(?:meal|nutrition) )?plan$/

/** The lines of what a phrase names: a meal or day of the plan by its own name, or the meal of a time of day. */
function linesAt(lines: PlanLine[], phrase: string, client: ClientRow): PlanLine[] {
  const name = withoutOwner(phrase.replace(AT, ''), client)
  if (name.replace(EVERY_MEAL, '').replace(PLAN, '') === '') return lines
  // "From Monday" is every day since then.
  const isDay = ({ day }: PlanLine) =>
    !phrase.startsWith('from ') && [day, `${day}s`].some((one) => normalizeSearchText(one) === name)
  const named = lines.filter((line) => normalizeSearchText(line.meal.name) === name || isDay(line))
  if (named.length > 0) return named
  const time = Object.values(MEALS).find((one) => one.exec(name)?.[0] === name)
  return time ? lines.filter(({ meal }) => time.test(normalizeSearchText(meal.name))) : []
}

const SEVERAL = /,|(?<!\S)(?:and|και)(?!\S)/u
const WITH = /\s(?:with|με)\s.*/iu

/** The lines that a name may stand for: those called so, or else all that have its words. */
function linesWith(lines: PlanLine[], food: string): PlanLine[] {
  // "Rice and milk" are two foods, and no rice milk, unless one is written like this.
  if (SEVERAL.test(food)) return lines.filter(({ ingredient }) => normalizeSearchText(ingredient.foodName) === food)
  const said = [...foodWords(food)]
  // More oil is no more "Salad with olive oil".
  const nameOf = (name: string) => foodWords(WITH.test(food) ? name : name.replace(WITH, ''))
  const matches = lines
    .map((line) => ({ line, name: nameOf(line.ingredient.foodName) }))
    .filter(({ name }) => said.length > 0 && said.every((word) => name.has(word)))
  const called = matches.filter(({ name }) => name.size === said.length)
  return (called.length > 0 ? called : matches).map(({ line }) => line)
}

/** The lines that a task means. "Breakfast cereal" may be a food, or the cereal at breakfast. */
function linesMeant(lines: PlanLine[], task: AmountTask, client: ClientRow): PlanLine[] {
  const { what: food, more: place } = task
  const words = food.split(' ')
  const matches = place
    ? linesWith(linesAt(lines, place, client), food)
    : words.flatMap((_, at) => {
        const [head, tail] = [words.slice(0, at).join(' '), words.slice(at).join(' ')]
        return [
          ...linesWith(linesAt(lines, head, client), tail),
          ...(AT.test(tail) ? linesWith(linesAt(lines, tail, client), head) : []),
        ]
      })
  const found = [...new Set(matches)]
  const namesOf = (name: (line: PlanLine) => string, among = found) => [...new Set(among.map(name))]
  const foods = namesOf(({ ingredient }) => ingredient.foodName)
  if (foods.length === 0) {
    const all = namesOf(({ meal, ingredient }) => `${ingredient.foodName} (${meal.name})`, lines)
    throw notUnderstood(task.said, client, all.slice(0, 12))
  }
  if (foods.length > 1) {
    throw new Unclear(`The plan has ${foods.join(' and ')}. Please ask again with the name of the one you mean.`)
  }
  const meals = namesOf(({ meal }) => meal.name)
  // 10% less is the same in each meal and of all; 30 g more is not.
  if (meals.length > 1 && task.unit !== '%' && !EVERY_MEAL.test(`${food} ${place}`.trim())) {
    throw new Unclear(
      `${foods[0]} is in ${meals.join(' and ')}. Please name one of them, or say “in every meal” for so much in each.`,
    )
  }
  return found
}

/** Smaller numbers without a unit count pieces. */
const LEAST_GRAMS = 10

const unitOf = (unit: string) => (/^(?:g|gram|grams)$/i.test(unit) ? 'g' : /^ml$/i.test(unit) ? 'ml' : null)

/** The quantities that all tasks about foods lead to together. */
function quantitiesOf(lines: PlanLine[], tasks: AmountTask[], client: ClientRow): QuantityWish[] {
  const wanted = new Map<string, number>()
  for (const task of tasks) {
    for (const { ingredient, unit } of linesMeant(lines, task, client)) {
      const before = wanted.get(ingredient.id) ?? ingredient.quantity
      const to = changed(before, task)
      if (to <= 0) throw new Unclear('That would leave nothing of it. How much should stay?')
      const counted = unitOf(unit)
      // "Set the rice to 150" are grams; "one more egg" is no gram of egg.
      const isCounted = task.unit === null ? !counted || task.amount >= LEAST_GRAMS : task.unit === counted
      if (task.unit !== '%' && !isCounted) {
        throw new Unclear(`The plan counts ${ingredient.foodName} in “${unit || 'pieces'}”. How many do you mean?`)
      }
      wanted.set(ingredient.id, to)
    }
  }
  return [...wanted].map(([ingredient_id, to]) => ({ ingredient_id, to }))
}

/** Calories that are given beside all grams are rounded. */
const ROUNDED = 0.02

/** A goal follows its grams, or tracks calories alone: then it isn't all that was asked for. */
function checkWish(macros: Macro[], wish: GoalWish, after: DayMacros) {
  for (const macro of macros) {
    const [asked, found] = [wish[macro]!, after[macro]]
    if (found == null)
      throw new Unclear('There is no goal yet. Please name the calories alone, or protein, carbs and fat.')
    if (Math.abs(found - asked) > Math.max(1, ROUNDED * asked)) {
      throw new Unclear(`This does not add up: ${macro} would be ${formatInt(found)} and not ${formatInt(asked)}.`)
    }
  }
}

/**
 * Turns tasks into cards: one for the plan, one for the goal, which starts from the plan as it will be, and the notes.
 * Two cards for one plan would each leave out what the other changes.
 */
export function prepareTasks(call: Call, client: ClientRow, asked: Task[]): Prepared[] {
  const tasks = asked.map((task) => withoutOwners(task, client))
  const client_id = client.id
  const plan = mainPlanOf(call.store, client)
  const noPlan = `${client.full_name} has no main plan made of foods`
  const cards: Prepared[] = []
  let content = plan?.content_json ?? null

  const macroOf = new Map(tasks.map((task) => [task, task.kind === 'amount' ? macroMeant(task, client) : undefined]))
  const aboutFoods = tasks.filter((task) => task.kind === 'amount').filter((task) => !macroOf.get(task))
  if (aboutFoods.length > 0) {
    if (!plan) throw new Unclear(`${noPlan}, so there is nothing to change.`)
    const prepared = preparePlanChange(call, client, quantitiesOf(linesOf(call.store, plan), aboutFoods, client))
    content = prepared.content
    cards.push({ kind: 'plan_quantities', client_id, preview: prepared.preview })
  }

  const aboutGoal = tasks.filter((task) => task.kind === 'goal-of-plan' || macroOf.get(task))
  if (aboutGoal.length > 0) {
    const { current, carb_basis } = goalStateOf(call, client)
    const before = current ? shownGoal(current, carb_basis) : {}
    const level = current?.level
    const wish: GoalWish = {}
    for (const task of aboutGoal) {
      if (task.kind === 'goal-of-plan') {
        if (!GOAL_ITSELF.test(withoutOwner(task.what, client))) throw notUnderstood(task.said, client)
        if (!task.namesPlan && aboutFoods.length === 0) {
          throw new Unclear(
            'Which values should the goal have? “Update the goal to match the plan” takes those of the plan.',
          )
        }
        if (!content?.days) throw new Unclear(`${noPlan}. Which values should the goal have?`)
        Object.assign(wish, dayOf(content, carb_basis))
        continue
      }
      const macro = macroOf.get(task)
      if (!macro || task.kind !== 'amount') continue
      if (level && macro !== 'calories' && !LEVEL_MACROS[level].includes(macro)) {
        throw new Unclear(`The goal of ${client.full_name} does not track ${macro}. Change its level first.`)
      }
      const from = wish[macro] ?? before[macro]
      if ((task.direction !== 'to' || task.from !== null) && from == null) {
        throw new Unclear(`${client.full_name} has no goal for ${macro} yet. What should it be?`)
      }
      wish[macro] = from == null ? task.amount : changed(from, task)
    }
    const preview = prepareGoalChange(call, client, wish)
    checkWish(
      [...macroOf.values()].filter((macro) => macro !== undefined),
      wish,
      preview.after,
    )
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

import type { MealCandidate } from './candidates'
import { type BuildContext, EPSILON, fitToTarget, type MealFit, MOST_OFF_MEAL } from './fitting'
import {
  anchorDay,
  type BuiltPlan,
  evaluatePlanDay,
  evaluateWith,
  linkedSlots,
  slotKey,
  slotRepeats,
  withMealAt,
} from './plan'
import { simpleMealsFor, slotCandidates, WIDE_POOL_SIZE } from './pools'
import { type MacroTarget, slotKind } from './settings'

export interface SwapChoice {
  item: MealCandidate
  /** What the meal would hold in this slot. */
  t: MacroTarget
  /** How far the day, or a day that shares the meal, would miss its target. */
  w: number
  /** How far the meal would miss its own numbers. */
  own: number
}

/** Other meals with the same calories and protein: the first becomes option B, the second C. */
export function alternativeOptions(
  { days, src }: BuiltPlan,
  day: number,
  slot: number,
  { t }: MealFit,
  context: BuildContext,
): MealFit[] {
  const { spec, items } = days[day]!
  const kind = slotKind(spec.slots[slot]!)
  const fitted = (candidates: MealCandidate[]) =>
    candidates
      .filter(({ id }) => !items.some((item) => item.id === id))
      .map((candidate) => fitToTarget(candidate, t))
      .sort((a, b) => a.dev - b.dev)
  const recipes = src === 'simple' ? [] : fitted(context.byKind[kind]).filter(({ dev }) => dev <= MOST_OFF_MEAL)
  const simple = src === 'recipes' ? [] : fitted(simpleMealsFor(kind, t, context))
  return [...recipes, ...simple]
}

/** What each meal would do in a slot (`all`), and those that keep its days on target (`list`), the present one first. */
export function swapChoices(plan: BuiltPlan, day: number, slot: number, context: BuildContext) {
  const { days, src } = plan
  const { spec, items } = days[day]!
  const current = items[slot]!
  const candidates = [
    current,
    ...slotCandidates(spec, slot, src, context, WIDE_POOL_SIZE).filter(
      ({ id }) => !items.some((item) => item.id === id),
    ),
  ]
  const others = linkedSlots(plan, day, slot).filter((place) => place.day !== day)
  const hasNumbers = spec.fixed[slot] !== undefined
  const all = candidates.map((item): SwapChoice => {
    const [here, ...linked] = evaluateWith(days, [{ day, slot }, ...others], item, context)
    const meal = here!.meals[slot]!
    return {
      item,
      t: meal.t,
      w: Math.max(here!.worst, ...linked.map(({ worst }) => worst)),
      own: hasNumbers ? Math.max(meal.own ?? 0, ...linked.map(({ mealWorst }) => mealWorst)) : 0,
    }
  })
  const fitting = all
    .slice(1)
    .filter(({ w, own }) => w <= context.tol + EPSILON && own <= MOST_OFF_MEAL + EPSILON)
    .sort((a, b) => (hasNumbers ? a.own - b.own : a.w - b.w))
  return { all, list: [all[0]!, ...fitting] }
}

/** The plan with another meal in a slot, and on the days that share it unless the coach changed them. Null without a change. */
export function applySwap(plan: BuiltPlan, day: number, slot: number, item: MealCandidate): BuiltPlan | null {
  const { spec, items } = plan.days[day]!
  const old = items[slot]!
  if (old.id === item.id) return null
  const name = spec.slots[slot]!
  const repeats = slotRepeats(name, plan.rule)
  const anchor = anchorDay(day, name, plan.rule)
  const places = plan.days.flatMap((other, at) => {
    if (at === day) return [{ day, slot }]
    if (!repeats || anchorDay(at, name, plan.rule) !== anchor) return []
    const same = other.spec.slots.indexOf(name)
    return other.items[same]?.id === old.id ? [{ day: at, slot: same }] : []
  })
  return {
    ...plan,
    days: withMealAt(plan.days, places, item),
    prev: { ...plan.prev, ...Object.fromEntries(places.map((one) => [slotKey(one.day, one.slot), old.id])) },
  }
}

/** One meal of the built plan with everything that can be done about it, as the coach reviews it. */
export function reviewMeal(plan: BuiltPlan, day: number, slot: number, context: BuildContext) {
  const { spec, items } = plan.days[day]!
  const meal = evaluatePlanDay(plan.days[day]!, context).meals[slot]!
  const { all, list } = swapChoices(plan, day, slot, context)
  const [current, previous, first] = [items[slot]!.id, plan.prev[slotKey(day, slot)], plan.orig[day]?.[slot]]
  const shown = list.slice(0, SHOWN_CHOICES)
  for (const id of [previous, first]) {
    const found = all.find((choice) => choice.item.id === id)
    if (found && !shown.includes(found)) shown.push(found)
  }
  return {
    meal,
    alternatives: context.settings.options > 1 ? alternativeOptions(plan, day, slot, meal, context) : [],
    choices: shown.map((choice) => ({
      ...choice,
      isCurrent: choice.item.id === current,
      isPrevious: choice.item.id === previous && previous !== current,
      isFirstPick: choice.item.id === first && first !== current,
    })),
    isLinked: slotRepeats(spec.slots[slot]!, plan.rule),
  }
}

const SHOWN_CHOICES = 6

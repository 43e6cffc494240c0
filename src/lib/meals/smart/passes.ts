import { memoize } from '@/lib/base/memoize'
import { categoryOf, type MealCandidate } from './candidates'
import { type BuildContext, type DayFit, EPSILON, isAcceptable, MOST_OFF_MEAL, missOf } from './fitting'
import {
  type BuiltPlan,
  evaluatePlanDay,
  evaluateWith,
  holdsElsewhere,
  linkedSlots,
  type PlanDay,
  type SlotPlace,
  withMealAt,
} from './plan'
import { slotCandidates, WIDE_POOL_SIZE } from './pools'
import { countPreferredLines } from './rules'

/*
 * Changes to a plan as a whole, after each of its days has been found. A meal changes on all the days that share it.
 */

type Plan = Pick<BuiltPlan, 'days' | 'rule' | 'src'>

/** Every slot that speaks for itself, with those that follow it. */
function* eachSlot(plan: Plan, firstDay = 0): Generator<SlotPlace & { places: SlotPlace[] }> {
  for (let day = firstDay; day < plan.days.length; day++) {
    for (let slot = 0; slot < plan.days[day]!.items.length; slot++) {
      const places = linkedSlots(plan, day, slot)
      if (places.length > 0) yield { day, slot, places }
    }
  }
}

const wideCandidates = ({ days, src }: Plan, { day, slot }: SlotPlace, context: BuildContext) =>
  slotCandidates(days[day]!.spec, slot, src, context, WIDE_POOL_SIZE)

const worstMiss = (fits: DayFit[]) => Math.max(...fits.map(missOf))

/** Looks for another meal where an earlier day has the same one. A repetition stays where no other meal fits. */
export function varyMeals<Given extends Plan>(plan: Given, context: BuildContext): Given {
  let { days } = plan
  for (const place of eachSlot(plan, 1)) {
    const { id } = days[place.day]!.items[place.slot]!
    const isRepeated = days.slice(0, place.day).some(({ items }) => items.some((item) => item.id === id))
    if (!isRepeated) continue
    const used = new Set(days.flatMap(({ items }) => items.map((item) => item.id)))
    const fitting = wideCandidates({ ...plan, days }, place, context)
      .filter((candidate) => !used.has(candidate.id))
      .flatMap((candidate) => {
        const fits = evaluateWith(days, place.places, candidate, context)
        return fits.every(isAcceptable) ? [{ candidate, miss: worstMiss(fits) }] : []
      })
      .sort((a, b) => a.miss - b.miss)
    const best = fitting.find(({ candidate }) => !candidate.simple) ?? fitting[0]
    if (best) days = withMealAt(days, place.places, best.candidate)
  }
  return { ...plan, days }
}

const NOT_SHOPPED = ['herbs_spices', 'condiments_sauces']

const foodsOf = memoize(({ lines }: MealCandidate) => [
  ...new Set(lines.filter(({ food }) => !NOT_SHOPPED.includes(categoryOf(food))).map(({ food }) => food.id)),
])

/** The foods on the shopping list. Herbs, spices and sauces are in every kitchen. */
export const foodsToBuy = (days: readonly PlanDay[]): Set<string> =>
  new Set(days.flatMap(({ items }) => items.flatMap(foodsOf)))

/** Takes meals made of foods that are needed anyway, where the days stay good enough. */
export function buyFewerFoods<Given extends Plan>(plan: Given, context: BuildContext): Given {
  let { days } = plan
  for (let sweep = 0; sweep < 2; sweep++) {
    for (const place of eachSlot(plan)) {
      const { places } = place
      const linkedDays = new Set(places.map(({ day }) => day))
      const isElsewhere = ({ id }: MealCandidate) =>
        days.some(({ items }, day) => !linkedDays.has(day) && items.some((item) => item.id === id)) ||
        places.some(({ day }) => days[day]!.items.some((item) => item.id === id))
      const emptied = days.map(({ spec, items }, day) => ({
        spec,
        items: items.filter((_, slot) => !places.some((one) => one.day === day && one.slot === slot)),
      }))
      const others = foodsToBuy(emptied)
      const countWith = (candidate: MealCandidate) =>
        foodsOf(candidate).reduce((count, id) => count + Number(!others.has(id)), others.size)

      let count = foodsToBuy(days).size
      for (const candidate of wideCandidates({ ...plan, days }, place, context)) {
        const holdsRecipe = !days[place.day]!.items[place.slot]!.simple
        if (candidate.simple && holdsRecipe && plan.src === 'both') continue
        const next = countWith(candidate)
        if (next >= count || isElsewhere(candidate)) continue
        if (!evaluateWith(days, places, candidate, context).every(isAcceptable)) continue
        days = withMealAt(days, places, candidate)
        count = next
      }
    }
  }
  return { ...plan, days }
}

/** A day may be this far off for the sake of a preferred food. */
const MOST_OFF_FOR_PREFERENCE = 0.02

/** Takes meals with foods that the coach wants more often, and more fibre on days that have too little. */
export function preferFoods<Given extends Plan>(plan: Given, context: BuildContext): Given {
  const { includeFoods, fiberMin } = context.settings
  if (includeFoods.length === 0 && fiberMin === null) return plan
  let { days } = plan
  for (const place of eachSlot(plan)) {
    const { day, slot, places } = place
    const fit = evaluatePlanDay(days[day]!, context)
    const current = days[day]!.items[slot]!
    const preferred = countPreferredLines(current, includeFoods)
    const lacksFiber = fiberMin !== null && fit.fiber < fiberMin
    const limit = Math.max(missOf(fit), MOST_OFF_FOR_PREFERENCE) + EPSILON

    let best: { candidate: MealCandidate; miss: number } | null = null
    for (const candidate of wideCandidates({ ...plan, days }, place, context)) {
      const isHeld = places.some((one) => holdsElsewhere(days[one.day]!, one.slot, candidate.id))
      const count = countPreferredLines(candidate, includeFoods)
      if (candidate.id === current.id || isHeld || (count <= preferred && !(lacksFiber && count === preferred)))
        continue
      const fits = evaluateWith(days, places, candidate, context)
      const miss = worstMiss(fits)
      if (miss > limit || fits.some(({ mealWorst }) => mealWorst > MOST_OFF_MEAL)) continue
      const own = fits[places.findIndex((one) => one.day === day)]!
      const qualifies = count > preferred || own.fiber > fit.fiber + 1
      if (qualifies && (!best || miss < best.miss)) best = { candidate, miss }
    }
    if (best) days = withMealAt(days, places, best.candidate)
  }
  return { ...plan, days }
}

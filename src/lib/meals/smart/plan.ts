import type { MealCandidate } from './candidates'
import type { BuilderDaySpec } from './dayTargets'
import { type BuildContext, type DayFit, EPSILON, evaluateDay, missOf } from './fitting'
import { type MealSource, type SlotKind, type SmartBuilderSettings, slotKind } from './settings'

/*
 * A built plan, and which of its meals belong together across days.
 */

/** A day with a meal in each of its slots. */
export interface PlanDay {
  spec: BuilderDaySpec
  items: readonly MealCandidate[]
}

/** Which meals repeat: the breakfast every day, lunch and dinner for three days in a row, both or none. */
export type RepeatRule = 'none' | 'same' | 'batch' | 'both'

export interface BuiltPlan {
  rule: RepeatRule
  src: MealSource
  days: readonly PlanDay[]
  /** By `slotKey`: the id of the meal that the coach last replaced. */
  prev: Readonly<Record<string, string>>
  /** The ids of each day's meals as the plan was built. */
  orig: readonly (readonly string[])[]
}

export interface SlotPlace {
  day: number
  slot: number
}

export const slotKey = (day: number, slot: number) => `${day}|${slot}`

export function repeatRule({ ease }: SmartBuilderSettings): RepeatRule {
  const [same, batch] = [ease.includes('same'), ease.includes('batch')]
  if (same && batch) return 'both'
  return same ? 'same' : batch ? 'batch' : 'none'
}

const REPEATING: Record<SlotKind, readonly RepeatRule[]> = {
  breakfast: ['same', 'both'],
  main: ['batch', 'both'],
  snack: [],
}

export const slotRepeats = (slotName: string, rule: RepeatRule) => REPEATING[slotKind(slotName)].includes(rule)

/** What is cooked at once lasts so many days. */
const BATCH_DAYS = 3

/** The day whose meal is eaten again in this slot; null where it doesn't repeat. */
export function anchorDay(day: number, slotName: string, rule: RepeatRule): number | null {
  if (!slotRepeats(slotName, rule)) return null
  return slotKind(slotName) === 'breakfast' ? 0 : BATCH_DAYS * Math.floor(day / BATCH_DAYS)
}

/** Where the same meal is eaten. Empty for a slot that only follows an earlier day: that day's slot speaks for it. */
export function linkedSlots({ days, rule }: Pick<BuiltPlan, 'days' | 'rule'>, day: number, slot: number): SlotPlace[] {
  const name = days[day]!.spec.slots[slot]!
  const anchor = anchorDay(day, name, rule)
  if (anchor === null) return [{ day, slot }]
  if (anchor !== day) return []
  return days.flatMap(({ spec }, other) => {
    const same = spec.slots.indexOf(name)
    return same >= 0 && anchorDay(other, name, rule) === day ? [{ day: other, slot: same }] : []
  })
}

export const withMeal = ({ spec, items }: PlanDay, slot: number, item: MealCandidate): PlanDay => ({
  spec,
  items: items.with(slot, item),
})

/** The days with one meal put into all these slots. */
export const withMealAt = (days: readonly PlanDay[], places: readonly SlotPlace[], item: MealCandidate): PlanDay[] =>
  places.reduce((all, { day, slot }) => all.with(day, withMeal(all[day]!, slot, item)), [...days])

export const evaluatePlanDay = ({ spec, items }: PlanDay, context: BuildContext): DayFit =>
  evaluateDay(spec, context, items)

export const isOnTarget = (day: PlanDay, context: BuildContext): boolean =>
  missOf(evaluatePlanDay(day, context)) <= context.tol + EPSILON

/** How the days would be that these slots are on, with one meal in all of them. */
export const evaluateWith = (
  days: readonly PlanDay[],
  places: readonly SlotPlace[],
  item: MealCandidate,
  context: BuildContext,
): DayFit[] => places.map(({ day, slot }) => evaluatePlanDay(withMeal(days[day]!, slot, item), context))

export const holdsElsewhere = ({ items }: PlanDay, slot: number, id: string) =>
  items.some((item, at) => at !== slot && item.id === id)

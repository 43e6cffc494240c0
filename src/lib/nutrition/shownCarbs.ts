import { carbsForDisplayOrNull } from '@/lib/foods/carbDisplay'
import type { EffectiveMetrics, EffectiveValue } from '@/lib/metrics/effectiveMetrics'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { numberOrNull } from '@/lib/training-log/records'
import type { ClientTargets, TargetChange, TargetValues, WeekStats } from '@/lib/training-log/statistics'

/*
 * Targets and food logs hold carbohydrate without its fibre. Where a coach reads them beside the nutrition goal, they
 * are on the basis on which the goal was typed: 176 g must not read 146 g on the next screen.
 */

type Nutrition = TargetValues['nutrition'] | null | undefined

const shownNutrition = <Target extends Nutrition>(target: Target, basis: CarbDisplayBasis): Target =>
  target && { ...target, carbs: carbsForDisplayOrNull(target.carbs, target.fiber, basis) }

const shownChange = (change: TargetChange, basis: CarbDisplayBasis): TargetChange =>
  change.kind === 'nutrition'
    ? { ...change, from: shownNutrition(change.from, basis), to: shownNutrition(change.to, basis) }
    : change

export const targetsForDisplay = (targets: ClientTargets, basis: CarbDisplayBasis): ClientTargets => ({
  ...targets,
  days: targets.days.map((day) => ({
    ...day,
    nutrition: shownNutrition(day.nutrition, basis),
    nutrition_goal: shownNutrition(day.nutrition_goal, basis),
  })),
  weeks: targets.weeks.map((week) => ({ ...week, changes: week.changes.map((change) => shownChange(change, basis)) })),
})

export const weekStatsForDisplay = (weeks: WeekStats[], basis: CarbDisplayBasis): WeekStats[] =>
  weeks.map((week) => {
    const number = (field: keyof WeekStats) => numberOrNull(week[field])
    return {
      ...week,
      carbs: carbsForDisplayOrNull(number('carbs'), number('fiber'), basis),
      carbs_target: carbsForDisplayOrNull(number('carbs_target'), number('fiber_target'), basis),
      target_changes: week.target_changes?.map((change) => shownChange(change, basis)),
    }
  })

/** What somebody typed, client or coach, is on that basis already: only the food log's own figure gains the fibre. */
export function effectiveForDisplay(effective: EffectiveMetrics, basis: CarbDisplayBasis): EffectiveMetrics {
  const days = effective.days.map((day) => {
    const { 'sys-carbs': carbs } = day.values
    if (!carbs) return day
    const shown: EffectiveValue = { ...carbs }
    if (carbs.source === 'food_log') shown.value = carbsForDisplayOrNull(carbs.value, carbs.fiber, basis)
    if (carbs.auto_source === 'food_log') shown.auto_value = carbsForDisplayOrNull(carbs.auto_value, carbs.fiber, basis)
    return { ...day, values: { ...day.values, 'sys-carbs': shown } }
  })
  return { ...effective, days }
}

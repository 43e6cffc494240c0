/*
 * Turns the nutrition goal, water and sleep of a phase's changes into one line of text each. A key
 * that is missing gives no line, since it changes nothing, while a range that is there without
 * bounds is a change too and reads "no target".
 */
import { formatInt } from '@/lib/base/formats'
import { goalValuesOf } from '@/lib/client-nutrition/nutritionGoal'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import type { TargetRange } from '@/lib/training-log/statistics'
import type { PhaseChanges, PhaseNutritionGoal } from './phaseChanges'
import { formatBounds } from './targetTexts'

/** The numbers of a planned phase that can only be read until it starts: "Nutrition goal: 1,958 kcal · P 170 · C 180 · F 62 g". */
export function plannedNumbers({ nutrition_goal, water, sleep }: PhaseChanges, basis: CarbDisplayBasis): string[] {
  return [
    ...(nutrition_goal ? [`Nutrition goal: ${goalText(nutrition_goal, basis)}`] : []),
    ...(water ? [`Water: ${rangeText(water, 'L')}`] : []),
    ...(sleep ? [`Sleep: ${rangeText(sleep, 'hours')}`] : []),
  ]
}

function goalText(goal: PhaseNutritionGoal, basis: CarbDisplayBasis): string {
  const { calories } = goalValuesOf({ ...goal, mode: 'grams' }, basis)
  // Compared with null and not by truth, so that a target of 0 g is still shown.
  const grams = [
    goal.protein != null && `P ${goal.protein}`,
    goal.carbs != null && `C ${goal.carbs}`,
    goal.fats != null && `F ${goal.fats}`,
    goal.fiber != null && `fiber ${goal.fiber}`,
  ].filter(Boolean)
  // The unit stands once, after the last amount, and is left off when only calories are known.
  return [`${formatInt(calories ?? 0)} kcal`, ...grams].join(' · ') + (grams.length > 0 ? ' g' : '')
}

const rangeText = ({ min, max }: TargetRange, unit: string) => {
  const bounds = formatBounds(min, max)
  return bounds ? `${bounds} ${unit}` : 'no target'
}

import type { LabelAmounts } from '@/lib/foods/branded'
import { areCaloriesOff } from '@/lib/foods/calories'

const NAMES: [keyof LabelAmounts, string][] = [
  ['calories', 'Calories'],
  ['protein', 'Protein'],
  ['carbs', 'Carbohydrate'],
  ['fats', 'Fat'],
]

/** What can't be right about the values of a label. Many labels say nothing of fibre. */
export function labelIssues(per100: LabelAmounts): string[] {
  const missing = NAMES.filter(([key]) => per100[key] === null).map(([, name]) => `${name} is missing`)
  if (missing.length > 0) return missing
  const { calories, protein, carbs, fats, fiber } = per100 as Record<keyof LabelAmounts, number>
  const grams = protein + carbs + fats + (fiber ?? 0)
  const issues = []
  if (grams > 101) issues.push(`The macros weigh ${Math.round(grams)} g in 100 g`)
  if (areCaloriesOff(calories, { protein, carbs, fats, fiber })) issues.push('Calories do not match the macros')
  return issues
}

/** Two readings of one label differ by rounding at most. */
export const isSameLabel = (a: LabelAmounts, b: LabelAmounts) =>
  NAMES.every(([key]) => Math.abs((a[key] ?? 0) - (b[key] ?? 0)) <= Math.max(1, 0.05 * (a[key] ?? 0)))

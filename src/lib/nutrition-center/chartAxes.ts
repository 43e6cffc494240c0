import type { NutritionWeek } from './weekSeries'

/** Every `labelEvery`-th column has room for its label. */
const LABEL_WIDTH = 52
export const labelEvery = (columnWidth: number) => Math.max(1, Math.ceil(LABEL_WIDTH / columnWidth))

const stepsFrom = (low: number, high: number, step: number) =>
  Array.from({ length: Math.floor((high - low) / step) + 1 }, (_, at) => low + at * step)

export function calorieAxis(weeks: Pick<NutritionWeek, 'calories' | 'goal'>[]) {
  const most = Math.max(0, ...weeks.flatMap(({ calories, goal }) => [calories ?? 0, goal ?? 0]))
  const top = Math.max(1000, Math.ceil((1.08 * most) / 1000) * 1000)
  return { top, ticks: stepsFrom(0, top, top > 4000 ? 1000 : 500) }
}

/** "500", "1k", "1.5k" */
export const calorieTickLabel = (kcal: number) => (kcal >= 1000 ? `${kcal / 1000}k` : String(kcal))

/** In kilograms; nothing without a weight. */
export function weightAxis(weeks: Pick<NutritionWeek, 'weight'>[]) {
  const weights = weeks.flatMap(({ weight }) => weight ?? [])
  if (weights.length === 0) return null
  const low = Math.floor(Math.min(...weights) - 0.3)
  const high = Math.max(Math.ceil(Math.max(...weights) + 0.3), low + 2)
  const step = high - low > 3 ? 1 : 0.5
  return { low, high, ticks: stepsFrom(low, high, step), decimals: step === 1 ? 0 : 1 }
}

/** The three labels of the answers' axis, from the bottom; two scales that differ share only words. */
export function feelingTicks(maxHunger: number | null, maxSatiety: number | null): [string, string, string] {
  if (maxHunger !== null && maxSatiety !== null && maxHunger !== maxSatiety) return ['low', '', 'high']
  const most = maxHunger ?? maxSatiety ?? 10
  return ['0', String(Math.round(most / 2)), String(Math.round(most))]
}

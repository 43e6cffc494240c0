import { numberOrNull } from '@/lib/training-log/records'
import type { WeekStats } from '@/lib/training-log/statistics'
import { middleOfWeek, type TimeScale } from './timeline'

/** The chart's own units: percent of the track across, and this many down, whatever its size on the screen. */
export const CHART_HEIGHT = 120

export interface CalorieChart {
  /** What stands at the scale's upper end; none without any calories. */
  top: number | null
  bars: { x: number; width: number; y: number; key: string }[]
  target: string
  weight: { path: string; high: number } | null
}

const points = (places: [x: number, y: number][]) => places.map(([x, y]) => `${x},${y}`).join(' ')

export function calorieChart(weeks: WeekStats[], scale: TimeScale): CalorieChart {
  const rows = weeks.map((week) => ({
    start: week.week_start,
    x: scale.weekPosition(week.week_start),
    kcal: numberOrNull(week.kcal),
    target: numberOrNull(week.kcal_target),
    weight: numberOrNull(week.weight_avg),
  }))
  const values = rows.flatMap(({ kcal, target }) => [kcal, target].filter((value) => value !== null))
  const top = Math.max(1, ...values)
  const yOfKcal = (kcal: number) => CHART_HEIGHT - (kcal / top) * 112

  // A week without a target is bridged, and a change draws an upright step.
  const steps = rows.flatMap(({ x, target }): [number, number][] =>
    target === null
      ? []
      : [
          [x, yOfKcal(target)],
          [x + scale.week, yOfKcal(target)],
        ],
  )

  const weighed = rows.filter(({ weight }) => weight !== null) as { start: string; weight: number }[]
  const weights = weighed.map(({ weight }) => weight)
  const [low, high] = [Math.min(...weights) - 0.5, Math.max(...weights) + 0.5]
  const yOfWeight = (kg: number) => CHART_HEIGHT - ((kg - low) / Math.max(0.1, high - low)) * 108 - 6

  return {
    top: values.length > 0 ? top : null,
    bars: rows.flatMap(({ start, x, kcal }) =>
      kcal === null ? [] : { key: start, x: x + 0.1, width: Math.max(0.2, scale.week - 0.3), y: yOfKcal(kcal) },
    ),
    target: points(steps),
    weight:
      weighed.length > 0
        ? { high, path: points(weighed.map(({ start, weight }) => [middleOfWeek(scale, start), yOfWeight(weight)])) }
        : null,
  }
}

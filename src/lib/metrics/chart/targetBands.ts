import { roundTo } from '@/lib/base/numbers'
import type { WeekStart } from '@/lib/base/weekStart'
import { isPositiveNumber, resolveTolerancePct } from '@/lib/nutrition/macroStatus'
import type { TargetRange, TargetValues } from '@/lib/training-log/statistics'
import { type DayNumber, formatDayNumberShort, isoToDayNumber, weekStartOf } from './dayNumbers'
import { formatMetricValue, type MetricValueSpec } from './valueTexts'

/** From where to where a value is in target; one of them may be open. */
export interface MetricTargetBand {
  low: number | null
  high: number | null
}

export interface MetricTargetBands {
  /** By the first day of the week. */
  byWeek: Map<DayNumber, MetricTargetBand>
  byDay: Map<DayNumber, MetricTargetBand>
  latest: MetricTargetBand | null
}

/** The field of a nutrition goal that each metric of the food log is measured against. */
const NUTRITION_TARGET_FIELDS = {
  'sys-calories': 'calories',
  'sys-protein': 'protein',
  'sys-carbs': 'carbs',
  'sys-fats': 'fats',
  'sys-fiber': 'fiber',
} as const

type TargetFamily = 'steps' | 'water' | 'sleep' | 'cardio' | 'nutrition'

const FAMILIES: Partial<Record<string, TargetFamily>> = {
  'sys-steps': 'steps',
  'sys-water': 'water',
  'sys-sleep': 'sleep',
  'sys-cardio-duration': 'cardio',
  ...Object.fromEntries(Object.keys(NUTRITION_TARGET_FIELDS).map((key) => [key, 'nutrition' as const])),
}

/** Which of a client's targets a metric is measured against; none for most metrics. */
export const targetFamilyOf = (key: string): TargetFamily | null => FAMILIES[key] ?? null

/** What was in force on one day, or in one week. */
type TargetRow = { [Kind in TargetFamily]?: Partial<TargetValues[Kind]> | null }

const bandFrom = (low: number | null | undefined, high: number | null | undefined): MetricTargetBand | null =>
  low == null && high == null ? null : { low: low ?? null, high: high ?? null }

export function targetBandFor(key: string, row: TargetRow, defaultTolerancePct?: number): MetricTargetBand | null {
  const family = targetFamilyOf(key)
  switch (family) {
    case null:
      return null
    case 'cardio':
      return bandFrom(row.cardio?.minutes_per_week, row.cardio?.minutes_max_per_week)
    case 'nutrition': {
      const goal = row.nutrition
      const amount = goal?.[NUTRITION_TARGET_FIELDS[key as keyof typeof NUTRITION_TARGET_FIELDS]]
      if (!isPositiveNumber(amount)) return null
      const tolerance = (Number(amount) * resolveTolerancePct(goal, defaultTolerancePct)) / 100
      return { low: roundTo(Number(amount) - tolerance, 1), high: roundTo(Number(amount) + tolerance, 1) }
    }
    default: {
      const range: Partial<TargetRange> | null | undefined = row[family]
      return range?.unit ? null : bandFrom(range?.min, range?.max)
    }
  }
}

interface ClientTargetsHistory {
  days: (TargetRow & { date: string })[]
  weeks: (TargetRow & { week_start: string })[]
  default_tolerance_pct?: number
}

/** The bands of a period; null when a metric has no targets, or the client had none for it. */
export function targetBandsFor(
  key: string,
  history: ClientTargetsHistory | null | undefined,
  tolerancePct?: number,
): MetricTargetBands | null {
  if (!history || !targetFamilyOf(key)) return null
  const bandsOf = <Row extends TargetRow>(rows: Row[], dateOf: (row: Row) => string) =>
    new Map(
      rows.flatMap((row) => {
        const band = targetBandFor(key, row, tolerancePct ?? history.default_tolerance_pct)
        return band ? [[isoToDayNumber(dateOf(row)), band] as const] : []
      }),
    )
  const byWeek = bandsOf(history.weeks, (week) => week.week_start)
  const byDay = bandsOf(history.days, (day) => day.date)
  return byWeek.size || byDay.size ? { byWeek, byDay, latest: [...byDay.values()].at(-1) ?? null } : null
}

/** The band of a day, else that of its week. */
export const bandOfDay = (targets: MetricTargetBands | null, day: DayNumber, weekStartsOn: WeekStart) =>
  targets?.byDay.get(day) ?? targets?.byWeek.get(weekStartOf(day, weekStartsOn)) ?? null

/** Null without a band. */
export function isInBand(value: number, band: MetricTargetBand | null | undefined): boolean | null {
  if (!band) return null
  return !(band.low !== null && value < band.low) && !(band.high !== null && value > band.high)
}

/** "8,000-10,000", or the one bound there is. */
export const formatBand = ({ low, high }: MetricTargetBand, spec: MetricValueSpec) =>
  [low, high]
    .filter((bound) => bound !== null)
    .map((bound) => formatMetricValue(bound, spec))
    .join('-')

/** "This week", "Week of Mar 5" */
export const weekCaption = (weekStart: DayNumber, today: DayNumber, weekStartsOn: WeekStart) =>
  weekStart === weekStartOf(today, weekStartsOn) ? 'This week' : weekOfDay(weekStart)

/** "Week of Mar 5" */
export const weekOfDay = (weekStart: DayNumber) => `Week of ${formatDayNumberShort(weekStart)}`

import type { WeekStart } from '@/lib/base/weekStart'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { type DayNumberRange, weeksInRange } from './dayNumbers'
import type { MetricChartPoint } from './points'

/** How one metric of one client is drawn. */
export type MetricChartKind =
  | 'daily_trend'
  | 'daily_bars'
  | 'weekly_total'
  | 'occasional'
  | 'bilateral'
  | 'scale_line'
  | 'scale_calendar'
  | 'yes_no'
  | 'options'
  | 'time_of_day'
  | 'notes'

/** The kinds that a coach may pick for a metric of their own. */
export const chartKindOptions = [
  { value: 'daily_trend', label: 'Daily trend' },
  { value: 'daily_bars', label: 'Daily bars' },
  { value: 'weekly_total', label: 'Weekly total' },
  { value: 'occasional', label: 'Occasional measurement' },
] as const satisfies { value: MetricChartKind; label: string }[]

export type PickableChartKind = (typeof chartKindOptions)[number]['value']

export const DEFAULT_CHART_KIND: PickableChartKind = 'daily_trend'

/** What is stored with a coach's own metric; the default for nothing, and for anything that isn't among the choices. */
export const pickedChartKind = ({ chart_kind }: Pick<OrgMetric, 'chart_kind'>): PickableChartKind =>
  chartKindOptions.find(({ value }) => value === chart_kind)?.value ?? DEFAULT_CHART_KIND

export const canPickChartKind = (metric: Pick<OrgMetric, 'is_system' | 'input_type' | 'is_bilateral'>) =>
  !metric.is_system && metric.input_type === 'number' && !metric.is_bilateral

export const OCCASIONAL_SYSTEM_KEYS = new Set([
  'sys-bodyfat',
  'sys-lean-mass',
  'sys-muscle-mass',
  'sys-height',
  'sys-chest',
  'sys-hips',
  'sys-neck',
  'sys-shoulders',
  'sys-waist',
  'sys-bp-systolic',
  'sys-bp-diastolic',
])
export const DAILY_BARS_SYSTEM_KEYS = new Set([
  'sys-steps',
  'sys-active-calories',
  'sys-distance',
  'sys-workout-duration',
  'sys-calories',
  'sys-protein',
  'sys-carbs',
  'sys-fats',
  'sys-fiber',
  'sys-water',
  'sys-sleep',
])
export const WEEKLY_TOTAL_SYSTEM_KEYS = new Set(['sys-cardio-duration', 'sys-training-volume'])

/** Up to so many answers a week, a scale is a line; a calendar of them would be mostly empty. */
const SPARSE_SCALE_MAX_PER_WEEK = 1.5

export const isScaleInput = (inputType: string) => inputType.startsWith('scale') || inputType === 'stars'

/** What has an average: amounts and ratings, whatever scale these are on. */
export const isNumeric = ({ input_type }: Pick<OrgMetric, 'input_type'>) =>
  input_type === 'number' || isScaleInput(input_type)

type ChartedMetric = Pick<OrgMetric, 'key' | 'input_type' | 'is_bilateral' | 'is_system' | 'chart_kind'>

/** The kind of chart that suits a metric; that of a scale also depends on how often it was answered. */
export function chartKindFor(
  metric: ChartedMetric,
  points: MetricChartPoint[],
  range: DayNumberRange,
  weekStartsOn: WeekStart,
): MetricChartKind {
  const { input_type, key } = metric
  if (input_type === 'text') return 'notes'
  if (input_type === 'time') return 'time_of_day'
  if (input_type === 'boolean') return 'yes_no'
  if (input_type.startsWith('select')) return 'options'
  if (isScaleInput(input_type)) {
    const answers = points.filter(({ value }) => value !== null).length
    const isSparse = answers > 0 && answers / weeksInRange(range, weekStartsOn) <= SPARSE_SCALE_MAX_PER_WEEK
    return isSparse ? 'scale_line' : 'scale_calendar'
  }
  if (metric.is_bilateral) return 'bilateral'
  if (!metric.is_system) return pickedChartKind(metric)
  if (OCCASIONAL_SYSTEM_KEYS.has(key)) return 'occasional'
  if (DAILY_BARS_SYSTEM_KEYS.has(key)) return 'daily_bars'
  return WEEKLY_TOTAL_SYSTEM_KEYS.has(key) ? 'weekly_total' : 'daily_trend'
}

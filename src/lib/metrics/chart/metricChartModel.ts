import type { WeekStart } from '@/lib/base/weekStart'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { type DayNumberRange, weeksInRange } from './dayNumbers'
import type { MetricChartPoint } from './points'

/** What a kind of chart means for the tables, figures and texts around it. */
interface ChartKindMeaning {
  /** What one value is. */
  value: 'amount' | 'time' | 'sides' | 'yes_no' | 'answer' | 'note'
  /** The rows of its table. Notes are a list of days already: a table of numbers would call each of them empty. */
  rows: 'daily' | 'weekly' | null
  /** A week is the sum of all its days, also where the period begins in its middle. */
  addsUpWeeks: boolean
  /** What is measured against the client's targets. */
  targets: 'days' | 'weeks' | null
  /** Whether the figures above it tell a trend. */
  tellsTrend: boolean
}

export const CHART_KINDS = {
  daily_trend: { value: 'amount', rows: 'daily', addsUpWeeks: false, targets: null, tellsTrend: true },
  daily_bars: { value: 'amount', rows: 'daily', addsUpWeeks: false, targets: 'days', tellsTrend: false },
  weekly_total: { value: 'amount', rows: 'weekly', addsUpWeeks: true, targets: 'weeks', tellsTrend: false },
  occasional: { value: 'amount', rows: 'daily', addsUpWeeks: false, targets: null, tellsTrend: false },
  bilateral: { value: 'sides', rows: 'daily', addsUpWeeks: false, targets: null, tellsTrend: false },
  scale_line: { value: 'amount', rows: 'daily', addsUpWeeks: false, targets: null, tellsTrend: true },
  scale_calendar: { value: 'amount', rows: 'daily', addsUpWeeks: false, targets: null, tellsTrend: false },
  yes_no: { value: 'yes_no', rows: 'daily', addsUpWeeks: false, targets: null, tellsTrend: false },
  options: { value: 'answer', rows: 'weekly', addsUpWeeks: false, targets: null, tellsTrend: false },
  time_of_day: { value: 'time', rows: 'daily', addsUpWeeks: false, targets: null, tellsTrend: false },
  notes: { value: 'note', rows: null, addsUpWeeks: false, targets: null, tellsTrend: false },
} satisfies Record<string, ChartKindMeaning>

/** How one metric of one client is drawn. */
export type MetricChartKind = keyof typeof CHART_KINDS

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

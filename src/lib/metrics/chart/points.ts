import type { IsoDay } from '@/lib/base/dates'
import { meanOf, sumOf } from '@/lib/base/numbers'
import type { WeekStart } from '@/lib/base/weekStart'
import type { MetricChartEntry } from '../normalizeEntries'
import { type DayNumber, type DayNumberRange, isoToDayNumber, weekStartOf } from './dayNumbers'

/** One day of a chart. */
export interface MetricChartPoint {
  date: IsoDay
  /** The day's number. */
  t: DayNumber
  value: number | null
  left: number | null
  right: number | null
  text: string | null
}

/** A point that has a value. */
export type ValuedPoint = MetricChartPoint & { value: number }

type ChartedEntry = Pick<MetricChartEntry, 'date' | 'value' | 'leftValue' | 'rightValue' | 'textValue'>

export function pointsInRange(entries: ChartedEntry[], { from, to }: DayNumberRange): MetricChartPoint[] {
  return entries
    .map((entry) => ({
      date: entry.date,
      t: isoToDayNumber(entry.date),
      value: Number.isFinite(entry.value) ? (entry.value as number) : null,
      left: entry.leftValue ?? null,
      right: entry.rightValue ?? null,
      text: entry.textValue ?? null,
    }))
    .filter(({ t }) => t >= from && t <= to)
    .sort((a, b) => a.t - b.t)
}

export const valuedPoints = (points: MetricChartPoint[]) =>
  points.filter((point): point is ValuedPoint => point.value !== null)

/** What was answered to a yes/no question; null for nothing. */
export function yesNoOf({ value, text }: Pick<MetricChartPoint, 'value' | 'text'>): boolean | null {
  if (value !== null) return value >= 1
  return text ? ['yes', 'true', '1'].includes(text.trim().toLowerCase()) : null
}

/** Which answer of a choice was given. */
export const optionLabelOf = ({ value, text }: Pick<MetricChartPoint, 'value' | 'text'>): string | null =>
  text?.trim() || (value === null ? null : String(value))

/** The given answers of a choice, from the lowest value to the highest; those without a value come last. */
export function optionOrderOf(points: Pick<MetricChartPoint, 'value' | 'text'>[]): string[] {
  const values = new Map<string, number | null>()
  for (const point of points) {
    const label = optionLabelOf(point)
    if (label !== null && (values.get(label) ?? null) === null) values.set(label, point.value)
  }
  const ranked = [...values].map(([label, value]) => ({ label, rank: value ?? Number.POSITIVE_INFINITY }))
  return ranked.sort((a, b) => (a.rank === b.rank ? 0 : a.rank - b.rank)).map(({ label }) => label)
}

/** How often each of the options was answered: "Good 60% · OK 40%" */
export const answerShares = (labels: string[], options: string[]): string =>
  options
    .filter((option) => labels.includes(option))
    .map(
      (option) => `${option} ${Math.round((100 * labels.filter((label) => label === option).length) / labels.length)}%`,
    )
    .join(' · ')

const HALF_A_DAY = 720

/** Bedtimes before and after midnight as one run: 23:30 and 00:30 become 1410 and 1470. */
export function unwrapClockTimes(minutes: number[]): number[] {
  if (Math.max(...minutes) - Math.min(...minutes) <= HALF_A_DAY) return minutes
  return minutes.map((time) => (time < HALF_A_DAY ? time + 2 * HALF_A_DAY : time))
}

/** The same for points, which must all have a value. */
export function unwrapClockPoints(points: ValuedPoint[]): ValuedPoint[] {
  const times = unwrapClockTimes(points.map(({ value }) => value))
  return points.map((point, index) => ({ ...point, value: times[index]! }))
}

/** One week of a chart. */
export interface MetricWeekBucket {
  start: DayNumber
  /** The day in its middle, where it is drawn. */
  mid: DayNumber
  values: number[]
  n: number
  /** Their average or their sum. */
  value: number
}

/** The weeks that have a value. */
export function bucketByWeek(
  points: Pick<MetricChartPoint, 't' | 'value'>[],
  weekStartsOn: WeekStart,
  mode: 'avg' | 'sum' = 'avg',
): MetricWeekBucket[] {
  const weeks = new Map<DayNumber, number[]>()
  for (const { t, value } of points) {
    if (value === null) continue
    const start = weekStartOf(t, weekStartsOn)
    weeks.set(start, [...(weeks.get(start) ?? []), value])
  }
  return [...weeks]
    .sort(([a], [b]) => a - b)
    .map(([start, values]) => {
      const value = mode === 'sum' ? sumOf(values) : meanOf(values)
      return { start, mid: start + 3, values, n: values.length, value }
    })
}

/** The straight line that fits a period best: `intercept + slope * day`. */
export interface MetricTrend {
  slope: number
  intercept: number
  perWeek: number
}

export function linearTrend(points: Pick<MetricChartPoint, 't' | 'value'>[]): MetricTrend | null {
  const valued = points.filter(({ value }) => value !== null) as { t: number; value: number }[]
  if (valued.length < 2) return null
  const [meanDay, meanValue] = [meanOf(valued.map(({ t }) => t)), meanOf(valued.map(({ value }) => value))]
  const spread = sumOf(valued.map(({ t }) => (t - meanDay) ** 2))
  const slope = spread ? sumOf(valued.map(({ t, value }) => (t - meanDay) * (value - meanValue))) / spread : 0
  return { slope, intercept: meanValue - slope * meanDay, perWeek: 7 * slope }
}

import {
  eachDayOfInterval,
  eachMonthOfInterval,
  eachWeekOfInterval,
  eachYearOfInterval,
  endOfMonth,
  format,
} from 'date-fns'
import { type DayRange, fromIsoDate, shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { meanOf, roundTo, sumOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import type { WeekStart } from '@/lib/base/weekStart'
import { formatValueWithUnit } from '@/lib/goals/overviewGoals'
import { weekStartKey } from '@/lib/training-log/weeks'
import { answerShares, optionLabelOf, optionOrderOf } from './chart/points'
import type { MetricAggregation } from './descriptors'
import type { MetricChartEntry } from './normalizeEntries'

export type MetricGranularity = 'daily' | 'weekly' | 'monthly' | 'yearly'

/** One day, week, month or year of a metric. Changes are told against the last period before that had a value. */
export interface MetricPeriodRow {
  periodKey: string
  periodLabel: string
  value: number | null
  /** The share of each answer to a choice, which has no `value`: the mean of "Poor" and "Good" is no "OK". */
  answers?: string
  /** What was recorded in a unit that can't be told in the present one, with that: "33 mg/dL". */
  inOwnUnit?: string
  entryCount: number
  delta: number | null
  deltaPercent: number | null
  /** For metrics measured left and right, which have no `value`. */
  leftValue: number | null
  rightValue: number | null
  leftDelta: number | null
  rightDelta: number | null
}

const KEY_FORMATS = { daily: 'yyyy-MM-dd', monthly: 'yyyy-MM', yearly: 'yyyy' }

/** Names the period that holds a day. */
export const periodKey = (date: Date, granularity: MetricGranularity, weekStartsOn: WeekStart = 1): string =>
  granularity === 'weekly' ? weekStartKey(date, weekStartsOn) : format(date, KEY_FORMATS[granularity])

/** "Jan 5, 2025", "6-12/01/2025", "1-31/01/2025", "2025", by the first day of the period. */
export function periodLabel(date: Date, granularity: MetricGranularity, weekStartsOn: WeekStart = 1): string {
  switch (granularity) {
    case 'daily':
      return format(date, 'MMM d, yyyy')
    case 'weekly': {
      const first = fromIsoDate(weekStartKey(date, weekStartsOn))
      const last = fromIsoDate(shiftIsoDate(toIsoDate(first), 6))
      const isOneMonth = first.getMonth() === last.getMonth()
      return `${format(first, isOneMonth ? 'd' : 'd/MM')}-${format(last, 'd/MM/yyyy')}`
    }
    case 'monthly':
      return `1-${format(endOfMonth(date), 'd/MM/yyyy')}`
    case 'yearly':
      return format(date, 'yyyy')
  }
}

/** The first days of the periods that a range touches. */
export function listPeriods(
  { from, to }: DayRange,
  granularity: MetricGranularity,
  weekStartsOn: WeekStart = 1,
): Date[] {
  if (from > to) return []
  const range = { start: fromIsoDate(from), end: fromIsoDate(to) }
  switch (granularity) {
    case 'daily':
      return eachDayOfInterval(range)
    case 'weekly':
      return eachWeekOfInterval(range, { weekStartsOn })
    case 'monthly':
      return eachMonthOfInterval(range)
    case 'yearly':
      return eachYearOfInterval(range)
  }
}

/** One number for several, which are in the order of their days. */
export function reduceValues(values: number[], aggregation: MetricAggregation): number | null {
  if (values.length === 0) return null
  switch (aggregation) {
    case 'sum':
      return sumOf(values)
    case 'min':
      return Math.min(...values)
    case 'max':
      return Math.max(...values)
    case 'last':
      return values.at(-1) ?? null
    default:
      return meanOf(values)
  }
}

/** "99 mg/dL": what a period has in units that can't be told in the present one. */
function ownUnitText(bucket: MetricChartEntry[], aggregation: MetricAggregation): string {
  const own = bucket.filter(({ ownValue }) => ownValue !== undefined)
  return [...groupBy(own, ({ unit }) => unit)]
    .map(([unit, some]) => {
      const numbers = some.map(({ ownValue }) => ownValue!)
      return formatValueWithUnit(reduceValues(numbers, aggregation)!, unit)
    })
    .join(' · ')
}

export interface PeriodOptions {
  entries: MetricChartEntry[]
  granularity: MetricGranularity
  span: DayRange
  aggregationType?: MetricAggregation
  isBilateral?: boolean
  isChoice?: boolean
  weekStartsOn?: WeekStart
}

type Series = 'value' | 'leftValue' | 'rightValue'

/** A row for every period of the range, the oldest first, also for those without values. */
export function aggregateMetricPeriods(options: PeriodOptions): MetricPeriodRow[] {
  const { entries, granularity, span, weekStartsOn = 1 } = options
  const { aggregationType = 'average', isBilateral = false, isChoice = false } = options

  const byPeriod = new Map<string, MetricChartEntry[]>()
  for (const entry of entries) {
    const key = periodKey(fromIsoDate(entry.date), granularity, weekStartsOn)
    const bucket = byPeriod.get(key)
    if (bucket) bucket.push(entry)
    else byPeriod.set(key, [entry])
  }

  const before: Record<Series, number | null> = { value: null, leftValue: null, rightValue: null }
  /** What a series comes to in a period, and how that differs from its last value. */
  function figures(series: Series, bucket: MetricChartEntry[]) {
    const exact = reduceValues(
      bucket.flatMap((entry) => entry[series] ?? []),
      aggregationType,
    )
    if (exact === null || isChoice || (series === 'value') === isBilateral)
      return { now: null, change: null, last: null }
    const [now, last] = [roundTo(exact, 2), before[series]]
    before[series] = now
    return { now, last, change: last === null ? null : roundTo(now - last, 2) }
  }

  const answersIn = (some: MetricChartEntry[]) =>
    some.map(({ value = null, textValue = null }) => ({ value, text: textValue }))
  const order = isChoice ? optionOrderOf(answersIn(entries)) : []

  return listPeriods(span, granularity, weekStartsOn).map((start) => {
    const bucket = byPeriod.get(periodKey(start, granularity, weekStartsOn)) ?? []
    const inOwnUnit = ownUnitText(bucket, aggregationType)
    const [whole, left, right] = [figures('value', bucket), figures('leftValue', bucket), figures('rightValue', bucket)]
    return {
      periodKey: periodKey(start, granularity, weekStartsOn),
      periodLabel: periodLabel(start, granularity, weekStartsOn),
      value: whole.now,
      ...(isChoice && {
        answers: answerShares(
          answersIn(bucket).flatMap((answer) => optionLabelOf(answer) ?? []),
          order,
        ),
      }),
      ...(inOwnUnit && { inOwnUnit }),
      entryCount: bucket.length,
      delta: whole.change,
      deltaPercent:
        whole.change === null || !whole.last ? null : Math.round((whole.change / whole.last) * 10_000) / 100,
      leftValue: left.now,
      rightValue: right.now,
      leftDelta: left.change,
      rightDelta: right.change,
    }
  })
}

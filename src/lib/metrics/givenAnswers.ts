import { type OrgMetric, SUBJECTIVE_METRIC_KEYS } from '@/lib/daily-data/orgMetrics'
import { isScaleInput } from './chart/metricChartModel'
import type { MetricEntry } from './entries'

interface AnsweredMetric {
  metric: OrgMetric
  entries: MetricEntry[]
}

/** A metric may have been asked in another way than its type says now. Its values are read as they were given. */
export const asGiven = (metric: OrgMetric, entries: MetricEntry[]): AnsweredMetric =>
  isRatedOutOfTen(metric, entries)
    ? { metric: { ...metric, input_type: 'scale', unit: '/10', min_value: 1, max_value: 10 }, entries }
    : asAskedLast(metric, entries)

/** The highest number that each of these types stands for. */
const MOST: Record<string, number> = { boolean: 1, select_3: 3, select_5: 5 }

/** The daily log asks for a built-in rating from 1 to 10, also when the coach has made it a "Yes / No". */
function isRatedOutOfTen({ key, input_type }: OrgMetric, entries: MetricEntry[]): boolean {
  if (!SUBJECTIVE_METRIC_KEYS.includes(key) || isScaleInput(input_type)) return false
  const isRating = ({ value, source_type }: MetricEntry) =>
    value !== null && (source_type === 'daily_log' || value > (MOST[input_type] ?? 0))
  return entries.some(isRating)
}

/**
 * A yes/no question may have been asked for a percentage at other times: 40 % is no "yes". The newest answer says how it
 * is asked now; answers of the other kind are left out.
 */
function asAskedLast(metric: OrgMetric, entries: MetricEntry[]): AnsweredMetric {
  if (metric.input_type !== 'boolean') return { metric, entries }
  const isPercent = (entry: MetricEntry) => entry.unit === '%'
  const newest = entries.reduce<MetricEntry | null>(
    (last, entry) => (entry.value !== null && (!last || entry.recorded_date > last.recorded_date) ? entry : last),
    null,
  )
  const isAskedInPercent = newest !== null && isPercent(newest)
  const answers = entries.filter((entry) => isPercent(entry) === isAskedInPercent)
  if (!isAskedInPercent) return { metric, entries: answers.length === entries.length ? entries : answers }
  return { metric: { ...metric, input_type: 'number', unit: '%', decimal_places: 0 }, entries: answers }
}

import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import type { MetricEntry } from './entries'

interface AnsweredMetric {
  metric: OrgMetric
  entries: MetricEntry[]
}

/**
 * A yes/no question may have been asked for a percentage at other times: 40 % is no "yes". The newest answer says how it
 * is asked now; answers of the other kind are left out.
 */
export function asAskedNow(metric: OrgMetric, entries: MetricEntry[]): AnsweredMetric {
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

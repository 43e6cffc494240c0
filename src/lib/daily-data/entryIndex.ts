import type { IsoDay } from '@/lib/base/dates'
import { isNoWeight, type MetricEntry } from '@/lib/metrics/entries'

/** A client's recorded values, found by metric and day. */
export interface EntryIndex {
  /** The value that counts: the coach's, else the daily log's, else whatever there is. */
  entryFor: (metric: string, date: IsoDay) => MetricEntry | undefined
  /** What the client themselves recorded. */
  clientEntryFor: (metric: string, date: IsoDay) => (MetricEntry & { value: number }) | undefined
}

const isFilled = ({ metric_key, value, text_value }: MetricEntry) =>
  (value !== null && !isNoWeight(metric_key, value)) || Boolean(text_value)

export function indexEntries(entries: MetricEntry[]): EntryIndex {
  const byDay = new Map<string, MetricEntry[]>()
  for (const entry of entries) {
    // One without any value would hide the others of its day.
    if (!isFilled(entry)) continue
    const place = `${entry.metric_key} ${entry.recorded_date}`
    const others = byDay.get(place)
    if (others) others.push(entry)
    else byDay.set(place, [entry])
  }
  const from = (metric: string, date: IsoDay, source: string) =>
    byDay.get(`${metric} ${date}`)?.findLast((entry) => entry.source_type === source)
  return {
    entryFor: (metric, date) =>
      from(metric, date, 'manual') ?? from(metric, date, 'daily_log') ?? byDay.get(`${metric} ${date}`)?.[0],
    clientEntryFor: (metric, date) => {
      const entry = from(metric, date, 'daily_log') ?? from(metric, date, 'client_correction')
      return entry?.value == null ? undefined : (entry as MetricEntry & { value: number })
    },
  }
}

import { countsBefore, type MetricEntry } from '@/lib/metrics/entries'
import { collection, type Row } from '../../store'

export type MetricEntryRow = MetricEntry &
  Row & {
    /** The submission that a value came from, and goes with. */
    source_id?: string | null
  }

export const metricEntries = collection<MetricEntryRow>('metric_entries', {
  org: 'org_id',
  client: 'client_id',
  parent: 'source_id',
  day: 'recorded_date',
  key: 'metric_key',
  label: 'Entry',
})

type EntryPlace = Pick<MetricEntry, 'client_id' | 'metric_key' | 'recorded_date' | 'source_type'>

/** One source has one value of a metric a day: the same place is the same record. */
export const entryId = ({ client_id, metric_key, recorded_date, source_type }: EntryPlace) =>
  [client_id, metric_key, recorded_date, source_type].join(':')

/** The newest day first, and of one day the value that counts. */
export function newestFirst(a: MetricEntry, b: MetricEntry): number {
  if (a.recorded_date !== b.recorded_date) return a.recorded_date < b.recorded_date ? 1 : -1
  return countsBefore(a, b) ? -1 : Number(countsBefore(b, a))
}

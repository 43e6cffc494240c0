import { inUnit } from '@/lib/daily-data/units'
import { countsBefore, type MetricEntry } from '@/lib/metrics/entries'
import { collection, type Row, type Store } from '../../store'
import { orgMetrics } from '../daily-data/records'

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

/** Stores a value. One that still comes in a unit which its metric had before keeps that, like those recorded then. */
export function recordEntry(store: Store, entry: MetricEntryRow) {
  const { org_id, metric_key: key, unit } = entry
  const metric = unit ? store.first(orgMetrics, { org_id, key }) : null
  const keeps_unit = metric?.units_before?.some((before) => inUnit(1, unit, before) !== null)
  store.put(metricEntries, { ...entry, ...(keeps_unit && { keeps_unit }) })
}

/** The newest day first, and of one day the value that counts. */
export function newestFirst(a: MetricEntry, b: MetricEntry): number {
  if (a.recorded_date !== b.recorded_date) return a.recorded_date < b.recorded_date ? 1 : -1
  return countsBefore(a, b) ? -1 : Number(countsBefore(b, a))
}

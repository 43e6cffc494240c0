import { countsBefore, type MetricEntry } from '@/lib/metrics/entries'
import { countsAsActivity } from '../../engines/activity'
import { collection, type Row, type Store } from '../../store'
import { orgMetrics } from '../daily-data/records'

export type MetricEntryRow = MetricEntry &
  Row & {
    /** The submission that a value came from, and goes with. */
    source_id?: string | null
    /** The coach who entered it, in whatever place. */
    created_by?: string | null
  }

export const metricEntries = collection<MetricEntryRow>('metric_entries', {
  org: 'org_id',
  client: 'client_id',
  parent: 'source_id',
  day: 'recorded_date',
  key: 'metric_key',
  label: 'Entry',
})

// Those of forms come with the form.
countsAsActivity(metricEntries, { source_type: ['daily_log', 'client_correction'], created_by: null })

type EntryPlace = Pick<MetricEntry, 'client_id' | 'metric_key' | 'recorded_date' | 'source_type'>

/** One source has one value of a metric a day: the same place is the same record. */
export const entryId = ({ client_id, metric_key, recorded_date, source_type }: EntryPlace) =>
  [client_id, metric_key, recorded_date, source_type].join(':')

/** Stores a value in its unit. */
export function recordEntry(store: Store, entry: MetricEntryRow) {
  store.put(metricEntries, { ...entry, ...ownUnitOf(store, entry) })
}

/**
 * Once a metric has been in units that can't be told in each other, each of its values means its own: forms and daily logs
 * go on asking in litres, and 9 cups are no 9 litres.
 */
export function ownUnitOf(
  store: Store,
  { org_id, metric_key: key, unit }: Pick<MetricEntryRow, 'org_id' | 'metric_key' | 'unit'>,
): Pick<MetricEntryRow, 'unit' | 'keeps_unit'> {
  const metric = store.first(orgMetrics, { org_id, key })
  return metric?.has_other_units ? { unit: unit || metric.unit, keeps_unit: true } : { unit }
}

/** The newest day first, and of one day the value that counts. */
export function newestFirst(a: MetricEntry, b: MetricEntry): number {
  if (a.recorded_date !== b.recorded_date) return a.recorded_date < b.recorded_date ? 1 : -1
  return countsBefore(a, b) ? -1 : Number(countsBefore(b, a))
}

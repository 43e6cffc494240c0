import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import { groupBy } from '@/lib/base/objects'
import { carbsForDisplayOrNull } from '@/lib/foods/carbDisplay'
import type { MetricEntry } from '@/lib/metrics/entries'
import type { ClientRow } from '../../accounts'
import { cachedByOwner } from '../../cache'
import { type DayEntry, type DayValues, valuesByDay } from '../../engines/dayValues'
import type { Store } from '../../store'
import { settingsOf } from '../settings/orgSettings'
import { entryId, metricEntries } from './entries'

interface Days {
  from: string
  to: string
}
type Someone = Pick<ClientRow, 'id'>
type Source = (store: Store, client: Someone, days: Days) => DayEntry[]
const sources: { metricKeys: readonly string[]; read: Source }[] = []

/** Says which metrics follow by themselves from what a client logs in another room: food, workouts. */
export function addValueSource(metricKeys: readonly string[], read: Source) {
  sources.push({ metricKeys, read })
}

/** The value in force of each metric on each day that has any; of these metrics alone when some are named. */
export function clientValues(
  store: Store,
  client: Someone,
  days: Days,
  metricKeys: string[] = [],
): Map<string, DayValues> {
  const isAsked = (key: string) => metricKeys.length === 0 || metricKeys.includes(key)
  const metric_key = metricKeys.length > 0 ? { metric_key: metricKeys } : {}
  return valuesByDay(
    store.list(metricEntries, { client_id: client.id, recorded_date: days, ...metric_key }),
    sources
      .filter((source) => source.metricKeys.some(isAsked))
      .flatMap(({ read }) => read(store, client, days))
      .filter((entry) => isAsked(entry.metric_key)),
  )
}

/** The sources of what follows by itself. Nobody can record a value in their name. */
export const AUTOMATIC_SOURCES = ['food_log', 'workout_log', 'workout_feedback']

/** The days on which a client may have logged anything. */
export const EVER = { from: '0000-01-01', to: '9999-12-31' }

const units = new Map(SYSTEM_METRICS.map(({ key, unit }) => [key, unit]))

/** By client and metric, what follows from the logs, as if it had been recorded. Two years of food take long to add up. */
const automaticOf = cachedByOwner(
  (store, clientIds) =>
    new Map(
      clientIds.map((id) => {
        const entries = sources.flatMap(({ read }) => read(store, { id }, EVER)).map((entry) => asRecorded(id, entry))
        // Of two workouts in one day the last one says how hard it was.
        const oneADay = new Map(entries.map((entry) => [entry.id, entry]))
        return [id, groupBy([...oneADay.values()], (entry) => entry.metric_key)]
      }),
    ),
)

const asRecorded = (client_id: string, { metric_key, recorded_date, value, source_type, fiber }: DayEntry) => ({
  id: entryId({ client_id, metric_key, recorded_date, source_type }),
  client_id,
  metric_key,
  recorded_date,
  value,
  left_value: null,
  right_value: null,
  text_value: null,
  unit: units.get(metric_key) || null,
  source_type,
  fiber,
})

type AutomaticEntry = Omit<MetricEntry, 'org_id'>

/**
 * The values of one metric that nobody recorded, because they follow from logged food and workouts. Carbohydrate is as
 * the organisation reads it, with its fibre or without.
 */
export function automaticEntries(
  store: Store,
  { id, org_id }: Pick<ClientRow, 'id' | 'org_id'>,
  metricKey: string,
  { from = EVER.from, to = EVER.to }: Partial<Days> = {},
): AutomaticEntry[] {
  const byMetric = automaticOf(store, [id])(id)
  const entries = (byMetric?.get(metricKey) ?? []).filter(
    ({ recorded_date }) => recorded_date >= from && recorded_date <= to,
  )
  if (metricKey !== 'sys-carbs') return entries
  const basis = settingsOf(store, org_id).carbDisplayBasis
  return entries.map(({ fiber, ...entry }) => ({ ...entry, value: carbsForDisplayOrNull(entry.value, fiber, basis) }))
}

/** The oldest of them for each metric. */
export function oldestAutomaticEntries(store: Store, { id }: Someone): AutomaticEntry[] {
  const byMetric = [...(automaticOf(store, [id])(id)?.values() ?? [])]
  return byMetric.map((entries) => entries.reduce((a, b) => (b.recorded_date < a.recorded_date ? b : a)))
}

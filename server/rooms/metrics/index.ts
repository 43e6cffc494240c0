/*
 * Reads and writes the metric values of one client. Stored entries come from the metricEntries
 * collection, while automatic ones follow from the client's logs and are never written here. An
 * entry's id is built from client, metric, day and source, so a second write to the same place
 * replaces the first. The routes for reading return single entries, the latest value of each
 * metric, or the values in force by day and week. Each route first resolves the client through
 * clientOf, and later steps use that client's id and organisation instead of anything in the body.
 */
import { z } from 'zod'
import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { isSameValue } from '@/lib/base/sameValue'
import { type MetricEntry, toMetricNumber } from '@/lib/metrics/entries'
import { PERIOD_METRIC_KEY } from '@/lib/progress/cycle'
import { clientOf, signedIn } from '../../access'
import type { ClientRow } from '../../accounts'
import { type Call, Reply, route } from '../../app'
import { daysFrom, weeksFrom } from '../../engines/days'
import type { DayValues } from '../../engines/dayValues'
import { forbidden, invalid, notFound } from '../../errors'
import { isoDay, typedNumber } from '../../fields'
import { refuseUnseen } from '../../overwriting'
import { ifGiven, type Store } from '../../store'
import { orgMetrics } from '../daily-data/records'
import { rangeAsked, weekStartOfClient } from '../goals/targets'
import { entryId, type MetricEntryRow, metricEntries, newestFirst, recordEntry } from './entries'
import { AUTOMATIC_SOURCES, automaticEntries, clientValues, oldestAutomaticEntries } from './values'
import { weekAnswerSummaries } from './weekAnswers'

/**
 * Empty parts are dropped: "a,,b" gives a and b, and a missing text gives an empty list.
 */
const keysIn = (text: string | undefined) => (text ?? '').split(',').filter(Boolean)

route('GET', '/clients/:id/metric-entries', (call) => {
  const client = clientOf(call, call.params.id!)
  const { metric_key, from, to, oldest } = call.query
  // Where each metric begins, without the years of values after it.
  if (oldest) return oldestOfEachMetric(call.store, client)
  const where = { client_id: client.id, metric_key: ifGiven(metric_key), recorded_date: { from, to } }
  const recorded: MetricEntry[] = call.store.list(metricEntries, where)
  // Automatic values are worked out only for a single metric; without metric_key the answer holds
  // stored entries alone.
  const automatic = metric_key ? automaticEntries(call.store, client, metric_key, { from, to }) : []
  // Sorting comes after the merge, so that stored and automatic values of the same day stand
  // together.
  return [...recorded, ...automatic.map((entry) => ({ ...entry, org_id: client.org_id }))].sort(newestFirst)
})

/**
 * Starts from the oldest stored entry of each metric and lets an automatic one replace it only
 * when it is strictly earlier. With a stored 2024-03-01 and an automatic 2024-02-10 the latter
 * wins; on the same day the stored one stays. ISO days compare correctly as plain strings.
 */
function oldestOfEachMetric(store: Store, client: ClientRow) {
  const oldest = new Map<string, Pick<MetricEntry, 'metric_key' | 'recorded_date'>>(
    store.oldestOfEachKey(metricEntries, client.id).map((entry) => [entry.metric_key, entry]),
  )
  for (const entry of oldestAutomaticEntries(store, client)) {
    const recorded = oldest.get(entry.metric_key)
    if (!recorded || entry.recorded_date < recorded.recorded_date) oldest.set(entry.metric_key, entry)
  }
  return [...oldest.values()]
}

/**
 * Zero is a value, while an empty text counts as none.
 */
const isFilled = (entry: MetricEntryRow) =>
  [entry.value, entry.left_value, entry.right_value, entry.text_value || null].some((value) => value !== null)

route('GET', '/clients/:id/metric-entries/latest', (call) => {
  const client = clientOf(call, call.params.id!)
  const asked = z.object({
    date: isoDay.optional(),
    window_days: z.coerce.number().int().min(0).max(36_600).optional(),
  })
  // Without a date the search ends on today's date in the client's time zone, which may differ
  // from the server's.
  const { date = clientLocalDate(client.timezone, call.now), window_days } = asked.parse(call.query)
  // A date of 2025-03-10 with window_days 7 starts at 2025-03-03, and 0 starts on the date itself.
  // Zero must not be taken for a missing window, hence the comparison with undefined.
  const from = window_days === undefined ? undefined : shiftIsoDate(date, -window_days)
  const found = call.store
    .list(metricEntries, {
      client_id: client.id,
      metric_key: keysIn(call.query.keys),
      recorded_date: { from, to: date },
    })
    .filter(isFilled)
    .sort(newestFirst)
  const latest: Record<string, MetricEntryRow> = {}
  // The list runs from newest to oldest, so the first entry met for a metric is kept and older
  // ones are passed over. Unfilled entries were dropped before, or an emptied day would hide the
  // last real value.
  for (const entry of found) latest[entry.metric_key] ??= entry
  return latest
})

/**
 * Takes typed text as well as numbers, turns it into a number or null, and only then checks the
 * result.
 */
const number = z
  .union([z.string(), z.number()], 'This is no number.')
  .nullish()
  .transform(toMetricNumber)
  .pipe(typedNumber.nullable())
/**
 * The default source matters later: only entries with the source "manual" can be deleted through
 * the route below.
 */
const entriesBody = z.object({
  entries: z
    .array(
      z.object({
        metric_key: z.string().min(1).max(200),
        recorded_date: isoDay,
        value: number,
        left_value: number,
        right_value: number,
        text_value: z.string().max(10_000).nullish(),
        unit: z.string().max(40).nullish(),
        source_type: z.string().min(1).max(40).default('manual'),
      }),
    )
    .max(10_000),
})

/**
 * Built-in metrics need no row in orgMetrics, so their keys skip the lookup in refuseUnknown.
 */
const builtInKeys = new Set(SYSTEM_METRICS.map(({ key }) => key))

/** A value of a metric that nobody defined would be seen nowhere, and logs speak for themselves. */
function refuseUnknown(call: Call, client: ClientRow, entries: { metric_key: string; source_type: string }[]) {
  // A key is looked up once however many days it comes with, and a request with built-in metrics
  // alone asks the store nothing.
  const own = [...new Set(entries.map(({ metric_key }) => metric_key))].filter((key) => !builtInKeys.has(key))
  const known = own.length ? call.store.list(orgMetrics, { org_id: client.org_id, key: own }) : []
  const unknown = own.find((key) => !known.some((metric) => metric.key === key))
  if (unknown) throw invalid('metric_key', `There is no metric "${unknown}".`)
  if (entries.some(({ source_type }) => AUTOMATIC_SOURCES.includes(source_type))) {
    throw invalid('source_type', 'This value follows from what the client logs.')
  }
}

/** A day is one of a period when any source says so: the others must not keep alive what was just unmarked. */
function agreeOnPeriodDay(store: Store, client: ClientRow, day: z.infer<typeof entriesBody>['entries'][number]) {
  // Copies the new value and text onto every stored entry of that day, whatever its source. It
  // only changes entries that exist; the caller stores the new one itself.
  const { recorded_date, value, text_value = null } = day
  const others = { client_id: client.id, metric_key: PERIOD_METRIC_KEY, recorded_date }
  for (const { id } of store.list(metricEntries, others)) store.update(metricEntries, id, { value, text_value })
}

/**
 * The fixed order lets two entries be compared number by number.
 */
const numbersOf = ({ value, left_value, right_value }: Pick<MetricEntry, 'value' | 'left_value' | 'right_value'>) => [
  value,
  left_value,
  right_value,
]

/** Its `replaces` names the entries that the person saw by their `updated_at`: a new value is the same record. */
route('POST', '/clients/:id/metric-entries/upsert', 'can_manage_clients', (call) => {
  const client = clientOf(call, call.params.id!)
  const { entries } = entriesBody.parse(call.body)
  // Both checks go through the whole list before the first write, so that a refused entry doesn't
  // leave the ones before it stored.
  refuseUnknown(call, client, entries)
  refuseUnseen(
    call,
    entries.map((entry) => {
      const before = call.store.get(metricEntries, entryId({ ...entry, client_id: client.id }))
      // An earlier try may have stored the same.
      const isSame = before && isSameValue(numbersOf(before), numbersOf(entry))
      return isSame ? null : before?.updated_at
    }),
  )
  const now = call.now.toISOString()
  for (const entry of entries) {
    if (entry.metric_key === PERIOD_METRIC_KEY) agreeOnPeriodDay(call.store, client, entry)
    const id = entryId({ ...entry, client_id: client.id })
    // Read inside the loop, so a place that comes twice in one request finds its first write and
    // the last one wins. An existing entry keeps its created_by even when that is null, and keeps
    // its created_at.
    const before = call.store.get(metricEntries, id)
    recordEntry(call.store, {
      ...entry,
      id,
      client_id: client.id,
      org_id: client.org_id,
      text_value: entry.text_value ?? null,
      unit: entry.unit ?? null,
      // What a client logged stays theirs when it is corrected.
      created_by: before ? before.created_by : signedIn(call).id,
      created_at: before?.created_at ?? now,
      updated_at: now,
    })
  }
  // Counts the entries sent, so two for the same place count as two.
  return new Reply(null, { count: entries.length })
})

route('DELETE', '/clients/:id/metric-entries/:entryId', 'can_manage_clients', (call) => {
  const client = clientOf(call, call.params.id!)
  const entry = call.store.must(metricEntries, call.params.entryId!)
  // The id alone could name an entry of another client, which is answered as if it didn't exist.
  if (entry.client_id !== client.id) throw notFound('Entry')
  if (entry.source_type !== 'manual') throw forbidden('Only values that a coach entered can be deleted.')
  call.store.remove(metricEntries, entry.id)
  return null
})

/** The value in force of each metric, day by day and summed up by week. */
route('GET', '/clients/:id/effective-metrics', (call) => {
  const client = clientOf(call, call.params.id!)
  const { from, to } = rangeAsked(call)
  const keys = keysIn(call.query.keys)
  // Weeks can reach beyond the range asked for. Values are loaded for these whole weeks, so that
  // sums at the edges aren't cut short, while the list of days keeps to from and to.
  const weeks = weeksFrom(from, to, weekStartOfClient(call.store, client))
  const values = clientValues(call.store, client, { from: weeks[0]!.week_start, to: weeks.at(-1)!.week_end }, keys)
  const answered = weekAnswerSummaries(call.store, client, weeks)
  // No keys means no filter: everything is returned.
  const wanted = <Value>(byKey: Record<string, Value>): Record<string, Value> =>
    keys.length ? Object.fromEntries(Object.entries(byKey).filter(([key]) => keys.includes(key))) : byKey
  const valuesOn = (date: IsoDay) => values.get(date) ?? {}
  return {
    days: daysFrom(from, to).map((date) => ({ date, values: valuesOn(date) })),
    weeks: weeks.map((week) => ({
      week_start: week.week_start,
      metrics: {
        // An answer for the whole week counts only where no day has a value.
        ...wanted(answered(week)),
        ...summary(daysFrom(week.week_start, week.week_end).map(valuesOn)),
      },
    })),
  }
})

/**
 * Adds up each metric over the days that have it: 70 and 72 give a sum of 142, an average of 71
 * and 2 days, however many days lie between. Days without a value don't lower the average, and a
 * metric without any is absent from the result.
 */
function summary(days: DayValues[]) {
  const metrics: Record<string, { source: string; sum: number; avg: number; days: number }> = {}
  for (const [key, { value }] of days.flatMap((day) => Object.entries(day))) {
    const sum = (metrics[key]?.sum ?? 0) + value
    const count = (metrics[key]?.days ?? 0) + 1
    metrics[key] = { source: 'days', sum, avg: sum / count, days: count }
  }
  return metrics
}

import type { DailyLogOption } from '@/lib/daily-data/dailyLogRecords'
import { catalogEntryOf } from '@/lib/daily-data/metricCatalog'
import type { Store } from '../../store'
import { metricEntries } from '../metrics/entries'
import { type ConfigRow, dailyLogConfigs, type OrgMetricRow, orgMetrics } from './records'

/*
 * An answer to a choice is stored as what stands for it: "sweet" for "Sweet". Before a question gets other words, what was
 * answered gets those in which it was given.
 */

type Log = Pick<ConfigRow, 'org_id' | 'client_id' | 'fields_json'>
type Options = DailyLogOption[] | null | undefined

const ownOptions = (log: Log | undefined, key: string): Options =>
  log?.fields_json.find((field) => field.key === key)?.config?.options

/** A client's daily log is about to be replaced. */
export function keepWordsOfLog(store: Store, before: Log | undefined, after: Log) {
  const keys = [before, after].flatMap((log) => log?.fields_json.flatMap((one) => (one.config?.options ? one.key : [])))
  for (const key of new Set(keys)) {
    if (!key) continue
    const usual = store.first(orgMetrics, { org_id: after.org_id, key })?.options ?? catalogEntryOf(key)?.metric.options
    const [was, now] = [before, after].map((log) => ownOptions(log, key) ?? usual)
    keepWords(store, [after.client_id], key, was, now)
  }
}

/** A metric of the library has changed. Whoever has it in their daily log has their own words for it. */
export function keepWordsOfMetric(store: Store, before: OrgMetricRow, { org_id, key, options }: OrgMetricRow) {
  if (before.options === options) return
  const asked = new Set(
    store.list(dailyLogConfigs, { org_id }).flatMap((log) => (ownOptions(log, key) ? log.client_id : [])),
  )
  const answered = new Set(
    store.pick(metricEntries, { org_id, metric_key: key }, ['client_id']).map((one) => one.client_id),
  )
  keepWords(
    store,
    [...answered].filter((id) => !asked.has(id)),
    key,
    before.options,
    options,
  )
}

function keepWords(store: Store, client_id: string[], metric_key: string, before: Options, after: Options) {
  const isKept = ({ value, label }: DailyLogOption) => after?.some((one) => one.value === value && one.label === label)
  const gone = (before ?? []).filter((option) => !isKept(option))
  if (gone.length === 0 || client_id.length === 0) return
  for (const { id, value, text_value } of store.list(metricEntries, { client_id, metric_key })) {
    const given = gone.find((one) =>
      text_value ? String(one.value) === text_value : value !== null && one.numeric_value === value,
    )
    if (given) store.update(metricEntries, id, { text_value: given.label })
  }
}

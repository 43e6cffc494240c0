/*
 * Finds, for each daily log, what its client has answered but is no longer asked, and stores it in
 * the log's former columns. Metric keys come from entries that were logged through the daily log,
 * habit keys from the habit entries. Each key is turned back into an item with the help of the
 * catalog or the organization's own records.
 */
import { dailyLogHabits, dailyLogMetricFields } from '@/lib/daily-data/dailyLog'
import { catalogMetricToItem, libraryItemToDailyLogItem } from '@/lib/daily-data/dailyLogItems'
import { DAILY_NOTE_KEY, questionKeyOf } from '@/lib/daily-data/dailyLogQuestions'
import { habitItem, metricItem } from '../rooms/daily-data/coachLibrary'
import { dailyLogConfigs, habitEntries, orgHabits, orgMetrics } from '../rooms/daily-data/records'
import { metricEntries } from '../rooms/metrics/entries'
import type { Store } from '../store'

/** Questions that had been taken off a daily log took their columns along. Those that a client has answered come back. */
export function recallFormerQuestions(store: Store) {
  for (const { id, org_id, client_id, fields_json, habits_json } of store.list(dailyLogConfigs)) {
    // Asked and logged metric keys both go through `questionKeyOf`, so that they are compared as
    // questions and not as raw keys.
    const asked = new Set([...fields_json, ...habits_json].map(({ key }) => questionKeyOf(key)))
    const isFormer = (key: string) => !asked.has(key) && key !== DAILY_NOTE_KEY
    const logged = store.pick(metricEntries, { client_id, source_type: 'daily_log' }, ['metric_key'])
    const questions = [...new Set(logged.map((entry) => questionKeyOf(entry.metric_key)))]
      .filter(isFormer)
      .flatMap((key) => {
        const metric = store.first(orgMetrics, { org_id, key, in_library: true })
        // The catalog goes first, and the library's metric only fills in where it has none. A key
        // that neither knows gives an empty list, which `flatMap` drops.
        return catalogMetricToItem(key) ?? (metric ? libraryItemToDailyLogItem(metricItem(metric)) : [])
      })
    const answered = store.pick(habitEntries, { client_id }, ['habit_key'])
    const habits = [...new Set(answered.map((entry) => entry.habit_key))].filter(isFormer).flatMap((key) => {
      const habit = store.first(orgHabits, { org_id, key })
      return habit ? libraryItemToDailyLogItem(habitItem(habit)) : []
    })
    const items = [...questions, ...habits].map((item) => ({ ...item, enabled: true }))
    if (items.length === 0) continue
    // Behind what is asked now.
    const last = <Item extends { order_index: number }>(one: Item) => ({ ...one, order_index: one.order_index + 1000 })
    store.update(dailyLogConfigs, id, {
      former_fields_json: dailyLogMetricFields(items).map(last),
      former_habits_json: dailyLogHabits(items).map(last),
    })
  }
}

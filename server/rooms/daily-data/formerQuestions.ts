/*
 * Works out which questions a client's daily log has dropped but must keep, by comparing the
 * configuration before a write with the one after it.
 */
import { bloodPressureKeys, DAILY_NOTE_KEY } from '@/lib/daily-data/dailyLogQuestions'
import type { Store } from '../../store'
import { metricEntries } from '../metrics/entries'
import { type ConfigRow, habitEntries } from './records'

type Log = Pick<ConfigRow, 'client_id' | 'fields_json' | 'habits_json'>

/** What a client is no longer asked and has answered: Daily Data goes on showing it. */
export function formerQuestions(store: Store, before: ConfigRow | undefined, { client_id, ...now }: Log) {
  // Fields and habits share one set, so a key that moves from one list to the other still counts
  // as asked.
  const asked = new Set([...now.fields_json, ...now.habits_json].map(({ key }) => key))
  const hasValue = (key: string) =>
    bloodPressureKeys(key).some((metric_key) => store.first(metricEntries, { client_id, metric_key }))
  const hasAnswer = (habit_key: string) => store.first(habitEntries, { client_id, habit_key }) !== undefined
  // Questions that were already former are carried along and tested again. With b former, c asked
  // before and only b asked now, b leaves the list and c joins it if it has a value.
  const fields = [...(before?.former_fields_json ?? []), ...(before?.fields_json ?? [])]
  const habits = [...(before?.former_habits_json ?? []), ...(before?.habits_json ?? [])]
  return {
    former_fields_json: fields.filter(({ key }) => !asked.has(key) && key !== DAILY_NOTE_KEY && hasValue(key)),
    former_habits_json: habits.filter(({ key }) => !asked.has(key) && hasAnswer(key)),
  }
}

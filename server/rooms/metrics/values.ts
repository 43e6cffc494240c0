import type { ClientRow } from '../../accounts'
import { type DayEntry, type DayValues, valuesByDay } from '../../engines/days'
import type { Store } from '../../store'
import { metricEntries } from './entries'

interface Days {
  from: string
  to: string
}
type Someone = Pick<ClientRow, 'id'>
type Source = (store: Store, client: Someone, days: Days) => DayEntry[]
const sources: Source[] = []

/** Says which values follow by themselves from what a client logs in another room: food, workouts. */
export function addValueSource(source: Source) {
  sources.push(source)
}

/** The value in force of each metric on each day that has any. */
export function clientValues(store: Store, client: Someone, days: Days): Map<string, DayValues> {
  return valuesByDay(
    store.list(metricEntries, { client_id: client.id, recorded_date: days }),
    sources.flatMap((source) => source(store, client, days)),
  )
}

import { setImmediate } from 'node:timers/promises'
import { sumOf } from '@/lib/base/numbers'
import { clients } from '../../accounts'
import type { Call } from '../../app'
import { asyncJob } from '../../jobs'
import type { Store } from '../../store'
import { entryId, recordEntry } from '../metrics/entries'
import { type ImportRow, imports, type NewValue, type ValuesRow, waitingValues } from './records'
import type { Steps } from './steps'

/** Everybody else waits while so many are written: about a tenth of a second. */
const MOST_AT_ONCE = 2000

/**
 * Writes the values of an import. Where there are many they are only kept for the job below, which begins once the import
 * has its result. Says what the import's status is then.
 */
export function* writeValues(
  call: Call,
  { id, org_id }: ImportRow,
  byClient: Map<string, NewValue[]>,
): Steps<ImportRow['status']> {
  const { store } = call
  const partOf = (client_id: string, values: NewValue[]) => {
    return { import_id: id, org_id, client_id, at: call.now.toISOString(), values }
  }
  /** Somebody may have deleted them meanwhile. */
  const isThere = (client_id: string) => store.get(clients, client_id) !== undefined
  if (sumOf([...byClient.values()].map((values) => values.length)) <= MOST_AT_ONCE) {
    for (const [client_id, values] of byClient) if (isThere(client_id)) writePart(store, partOf(client_id, values))
    return 'completed'
  }
  for (const [client_id, values] of byClient) {
    // Days stay together: one metric after another takes three times as long.
    for (let from = 0; from < values.length; from += MOST_AT_ONCE) {
      yield
      if (isThere(client_id)) store.insert(waitingValues, partOf(client_id, values.slice(from, from + MOST_AT_ONCE)))
    }
  }
  store.afterCommit(() => void writeWaiting(call))
  return 'importing'
}

function writePart(store: Store, { client_id, org_id, at, values }: Omit<ValuesRow, 'id'>) {
  for (const { day: recorded_date, metric_key, ...value } of values) {
    const place = { client_id, metric_key, recorded_date, source_type: 'import' }
    recordEntry(store, { ...value, ...place, id: entryId(place), org_id, created_at: at, updated_at: at })
  }
}

/** Writes large imports bit by bit, so that other requests get their turn. After a restart it goes on. */
const writeWaiting = asyncJob<ImportRow>({
  name: 'Values of data imports',
  everySeconds: 2,
  // One without a result is still being planned.
  due: ({ store }) =>
    store.list(imports, { status: 'importing' }, { order: 'created_at' }).filter(({ result }) => result),
  each: async ({ store }, { id: import_id }) => {
    const note = (changes: Partial<ImportRow>) => {
      // An import goes with the only client whom it is about.
      if (store.get(imports, import_id)) store.update(imports, import_id, changes)
    }
    try {
      for (const id of store.idsOf(waitingValues, { import_id })) {
        await setImmediate()
        store.transaction(() => {
          const part = store.get(waitingValues, id)
          if (part) writePart(store, part)
          store.remove(waitingValues, id)
        })
      }
      note({ status: 'completed', stage_detail: null })
    } catch (error) {
      note({ stage_detail: 'Some values could not be written yet. The server keeps trying.' })
      throw error
    }
  },
})

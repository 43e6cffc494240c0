import { randomUUID } from 'node:crypto'
import { invalid } from './errors'
import type { Store } from './store'

const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/

/** Whether a record may still be made with this id. */
export const isFreeId = (store: Store, id: string) => UUID.test(id) && !store.isTaken(id)

/**
 * The id for a new record: the one that the browser made, or else a fresh one. The browser's must be a UUID, which no
 * fixed word and no joined key is, and be unknown to every kind of record.
 */
export function newRecordId(store: Store, sent: unknown): string {
  if (sent === undefined || sent === null || sent === '') return randomUUID()
  if (typeof sent !== 'string' || !UUID.test(sent)) throw invalid('id', 'An id must be a UUID.')
  if (store.isTaken(sent)) throw invalid('id', 'This record exists already.')
  return sent
}

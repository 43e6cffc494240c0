import { briefs } from '../rooms/assistant/records'
import type { Store } from '../store'

/** Briefs used to leave out much of a client's health: the page says that these are old until they are written anew. */
export function markOlderBriefs(store: Store) {
  for (const { id } of store.list(briefs)) store.update(briefs, id, { outdated: true })
}

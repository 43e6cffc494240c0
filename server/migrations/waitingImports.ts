import { removeCells } from '../rooms/import/reading'
import { imports } from '../rooms/import/records'
import type { Store } from '../store'

/** What waited for its review was proposed by an analysis that guessed, also whose the data is: it is read anew. */
export function readImportsAnew(store: Store) {
  for (const { id } of store.list(imports, { status: 'ready_for_review' })) {
    removeCells(store, id)
    store.update(imports, id, { status: 'pending', mapping: null, preview: null })
  }
}

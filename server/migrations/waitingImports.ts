import { removeCells } from '../rooms/import/reading'
import { imports } from '../rooms/import/records'
import type { Store } from '../store'

/**
 * What waited for its review was proposed by an earlier analysis, which guessed whose the data is and took some weeks for
 * others. It is read anew. An analysis that finds other days or people than the last one needs this step once more.
 */
export function readImportsAnew(store: Store) {
  for (const { id } of store.list(imports, { status: 'ready_for_review' })) {
    removeCells(store, id)
    store.update(imports, id, { status: 'pending', mapping: null, preview: null })
  }
}

import { withoutFileOrigins } from '../files'
import type { Store } from '../store'
import { collections } from '../store/collection'

/** Records used to name stored files with the host and port of the day of their upload. */
export function dropFileOrigins(store: Store) {
  for (const kind of collections.values()) {
    for (const record of store.list(kind)) {
      const before = JSON.stringify(record)
      const after = withoutFileOrigins(store, before)
      if (after !== before) store.put(kind, JSON.parse(after))
    }
  }
}

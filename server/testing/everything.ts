import { isDeepStrictEqual } from 'node:util'
import type { Row, Store } from '../store'
import { collections } from '../store/collection'
import { kept } from '../undo'

/** Every record by kind and id, but those that only tell what happened, and those of an "Undo" still offered. */
export const everything = (store: Store): Map<string, Row> =>
  new Map(
    [...collections.values()]
      .filter((of) => !of.isLog && of.name !== kept.name)
      .flatMap((of) => store.list<Row>(of).map((record) => [`${of.name} ${record.id}`, record] as const)),
  )

/** The records that are not as they were. */
export function differences(before: Map<string, Row>, store: Store): string[] {
  const after = everything(store)
  const keys = [...new Set([...before.keys(), ...after.keys()])]
  return keys.filter((key) => !isDeepStrictEqual(before.get(key), after.get(key)))
}

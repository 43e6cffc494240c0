import { changedFields } from './objects'
import { isSameValue } from './sameValue'

/** What a form shows after its record was changed elsewhere: the fresh values, except where something was typed since. */
export const refreshedValues = <T extends object>(values: T, before: T, fresh: T): T => ({
  ...fresh,
  ...changedFields(before, values),
})

/**
 * The same for a list. Entries changed or added here stay, those removed here stay away, and what was changed, added or
 * removed elsewhere is taken over.
 */
export function refreshedList<T extends object>(list: T[], before: T[], fresh: T[], idOf: (entry: T) => string): T[] {
  const entryOf = (entries: T[], sought: T) => entries.find((entry) => idOf(entry) === idOf(sought))
  const kept = list.flatMap((entry) => {
    const old = entryOf(before, entry)
    const now = entryOf(fresh, entry)
    if (old && now) return refreshedValues(entry, old, now)
    return old && isSameValue(entry, old) ? [] : entry
  })
  return [...kept, ...fresh.filter((entry) => !entryOf(before, entry) && !entryOf(list, entry))]
}

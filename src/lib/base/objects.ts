/** The entries that hold something: absent, null and empty text are left out. For optional filters of a request. */
export function withoutEmpty<T extends object>(record: T): Partial<T> {
  const filled = Object.entries(record).filter(([, value]) => value !== undefined && value !== null && value !== '')
  return Object.fromEntries(filled) as Partial<T>
}

/** The items by what they have in common, each group in their order. */
export function groupBy<T, Key>(items: Iterable<T>, keyOf: (item: T) => Key): Map<Key, T[]> {
  const groups = new Map<Key, T[]>()
  for (const item of items) {
    const key = keyOf(item)
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  return groups
}

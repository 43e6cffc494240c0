/** Takes a key out and puts it before or after another one. The same list when nothing moves. */
export function moveBeforeAfter(list: string[], key: string, targetKey: string, side: 'before' | 'after'): string[] {
  if (key === targetKey || !list.includes(targetKey)) return list
  const others = list.filter((one) => one !== key)
  return others.toSpliced(others.indexOf(targetKey) + (side === 'after' ? 1 : 0), 0, key)
}

/** Swaps a key with the neighbour so many places away. The same list when there is none. */
export function moveItem(list: string[], key: string, delta: -1 | 1): string[] {
  const from = list.indexOf(key)
  const neighbour = list[from + delta]
  if (from < 0 || neighbour === undefined) return list
  return list.with(from, neighbour).with(from + delta, key)
}

/** Takes the item at one position out and puts it at another. Null when nothing moves. */
export function moveWithin<Item>(items: Item[], from: number, to: number): Item[] | null {
  const item = items[from]
  if (item === undefined || from === to || to < 0 || to >= items.length) return null
  return items.toSpliced(from, 1).toSpliced(to, 0, item)
}

/** Takes an item out and puts it in the place of another one. The same list when either is not there. */
export function moveOnto<Item extends { id: string }>(items: Item[], id: string, overId: string): Item[] {
  const from = items.findIndex((item) => item.id === id)
  const to = items.findIndex((item) => item.id === overId)
  return moveWithin(items, from, to) ?? items
}

/** Takes a value out of the chosen ones, or adds it at the end. */
export const toggled = <T>(values: readonly T[], value: T): T[] =>
  values.includes(value) ? values.filter((one) => one !== value) : [...values, value]

export type SortDirection = 'asc' | 'desc'

/** What a list can be sorted by, and how it is sorted now; an empty `value` means not at all. */
export interface SortControl {
  options: readonly { value: string; label: string }[]
  value: string
  dir: SortDirection
  onChange: (key: string, dir: SortDirection) => void
}

export interface SortState {
  key: string
  dir: SortDirection
}

/** What a column's title does: a new column starts ascending, then descending, then no order. */
function afterToggle(sort: SortState, key: string): SortState {
  if (sort.key !== key) return { key, dir: 'asc' }
  return sort.dir === 'asc' ? { key, dir: 'desc' } : { key: '', dir: 'asc' }
}

/** Reaches any order with a sort that can only be toggled: at most three toggles, none when it is in force. */
export function applySortChoice(toggle: (key: string) => void, current: SortState, target: SortState) {
  let sort = { ...current }
  for (let tries = 0; tries < 3; tries += 1) {
    if (sort.key === target.key && sort.dir === target.dir) return
    toggle(target.key)
    sort = afterToggle(sort, target.key)
  }
}

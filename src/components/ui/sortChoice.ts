import { type Sort, type SortDirection, toggledSort } from '@/hooks/useTableSort'

export type { SortDirection }

export interface SortOption {
  value: string
  label: string
  /** What comes first in either order, where "smallest or oldest" would mislead. */
  orders?: Record<SortDirection, string>
}

/** What a list can be sorted by, and how it is sorted now; an empty `value` means not at all. */
export interface SortControl {
  options: readonly SortOption[]
  value: string
  dir: SortDirection
  onChange: (key: string, dir: SortDirection) => void
}

/** Reaches any order with a sort that can only be toggled: at most three toggles, none when it is in force. */
export function applySortChoice(toggle: (key: string) => void, current: Sort, target: Sort) {
  let sort = { ...current }
  for (let tries = 0; tries < 3; tries += 1) {
    if (sort.key === target.key && sort.dir === target.dir) return
    toggle(target.key)
    sort = toggledSort(sort, target.key)
  }
}

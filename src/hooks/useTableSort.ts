import { useState } from 'react'

export type SortDirection = 'asc' | 'desc'

/** What a table is sorted by; an empty key means not at all. */
export interface Sort {
  key: string
  dir: SortDirection
}

const UNSORTED: Sort = { key: '', dir: 'asc' }

/** A new column starts ascending; the same one goes on to descending, then to no order. */
export function toggledSort(sort: Sort, column: string): Sort {
  if (sort.key !== column) return { key: column, dir: 'asc' }
  return sort.dir === 'asc' ? { key: column, dir: 'desc' } : UNSORTED
}

type Comparisons<Row> = Record<string, (a: Row, b: Row) => number>

/** The rows themselves while unsorted; equal rows keep their order in both directions. */
export function sortedRows<Row>(rows: Row[], { key, dir }: Sort, comparisons: Comparisons<Row>): Row[] {
  const compare = Object.hasOwn(comparisons, key) && comparisons[key]
  if (!compare) return rows
  return rows.toSorted((a, b) => (dir === 'asc' ? compare(a, b) : -compare(a, b)))
}

/** The sorted column of a table: each further click goes from ascending to descending to unsorted. */
export function useTableSort(initial?: Partial<Sort>) {
  const [{ key, dir }, setSort] = useState<Sort>(initial?.key ? { ...UNSORTED, ...initial } : UNSORTED)

  const toggleSort = (column: string) => setSort((sort) => toggledSort(sort, column))

  const sortRows = <Row>(rows: Row[], comparisons: Comparisons<Row>) => sortedRows(rows, { key, dir }, comparisons)

  return { sortKey: key, sortDir: dir, toggleSort, clearSort: () => setSort(UNSORTED), sortRows }
}

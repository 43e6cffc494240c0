/*
 * Renders a table header cell that reports its column key when clicked and shows how the table is
 * sorted. It keeps no state: the key and direction come in as props, and a click goes out through
 * `onSort`, leaving the new order to the caller.
 */
import { ArrowDown, ArrowUp, ChevronsUpDown } from 'lucide-react'
import type { ReactNode } from 'react'
import type { SortDirection } from '@/hooks/useTableSort'
import { cn } from '@/lib/base/classes'
import { TableHead } from '../Table'

interface SortableTableHeadProps<Key extends string> {
  /**
   * `NoInfer` leaves `onSort` to determine the keys, so a mistyped column key is a type error
   * instead of widening them.
   */
  columnKey: NoInfer<Key>
  sortKey: string
  sortDir: SortDirection
  onSort: (columnKey: Key) => void
  className?: string
  children: ReactNode
}

/** A column title that sorts its table; takes what `useTableSort` gives. */
export function SortableTableHead<Key extends string>({
  columnKey,
  sortKey,
  sortDir,
  onSort,
  className,
  children,
}: SortableTableHeadProps<Key>) {
  const isSorted = sortKey === columnKey
  const isAscending = sortDir === 'asc'
  // Sorted by "name" and "asc", the "name" column gets the up arrow and the others the neutral
  // icon, whatever the direction.
  const Icon = !isSorted ? ChevronsUpDown : isAscending ? ArrowUp : ArrowDown
  return (
    <TableHead
      className={cn('cursor-pointer select-none hover:text-foreground', className)}
      aria-sort={!isSorted ? 'none' : isAscending ? 'ascending' : 'descending'}
      onClick={() => onSort(columnKey)}
    >
      {/* The click reaches the cell, which sorts; the button brings the keyboard. */}
      <button
        type="button"
        className="finger-margin relative inline-flex items-center gap-1 rounded-sm text-left uppercase tracking-[inherit]"
      >
        {children}
        <Icon className={cn('size-3.5', isSorted ? 'text-foreground' : 'opacity-40')} aria-hidden />
      </button>
    </TableHead>
  )
}

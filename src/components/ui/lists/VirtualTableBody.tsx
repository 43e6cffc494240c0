import { Fragment, memo, type ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { TableBody } from '../Table'
import { useVirtualRows } from './useVirtualRows'

export interface VirtualTableRowProps {
  ref?: (row: HTMLElement | null) => void
  'data-index': number
  'aria-rowindex': number
}

export interface VirtualTableBodyProps<Item> {
  items: readonly Item[]
  rowHeight: number
  fixed?: boolean
  /** A row that is rendered wherever the table is scrolled, because the way in by keyboard leads to it. */
  keptRow?: number
  getKey: (item: Item, index: number) => string | number
  /** Renders a `TableRow`, which takes `rowProps`. Keep it the same function between renders: then only new rows render. */
  renderRow: (item: Item, rowProps: VirtualTableRowProps) => ReactNode
  className?: string
}

/**
 * The body of a long table, rendering only the rows in view. Give the columns widths (`table-fixed`), or they change
 * with the rows that come by.
 */
export function VirtualTableBody<Item>({
  items,
  rowHeight,
  fixed = false,
  keptRow,
  getKey,
  renderRow,
  className,
}: VirtualTableBodyProps<Item>) {
  const { frameRef, rows, totalHeight, measureRow, frameHandlers } = useVirtualRows<HTMLTableSectionElement, Item>({
    items,
    rowHeight,
    fixed,
    keptRow,
    getKey,
  })
  const end = rows.at(-1)?.bottom ?? 0
  return (
    // A row that a change sorts elsewhere must not take the page along: browsers keep a row in view, wherever it goes.
    <TableBody ref={frameRef} className={cn('[overflow-anchor:none]', className)} {...frameHandlers}>
      {rows.map((row, at) => (
        <Fragment key={row.key}>
          <Spacer height={(row.top ?? 0) - (rows[at - 1]?.bottom ?? 0)} />
          <RowContent item={row.item} index={row.index} measure={measureRow} render={renderRow as RenderRow} />
        </Fragment>
      ))}
      <Spacer height={(totalHeight ?? end) - end} />
    </TableBody>
  )
}

type RenderRow = (item: unknown, rowProps: VirtualTableRowProps) => ReactNode

interface RowContentProps {
  item: unknown
  index: number
  measure: VirtualTableRowProps['ref']
  render: RenderRow
}

const RowContent = memo(function RowContent({ item, index, measure, render }: RowContentProps) {
  // The titles are row 1.
  return render(item, { ref: measure, 'data-index': index, 'aria-rowindex': index + 2 })
})

/** Stands for the rows that are not rendered. */
function Spacer({ height }: { height: number }) {
  if (height <= 0) return null
  return (
    <tr className="border-0">
      <td className="p-0" style={{ height }} />
    </tr>
  )
}

import { memo, type ReactNode, type Ref, useImperativeHandle } from 'react'
import { cn } from '@/lib/base/classes'
import { useVirtualRows } from './useVirtualRows'

export interface VirtualListHandle {
  scrollToRow: (index: number, align?: 'auto' | 'start' | 'center' | 'end') => void
}

export interface VirtualListProps<Item> {
  items: readonly Item[]
  /** Height of a row in pixels. A guess will do: rows are measured unless `fixed`. */
  rowHeight: number
  fixed?: boolean
  /** Pixels between rows. */
  gap?: number
  getKey: (item: Item, index: number) => string | number
  /** Keep it the same function between renders: then scrolling renders only the rows that come into view. */
  renderItem: (item: Item, index: number) => ReactNode
  /** What the list is, for screen readers. */
  label?: string
  className?: string
  handle?: Ref<VirtualListHandle>
  'data-testid'?: string
}

/**
 * A list that renders only the rows in view. It scrolls with whatever scrolls around it: the page, a panel, or a box of
 * its own (`<div className="h-96 overflow-y-auto">`). Arrow keys, Home and End walk from row to row.
 */
export const VirtualList = memo(function VirtualList<Item>({
  items,
  rowHeight,
  fixed = false,
  gap = 0,
  getKey,
  renderItem,
  label,
  className,
  handle,
  ...props
}: VirtualListProps<Item>) {
  const { frameRef, rows, totalHeight, measureRow, scrollToRow, frameHandlers } = useVirtualRows<HTMLDivElement, Item>({
    items,
    rowHeight,
    fixed,
    gap,
    getKey,
  })
  useImperativeHandle(handle, () => ({ scrollToRow }))

  return (
    <div
      ref={frameRef}
      role="list"
      aria-label={label}
      className={cn('relative', className)}
      style={totalHeight === null ? { display: 'grid', gap } : { height: totalHeight }}
      {...frameHandlers}
      {...props}
    >
      {rows.map((row) => (
        <div
          key={row.key}
          ref={measureRow}
          role="listitem"
          aria-setsize={items.length}
          aria-posinset={row.index + 1}
          data-index={row.index}
          className="min-w-0"
          style={row.top === null ? undefined : { position: 'absolute', top: row.top, left: 0, right: 0 }}
        >
          <RowContent item={row.item} index={row.index} render={renderItem as RenderRow} />
        </div>
      ))}
    </div>
  )
  // Else the type of the items would be lost.
}) as <Item>(props: VirtualListProps<Item>) => ReactNode

type RenderRow = (item: unknown, index: number) => ReactNode

const RowContent = memo(function RowContent({
  item,
  index,
  render,
}: {
  item: unknown
  index: number
  render: RenderRow
}) {
  return render(item, index)
})

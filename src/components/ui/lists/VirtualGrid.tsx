import { memo, type ReactNode, useCallback, useLayoutEffect, useMemo, useState } from 'react'
import { VirtualList } from './VirtualList'

export interface VirtualGridProps<Item> {
  items: readonly Item[]
  /** As many columns as fit with at least this width in pixels. */
  minColumnWidth: number
  maxColumns?: number
  /** Height of a card in pixels; a guess will do. */
  rowHeight: number
  gap?: number
  getKey: (item: Item) => string | number
  /** Keep it the same function between renders, and `getKey` too: then a letter in the search renders no card anew. */
  renderItem: (item: Item) => ReactNode
  label?: string
  className?: string
}

/** Cards side by side, rendering only the rows in view. */
export const VirtualGrid = memo(function VirtualGrid<Item>({
  items,
  minColumnWidth,
  maxColumns = Number.POSITIVE_INFINITY,
  rowHeight,
  gap = 12,
  getKey,
  renderItem,
  label,
  className,
}: VirtualGridProps<Item>) {
  const [frame, setFrame] = useState<HTMLDivElement | null>(null)
  const [columns, setColumns] = useState(1)

  useLayoutEffect(() => {
    if (!frame) return
    const measure = () => {
      const fitting = Math.floor((frame.clientWidth + gap) / (minColumnWidth + gap))
      setColumns(Math.max(1, Math.min(maxColumns, fitting)))
    }
    measure()
    if (typeof ResizeObserver === 'undefined') return
    const sizes = new ResizeObserver(measure)
    sizes.observe(frame)
    return () => sizes.disconnect()
  }, [frame, minColumnWidth, maxColumns, gap])

  const lines = useMemo(() => {
    const count = Math.ceil(items.length / columns)
    return Array.from({ length: count }, (_, line) => items.slice(line * columns, (line + 1) * columns))
  }, [items, columns])

  const renderLine = useCallback(
    (line: Item[]) => (
      <div className="grid" style={{ gap, gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` }}>
        {line.map((item) => (
          <div key={getKey(item)} data-item="card" className="min-w-0 *:h-full">
            {renderItem(item)}
          </div>
        ))}
      </div>
    ),
    [columns, gap, getKey, renderItem],
  )

  return (
    <div ref={setFrame} className={className}>
      <VirtualList
        items={lines}
        rowHeight={rowHeight}
        gap={gap}
        label={label}
        getKey={([first], index) => (first ? getKey(first) : index)}
        renderItem={renderLine}
      />
    </div>
  )
  // Else the type of the items would be lost.
}) as <Item>(props: VirtualGridProps<Item>) => ReactNode

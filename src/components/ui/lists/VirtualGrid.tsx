import { type ReactNode, useLayoutEffect, useMemo, useState } from 'react'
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
  renderItem: (item: Item) => ReactNode
  label?: string
  className?: string
}

/** Cards side by side, rendering only the rows in view. */
export function VirtualGrid<Item>({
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

  return (
    <div ref={setFrame} className={className}>
      <VirtualList
        items={lines}
        rowHeight={rowHeight}
        gap={gap}
        label={label}
        getKey={([first], index) => (first ? getKey(first) : index)}
        renderItem={(line) => (
          <div className="grid" style={{ gap, gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` }}>
            {line.map((item) => (
              <div key={getKey(item)} data-item="card" className="min-w-0 *:h-full">
                {renderItem(item)}
              </div>
            ))}
          </div>
        )}
      />
    </div>
  )
}

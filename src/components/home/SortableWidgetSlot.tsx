import type { CSSProperties, ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { type DashboardLayoutEntry, WIDGET_COLUMN_SPANS } from '@/lib/home/layout'

/** Marks the one place where a widget can be picked up. The pointer itself is followed by `WidgetDragging`. */
const DRAG_HANDLE = { 'data-drag-handle': true, tabIndex: -1 }
const NO_HANDLE = {}

interface SortableWidgetSlotProps {
  widget: DashboardLayoutEntry
  editing: boolean
  /** The widget is in the coach's hand: its place shows where it would land. */
  isDragged: boolean
  children: (dragHandleProps: Record<string, unknown>) => ReactNode
}

export function SortableWidgetSlot({ widget, editing, isDragged, children }: SortableWidgetSlotProps) {
  return (
    <div
      data-slot={widget.type}
      data-item
      style={{ '--span': WIDGET_COLUMN_SPANS[widget.size] } as CSSProperties}
      className="relative min-w-0 min-[1100px]:col-[span_var(--span)]"
    >
      <div className={cn('h-full', isDragged && 'invisible')}>{children(editing ? DRAG_HANDLE : NO_HANDLE)}</div>
      {isDragged && (
        <div className="absolute inset-0 rounded-panel border-2 border-primary/50 border-dashed bg-primary/5" />
      )}
    </div>
  )
}

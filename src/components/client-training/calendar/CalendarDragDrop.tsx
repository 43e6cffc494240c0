import { type DraggableAttributes, useDraggable, useDroppable } from '@dnd-kit/core'
import type { CSSProperties, HTMLAttributes, ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'

export type CalendarItemType = 'session' | 'activity'

/** What a drop handler reads from the dragged item. */
export interface CalendarDragData {
  type: CalendarItemType
  id: string
}

/** For the grip inside an item: the rest of the item is a button that opens it. */
export type DragHandleProps = DraggableAttributes & HTMLAttributes<HTMLElement> & { style: CSSProperties }

/** One item of a calendar day that can be dragged to another day. */
export function DraggableCalendarItem({
  id,
  type,
  children,
}: CalendarDragData & { children: (handle: DragHandleProps, isDragging: boolean) => ReactNode }) {
  const data: CalendarDragData = { type, id }
  const { setNodeRef, listeners, attributes, isDragging } = useDraggable({ id: `${type}-${id}`, data })
  const handle = { ...attributes, ...listeners, style: { touchAction: 'none' } }
  return (
    <div ref={setNodeRef} className={cn('transition-[opacity,scale]', isDragging && 'scale-95 opacity-40')}>
      {children(handle, isDragging)}
    </div>
  )
}

const DAY_PREFIX = 'day-'

/** One day of the calendar, on which items can be dropped. */
export function DroppableDay({
  date,
  name,
  className,
  children,
}: {
  date: IsoDay
  /** What is on the day is often called the same as on others. */
  name: string
  className?: string
  children?: ReactNode
}) {
  const { setNodeRef, isOver } = useDroppable({ id: DAY_PREFIX + date })
  return (
    <div
      ref={setNodeRef}
      data-day={date}
      role="group"
      aria-label={name}
      className={cn(className, isOver && 'bg-primary/5 ring-2 ring-primary/60 ring-inset')}
    >
      {children}
    </div>
  )
}

/** The day that an item was dropped on; none beside the calendar. */
export function dayOfDrop(targetId: string | number | null | undefined): IsoDay | null {
  const target = String(targetId ?? '')
  return target.startsWith(DAY_PREFIX) ? target.slice(DAY_PREFIX.length) : null
}

import {
  type CollisionDetection,
  DndContext,
  type DragEndEvent,
  type Modifier,
  MouseSensor,
  TouchSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import { SortableContext, useSortable, verticalListSortingStrategy } from '@dnd-kit/sortable'
import { CSS } from '@dnd-kit/utilities'
import type { ReactNode, SyntheticEvent } from 'react'
import { SILENT_DRAG } from '@/components/ui/lists/silentDrag'
import { TOUCH_HOLD_DELAY_MS } from '@/hooks/screen/touchDragDrop'
import { cn } from '@/lib/base/classes'

/** Long enough that neither a slow tap nor the beginning of a scroll lifts anything. */
const HOLD = { delay: TOUCH_HOLD_DELAY_MS, tolerance: 8 }

/** Marks what inside an item is pressed for its own sake, such as a stepper: holding it lifts nothing. */
export const STAYS_PUT = { 'data-stays-put': '' }

/** Up and down, and never out of its list: what is dragged past the end would make the page scroll on for ever. */
const withinList: Modifier = ({ transform, activeNodeRect: item, activatorEvent }) => {
  const list = (activatorEvent?.target as Element | null)?.closest('li')?.parentElement?.getBoundingClientRect()
  if (!list || !item) return { ...transform, x: 0 }
  const y = Math.max(list.top - item.top, Math.min(transform.y, list.bottom - item.bottom))
  return { ...transform, x: 0, y }
}

/** The farthest item whose middle has been passed, so that a tall one also gets by a low one at the end of the list. */
const farthestPassed: CollisionDetection = ({ active, collisionRect, droppableRects, droppableContainers }) => {
  const start = droppableRects.get(active.id)
  if (!start) return []
  const isGoingDown = collisionRect.top > start.top
  const passed = droppableContainers
    .map(({ id }) => ({ id, rect: droppableRects.get(id) ?? start }))
    .filter(({ rect }) => {
      const middle = rect.top + rect.height / 2
      return isGoingDown
        ? rect.top >= start.top && middle < collisionRect.bottom
        : rect.top <= start.top && middle > collisionRect.top
    })
    .sort((a, b) => a.rect.top - b.rect.top)
  const farthest = isGoingDown ? passed.at(-1) : passed[0]
  return farthest ? [farthest] : []
}

interface HoldToMoveListProps {
  ids: string[]
  /** Positions in `ids`, from 0. */
  onMove: (from: number, to: number) => void
  children: ReactNode
}

/** A list whose items are moved by press and hold. Lists may stand inside items: the inner one answers first. */
export function HoldToMoveList({ ids, onMove, children }: HoldToMoveListProps) {
  const sensors = useSensors(
    useSensor(TouchSensor, { activationConstraint: HOLD }),
    useSensor(MouseSensor, { activationConstraint: HOLD }),
  )
  const handleDragEnd = ({ active, over }: DragEndEvent) => {
    if (over && over.id !== active.id) onMove(ids.indexOf(String(active.id)), ids.indexOf(String(over.id)))
  }
  return (
    <DndContext
      sensors={sensors}
      collisionDetection={farthestPassed}
      modifiers={[withinList]}
      accessibility={SILENT_DRAG}
      onDragStart={() => navigator.vibrate?.(10)}
      onDragEnd={handleDragEnd}
    >
      <SortableContext items={ids} strategy={verticalListSortingStrategy}>
        {children}
      </SortableContext>
    </DndContext>
  )
}

export function HoldToMoveItem({ id, className, children }: { id: string; className?: string; children: ReactNode }) {
  const { setNodeRef, listeners, transform, transition, isDragging } = useSortable({ id })
  const lift = (name: string) => (event: SyntheticEvent) => {
    if (!(event.target as Element).closest('[data-stays-put], input')) listeners?.[name]?.(event)
  }
  return (
    <li
      ref={setNodeRef}
      style={{ transform: CSS.Translate.toString(transform), transition }}
      className={cn(
        'touch-manipulation select-none [-webkit-touch-callout:none]',
        isDragging && 'relative z-10 rounded-card bg-card shadow-float',
        className,
      )}
      onTouchStart={lift('onTouchStart')}
      onMouseDown={lift('onMouseDown')}
    >
      {children}
    </li>
  )
}

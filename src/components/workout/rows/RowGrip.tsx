/*
 * Renders the handle that moves an exercise row, by drag or by arrow key. A drag start writes the
 * row and its place into the event's data transfer, passes the ids to `setDraggedExerciseRow`, and
 * marks the row's element until the drag is over. `moveByArrows` stands apart from the grip and
 * turns a key into a step of -1 or 1 for the caller's `onMove`.
 */
import { GripVertical } from 'lucide-react'
import type { DragEvent, KeyboardEvent } from 'react'
import { setRowDragImage } from '@/hooks/screen/touchDragDrop'
import { cn } from '@/lib/base/classes'
import { type ExerciseRowDragPayload, ROW_DRAG_TYPE, setDraggedExerciseRow } from '@/lib/workout/dragPayloads'
import type { ExerciseRow } from '@/lib/workout/records'
import { markWhileDragged, whenDragEnds } from './dragging'
import { RowIcon } from './RowIcon'
import { keepingFocus } from './rowFocus'

/**
 * `touch-none` keeps the browser from taking a finger's drag on the grip as a scroll.
 */
export const GRIP_CLASS =
  'flex h-8 w-4 shrink-0 cursor-grab touch-none items-center justify-center text-muted-foreground/60 hover:text-foreground active:cursor-grabbing touch:size-11 touch:-ml-1.5 touch:mr-1.75 [&_svg]:size-4'

/** For the grips' `onKeyDown`: the arrow keys move what the mouse would drag. */
export const moveByArrows = (onMove: ((step: -1 | 1) => void) | undefined) => (event: KeyboardEvent) => {
  const step = event.key === 'ArrowUp' ? -1 : event.key === 'ArrowDown' ? 1 : null
  // With Alt, Ctrl or Meta held the event passes on untouched, so shortcuts with those keys keep
  // working.
  if (!step || !onMove || event.altKey || event.ctrlKey || event.metaKey) return
  event.preventDefault()
  keepingFocus(() => onMove(step))
}

/** Drags the row: to another place, or onto another row to make a superset of both. */
export function RowGrip({
  row,
  sectionId,
  groupId,
  onMove,
}: {
  row: ExerciseRow
  sectionId?: string
  groupId?: string
  onMove?: (step: -1 | 1) => void
}) {
  const canDrag = Boolean(sectionId && groupId)

  function handleDragStart(event: DragEvent) {
    if (!sectionId || !groupId) return
    const payload: ExerciseRowDragPayload = { exerciseId: row.id, sectionId, groupId, exercise: row }
    event.dataTransfer.setData(ROW_DRAG_TYPE, JSON.stringify(payload))
    event.dataTransfer.effectAllowed = 'move'
    setRowDragImage(event, '[data-exercise-row-id]')
    setDraggedExerciseRow({ exerciseId: row.id, sectionId, groupId })
    // `whenDragEnds` calls back after the drop's handlers, so these can still read the dragged row
    // before it is cleared.
    whenDragEnds(() => setDraggedExerciseRow(null))
    markWhileDragged(event.currentTarget.closest('[data-exercise-row-id]'))
  }

  return (
    // No real button: some browsers don't drag buttons
    <span
      data-drag-handle=""
      role="button"
      tabIndex={canDrag ? 0 : -1}
      aria-label={`Move ${row.exercise?.name || 'exercise'} with the arrow keys`}
      onKeyDown={moveByArrows(onMove)}
      draggable={canDrag}
      onDragStart={handleDragStart}
      title="Drag to reorder, or drop onto another exercise to create a superset"
      className={cn(GRIP_CLASS, !canDrag && 'pointer-events-none opacity-40')}
    >
      <RowIcon icon={GripVertical} />
    </span>
  )
}

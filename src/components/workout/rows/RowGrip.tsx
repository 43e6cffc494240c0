import { GripVertical } from 'lucide-react'
import type { DragEvent } from 'react'
import { setRowDragImage } from '@/hooks/touchDragDrop'
import { cn } from '@/lib/base/classes'
import { type ExerciseRowDragPayload, ROW_DRAG_TYPE, setDraggedExerciseRow } from '@/lib/workout/dragPayloads'
import type { ExerciseRow } from '@/lib/workout/records'
import { whenDragEnds } from './whenDragEnds'

export const GRIP_CLASS =
  'flex h-8 w-4 shrink-0 cursor-grab touch-none items-center justify-center text-muted-foreground/60 hover:text-foreground active:cursor-grabbing phone:h-11 phone:w-6 [&_svg]:size-4'

/** Drags the row: to another place, or onto another row to make a superset of both. */
export function RowGrip({ row, sectionId, groupId }: { row: ExerciseRow; sectionId?: string; groupId?: string }) {
  const canDrag = Boolean(sectionId && groupId)

  function handleDragStart(event: DragEvent) {
    if (!sectionId || !groupId) return
    const payload: ExerciseRowDragPayload = { exerciseId: row.id, sectionId, groupId, exercise: row }
    event.dataTransfer.setData(ROW_DRAG_TYPE, JSON.stringify(payload))
    event.dataTransfer.effectAllowed = 'move'
    setRowDragImage(event, '[data-exercise-row-id]')
    setDraggedExerciseRow({ exerciseId: row.id, sectionId, groupId })
    whenDragEnds(() => setDraggedExerciseRow(null))
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: for the pointer; the keyboard moves rows with Alt and the arrows
    <span
      data-drag-handle=""
      draggable={canDrag}
      onDragStart={handleDragStart}
      title="Drag to reorder, or drop onto another exercise to create a superset"
      className={cn(GRIP_CLASS, !canDrag && 'pointer-events-none opacity-40')}
    >
      <GripVertical aria-hidden />
    </span>
  )
}

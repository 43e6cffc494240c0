/*
 * Draws the handle that moves a group, by dragging or by the arrow keys. The start of a drag
 * writes the ids into the payload for the drop, and shares the group id for the time of the drag.
 */
import { GripVertical } from 'lucide-react'
import type { DragEvent } from 'react'
import { GROUP_DRAG_TYPE, type GroupDragPayload, setDraggedGroupId } from '@/lib/workout/dragPayloads'
import { markWhileDragged, whenDragEnds } from '../rows/dragging'
import { GRIP_CLASS, moveByArrows } from '../rows/RowGrip'

/** Drags a whole group. */
export function GroupGrip({
  sectionId,
  groupId,
  title,
  onMove,
}: GroupDragPayload & { title: string; onMove: (step: -1 | 1) => void }) {
  function handleDragStart(event: DragEvent) {
    // Keeps draggable elements around the grip from starting a drag of their own.
    event.stopPropagation()
    const payload: GroupDragPayload = { groupId, sectionId }
    event.dataTransfer.setData(GROUP_DRAG_TYPE, JSON.stringify(payload))
    event.dataTransfer.effectAllowed = 'move'
    // The whole group serves as the drag image, not just the grip.
    const group = event.currentTarget.closest('[data-group-id]')
    if (group) event.dataTransfer.setDragImage(group, 24, 16)
    // Drop targets need the id during dragover, when the payload can't be read yet.
    setDraggedGroupId(groupId)
    whenDragEnds(() => setDraggedGroupId(null))
    markWhileDragged(group)
  }

  return (
    // No real button: some browsers don't drag buttons
    <span
      data-drag-handle=""
      role="button"
      tabIndex={0}
      aria-label={`${title}, or use the arrow keys`}
      onKeyDown={moveByArrows(onMove)}
      draggable
      onDragStart={handleDragStart}
      title={title}
      className={GRIP_CLASS}
    >
      <GripVertical aria-hidden />
    </span>
  )
}

import { GripVertical } from 'lucide-react'
import type { DragEvent } from 'react'
import { GROUP_DRAG_TYPE, type GroupDragPayload, setDraggedGroupId } from '@/lib/workout/dragPayloads'
import { GRIP_CLASS } from '../rows/RowGrip'
import { whenDragEnds } from '../rows/whenDragEnds'

/** Drags a whole group. */
export function GroupGrip({ sectionId, groupId, title }: GroupDragPayload & { title: string }) {
  function handleDragStart(event: DragEvent) {
    event.stopPropagation()
    const payload: GroupDragPayload = { groupId, sectionId }
    event.dataTransfer.setData(GROUP_DRAG_TYPE, JSON.stringify(payload))
    event.dataTransfer.effectAllowed = 'move'
    const group = event.currentTarget.closest('[data-group-id]')
    if (group) event.dataTransfer.setDragImage(group, 24, 16)
    setDraggedGroupId(groupId)
    whenDragEnds(() => setDraggedGroupId(null))
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: for the pointer; the keyboard finds the moves in the menus
    <span data-drag-handle="" draggable onDragStart={handleDragStart} title={title} className={GRIP_CLASS}>
      <GripVertical aria-hidden />
    </span>
  )
}

import { useSortable } from '@dnd-kit/sortable'
import { CSS } from '@dnd-kit/utilities'

/** A row inside `SortableRows`: `row` goes to its element, `handle` to its `DragHandle`. */
export function useSortableRow(id: string) {
  const { attributes, listeners, setNodeRef, setActivatorNodeRef, transform, transition, isDragging } = useSortable({
    id,
  })
  return {
    isDragging,
    row: { ref: setNodeRef, style: { transform: CSS.Translate.toString(transform), transition } },
    // Escape puts the row back, and must not close the dialog around.
    handle: { ref: setActivatorNodeRef, ...attributes, ...listeners, 'data-takes-escape': isDragging },
  }
}

/*
 * Pointer dragging for a scrolling list of columns and groups. handleOf gives the handlers for one
 * handle: pressing records a start, moving past a threshold turns it into a drag and keeps the
 * drop place up to date, and releasing reports both to onDrop. The hook moves nothing itself;
 * dragged and place are returned for the caller to draw.
 */
import { type PointerEvent, type RefObject, useRef, useState } from 'react'

/** What is dragged in the list of columns: one of them, or a whole group. */
export type DraggedThing = { type: 'group' | 'col'; key: string }

/**
 * In 'end' the key is that of a group: the column goes to the end of it.
 */
export type DropPlace = { type: 'group' | 'col'; key: string; side: 'before' | 'after' } | { type: 'end'; key: string }

interface ColumnsDragOptions {
  list: RefObject<HTMLElement | null>
  onDrop: (dragged: DraggedThing, place: DropPlace) => void
}

/** Less is a click that trembled. */
const DRAG_FROM_PX = 4
/** Near the list's edges it scrolls, once the pointer has left the place where the drag began. */
const SCROLL_FROM_PX = 24
const EDGE_PX = 16
/**
 * Applied once per pointer move, so the list stands still while the pointer does.
 */
const SCROLL_STEP_PX = 10

/**
 * The exact middle counts as the lower half: with top 100 and height 40, y = 119 is upper and y =
 * 120 is lower.
 */
const isInUpperHalf = (element: Element, y: number) => {
  const { top, height } = element.getBoundingClientRect()
  return y < top + height / 2
}

/** Elements say what they are with `data-drag-group` and `data-drag-col`. */
function placeAt({ clientX, clientY }: PointerEvent, dragged: DraggedThing, list: HTMLElement): DropPlace | null {
  // With the pointer captured, the event's target remains the handle, so what lies beneath has to
  // be looked up by coordinates.
  const under = document.elementFromPoint(clientX, clientY)
  if (!under || !list.contains(under)) return null
  const group = under.closest<HTMLElement>('[data-drag-group]')
  const groupKey = group?.dataset.dragGroup
  if (dragged.type === 'group') {
    if (!group || !groupKey || groupKey === dragged.key) return null
    return { type: 'group', key: groupKey, side: isInUpperHalf(group, clientY) ? 'before' : 'after' }
  }
  const column = under.closest<HTMLElement>('[data-drag-col]')
  const columnKey = column?.dataset.dragCol
  if (column && columnKey) {
    // Over itself a column has no place. Without this line it would fall through to a move
    // relative to its own key.
    if (columnKey === dragged.key) return null
    return { type: 'col', key: columnKey, side: isInUpperHalf(column, clientY) ? 'before' : 'after' }
  }
  // Inside a group but on none of its columns, for example on its header.
  return groupKey ? { type: 'end', key: groupKey } : null
}

/** Dragging by a handle, by mouse or finger. */
export function useColumnsDrag({ list, onDrop }: ColumnsDragOptions) {
  // A ref, because the move handler needs the start at once and changes isMoving without a render.
  const start = useRef<{ y: number; dragged: DraggedThing; isMoving: boolean } | null>(null)
  const [dragged, setDragged] = useState<DraggedThing | null>(null)
  const [place, setPlace] = useState<DropPlace | null>(null)

  function end() {
    start.current = null
    setDragged(null)
    setPlace(null)
  }

  const handleOf = (thing: DraggedThing) => ({
    onPointerDown: (event: PointerEvent<HTMLElement>) => {
      if (event.button !== 0) return
      // Moves and the release then reach this handle even when the pointer has left it.
      event.currentTarget.setPointerCapture(event.pointerId)
      start.current = { y: event.clientY, dragged: thing, isMoving: false }
    },
    onPointerMove: (event: PointerEvent<HTMLElement>) => {
      const begun = start.current
      if (!begun || !list.current) return
      const distance = Math.abs(event.clientY - begun.y)
      // Only vertical distance counts. Once isMoving is set, coming back near the start does not
      // end the drag.
      if (!begun.isMoving && distance < DRAG_FROM_PX) return
      begun.isMoving = true
      setDragged(begun.dragged)
      const { top, bottom } = list.current.getBoundingClientRect()
      if (distance >= SCROLL_FROM_PX) {
        if (event.clientY < top + EDGE_PX) list.current.scrollTop -= SCROLL_STEP_PX
        if (event.clientY > bottom - EDGE_PX) list.current.scrollTop += SCROLL_STEP_PX
      }
      setPlace(placeAt(event, begun.dragged, list.current))
    },
    onPointerUp: () => {
      // Has to be read before end() clears the ref. A release with no valid place, or without real
      // movement, just resets.
      const begun = start.current
      const target = place
      end()
      if (begun?.isMoving && target) onDrop(begun.dragged, target)
    },
    onPointerCancel: end,
  })

  return { dragged, place, handleOf }
}

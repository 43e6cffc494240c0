import type { DragEvent } from 'react'

const EDGE_PX = 48
/** For each time that the browser reports the drag, which it does all the while. */
const STEP_PX = 14

/** For `onDragOver` of the area that scrolls the canvas: leads a drag to rows out of sight. */
export function scrollAtEdges(event: DragEvent<HTMLElement>) {
  const area = event.currentTarget
  const { top, bottom } = area.getBoundingClientRect()
  if (event.clientY < top + EDGE_PX) area.scrollTop -= STEP_PX
  else if (event.clientY > bottom - EDGE_PX) area.scrollTop += STEP_PX
}

import type { DragEvent } from 'react'

const EDGE_PX = 48
const STEP_PX = 14
/** At the foot of the window: a toast, and above it the buttons that follow the last row. */
const FOOT_PX = 200

/**
 * How strongly something dragged along the upper or lower edge of an area pulls it up (to -1) or down (to 1). What is
 * pinned above the rows belongs to the edge: nothing can be dropped there.
 */
export function edgePull(area: HTMLElement, y: number): number {
  const { top, bottom } = area.getBoundingClientRect()
  const pinned = Number.parseFloat(area.style.scrollPaddingTop) || 0
  const depthAt = (distance: number) => Math.min(1, Math.max(0, 1 - distance / EDGE_PX))
  return depthAt(bottom - y) - depthAt(y - top - pinned)
}

/** What scrolls the rows: an area around them, or the page. */
export function scrollingParent(element: HTMLElement): HTMLElement {
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(parent).overflowY)) return parent
  }
  return document.documentElement
}

/** For `onDragOver`. The browser repeats the event while the pointer rests. */
export function scrollAtEdges({ currentTarget, clientY }: DragEvent<HTMLElement>, area: HTMLElement = currentTarget) {
  const pull = edgePull(area, clientY)
  if (pull) area.scrollTop += Math.sign(pull) * STEP_PX + pull * 3 * STEP_PX
}

/** Scrolls to what was just added or dropped, unless it can be seen clear of a toast. It is looked for once it has been rendered. */
export function bringIntoSight(find: () => Element | null) {
  requestAnimationFrame(() => {
    const element = find()
    if (!element) return
    const { left, bottom, width } = element.getBoundingClientRect()
    const seen = document.elementFromPoint(left + width / 2, bottom - 4)
    if (!element.contains(seen) || bottom > window.innerHeight - FOOT_PX)
      element.scrollIntoView({ behavior: 'smooth', block: 'center' })
  })
}

import type { DragEvent as ReactDragEvent } from 'react'
import { installTouchDragPump, isPolyfillDragEvent } from './touchDragPump'

export { isPolyfillDragEvent }

/** How long a finger rests on a row before it drags. */
export const TOUCH_HOLD_DELAY_MS = 400

export function isTouchDevice(): boolean {
  if (typeof window === 'undefined') return false
  return (
    navigator.maxTouchPoints > 0 ||
    'ontouchstart' in window ||
    Boolean(window.matchMedia?.('(pointer: coarse)').matches)
  )
}

/**
 * Makes native drag and drop work under a finger: give the result as `ref` to the element that holds the draggable
 * rows. Their handlers stay as they are for the mouse.
 */
export const useTouchDragDrop = () => attachWhenShown

const attachWhenShown = (element: HTMLElement | null) => {
  if (element) void attachTouchDragDrop(element)
}

/** Costs nothing on devices without touch, and nothing when repeated. */
export async function attachTouchDragDrop(element: HTMLElement) {
  if (!isTouchDevice() || element.dataset.touchDnd) return
  element.dataset.touchDnd = 'loading'
  try {
    const { enableDragDropTouch } = await import('@dragdroptouch/drag-drop-touch')
    if (!element.isConnected) {
      delete element.dataset.touchDnd
      return
    }
    enableDragDropTouch(element, document, {
      // Browsers that claim to drag by touch don't do it for every row.
      forceListen: true,
      isPressHoldMode: true,
      pressHoldDelayMS: TOUCH_HOLD_DELAY_MS,
      pressHoldMargin: 10,
      pressHoldThresholdPixels: 0,
      // Drop zones scroll themselves while something is dragged over their edge.
      allowDragScroll: false,
    })
    installTouchDragPump()
    element.dataset.touchDnd = 'on'
  } catch {
    // Not loaded: the next attachment tries again.
    delete element.dataset.touchDnd
  }
}

/** For a drag handle: under a finger the whole row is dragged, held where it was touched. */
export function setRowDragImage(event: ReactDragEvent, selector: string) {
  if (!isPolyfillDragEvent(event)) return
  const row = event.currentTarget.closest(selector)
  if (!row) return
  const { left, top } = row.getBoundingClientRect()
  const offset = (distance: number) => Math.max(0, Math.round(distance))
  event.dataTransfer.setDragImage(row, offset(event.clientX - left), offset(event.clientY - top))
}

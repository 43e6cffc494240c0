/**
 * Gives TypeScript the signature of `enableDragDropTouch` and its settings, each of which may be
 * left out.
 */
declare module '@dragdroptouch/drag-drop-touch' {
  interface Settings {
    forceListen?: boolean
    isPressHoldMode?: boolean
    pressHoldDelayMS?: number
    pressHoldMargin?: number
    pressHoldThresholdPixels?: number
    dragImageOpacity?: number
    allowDragScroll?: boolean
  }
  export function enableDragDropTouch(dragRoot: Element, dropRoot: Document, settings: Settings): void
}

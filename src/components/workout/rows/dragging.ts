/**
 * Calls back once when the drag under way is over. A drop may re-render the dragged element elsewhere, and then the
 * element itself never hears of the end.
 */
export function whenDragEnds(callback: () => void) {
  const listening = new AbortController()
  const end = () => {
    listening.abort()
    // The drop's own handlers come first.
    setTimeout(callback)
  }
  for (const type of ['dragend', 'drop']) {
    window.addEventListener(type, end, { capture: true, signal: listening.signal })
  }
}

/** Marks what is under way with `data-dragged`. After a moment, or its picture under the pointer would be dim as well. */
export function markWhileDragged(element: Element | null) {
  if (!element) return
  setTimeout(() => element.toggleAttribute('data-dragged', true))
  whenDragEnds(() => element.removeAttribute('data-dragged'))
}

/** A pointer that moves less than this was only pressing. */
const START_PX = 6
/** So near to an edge the page scrolls, at most so many pixels a frame. */
const EDGE_PX = 72
const FASTEST_PX = 14

interface Follower {
  onStart: () => void
  /** Also when the page scrolls under a resting pointer. */
  onMove: (x: number, y: number) => void
  /** False when the drag was broken off: Escape, or the system took the pointer away. */
  onEnd: (isDropped: boolean) => void
}

/**
 * Follows a pressed pointer until it is released. The pointer is held by `holder`, which stays in place while the
 * elements under it are reordered. Returns a function that breaks the drag off.
 */
export function followPointer(pressed: PointerEvent, holder: HTMLElement, { onStart, onMove, onEnd }: Follower) {
  const { pointerId } = pressed
  const scroller = scrollerOf(holder)
  let x = pressed.clientX
  let y = pressed.clientY
  let isDragging = false
  let frame = 0

  const start = () => {
    isDragging = true
    holder.setPointerCapture(pointerId)
    holder.style.cursor = 'grabbing'
    onStart()
    frame = requestAnimationFrame(scrollAtEdges)
  }

  const move = (event: PointerEvent) => {
    if (event.pointerId !== pointerId) return
    x = event.clientX
    y = event.clientY
    if (!isDragging && Math.hypot(x - pressed.clientX, y - pressed.clientY) >= START_PX) start()
    if (isDragging) onMove(x, y)
  }

  const scrollAtEdges = () => {
    frame = requestAnimationFrame(scrollAtEdges)
    const { top, bottom } = scroller.getBoundingClientRect()
    const speed = Math.max(0, (y - (bottom - EDGE_PX)) / EDGE_PX) - Math.max(0, (top + EDGE_PX - y) / EDGE_PX)
    if (speed === 0) return
    const before = scroller.scrollTop
    scroller.scrollTop += Math.max(-1, Math.min(1, speed)) * FASTEST_PX
    if (scroller.scrollTop !== before) onMove(x, y)
  }

  const end = (isDropped: boolean) => {
    cancelAnimationFrame(frame)
    listening.abort()
    holder.style.cursor = ''
    if (isDragging) onEnd(isDropped)
    isDragging = false
  }
  const release = (isDropped: boolean) => (event: PointerEvent) => {
    if (event.pointerId === pointerId) end(isDropped)
  }

  const listening = new AbortController()
  const { signal } = listening
  window.addEventListener('pointermove', move, { signal })
  window.addEventListener('pointerup', release(true), { signal })
  window.addEventListener('pointercancel', release(false), { signal })
  window.addEventListener('keydown', (event) => event.key === 'Escape' && end(false), { signal })
  return () => end(false)
}

function scrollerOf(element: HTMLElement): HTMLElement {
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(parent).overflowY)) return parent
  }
  return document.documentElement
}

import type { DragEvent as ReactDragEvent } from 'react'

const PUMP_MS = 80
/** Where the polyfill parks an image that it has just made. */
const PARKED = '-9999px'
const EDGE_GAP = 2

/** Drags made from touches come as plain events, not as the browser's own drag events. */
export function isPolyfillDragEvent(event: Event | ReactDragEvent): boolean {
  const native = 'nativeEvent' in event ? event.nativeEvent : event
  return typeof DragEvent === 'undefined' || !(native instanceof DragEvent)
}

let isInstalled = false
let pump: ReturnType<typeof setInterval> | undefined
let touch: Touch | undefined
let touchedElement: EventTarget | null = null
let dragImage: HTMLElement | null = null

/**
 * Makes drags by touch behave like those of a mouse: a resting finger keeps being over its place, so lists go on
 * scrolling at their edges, and the floating image stays on the screen.
 */
export function installTouchDragPump() {
  if (isInstalled || typeof Touch === 'undefined' || typeof TouchEvent === 'undefined') return
  isInstalled = true
  const touches = { capture: true, passive: true }
  document.addEventListener('touchstart', rememberTouchStart, touches)
  document.addEventListener('touchmove', rememberTouch, touches)
  document.addEventListener('touchend', stop, touches)
  document.addEventListener('touchcancel', stop, touches)
  document.addEventListener('dragstart', start, true)
  document.addEventListener('dragenter', findDragImage, true)
  document.addEventListener('dragover', keepImageOnScreen, true)
  document.addEventListener('dragend', (event) => isPolyfillDragEvent(event) && stop(), true)
  document.addEventListener('contextmenu', (event) => isPumping() && event.preventDefault(), true)
}

const isPumping = () => pump !== undefined

function stop() {
  clearInterval(pump)
  pump = undefined
  dragImage = null
}

function rememberTouchStart(event: TouchEvent) {
  touchedElement = event.target
  touch = event.touches[0]
}

function rememberTouch(event: TouchEvent) {
  // The pump's own moves repeat the last place; only the finger makes a new one.
  if (event.isTrusted) touch = event.touches[0] ?? touch
}

function start(event: DragEvent) {
  if (!isPolyfillDragEvent(event)) {
    // Some phones start their own drag after a longer press, which would end the one under way.
    if (isPumping()) {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
    return
  }
  stop()
  const source = event.target
  pump = setInterval(() => {
    const element = [touchedElement, source].find((one) => one instanceof Element && one.isConnected)
    if (!touch || !element) return
    const { identifier, clientX, clientY, pageX, pageY, screenX, screenY } = touch
    const same = new Touch({ identifier, target: element, clientX, clientY, pageX, pageY, screenX, screenY })
    const lists = { touches: [same], targetTouches: [same], changedTouches: [same] }
    element.dispatchEvent(new TouchEvent('touchmove', { ...lists, bubbles: true, cancelable: true }))
  }, PUMP_MS)
}

function findDragImage(event: Event) {
  if (!isPolyfillDragEvent(event) || !isPumping() || dragImage) return
  const last = document.body.lastElementChild
  if (!(last instanceof HTMLElement) || last.style.pointerEvents !== 'none' || last.style.left !== PARKED) return
  dragImage = last
  // The drop place must be seen through it.
  last.style.opacity = '0.8'
}

function keepImageOnScreen(event: Event) {
  const image = dragImage
  if (!isPolyfillDragEvent(event) || !isPumping() || !image) return
  requestAnimationFrame(() => {
    if (!image.isConnected) return
    const { clientWidth, clientHeight } = document.documentElement
    const farthestLeft = Math.max(0, clientWidth - image.offsetWidth - EDGE_GAP)
    const farthestTop = Math.max(0, clientHeight - image.offsetHeight - EDGE_GAP)
    if (Number.parseFloat(image.style.left) > farthestLeft) image.style.left = `${farthestLeft}px`
    if (Number.parseFloat(image.style.top) > farthestTop) image.style.top = `${farthestTop}px`
  })
}

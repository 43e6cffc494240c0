import { type RefObject, startTransition, useLayoutEffect, useState } from 'react'
import { flushSync } from 'react-dom'
import { usePrinting } from './printing'

/** Scrolling rarely gets further than this before the next frame. */
const NEAR_PX = 500
/** What is this near belongs to the first frame: a row added at the foot of the screen may get the focus. */
const AT_ONCE_PX = 150

/** What is typed in, has something open or is being dragged stays, however far it is scrolled away. */
const IN_USE = ':focus-within, [data-dragged], :has([aria-expanded="true"], [data-dragged])'

/** One observer for all, since each costs something with every frame. Made on first use: tests have none. */
let observer: IntersectionObserver | undefined
const callbacks = new WeakMap<Element, (entry: IntersectionObserverEntry) => void>()

function watch(element: Element, callback: (entry: IntersectionObserverEntry) => void) {
  observer ??= new IntersectionObserver(
    (entries) => {
      for (const entry of entries) callbacks.get(entry.target)?.(entry)
    },
    { rootMargin: `${NEAR_PX}px 0px`, scrollMargin: `${NEAR_PX}px 0px` },
  )
  callbacks.set(element, callback)
  observer.observe(element)
}

const renderers = new WeakMap<Element, () => void>()

/** Renders a far row now, for the keyboard that goes there. It is put away again unless it is then in use or near. */
export function renderImmediately(element: Element) {
  flushSync(() => renderers.get(element)?.())
  // Watched anew, it is reported once more.
  observer?.unobserve(element)
  observer?.observe(element)
}

/**
 * For the rows of a long page that are made of many elements: the height to keep free for one that is far from the
 * screen, and null for one to be rendered. `guess` is its height before it has been rendered for the first time. In the room
 * belongs the row's text, for the browser's own search and for screen readers.
 *
 * A row that is surely near is rendered without being measured first: React can then pause while it renders a new list.
 */
export function useOffscreenHeight(
  ref: RefObject<HTMLElement | null>,
  guess: number,
  isSurelyNear = false,
): number | null {
  const [room, setRoom] = useState<number | null>(isSurelyNear ? null : guess)
  useLayoutEffect(() => {
    const element = ref.current!
    const { top, bottom } = element.getBoundingClientRect()
    if (bottom >= -AT_ONCE_PX && top <= window.innerHeight + AT_ONCE_PX) setRoom(null)
    const render = () => setRoom(null)
    renderers.set(element, render)
    // The keyboard may come while it is about to be put away.
    element.addEventListener('focusin', render)
    if (typeof IntersectionObserver === 'undefined') return
    watch(element, ({ isIntersecting, boundingClientRect: { height } }) => {
      // Keys typed meanwhile come first.
      if (isIntersecting) startTransition(() => setRoom(null))
      // In a hidden tab nothing has a height.
      else if (height > 0 && !element.matches(IN_USE)) startTransition(() => setRoom(height))
    })
    return () => observer?.unobserve(element)
  }, [ref])
  return usePrinting() ? null : room
}

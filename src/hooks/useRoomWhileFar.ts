import { type RefObject, useLayoutEffect, useState } from 'react'

/** Scrolling rarely gets further than this before the next picture. */
const NEAR_PX = 500

/** What is typed in, has something open or is being dragged stays, however far it is scrolled away. */
const IN_USE = ':focus-within, [data-dragged], :has([aria-expanded="true"], [data-dragged])'

/** One observer for all, since each costs something with every picture. Made on first use: tests have none. */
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

/**
 * For the rows of a long page that are made of many elements: the height to keep free for one that is far from the
 * screen, and null for one to be drawn. `guess` is its height before it has been drawn for the first time. In the room
 * belongs the row's text, for the browser's own search and for screen readers.
 */
export function useRoomWhileFar(ref: RefObject<HTMLElement | null>, guess: number): number | null {
  const [room, setRoom] = useState<number | null>(guess)
  useLayoutEffect(() => {
    const element = ref.current!
    const { top, bottom } = element.getBoundingClientRect()
    // The first picture already shows what is near.
    if (bottom >= -NEAR_PX && top <= window.innerHeight + NEAR_PX) setRoom(null)
    if (typeof IntersectionObserver === 'undefined') return
    watch(element, ({ isIntersecting, boundingClientRect: { height } }) => {
      if (isIntersecting) setRoom(null)
      // In a hidden tab nothing has a height.
      else if (height > 0 && !element.matches(IN_USE)) setRoom(height)
    })
    return () => observer?.unobserve(element)
  }, [ref])
  return room
}

/** What scrolls a list: an element around it, or the window. */
export type Scroller = Element | Window

export const isWindow = (scroller: Scroller | null): scroller is Window => scroller === window

/** The nearest element around a list that really scrolls up and down; without one, the window. */
export function scrollerOf(list: Element): Scroller {
  for (let around = list.parentElement; around && around !== document.body; around = around.parentElement) {
    if (around.scrollHeight <= around.clientHeight) continue
    const overflow = getComputedStyle(around).overflowY
    if (overflow === 'auto' || overflow === 'scroll') return around
  }
  return window
}

/** How far below the start of the scrolled content a list begins. */
export function distanceFromStart(list: Element, scroller: Scroller): number {
  const top = list.getBoundingClientRect().top
  if (isWindow(scroller)) return Math.round(top + scroller.scrollY)
  return Math.round(top - scroller.getBoundingClientRect().top - scroller.clientTop + scroller.scrollTop)
}

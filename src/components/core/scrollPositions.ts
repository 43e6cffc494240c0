/** Where each history entry was scrolled to. The pages scroll in an element, which browsers don't remember. */
const positions = new Map<string, number>()

export const keepScrollPosition = (entry: string, top: number) => positions.set(entry, top)
export const hasScrollPosition = (entry: string) => positions.has(entry)

/** Scrolls back as soon as the page is long enough again, unless the coach scrolls first. Returns how to give up. */
export function scrollPositionOf(entry: string, scroller: HTMLElement | null) {
  const wanted = positions.get(entry)
  if (!scroller || !wanted) return
  const tryAgain = new MutationObserver(restore)
  const giveUp = () => tryAgain.disconnect()
  const timer = setTimeout(giveUp, 1500)

  function restore() {
    scroller!.scrollTop = wanted!
    if (scroller!.scrollTop >= wanted! - 1) giveUp()
  }
  tryAgain.observe(scroller, { childList: true, subtree: true })
  for (const name of ['wheel', 'touchstart', 'keydown'] as const) {
    scroller.addEventListener(name, giveUp, { once: true, passive: true })
  }
  restore()
  return () => {
    clearTimeout(timer)
    giveUp()
  }
}

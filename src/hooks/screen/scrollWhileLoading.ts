/** The longest that a page takes to load its parts. */
const MOST_MS = 10_000

/**
 * Scrolls to a place of the page, and again whenever the page changes: what loads above may push the place away, or it
 * isn't there yet. Ends as soon as somebody does something. Returns how to give up.
 */
export function scrollWhileLoading(scroll: () => void) {
  const changes = new MutationObserver(scroll)
  const acted = new AbortController()
  const timer = setTimeout(giveUp, MOST_MS)
  function giveUp() {
    clearTimeout(timer)
    changes.disconnect()
    acted.abort()
  }

  changes.observe(document.body, { childList: true, subtree: true })
  for (const name of ['wheel', 'touchstart', 'pointerdown', 'keydown']) {
    window.addEventListener(name, giveUp, { capture: true, passive: true, signal: acted.signal })
  }
  scroll()
  return giveUp
}

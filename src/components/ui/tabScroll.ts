/**
 * Keeps the active tab of a sideways scrolling row in view and writes to `data-fade` which ends
 * hide more. This runs once at the start, then again, in full or for the fade alone, on resizing,
 * changes of content or state, and scrolling. Centring comes before the fade, because the fade is
 * read from the scroll position.
 */
const SLACK = 2

function isScrollable(list: HTMLElement): boolean {
  const overflow = getComputedStyle(list).overflowX
  return (overflow === 'auto' || overflow === 'scroll') && list.scrollWidth > list.clientWidth + SLACK
}

/** Which ends of a row of tabs hide more. */
function tabFade(list: HTMLElement): 'none' | 'left' | 'right' | 'both' {
  if (!isScrollable(list)) return 'none'
  const moreLeft = list.scrollLeft > SLACK
  const moreRight = list.scrollLeft + list.clientWidth < list.scrollWidth - SLACK
  if (moreLeft && moreRight) return 'both'
  if (moreLeft) return 'left'
  return moreRight ? 'right' : 'none'
}

/** Scrolls the active tab to the middle when part of it is out of sight. */
function centerActiveTab(list: HTMLElement) {
  if (!isScrollable(list)) return
  const tab = list.querySelector<HTMLElement>('[role="tab"][data-state="active"]')
  if (!tab) return
  const left = tab.getBoundingClientRect().left - list.getBoundingClientRect().left - list.clientLeft
  const inView = left >= 0 && left + tab.offsetWidth <= list.clientWidth
  // In a list 300 wide, a tab 100 wide that begins at 350 scrolls by 350 - 100 = 250 and then
  // stands at 100 to 200.
  if (!inView) list.scrollLeft += left - (list.clientWidth - tab.offsetWidth) / 2
}

/** Watches a row of tabs for as long as it stands; returns what stops the watching. */
export function keepActiveTabInView(list: HTMLElement): () => void {
  const showFade = () => {
    list.dataset.fade = tabFade(list)
  }
  const centerThenFade = () => {
    centerActiveTab(list)
    showFade()
  }
  centerThenFade()

  let lastWidth = list.clientWidth
  const sizes =
    typeof ResizeObserver === 'undefined'
      ? null
      : new ResizeObserver(() => {
          // At width 0 there was no layout to centre in, so it is done now. Other resizes leave
          // the scroll position alone.
          const appeared = lastWidth === 0
          lastWidth = list.clientWidth
          if (appeared) centerThenFade()
          else showFade()
        })
  sizes?.observe(list)

  const changes = new MutationObserver((records) => {
    if (records.some((record) => record.attributeName === 'data-state')) centerThenFade()
    else showFade()
  })
  // The filter leaves out `data-fade`, which the callback writes itself: observing it would set
  // the observer off again and again.
  changes.observe(list, { subtree: true, childList: true, characterData: true, attributeFilter: ['data-state'] })

  list.addEventListener('scroll', showFade, { passive: true })
  return () => {
    sizes?.disconnect()
    changes.disconnect()
    list.removeEventListener('scroll', showFade)
  }
}

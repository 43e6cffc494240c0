import { useSyncExternalStore } from 'react'
import { flushSync } from 'react-dom'

let printing = false
const listeners = new Set<() => void>()

export const isPrinting = () => printing

/** While the page is printed, what renders only the rows near the screen renders all of them. */
export const usePrinting = () => useSyncExternalStore(subscribe, isPrinting)

function subscribe(onChange: () => void) {
  listeners.add(onChange)
  return () => void listeners.delete(onChange)
}

/**
 * A print has the layout of the screen. Paper is narrower than a desk, so that a browser would else change to the phone
 * layout in the middle of printing. What scrolls and what is left out is in print.css.
 */
export function printAsOnScreen() {
  let restoreStyles = () => {}
  const follow = (isNow: boolean) => {
    printing = isNow
    flushSync(() => {
      for (const listener of listeners) listener()
    })
  }
  window.addEventListener('beforeprint', () => {
    // A browser may prepare a second time before it is done.
    restoreStyles()
    restoreStyles = holdSizeQueries()
    follow(true)
    // Firefox prints a copy of the page, in which a field that was never laid out has no text.
    void document.body.offsetHeight
  })
  window.addEventListener('afterprint', () => {
    restoreStyles()
    follow(false)
  })
}

/** Lets the style sheets' rules for sizes of the window stand as they do now; returns what sets them free again. */
function holdSizeQueries() {
  const held = [...document.styleSheets]
    .flatMap((sheet) => mediaRules(sheet))
    .map(({ media }) => ({ media, text: media.mediaText }))
    .filter(({ text }) => /width|height/.test(text))
  for (const { media, text } of held) media.mediaText = window.matchMedia(text).matches ? 'all' : 'not all'
  return () => {
    for (const { media, text } of held) media.mediaText = text
  }
}

function mediaRules(parent: { cssRules: CSSRuleList }): CSSMediaRule[] {
  return [...parent.cssRules].flatMap((rule) => [
    ...(rule instanceof CSSMediaRule ? [rule] : []),
    ...('cssRules' in rule ? mediaRules(rule as CSSGroupingRule) : []),
  ])
}

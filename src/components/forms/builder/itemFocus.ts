import { flushSync } from 'react-dom'

const named = (attribute: string, value: string) => `[${attribute}=${JSON.stringify(value)}]`

export const questionSelector = (fieldId: string) => named('data-field-id', fieldId)
export const sectionSelector = (sectionId: string) => named('data-section-id', sectionId)
export const groupSelector = (groupId: string) => named('data-group-id', groupId)

/** Moves a block and brings it into view. The button that moved it keeps the focus, to move it on. */
export function movingBlock(selector: string, move: () => void) {
  const button = document.querySelector(selector)?.contains(document.activeElement)
    ? document.activeElement?.getAttribute('aria-label')
    : null
  flushSync(move)
  const block = document.querySelector<HTMLElement>(selector)
  if (button) block?.querySelector<HTMLElement>(named('aria-label', button))?.focus({ preventScroll: true })
  block?.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
}

/** Brings a block into view once it is there. */
export function scrollToBlock(selector: string, block: ScrollLogicalPosition = 'nearest') {
  requestAnimationFrame(() => {
    document.querySelector(selector)?.scrollIntoView({ block, behavior: 'smooth' })
  })
}

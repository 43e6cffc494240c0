import type { KeyboardEvent } from 'react'

const FOCUSABLE = 'a[href], button:not(:disabled), input:not(:disabled), select:not(:disabled), [tabindex="0"]'

const USES_ARROWS =
  'input:not([type="checkbox"]), textarea, select, [contenteditable="true"], [role="radio"], [role="tab"]'

const focusablesOf = (row: Element) => [
  ...(row.matches(FOCUSABLE) ? [row as HTMLElement] : []),
  ...row.querySelectorAll<HTMLElement>(FOCUSABLE),
]

/** In which row of a list an element stands, and as the how manieth one that takes the focus. */
export function placeOfFocus(list: Element, element: Element): { row: number; place: number } | null {
  const row = element.closest<HTMLElement>('[data-index]')
  if (!row || !list.contains(row)) return null
  return { row: Number(row.dataset.index), place: Math.max(0, focusablesOf(row).indexOf(element as HTMLElement)) }
}

/** The element at the same place of another row; none when that row is not rendered or has nothing to focus. */
export function focusableAt(list: Element, row: number, place: number): HTMLElement | null {
  const element = list.querySelector(`[data-index="${row}"]`)
  const options = element ? focusablesOf(element) : []
  return options[place] ?? options[0] ?? null
}

/** The row that a key leads to; null when the key is for something else. */
export function rowForKey(event: KeyboardEvent, row: number, count: number): number | null {
  const isTaken = event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey || event.shiftKey
  if (isTaken || (event.target as Element).closest(USES_ARROWS)) return null
  const next = { ArrowDown: row + 1, ArrowUp: row - 1, Home: 0, End: count - 1 }[event.key]
  return next === undefined || next === row || next < 0 || next >= count ? null : next
}

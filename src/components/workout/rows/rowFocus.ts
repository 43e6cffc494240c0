import type { FocusEvent, KeyboardEvent, WheelEvent } from 'react'

/** The row in which the keyboard is, for shortcuts that move or copy it. */
export const focusedExerciseRowId = (): string | null =>
  document.activeElement?.closest('[data-exercise-row-id]')?.getAttribute('data-exercise-row-id') ?? null

/** Enter goes to the same field of the next row that has it, Shift+Enter to that of the one before. */
export function handleNavFieldEnter(event: KeyboardEvent<HTMLInputElement>) {
  const name = event.currentTarget.dataset.navField
  if (event.key !== 'Enter' || !name || event.nativeEvent.isComposing) return
  event.preventDefault()
  const alike = [...document.querySelectorAll<HTMLInputElement>(`input[data-nav-field="${CSS.escape(name)}"]`)]
  alike[alike.indexOf(event.currentTarget) + (event.shiftKey ? -1 : 1)]?.focus()
}

/** Typing replaces what stands there, and the wheel scrolls the page and never changes a number. */
export const selectOnFocusProps = {
  onFocus: (event: FocusEvent<HTMLInputElement>) => event.currentTarget.select(),
  onWheel: (event: WheelEvent<HTMLInputElement>) => event.currentTarget.blur(),
}

/**
 * The small buttons around a field are no stops for the Tab key, or typing down a row would take twice the keys. The
 * arrow keys lead to them, from the ends of the text.
 */
export function moveWithinField(event: KeyboardEvent<HTMLElement>) {
  const step = { ArrowLeft: -1, ArrowRight: 1 }[event.key]
  const from = event.target
  if (!step || event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return
  // Keys pressed in an open menu arrive here too.
  if (!(from instanceof HTMLElement) || !event.currentTarget.contains(from)) return
  if (from instanceof HTMLInputElement) {
    const edge = step < 0 ? 0 : from.value.length
    if (from.selectionStart !== edge || from.selectionEnd !== edge) return
  }
  const stops = [...event.currentTarget.querySelectorAll<HTMLElement>('input, button')]
  const next = stops[stops.indexOf(from) + step]
  if (!next) return
  event.preventDefault()
  next.focus()
}

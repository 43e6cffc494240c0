import type { KeyboardEvent, MouseEvent, WheelEvent } from 'react'
import { flushSync } from 'react-dom'
import { selectText } from '@/components/ui/selectText'
import { renderImmediately } from '@/hooks/screen/useOffscreenHeight'

/** The row in which the keyboard is, for shortcuts that move or copy it. */
export const focusedExerciseRowId = (): string | null =>
  document.activeElement?.closest('[data-exercise-row-id]')?.getAttribute('data-exercise-row-id') ?? null

/** The button that chooses the exercise of a row. */
export const exercisePickerOf = (row: { id: string }) => `[data-exercise-row-id="${row.id}"] [role="combobox"]`

/** Makes a change that moves the focused field. It would lose the focus, or be moved out of sight with it. */
export function keepingFocus(move: () => unknown) {
  const field = document.activeElement
  flushSync(() => void move())
  if (!(field instanceof HTMLElement)) return
  field.focus()
  const moved = field.closest('[data-exercise-row-id]') ?? field
  moved.scrollIntoView({ block: 'nearest' })
}

/** Makes a change that brings something new, and puts the keyboard where that is filled in. */
export function focusingNew<T>(add: () => T, fieldOf: (added: T) => string) {
  const field = document.querySelector<HTMLElement>(fieldOf(flushSync(add)))
  field?.focus()
  if (field instanceof HTMLInputElement) field.select()
}

/** Closes the details of a row. The keyboard that was in them goes back to the button that opens them. */
export function closingDetails(rowId: string, close: () => void) {
  const field = document.activeElement
  flushSync(close)
  if (field?.isConnected) return
  document.querySelector<HTMLElement>(`[data-exercise-row-id="${rowId}"] [aria-label^="Exercise details"]`)?.focus()
}

/** Enter goes to the same field of the next row that has it, Shift+Enter to that of the one before. */
export function handleNavFieldEnter(event: KeyboardEvent<HTMLInputElement>) {
  const name = event.currentTarget.dataset.navField
  if (event.key !== 'Enter' || !name || event.nativeEvent.isComposing) return
  event.preventDefault()
  const alike = `input[data-nav-field="${CSS.escape(name)}"]`
  const findAll = (within: ParentNode, selector: string) => {
    const found = [...within.querySelectorAll<HTMLElement>(selector)]
    return event.shiftKey ? found.reverse() : found
  }
  // Groups far from the screen are not rendered, and only name their fields.
  const stops = findAll(document, `${alike}, [data-far-fields~="${CSS.escape(name.split('-')[0]!)}"]`)
  for (const stop of stops.slice(stops.indexOf(event.currentTarget) + 1)) {
    if (stop.matches(alike)) return stop.focus()
    renderImmediately(stop)
    const [field] = findAll(stop, alike)
    if (field) return field.focus()
  }
}

/** Typing replaces what stands there, and the wheel scrolls the page and never changes a number. */
export const selectOnFocusProps = {
  onFocus: selectText,
  onWheel: (event: WheelEvent<HTMLInputElement>) => event.currentTarget.blur(),
}

/** A click on the caption, the unit or the padding of a field goes to its input. */
export function focusInput({ target, currentTarget: field }: MouseEvent<HTMLElement>) {
  // Clicks in an open menu arrive here too.
  if (target instanceof Element && field.contains(target) && !target.closest('input, button'))
    field.querySelector('input')?.focus()
}

/**
 * The buttons above a field are no stops for the Tab key, or typing down a row would take twice the keys. The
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

import { isPhoneLayout } from '@/hooks/layout'

/** Long enough for the next picker to open and take the focus over. */
const KEEP_MS = 1500
/** The keyboard needs about this long to rise before there is a place to scroll to. */
const KEYBOARD_RISE_MS = 350

let standIn: HTMLInputElement | null = null

/**
 * Phones lower the keyboard when a text field closes, and raise it only from within a tap. Call this in the tap that
 * opens the next picker: an invisible field holds the keyboard up until the picker's own field takes over.
 */
export function keepKeyboardOpen() {
  if (typeof document === 'undefined' || standIn) return
  const input = document.createElement('input')
  input.setAttribute('aria-hidden', 'true')
  input.tabIndex = -1
  input.style.cssText =
    'position:fixed;top:0;left:0;width:1px;height:1px;opacity:0;border:0;padding:0;font-size:16px;pointer-events:none'
  document.body.appendChild(input)
  input.focus({ preventScroll: true })
  standIn = input
  setTimeout(() => {
    if (standIn === input) releaseKeyboardInput()
  }, KEEP_MS)
}

export function releaseKeyboardInput() {
  standIn?.remove()
  standIn = null
}

/** For a "Done" beside a field that takes its text when it is left: on some phones a tap on a button leaves the focus there. */
export const leaveField = () => document.activeElement instanceof HTMLElement && document.activeElement.blur()

/** A sheet gets lower when the keyboard rises: keeps the field that is typed in within what is left, and what a search finds. */
export function keepInSheet(field: Element) {
  if (!isPhoneLayout() || !field.matches('input, textarea, [contenteditable="true"]')) return
  const block = field.matches('[type="search"]') ? 'start' : 'nearest'
  setTimeout(() => field.scrollIntoView({ behavior: 'smooth', block }), KEYBOARD_RISE_MS)
}

/** Brings a field that has just got the focus to the middle of what the keyboard leaves visible. */
export function scrollIntoViewOnPhone(element: Element | null | undefined) {
  if (!element || !isPhoneLayout()) return
  setTimeout(() => element.scrollIntoView({ behavior: 'smooth', block: 'center' }), KEYBOARD_RISE_MS)
}

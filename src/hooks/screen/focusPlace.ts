/**
 * Puts the focus on a part of the page that is no control, where the control that had it is gone: Tab and screen readers
 * go on from there, and Enter does nothing.
 */
export function focusPlace(place: HTMLElement) {
  // Focusable only for now, or every click on its ground would focus it.
  if (!place.hasAttribute('tabindex')) {
    place.tabIndex = -1
    place.addEventListener('blur', () => place.removeAttribute('tabindex'), { once: true })
  }
  place.focus({ preventScroll: true })
}

import { type FocusEvent, useRef } from 'react'
import { focusPlace } from '@/hooks/screen/focusPlace'

type FocusHandler = (event: Event) => void

/**
 * The element to go back to when a dialog closes. A dialog opened from a menu has the focus from an item that is gone
 * by then: the button that opened the menu stands for it.
 */
function openerOf(focused: Element | null): HTMLElement | null {
  const menu = focused?.closest('[role="menu"]')
  if (!menu) return focused as HTMLElement | null
  const trigger = document.getElementById(menu.getAttribute('aria-labelledby') ?? '')
  return openerOf(trigger?.closest('button') ?? trigger)
}

const isThere = (element: HTMLElement | undefined) => Boolean(element?.isConnected) && element !== document.body

/** An element and all around it, from the inside out. */
function withSurroundings(element: HTMLElement | null): HTMLElement[] {
  return element ? [element, ...withSurroundings(element.parentElement)] : []
}

/**
 * Brings the focus back to where a dialog was opened from, so that the keyboard goes on from there: to the button, or where
 * that has gone, such as "Create the first one", to the place where it stood.
 */
export function useReturnFocus(onOpenAutoFocus?: FocusHandler, onCloseAutoFocus?: FocusHandler) {
  const opener = useRef<HTMLElement[]>([])
  function meetOpener({ currentTarget, relatedTarget }: FocusEvent) {
    if (currentTarget.contains(relatedTarget) || isThere(opener.current[0])) return
    opener.current = withSurroundings(openerOf(relatedTarget))
  }
  return {
    // A field with autoFocus has the focus before the dialog is asked where it should go.
    onFocus: meetOpener,
    // Where this dialog took the place of another, such as "Loading…", that one now returns the focus to its opener.
    // This one keeps it, and knows where it belongs.
    onBlur: meetOpener,
    onOpenAutoFocus(event: Event) {
      opener.current = withSurroundings(openerOf(document.activeElement))
      onOpenAutoFocus?.(event)
    },
    onCloseAutoFocus(event: Event) {
      onCloseAutoFocus?.(event)
      const [button, ...places] = opener.current
      opener.current = []
      if (event.defaultPrevented || !button) return
      event.preventDefault()
      if (button.isConnected) return button.focus({ preventScroll: true })
      // By now a list may have given the focus to the next item.
      const place = document.activeElement === document.body && places.find((one) => one.isConnected)
      if (place) focusPlace(place.querySelector('main') ?? place)
    },
  }
}

/**
 * What was opened from a menu or a small form has the focus before that has faded out. The first letters typed there
 * must not be lost, and a popover that loses the focus closes.
 */
export function leaveFocusWhereItWent(event: Event) {
  if (document.activeElement !== document.body) event.preventDefault()
}

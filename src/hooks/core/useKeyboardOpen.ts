/*
 * Infers an open on-screen keyboard from two signals: focus events tell whether a text field is in
 * use, and resize events tell how far the window has shrunk. Either kind of event runs the same
 * check.
 */
import { useEffect, useState } from 'react'

const NOT_TYPED_IN = 'checkbox radio button submit reset range file color date time datetime-local month week'.split(
  ' ',
)

const isTextField = (target: EventTarget | null) =>
  target instanceof HTMLElement &&
  (target.isContentEditable ||
    target instanceof HTMLTextAreaElement ||
    (target instanceof HTMLInputElement && !NOT_TYPED_IN.includes(target.type)))

/** Browsers don't tell; a text field has the focus and the window is much lower than it was. */
export function useKeyboardOpen() {
  const [isOpen, setIsOpen] = useState(false)

  useEffect(() => {
    let isTyping = false
    let full = { width: window.innerWidth, height: window.innerHeight }

    const check = () => {
      const { innerWidth: width, innerHeight: height } = window
      // The greatest height seen at this width is the measure; a new width, as after a rotation,
      // starts afresh. At 390 by 800, shrinking to 500 counts as open, since 500 is below 700.
      full = { width, height: width === full.width ? Math.max(full.height, height) : height }
      setIsOpen(isTyping && height < full.height - 100)
    }
    const noteFocus = (event: FocusEvent) => {
      isTyping = isTextField(event.target)
      check()
    }
    const noteBlur = () => {
      isTyping = false
      check()
    }

    document.addEventListener('focusin', noteFocus)
    document.addEventListener('focusout', noteBlur)
    window.addEventListener('resize', check)
    return () => {
      document.removeEventListener('focusin', noteFocus)
      document.removeEventListener('focusout', noteBlur)
      window.removeEventListener('resize', check)
    }
  }, [])

  return isOpen
}

import { noteClick } from '@/lib/core/idempotency'

const CONTROL =
  'button, a[href], input, select, textarea, label, [role^=menuitem], [role=option], [role=tab], [role=switch]'
const CLOSING = ':is([role=dialog], [role=alertdialog], [role=menu])[data-state=closed]'

/**
 * Takes away the presses that nobody means: on a dialog or menu that is already closing, and the second half of a
 * double click when it would send a form again, or when something else has come below the pointer, such as the next row
 * after the first was removed.
 */
export function ignoreStrayPresses() {
  let pressed: Element | null = null
  let began = 0
  window.addEventListener(
    'click',
    (event) => {
      const target = event.target as Element
      const control = controlOf(target)
      const isSecond = event.detail > 1
      const isAnother = pressed !== null && control !== null && control !== pressed
      if (event.detail > 0) pressed = control
      if (!isSecond) began = Date.now()
      noteClick(isSecond, began)
      const isStray = isSecond && (isAnother || control?.matches('form [type=submit]'))
      if (!isStray && !target.closest(CLOSING)) return
      event.preventDefault()
      event.stopImmediatePropagation()
    },
    { capture: true },
  )
}

/** A click on a label is followed by one on its field. */
function controlOf(target: Element) {
  const control = target.closest(CONTROL)
  return control?.closest('label')?.control ?? control
}

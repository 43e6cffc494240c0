import { noteClick } from '@/lib/core/idempotency'

const CONTROL =
  'button, a[href], input, select, textarea, label, [role^=menuitem], [role=option], [role=tab], [role=switch]'
const CLOSING = ':is([role=dialog], [role=alertdialog], [role=menu])[data-state=closed]'

/** Two taps this close are one double tap. Browsers stop counting earlier, and a mouse's clicks they count themselves. */
const DOUBLE_TAP = { ms: 450, px: 30 }

interface Press {
  /** The control, or where there is none the surface itself, such as that of a card. */
  pressed: Element
  x: number
  y: number
  at: number
}

/**
 * Takes away the presses that nobody means: on a dialog or menu that is already closing, and the second half of a
 * double click when it would send a form again, or when something else has come below the pointer, such as the next row
 * after the first was removed, or the card behind a menu.
 */
export function ignoreStrayPresses() {
  let last: Press | null = null
  let began = 0
  let isTouch = false
  let isStray = false
  const takeAway = (event: Event) => {
    event.preventDefault()
    event.stopImmediatePropagation()
  }

  window.addEventListener('pointerdown', ({ pointerType }) => (isTouch = pointerType === 'touch'), { capture: true })
  window.addEventListener(
    'click',
    (event) => {
      const target = event.target as Element
      const press = { pressed: controlOf(target), x: event.clientX, y: event.clientY, at: event.timeStamp }
      const isSecond = event.detail > 1 || (event.detail > 0 && isTouch && isDoubleTap(last, press))
      const isAnother = isSecond && last !== null && press.pressed !== last.pressed && hasGone(last)
      if (event.detail > 0) last = press
      if (!isSecond) began = Date.now()
      noteClick(isSecond, began)
      isStray = isAnother || (isSecond && press.pressed.matches('form [type=submit]'))
      if (isStray || target.closest(CLOSING)) takeAway(event)
    },
    { capture: true },
  )
  window.addEventListener('dblclick', (event) => isStray && takeAway(event), { capture: true })
}

const isDoubleTap = (first: Press | null, { x, y, at }: Press) =>
  first !== null && at - first.at < DOUBLE_TAP.ms && Math.hypot(x - first.x, y - first.y) < DOUBLE_TAP.px

/** Whether something else stands now where this was pressed. */
function hasGone({ pressed, x, y }: Press) {
  if (!pressed.isConnected) return true
  const there = document.elementFromPoint(x, y)
  return there === null || controlOf(there) !== pressed
}

/** A click on a label is followed by one on its field. */
function controlOf(target: Element) {
  const control = target.closest(CONTROL)
  return control?.closest('label')?.control ?? control ?? target
}

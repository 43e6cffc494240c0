import { noteClick } from '@/lib/core/idempotency'

const CONTROL =
  'button, a[href], input, select, textarea, label, [role^=menuitem], [role=option], [role=tab], [role=switch]'
const CLOSING = ':is([role=dialog], [role=alertdialog], [role=menu])[data-state=closed]'

/** Two taps this close are one double tap. Browsers count a mouse's clicks, but of taps only quicker ones. */
const DOUBLE_TAP = { ms: 450, px: 30 }

interface Press {
  /** The control, or where there is none the surface itself, such as that of a card. */
  pressed: Element
  event: MouseEvent
}

/**
 * Takes away the presses that nobody means: on a dialog or menu that is already closing, and the second half of a
 * double click when it would send a form again, or when something else has come below the pointer, such as the next row
 * after the first was removed, or the card behind a menu. Who presses on and on, as to remove one row after another,
 * means it. A key that is held down acts only on the control on which it went down: when that has gone the focus is on
 * the next row, or on the button of a question.
 */
export function ignoreStrayPresses() {
  let last: Press | null = null
  let pressesInARun = 0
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
      const pressed = controlOf(target)
      const isSecond = event.detail > 1 || (event.detail > 0 && isTouch && isDoubleTap(last, event))
      pressesInARun = isSecond ? pressesInARun + 1 : 1
      const isAnother = isSecond && last !== null && pressed !== last.pressed && hasGone(last)
      const goesOn = pressesInARun > 2 && last !== null && isAlike(pressed, last.pressed)
      if (event.detail > 0) last = { pressed, event }
      if (!isSecond) began = Date.now()
      noteClick(isSecond, began)
      isStray = (isAnother && !goesOn) || (isSecond && pressed.matches('form [type=submit]'))
      if (isStray || target.closest(CLOSING)) takeAway(event)
    },
    { capture: true },
  )
  window.addEventListener('dblclick', (event) => isStray && takeAway(event), { capture: true })

  let heldOn: EventTarget | null = null
  window.addEventListener(
    'keydown',
    (event) => {
      if (event.key !== 'Enter' && event.key !== ' ') return
      if (!event.repeat) heldOn = event.target
      else if (event.target !== heldOn) takeAway(event)
    },
    { capture: true },
  )
}

const isDoubleTap = (first: Press | null, { timeStamp, clientX, clientY }: MouseEvent) =>
  first !== null &&
  timeStamp - first.event.timeStamp < DOUBLE_TAP.ms &&
  Math.hypot(clientX - first.event.clientX, clientY - first.event.clientY) < DOUBLE_TAP.px

/** Whether something else stands now where this was pressed. */
function hasGone({ pressed, event }: Press) {
  if (!pressed.isConnected) return true
  const there = document.elementFromPoint(event.clientX, event.clientY)
  return there === null || controlOf(there) !== pressed
}

/** Whether both are the same button of two rows. */
const isAlike = (one: Element, other: Element) =>
  one.tagName === other.tagName && one.getAttribute('class') === other.getAttribute('class')

/** A click on a label is followed by one on its field. */
function controlOf(target: Element) {
  const control = target.closest(CONTROL)
  return control?.closest('label')?.control ?? control ?? target
}

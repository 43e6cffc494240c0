import {
  type ComponentProps,
  type KeyboardEvent,
  type PointerEvent,
  type RefObject,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { useLatest } from '@/hooks/useLatest'
import { followPointer } from './followPointer'
import { movedNextTo, slotDropAt } from './slotDrop'
import { holdsStill, SLOT_MOTION, slotBoxes, useSlotMotion } from './slotMotion'

interface CardReorderOptions {
  /** The grid. Each child says `data-slot` with its id, `data-carried` while it is carried, and holds one element. */
  board: RefObject<HTMLElement | null>
  /** The ids as they are stored. */
  order: string[]
  /** What else moves cards: their sizes, as a text. */
  arrangement?: string
  titleOf: (id: string) => string
  /** A card was put in another place. */
  onDrop: (order: string[]) => void
}

interface Carried {
  id: string
  /** The order that a drop would leave. */
  order: string[]
}

const STEPS: Record<string, -1 | 1> = { ArrowLeft: -1, ArrowUp: -1, ArrowRight: 1, ArrowDown: 1 }

const idOf = ({ currentTarget }: { currentTarget: EventTarget }) =>
  (currentTarget as HTMLElement).closest<HTMLElement>('[data-slot]')?.dataset.slot ?? ''

/**
 * Puts the cards of a board in order by their handle: with a mouse, a finger, or the keys (Space picks a card up and
 * drops it, the arrows move it, Escape puts it back).
 */
export function useCardReorder({ board, order, arrangement = '', titleOf, onDrop }: CardReorderOptions) {
  const [carried, setCarried] = useState<Carried | null>(null)
  const [announcement, setAnnouncement] = useState('')
  /** Where the carried card is to be seen; nothing while the keys move it. */
  const place = useRef<{ left: number; top: number } | null>(null)
  const latest = useLatest({ carried, order, titleOf, onDrop })
  const shown = carried?.order ?? order
  useSlotMotion(board, shown.join() + arrangement)

  const contentOf = (id: string) =>
    board.current?.querySelector<HTMLElement>(`:scope > [data-slot="${CSS.escape(id)}"] > *`)

  /** The slot of a carried card jumps from place to place, its content stays under the pointer. */
  function followPlace() {
    const id = latest.current.carried?.id
    const content = id && contentOf(id)
    const slot = board.current && slotBoxes(board.current).find((box) => box.id === id)
    if (!content || !slot || !place.current) return
    content.style.translate = `${place.current.left - slot.left}px ${place.current.top - slot.top}px`
  }
  useLayoutEffect(followPlace)

  const carry = (next: Carried | null) => {
    latest.current.carried = next
    setCarried(next)
  }

  function end(isDropped: boolean) {
    const { carried: last, order: stored } = latest.current
    if (!last) return
    const content = contentOf(last.id)
    if (content && place.current) {
      const from = content.style.translate
      Object.assign(content.style, { translate: '', width: '', height: '' })
      if (!holdsStill()) content.animate?.([{ translate: from }, { translate: 'none' }], SLOT_MOTION)
    }
    place.current = null
    carry(null)
    const isMoved = last.order.join() !== stored.join()
    const title = latest.current.titleOf(last.id)
    setAnnouncement(isDropped ? `${title} was dropped.` : `${title} is back in its place.`)
    if (isDropped && isMoved) latest.current.onDrop(last.order)
  }

  function pickUpByPointer(event: PointerEvent) {
    const element = board.current
    const id = idOf(event)
    const content = contentOf(id)
    if (event.button !== 0 || latest.current.carried || !element || !content) return
    const pressed = event.nativeEvent
    const boardWidth = element.getBoundingClientRect().width
    let start: DOMRect
    followPointer(pressed, element, {
      onStart: () => {
        start = content.getBoundingClientRect()
        // The card keeps its size while its slot passes through rows of other heights.
        Object.assign(content.style, { width: `${start.width}px`, height: `${start.height}px` })
        place.current = { left: start.left, top: start.top }
        carry({ id, order: latest.current.order })
      },
      onMove: (x, y) => {
        const { carried: current } = latest.current
        if (!current) return
        place.current = { left: start.left + x - pressed.clientX, top: start.top + y - pressed.clientY }
        followPlace()
        const target = slotDropAt(slotBoxes(element), x, y, boardWidth)
        if (!target || target.id === id) return
        const next = movedNextTo(current.order, id, target.id, target.side)
        if (next !== current.order) carry({ id, order: next })
      },
      onEnd: end,
    })
  }

  function moveByKeys(event: KeyboardEvent) {
    const id = idOf(event)
    const { carried: current, order: stored } = latest.current
    const title = latest.current.titleOf(id)
    const isSwitch = event.key === ' ' || event.key === 'Enter'
    const step = STEPS[event.key]
    if (!current && isSwitch) {
      carry({ id, order: stored })
      setAnnouncement(`${title} is picked up. Move it with the arrow keys, drop it with Space, or press Escape.`)
    } else if (current && !place.current && isSwitch) end(true)
    else if (current && !place.current && event.key === 'Escape') end(false)
    else if (current && !place.current && step) {
      const at = current.order.indexOf(id)
      const neighbour = current.order[at + step]
      if (neighbour) {
        carry({ id, order: movedNextTo(current.order, id, neighbour, step > 0 ? 'after' : 'before') })
        setAnnouncement(`${title} is now ${at + step + 1} of ${current.order.length}.`)
        requestAnimationFrame(() => contentOf(id)?.scrollIntoView({ block: 'nearest' }))
      }
    } else return
    event.preventDefault()
    event.stopPropagation()
  }

  // They read only what stays or is the latest, so the first ones serve for good, and no card renders for them.
  const [handleProps] = useState<ComponentProps<'button'>>({
    title: 'Drag to reorder',
    onPointerDown: pickUpByPointer,
    onKeyDown: moveByKeys,
    // Whoever goes elsewhere is done with moving.
    onBlur: () => !place.current && end(true),
  })

  return {
    /** The ids in the order to show. */
    shown,
    carriedId: carried?.id,
    /** For a status that screen readers hear. */
    announcement,
    /** For the handle of every card. */
    handleProps,
  }
}

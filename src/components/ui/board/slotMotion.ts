import { type RefObject, useLayoutEffect, useRef } from 'react'
import type { SlotBox } from './slotDrop'

export const SLOT_MOTION = { duration: 220, easing: 'cubic-bezier(0.2, 0, 0, 1)' }

export const holdsStill = () => Boolean(window.matchMedia?.('(prefers-reduced-motion: reduce)').matches)

const slotsIn = (board: HTMLElement) => [...board.querySelectorAll<HTMLElement>(':scope > [data-slot]')]

/** Where the slots belong, whatever motion they are in. */
export function slotBoxes<Id extends string = string>(board: HTMLElement): SlotBox<Id>[] {
  const { left, top } = board.getBoundingClientRect()
  return slotsIn(board).map((slot) => ({
    id: slot.dataset.slot as Id,
    left: left + slot.offsetLeft,
    top: top + slot.offsetTop,
    width: slot.offsetWidth,
    height: slot.offsetHeight,
  }))
}

/**
 * Lets the slots glide to their new place when `arrangement`, a text of their order and sizes, changes. Those marked
 * `data-carried` follow the pointer and don't glide.
 */
export function useSlotMotion(board: RefObject<HTMLElement | null>, arrangement: string) {
  const places = useRef(new Map<string, { left: number; top: number }>())

  // biome-ignore lint/correctness/useExhaustiveDependencies: places are compared from one arrangement to the next
  useLayoutEffect(() => {
    if (!board.current) return
    const isStill = holdsStill()
    const before = places.current
    places.current = new Map()
    for (const slot of slotsIn(board.current)) {
      const place = { left: slot.offsetLeft, top: slot.offsetTop }
      places.current.set(slot.dataset.slot!, place)
      const old = before.get(slot.dataset.slot!)
      if (!old || isStill || slot.dataset.carried || (old.left === place.left && old.top === place.top)) continue
      const from = `translate(${old.left - place.left}px, ${old.top - place.top}px)`
      // Added to motion still under way, so that a quick second move begins where the slot is seen.
      slot.animate?.([{ transform: from }, { transform: 'none' }], { ...SLOT_MOTION, composite: 'add' })
    }
  }, [board, arrangement])
}

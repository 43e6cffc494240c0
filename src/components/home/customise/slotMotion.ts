import { type RefObject, useLayoutEffect, useRef } from 'react'
import type { DashboardLayout, WidgetType } from '@/lib/home/layout'
import type { WidgetBox } from '@/lib/home/widgetDrop'

const MOTION = { duration: 220, easing: 'cubic-bezier(0.2, 0, 0, 1)' }

const slotsIn = (grid: HTMLElement) => [...grid.querySelectorAll<HTMLElement>(':scope > [data-slot]')]

/** Where the slots belong, whatever motion they are in. */
export function slotBoxes(grid: HTMLElement): WidgetBox[] {
  const { left, top } = grid.getBoundingClientRect()
  return slotsIn(grid).map((slot) => ({
    type: slot.dataset.slot as WidgetType,
    left: left + slot.offsetLeft,
    top: top + slot.offsetTop,
    width: slot.offsetWidth,
    height: slot.offsetHeight,
  }))
}

/** Lets the slots glide to their new place when the order or a size changes. */
export function useSlotMotion(grid: RefObject<HTMLElement | null>, layout: DashboardLayout) {
  const places = useRef(new Map<string, { left: number; top: number }>())
  const order = layout.map(({ type, size }) => type + size).join()

  // biome-ignore lint/correctness/useExhaustiveDependencies: places are compared from one order to the next
  useLayoutEffect(() => {
    if (!grid.current) return
    const isStill = window.matchMedia?.('(prefers-reduced-motion: reduce)').matches
    const before = places.current
    places.current = new Map()
    for (const slot of slotsIn(grid.current)) {
      const place = { left: slot.offsetLeft, top: slot.offsetTop }
      places.current.set(slot.dataset.slot!, place)
      const old = before.get(slot.dataset.slot!)
      if (!old || isStill || (old.left === place.left && old.top === place.top)) continue
      const from = `translate(${old.left - place.left}px, ${old.top - place.top}px)`
      // Added to motion still under way, so that a quick second move begins where the slot is seen.
      slot.animate?.([{ transform: from }, { transform: 'none' }], { ...MOTION, composite: 'add' })
    }
  }, [grid, order])
}

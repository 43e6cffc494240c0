/*
 * Lets a press on a drag handle carry a widget to another slot. A pointerdown listener on the grid
 * finds the slot and its stored entry, then followPointer reports the start, the moves and the
 * end. Each new order goes out through onDrag as a preview and comes back in the drag prop, where
 * the next move builds on it. The stored layout changes only through onDrop at the end, while a
 * copy rendered into document.body follows the pointer.
 */
import { type ReactNode, type RefObject, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { followPointer } from '@/components/ui/board/followPointer'
import { slotDropAt } from '@/components/ui/board/slotDrop'
import { slotBoxes, useSlotMotion } from '@/components/ui/board/slotMotion'
import { useLatest } from '@/hooks/useLatest'
import {
  type DashboardLayout,
  type DashboardLayoutEntry,
  moveWidgetNextTo,
  sameLayout,
  type WidgetType,
} from '@/lib/home/layout'
import type { WidgetDrag } from '../DashboardWidgetGrid'
import type { WidgetChrome } from '../widgets/widget'
import { DashboardWidgetControls } from './DashboardWidgetControls'

interface WidgetDraggingProps {
  grid: RefObject<HTMLElement | null>
  /** As it is stored; the order under way is in `drag`. */
  layout: DashboardLayout
  drag: WidgetDrag | null
  onDrag: (drag: WidgetDrag | null) => void
  onDrop: (layout: DashboardLayout) => void
  copyOf: (entry: DashboardLayoutEntry, chrome: WidgetChrome) => ReactNode
}

const nothing = () => {}

/**
 * Reduces a layout to text, so that two arrays with the same order and sizes count as one
 * arrangement for useSlotMotion.
 */
const arrangementOf = (layout: DashboardLayout) => layout.map(({ type, size }) => type + size).join()

/**
 * Lets widgets be picked up by their handle and carried to another place. It stands beside the grid and watches it,
 * so that the widgets stay as they are when customise mode begins.
 */
export function WidgetDragging({ grid, layout, drag, onDrag, onDrop, copyOf }: WidgetDraggingProps) {
  // The listener outlives many renders, so it reads the props through this ref; captured directly,
  // they would stay those of the render that bound it.
  const latest = useLatest({ layout, drag, onDrag, onDrop })
  const copy = useRef<HTMLDivElement>(null)
  // The slot's box on screen at pick-up. It stays fixed for the whole drag, because the slot
  // itself moves with the preview.
  const [place, setPlace] = useState<DOMRect | null>(null)
  useSlotMotion(grid, arrangementOf(drag?.preview ?? layout))

  useEffect(() => {
    const element = grid.current
    if (!element) return
    // Holds the way to end the gesture under way; it starts as a no-op so the cleanup can call it
    // before anything was picked up.
    let stop = nothing

    const pickUp = (event: PointerEvent) => {
      const slot = (event.target as Element).closest('[data-drag-handle]')?.closest<HTMLElement>('[data-slot]')
      const picked = latest.current.layout.find((entry) => entry.type === slot?.dataset.slot)
      // Leaves out presses beside a handle, other mouse buttons, and a second pointer while a drag
      // is on.
      if (!slot || !picked || event.button !== 0 || latest.current.drag) return
      const gridWidth = element.getBoundingClientRect().width

      stop = followPointer(event, element, {
        onStart: () => {
          setPlace(slot.getBoundingClientRect())
          latest.current.onDrag({ type: picked.type, preview: latest.current.layout })
        },
        onMove: (x, y) => {
          // Written straight to the element, so following the pointer needs no render. Pressed at
          // (100, 40) and now at (130, 60), the copy is shifted by 30px 20px.
          if (copy.current) copy.current.style.translate = `${x - event.clientX}px ${y - event.clientY}px`
          const current = latest.current.drag
          const target = slotDropAt(slotBoxes<WidgetType>(element), x, y, gridWidth)
          // Between slots or over the widget's own slot, the last preview stands.
          if (!current || !target || target.id === picked.type) return
          const preview = moveWidgetNextTo(current.preview, picked.type, target.id, target.side)
          if (preview !== current.preview) latest.current.onDrag({ ...current, preview })
        },
        onEnd: (isDropped) => {
          // Both are read before the drag is cleared. A cancelled gesture, or one that ends in the
          // stored order, skips onDrop but still clears the drag.
          const { drag: last, layout: stored } = latest.current
          if (isDropped && last && !sameLayout(last.preview, stored)) latest.current.onDrop(last.preview)
          latest.current.onDrag(null)
        },
      })
    }

    element.addEventListener('pointerdown', pickUp)
    return () => {
      element.removeEventListener('pointerdown', pickUp)
      stop()
    }
  }, [grid, latest])

  const carried = drag && layout.find((entry) => entry.type === drag.type)
  if (!carried || !place) return null
  const { left, top, width, height } = place
  // The copy is inert, so its controls are there for their looks and need no working callbacks.
  const controls = { index: 0, count: 1, size: carried.size, onMove: nothing, onSize: nothing, onRemove: nothing }
  return createPortal(
    <div ref={copy} inert className="pointer-events-none fixed z-40" style={{ left, top, width, height }}>
      {copyOf(carried, {
        editing: true,
        dragHandleProps: { 'data-carried': true },
        className: 'shadow-float ring-2 ring-primary/60',
        editControls: <DashboardWidgetControls {...controls} />,
      })}
    </div>,
    document.body,
  )
}

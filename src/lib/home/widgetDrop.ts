import type { WidgetType } from './layout'

/** Where a widget stands on the screen. */
export interface WidgetBox {
  type: WidgetType
  left: number
  top: number
  width: number
  height: number
}

interface WidgetDrop {
  type: WidgetType
  side: 'before' | 'after'
}

/**
 * The widget that a pointer is over, and on which side of it a drop lands. Widgets that fill a row are passed from
 * above to below, others from left to right.
 */
export function widgetDropAt(boxes: WidgetBox[], x: number, y: number, gridWidth: number): WidgetDrop | null {
  const target = boxes.find(
    ({ left, top, width, height }) => x >= left && x <= left + width && y >= top && y <= top + height,
  )
  if (!target) return null
  // A row that is filled may be off by fractions of a pixel.
  const fillsRow = target.width >= gridWidth - 2
  const isPast = fillsRow ? y > target.top + target.height / 2 : x > target.left + target.width / 2
  return { type: target.type, side: isPast ? 'after' : 'before' }
}

interface Size {
  width: number
  height: number
}
type Rect = Pick<DOMRect, 'left' | 'right' | 'top' | 'bottom'>

const GAP = 6
const MARGIN = 8
/** Less than this above or below is too low for its fields: then the box goes beside the cell. */
const LOWEST = 200

/** Where a box of this size stands next to a cell, without covering it: below, above, or beside it. */
export function placeBox(cell: Rect, box: Size, window: Size): { left: number; top: number; maxHeight?: number } {
  const widestLeft = window.width - box.width - MARGIN
  const left = Math.max(MARGIN, Math.min(cell.left, widestLeft))
  const below = window.height - cell.bottom - GAP - MARGIN
  const above = cell.top - GAP - MARGIN
  const underCell = cell.bottom + GAP
  if (box.height <= below) return { left, top: underCell }
  if (box.height <= above) return { left, top: cell.top - GAP - box.height }
  if (Math.max(below, above) >= LOWEST) {
    return below >= above
      ? { left, top: underCell, maxHeight: below }
      : { left, top: cell.top - GAP - above, maxHeight: above }
  }
  const fitsRight = cell.right + MARGIN + box.width <= window.width - MARGIN
  return {
    left: fitsRight ? cell.right + MARGIN : Math.max(MARGIN, cell.left - MARGIN - box.width),
    top: Math.max(MARGIN, Math.min(cell.top - MARGIN, window.height - box.height - MARGIN)),
  }
}

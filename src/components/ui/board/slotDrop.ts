/** Where a card of a board stands on the screen. */
export interface SlotBox<Id extends string = string> {
  id: Id
  left: number
  top: number
  width: number
  height: number
}

interface SlotDrop<Id extends string> {
  id: Id
  side: 'before' | 'after'
}

/**
 * The card that a pointer is over, and on which side of it a drop lands. Cards that fill a row are passed from above
 * to below, others from left to right.
 */
export function slotDropAt<Id extends string>(
  boxes: SlotBox<Id>[],
  x: number,
  y: number,
  boardWidth: number,
): SlotDrop<Id> | null {
  const target = boxes.find(
    ({ left, top, width, height }) => x >= left && x <= left + width && y >= top && y <= top + height,
  )
  if (!target) return null
  // A row that is filled may be off by fractions of a pixel.
  const fillsRow = target.width >= boardWidth - 2
  const isPast = fillsRow ? y > target.top + target.height / 2 : x > target.left + target.width / 2
  return { id: target.id, side: isPast ? 'after' : 'before' }
}

/** Takes an id out and puts it next to another one. The same list when it stands there already. */
export function movedNextTo<Id>(order: Id[], moved: Id, target: Id, side: 'before' | 'after'): Id[] {
  const others = order.filter((id) => id !== moved)
  const at = others.indexOf(target)
  if (at < 0 || others.length === order.length) return order
  const next = others.toSpliced(side === 'after' ? at + 1 : at, 0, moved)
  return next.every((id, index) => id === order[index]) ? order : next
}

/*
 * Checks where a drop lands and what it does to the order, on plain boxes and lists, so no DOM is
 * needed.
 */
import { expect, it } from 'vitest'
import { movedNextTo, slotDropAt } from './slotDrop'

it('drops above or below a card that fills its row, and left or right of others', () => {
  const box = (id: string, left: number, top: number, width: number) => ({ id, left, top, width, height: 100 })
  const boxes = [box('who', 0, 0, 899), box('day', 0, 112, 600), box('leads', 612, 112, 288)]
  const drop = (x: number, y: number) => {
    const target = slotDropAt(boxes, x, y, 900)
    return target && `${target.side} ${target.id}`
  }
  // 899 of 900 still fills the row, so the height decides: 50 is the middle, 51 is past it.
  expect(drop(890, 50)).toBe('before who')
  expect(drop(10, 51)).toBe('after who')
  expect(drop(300, 210)).toBe('before day')
  expect(drop(600, 112)).toBe('after day')
  // Between day, ending at 600, and leads, starting at 612, there is no card.
  expect(drop(606, 150)).toBeNull()
})

it('puts a card next to another, and keeps the order where that changes nothing', () => {
  const order = ['a', 'b', 'c']
  expect(movedNextTo(order, 'c', 'a', 'before')).toEqual(['c', 'a', 'b'])
  expect(movedNextTo(order, 'a', 'b', 'after')).toEqual(['b', 'a', 'c'])
  for (const [moved, target] of [
    ['a', 'b'],
    ['a', 'x'],
    ['x', 'a'],
  ] as const) {
    // toBe asks for the same array, by which useCardReorder sees that nothing moved.
    expect(movedNextTo<string>(order, moved, target, 'before')).toBe(order)
  }
})

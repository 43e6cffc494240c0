/*
 * Checks which index a dragged card gets among cards of unequal height, from its first index and
 * its movement in pixels.
 */
import { expect, test } from 'vitest'
import { placeOfCard } from './useCardReorder'

// Three cards of 100, 300 and 100 px, 10 px apart.
const boxes = [
  { top: 0, height: 100 },
  { top: 110, height: 300 },
  { top: 420, height: 100 },
]

// The middles lie at 50, 260 and 470. The first card's lower edge at 100 + 150 = 250 has not
// passed 260; at 270 it has.
test.each<[string, number, number, number]>([
  ['not past the middle of the next', 0, 150, 0],
  ['past the middle of the next', 0, 170, 1],
  ['past all', 0, 900, 2],
  ['up, not past the middle', 2, -150, 2],
  ['up past the middle', 2, -170, 1],
  ['above all', 2, -900, 0],
  ['the first one upwards', 0, -50, 0],
  ['the middle one down', 1, 70, 2],
  ['the middle one up', 1, -70, 0],
  ['nowhere', 1, 0, 1],
])('a card dragged %s', (_name, from, moved, expected) => {
  expect(placeOfCard(boxes, from, moved)).toBe(expected)
})

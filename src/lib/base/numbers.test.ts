/*
 * Pins how halves are rounded.
 */
import { expect, test } from 'vitest'
import { roundTo } from './numbers'

test('halves are rounded up, also where the binary number is a hair below', () => {
  expect(roundTo((68.8 + 68.1) / 2, 1)).toBe(68.5)
  expect(roundTo(1.005, 2)).toBe(1.01)
  // Up means towards positive infinity: -1.25 becomes -12.5, which rounds to -12.
  expect([roundTo(-1.25, 1), roundTo(1.25, 1)]).toEqual([-1.2, 1.3])
  expect(roundTo(1234.4499, 1)).toBe(1234.4)
})

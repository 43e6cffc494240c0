/*
 * Pins the stored moment of a log to fixed instants, so that no result depends on the clock of the
 * machine, and checks how typed numbers are read.
 */
import { expect, it } from 'vitest'
import { parseIntegerInput, parseNumberInput } from '@/lib/base/numbers'
import { logTimestampForDay } from './logTime'

// At 23:30 UTC it is already 01:30 on 5 March in Athens, so that day is today. Noon in Auckland,
// thirteen hours ahead, falls on the previous UTC date.
it.each([
  ['today is stamped now', '2025-03-05', 'Europe/Athens', '2025-03-04T23:30:00.000Z', '2025-03-04T23:30:00.000Z'],
  ['yesterday at its noon', '2025-03-04', 'Europe/Athens', '2025-03-05T08:00:00.000Z', '2025-03-04T10:00:00.000Z'],
  ['in summer time too', '2025-07-04', 'Europe/Athens', '2025-07-05T08:00:00.000Z', '2025-07-04T09:00:00.000Z'],
  ['on the day clocks change', '2025-03-30', 'Europe/Athens', '2025-04-05T08:00:00.000Z', '2025-03-30T09:00:00.000Z'],
  ['far east of Greenwich', '2025-03-04', 'Pacific/Auckland', '2025-03-09T08:00:00.000Z', '2025-03-03T23:00:00.000Z'],
  [
    'an unknown zone counts as UTC',
    '2025-03-04',
    'Nowhere/Land',
    '2025-03-05T08:00:00.000Z',
    '2025-03-04T12:00:00.000Z',
  ],
])('stamps a log of a chosen day: %s', (_case, day, zone, now, expected) => {
  expect(logTimestampForDay(day, zone, new Date(now))).toBe(expected)
})

it('reads typed numbers with a comma or a point', () => {
  expect([' 2,5 ', 'abc', '', '1e999'].map(parseNumberInput)).toEqual([2.5, null, null, null])
  expect(parseIntegerInput('7.5')).toBe(8)
})

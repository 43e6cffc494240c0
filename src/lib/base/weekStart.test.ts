/*
 * Checks which weekday a week starts on, and when that falls back to Monday.
 */
import { expect, it } from 'vitest'
import { weekStartIndex } from './weekStart'

// "Someday" is no key of the weekday table, so it gives 1 like a missing day.
it.each([
  ['checkin_to_checkin', 'Thursday', 4],
  ['checkin_to_checkin', 'sunday', 0],
  ['checkin_to_checkin', 'Someday', 1],
  ['checkin_to_checkin', null, 1],
  ['monday_sunday', 'Thursday', 1],
  [undefined, 'Thursday', 1],
])('weeks shown as %s with the check-in on %s start on day %i', (mode, day, expected) => {
  expect(weekStartIndex(mode, day)).toBe(expected)
})

/*
 * Reads stored schedules and labels them in one go: day 9 is clamped to 6, Saturday, and 20 times
 * a week to 14.
 */
import { expect, test } from 'vitest'
import { cardioSchedulingLabel, readCardioScheduling } from './cardioScheduling'

// A day mode without a number falls back to the default when the day column is empty too.
test.each([
  [{ mode: 'day', dayOfWeek: 9 }, null, 'Saturday'],
  [{ mode: 'frequency', timesPerWeek: 20 }, null, '14x per week'],
  [undefined, 2, 'Tuesday'],
  [{ mode: 'day' }, null, '3x per week'],
])('a schedule stored as %o on day %s reads "%s"', (scheduling, day_of_week, label) => {
  expect(cardioSchedulingLabel(readCardioScheduling({ content_json: { scheduling }, day_of_week }))).toBe(label)
})

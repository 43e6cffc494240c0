/*
 * Checks that check-in dates are counted in fixed steps from the first matching weekday, wherever
 * the range asked for begins.
 */
import { expect, test } from 'vitest'
import { checkInDates } from './checkIns'

// 1 June 2026 is a Monday.
test.each([
  ['Monday', 'weekly', '2026-06-01', ['2026-06-01', '2026-06-08', '2026-06-15', '2026-06-22']],
  ['sunday ', 'weekly', '2026-06-01', ['2026-06-07', '2026-06-14', '2026-06-21']],
  ['Monday', 'biweekly', '2026-05-19', ['2026-06-08', '2026-06-22']],
  ['Wednesday', 'monthly', '2026-03-01', ['2026-06-24']],
  ['Monday', 'weekly', '2026-06-16', ['2026-06-22']],
  [null, 'weekly', '2026-06-01', []],
] as const)('%s, %s, from %s on', (check_in_day, check_in_frequency, starts_on, expected) => {
  const rhythm = { check_in_day, check_in_frequency, starts_on }
  // Monthly means 28 days: from Wednesday 4 March, 89 days to 1 June round up to 4 steps, which
  // gives 24 June.
  expect(checkInDates(rhythm, '2026-06-01', '2026-06-25')).toEqual(expected)
})

test('the rhythm is the same from wherever one looks', () => {
  const rhythm = { check_in_day: 'Friday', check_in_frequency: 'biweekly', starts_on: '2025-12-30' } as const
  const all = checkInDates(rhythm, '2026-01-01', '2026-12-31')
  // A range of one due day must give that day, as its distance is a whole number of steps.
  for (const from of all) expect(checkInDates(rhythm, from, from)).toEqual([from])
  expect(all).toHaveLength(26)
})

/*
 * Checks day arithmetic on calendar days held as local midnights, with shifting and counting
 * tested as inverses of each other.
 */
import { describe, expect, it } from 'vitest'
import { daysBetween, fromIsoDate, shiftIsoDate, subtractWeeks, toIsoDate } from './dates'

describe('calendar days', () => {
  it('reads and writes a day as local time', () => {
    expect(fromIsoDate('2026-03-01').getHours()).toBe(0)
    for (const day of ['2026-01-01', '2026-03-29', '2024-02-29', '2026-12-31'])
      expect(toIsoDate(fromIsoDate(day))).toBe(day)
  })

  // Where clocks change on 29 March 2026, the first two midnights lie 47 hours apart: 47 / 24 is
  // 1.96, and rounding makes it 2. In October 49 hours give 2.04, again 2.
  it('counts days across months, leap days and clock changes', () => {
    const cases: [string, number, string][] = [
      ['2026-03-28', 2, '2026-03-30'],
      ['2026-10-24', 2, '2026-10-26'],
      ['2024-02-28', 2, '2024-03-01'],
      ['2026-01-01', -1, '2025-12-31'],
    ]
    for (const [from, days, to] of cases) {
      expect(shiftIsoDate(from, days)).toBe(to)
      expect(daysBetween(from, to)).toBe(days)
    }
  })

  it('goes back whole weeks', () => {
    const day = new Date(2026, 5, 20)
    expect(subtractWeeks(day, 0)).toEqual(day)
    expect(subtractWeeks(day, 2)).toEqual(new Date(2026, 5, 6))
  })
})

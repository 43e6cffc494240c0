/*
 * Checks the padding around the thirty-day grid and the rule that an empty today doesn't end a
 * streak.
 */
import { expect, test } from 'vitest'
import { shiftIsoDate } from '@/lib/base/dates'
import type { DayOutcome } from '@/lib/nutrition/macroStatus'
import { hitStreak, thirtyDayGrid } from './thirtyDays'

test('each column of the month is one weekday', () => {
  // A Thursday, in weeks from Monday and in weeks from Friday.
  expect(thirtyDayGrid('2026-03-05', 1)).toMatchObject({ leading: 2, trailing: 3 })
  expect(thirtyDayGrid('2026-03-05', 5)).toMatchObject({ leading: 5, trailing: 0 })
  expect(thirtyDayGrid('2026-03-05', 1).dates).toHaveLength(30)
})

// The first two rows differ only in whether the empty last day is today. Only one such day is
// forgiven, so two in a row give 0.
test.each<[streak: number, ofDays: DayOutcome[], endsToday: boolean]>([
  [3, ['miss', 'hit', 'hit', 'hit', 'nodata'], true],
  [0, ['miss', 'hit', 'hit', 'hit', 'nodata'], false],
  [0, ['hit', 'hit', 'nodata', 'nodata'], true],
  [1, ['hit', 'nodata', 'hit'], true],
  [0, ['hit', 'partial'], true],
  [2, ['hit', 'hit'], false],
])('a streak of %i: %j', (streak, outcomes, endsToday) => {
  const today = '2026-03-05'
  const end = endsToday ? today : '2026-03-01'
  // Counts back from the end, so that the last outcome falls on it.
  const days = outcomes.map((outcome, at) => ({ date: shiftIsoDate(end, at - outcomes.length + 1), outcome }))
  expect(hitStreak(days, today)).toBe(streak)
})

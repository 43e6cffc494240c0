/*
 * Checks the week arithmetic and wording, the splitting and merging of target ranges, and the
 * choice of exercises that need attention. Most cases sit on a border: the last day that fits one
 * piece, a day held by two pieces, a Sunday, or a list cut short.
 */
import { expect, it } from 'vitest'
import type { ClientTargets } from './statistics'
import { splitPrsAndAttention } from './summary'
import { mergeTargetChunks, rangeChunks } from './targets'
import { formatDateRange, logWeekKey, weekFillState, weekStartKey, weeksAgoLabel } from './weeks'

it('asks for long ranges of targets in pieces of 156 weeks', () => {
  // Both days count: they are 1091 days apart, which makes 1092 days or 156 weeks. One day more
  // starts a second piece.
  const exactly = { from: '2022-01-01', to: '2024-12-27' }
  expect(rangeChunks(exactly)).toEqual([exactly])
  expect(rangeChunks({ from: '2022-01-01', to: '2024-12-28' })).toEqual([
    exactly,
    { from: '2024-12-28', to: '2024-12-28' },
  ])
})

it('merges the pieces by day and week, the first one winning', () => {
  // The tolerance is also written into each day's steps, so the result shows which piece a day
  // came from.
  const reply = (days: string[], tolerance: number): ClientTargets => ({
    days: days.map((date) => ({ date, steps: { min: tolerance, max: null } })),
    weeks: days.map((week_start) => ({ week_start, week_end: week_start, changes: [] })),
    default_tolerance_pct: tolerance,
  })
  // The first piece is out of order on purpose: the merged days must come back sorted.
  const merged = mergeTargetChunks([reply(['2025-01-02', '2025-01-01'], 5), reply(['2025-01-02', '2025-01-03'], 9)])
  expect(merged.days.map((day) => [day.date, day.steps?.min])).toEqual([
    ['2025-01-01', 5],
    ['2025-01-02', 5],
    ['2025-01-03', 9],
  ])
  expect(merged.weeks).toHaveLength(3)
  expect(merged.default_tolerance_pct).toBe(5)
})

it('finds the week of a day by the client’s first weekday', () => {
  // 9 March 2025 is a Sunday: the last day of a week from Monday, the first of a week from Sunday.
  expect(weekStartKey('2025-03-09', 1)).toBe('2025-03-03')
  expect(weekStartKey('2025-03-09', 0)).toBe('2025-03-09')
  expect(logWeekKey({ logDate: null, completedAt: '2025-03-10T23:59:00.000Z' }, 1)).toBe('2025-03-10')
})

// Nothing planned means "empty" even after three workouts, and more than planned is still "full".
it.each([
  [3, 0, 'empty'],
  [3, null, 'empty'],
  [0, 3, 'none'],
  [1, 3, 'partial'],
  [4, 3, 'full'],
] as const)('fills a week with %s of %s workouts as "%s"', (done, planned, expected) => {
  expect(weekFillState(done, planned)).toBe(expected)
})

it('words weeks and ranges', () => {
  expect([weeksAgoLabel(0, 3), weeksAgoLabel(0), weeksAgoLabel(1), weeksAgoLabel(2)]).toEqual([
    'this week · 3 of 7 days',
    'this week',
    '1 week ago',
    '2 weeks ago',
  ])
  expect(formatDateRange('2025-03-03', '2025-03-09')).toBe('3 – 9 Mar')
  expect(formatDateRange('2025-02-28', '2025-03-06')).toBe('28 Feb – 6 Mar')
})

it('asks for no attention where an exercise set a record, shown or not', () => {
  const rows = (ids: string[]) => ids.map((exerciseId) => ({ exerciseId }))
  // With a count of 1, b is cut from the records shown but still kept out of attention, so c takes
  // the only place.
  expect(splitPrsAndAttention(rows(['a', 'b']), rows(['b', 'c', 'd']), 1)).toEqual({
    prs: rows(['a']),
    attention: rows(['c']),
  })
})

/*
 * Pins down how the console writes dates, ages and changes, including what appears when there is
 * no value.
 */
import { expect, test } from 'vitest'
import { formatAgo, formatDate, formatDateTime, percentChange } from './format'

test('dates, moments and nothing at all', () => {
  expect(formatDate('2024-03-05')).toBe('5 Mar 2024')
  // Built from local parts, where month 2 is March, so the result holds in any time zone.
  expect(formatDateTime(new Date(2024, 2, 5, 14, 7))).toBe('5 Mar 2024 14:07')
  expect([formatDate(''), formatDate('soon'), formatDate(null)]).toEqual(['-', '-', '-'])
})

test('how long ago, in the nearest whole unit', () => {
  const now = new Date('2026-07-10T12:00:00Z')
  const secondsAgo = (seconds: number) => formatAgo(new Date(now.getTime() - seconds * 1000), now)
  // 90 seconds round up to 2 minutes, and 360 days make twelve 30-day months, written as a year.
  expect([90, 45 * 60, 23 * 3600, 29 * 86_400, 360 * 86_400].map(secondsAgo)).toEqual([
    '2 minutes ago',
    '45 minutes ago',
    '23 hours ago',
    '29 days ago',
    '1 year ago',
  ])
  expect(formatAgo(null)).toBe('never')
})

test('a change needs an amount to compare with', () => {
  expect([percentChange(120, 100), percentChange(5, 0), percentChange(5, null)]).toEqual([20, null, null])
})

/*
 * Checks the words a coach reads about the day: reminders to clients, ages and durations, and the
 * performance figures. One set of figures serves as the base, and later tests replace only the
 * parts they are about. The expected texts fix the rounding and what stands in for a missing
 * number.
 */
import { describe, expect, test } from 'vitest'
import type { CoachFigures } from './performance'
import { buildPerformanceKpis, busiestDay, formatDurationHours, formatWorkHours } from './performanceKpis'
import { fillReminderTemplate, formatHoursAgo, hoursSince, REMINDER_TEMPLATE } from './reminders'

describe('reminders', () => {
  // The due date stays the same, a Monday, so only the name and the template vary.
  const fill = (client_name: string, text = REMINDER_TEMPLATE) =>
    fillReminderTemplate(text, { client_name, due_date: '2026-06-08' })

  test('greet by the first word of a name and name the day', () => {
    const rest = ', your check-in was due on Monday 8 June. Could you send it today? Thanks!'
    expect(fill('Anna Maria Berg')).toBe(`Hi Anna${rest}`)
    expect(fill('  Boris ')).toBe(`Hi Boris${rest}`)
  })

  test('take names and text as they are', () => {
    // In a replacement string for String.replace, "$&" would stand for the matched text, so a name
    // holding it shows that names go in literally. Each {name} is filled, and a placeholder that
    // isn't known, such as {day}, stays as written.
    expect(fill('$& Anna', '{name} {name} {day}')).toBe('$& $& {day}')
  })
})

// The same hours read differently in each style. 3.46 is rounded to whole hours for an age but to
// one decimal for a duration, and 12.4 loses its decimal everywhere. 47.6 still reads in hours,
// while 60 hours, two and a half days, round up to 3 days. Work stays in hours, as a sum of work
// isn't a span of days.
test.each([
  [0.5, 'just now', 'under 1 h', '30 min'],
  [3.46, '3 h ago', '3.5 h', '3.5 h'],
  [12.4, '12 h ago', '12 h', '12 h'],
  [47.6, '48 h ago', '48 h', '48 h'],
  [60, '3 days ago', '3 days', '60 h'],
])('%f hours read "%s", "%s" or, as work, "%s"', (hours, ago, duration, work) => {
  expect([formatHoursAgo(hours), formatDurationHours(hours), formatWorkHours(hours)]).toEqual([ago, duration, work])
})

test('a moment that lies ahead was just now', () => {
  // Five minutes ahead give 0 and not a negative number.
  expect(hoursSince('2026-06-10T12:05:00Z', new Date('2026-06-10T12:00:00Z'))).toBe(0)
})

/**
 * The reply time has no current figure but a previous one, which shows that the comparison is left
 * out when there is nothing to compare.
 */
const kpis: CoachFigures['kpis'] = {
  review_time: { hours: 60, previous_hours: 12.4, target_hours: 24, status: 'behind' },
  reply_time: { hours: null, previous_hours: 3, status: 'none' },
  waiting: { count: 1, oldest_hours: 30, status: 'watch' },
  work_hours: { this_week_hours: 7.25, avg_week_hours: 20, avg_weeks: 3, tracking_since: null, last_week_hours: 18 },
  on_time: { percent: 80, previous_percent: 75, sent: 8, due: 10, status: 'good' },
}

test('figures of a coach in words', () => {
  // The texts are expected in the order of the keys in kpis.
  const texts = buildPerformanceKpis(kpis, true).map(({ value, sub, note }) => [value, sub, note])
  expect(texts).toEqual([
    ['3 days', 'median · target 24 h', 'Was 12 h four weeks ago'],
    ['–', 'median · messages', undefined],
    ['1 check-in', 'oldest 30 h', undefined],
    ['7.3 h', 'this week · avg 20 h a week', 'Last week 18 h'],
    ['80%', '8 sent of 10 due · 4 weeks', 'Was 75% four weeks ago'],
  ])
  // With false as second argument one of the five figures is dropped.
  expect(buildPerformanceKpis(kpis, false)).toHaveLength(4)
})

test('before work was counted there is nothing to tell', () => {
  const none = {
    this_week_hours: null,
    avg_week_hours: null,
    avg_weeks: 0,
    tracking_since: null,
    last_week_hours: null,
  }
  // Zero and null differ: 0 says that nobody waits, null that the count isn't shared with the
  // viewer.
  const waiting = { count: 0, oldest_hours: null, status: 'good' as const }
  const notShared = { ...waiting, count: null }
  // Waiting comes third and work hours fourth, also when only four figures are built.
  const [, , nobody, work] = buildPerformanceKpis({ ...kpis, waiting, work_hours: none }, false)
  expect(nobody).toMatchObject({ value: 'None', sub: 'all reviewed' })
  expect(buildPerformanceKpis({ ...kpis, waiting: notShared }, false)[2]).toMatchObject({
    value: '–',
    sub: 'check-ins not shared',
  })
  expect(work).toMatchObject({
    value: '–',
    sub: 'in the app · counting starts now',
    note: 'Web and app, while in use',
  })
})

test('the busiest day is the first with the most', () => {
  // The index becomes the last digit of the date, so a list can hold up to ten counts.
  const days = (counts: number[]) =>
    counts.map((count, index) => ({ date: `2026-06-1${index}`, day: `Day ${index}`, label: '', count }))
  expect(busiestDay(days([0, 3, 1, 3]))?.day).toBe('Day 1')
  // When each count is 0 no day is the busiest, so there is no result.
  expect(busiestDay(days([0, 0]))).toBeUndefined()
})

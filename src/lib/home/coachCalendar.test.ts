/*
 * Covers the coach's calendar: which days a month's grid holds, which activities each day lists
 * under the filters, which client names can be chosen, and which day a phone opens with. Days are
 * plain ISO strings, so they compare and sort as text.
 */
import { expect, test } from 'vitest'
import type { OrgActivity } from '@/lib/client-training/activities/records'
import { ALL_FILTER, activitiesByDay, clientNames, monthDays, openingDay } from './coachCalendar'

const activity = (client_name: string | null, scheduled_date: string, more: Partial<OrgActivity> = {}) =>
  ({
    id: `${client_name}${scheduled_date}`,
    client_name,
    scheduled_date,
    activity_type: 'photos',
    ...more,
  }) as OrgActivity

// Months count from 0 in a Date, so 6 is July. 1 July 2026 is a Wednesday and 31 July a Friday,
// which stretches the grid to 29 June and 2 August. February 2026 starts on a Sunday, so its 28
// days also need five weeks.
test('a month shows whole weeks from Monday on', () => {
  const days = monthDays(new Date(2026, 6, 15))
  expect([days[0], days.at(-1), days.length]).toEqual(['2026-06-29', '2026-08-02', 35])
  expect(monthDays(new Date(2026, 1, 1))).toHaveLength(35)
})

test('each day is filtered and in its order; two clients of one name are one choice', () => {
  const activities = [
    activity('Bo', '2026-07-01', { id: 'last', order_index: 2 }),
    activity('Ana', '2026-07-01', { id: 'first' }),
    activity('Bo', '2026-07-01', { id: 'other Bo', order_index: 1, activity_type: 'cardio' }),
    activity(null, '2026-07-02'),
  ]
  expect(clientNames(activities)).toEqual(['Ana', 'Bo'])
  expect(clientNames(activities, 'Zoe')).toEqual(['Zoe', 'Ana', 'Bo'])
  const ids = (client: string, type: string) =>
    activitiesByDay(activities, { client, type })
      .get('2026-07-01')
      ?.map((one) => one.id)
  expect(ids(ALL_FILTER, ALL_FILTER)).toEqual(['first', 'other Bo', 'last'])
  expect(ids('Bo', ALL_FILTER)).toEqual(['other Bo', 'last'])
  expect(ids(ALL_FILTER, 'cardio')).toEqual(['other Bo'])
  // A day on which nothing passes gets no entry, rather than an empty list.
  expect(ids('Ana', 'cardio')).toBeUndefined()
})

test.each([
  ['today when it is in the month', '2026-07', '2026-07-09', '2026-07-09'],
  ['the first day with activities elsewhere', '2026-07', '2026-06-09', '2026-07-03'],
  ['the first of an empty month', '2026-08', '2026-06-09', '2026-08-01'],
])('a phone opens with %s', (_name, month, today, day) => {
  // Out of order on purpose: the earliest day of the month has to be found by sorting, not by
  // position.
  const days = new Map([
    ['2026-07-05', 1],
    ['2026-06-30', 1],
    ['2026-07-03', 1],
  ])
  expect(openingDay(month, today, days)).toBe(day)
})

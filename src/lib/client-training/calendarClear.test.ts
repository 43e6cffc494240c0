/*
 * Checks the ranges offered for clearing a calendar against a fixed today, 18 March 2026, a
 * Wednesday, so that past days and weeks must drop out.
 */
import { expect, test } from 'vitest'
import { clearRanges } from './calendarClear'

const plan = { planStartDate: '2026-03-04', weekStartsOn: 1 as const, today: '2026-03-18' }

test('a month offers what is left of it, week by week', () => {
  // The week of 16 March starts at today rather than on its Monday, while the last week runs past
  // the month to 5 April. The plan starts in the week of 2 March, which makes this one week 3.
  expect(clearRanges({ ...plan, month: new Date(2026, 2, 10) })).toEqual([
    { id: 'month', label: 'March (this month)', from: '2026-03-18', to: '2026-03-31' },
    { id: 'week-2026-03-16', label: 'Wk 3', from: '2026-03-18', to: '2026-03-22' },
    { id: 'week-2026-03-23', label: 'Wk 4', from: '2026-03-23', to: '2026-03-29' },
    { id: 'week-2026-03-30', label: 'Wk 5', from: '2026-03-30', to: '2026-04-05' },
    { id: 'upcoming', label: 'Everything upcoming', from: '2026-03-18', to: null },
  ])
})

test('a month that is over offers only what is to come, and weeks without a program are told by their date', () => {
  expect(clearRanges({ ...plan, month: new Date(2026, 1, 10) }).map(({ id }) => id)).toEqual(['upcoming'])
  const [, first] = clearRanges({ ...plan, planStartDate: null, month: new Date(2026, 6, 1) })
  // The first range, the month itself, is passed over. 1 July is a Wednesday, so its week begins
  // on 29 June.
  expect(first).toMatchObject({ label: 'Week of 29 Jun', from: '2026-06-29' })
})

/*
 * Checks the week arithmetic of planWeeks.ts around one start date in midweek. With weeks from
 * Monday, week 1 runs from 3 to 9 March 2025, so it opens two days before the program does. The
 * final argument 0 or 1 is the weekday on which a week begins, Sunday or Monday.
 */
import { expect, it } from 'vitest'
import { durationInWeeks, phaseOfToday, programEndDate, programWeekNumber, programWeekRange } from './planWeeks'

const start = '2025-03-05' // a Wednesday

it('counts program weeks as the client’s weeks, the one that holds the start being the first', () => {
  const days = ['2025-03-02', '2025-03-03', '2025-03-09', '2025-03-16', '2025-03-30']
  expect(days.map((day) => programWeekNumber(start, day, 1))).toEqual([null, 1, 1, 2, 4])
  expect(programWeekNumber(null, start, 1)).toBeNull()
  expect(programWeekRange(start, 2, 1)).toEqual(['2025-03-10', '2025-03-16'])
})

it('ends a program with its last week, unless it has an end of its own', () => {
  // Week 4 runs from 24 to 30 March when weeks begin on Monday, and from 23 to 29 March when they
  // begin on Sunday.
  expect(programEndDate(start, 4, 1)).toBe('2025-03-30')
  expect(programEndDate(start, 4, 0)).toBe('2025-03-29')
  expect(programEndDate(start, 4, 1, '2025-04-02')).toBe('2025-04-02')
  expect(programEndDate(start, 0, 1)).toBeNull()
})

// The last row lies in week 2, but the end date has passed, so no week is running and the last
// phase is taken.
it.each([
  ['2025-03-04', null, 'first'],
  ['2025-03-16', null, 'first'],
  ['2025-03-17', null, 'second'],
  ['2025-03-30', null, 'second'],
  ['2025-04-06', null, 'third'],
  ['2025-06-01', null, 'third'],
  ['2025-03-14', '2025-03-13', 'third'],
])('on %s a program with the end %s stands in its %s phase', (today, end_date, id) => {
  const phases = [
    { id: 'first', firstWeek: 1, lastWeek: 2 },
    { id: 'second', firstWeek: 3, lastWeek: 4 },
    { id: 'third', firstWeek: 5, lastWeek: 5 },
  ]
  expect(phaseOfToday(phases, { start_date: start, end_date }, today, 1)?.id).toBe(id)
})

it('counts phases in whole weeks', () => {
  // 10 days are rounded up to 2 weeks, and a count of 0 falls back to 1.
  expect([durationInWeeks('days', 10), durationInWeeks('days', 7), durationInWeeks('weeks', 0)]).toEqual([2, 1, 1])
  expect([durationInWeeks('weeks', '3'), durationInWeeks('weeks', 'x')]).toEqual([3, 1])
})

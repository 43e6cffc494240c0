/*
 * Checks the texts about a plan's dates and progress, and the notes shown before another program
 * starts or an ended one returns. The base plan starts on Monday 1 January 2024 and lasts four
 * weeks, so without an end date its last day is 28 January.
 */
import { expect, test } from 'vitest'
import { besideNote, planDateLabel, planStatusLine, restartNote } from './planLabels'
import type { ClientPlanSummary } from './plans'

const plan = { start_date: '2024-01-01', end_date: null as string | null, total_weeks: 4 }

// 29 January falls in week 5, past the four planned, which makes the plan completed. An end on 14
// January closes week 2, and one before the start means that it never ran.
test.each([
  [null, '2023-12-28', 'Starts soon', '1 Jan 2024 - 28 Jan 2024'],
  [null, '2024-01-10', 'Week 2 of 4', '1 Jan 2024 - 28 Jan 2024'],
  [null, '2024-01-29', '4 weeks (Completed)', '1 Jan 2024 - 28 Jan 2024'],
  ['2024-01-14', '2024-01-20', 'Ended in week 2 of 4', '1 Jan 2024 - 14 Jan 2024'],
  ['2023-12-31', '2024-01-20', 'Not started', 'Not started · ended 31 Dec 2023'],
])('a plan that ends on %s reads on %s: %s', (end_date, today, status, dates) => {
  expect(planStatusLine({ ...plan, end_date }, 1, today)).toBe(status)
  expect(planDateLabel({ ...plan, end_date }, 1)).toBe(dates)
})

test('a plan without a start date only has a length', () => {
  const undated = { ...plan, start_date: null, total_weeks: 1 }
  expect([planStatusLine(undated, 1, '2024-01-01'), planDateLabel(undated, 1)]).toEqual(['1 week', '1 week'])
})

test('who gets another program is told what goes on beside it, and until when', () => {
  const named = (name: string, more = {}) => ({ ...plan, name, is_cardio: false, ...more }) as ClientPlanSummary
  // Trip's own end date outlasts its four weeks and is the one that counts. Rides is cardio and
  // never mentioned.
  const plans = [
    named('Base'),
    named('Trip', { run_mode: 'in_order', end_date: '2024-02-10' }),
    named('Rides', { is_cardio: true }),
  ]
  const both = 'Base runs until 28 Jan 2024: both will be on the calendar.'
  const trip = 'Trip runs until 10 Feb 2024: the client will have both.'
  // The last day still counts as overlap: Base is named for a start on 28 January and gone on the
  // 29th.
  const told = ['2024-01-28', '2024-01-29', '2024-02-11'].map((start) => besideNote(plans, start, 1))
  expect(told).toEqual([`${both} ${trip}`, trip, null])
  expect(besideNote([named('Base')], '2023-12-20', 1)).toBe(both.replace('runs', 'runs from 1 Jan 2024'))
})

test('who brings a program back that was ended early is told from which day it goes on', () => {
  const ended = { ...plan, end_date: '2024-01-10' } as ClientPlanSummary
  expect(restartNote(ended, '2024-01-12', 1)).toContain(
    'From 1 Jan 2024, run as before, it goes on as if it had never ended.',
  )
  // The planned end decides, not the early one, so nothing is left to go on with from 29 January.
  expect(restartNote(ended, '2024-01-29', 1)).toBeNull()
})

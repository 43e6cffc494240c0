/*
 * Pins down the cycle calculations with fixed dates, from joining marked days into periods,
 * through averages, phases and timing, to the combined figures that build on them all. The tests
 * share no state, and many expected values sit right at a limit.
 */
import { expect, test } from 'vitest'
import { daysFrom } from '../../../server/engines/days'
import {
  averageCycleLength,
  averagePeriodLength,
  cycleDayOn,
  cycleFigures,
  cyclePhaseOn,
  periodRuns,
  periodStarts,
  periodTiming,
} from './cycle'

test('days are joined to periods, and missing ones split them', () => {
  const days = daysFrom('2026-01-01', '2026-01-05')
  // Reversed and repeated days show that input order and duplicates don't matter.
  expect(periodRuns([...days, '2026-01-29', ...days].reverse())).toEqual([
    { start: '2026-01-01', end: '2026-01-05', length: 5 },
    { start: '2026-01-29', end: '2026-01-29', length: 1 },
  ])
  expect(periodStarts(days.filter((day) => day !== '2026-01-03'))).toEqual(['2026-01-01', '2026-01-04'])
})

test('averages leave out what no cycle and no period is like', () => {
  // The gaps are 30, 10 and 61 days; only 30 lies within 15 to 60.
  expect(averageCycleLength(['2026-01-01', '2026-01-31', '2026-02-10', '2026-04-12'])).toBe(30)
  expect(averageCycleLength(['2026-01-01'], 31)).toBe(31)
  // A run of 14 days exceeds the limit of 12, so the usual 5 is returned.
  expect(averagePeriodLength(periodRuns(daysFrom('2026-01-01', '2026-01-14')))).toBe(5)
})

test('a day of the cycle has its phase, in long and short cycles', () => {
  expect(cycleDayOn(['2026-01-01', '2026-01-29'], '2026-01-30')).toBe(2)
  expect(cycleDayOn(['2026-01-29'], '2026-01-28')).toBeNull()
  const lastDays = (length: number) =>
    ['menstrual', 'follicular', 'ovulatory'].map((name) =>
      Array.from({ length }, (_, day) => day + 1).findLast((day) => cyclePhaseOn(day, length).name === name),
    )
  // Phase ends scale with the length and are rounded: for 21 days, 5, 13 and 16 become 3.75, 9.75
  // and 12, hence 4, 10 and 12.
  expect([28, 35, 21].map(lastDays)).toEqual([
    [5, 13, 16],
    [6, 16, 20],
    [4, 10, 12],
  ])
  // Past every phase end the search gives -1, which picks the last phase.
  expect(cyclePhaseOn(60).name).toBe('luteal')
})

test.each([
  ['2026-01-29', 'On time'],
  ['2026-01-31', '2d late'],
  ['2026-01-27', '2d early'],
  ['2026-01-01', undefined],
])('a period that begins on %s is %s', (date, text) => {
  // Only a start strictly before the date counts, so the last case has nothing to compare with.
  expect(periodTiming(['2026-01-01', date], date, 28)?.text).toBe(text)
})

test('the figures of a cycle follow from its last period, until that is too long ago', () => {
  const days = daysFrom('2026-01-03', '2026-01-05')
  expect(cycleFigures([], '2026-01-10')).toBeNull()
  // A single start leaves no gap to average, so the given 30 applies: 3 January plus 30 days is 2
  // February.
  expect(cycleFigures(days, '2026-01-10', 30)).toMatchObject({
    latest: { start: '2026-01-03', end: '2026-01-05' },
    averagePeriod: 3,
    cycleDay: 8,
    nextStart: '2026-02-02',
    daysToNext: 23,
    expectedDays: ['2026-02-02', '2026-02-03', '2026-02-04'],
  })
  expect(cycleFigures(days, '2026-02-03')).toMatchObject({ averageCycle: 28, daysToNext: -3, expectedDays: [] })
  // Day 42 is the last with a phase, 28 plus 14 days of delay; the next day has none.
  expect(cycleFigures(days, '2026-02-13')).toMatchObject({ cycleDay: 42, phase: { name: 'luteal' } })
  expect(cycleFigures(days, '2026-02-14')?.phase).toBeNull()
  // A day in the middle that is unmarked leaves two periods, the second of which is the latest.
  const split = daysFrom('2026-01-01', '2026-01-05').filter((day) => day !== '2026-01-03')
  // The starts are 3 days apart, too close for a cycle, so the average stays 28.
  expect(cycleFigures(split, '2026-01-10')).toMatchObject({ latest: { start: '2026-01-04' }, averageCycle: 28 })
})

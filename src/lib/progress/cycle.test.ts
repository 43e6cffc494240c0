import { expect, test } from 'vitest'
import { daysFrom } from '../../../server/engines/days'
import {
  averageCycleLength,
  averagePeriodLength,
  cycleDayOn,
  cyclePhaseOn,
  periodRuns,
  periodStarts,
  periodTiming,
} from './cycle'

test('days are joined to periods, and missing ones split them', () => {
  const days = daysFrom('2026-01-01', '2026-01-05')
  expect(periodRuns([...days, '2026-01-29', ...days].reverse())).toEqual([
    { start: '2026-01-01', end: '2026-01-05', length: 5 },
    { start: '2026-01-29', end: '2026-01-29', length: 1 },
  ])
  expect(periodStarts(days.filter((day) => day !== '2026-01-03'))).toEqual(['2026-01-01', '2026-01-04'])
})

test('averages leave out what no cycle and no period is like', () => {
  expect(averageCycleLength(['2026-01-01', '2026-01-31', '2026-02-10', '2026-04-12'])).toBe(30)
  expect(averageCycleLength(['2026-01-01'], 31)).toBe(31)
  expect(averagePeriodLength(periodRuns(daysFrom('2026-01-01', '2026-01-14')))).toBe(5)
})

test('a day of the cycle has its phase, in long and short cycles', () => {
  expect(cycleDayOn(['2026-01-01', '2026-01-29'], '2026-01-30')).toBe(2)
  expect(cycleDayOn(['2026-01-29'], '2026-01-28')).toBeNull()
  const lastDays = (length: number) =>
    ['menstrual', 'follicular', 'ovulatory'].map((name) =>
      Array.from({ length }, (_, day) => day + 1).findLast((day) => cyclePhaseOn(day, length).name === name),
    )
  expect([28, 35, 21].map(lastDays)).toEqual([
    [5, 13, 16],
    [6, 16, 20],
    [4, 10, 12],
  ])
  expect(cyclePhaseOn(60).name).toBe('luteal')
})

test.each([
  ['2026-01-29', 'On time'],
  ['2026-01-31', '2d late'],
  ['2026-01-27', '2d early'],
  ['2026-01-01', undefined],
])('a period that begins on %s is %s', (date, text) => {
  expect(periodTiming(['2026-01-01', date], date, 28)?.text).toBe(text)
})

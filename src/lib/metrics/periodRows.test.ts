/*
 * Checks how daily entries are gathered into rows per day, week or month, and how those periods
 * are labelled. The helpers build entries from a map of dates, so each test states only its
 * values, the span and the options.
 */
import { expect, test } from 'vitest'
import { fromIsoDate } from '@/lib/base/dates'
import { aggregateMetricPeriods, listPeriods, type PeriodOptions, periodLabel } from './periodRows'

const range = (from: string, to: string) => ({ from, to })
/**
 * A plain number is short for a single value; an object supplies the sides instead.
 */
const entries = (values: Record<string, object | number>) =>
  Object.entries(values).map(([date, value]) => ({
    id: date,
    clientId: 'c',
    metricKey: 'm',
    unit: '',
    date,
    ...(typeof value === 'number' ? { value } : value),
  }))

const rows = (values: Record<string, object | number>, options: Omit<PeriodOptions, 'entries'>) =>
  aggregateMetricPeriods({ entries: entries(values), ...options })

test('a period has the statistic of its days and the change since the last one that had a value', () => {
  const january = range('2025-01-06', '2025-01-12')
  const weights = { '2025-01-06': 80, '2025-01-08': 81, '2025-01-12': 82 }
  expect(rows(weights, { granularity: 'weekly', span: january })).toMatchObject([{ value: 81, entryCount: 3 }])
  expect(rows(weights, { granularity: 'weekly', span: january, aggregationType: 'sum' })[0]!.value).toBe(243)

  const months = { '2025-01-31': 80, '2025-03-01': 80.5, '2025-04-01': 0, '2025-05-01': 5 }
  const told = rows(months, { granularity: 'monthly', span: range('2025-01-15', '2025-05-02') })
  // February has no value but keeps its row, and March is compared with January: 0.5 / 80 = 0.63
  // %. April's 0 counts as a value, yet May gets no percentage from it, as nothing can be divided
  // by 0.
  expect(told.map(({ value, delta, deltaPercent }) => [value, delta, deltaPercent])).toEqual([
    [80, null, null],
    [null, null, null],
    [80.5, 0.5, 0.63],
    [0, -80.5, -100],
    [5, 5, null],
  ])
})

test('left and right change on their own', () => {
  const arms = { '2025-01-01': { leftValue: 30, rightValue: 31 }, '2025-01-02': { rightValue: 31.5 } }
  const told = rows(arms, { granularity: 'daily', span: range('2025-01-01', '2025-01-02'), isBilateral: true })
  // The left side is missing on the second day, so it has no change, while the right still gets
  // 31.5 - 31 = 0.5.
  expect(told[1]).toMatchObject({ value: null, delta: null, leftValue: null, leftDelta: null, rightDelta: 0.5 })
})

test('weeks begin on the client’s day and are named by their ends', () => {
  // Day 0 is Sunday. 1 January 2025 is a Wednesday, so its week begins on 29 December, before the
  // span does.
  const [first] = listPeriods(range('2025-01-01', '2025-01-08'), 'weekly', 0)
  expect(periodLabel(first!, 'weekly', 0)).toBe('29/12-4/01/2025')
  expect(periodLabel(fromIsoDate('2025-01-06'), 'weekly')).toBe('6-12/01/2025')
  expect(periodLabel(fromIsoDate('2025-02-01'), 'monthly')).toBe('1-28/02/2025')
})

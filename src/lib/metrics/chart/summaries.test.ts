/*
 * Checks the summary figures as a reader would see them, and the target bands that some of them
 * rest on. Short point lists go through summarizeMetricPeriod, and the resulting lines are
 * flattened to strings, so label, value, unit and order are compared together. The dates are fixed
 * around one week in March 2024, which decides what reads as this week and what gets a date.
 */
import { expect, test } from 'vitest'
import { dayNumberToIso, isoToDayNumber } from './dayNumbers'
import type { MetricChartKind } from './metricChartModel'
import type { MetricChartPoint } from './points'
import { type MetricSummaryInput, summarizeMetricPeriod } from './summaries'
import { formatBand, isInBand, targetBandFor, targetBandsFor } from './targetBands'
import type { MetricValueSpec } from './valueTexts'

/**
 * A Friday in the week that MONDAY opens, so points from MONDAY on belong to a week that is still
 * running.
 */
const TODAY = isoToDayNumber('2024-03-15')
const MONDAY = isoToDayNumber('2024-03-11')
const decimal: MetricValueSpec = { format: 'decimal', decimals: 1, scaleMax: 0 }
const whole: MetricValueSpec = { format: 'int', decimals: 0, scaleMax: 0 }
const hours: MetricValueSpec = { format: 'hm', decimals: 0, scaleMax: 0 }

const on = (t: number, values: Partial<MetricChartPoint>): MetricChartPoint => ({
  date: dayNumberToIso(t),
  t,
  value: null,
  left: null,
  right: null,
  text: null,
  ...values,
})
const valued = (...values: [day: number, value: number][]) => values.map(([t, value]) => on(t, { value }))

/** Each line as it reads on the screen. */
function summary(kind: MetricChartKind, points: MetricChartPoint[], more: Partial<MetricSummaryInput> = {}) {
  const input = { kind, points, weekStartsOn: 1, today: TODAY, spec: decimal, unit: 'kg', ...more } as const
  return summarizeMetricPeriod(input).map(
    ({ label, value, unit }) => `${label}: ${[value, unit].filter(Boolean).join(' ')}`,
  )
}

test('each kind of chart sums its period up in its own words', () => {
  // Days 0, 7 and 8 with 80, 79 and 79: the slope is −5 / 38 a day, which times 7 is −0.92 a week.
  expect(summary('daily_trend', valued([MONDAY - 7, 80], [MONDAY, 79], [MONDAY + 1, 79]))).toEqual([
    'This week average (2 entries): 79.0 kg',
    'vs week before: −1.0 kg',
    'Trend over the period: −0.92 kg/wk',
  ])
  expect(summary('daily_trend', valued([MONDAY - 35, 80], [MONDAY, 79]))).toContain('vs week of Feb 5: −1.0 kg')
  // 3,086 and 3,128, as they read.
  expect(
    summary('daily_bars', valued([MONDAY - 7, 3086.4], [MONDAY, 3127.6]), { spec: whole, unit: 'kcal' }),
  ).toContain('vs week before: +42 kcal')
  expect(summary('daily_trend', valued([MONDAY - 7, 80]))).toEqual([
    'Week of Mar 4 average: 80.0 kg',
    'Trend over the period: n/a',
  ])
  // With two measurements the one before is also the first, so both changes read the same.
  expect(summary('occasional', valued([MONDAY - 30, 90], [MONDAY, 88.5]))).toEqual([
    'Latest, Mar 11: 88.5 kg',
    'vs Feb 10: −1.5 kg',
    'Change since Feb 10: −1.5 kg',
  ])
  expect(summary('occasional', valued([MONDAY, 88.5]))).toEqual(['Latest, Mar 11: 88.5 kg'])
  // MONDAY - 1 is a Sunday and falls in the week before. A quarter of an hour a day makes 7 × 15 =
  // 105 minutes a week.
  expect(summary('daily_trend', valued([MONDAY - 1, 7.25], [MONDAY, 7.5]), { spec: hours, unit: 'h' })).toEqual([
    'This week average: 7:30',
    'vs week before: +15 min',
    'Trend over the period: +105 min/wk',
  ])
  // 23:50 and 00:10 lie 1420 minutes apart, so 10 becomes 1450 and the average is 1440, midnight;
  // a plain average would be 720, noon.
  const bedtimes = valued([MONDAY, 1430], [MONDAY + 1, 10])
  expect(summary('time_of_day', bedtimes, { spec: { ...hours, format: 'clock' } })).toEqual([
    'This week average (2 entries): 00:00',
  ])
  // The last day has no left side, so neither a left line, a difference nor an L change appears.
  const sides = [on(MONDAY - 7, { left: 30, right: 31 }), on(MONDAY, { right: 32 })]
  expect(summary('bilateral', sides, { unit: 'cm' })).toEqual([
    'Right, Mar 11: 32.0 cm',
    'Change since Mar 4: R +1.0 cm',
  ])
  // 35.5 and 36.0, as they read.
  expect(summary('bilateral', [on(MONDAY, { left: 35.46, right: 36.04 })], { unit: 'cm' })).toContain(
    'Right minus left: +0.5 cm',
  )
  expect(summary('yes_no', valued([MONDAY, 1], [MONDAY + 1, 0], [MONDAY + 2, 1]))).toEqual([
    'This week: 2 of 3 yes',
    'This period: 67% yes',
  ])
  expect(summary('yes_no', [])).toEqual(['This period: n/a yes'])
  // Both were given once; the tie goes to Low, which ranks first by its value although Mid was
  // answered earlier.
  const answers = [on(MONDAY - 7, { value: 2, text: 'Mid' }), on(MONDAY - 6, { value: 1, text: 'Low' })]
  expect(summary('options', answers)).toEqual([
    'Most days, week of Mar 4: Low 1 of 2',
    'This period: Low 50% · Mid 50%',
  ])
  expect(summary('notes', [on(MONDAY, { text: 'Tired' })])).toEqual(['Notes in this period: 1', 'Latest: Mon, Mar 11'])
  expect(summary('weekly_total', [])).toEqual(['In this period: nothing logged'])
})

test('targets become bands, with the tolerance that holds', () => {
  const goal = (tolerance_pct: number) => ({ nutrition: { calories: 2000, tolerance_pct } })
  // The goal's own 0 gives way to the default: 8% of 2000 is 160 each way. With a default of 0 as
  // well, 5% holds.
  expect(targetBandFor('sys-calories', goal(0), 8)).toEqual({ low: 1840, high: 2160 })
  expect(targetBandFor('sys-calories', goal(0), 0)).toEqual({ low: 1900, high: 2100 })
  expect(targetBandFor('sys-weight', goal(0), 8)).toBeNull()
  const atLeast = targetBandFor('sys-steps', { steps: { min: 8000 } })
  expect([9500, 7999].map((steps) => isInBand(steps, atLeast))).toEqual([true, false])
  expect(formatBand({ low: 8000, high: 10_000 }, whole)).toBe('8,000-10,000')
  const without = { days: [{ date: '2024-03-11', steps: null }], weeks: [{ week_start: '2024-03-11' }] }
  expect(targetBandsFor('sys-steps', without)).toBeNull()
})

test('days and weeks in target are counted where there is a target', () => {
  const steps = { min: 8000, max: null }
  const cardio = { minutes_per_week: 60, minutes_max_per_week: null }
  const history = {
    days: [{ date: '2024-03-12', steps }],
    weeks: [
      { week_start: '2024-03-04', cardio },
      { week_start: '2024-03-11', steps, cardio },
    ],
  }
  // Monday has no band of its own and takes the week's; Tuesday has its own. 9000 passes the
  // minimum, 7000 does not.
  const walked = valued([MONDAY, 9000], [MONDAY + 1, 7000])
  expect(
    summary('daily_bars', walked, { spec: whole, unit: 'steps', targets: targetBandsFor('sys-steps', history) }),
  ).toContain('Days in target this week: 1 of 2')
  // The week of 90 has no target and is not counted. Then 30 + 40 = 70 reaches 60, and 20 does
  // not: 1 of 2.
  const minutes = valued([MONDAY - 14, 90], [MONDAY - 7, 30], [MONDAY - 6, 40], [MONDAY, 20])
  const targets = targetBandsFor('sys-cardio-duration', history)
  expect(summary('weekly_total', minutes, { spec: whole, unit: 'min', targets })).toEqual([
    'This week total: 20 min',
    'vs week before: −50 min',
    'Weeks in target this period: 1 of 2',
  ])
})

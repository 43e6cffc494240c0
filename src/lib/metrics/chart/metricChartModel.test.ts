/*
 * Checks the path from recorded entries to a drawn chart: entries are reduced to one value a day,
 * turned into points, given a chart kind, grouped or fitted with a trend, and written as text.
 * Small builders make metrics, points and entries from only the fields a test cares about. Dates
 * are fixed strings and "today" is passed in, so no result depends on when the tests run.
 */
import { expect, test } from 'vitest'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { normalizeMetricEntries } from '../normalizeEntries'
import { formatDayWithWeekday, isoToDayNumber, rangeToDayNumbers, weekdayInitials, weeksInRange } from './dayNumbers'
import { canPickChartKind, chartKindFor, isNumeric } from './metricChartModel'
import { resolveRange } from './periods'
import {
  bucketByWeek,
  linearTrend,
  type MetricChartPoint,
  optionOrderOf,
  pointsInRange,
  unwrapClockTimes,
  yesNoOf,
} from './points'
import { formatAxisTick, formatDelta, formatMetricValue, formatTrendPerWeek, valueSpecFor } from './valueTexts'

/**
 * The defaults describe a coach's own number metric, measured once a day; the cast allows the
 * remaining fields to be left out.
 */
const metric = (changes: Partial<OrgMetric> = {}): OrgMetric =>
  ({ key: 'own', input_type: 'number', is_system: false, is_bilateral: false, unit: null, ...changes }) as OrgMetric

const point = (date: string, value: number | null, text: string | null = null): MetricChartPoint => ({
  date,
  t: isoToDayNumber(date),
  value,
  left: null,
  right: null,
  text,
})

/**
 * Runs from 2024-02-16 to 2024-05-15 and touches 14 weeks that begin on Monday, the count that
 * decides how a scale is drawn.
 */
const threeMonths = rangeToDayNumbers(resolveRange('3M', '2024-05-15', null))
/**
 * All points share one date, since the chart kind depends only on how many have a value. Over 14
 * weeks, 6 answers are about 0.4 a week and make a line; 30 are about 2.1, above the limit of 1.5,
 * and make a calendar. Zeros count as answers.
 */
const days = (count: number) => Array.from({ length: count }, (_, index) => point('2024-05-01', index % 10))

// Several rows pin the order of the checks in `chartKindFor`: two sides win over a stored kind,
// and a system metric is matched by its key without its stored kind being read. Weight is in none
// of the key sets, so it ends at `daily_trend`.
test.each<[string, Partial<OrgMetric>, MetricChartPoint[], string]>([
  ['a scale without answers', { input_type: 'scale' }, [], 'scale_calendar'],
  ['a scale answered now and then', { input_type: 'stars' }, days(6), 'scale_line'],
  ['a scale answered most days', { input_type: 'scale_10' }, days(30), 'scale_calendar'],
  ['a choice', { input_type: 'select_3' }, [], 'options'],
  ['a metric of the coach', { chart_kind: 'weekly_total' }, [], 'weekly_total'],
  ['the same, left and right', { chart_kind: 'weekly_total', is_bilateral: true }, [], 'bilateral'],
  ['a stored kind that nothing draws', { chart_kind: 'spiral' }, [], 'daily_trend'],
  ['weight, whatever is stored', { key: 'sys-weight', is_system: true, chart_kind: 'weekly_total' }, [], 'daily_trend'],
  ['steps', { key: 'sys-steps', is_system: true }, [], 'daily_bars'],
  ['cardio', { key: 'sys-cardio-duration', is_system: true }, [], 'weekly_total'],
  ['waist', { key: 'sys-waist', is_system: true }, [], 'occasional'],
])('the chart of %s', (_what, changes, points, kind) => {
  expect(chartKindFor(metric(changes), points, threeMonths, 1)).toBe(kind)
})

test('amounts and ratings can be averaged, whatever scale the coach has chosen', () => {
  const types = ['number', 'scale', 'scale_10', 'scale_5', 'stars', 'boolean', 'select_3', 'time', 'text']
  expect(types.filter((input_type) => isNumeric({ input_type }))).toEqual(types.slice(0, 5))
})

test('only number metrics of the coach, measured once a day, have a choice of charts', () => {
  expect(canPickChartKind(metric())).toBe(true)
  for (const not of [{ is_system: true }, { is_bilateral: true }, { input_type: 'scale' }]) {
    expect(canPickChartKind(metric(not))).toBe(false)
  }
})

const clock = valueSpecFor(metric({ input_type: 'time' }))
const sleep = valueSpecFor(metric({ key: 'sys-sleep' }))
const scale = valueSpecFor(metric({ input_type: 'scale' }))
const kilograms = valueSpecFor(metric({ unit: 'kg' }))
const calories = valueSpecFor(metric({ unit: 'KCAL' }))

test('values, changes and ticks are written as their metric asks', () => {
  // Times are minutes from midnight and wrap round the day: 1445 is 5 past the 1440 of a full day,
  // and -30 is 1410.
  expect([1445, -30].map((value) => formatMetricValue(value, clock))).toEqual(['00:05', '23:30'])
  expect(formatMetricValue(7.5, sleep)).toBe('7:30')
  expect([7, 8.25].map((value) => formatMetricValue(value, scale))).toEqual(['7/10', '8.3/10'])
  expect([12_345, 72.5, 1234.5].map((value) => formatMetricValue(value, kilograms))).toEqual([
    '12,345.0',
    '72.5',
    '1,234.5',
  ])
  expect(formatMetricValue(Number.NaN, calories)).toBe('')
  // A change that rounds to zero loses its sign, so -0.04 doesn't read as a loss. The minus is the
  // typographic one, not a hyphen.
  expect([0.04, -1.26, -0.04].map((change) => formatDelta(change, kilograms))).toEqual(['±0.0', '−1.3', '±0.0'])
  expect(formatDelta(0.25, sleep)).toBe('+15 min')
  expect(formatTrendPerWeek(-0.234, kilograms, 'kg')).toBe('−0.23 kg/wk')
  expect(formatTrendPerWeek(6.4, clock, 'time')).toBe('+6 min/wk')
  // Whether to shorten to "k" is decided before rounding: 999.6 is still below 1000, so it is
  // written in full.
  expect([999.6, 1000, 12_500].map((value) => formatAxisTick(value, calories))).toEqual(['1000', '1k', '12.5k'])
  expect(formatAxisTick(7.5, sleep)).toBe('7.5h')
  // A missing maximum and a maximum of 1 both give five stars.
  expect(
    [undefined, 1, 7].map((max_value) => valueSpecFor(metric({ input_type: 'stars', max_value })).scaleMax),
  ).toEqual([5, 5, 7])
  expect(valueSpecFor(metric({ unit: 'kg', decimal_places: 0 })).format).toBe('int')
})

test('days are counted without time zones, weeks from the client’s own first day', () => {
  expect(isoToDayNumber('2024-01-01')).toBe(19_723)
  expect(formatDayWithWeekday(isoToDayNumber('2024-03-05'))).toBe('Tue, Mar 5')
  expect(weekdayInitials(1).join('')).toBe('MTWTFSS')
  const mondayToSunday = rangeToDayNumbers({ from: '2024-03-04', to: '2024-03-10' })
  // With weeks from Sunday, 4 to 9 March belong to one week and Sunday the 10th opens the next.
  expect([weeksInRange(mondayToSunday, 1), weeksInRange(mondayToSunday, 0)]).toEqual([1, 2])
  // The 10th is a Sunday and closes its week alone; 4 and 8 fall in the next, with an average of
  // 6.
  const weeks = bucketByWeek([point('2024-03-10', 2), point('2024-03-11', 4), point('2024-03-12', 8)], 1)
  expect(weeks.map(({ n, value }) => [n, value])).toEqual([
    [1, 2],
    [2, 6],
  ])
})

// A period begins the day after the same date some months back, as both ends are included. For 31
// March that date would be 31 February, which runs on to 2 March, hence the 3rd. A custom period
// with no range given comes out like three months.
test.each([
  ['1M', '2024-03-31', '2024-03-03'],
  ['3M', '2024-05-15', '2024-02-16'],
  ['12M', '2024-01-10', '2023-01-11'],
  ['custom', '2024-05-15', '2024-02-16'],
] as const)('%s up to %s begins on %s', (preset, to, from) => {
  expect(resolveRange(preset, to, null)).toEqual({ from, to })
})

test('a custom period may be given backwards', () => {
  const backwards = { from: '2024-05-10', to: '2024-05-01' }
  expect(resolveRange('custom', '2024-06-01', backwards)).toEqual({ from: '2024-05-01', to: '2024-05-10' })
})

test('a trend passes through two values, and needs them', () => {
  const trend = linearTrend([point('2024-03-01', 80), point('2024-03-08', 79)])!
  expect(trend.perWeek).toBeCloseTo(-1)
  // The line is in day numbers, so the intercept belongs to 1970-01-01 and not to the first point.
  expect(trend.intercept + trend.slope * isoToDayNumber('2024-03-08')).toBeCloseTo(79)
  // The day without a value doesn't count, which leaves one point and no line.
  expect(linearTrend([point('2024-03-01', 80), point('2024-03-02', null)])).toBeNull()
})

test('answers are read as they were meant', () => {
  // After 23:00 and 23:30, a quarter past midnight becomes 15 + 1440, so the line doesn't drop to
  // the bottom of the chart. Morning times stay as they are.
  expect(unwrapClockTimes([1380, 1410, 15])).toEqual([1380, 1410, 1455])
  expect(unwrapClockTimes([360, 420])).toEqual([360, 420])
  expect([point('2024-03-01', 0), point('2024-03-01', null, ' Yes '), point('2024-03-01', null)].map(yesNoOf)).toEqual([
    false,
    true,
    null,
  ])
  // "High" has no number at first but gets 3 from a later answer, so it follows "Low" with 1.
  // "Other" never has one and goes last.
  const answers = [point('2024-03-01', null, 'High'), point('2024-03-02', 1, 'Low'), point('2024-03-03', 3, 'High')]
  expect(optionOrderOf([...answers, point('2024-03-04', null, 'Other')])).toEqual(['Low', 'High', 'Other'])
})

/**
 * `NOTHING` is declared further down, which works because this only runs inside tests, after the
 * whole module has loaded. `more` is spread last so that it can replace those nulls.
 */
const entry = (recorded_date: string, value: number | null, source_type: string, more = {}) =>
  ({
    id: source_type,
    client_id: 'c',
    metric_key: 'm',
    recorded_date,
    value,
    source_type,
    ...NOTHING,
    ...more,
  }) as never
const NOTHING = { left_value: null, right_value: null, text_value: null, unit: null }

test('a day has one value: that of the best source that says something, in the unit that is read', () => {
  const values = (...entries: never[]) =>
    normalizeMetricEntries(entries, { storedUnit: 'kg', displayUnit: 'kg' }).map(({ value }) => value)
  const day = '2024-03-01'
  // The manual value wins although it comes second; in the next check it is empty, and the daily
  // log fills in.
  expect(values(entry(day, 81, 'daily_log'), entry(day, 80.5, 'manual'))).toEqual([80.5])
  expect(values(entry(day, null, 'manual'), entry(day, 7, 'daily_log'))).toEqual([7])
  expect(values(entry(day, 1, 'workout_log'), entry(day, 2, 'import'))).toEqual([2])
  const older = entry(day, 1, 'form_submission', { updated_at: '2024-03-01T10' })
  const newer = entry(day, 2, 'form_submission', { updated_at: '2024-03-01T11' })
  // Within one source the later `updated_at` decides, not the place in the list: the newer entry
  // is given first here.
  expect(values(newer, older)).toEqual([2])
  // The entries go in newest first and come out oldest first. The entry's own unit beats the
  // stored one, so 100 lb becomes 45.359237 kg.
  expect(values(entry('2024-03-02', 100, 'import', { unit: 'lb' }), entry(day, 70, 'import'))).toEqual([70, 45.359237])

  const pounds = [entry(day, 80.01, 'manual'), entry('2024-03-02', 80.05, 'manual')]
  const inPounds = { storedUnit: 'kg', displayUnit: 'lb', decimals: 1 }
  // Rounding comes after the conversion: 80.05 kg is 176.48 lb, so 176.5. Rounded first to 80.0 or
  // 80.1 kg, it would give 176.4 or 176.6.
  expect(normalizeMetricEntries(pounds, inPounds).map(({ value }) => value)).toEqual([176.4, 176.5])

  const right = entry(day, null, 'manual', { right_value: 30 })
  // A side that wasn't measured stays undefined and isn't filled from the other.
  expect(normalizeMetricEntries([right], { isBilateral: true })).toMatchObject([
    { rightValue: 30, leftValue: undefined },
  ])
  // What was measured before both sides were told apart counts for both, and the other way round.
  expect(normalizeMetricEntries([entry(day, 30, 'manual')], { isBilateral: true })).toMatchObject([
    { leftValue: 30, rightValue: 30 },
  ])
  const both = entry(day, null, 'manual', { left_value: 30, right_value: 32 })
  // For a metric without sides, the two are averaged: (30 + 32) / 2.
  expect(normalizeMetricEntries([both])).toMatchObject([{ value: 31 }])
  const note = entry(day, null, 'daily_log', { text_value: 'Slept badly' })
  // An entry with only text is dropped unless `includeText` asks for it; then it becomes a point
  // whose value is null.
  expect(normalizeMetricEntries([note])).toEqual([])
  const range = rangeToDayNumbers({ from: day, to: day })
  expect(pointsInRange(normalizeMetricEntries([note], { includeText: true }), range)).toMatchObject([
    { value: null, text: 'Slept badly' },
  ])
})

/*
 * Follows a typed number through its whole path: entryToStore turns it into the stored values and
 * unit, valueInForce reads those back for the field, and outOfRange judges the same stored form.
 * The remaining tests cover which input types take an entry and how values from other sources and
 * clock times are written. Two builders supply the rows, a weight in kg from 20 to 300 and an
 * entry whose values are null, and each test overrides only what matters to it.
 */
import { expect, test } from 'vitest'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { alsoRecorded, canBeEntered, entryToStore, outOfRange, valueInForce } from './coachEntry'
import type { MetricEntry } from './entries'
import { tableCells } from './tableCells'

const metric = (changes: Partial<OrgMetric> = {}) =>
  ({
    key: 'sys-weight',
    name: 'Weight',
    unit: 'kg',
    input_type: 'number',
    is_bilateral: false,
    decimal_places: 1,
    min_value: 20,
    max_value: 300,
    ...changes,
  }) as OrgMetric
const stored = (values: Partial<MetricEntry>) =>
  ({ value: null, left_value: null, right_value: null, unit: 'kg', source_type: 'manual', ...values }) as MetricEntry
const arms = metric({ name: 'Arms', unit: 'cm', is_bilateral: true, min_value: null, max_value: null })

test('176.4 lb come back as 176.4 lb, and a number left alone is stored as it was', () => {
  const entry = entryToStore(metric(), { value: 176.4 }, undefined, 'imperial')
  // 176.4 lb are 80.0137 kg. At least two decimals are stored, although the metric shows one.
  expect(entry).toEqual({ value: 80.01, left_value: null, right_value: null, unit: 'kg' })
  expect(valueInForce(metric(), 'value', {}, stored(entry), 'imperial')).toBe(176.4)

  const inInches = stored({ left_value: 15.13, right_value: 15.27, unit: 'in' })
  // The untouched left side keeps the entry in inches, so the typed 39 cm has to follow: 39 / 2.54
  // = 15.35.
  expect(entryToStore(arms, { right_value: 39 }, inInches, 'metric')).toEqual({
    value: null,
    left_value: 15.13,
    unit: 'in',
    right_value: 15.35,
  })
  // Null means emptied, unlike a missing key. No stored side is kept, so the unit falls back to
  // the metric's cm.
  expect(entryToStore(arms, { left_value: null, right_value: 39 }, inInches, 'metric')).toMatchObject({
    left_value: null,
    right_value: 39,
    unit: 'cm',
  })
})

test('a value out of range is told in the reader’s unit; the bound as it is told may be entered', () => {
  const refusal = (value: number, changes = {}) => {
    const one = metric(changes)
    return outOfRange(one, entryToStore(one, { value }, undefined, 'imperial'), 'imperial')
  }
  expect(refusal(700)).toBe('Weight goes from 44.1 to 661.4 lb.')
  // 661.4 lb become 300.01 kg, just above the maximum, but both read as 661.4 and so it passes.
  expect(refusal(661.4)).toBeNull()
  expect(refusal(700, { max_value: null })).toBeNull()
  // A unit that starts with a slash is left out of the sentence, and a missing bound reads "any".
  expect(
    refusal(0, { name: 'Mood', unit: '/10', input_type: 'scale', decimal_places: null, min_value: 1, max_value: null }),
  ).toBe('Mood goes from 1 to any.')
})

test('amounts, ratings of every kind and times can be entered', () => {
  const types = ['number', 'scale', 'scale_5', 'scale_10', 'stars', 'time', 'boolean', 'select', 'text']
  // The slice relies on the order above: types that can be entered come first.
  expect(types.filter((input_type) => canBeEntered({ input_type }))).toEqual(types.slice(0, 6))
})

test('what others recorded reads as the fields do', () => {
  const entries = [
    stored({ value: 80, source_type: 'daily_log' }),
    stored({ value: 176, unit: 'lb', source_type: 'form_submission' }),
    stored({ value: 81 }),
  ]
  // The coach's own 81 is missing because the field already shows it.
  expect(alsoRecorded(metric(), entries, 'imperial')).toBe('176.4 (daily log), 176 (check-in)')
  const bedtime = metric({ input_type: 'time', unit: 'time', decimal_places: 0 })
  // 1500 minutes run past midnight: 1500 - 1440 = 60, which is 01:00.
  expect(alsoRecorded(bedtime, [stored({ value: 1500, source_type: 'import' })], 'metric')).toBe('01:00 (import)')
  expect(alsoRecorded(arms, [stored({ left_value: 30, unit: 'cm', source_type: 'x' })], 'metric')).toBe(
    'L 30 / R - (x)',
  )
})

test('a bedtime after midnight is some minutes later, and no percentage', () => {
  const row = { leftValue: null, rightValue: null, leftDelta: null, rightDelta: null, periodKey: '', periodLabel: '' }
  const described = { label: 'Bedtime', unit: 'time', isBilateral: false, direction: 'neutral' } as const
  const cells = (inputType: string, value: number, delta: number) =>
    tableCells({ ...row, entryCount: 1, value, delta, deltaPercent: -99.3 }, { ...described, inputType })
  // From 23:50 to 00:10 the raw difference is -1420; a day of 1440 added gives 20. The percentage
  // loses its text but keeps its number.
  expect(cells('time', 10, -1420)).toEqual({
    values: ['00:10'],
    changes: [{ text: '20 min', change: 20 }],
    percent: { text: null, change: -99.3 },
  })
  expect(cells('boolean', 1, 1)).toMatchObject({ values: ['Yes'], changes: [{ text: null }], percent: { text: null } })
})

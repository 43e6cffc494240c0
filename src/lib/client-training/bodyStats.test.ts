/*
 * Checks the way of body stats from stored entries to shown numbers and back to the entries that
 * are sent. storedStats picks one entry for each metric, shownStat converts it for display, and
 * entriesOfStats compares what was typed with what is stored. Units are stored as kg and cm, while
 * most cases type pounds and inches.
 */
import { expect, test } from 'vitest'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import type { MetricEntry } from '@/lib/metrics/entries'
import { entriesOfStats, shownStat, storedStats } from './bodyStats'

const metric = (key: string, unit: string, is_bilateral = false) =>
  ({ key, unit, is_bilateral, decimal_places: 1 }) as OrgMetric
/**
 * Counts as recorded by hand, in kg, unless a test says otherwise.
 */
const entry = (changes: Partial<MetricEntry>) => ({ unit: 'kg', source_type: 'manual', ...changes }) as MetricEntry

const weight = metric('weight', 'kg')
const arms = metric('arms', 'cm', true)

test('what was recorded by hand comes before other sources of the day', () => {
  const entries = [
    entry({ metric_key: 'weight', source_type: 'daily_log', value: 80 }),
    entry({ metric_key: 'weight', value: 81 }),
  ]
  expect(storedStats(entries).get('weight')?.value).toBe(81)
})

test('a number left as it was is not rounded and converted back: it is not sent, or as it is stored', () => {
  const arm = { metric_key: 'arms', unit: 'cm', value: null, left_value: 38.04, right_value: 38 }
  const stored = storedStats([entry({ metric_key: 'weight', value: 80.04 }), entry(arm)])
  // 80.04 kg is about 176.46 lb, shown with one decimal. Converted back, 176.5 lb would be stored
  // as 80.06 kg.
  expect(shownStat(weight, stored.get('weight'), 'value', 'imperial')).toBe(176.5)
  const sent = (value: number | undefined, right_value?: number) =>
    entriesOfStats([weight, arms], stored, { weight: { value }, arms: { right_value } }, 'imperial')
  expect(sent(undefined)).toEqual([])
  expect(sent(176.5)).toEqual([])
  // 180 lb becomes 81.65 kg and 16 in becomes 40.64 cm, while the untouched left arm keeps its
  // stored 38.04.
  expect(sent(180, 16)).toEqual([
    { metric_key: 'weight', unit: 'kg', value: 81.65 },
    { ...arm, right_value: 40.64 },
  ])
})

test('what the client has logged does not become an entry of the coach who adds something else', () => {
  const logged = storedStats([entry({ metric_key: 'weight', source_type: 'daily_log', value: 80 })])
  const sent = (value: number | undefined) =>
    entriesOfStats([weight, arms], logged, { weight: { value }, arms: { left_value: 38 } }, 'metric')
  // toMatchObject also compares the length of the arrays, so an extra weight entry would fail
  // here.
  expect(sent(undefined)).toMatchObject([{ metric_key: 'arms' }])
  expect(sent(79)).toMatchObject([{ value: 79 }, { metric_key: 'arms' }])
})

test('one side alone is sent with the other empty, and an emptied metric not at all', () => {
  const typed = { arms: { left_value: 15 }, weight: { value: null } }
  expect(entriesOfStats([weight, arms], new Map(), typed, 'imperial')).toEqual([
    { metric_key: 'arms', unit: 'cm', value: null, left_value: 38.1, right_value: null },
  ])
})

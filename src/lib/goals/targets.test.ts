/*
 * Pins down how goals are read and told: typed cardio ranges, short target labels, a client's
 * vitals laid over the organisation's defaults, and where a phase stands. The day is handed in as
 * a plain date string, so these results don't depend on the clock.
 */
import { expect, test } from 'vitest'
import { DEFAULT_CLIENT_SETTINGS } from '@/lib/settings/orgSettings'
import { effectiveCoreVitals, enabledVitals, withoutVital, withVitalRange } from './coreVitals'
import { phaseStartText, phaseWeekPosition } from './phases'
import { cardioTargetSummary, formatRangeWithUnit, formatStepsRangeK, parseMinutesRange } from './targetTexts'

// A null result means the text was refused, while empty text is accepted as a range without
// bounds. Equal bounds fold into a lone minimum, so "90-90" gives min 90 and max null. 10081 is
// one more than the 7 × 24 × 60 = 10080 minutes in a week.
test.each([
  ['90', { min: 90, max: null }],
  [' 90 – 110 ', { min: 90, max: 110 }],
  ['90-90', { min: 90, max: null }],
  ['', { min: null, max: null }],
  ['110-90', null],
  ['10081', null],
  ['1.5 h', null],
])('cardio minutes typed as "%s"', (text, minutes) => {
  expect(parseMinutesRange(text)).toEqual(minutes)
})

test('targets are told in few words', () => {
  // A lone upper bound reads like a single number: null to 8500 becomes "8,5k".
  expect([formatStepsRangeK(8000, 12_300), formatStepsRangeK(null, 8500), formatStepsRangeK(null, null)]).toEqual([
    '8-12,3k',
    '8,5k',
    '',
  ])
  expect([formatStepsRangeK(9500, 9500), formatRangeWithUnit(3, 3, 'L')]).toEqual(['9,5k', '3 L'])
  const cardio = { minutes_per_week: 90, minutes_max_per_week: 110, sessions_per_week: 1 }
  expect(cardioTargetSummary(cardio)).toBe('90-110 min a week · 1 session')
  expect(cardioTargetSummary({})).toBe(null)
})

test("a client's own vitals lie over those of the organisation, and an edit keeps the rest", () => {
  const defaults = DEFAULT_CLIENT_SETTINGS.coreVitals
  const own = JSON.stringify({ targets: { 'sys-steps': { min: 6000, max: 7000 } } })
  const vitals = effectiveCoreVitals(own, defaults)
  expect(vitals.enabled).toEqual(defaults.enabled)
  const steps = (all: typeof vitals) => enabledVitals(all).find(({ key }) => key === 'sys-steps')
  expect(steps(vitals)).toMatchObject({ targetMin: 6000, targetMax: 7000 })

  // Changing water must carry over the client's own steps range, or saving one vital would wipe
  // the others.
  const changed = withVitalRange(vitals, 'sys-water', 2, 3) as typeof vitals
  expect(changed.targets).toMatchObject({ 'sys-steps': { min: 6000 }, 'sys-water': { min: 2, max: 3 } })
  expect(steps(withoutVital(vitals, 'sys-steps') as typeof vitals)).toBe(undefined)
  // Text that can't be parsed as JSON falls back to the defaults, just as null does.
  expect(effectiveCoreVitals('{broken', defaults)).toEqual(effectiveCoreVitals(null, defaults))
})

test('a phase that is set as active from a later day has not begun', () => {
  const phase = { start_date: '2026-03-05' }
  expect(['2026-03-04', '2026-03-05'].map((today) => phaseStartText(phase, today))).toEqual([
    'starts Mar 5',
    'since Mar 5',
  ])
})

// May 4 is 63 days after the start, so 63 / 7 + 1 = week 10: n runs on past the 8 planned weeks.
// With an end date both end days count: March 2 to 16 is 15 days, which takes 3 weeks.
test.each([
  [{ planned_weeks: 8, end_date: null }, '2026-03-02', { n: 1, of: 8, total: 8 }],
  [{ planned_weeks: 8, end_date: null }, '2026-05-04', { n: 10, of: 8, total: 8 }],
  [{ planned_weeks: null, end_date: null }, '2026-03-16', { n: 3, of: null, total: 3 }],
  [{ planned_weeks: null, end_date: '2026-03-16' }, '2026-03-08', { n: 1, of: 3, total: 3 }],
])('the week of a phase %o on %s', (length, day, position) => {
  expect(phaseWeekPosition({ start_date: '2026-03-02', status: 'active', ...length }, day)).toEqual(position)
})

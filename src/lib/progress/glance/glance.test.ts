/*
 * Checks the pure helpers behind a week at a glance, without rendering or requests. Stored
 * settings go through normalization and then into request parameters, so both steps are pinned
 * together. The formatters are compared as plain strings, and the choosing of questions and the
 * lines about a day of food are checked on small hand-made records.
 */
import { expect, test } from 'vitest'
import { chooseQuestion, DEFAULT_GLANCE_SETTINGS, glanceQueryParams, normalizeGlanceSettings } from './settings'
import {
  formatClockMinutes,
  formatCompactCount,
  formatGlanceValue,
  formatHoursGoal,
  formatStepsGoal,
  formatWeekDelta,
  nutritionDayLines,
  summarizeQuestionLabels,
} from './texts'
import type { GlanceNutritionDay } from './week'

test('stored settings of any shape become complete ones, and a request tells no choice from an empty one', () => {
  for (const stored of [null, 'settings', 7, []]) {
    expect(normalizeGlanceSettings(stored)).toEqual(DEFAULT_GLANCE_SETTINGS)
  }
  // Only known parts are read, so `luck` is dropped, while 0 and null count as hidden. The first
  // `energy` wins over its repeat, and entries without a usable key are skipped. The text '12'
  // passes because the range is compared as a number.
  const settings = normalizeGlanceSettings({
    show: { chart: 0, sleep: null, luck: true },
    questions: [{ key: 'energy' }, { key: 'energy', higher_is_worse: true }, { key: '' }, 'mood'],
    chart_metric: '',
    chart_range: '12',
  })
  expect(settings).toEqual({
    show: { ...DEFAULT_GLANCE_SETTINGS.show, chart: false, sleep: false },
    questions: [{ key: 'energy', higher_is_worse: false }],
    chart_metric: 'sys-weight',
    chart_range: 12,
  })
  expect(glanceQueryParams(settings)).toEqual({
    show: 'wellness,workouts,nutrition,steps',
    questions: '[{"key":"energy","higher_is_worse":false}]',
    chart: 'sys-weight',
    range: '12w',
  })
  expect(glanceQueryParams(DEFAULT_GLANCE_SETTINGS).questions).toBe('default')
  // A list with nothing usable in it is still a choice, so it goes out as '[]' and not as
  // 'default'.
  expect(glanceQueryParams(normalizeGlanceSettings({ questions: [null] })).questions).toBe('[]')
  expect(normalizeGlanceSettings({ chart_range: 6 }).chart_range).toBe(8)
})

// The first column holds finished results, as the calls run while the table is built. 999.6 is
// rounded before the check against 1000, hence '1k'. A delta of −0.04 shows no digit but zero and
// so gets '±'. Four labels are too many however short, and one of 37 characters exceeds the limit
// of 34.
test.each([
  [formatCompactCount(999.4), '999'],
  [formatCompactCount(999.6), '1k'],
  [formatCompactCount(8000), '8k'],
  [formatCompactCount(12345), '12.3k'],
  [formatCompactCount(-1500), '-1.5k'],
  [formatCompactCount(8450), '8.5k'],
  [formatGlanceValue(84.25, 'kg', 1), '84.3'],
  [formatGlanceValue((68.8 + 68.1) / 2, 'kg', 1), '68.5'],
  [formatGlanceValue(null, 'kg', 1), '-'],
  [formatWeekDelta(-0.43, 'kg', 1), '−0.4 kg vs week before'],
  [formatWeekDelta(0, 'kg', 1), '±0.0 kg vs week before'],
  [formatWeekDelta(-0.04, 'kg', 1), '±0.0 kg vs week before'],
  [formatWeekDelta(1234, 'steps', 0), '+1.2k vs week before'],
  [formatWeekDelta(0.3, '/10', 1), '+0.3 vs week before'],
  [formatWeekDelta(null, 'kg', 1), null],
  [formatStepsGoal(8000, 10000), '8-10k'],
  [formatStepsGoal(7500, 10000), '7.5-10k'],
  [formatStepsGoal(500, 800), '500-800'],
  [formatStepsGoal(8000, 8000), '8k'],
  [formatStepsGoal(null, 12000), '12k'],
  [formatStepsGoal(null, null), ''],
  [formatHoursGoal(7, 9), '7-9 h'],
  [formatHoursGoal(7.5, null), '7.5 h'],
  [formatClockMinutes(1410), '23:30'],
  [summarizeQuestionLabels(['Energy', 'Mood', 'Stress']), 'Energy, Mood, Stress'],
  [summarizeQuestionLabels(['Energy', 'Mood', 'Stress', 'Sleep']), '4 questions'],
  [summarizeQuestionLabels(['How rested did you feel this morning?']), '1 question'],
])('%j reads %j', (text, expected) => expect(text).toBe(expected))

test('a tick of somebody who may not view check-ins leaves the chosen questions of the check-in alone', () => {
  const question = (key: string, selected: boolean) => ({ key, selected, higher_is_worse: false })
  const settings = { questions: ['plan', 'energy'].map((key) => ({ key, higher_is_worse: true })) }
  const offered = [question('mood', false), question('energy', true)]
  // `energy` keeps the stored direction over the offered one, and `plan`, which isn't offered,
  // goes to the end.
  expect(chooseQuestion(settings, offered, 'mood', { selected: true })).toEqual([
    { key: 'mood', higher_is_worse: false },
    { key: 'energy', higher_is_worse: true },
    { key: 'plan', higher_is_worse: true },
  ])
})

test('the lines about a day of eating', () => {
  const day: GlanceNutritionDay = {
    date: '2026-01-05',
    status: 'partial',
    calories: 1850.6,
    goal_calories: 2000,
    macros: { protein: 'on', carbs: 'near', fat: null },
  }
  // Null has to be passed explicitly for no known today, since leaving it out means 8 January.
  const lines = (changes: Partial<GlanceNutritionDay>, today: string | null = '2026-01-08') =>
    nutritionDayLines({ ...day, ...changes }, today)
  // (1850.6 − 2000) / 2000 is about −7.5%. Fat is null and isn't judged, so only carbs are named.
  expect(lines({})).toEqual([
    { label: 'Mon 5 Jan' },
    { label: 'Calories 1,851 of 2,000', value: '−7.5%' },
    { label: 'off on Carbs' },
  ])
  const none = { protein: null, carbs: null, fat: null }
  expect(lines({ calories: 2000, macros: none }).slice(1)).toEqual([
    { label: 'Calories 2,000 of 2,000', value: '+0.0%' },
  ])
  // The date is compared before the status, so a day after today isn't called unlogged.
  expect(lines({ status: 'nodata' }, '2026-01-04').slice(1)).toEqual([{ label: 'not yet' }])
  expect(lines({ status: 'nodata' }, null).slice(1)).toEqual([{ label: 'not logged' }])
})

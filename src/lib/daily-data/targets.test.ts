/*
 * Checks how daily targets are picked, averaged over a week, worded and judged, and how changes
 * between two values are told. One column set, built once below, serves the target tests: its
 * steps question carries a goal of 8,000, which is what a day without a client's target falls back
 * to. The tests share no changing state, so their order doesn't matter.
 */
import { expect, test } from 'vitest'
import type { TargetDay } from '@/lib/training-log/statistics'
import { changeBetween, mostFrequentChoice } from './changes'
import type { DailyDataColumn } from './columnRecords'
import { buildDailyDataColumns } from './columns'
import { metricFieldFromCatalog } from './dailyLog'
import {
  type DailyDataTarget,
  missesTarget,
  shortTargetText,
  targetForColumn,
  targetSentence,
  weekTargetForColumn,
} from './targets'

const columns = buildDailyDataColumns({
  fields: [{ ...metricFieldFromCatalog('sys-steps', 0)!, goal_value: 8000 }],
  habits: [],
})
const column = (key: string) => columns.find((one) => one.key === key) as DailyDataColumn
const steps = column('sys-steps')
/**
 * A day with only the targets a case needs; the date plays no part in which target is chosen.
 */
const day = (targets: Partial<TargetDay>) => ({ date: '2026-03-02', ...targets })

test("the client's target of the day comes before that of the question", () => {
  expect(targetForColumn(steps, day({ steps: { min: 10000, max: 12000 } }), null)).toMatchObject({ kind: 'range' })
  // Equal bounds make no range: they count as a minimum, so 9,500 steps would still meet this one.
  expect(targetForColumn(steps, day({ steps: { min: 9000, max: 9000 } }), null)).toEqual({ kind: 'gte', value: 9000 })
  expect(targetForColumn(steps, null, null)).toEqual({ kind: 'gte', value: 8000 })

  const nutrition = (calories: number, tolerance_pct: number | null) =>
    day({ nutrition: { calories, protein: null, carbs: null, fats: null, tolerance_pct } })
  const near = (calories: number, own: number | null, account: number | null) =>
    targetForColumn(column('auto_calories'), nutrition(calories, own), account)
  // A calorie target of 0 is no target, whatever the tolerances say.
  expect(near(0, 5, 5)).toBeNull()
  // The day's own tolerance wins if it is positive; 0 falls through to the account's 7, and with
  // neither set the default of 5 holds.
  expect([near(2000, 10, 7), near(2000, 0, 7), near(2000, null, null)]).toMatchObject([
    { tolerance: 10 },
    { tolerance: 7 },
    { tolerance: 5 },
  ])
})

test('a week has the mean of its targets, or the newest when they are of different kinds', () => {
  // The first day gives a minimum and the last a range, which have no common mean; the empty day
  // between them is skipped.
  const mixed = [day({ steps: { min: 8000, max: null } }), null, day({ steps: { min: 9000, max: 10000 } })]
  expect(weekTargetForColumn(steps, mixed, null)).toEqual({ kind: 'range', min: 9000, max: 10000 })
  const cardio = (min: number, max: number | null) =>
    day({ cardio: { minutes_per_week: min, minutes_max_per_week: max, sessions_per_week: null } })
  // The minimum is the mean of 100 and 151, 125.5, rounded to 126. Only one of the two has a
  // maximum, so the week gets none.
  expect(weekTargetForColumn(column('auto_cardio'), [cardio(100, 120), cardio(151, null)], null)).toEqual({
    kind: 'week_minutes',
    min: 126,
    max: null,
  })
})

test.each<[DailyDataTarget, string, string, number, boolean]>([
  [{ kind: 'gte', value: 8000 }, '≥8k', 'Target ≥ 8k', 7999, true],
  [{ kind: 'gte', value: 7500 }, '≥7,500', 'Target ≥ 7,500', 7500, false],
  [{ kind: 'near', value: 2100, tolerance: 7.5 }, '2,100', 'Target 2,100 ±7.5%', 2300, true],
  [{ kind: 'week_minutes', min: 90, max: null }, '≥1h 30′/wk', 'Target ≥ 1h 30′ per week', 90, false],
])('%j', (target, short, sentence, value, misses) => {
  // The steps column shortens full thousands in the first two rows; the other two kinds are worded
  // alike for every column.
  expect([shortTargetText(target, steps), targetSentence(target, steps)]).toEqual([short, sentence])
  expect(missesTarget(target, value)).toBe(misses)
})

test('changes are told in the words of their kind, and coloured by what is good', () => {
  expect(changeBetween(5, 0, 'up')).toMatchObject({ text: '▲ new', className: 'text-success' })
  // A difference of 0.05% is too small to be told as a change.
  expect(changeBetween(100.05, 100, 'up')).toMatchObject({ text: '= same', same: true })
  expect(changeBetween(90, 120, 'down', 'minutes')).toMatchObject({ text: '▼30′', className: 'text-success' })
  expect(changeBetween(60, 40, 'neutral', 'points').text).toBe('▲20 pts')
  const options = ['a', 'b'].map((value) => ({ value, label: value.toUpperCase() }))
  // Both answers occur twice: the tie goes to "a", though "b" was given first.
  expect(mostFrequentChoice(['b', 'a', 'b', 'a'], options)).toEqual({ value: 'a', label: 'A', count: 2 })
})

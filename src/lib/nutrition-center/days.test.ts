/*
 * Pins how logged values become days, weeks and the rows of a weekly table. sumNutritionDays turns
 * metric entries into days, weekWindow sets which dates count, and the row helpers compare the
 * days with goals that may change within the week. The fixtures fill in a whole goal or day, so a
 * case states just the numbers it depends on. The last test follows feelings from the choice of
 * metrics to their weekly summary.
 */
import { expect, test } from 'vitest'
import type { GoalValues } from '@/lib/nutrition/macroStatus'
import { daysLoggedText, type NutritionDay, sumNutritionDays, weekWindow } from './days'
import { feelingMetrics, feelingsInUse, summarizeFeelingWeek } from './feelings'
import { countDaysOnTarget, macroWeekRow, waterWeekRow, weekGoalSummary } from './weekRows'

const goal = (calories: number, more: Partial<GoalValues> = {}): GoalValues => ({
  calories,
  protein: 150,
  carbs: 200,
  fats: 60,
  fiber: 30,
  ...more,
})
const day = (date: string, more: Partial<NutritionDay> = {}): NutritionDay => ({
  date,
  calories: 2000,
  protein: 150,
  carbs: 230,
  fat: 60,
  fiber: 30,
  water: null,
  ...more,
})

test('values of a day are added up; water alone makes a day without food, and macros may be unknown', () => {
  const entry = (metric_key: string, recorded_date: string, value: number | null) => ({
    metric_key,
    recorded_date,
    value,
  })
  // The entries come out of date order on purpose, since the result has to be sorted. Hunger has
  // no field of its own, yet it still makes a day, with 0 calories.
  const days = sumNutritionDays([
    entry('sys-water', '2026-03-03', 0),
    entry('sys-calories', '2026-03-02', 600),
    entry('sys-calories', '2026-03-02', 700),
    entry('sys-fats', '2026-03-02', 20),
    entry('sys-hunger', '2026-03-01', 4),
  ])
  expect(days.map(({ date, calories, fat, water }) => [date, calories, fat, water])).toEqual([
    ['2026-03-01', 0, null, null],
    ['2026-03-02', 1300, 20, null],
    ['2026-03-03', 0, null, 0],
  ])
})

test('a week begins on the client’s day and ends today', () => {
  const week = weekWindow(new Date(2026, 2, 5), 3)
  expect([week.start, week.end, week.soFar.length, week.isCurrent]).toEqual(['2026-03-04', '2026-03-10', 2, true])
  expect(daysLoggedText(1, week)).toBe('1 of 2 days logged so far')
  // One week back all seven days have passed, so soFar is full and the week is no longer current.
  const last = weekWindow(new Date(2026, 2, 5), 3, 1)
  expect([last.start, last.soFar.length, last.isCurrent]).toEqual(['2026-02-25', 7, false])
})

test('each day is judged by its own goal, and the week by the mean of its goals', () => {
  const goals: Record<string, GoalValues> = {
    '2026-03-02': goal(2000),
    '2026-03-03': goal(2500, { tolerance_pct: 10 }),
  }
  const goalFor = (date: string) => goals[date] ?? null
  // The third day has no goal and the fourth has no calories, which leaves two days to judge. 2300
  // is 8% under 2500: within that day's own tolerance of 10, but outside the general 5.
  const days = [
    day('2026-03-02'),
    day('2026-03-03', { calories: 2300, protein: 100 }),
    day('2026-03-04'),
    day('2026-03-05', { calories: 0, water: 2 }),
  ]
  expect(countDaysOnTarget(days, goalFor, 5, 'us')).toEqual({
    hit: 2,
    judged: 2,
    caloriesHit: 2,
    caloriesJudged: 2,
    macrosHit: 1,
    macrosJudged: 2,
  })
  const summary = weekGoalSummary(['2026-03-02', '2026-03-03'], goalFor, 5)
  expect(summary).toMatchObject({ goal: { calories: 2250, tolerance_pct: 10 }, tolerance: 10, changed: true })
  expect(weekGoalSummary(['2026-03-04'], goalFor, 7)).toMatchObject({ goal: null, tolerance: 7, changed: false })
  const row = macroWeekRow(days, [day('2026-02-24', { protein: 119.6 })], 'protein', { summary, goalFor, basis: 'us' })
  expect(row).toMatchObject({ goal: 150, tone: 'near', within: 1, judged: 2 })
  // The day without calories is left out: (150 + 100 + 150) / 3 = 133.33. The difference is taken
  // between rounded means, 133 − 120 = 13; unrounded, 13.73 would give 14.
  expect(row.avg).toBeCloseTo(133.33, 1)
  // 133 g after 120 g, as the two weeks show them.
  expect(row.diffVsPrev).toBe(13)
})

test('a goal for fibre that comes within a week leaves the carbohydrate as it is read', () => {
  const goalFor = (date: string) =>
    date < '2026-03-04' ? goal(2000, { carbs: 200, fiber: null }) : goal(2000, { carbs: 170, fiber: 30 })
  // The mean of the bare carbohydrate goals would be 190. With the fibre added back, 170 + 30, the
  // third day also reads 200.
  const summary = weekGoalSummary(['2026-03-02', '2026-03-03', '2026-03-04'], goalFor, 5)
  expect(macroWeekRow([], [], 'carbs', { summary, goalFor, basis: 'us' }).goal).toBe(200)
})

// The deviation is measured from the nearer edge of the range: 0.3 over 3.5 is 8.6%, and 0.3 under
// 2.5 is −12%.
test.each([
  [3.5, 0, 'on'],
  [3.8, 8.6, 'near'],
  [2.2, -12, 'off'],
])('%s litres of water against 2.5 to 3.5', (water, deviation, tone) => {
  const row = waterWeekRow([day('2026-03-02', { water, calories: 0 })], [], ['2026-03-02'], () => ({
    low: 2.5,
    high: 3.5,
  }))!
  expect(row.deviationPct).toBeCloseTo(deviation, 1)
  expect([row.tone, row.judged]).toEqual([tone, 1])
})

test('a coach’s own metric stands for satiety when nobody answers the built-in one; choices count by their answer', () => {
  const known = feelingMetrics([
    { key: 'sys-satiety', name: 'Satiety', input_type: 'scale_10' },
    { key: 'full', name: 'Fullness after dinner', input_type: 'select_3' },
    { key: 'steps', name: 'Steps', input_type: 'number' },
    { key: 'hungry', name: 'ΠΕΙΝΑ', input_type: 'scale_5' },
  ])
  expect(known.map(({ label }) => label)).toEqual(['Satiety', 'Satiety', 'Hunger'])
  const entries = ['good', 'Good ', 'bad'].map((text, at) => ({ date: `2026-03-0${at + 1}`, value: at, text }))
  // The built-in metric has no entries here, so the coach's own one takes its place. Hunger has no
  // answers either and yields nothing, which makes satiety the first result.
  const [satiety] = feelingsInUse(known, (key) => (key === 'full' ? entries : []))
  expect(satiety).toMatchObject({ key: 'full', label: 'Satiety', kind: 'choice', max: 2 })
  const dates = entries.map(({ date }) => date)
  expect(summarizeFeelingWeek(entries, dates, 'choice', 2)).toEqual({
    kind: 'choice',
    label: 'Good',
    count: 2,
    days: 3,
  })
  expect(summarizeFeelingWeek(entries, dates, 'scale', 10)).toEqual({ kind: 'scale', avg: 1, days: 3, max: 10 })
})

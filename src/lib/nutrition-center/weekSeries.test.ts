/*
 * Checks the weekly nutrition series, the maintenance estimate built on it, the slope and the
 * split into training and rest days. The tests share one set of inputs, with a constant intake and
 * an evenly falling weight, and replace only the parts they are about. The fixed day is a Thursday
 * in weeks that start on Monday, so the current week is a partial one.
 */
import { expect, test } from 'vitest'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import type { NutritionDay } from './days'
import {
  buildWeekSeries,
  estimateMaintenance,
  leastSquaresSlope,
  splitTrainingRestDays,
  type WeekSeriesInput,
} from './weekSeries'

const TODAY = '2026-03-05'
const day = (date: IsoDay, calories: number): NutritionDay => ({
  date,
  calories,
  protein: 150,
  carbs: 200,
  fat: 60,
  fiber: 25,
  water: null,
})
const daysBack = Array.from({ length: 60 }, (_, ago) => shiftIsoDate(TODAY, -ago))

/** Eats 2,000 a day and loses half a kilogram a week. */
const steady: WeekSeriesInput = {
  today: TODAY,
  weekStartsOn: 1,
  count: 8,
  dailyData: daysBack.map((date) => day(date, 2000)),
  goalFor: () => ({ calories: 2050, protein: 150, carbs: 175, fats: 60, fiber: 25 }),
  accountDefault: 5,
  // The index is the number of days ago, so each day back adds 1/14 kg: 80 today, 80.5 a week ago.
  weightOf: (date) => 80 + daysBack.indexOf(date) / 14,
  weekWeight: () => undefined,
  feelings: () => ({ hunger: null, satiety: null }),
}

test('the maintenance comes from four full weeks with enough food logs and weigh-ins', () => {
  const weeks = buildWeekSeries(steady)
  const estimate = estimateMaintenance(weeks, steady.weightOf)
  expect(estimate).toMatchObject({ ok: true, intake: 2000, intakeDays: 28, weighIns: 28 })
  expect(estimate.slopePerWeek).toBeCloseTo(-0.5)
  // A loss of 1/14 kg a day is worth 7700 / 14 = 550 kcal, which comes on top of the 2,000 eaten.
  expect(estimate.maintenance).toBeCloseTo(2550)
  // Monday to Thursday have passed, hence four weigh-ins.
  expect(weeks.at(-1)).toMatchObject({ isCurrent: true, tone: 'on', weighIns: 4 })

  // Four weeks, the current one among them, leave only three full ones.
  const short = buildWeekSeries({ ...steady, count: 4 })
  expect(estimateMaintenance(short, steady.weightOf)).toMatchObject({ ok: false, maintenance: null })
  const weighedOnMondays = (date: IsoDay) => (new Date(`${date}T12:00`).getDay() === 1 ? steady.weightOf(date) : null)
  const rarely = estimateMaintenance(buildWeekSeries({ ...steady, weightOf: weighedOnMondays }), weighedOnMondays)
  // One weigh-in is too few for each week, though the four points together still give a slope.
  expect(rarely).toMatchObject({ ok: false, weighIns: 4, maintenance: null })
  expect(rarely.slopePerWeek).toBeCloseTo(-0.5)
})

test('weeks without a weight are passed over, and the server’s average comes first', () => {
  const known: Record<string, number> = { '2026-02-09': 81, '2026-02-23': 80.2 }
  const weeks = buildWeekSeries({ ...steady, count: 4, weightOf: () => null, weekWeight: (start) => known[start] })
  expect(weeks.map(({ weight }) => weight)).toEqual([81, null, 80.2, null])
  // 80.2 is held against 81, across the empty week between them.
  expect(weeks[2]!.weightChange).toBeCloseTo(-0.8)
  expect(
    leastSquaresSlope([
      [0, 80],
      [7, 79.8],
      [14, 79.6],
    ]),
  ).toBeCloseTo(-0.02857, 5)
  expect(
    leastSquaresSlope([
      [3, 80],
      [3, 79],
    ]),
  ).toBeNull()
})

test('training days and rest days are held against their own goals', () => {
  const weeks = buildWeekSeries({ ...steady, count: 2, dailyData: [day('2026-03-02', 2400), day('2026-03-03', 1800)] })
  const goalFor = (date: IsoDay) => ({ ...steady.goalFor(date)!, calories: date === '2026-03-02' ? 2400 : 2000 })
  const { training, rest } = splitTrainingRestDays(weeks, (date) => date === '2026-03-02', goalFor, 5, 'us')
  expect(training).toMatchObject({ n: 1, calories: { avg: 2400, deviationPct: 0, tone: 'on' } })
  // The goal's 175 g of carbohydrate and 25 g of fibre make 200 on this basis.
  expect(rest).toMatchObject({ n: 1, calories: { avg: 1800, deviationPct: -10, tone: 'near' }, carbs: { goal: 200 } })
})

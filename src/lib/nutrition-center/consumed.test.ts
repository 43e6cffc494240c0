/*
 * Checks how daily targets are joined into goal periods, and how the food eaten is then averaged
 * per day, week, month or year beside those goals. Most tests stay within March 2026.
 */
import { expect, test } from 'vitest'
import type { TargetDay } from '@/lib/training-log/statistics'
import { consumedPeriods, deviationTone, goalDays, goalPeriodsFromTargets } from './consumed'
import type { NutritionDay } from './days'

/**
 * Lays the stretches end to end from 1 March, so together they must not exceed 31 days.
 */
const targets = (...stretches: [days: number, calories: number | null][]): TargetDay[] =>
  stretches
    .flatMap(([days, calories]) => Array.from({ length: days }, () => calories))
    .map((calories, at) => ({
      date: `2026-03-${String(at + 1).padStart(2, '0')}`,
      nutrition: calories === null ? null : { calories, protein: 150, carbs: 200, fats: 60, fiber: 0 },
    }))

const day = (date: string, calories: number): NutritionDay => ({
  date,
  calories,
  water: 2,
  protein: calories / 20,
  carbs: 200,
  fat: 60,
  fiber: 30,
})

const march = { from: '2026-03-01', to: '2026-03-31' }

test('days with the same goal are one period, open at the end of what was read', () => {
  const spans = (days: TargetDay[]) =>
    goalPeriodsFromTargets(days, 'anna').map((one) => [one.goal_calories, one.effective_from, one.effective_to])
  // The last day has no goal, so the second period keeps its end. Below, a day without a goal
  // splits two equal stretches, and the later one stays open because it reaches the last day read.
  expect(spans(targets([10, 2000], [10, 1800], [1, null]))).toEqual([
    [2000, '2026-03-01', '2026-03-10'],
    [1800, '2026-03-11', '2026-03-20'],
  ])
  expect(spans(targets([2, 1800], [1, null], [2, 1800]))).toEqual([
    [1800, '2026-03-01', '2026-03-02'],
    [1800, '2026-03-04', null],
  ])
})

test('a period tells a usual day on which food was logged, against the goals of all its days', () => {
  const goals = goalPeriodsFromTargets(targets([5, 2000], [10, 1800]), 'anna')
  const days = [day('2026-03-02', 2000), day('2026-03-03', 0), day('2026-03-04', 2200), day('2026-03-10', 0)]
  const weeks = consumedPeriods(days, 'weekly', march, goals, 1)
  expect(weeks.map((row) => row.periodLabel).slice(0, 2)).toEqual(['23 Feb - 1 Mar 2026', '2 Mar - 8 Mar 2026'])
  // Water alone is no food.
  expect(weeks.map((row) => row.calories)).toEqual([null, 2100, null, null, null, null])
  // The goal changes on 6 March, within this week. All seven days count here, also those without
  // food, while the 2,100 eaten is the mean of two logged days.
  expect(weeks[1]!.goalCalories).toBeCloseTo((2000 * 4 + 1800 * 3) / 7)
  // A goal of 0 counts as none.
  expect(weeks[1]!.goalFiber).toBeNull()

  expect(consumedPeriods(days, 'daily', march, goals)).toHaveLength(31)
  expect(consumedPeriods(days, 'monthly', march, goals)).toMatchObject([{ periodLabel: 'March 2026', calories: 2100 }])
  expect(consumedPeriods(days, 'yearly', march, goals)).toMatchObject([{ periodKey: '2026', protein_g: 105 }])
})

test('amounts are tinted by fixed steps, and goals are read three years back at most', () => {
  // These miss 2,000 by 5%, 12.5% and 17.5%; exactly 5% is still on target.
  const tones = [1900, 1750, 1650, null].map((kcal) => deviationTone(kcal, 2000))
  expect([...tones, deviationTone(1900, 0)]).toEqual(['on', 'near', 'off', null, null])
  // 1,095 days before 31 March 2026 is 1 April 2023, as 2024 had a leap day.
  expect(goalDays({ ...march, from: '2021-01-01' })).toEqual({ from: '2023-04-01', to: '2026-03-31' })
  expect(goalDays(march).from).toBe('2026-03-01')
})

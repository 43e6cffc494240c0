/*
 * Checks how amounts are judged against a nutrition goal and how the resulting bands are worded.
 * Many cases sit right on a limit, so that the text a coach reads and the status of a day can't
 * drift apart. The others cover absent goals, stored texts and the choice of a tolerance.
 */
import { expect, test } from 'vitest'
import {
  dayGoalOutcome,
  formatCalorieGoalLine,
  formatCaloriesVsGoal,
  formatCalorieTargetLine,
  formatGoalRanges,
  macroStatus,
  macroStatuses,
  parseNutritionGoal,
  resolveTolerancePct,
} from './macroStatus'

/**
 * Fat has no goal, and the 30 g of fibre make the two carbohydrate bases differ.
 */
const goal = { calories: 2000, protein: 150, carbs: 200, fats: null, fiber: 30 }

// 5 % of 2000 is 100, so "on" ends at 2100 and "near", at twice that, ends at 2200.
test.each([
  [2100, 2000, 5, 'on'],
  [2101, 2000, 5, 'near'],
  [2200, 2000, 5, 'near'],
  [2201, 2000, 5, 'off'],
  [0, 2000, 5, 'off'],
  // 5 % of 140 is 7, though not in floating point.
  [147, 140, 5, 'on'],
  [1000, 0, 5, null],
  [1000, null, 5, null],
] as const)('%s against a goal of %s ± %s % is "%s"', (actual, target, tolerance, status) => {
  expect(macroStatus(actual, target, tolerance)).toBe(status)
})

test('more protein than the goal is fine where only a shortfall counts', () => {
  expect([100, 300].map((grams) => macroStatus(grams, 150, 5, { downOnly: true }))).toEqual(['off', 'on'])
})

test('carbs are measured on the basis that is shown; a macro without a goal has no status', () => {
  const totals = { calories: 2000, protein: 150, carbs: 230, fat: 60 }
  // With fibre the goal is 200 + 30 = 230 g, which the day meets. Without it, 230 g is 30 over
  // 200, beyond the 20 g that are still near.
  expect(macroStatuses(totals, goal, 5, 'us')).toEqual({ protein: 'on', carbs: 'on', fat: null })
  expect(macroStatuses(totals, goal, 5, 'eu')).toEqual({ protein: 'on', carbs: 'off', fat: null })
  expect(formatGoalRanges(goal, 5, 'us')).toBe(
    'Calories 1,900–2,100 kcal · Protein 143–158 g · Carbs 219–242 g · Fiber 29–32 g',
  )
})

test('a day inside the calories that the coach reads is on target, and one outside them is not', () => {
  // The band is rounded inwards: 1809.75 to 2000.25 becomes 1,810–2,000.
  expect(formatCalorieGoalLine(1905, 5)).toBe('goal 1,905 kcal · on target 1,810–2,000 (±5%)')
  expect(formatCalorieTargetLine({ calories: 1900 }, 5)).toBe('on target ±5% (1,805–1,995 kcal)')
  expect([1804, 1805, 1995, 1996].map((kcal) => macroStatus(kcal, 1900, 5))).toEqual(['near', 'on', 'on', 'near'])
})

test('a day without food is no missed day', () => {
  // 2150 is 150 off, between the limits of 100 and 200.
  expect([0, 2000, 2150, 3000].map((calories) => dayGoalOutcome({ calories }, goal, 5))).toEqual([
    'nodata',
    'hit',
    'partial',
    'miss',
  ])
  expect(dayGoalOutcome({ calories: 2000 }, null, 5)).toBe('nogoal')
})

test('stored values may be texts; a goal of nothing but zeros is none', () => {
  expect(parseNutritionGoal({ calories: '2000', protein: '', tolerance_pct: '7.5' })).toEqual({
    calories: 2000,
    protein: null,
    carbs: null,
    fats: null,
    fiber: null,
    tolerance_pct: 7.5,
  })
  expect(parseNutritionGoal({ calories: 0, protein: '0' })).toBe(null)
  expect([resolveTolerancePct({ tolerance_pct: 3 }, 8), resolveTolerancePct({}, 8), resolveTolerancePct(null)]).toEqual(
    [3, 8, 5],
  )
})

test('calories that nearly match their goal are said to match it', () => {
  // The rounded figures 2100 and 2000 differ by 100; the exact ones differ by 100.8, which would
  // read as 101.
  expect(formatCaloriesVsGoal(2100.4, 1999.6), 'the difference of the figures beside it').toBe('+100 kcal vs goal')
  expect([2050, 2051, 1800, 0].map((calories) => formatCaloriesVsGoal(calories, 2000))).toEqual([
    'matches goal',
    '+51 kcal vs goal',
    '−200 kcal vs goal',
    null,
  ])
})

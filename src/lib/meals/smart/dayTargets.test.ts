/*
 * Pins down the arithmetic that turns a goal and the coach's settings into days and meals. The
 * cases go from sharing out one total, through balancing a week and summing meals, to moving a
 * split and copying a day. Where settings are needed, changes are laid over the defaults, so the
 * expected numbers depend on those too.
 */
import { expect, test } from 'vitest'
import {
  apportion,
  copyDayToAll,
  dayTypes,
  effectiveDayTypes,
  mealTable,
  moveSplitLine,
  toleranceNeed,
  usualSplit,
  weekLine,
} from './dayTargets'
import { mealNamesFor, SMART_BUILDER_DEFAULTS, type SmartBuilderSettings } from './settings'

const GOAL = { kcal: 2000, p: 150, c: 200, f: 67 }
const settings = (changes: Partial<SmartBuilderSettings> = {}) => ({ ...SMART_BUILDER_DEFAULTS, ...changes })

test('meals share the day out in whole numbers that add up', () => {
  // Rounded down, the shares make 151 of 153; the two left over go to the largest fractions, .572
  // and .416.
  expect(apportion(152.6, [22, 31, 31, 16])).toEqual([34, 47, 47, 25])
  expect([2, 3, 4, 5, 6].map((count) => usualSplit(mealNamesFor(count)))).toEqual([
    [42, 58],
    [27, 37, 36],
    [22, 31, 31, 16],
    [19, 14, 27, 14, 26],
    [17, 13, 23, 12, 23, 12],
  ])
})

test('training days get more and rest days less, so that the week stays at the goal', () => {
  const tr = settings({ dmode: 'tr' })
  const [training, rest] = dayTypes(tr, GOAL) as [any, any]
  expect(training.T.c - rest.T.c).toBeCloseTo(75)
  expect(weekLine(tr, GOAL, [training, rest])).toMatchObject({ lead: 'A week with 4 training days averages' })
  expect(weekLine(tr, GOAL, [training, rest])!.avg).toBeCloseTo(2000)
  // A rest day loses 42.9 g of carbs, about 171 kcal or 8.6% of the goal, rounded up to 9.
  expect(toleranceNeed(GOAL, training, rest).need).toBe(9)

  const typed = settings({ dmode: 'tr', dayset: { T: { p: 180 } } })
  const [own, other] = dayTypes(typed, GOAL) as [any, any]
  // (7 × 150 − 4 × 180) / 3 = 110.
  expect(other.T.p).toBeCloseTo(110)
  expect(own.T.kcal).toBeCloseTo(training.T.kcal + 120)
  // Nobody eats less than nothing.
  expect(dayTypes(settings({ dmode: 'tr', diff: 800, perWeek: 6 }), { ...GOAL, c: 100 })[1]!.T.c).toBe(0)
})

test('a meal with numbers of its own makes the day the sum of its meals', () => {
  const own = settings({
    mmode: 'meals',
    mB: { same: { Breakfast: { p: 60, c: 44, f: 15 }, Brunch: { p: 9, c: 9, f: 9 } } },
  })
  const [day] = effectiveDayTypes(own, GOAL)
  // Brunch isn't among this day's meals, so its numbers are ignored. Lunch and dinner sizes tie at
  // 46.5 g, and the spare gram goes to the earlier.
  expect(mealTable(own, day!).rows.map((row) => row.p)).toEqual([60, 47, 46, 24])
  expect(day!.T.p).toBe(177)
  expect(mealTable(own, day!).rows.reduce((sum, row) => sum + row.kcal, 0)).toBeCloseTo(day!.T.kcal)
})

test('a line of the split stops before a meal vanishes', () => {
  const split = [22, 31, 31, 16]
  expect(moveSplitLine(split, 1, 40)).toEqual([22, 18, 44, 16])
  // The two meals end at 84, so the line stops at 79.
  expect(moveSplitLine(split, 1, 80)).toEqual([22, 57, 5, 16])
  expect(moveSplitLine(split, 3, 80)).toEqual(split)
})

test('a day copied to all others takes away what it doesn’t have itself, and leaves their names', () => {
  const copied = copyDayToAll(
    settings({
      dmode: 'custom',
      days: 3,
      custom: [
        { name: 'Gym', meals: 5 },
        { name: 'Work', meals: 3 },
      ],
      dayset: { c0: { p: 170 }, same: { p: 1 } },
      split: { c1: [50, 25, 25] },
    }),
    'c0',
  )
  expect(copied.custom).toEqual([
    { name: 'Gym', meals: 5 },
    { name: 'Work', meals: 5 },
    { name: 'Day 3', meals: 5 },
  ])
  expect(copied.dayset).toEqual({ c0: { p: 170 }, c1: { p: 170 }, c2: { p: 170 }, same: { p: 1 } })
  // The source has no split, so c1 loses its own.
  expect(copied.split).toEqual({})
})

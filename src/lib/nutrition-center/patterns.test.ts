/*
 * Pins the thresholds and exclusions of the pattern finders with small hand-made periods. The days
 * and meals come from two builders, day and meal, and goalFor gives each date the same 2000 kcal,
 * so percentages can be checked in the head. Several cases sit exactly on a limit, which fixes
 * whether the limit itself counts.
 */
import { expect, test } from 'vitest'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import type { FoodDiaryMeal } from './diary'
import {
  caloriesByMealPosition,
  findHalfDays,
  findHighDays,
  findWeekdaysAboveTarget,
  frequentMeals,
  type PeriodDay,
  satietyAnswers,
  splitBySatiety,
  topProteinSources,
} from './patterns'

const MONDAY = '2026-03-02'
/**
 * Three meals and known foods are the default, so a test spells out only what makes its day
 * unusual.
 */
const day = (date: IsoDay, kcal: number, mealCount = 3, caloriesOnly = false): PeriodDay => ({
  date,
  kcal,
  mealCount,
  caloriesOnly,
})
const goalFor = () => ({ calories: 2000, protein: null, carbs: null, fats: null, fiber: null })

// The unlogged Sunday stays out of the median. 1000, 2000 and 2600 give 2000, so a high day starts
// at 2500 and only Saturday reaches it.
test('high days lie a quarter above the usual one', () => {
  const found = findHighDays([
    day(MONDAY, 1000),
    day('2026-03-03', 2000),
    day('2026-03-07', 2600),
    day('2026-03-08', 0),
  ])
  expect(found).toMatchObject({ median: 2000, logged: 3, avgHigh: 2600, avgOthers: 1500, weekdayText: 'Sat ×1' })
  expect(findHighDays([day(MONDAY, 0)])).toBeNull()
})

// Three of five is exactly the share of 0.6 and still counts; three of six is 0.5 and doesn't.
test.each([
  [5, [{ weekday: 'Mondays', above: 3, of: 5 }]],
  [6, []],
])('three of %s Mondays above the target', (mondays, expected) => {
  // 2300 is 15% above the target, past the 10% that a day must exceed.
  const days = Array.from({ length: mondays }, (_, at) => day(shiftIsoDate(MONDAY, 7 * at), at < 3 ? 2300 : 2000))
  expect(findWeekdaysAboveTarget(days, goalFor)).toMatchObject(expected)
})

test('a half day has under half its calories, or one meal where three are usual', () => {
  // 980 is 49% of the goal and 1000 exactly half, so only the first is short. The last day would
  // be too, but only its calories are known.
  const days = [day(MONDAY, 980), day('2026-03-03', 1900, 1), day('2026-03-04', 1000), day('2026-03-05', 500, 0, true)]
  expect(findHalfDays(days, goalFor).map(({ date, byCalories, byMeals }) => [date, byCalories, byMeals])).toEqual([
    [MONDAY, true, false],
    ['2026-03-03', false, true],
  ])
  // With two meals and one, three aren't usual, so the single meal proves nothing.
  expect(findHalfDays([day(MONDAY, 1900, 2), day('2026-03-03', 1900, 1)], goalFor)).toEqual([])
})

/**
 * Foods get 10 g, 20 g and so on by their place in the list. The sorted lower-case identity makes
 * "Rice & Chicken" and "chicken & rice" the same meal.
 */
const meal = (names: string[], more: Partial<FoodDiaryMeal> = {}) =>
  ({
    name: names.join(' & '),
    mode: 'free',
    kcal: 500,
    identity: names
      .map((name) => name.toLowerCase())
      .sort()
      .join('|'),
    foods: names.map((name, at) => ({ name, named: true, protein: 10 * (at + 1) })),
    bareTotal: false,
    ...more,
  }) as FoodDiaryMeal

test('repeated meals, sources of protein and the spread over a day', () => {
  const meals = [meal(['Rice', 'Chicken']), meal(['chicken', 'rice'], { mode: 'menu' }), meal(['Soup'])]
  expect(frequentMeals(meals)).toEqual([{ name: 'Rice & Chicken', count: 2, modes: { free: 1, menu: 1 } }])
  // Only the first two days count for protein: the third has bare calories and the fourth nothing.
  // Chicken's 20 g over two days make 10 g a day.
  const days = [day(MONDAY, 2000), day('2026-03-03', 2000), day('2026-03-04', 2000, 1, true), day('2026-03-05', 0)]
  expect(topProteinSources(meals, days, 1)).toMatchObject([{ name: 'Chicken', gramsPerDay: 10 }])
  expect(topProteinSources(meals, [])).toEqual([])
  const [first] = caloriesByMealPosition([
    {
      date: MONDAY,
      meals: [meal(['Soup'], { kcal: 1500 }), meal(['Rice'])],
      kcal: 2000,
      protein: 0,
      carbs: 0,
      fat: 0,
      caloriesOnly: false,
    },
  ])
  // 1500 of the day's 2000 kcal are 75%.
  expect(first).toEqual({ position: 1, avgSharePct: 75, avgKcal: 1500, count: 1 })
})

test('"not good" is no good answer, in English and in Greek', () => {
  const texts = ['good', 'Not good', 'Καλά', 'όχι καλά']
  const entries = texts.map((text, at) => ({ date: shiftIsoDate(MONDAY, at), value: null, text }))
  const answers = satietyAnswers(entries, { kind: 'choice', max: 3 })
  expect([...answers.values()].map(({ isGood }) => isGood)).toEqual([true, false, true, false])
  // 7 of 10 lies right on the share of 0.7 and counts as good.
  const scale = satietyAnswers([{ date: MONDAY, value: 7, text: null }], { kind: 'scale', max: 10 })
  expect(scale.get(MONDAY)).toEqual({ label: '7/10', isGood: true })
  // The days hold 1000, 1100, 1200 and 1300 kcal. The good answers fall on the first and third,
  // hence the average of 1100.
  const days = entries.map(({ date }, at) => day(date, 1000 + 100 * at))
  expect(splitBySatiety(days, (date) => answers.get(date))).toMatchObject({
    good: { count: 2, avgKcal: 1100 },
    notGood: { count: 2, days: [{ label: 'Not good' }, { label: 'Όχι καλά' }] },
  })
})

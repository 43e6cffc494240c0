/*
 * Checks the figures of a week against goals that change in the middle of it, from 2000 to 2400
 * kcal on Wednesday 4 March 2026. Most tests build a week and the one before it with weekWindow,
 * pass both to weekFiguresOf and compare only the fields that matter. Much turns on today: its
 * food counts in the averages at once, but it is judged only when its outcome is settled.
 */
import { expect, test } from 'vitest'
import type { IsoDay } from '@/lib/base/dates'
import { type NutritionDay, type WeekWindow, weeksBackTo, weekWindow } from './days'
import { biggestMiss, calorieScale, referenceGoal, weekFiguresOf } from './weekFigures'

/**
 * The macros are the same on each day, so a test varies only calories and water. With the basis
 * 'us', 200 g of carbs are expected to meet a goal of 175 g beside 25 g of fiber.
 */
const day = (date: IsoDay, calories: number, water: number | null = null): NutritionDay => ({
  date,
  calories,
  water,
  protein: 100,
  carbs: 200,
  fat: 50,
  fiber: 25,
})
/** From Wednesday on the client may eat more. */
const goalFor = (date: IsoDay) => ({
  protein: 100,
  carbs: 175,
  fats: 50,
  fiber: 25,
  calories: date < '2026-03-04' ? 2000 : 2400,
})

test('every day of a week is judged by its own goal, and water alone is no day of eating', () => {
  // Months count from 0 in Date, so this is 5 March. Going back 0 and 1 weeks gives the week from
  // Monday 2 March and the one before.
  const [week, before] = [0, 1].map((back) => weekWindow(new Date(2026, 2, 5), 1, back)) as [WeekWindow, WeekWindow]
  const dailyData = [
    ...[day('2026-02-24', 1800), day('2026-03-02', 2000), day('2026-03-03', 1700), day('2026-03-04', 2400)],
    day('2026-03-05', 0, 2),
  ]
  const figures = weekFiguresOf(week, before, {
    dailyData,
    goalFor,
    waterFor: () => null,
    today: '2026-03-05',
    accountDefault: 5,
    basis: 'us',
  })
  // The goal is the mean of the four days so far: 2000, 2000, 2400 and 2400 make 2200. The average
  // of 2033 is about 8% below it, hence 'near', although two of the three days hit their own
  // goals.
  expect(figures).toMatchObject({
    onTarget: { hit: 2, judged: 3, macrosHit: 3 },
    calories: { goal: 2200, tone: 'near' },
    caloriesBefore: 1800,
    miss: { date: '2026-03-03', difference: -300 },
    summary: { changed: true },
    water: { avg: 2 },
  })
  // Thursday has water but no calories, so it adds to the water average and not to the logged
  // days.
  expect(figures.logged).toHaveLength(3)
  // As far as the figures beside it say, and of days equally far from their goals the first.
  const missOn = (today: string) =>
    biggestMiss([day('2026-03-02', 2300.4), day('2026-03-03', 1700), day('2026-03-04', 400)], goalFor, today)
  // Wednesday is 2000 under but still running, so it is passed over. Monday's 300.4 is rounded to
  // 300 and ties with Tuesday's 300 under, and the earlier day stays.
  expect(missOn('2026-03-04')?.difference).toBe(300)
  // That day is over.
  expect(missOn('2026-03-05')?.date).toBe('2026-03-04')

  const byDate = new Map(dailyData.map((one) => [one.date, one]))
  expect(referenceGoal(week.dates, '2026-03-05', goalFor)).toBe(2400)
  expect(referenceGoal(week.dates, '2026-03-02', goalFor)).toBe(2000)
  // A quarter above the highest goal, 1.25 × 2400, is more than the fullest day's 2400.
  expect(calorieScale(week.dates, byDate, goalFor)).toBe(3000)
})

const WHOLE = [day('2026-03-02', 2000), day('2026-03-03', 2000)]
// The last two columns are the number of days judged and how far the decided average lies from the
// 2000 kcal of the week before; null means that nothing is decided yet.
test.each([
  ['after breakfast', [day('2026-03-04', 400, 0.5)], { avg: 400, tone: null, deviationPct: null }, 0, null],
  [
    'after two whole days',
    [...WHOLE, day('2026-03-04', 400, 0.5)],
    { avg: 4400 / 3, tone: 'on', withoutToday: true },
    2,
    0,
  ],
  ['once it is reached', [...WHOLE, day('2026-03-04', 2400, 2.5)], { tone: 'on', withoutToday: false }, 3, 133],
  ['once it is past the goal', [day('2026-03-04', 3000, 2.5)], { tone: 'off', withoutToday: false }, 1, 1000],
])('today is judged when it is decided: %s', (_, dailyData, calories, judged, against) => {
  const [week, before] = [0, 1].map((back) => weekWindow(new Date(2026, 2, 4), 1, back)) as [WeekWindow, WeekWindow]
  const figures = weekFiguresOf(week, before, {
    dailyData: [day('2026-02-24', 2000), ...dailyData],
    goalFor,
    waterFor: () => ({ low: 2, high: 3 }),
    today: '2026-03-04',
    accountDefault: 5,
    basis: 'us',
  })
  expect(figures).toMatchObject({ calories, onTarget: { judged }, protein: { judged } })
  // Once today reaches its goal it joins the mean: 2000, 2000 and 2400 average 2133, which is 133
  // more.
  expect(figures.decidedCalories === null ? null : Math.round(figures.decidedCalories - 2000)).toBe(against)
  // 2.5 has reached the lower bound of 2, so today's water is judged. 0.5 hasn't, and the other
  // days have no water, which leaves nothing to judge.
  expect(figures.water).toMatchObject(
    dailyData.at(-1)!.water === 2.5 ? { tone: 'on', judged: 1 } : { tone: null, judged: 0 },
  )
})

test('a day of which only the calories are known counts for these alone', () => {
  const [week, before] = [0, 1].map((back) => weekWindow(new Date(2026, 2, 5), 1, back)) as [WeekWindow, WeekWindow]
  // Null means unknown, unlike 0, which would pull the averages down.
  const bare = { protein: null, carbs: null, fat: null, fiber: null }
  const { calories, protein, fiber, onTarget } = weekFiguresOf(week, before, {
    dailyData: [day('2026-03-02', 1800), { ...day('2026-03-03', 2200), ...bare }],
    goalFor,
    waterFor: () => null,
    today: '2026-03-05',
    accountDefault: 5,
    basis: 'us',
  })
  // Calories average 1800 and 2200. Protein stays at 100 because the bare day is left out of its
  // mean and its count.
  expect([calories.avg, protein, fiber.avg]).toMatchObject([2000, { avg: 100, within: 1, judged: 1 }, 25])
  expect(onTarget).toMatchObject({ caloriesJudged: 2, macrosJudged: 1 })
})

test('the Center opens at the week of a date', () => {
  // 15 February is a Sunday, the last day of its week, so whole weeks are counted and not days
  // divided by seven.
  expect(weeksBackTo('2026-02-15', '2026-03-05', 1)).toBe(3)
  // Across the change to summer time, and in weeks from Friday.
  expect(weeksBackTo('2026-03-27', '2026-04-03', 5)).toBe(1)
  // A date in a later week gives a negative number.
  expect(weeksBackTo('2026-03-12', '2026-03-05', 1)).toBe(-1)
})

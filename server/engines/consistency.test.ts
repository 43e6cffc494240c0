/*
 * Checks what counts as due and as done, for workouts and for food, within one week seen from its
 * Thursday. Both counts come back as a pair, which `adherencePercent` turns into a percentage, or
 * null when nothing was due.
 */
import { expect, it } from 'vitest'
import { adherencePercent, nutritionAdherence, workoutAdherence } from './consistency'

// Monday to Sunday; today is Thursday.
const week = { from: '2026-03-02', to: '2026-03-08' }
const today = '2026-03-05'

it('counts workouts that were due, and today only once it is done', () => {
  const planned = (todayIsDone: boolean) => [
    { date: '2026-03-01', isDone: true },
    { date: '2026-03-02', isDone: true },
    { date: '2026-03-04', isDone: false },
    { date: today, isDone: todayIsDone },
    { date: '2026-03-07', isDone: false },
  ]
  // The 1st lies outside the week, today's isn't done and the 7th is to come, which leaves the 2nd
  // and the 4th.
  expect(workoutAdherence(planned(false), week, today)).toEqual({ due: 2, done: 1 })
  expect(workoutAdherence(planned(true), week, today)).toEqual({ due: 3, done: 2 })
  // With today on the 2nd, the missed 4th is not due yet, but the one done on the 5th counts
  // already: 2 of 2.
  expect(adherencePercent(workoutAdherence(planned(true), week, '2026-03-02'))).toBe(100)
  expect(adherencePercent(workoutAdherence([], week, today))).toBeNull()
})

it('asks for one week’s workouts in seven days of a program run in order, also across two weeks', () => {
  const of = (date: string, isDone: boolean) => ({ date, isDone, inOrder: { plan: 'runs', perWeek: 3 } })
  // Of the week before two were left, which were due on its last day.
  const before = [of('2026-02-24', true), of('2026-03-01', false), of('2026-03-01', false)]
  const thisWeek = [of('2026-03-02', true), of('2026-03-03', true), of('2026-03-04', true)]
  const lastSevenDays = { from: '2026-02-27', to: today }
  // Five are in the span, two of them missed. One week asks for 3, so 5 - 3 = 2 missed ones are
  // dropped.
  expect(workoutAdherence([...before, ...thisWeek], lastSevenDays, today)).toEqual({ due: 3, done: 3 })
  // Only three are in the span, no more than a week asks for, so both missed ones stay due.
  expect(workoutAdherence([...before, thisWeek[0]!], lastSevenDays, today)).toEqual({ due: 3, done: 1 })
  const theWeekBefore = { from: '2026-02-23', to: '2026-03-01' }
  expect(workoutAdherence([...before, ...thisWeek], theWeekBefore, today)).toEqual({ due: 3, done: 1 })
  const beside = { date: '2026-03-03', isDone: false }
  // A missed workout outside the order is never dropped, so it comes on top of the three.
  expect(workoutAdherence([...thisWeek, beside], lastSevenDays, today)).toEqual({ due: 4, done: 3 })
})

it('takes a day as kept when the calories are on target for its own goal', () => {
  const goal = (calories: number | null, tolerance_pct: number | null = null) => ({
    calories,
    protein: null,
    carbs: null,
    fats: null,
    tolerance_pct,
  })
  const cases: [number | undefined, ReturnType<typeof goal> | null, { due: number; done: number }][] = [
    [2100, goal(2000), { due: 1, done: 1 }],
    [2101, goal(2000), { due: 1, done: 0 }],
    [2101, goal(2000, 10), { due: 1, done: 1 }],
    [undefined, goal(2000), { due: 1, done: 0 }],
    [2000, goal(null), { due: 0, done: 0 }],
    [2000, null, { due: 0, done: 0 }],
  ]
  for (const [calories, target, adherence] of cases) {
    // The default tolerance of 5 percent reaches exactly 2100 for a goal of 2000. No food logged
    // counts as 0 calories and so as a missed day, while a day without a calorie goal isn't judged
    // at all.
    expect(nutritionAdherence([{ date: '2026-03-03', calories, goal: target }], week, today, 5)).toEqual(adherence)
  }
  // Half a day's food is no missed day.
  expect(nutritionAdherence([{ date: today, calories: 900, goal: goal(2000) }], week, today, 5)).toEqual({
    due: 0,
    done: 0,
  })
})

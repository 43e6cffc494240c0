/*
 * Checks how a program's workouts get their dates: phases become program weeks, workouts take
 * turns, and placed ones move off closed days. The start is a Thursday, so week one has days
 * before the program begins. The layout tests go through `laid`, which finds each workout's own
 * day with `dayOfPlace` before `layOnDays` settles the clashes.
 */
import { expect, test } from 'vitest'
import { dayOfPlace, layOnDays, phaseSpans, rotateWorkouts, type Slot, trainingDays, usualWeekdays } from './calendar'

const text = (slots: Slot[]) => slots.map(({ date, workoutId }) => `${date.slice(5)} ${workoutId}`)
// A Thursday, in a week that began on Monday 3 March.
const dates = { start: '2025-03-06', weekStartsOn: 1 as const }
const [MONDAY, WEDNESDAY, FRIDAY] = [1, 3, 5]

test('phases follow one another in whole weeks', () => {
  const phases = [
    { id: 'a', name: 'A', duration_type: 'weeks', duration_value: 4 },
    { id: 'b', name: 'B', duration_type: 'days', duration_value: 10 },
  ]
  expect(phaseSpans(phases).map(({ firstWeek, lastWeek }) => [firstWeek, lastWeek])).toEqual([
    [1, 4],
    [5, 6],
  ])
})

test('workouts take turns from week to week, and go on where they were', () => {
  const days = trainingDays('2025-03-03', '2025-03-16', [FRIDAY, MONDAY, WEDNESDAY])
  expect(text(rotateWorkouts(days, ['A', 'B']))).toEqual([
    '03-03 A',
    '03-05 B',
    '03-07 A',
    '03-10 B',
    '03-12 A',
    '03-14 B',
  ])
  // B is at index 1, so the turns begin at 2 with C, then (2 + 1) % 3 = 0 gives A. An id that
  // isn't found gives -1 + 1 = 0, the first workout.
  expect(text(rotateWorkouts(days.slice(0, 2), ['A', 'B', 'C'], 'B'))).toEqual(['03-03 C', '03-05 A'])
  // The one done last has left the program since.
  expect(text(rotateWorkouts(days.slice(0, 1), ['A', 'B'], 'gone'))).toEqual(['03-03 A'])
  expect(rotateWorkouts(days, [])).toEqual([])
})

/** Lays workouts of a phase of so many weeks at their places, on a calendar with nothing else. */
function laid(
  wanted: [workoutId: string, week: number, weekday: number][],
  weeks: number,
  more: Partial<typeof dates> = {},
  rest = '',
) {
  const program = { dates: { ...dates, ...more }, phases: [{ id: 'p', name: 'P', firstWeek: 1, lastWeek: weeks }] }
  const workouts = wanted.map(([workoutId, week, weekday]) => {
    const place = { phase_id: 'p', week, weekday }
    return { workoutId, place, day: dayOfPlace(program, place)! }
  })
  const isOpen = (day: string) => day >= dates.start && day !== rest
  const days = layOnDays(program, workouts, { isOpen, taken: [] })
  // The map has the order of laying, where workouts on their own day come first, so it is sorted.
  return text([...days].map(([{ workoutId }, date]) => ({ workoutId, date }))).sort()
}

test('what lies before the start or on a day of rest moves to a free day, or is left out when the phase is over', () => {
  const inWeekOne = [
    ['A', 1, MONDAY],
    ['B', 1, WEDNESDAY],
    ['C', 1, FRIDAY],
  ] as [string, number, number][]
  // C holds its Friday first. A then takes the 6th, the first open day, and B finds the 6th and
  // 7th held.
  expect(laid(inWeekOne, 2)).toEqual(['03-06 A', '03-07 C', '03-08 B'])
  const fiveDays = ['A', 'B', 'C', 'D', 'E'].map((id, day): [string, number, number] => [id, 1, day + MONDAY])
  // D and E keep their days, A and B take the weekend, and C finds nothing free up to Sunday.
  expect(laid(fiveDays, 1)).toEqual(['03-06 D', '03-07 E', '03-08 A', '03-09 B'])
  expect(laid([['A', 1, FRIDAY]], 1, {}, '2025-03-07')).toEqual(['03-08 A'])
  // Two workouts of one day stay together.
  expect(
    laid(
      [
        ['A', 1, FRIDAY],
        ['B', 1, FRIDAY],
      ],
      1,
    ),
  ).toEqual(['03-07 A', '03-07 B'])
})

test('a client whose weeks start on Saturday keeps the program’s weekdays', () => {
  // Week 1 is then 1 to 7 March and week 2 is 8 to 14 March.
  expect(laid([['A', 2, MONDAY]], 4, { weekStartsOn: 6 as never })).toEqual(['03-10 A'])
})

test('a workout moved by hand once makes no training day, and takes none away', () => {
  const twoWeeks = [1, 2, 4, 5, 1, 2, 5].map((weekday) => ({ weekday }))
  const moved = { weekday: WEDNESDAY, isByHand: true }
  // Thursday counts 1 against the busiest 2, just half; Wednesday counts only 0.5.
  expect(usualWeekdays([...twoWeeks, moved])).toEqual([1, 2, 4, 5])
  // Moved each time, it has a new day.
  expect(usualWeekdays([{ weekday: MONDAY }, { weekday: MONDAY }, moved, moved])).toEqual([MONDAY, WEDNESDAY])
  expect(usualWeekdays([])).toEqual([])
})

import { expect, test } from 'vitest'
import { phaseSpans, placementSlots, rotateWorkouts, type Slot, trainingDays, usualWeekdays } from './calendar'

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
  expect(text(rotateWorkouts(days.slice(0, 2), ['A', 'B', 'C'], 'B'))).toEqual(['03-03 C', '03-05 A'])
  // The one done last has left the program since.
  expect(text(rotateWorkouts(days.slice(0, 1), ['A', 'B'], 'gone'))).toEqual(['03-03 A'])
  expect(rotateWorkouts(days, [])).toEqual([])
})

test('what lies before the start moves forward to free days, or is dropped when the phase is over', () => {
  const place = (workoutId: string, weekday: number, lastWeek = 2) => ({ workoutId, week: 1, weekday, lastWeek })
  const placements = [place('A', MONDAY), place('B', WEDNESDAY), place('C', FRIDAY)]
  expect(text(placementSlots(dates, placements, () => false))).toEqual(['03-06 A', '03-07 C', '03-08 B'])

  const oneWeek = ['A', 'B', 'C', 'D', 'E'].map((id, index) => place(id, index + MONDAY, 1))
  expect(text(placementSlots(dates, oneWeek, () => false))).toEqual(['03-06 D', '03-07 E', '03-08 A', '03-09 B'])
})

test('rest days are kept free', () => {
  const friday = { workoutId: 'A', week: 1, weekday: FRIDAY, lastWeek: 1 }
  expect(text(placementSlots(dates, [friday], (day) => day === '2025-03-07'))).toEqual(['03-08 A'])
})

test('a client whose weeks start on Saturday keeps the program’s weekdays', () => {
  const saturday = { start: '2025-03-06', weekStartsOn: 6 as const }
  const monday = { workoutId: 'A', week: 2, weekday: MONDAY, lastWeek: 4 }
  expect(text(placementSlots(saturday, [monday], () => false))).toEqual(['03-10 A'])
})

test('a workout moved once does not make a training day', () => {
  const days = trainingDays('2025-03-03', '2025-03-30', [MONDAY, WEDNESDAY])
  expect(usualWeekdays([...days, '2025-03-08'])).toEqual([MONDAY, WEDNESDAY])
  expect(usualWeekdays([])).toEqual([])
})

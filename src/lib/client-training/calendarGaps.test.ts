/*
 * Checks how gaps in a plan's calendar are turned into keys and short texts, and how a workout's
 * type, length and optional flag are joined into one label.
 */
import { expect, it } from 'vitest'
import { calendarGapKeys, dateSpanLabel, emptyWeeksSummary, hasCalendarGaps, weekSpanLabel } from './calendarGaps'
import { workoutMetaLabel } from './workoutLabel'

it('names every single gap, so that an edit’s new gaps can be told from the known ones', () => {
  const span = { block_id: 'b1', block_name: 'Base', from_week: 2, to_week: 3, from: '2025-03-03', to: '2025-03-16' }
  const gaps = { empty_weeks: [span], new_workouts: [{ id: 'w9', name: 'Legs' }] }
  // The span of weeks 2 to 3 gives one key for each week, so a span that grows by a week adds just
  // one new key.
  expect([...calendarGapKeys(gaps)]).toEqual(['w:b1:2', 'w:b1:3', 'n:w9'])
  expect(calendarGapKeys(null).size).toBe(0)
  expect([hasCalendarGaps(gaps), hasCalendarGaps({ empty_weeks: [], new_workouts: [] })]).toEqual([true, false])
  expect(emptyWeeksSummary(gaps)).toBe('Base: weeks 2-3')
  expect([weekSpanLabel(3, 3), dateSpanLabel(span.from, span.to)]).toEqual(['week 3', '3 Mar - 16 Mar'])
})

// Zero minutes are left out like missing ones. Cardio gives its type only when there is no length
// to show.
it.each([
  [{ workout_type: 'cardio', estimated_minutes: 30, is_optional: true }, '30 min · optional'],
  [{ workout_type: 'pdf', estimated_minutes: 45 }, 'pdf · 45 min'],
  [{ workout_type: 'structured', estimated_minutes: 0 }, 'structured'],
  [{ workout_type: 'cardio' }, 'cardio'],
])('%j reads "%s"', (workout, label) => expect(workoutMetaLabel(workout)).toBe(label))

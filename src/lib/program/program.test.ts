import { expect, it } from 'vitest'
import { defaultProgramSchedule, firstWeekNote, isProgramRunValid } from './run'
import { programTags } from './tags'

it('shows a name on the record only when no linked tag has it', () => {
  const program = {
    program_tags: [{ id: 't1', name: 'Hypertrophy', color: null }],
    tags_json: ['hypertrophy', 'Deload', 'deload'],
  }
  expect(programTags(program)).toEqual([
    { id: 't1', name: 'Hypertrophy' },
    { id: 'Deload', name: 'Deload' },
  ])
})

const entry = { id: 'e', workout_id: 'w', workout_name: 'A', phase_id: 'p', week_index: 1, day_index: 0 }

it('starts a program without a calendar on Monday, Wednesday and Friday', () => {
  expect(defaultProgramSchedule()).toEqual({
    run_mode: 'calendar',
    days: [1, 3, 5],
    sessions_per_week: 3,
    progression_basis: 'week',
  })
  expect(defaultProgramSchedule({ schedule_json: [entry] }).days).toEqual([])
})

it('accepts a run only with days to train on, or with a weekly number', () => {
  expect(isProgramRunValid({ schedule_json: null }, { run_mode: 'calendar', days: [] })).toBe(false)
  expect(isProgramRunValid({ schedule_json: [entry] }, { run_mode: 'calendar', days: [] })).toBe(true)
  expect(isProgramRunValid({}, { run_mode: 'calendar', days: [2] })).toBe(true)
  expect(isProgramRunValid({ schedule_json: [entry] }, { run_mode: 'in_order', sessions_per_week: 0 })).toBe(false)
  expect(isProgramRunValid({}, { run_mode: 'in_order', sessions_per_week: 2 })).toBe(true)
})

it('says what becomes of the first week’s workouts before the start', () => {
  const schedule_json = [entry, { ...entry, day_index: 2 }, { ...entry, week_index: 2 }]
  const thursday = firstWeekNote({ schedule_json }, '2026-07-30')
  expect(thursday).toContain('(27 Jul - 2 Aug). Its 2 workouts before Thu 30 Jul move forward')
  expect(firstWeekNote({ schedule_json }, '2026-07-28')).toContain('Its 1 workout before Tue 28 Jul moves forward')
  expect(firstWeekNote({ schedule_json }, '2026-07-23')).toContain('(20-26 Jul)')
  expect(firstWeekNote({ schedule_json }, '2026-07-27')).toBeNull()
})

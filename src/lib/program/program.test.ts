import { expect, it } from 'vitest'
import { defaultProgramSchedule, isProgramRunValid } from './run'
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

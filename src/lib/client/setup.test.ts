import { expect, it } from 'vitest'
import {
  checkInStatus,
  finishedText,
  infoStatus,
  type SetupStepKey,
  settingsStatus,
  setupProgress,
  setupStateOf,
  withSetupChange,
} from './setup'

const done = (...keys: SetupStepKey[]) =>
  Object.fromEntries(
    ['info', 'checkin', 'daily', 'groups', 'goals', 'settings'].map((key) => [key, keys.includes(key as SetupStepKey)]),
  ) as Record<SetupStepKey, boolean>

it('a change keeps the marks and the goals of the changes before it', () => {
  const stored = setupStateOf({ setup_json: '{"visited":{"info":1},"goals":{"step":2}}' })
  const next = withSetupChange(withSetupChange(stored, { visited: { groups: 1 } }), { goals: { step: 3 } })
  expect(next).toEqual({ visited: { info: 1, groups: 1 }, goals: { step: 3 } })
  expect(withSetupChange({}, { completed_at: 'now' })).toEqual({ completed_at: 'now' })
  expect([setupStateOf({ setup_json: '{broken' }), setupStateOf({ setup_json: '' })]).toEqual([{}, {}])
})

it.each([
  ['none', null, 'done', 'None for this client'],
  [null, null, 'todo', 'not set'],
  ['on', { check_in_day: 'Fri' }, 'todo', 'no day'],
  ['on', { check_in_day: 'monday', check_in_frequency: '' }, 'done', 'Weekly, Mon'],
  ['on', { check_in_day: 'Friday ', check_in_frequency: 'biweekly' }, 'done', 'Bi-weekly, Fri'],
])('a check-in with the mode %s and %j is %s', (mode, assignment, state, value) => {
  expect(checkInStatus(mode as never, assignment as never)).toEqual({ state, value })
})

it('what a client filled in as "other" counts, and so does a setting that was switched off', () => {
  expect(infoStatus({ gender: 'other', height_cm: 180 })).toEqual({ state: 'todo', value: 'missing age' })
  expect(settingsStatus({ can_program_workouts: false }).state).toBe('done')
  expect(settingsStatus({ notification_prefs_json: null }).state).toBe('optional')
})

it('the setup goes on with the first step that is missing', () => {
  expect(setupProgress(done('info', 'daily'))).toEqual({ doneCount: 2, firstMissing: 1 })
  expect(setupProgress(done('info', 'checkin', 'daily', 'groups', 'goals', 'settings')).firstMissing).toBe(0)
  expect(finishedText(done('info', 'goals'), 'settings')).toMatch(/^Still open: Check-in, Daily Log\. /)
  expect(finishedText(done('info', 'checkin', 'daily', 'goals'), 'settings')).toBe('Everything is set.')
})

// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { LibraryExercise } from '@/lib/exercises/records'
import { fetchWorkoutSession, updateWorkoutSession } from '@/lib/workout/api'
import { section, shapeOf, single } from '@/lib/workout/fixtures'
import type { WorkoutSession } from '@/lib/workout/records'
import { useWorkoutEditor } from './useWorkoutEditor'

// Only the two calls that load and save are replaced; the module's other exports stay real.
vi.mock('@/lib/workout/api', async (original) => ({
  ...(await original<object>()),
  fetchWorkoutSession: vi.fn(),
  updateWorkoutSession: vi.fn(),
}))
vi.mock('@/hooks/core/useAuth', () => ({ useAuth: () => ({ user: { id: 'maria' } }) }))
vi.mock('@/hooks/core/useOrg', () => ({
  useOrg: () => ({ currentOrg: { id: 'org' }, permissions: { can_edit_training: true } }),
}))
vi.mock('@/hooks/settings/useOrgSettings', () => ({ useCurrentOrgSettings: () => ({}) }))
vi.mock('@/hooks/toast', () => ({ toast: { success: vi.fn(), error: vi.fn(), info: vi.fn(), dismiss: vi.fn() } }))

const content_json = { notes: 'warm up', sections: [section('s', [single('a')])] }
/**
 * The revision "one" returns in the save as `follows`, which tells on which stored state the edit
 * was based.
 */
const stored = { id: 'w1', name: 'Legs', revision: 'one', content_json }
const load = vi.mocked(fetchWorkoutSession)
const save = vi.mocked(updateWorkoutSession)
const squat = { id: 'squat', name: 'Squat', modality: 'Strength' } as LibraryExercise

beforeEach(() => {
  // Has to come before the hook is rendered, so that the pause before a save runs on the fake
  // clock.
  vi.useFakeTimers()
  // Stays in force behind mockRejectedValueOnce: after one failed load, the next one gets this
  // workout.
  load.mockResolvedValue({ session: stored as unknown as WorkoutSession, exercises: [], tags: [] })
  save.mockResolvedValue({} as WorkoutSession)
})
afterEach(() => {
  vi.useRealTimers()
  vi.clearAllMocks()
})

/**
 * Even 0 ms lets pending promises finish, and act applies the state changes they cause.
 */
const settle = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms))
async function open(workoutId = 'w1') {
  const editor = renderHook(() => useWorkoutEditor({ workoutId, autoSave: true }))
  await settle()
  return editor
}

test('edits are saved after a pause, with the newest content and only what the editor knows', async () => {
  const { result } = await open()
  expect(result.current).toMatchObject({ dbId: 'w1', isLoading: false, saveStatus: 'saved' })
  act(() => result.current.updateWorkout({ notes: 'w' }))
  await settle(1400)
  act(() => result.current.updateWorkout({ notes: 'warm' }))
  expect(result.current.saveStatus).toBe('unsaved')
  // 2800 ms have passed since the first edit but only 1400 since the second, so each edit starts
  // the pause again. The next 200 ms bring it to 1600, past the limit.
  await settle(1400)
  expect(save).not.toHaveBeenCalled()
  await settle(200)
  // Three times 130 s are 390 s, or 6.5 minutes, which is rounded up to 7. The name is not among
  // the expected fields, so sending it along would fail here.
  expect(save).toHaveBeenCalledExactlyOnceWith('w1', {
    // Three sets of 40 s, each with 90 s of rest.
    estimated_minutes: 7,
    content_json: { notes: 'warm', sections: result.current.workout.sections },
    revision: expect.any(String),
    follows: ['one'],
  })
  expect(result.current.saveStatus).toBe('saved')
})

test('a workout that could not be loaded is never written over', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  load.mockRejectedValueOnce(new Error('no connection'))
  const { result, unmount } = await open()
  expect(result.current).toMatchObject({ loadFailed: true, dbId: null })
  // This edit could trigger a save in two ways, after the pause or on closing. The ten seconds and
  // the unmount cover both.
  act(() => result.current.handleAddFromLibrary(squat))
  await settle(10_000)
  unmount()
  await settle()
  expect(save).not.toHaveBeenCalled()
})

test('trying again after a failed load brings the stored workout', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  load.mockRejectedValueOnce(new Error('no connection'))
  const { result } = await open()
  act(() => result.current.reload())
  await settle()
  expect(result.current).toMatchObject({ loadFailed: false, dbId: 'w1', workout: { name: 'Legs' } })
})

test('the last edits are sent when the editor closes', async () => {
  const { result, unmount } = await open()
  act(() => result.current.handleAddFromLibrary(squat))
  unmount()
  // The clock does not move on, so the save can only come from the unmount and not from the pause.
  await settle()
  expect(shapeOf(save.mock.lastCall![1].content_json!.sections[0]!.groups)).toMatch(/^a \| .+/)
})

test('an undo right after a change of structure takes back exactly that change', async () => {
  const { result } = await open()
  const groups = () => shapeOf(result.current.workout.sections[0]!.groups)
  act(() => result.current.updateExercise('s', 'g-a', 'a', { metric1Value: '5' }))
  act(() => {
    result.current.duplicateRow('a')
  })
  act(() => result.current.updateExercise('s', 'g-a', 'a', { metric1Value: '8' }))
  act(() => result.current.workoutHistory.undo())
  // The space after "a" shows that the copy is still there: this undo took back only the 8.
  expect(groups()).toMatch(/^a /)
  act(() => result.current.workoutHistory.undo())
  // The second undo removes the copy and keeps the 5 that was typed before it.
  expect([groups(), result.current.workout.sections[0]!.groups[0]!.exercises[0]!.metric1Value]).toEqual(['a', '5'])
})

test('a click in the library goes to the end of the focused section, or starts the first one', async () => {
  const { result } = await open()
  act(() => {
    result.current.addSection()
  })
  act(() => result.current.handleAddFromLibrary(squat))
  // The added section is the focused one as well as the last. Its single group takes the squat, so
  // no second group appears.
  expect(result.current.workout.sections.map((one) => one.groups.length)).toEqual([1, 1])
  expect(result.current.workout.sections[1]!.groups[0]!.exercises[0]).toMatchObject({ exerciseId: 'squat' })

  // The focused section disappears with the others, so the next click has to start a new one under
  // the default name.
  act(() => result.current.setWorkout((workout) => ({ ...workout, sections: [] })))
  act(() => result.current.handleAddFromLibrary(squat))
  expect(result.current.workout.sections[0]).toMatchObject({ name: 'Workout' })
})

// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { toast } from '@/hooks/toast'
import { ApiError } from '@/lib/core/request'
import type { LibraryExercise } from '@/lib/exercises/records'
import { fetchWorkoutSession, updateWorkoutSession } from '@/lib/workout/api'
import { section, shapeOf, single } from '@/lib/workout/fixtures'
import type { WorkoutSession } from '@/lib/workout/records'
import { useWorkoutEditor } from './useWorkoutEditor'

vi.mock('@/lib/workout/api', async (original) => ({
  ...(await original<object>()),
  fetchWorkoutSession: vi.fn(),
  updateWorkoutSession: vi.fn(),
}))
vi.mock('@/hooks/core/useAuth', () => ({ useAuth: () => ({ user: { id: 'maria' } }) }))
vi.mock('@/hooks/core/useOrg', () => ({ useOrg: () => ({ currentOrg: { id: 'org' } }) }))
vi.mock('@/hooks/settings/useOrgSettings', () => ({ useCurrentOrgSettings: () => ({}) }))
vi.mock('@/hooks/toast', () => ({ toast: { success: vi.fn(), error: vi.fn(), info: vi.fn(), dismiss: vi.fn() } }))

const content_json = { notes: 'warm up', sections: [section('s', [single('a')])] }
const stored = { id: 'w1', name: 'Legs', revision: 'one', content_json }
const load = vi.mocked(fetchWorkoutSession)
const save = vi.mocked(updateWorkoutSession)
const squat = { id: 'squat', name: 'Squat', modality: 'Strength' } as LibraryExercise

beforeEach(() => {
  vi.useFakeTimers()
  load.mockResolvedValue({ session: stored as unknown as WorkoutSession, exercises: [], tags: [] })
  save.mockResolvedValue({} as WorkoutSession)
})
afterEach(() => {
  vi.useRealTimers()
  vi.clearAllMocks()
})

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
  await settle(1400)
  expect(save).not.toHaveBeenCalled()
  await settle(200)
  expect(save).toHaveBeenCalledExactlyOnceWith('w1', {
    estimated_minutes: 6,
    content_json: { notes: 'warm', sections: result.current.workout.sections },
    revision: expect.any(String),
    follows: ['one'],
  })
  expect(result.current.saveStatus).toBe('saved')
})

test('a version that somebody else has saved is written over only when the coach says so', async () => {
  const { result } = await open()
  save.mockRejectedValue(new ApiError('Changed', 409, { code: 'changed_elsewhere' } as never))
  act(() => result.current.updateWorkout({ notes: 'mine' }))
  await settle(10_000)
  expect(result.current).toMatchObject({ saveStatus: 'unsaved', workout: { notes: 'mine' } })
  for (const [, changes] of save.mock.calls) expect(changes.follows).toContain('one')

  save.mockResolvedValue({} as WorkoutSession)
  const [title, message] = vi.mocked(toast.error).mock.lastCall!
  expect(title).toBe('Changed elsewhere')
  act(() => message!.action!.onClick())
  await settle()
  expect(save.mock.lastCall![1]).toMatchObject({ content_json: { notes: 'mine' }, follows: undefined })
  expect(result.current.saveStatus).toBe('saved')
})

test('a workout that could not be loaded is never written over', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  load.mockRejectedValueOnce(new Error('no connection'))
  const { result, unmount } = await open()
  expect(result.current).toMatchObject({ loadFailed: true, dbId: null })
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
  await settle()
  expect(shapeOf(save.mock.lastCall![1].content_json!.sections[0]!.groups)).toMatch(/^a \| .+/)
})

test('edits that a page without connection took along into the background are there when it is opened again', async () => {
  const { result } = await open()
  save.mockRejectedValue(new TypeError('Failed to fetch'))
  act(() => result.current.updateWorkout({ notes: 'typed on the train' }))
  window.dispatchEvent(new Event('pagehide'))
  const kept = { ...sessionStorage }
  expect(Object.keys(kept)).toHaveLength(1)

  // The page is gone without a word; another one starts in its place.
  cleanup()
  Object.assign(sessionStorage, kept)
  await settle(60_000)
  save.mockResolvedValue({} as WorkoutSession)
  const { result: next } = await open()
  expect(next.current).toMatchObject({ saveStatus: 'unsaved', workout: { notes: 'typed on the train' } })
  await settle(1500)
  expect(save.mock.lastCall![1]).toMatchObject({ content_json: { notes: 'typed on the train' } })
  expect(next.current.saveStatus).toBe('saved')
  expect(sessionStorage).toHaveLength(0)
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
  expect(groups()).toMatch(/^a /)
  act(() => result.current.workoutHistory.undo())
  expect([groups(), result.current.workout.sections[0]!.groups[0]!.exercises[0]!.metric1Value]).toEqual(['a', '5'])
})

test('a click in the library goes to the end of the focused section, or starts the first one', async () => {
  const { result } = await open()
  act(() => {
    result.current.addSection()
  })
  act(() => result.current.handleAddFromLibrary(squat))
  expect(result.current.workout.sections.map((one) => one.groups.length)).toEqual([1, 1])
  expect(result.current.workout.sections[1]!.groups[0]!.exercises[0]).toMatchObject({ exerciseId: 'squat' })

  act(() => result.current.setWorkout((workout) => ({ ...workout, sections: [] })))
  act(() => result.current.handleAddFromLibrary(squat))
  expect(result.current.workout.sections[0]).toMatchObject({ name: 'Workout' })
})

// @vitest-environment jsdom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { toast } from '@/hooks/toast'
import { rest, row, section, single, superset } from '@/lib/workout/fixtures'
import type { WorkoutSection } from '@/lib/workout/records'
import { MobileWorkoutEditor } from './MobileWorkoutEditor'

// Vitest hoists these mocks above the imports, so the editor is loaded with them in place. User,
// organisation and the right to edit are therefore the same in each test.
vi.mock('@/hooks/core/useAuth', () => ({ useAuth: () => ({ user: { id: 'maria' } }) }))
vi.mock('@/hooks/core/useOrg', () => ({
  useOrg: () => ({ currentOrg: { id: 'org' }, permissions: { can_edit_training: true } }),
}))
// Spies in place of real toasts: a test can take the options of a call, such as the handler of its
// action, and run them itself.
vi.mock('@/hooks/toast', () => ({ toast: { success: vi.fn(), error: vi.fn(), info: vi.fn(), dismiss: vi.fn() } }))

/**
 * Gives the exercise the row's id as its name, so a test can find it by the text on screen. The
 * cast lets an incomplete exercise pass the type check, and more is spread last so that it can
 * override it.
 */
const named = (id: string, more = {}) => row(id, { exercise: { id: `exercise-${id}`, name: id } as never, ...more })

/**
 * Plays the stored record. A PATCH changes it and later answers return it, so a second editor
 * shows what the first one saved.
 */
let stored: { id: string; name: string; content_json: { notes: string; sections: WorkoutSection[] } }
let isOffline = false

beforeEach(() => {
  isOffline = false
  // Three groups in a fixed order: Squat alone, a superset of Dip and Row, then a rest. The test
  // that moves rows depends on Row being last in its superset and on the rest coming after it.
  const sections = [section('main', [single(named('Squat')), superset('g', [named('Dip'), named('Row')]), rest('r')])]
  stored = { id: 'w1', name: 'Legs', content_json: { notes: '', sections } }
  vi.stubGlobal('fetch', async (address: string, { method, body }: RequestInit = {}) => {
    // Checked before the address, so that each request fails while offline, with the same kind of
    // error a real fetch gives.
    if (isOffline) throw new TypeError('no connection')
    if (!address.includes('/workout-sessions/w1')) {
      const data = address.includes('/exercises?') ? { exercises: [], overrides: [] } : null
      return Response.json({ success: true, data })
    }
    // Merged at the top level only: a content_json in the body replaces the old one whole, while
    // fields that the body leaves out stay as they were.
    if (method === 'PATCH') stored = { ...stored, ...JSON.parse(String(body)) }
    return Response.json({ success: true, data: stored, exercises: [], tags: [] })
  })
})
// The editor is unmounted before the mocks are cleared, so toasts raised on closing do not show up
// in the next test's lastCall.
afterEach(() => {
  cleanup()
  vi.clearAllMocks()
})

/**
 * Each call gets a new QueryClient, so a reopened editor cannot be served from the query cache of
 * the one before.
 */
const open = (props = {}) =>
  render(
    <QueryClientProvider client={new QueryClient()}>
      <MobileWorkoutEditor
        workoutId="w1"
        workoutType="structured"
        workoutName="Legs"
        onRenameWorkout={() => {}}
        {...props}
      />
    </QueryClientProvider>,
  )
/**
 * Finds the name by its font-medium class, so restyling the row can break the order checks.
 */
const names = () =>
  screen.getAllByTestId('mobile-exercise-row').map((one) => one.querySelector('.font-medium')?.textContent)
const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }))

test('an editor closed right after the last edit has stored it, and says that nothing is unsaved', async () => {
  const onSaveStatusChange = vi.fn()
  const { unmount } = open({ onSaveStatusChange })
  await userEvent.click(await screen.findByText('Squat'))
  await userEvent.type(screen.getByLabelText('Metric 1 value'), '5')
  // Checked before unmounting, so that the 'saved' afterwards is known to come from closing and
  // not from an earlier save.
  expect(onSaveStatusChange).toHaveBeenLastCalledWith('unsaved')
  unmount()
  expect(onSaveStatusChange).toHaveBeenLastCalledWith('saved')

  open()
  expect((await screen.findByText('Squat')).closest('button')).toHaveProperty(
    'textContent',
    expect.stringContaining('5'),
  )
})

test('a workout that can’t be loaded never looks empty, and trying again brings it', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  isOffline = true
  open()
  expect(await screen.findByRole('alert')).toHaveProperty(
    'textContent',
    expect.stringContaining('Failed to load workout'),
  )
  expect(screen.queryByRole('button', { name: 'Add section' })).toBeNull()
  isOffline = false
  await press('Try again')
  await screen.findByText('Squat')
})

test('rows move among their like, and the sheet closes with its row', async () => {
  open()
  await userEvent.click(await screen.findByText('Row'))
  // Row cannot go down although a rest follows, because rows of a superset move only within it.
  expect(screen.getByRole('button', { name: 'Move down' })).toHaveProperty('disabled', true)
  await press('Move up')
  expect(names()).toEqual(['Squat', 'Row', 'Dip'])
  await press('Delete exercise')
  await waitFor(() => expect(screen.queryByTestId('exercise-sheet')).toBeNull())
  // What is left of the superset stands alone, so it can pass the rest.
  await userEvent.click(screen.getByText('Dip'))
  await press('Move down')
  // A rest is not among the exercise rows, so the names read the same before and after this move.
  // The disabled button is what shows that Dip now stands last.
  expect(screen.getByRole('button', { name: 'Move down' })).toHaveProperty('disabled', true)
  expect(names()).toEqual(['Squat', 'Dip'])
})

test('the message about a new section takes it back, unless something newer was done', async () => {
  open()
  await screen.findByText('Squat')
  await press('Add section')
  // The handler is kept and called twice. The first call takes back the newer step, the rename,
  // and 'Section 2' returns; only the second removes the section.
  const undo = vi.mocked(toast.success).mock.lastCall![1]!.action!.onClick
  await userEvent.type(screen.getByTestId('mobile-section-rename'), 'Finisher{Enter}')
  undo()
  await screen.findByRole('button', { name: 'Section 2' })
  undo()
  await waitFor(() => expect(screen.getAllByTestId('mobile-section-card')).toHaveLength(1))
})

test('a section template has neither name, notes nor further sections', async () => {
  open({ singleSection: true })
  const card = await screen.findByTestId('mobile-section-card')
  expect(within(card).queryByTitle('Rename section')).toBeNull()
  for (const testId of ['mobile-add-section-fab', 'mobile-workout-notes'])
    expect(screen.queryByTestId(testId)).toBeNull()
  await press('Section actions')
  const sheet = screen.getByTestId('section-actions-sheet')
  expect(within(sheet).getByRole('button', { name: /Instructions/ })).toBeTruthy()
  for (const name of ['Rename', 'Duplicate', 'Delete section']) {
    expect(within(sheet).queryByRole('button', { name })).toBeNull()
  }
})

test('a rest of minutes that is emptied and typed anew stays one of minutes, unless it would be a long one', async () => {
  open()
  await userEvent.click(await screen.findByText('Squat'))
  const field = await screen.findByLabelText<HTMLInputElement>('Rest')
  // Both rounds start from '2 min', so the field held minutes before it was emptied. 3 is then
  // read as minutes, but 90 as seconds. Tabbing away ends the input before its value is checked.
  for (const [typed, rest] of [
    ['3', '3 min'],
    ['90', '90 sec'],
  ]) {
    await press('2 min')
    await userEvent.clear(field)
    await userEvent.type(field, typed!)
    await userEvent.tab()
    expect(field.value).toBe(rest)
  }
})

// @vitest-environment jsdom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { LibraryExercise } from '@/lib/exercises/records'
import { ExercisePickerSheet } from './ExercisePickerSheet'
import { ExerciseSelector } from './ExerciseSelector'

// Vitest lifts this mock above the imports, so the pickers get a fixed organisation from the
// moment they load.
vi.mock('@/hooks/core/useOrg', () => ({ useOrg: () => ({ currentOrg: { id: 'org' } }) }))

/**
 * Builds a library row as the server would send it, with snake_case fields; `more` is spread last
 * and can therefore override a default such as `is_archived`.
 */
const exercise = (id: string, name: string, more = {}) => ({ id, name, is_platform: true, is_archived: false, ...more })

/**
 * The rows are deliberately out of alphabetical order, so the sorted names expected below can't
 * come from the input order. "Chest" is a name in one row and a muscle in two others, which is
 * what the ranking check relies on.
 */
const exercises = [
  exercise('run', 'Treadmill Run', { exercise_type: 'endurance' }),
  exercise('press', 'Bench Press', { primary_muscles_json: ['Chest'], equipment_json: ['Barbell'] }),
  exercise('dip', 'Dip', { primary_muscles_json: ['Chest'] }),
  exercise('fly', 'Chest Fly', { aliases_json: ['Flyes'] }),
  exercise('old', 'Old Press', { is_archived: true }),
]

/**
 * Records the requested addresses apart from the stub, so a test can assert that nothing was
 * fetched yet.
 */
const requests = vi.fn()

beforeEach(() => {
  requests.mockClear()
  // A new Response is made for each call because a body can be read just once.
  vi.stubGlobal('fetch', async (address: string) => {
    requests(address)
    // The address picks the payload: one favourite, no aliases, and the whole library for anything
    // else.
    const data = address.includes('favourites')
      ? ['dip']
      : address.includes('aliases')
        ? []
        : { exercises, overrides: [] }
    return Response.json({ success: true, data })
  })
})
afterEach(cleanup)

/**
 * Each call gets its own QueryClient, so no cached library leaks from one test into the next.
 */
const show = (view: ReactNode) => render(<QueryClientProvider client={new QueryClient()}>{view}</QueryClientProvider>)

/**
 * Reads just the name in each row, found by its font-medium class and a capital first letter;
 * renaming that class in a picker breaks these checks.
 */
const names = (role: string) =>
  screen.getAllByRole(role).map((row) => within(row).getByText(/^[A-Z].*/, { selector: '.font-medium' }).textContent)

// The value "gone" isn't in the library, so its name on the button can come only from
// `currentExercise`.
it('the desk combobox loads on opening, searches muscles last, and picks by keyboard', async () => {
  const onChange = vi.fn()
  show(
    <ExerciseSelector
      value="gone"
      currentExercise={{ id: 'gone', name: 'Deleted Press' } as LibraryExercise}
      onChange={onChange}
    />,
  )
  expect(requests).not.toHaveBeenCalled()

  await userEvent.click(screen.getByRole('combobox', { name: 'Exercise: Deleted Press' }))
  await screen.findByRole('option', { name: /Bench Press/ })
  expect(names('option')).toEqual(['Bench Press', 'Chest Fly', 'Dip', 'Treadmill Run'])

  await userEvent.type(screen.getByRole('combobox', { name: 'Search exercises or aliases' }), 'chest')
  // "Chest Fly" matches by name and leads; the other two match by muscle and follow. Polling
  // allows for a list that updates after the typing.
  await expect.poll(() => names('option')).toEqual(['Chest Fly', 'Bench Press', 'Dip'])
  // One step down from the first option lands on "Bench Press", so this also proves that the first
  // result is highlighted after typing.
  await userEvent.keyboard('{ArrowDown}{Enter}')
  expect(onChange).toHaveBeenCalledWith(
    'press',
    expect.objectContaining({ name: 'Bench Press', equipment: ['Barbell'] }),
  )
  expect(screen.queryByRole('option')).toBeNull()
})

it('for cardio rows the combobox starts with cardio exercises and can show all', async () => {
  show(<ExerciseSelector value="" cardioDefault onChange={vi.fn()} />)
  await userEvent.click(screen.getByRole('combobox', { name: 'Select exercise...' }))
  await screen.findByRole('option')
  expect(names('option')).toEqual(['Treadmill Run'])
  await userEvent.click(screen.getByTitle('Show the whole library'))
  // Five rows less the archived one.
  expect(names('option')).toHaveLength(4)
})

// The same sheet is rendered twice, first in add mode and then in replace mode, to compare what
// picking does to `onOpenChange`.
it('the phone sheet stays open while adding, closes after replacing, and leaves out what is excluded', async () => {
  const onPick = vi.fn()
  const onOpenChange = vi.fn()
  const sheet = (mode: 'add' | 'replace', excludeIds?: string[]) => (
    <ExercisePickerSheet
      open
      mode={mode}
      onOpenChange={onOpenChange}
      onPick={onPick}
      excludeIds={excludeIds}
      recentIds={['fly', 'gone', 'dip']}
    />
  )
  const view = show(sheet('add'))
  await screen.findAllByTestId('exercise-picker-row')
  await userEvent.click(screen.getByRole('button', { name: 'Recent' }))
  const rows = () => screen.queryAllByTestId('exercise-picker-row')
  // The order is that of `recentIds`, not the alphabet, and the unknown id "gone" drops out.
  // "DipChest" is the name and the muscle label run together by `textContent`.
  expect(rows().map((row) => row.textContent)).toEqual(['Chest Fly', 'DipChest'])
  await userEvent.click(rows()[1]!)
  expect(onPick).toHaveBeenCalledWith(expect.objectContaining({ id: 'dip' }))
  expect(onOpenChange).not.toHaveBeenCalled()

  // The fresh client has an empty cache, so the rows have to be awaited again. "All" is pressed
  // because the earlier step had narrowed the list to recent ones.
  view.rerender(<QueryClientProvider client={new QueryClient()}>{sheet('replace', ['dip'])}</QueryClientProvider>)
  await userEvent.click(await screen.findByRole('button', { name: 'All' }))
  expect((await screen.findAllByTestId('exercise-picker-row')).map((row) => row.textContent)).not.toContain('DipChest')
  await userEvent.type(screen.getByTestId('exercise-picker-search'), 'fly')
  await waitFor(() => expect(rows()).toHaveLength(1))
  await userEvent.click(rows()[0]!)
  expect(onOpenChange).toHaveBeenCalledWith(false)
})

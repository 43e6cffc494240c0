// @vitest-environment jsdom
import { act, cleanup, createEvent, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { type UndoControls, useUndoableState } from '@/hooks/editing/useUndoableState'
import { keepFocusInLists } from '@/hooks/screen/neighbourFocus'
import { useListSelection } from '@/hooks/useListSelection'
import { useWorkoutActions } from '@/hooks/workout/useWorkoutActions'
import type { LibraryExercise } from '@/lib/exercises/records'
import { rest, row, section, shapeOf, single, superset, workout } from '@/lib/workout/fixtures'
import type { EditorWorkout, ExerciseRow } from '@/lib/workout/records'
import { WorkoutSectionCard } from '../WorkoutSectionCard'

const rendered = vi.hoisted(() => vi.fn())
vi.mock('@/components/exercises/ExerciseSelector', () => ({
  ExerciseSelector: ({ value }: { value: string }) => {
    rendered(value)
    return <span>{value}</span>
  },
}))

const rowContext = { isCardioWorkout: false, settings: {} }
let history: UndoControls<EditorWorkout>

function Canvas({ initial }: { initial: EditorWorkout }) {
  const [current, set, controls] = useUndoableState(initial)
  const [focused, setFocused] = useState<string | null>(null)
  const [open, setOpen] = useState<string | null>(null)
  const { selectedIds: selected, select } = useListSelection()
  history = controls
  const actions = useWorkoutActions({
    set,
    history: controls,
    rowContext,
    focusedSectionId: focused,
    setFocusedSectionId: setFocused,
  })
  return current.sections.map((one) => (
    <WorkoutSectionCard
      key={one.id}
      section={one}
      actions={actions}
      rowContext={rowContext}
      focusedSectionId={focused}
      onFocusSection={setFocused}
      openExerciseDetailsId={open}
      onToggleExerciseDetails={setOpen}
      selectedExerciseIds={selected}
      onSelectExercises={select}
    />
  ))
}

const show = (initial: EditorWorkout) => render(<Canvas initial={initial} />)
const shapes = () => history.current().sections.map((one) => shapeOf(one.groups))
const rowElement = (id: string) => document.querySelector<HTMLElement>(`[data-exercise-row-id="${id}"]`)!
const groupElement = (id: string) => document.querySelector<HTMLElement>(`[data-group-id="${id}"]`)!
const stored = (id: string): ExerciseRow =>
  history
    .current()
    .sections.flatMap((one) => one.groups.flatMap((group) => group.exercises))
    .find((one) => one.id === id)!

afterEach(cleanup)

/** The browser's record of a drag. */
function dragData(data: Record<string, string> = {}) {
  return {
    get types() {
      return Object.keys(data)
    },
    getData: (type: string) => data[type] ?? '',
    setData: (type: string, value: string) => {
      data[type] = value
    },
    setDragImage: () => {},
    dropEffect: 'none',
    effectAllowed: 'all',
  }
}

/** Everything is 100 px high here, so `share` is where in the element the pointer is. */
function dropOn(target: HTMLElement, share: number, dataTransfer: ReturnType<typeof dragData>) {
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 500, 100))
  const fire = (type: 'dragOver' | 'drop') => {
    const event = createEvent[type](target, { dataTransfer })
    Object.defineProperty(event, 'clientY', { value: share * 100 })
    return !fireEvent(target, event)
  }
  const isAccepted = fire('dragOver')
  if (isAccepted) fire('drop')
  vi.restoreAllMocks()
  return isAccepted
}

function dragRow(id: string, target: HTMLElement, share: number) {
  const data = dragData()
  fireEvent.dragStart(rowElement(id).querySelector('[data-drag-handle]')!, { dataTransfer: data })
  return dropOn(target, share, data)
}

const twoSections = () =>
  workout(
    section('one', [single('a'), single('b'), rest('r'), superset('pair', ['c', 'd'])]),
    section('two', [single('e')]),
  )

test.each<[string, string, () => HTMLElement, number, string[]]>([
  ['onto the middle of a row', 'a', () => rowElement('b'), 0.5, ['[b a] | rest | [c d]', 'e']],
  ['above a row', 'b', () => rowElement('a'), 0.1, ['b | a | rest | [c d]', 'e']],
  ['into a superset', 'a', () => rowElement('c'), 0.6, ['b | rest | [c a d]', 'e']],
  ['on the edge above a superset', 'a', () => rowElement('c'), 0.05, ['b | rest | a | [c d]', 'e']],
  ['on the edge below a superset', 'a', () => rowElement('d'), 0.95, ['b | rest | [c d] | a', 'e']],
  ['on a rest', 'a', () => groupElement('r'), 0.8, ['b | rest | a | [c d]', 'e']],
  ['within its superset', 'c', () => rowElement('d'), 0.9, ['a | b | rest | [d c]', 'e']],
  ['out of a superset', 'c', () => rowElement('a'), 0.1, ['c | a | b | rest | d', 'e']],
  ['onto the middle of a row elsewhere', 'a', () => rowElement('e'), 0.5, ['b | rest | [c d]', 'e | a']],
  ['the last row of its section', 'e', () => rowElement('a'), 0.9, ['a | e | b | rest | [c d]', '-']],
])('a row dropped %s', (_name, id, target, share, expected) => {
  show(twoSections())
  expect(dragRow(id, target(), share)).toBe(true)
  expect(shapes()).toEqual(expected)
  act(() => history.undo())
  expect(shapes()).toEqual(['a | b | rest | [c d]', 'e'])
})

test('a superset that a row was dropped into is no longer marked as the place to drop it', async () => {
  show(twoSections())
  const data = dragData()
  fireEvent.dragStart(rowElement('a').querySelector('[data-drag-handle]')!, { dataTransfer: data })
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 500, 100))
  fireEvent.dragOver(rowElement('c'), { dataTransfer: data, clientY: 60 })
  vi.restoreAllMocks()
  expect(screen.queryByTestId('drop-into')).toBeTruthy()
  fireEvent.drop(rowElement('c'), { dataTransfer: data })
  await waitFor(() => expect(screen.queryByTestId('drop-into')).toBeNull())
})

test('a row takes no drop of itself', () => {
  show(twoSections())
  expect(dragRow('a', rowElement('a'), 0.5)).toBe(false)
  expect(history.canUndo).toBe(false)
})

test('an exercise of the library lands where the line was, and one without a name nowhere', () => {
  show(twoSections())
  const drop = (target: HTMLElement, share: number, exercise: Partial<LibraryExercise>) =>
    dropOn(target, share, dragData({ 'application/json': JSON.stringify(exercise) }))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  drop(rowElement('a'), 0.9, { id: 'x', name: '' })
  expect(history.canUndo).toBe(false)

  const placeOfNew = () =>
    history.current().sections.map((one) => one.groups.map((group) => group.exercises.map((r) => r.exerciseId)))
  drop(groupElement('r'), 0.1, { id: 'x', name: 'X' })
  expect(placeOfNew()[0]?.[2]).toEqual(['x'])
  drop(rowElement('c'), 0.6, { id: 'y', name: 'Y' })
  expect(placeOfNew()[0]?.[4]).toEqual(['exercise-c', 'y', 'exercise-d'])
})

test('typing in one row renders no other row', async () => {
  show(workout(section('one', [single('a'), single('b'), superset('pair', ['c', 'd'])]), section('two', [single('e')])))
  const reps = within(rowElement('a')).getByLabelText('Reps')
  await userEvent.click(reps)
  rendered.mockClear()
  await userEvent.keyboard('12')
  await waitFor(() => expect(stored('a').metric1Value).toBe('12'))
  expect(new Set(rendered.mock.calls.flat())).toEqual(new Set(['exercise-a']))
})

test('an emptied number of sets means 1 and stays empty for the next number', async () => {
  show(workout(section('one', [single(row('a', { setsCount: 3 }))])))
  const sets = within(rowElement('a')).getByLabelText<HTMLInputElement>('Sets')
  await userEvent.clear(sets)
  await waitFor(() => expect([sets.value, stored('a').setsCount]).toEqual(['', 1]))
  await userEvent.type(sets, '4')
  await waitFor(() => expect([sets.value, stored('a').setsCount]).toEqual(['4', 4]))
  await userEvent.type(sets, '0')
  await userEvent.tab()
  expect([sets.value, stored('a').setsCount]).toEqual(['4', 4])
})

test('supersets whose rows disagree on their sets are aligned without an undo step', () => {
  show(workout(section('one', [superset('pair', [row('a', { setsCount: 4 }), row('b')])])))
  expect([stored('b').setsCount, history.canUndo]).toEqual([4, false])
  expect(screen.getByLabelText<HTMLInputElement>('Shared sets for the whole superset').value).toBe('4')
})

test('selected rows become a superset', async () => {
  show(workout(section('one', [single('a'), single('b'), single('c')])))
  const [first, , third] = screen.getAllByRole('checkbox', { name: 'Select exercise' })
  await userEvent.click(first!)
  expect(screen.queryByText('1 selected')).toBeNull()
  await userEvent.click(third!)
  await userEvent.click(screen.getByRole('button', { name: 'Group as Superset' }))
  expect(shapes()).toEqual(['[a c] | b'])
  expect(screen.queryByText('2 selected')).toBeNull()
})

test('the volume switch shows whether a section counts, also when timing has taken it out', async () => {
  show(workout(section('one', [single('a')])))
  const counts = () => screen.getByRole('switch', { name: /Count on Volume/ })
  expect(counts().getAttribute('aria-checked')).toBe('true')
  await userEvent.click(screen.getByRole('checkbox', { name: 'Timed' }))
  expect(counts().getAttribute('aria-checked')).toBe('false')
  await userEvent.click(counts())
  expect(counts().getAttribute('aria-checked')).toBe('true')
})

test('a timed section keeps its protocol and settings while it is not timed', async () => {
  show(workout(section('one', [single('a')])))
  const timed = screen.getByRole('checkbox', { name: 'Timed' })
  await userEvent.click(timed)
  await userEvent.click(screen.getByRole('button', { name: 'AMRAP' }))
  await userEvent.clear(screen.getByLabelText('Time'))
  expect(await screen.findByText(/^set cap/)).toBeTruthy()
  await userEvent.type(screen.getByLabelText('Time'), '20')
  await userEvent.click(timed)
  expect(screen.queryByLabelText('Time')).toBeNull()
  await userEvent.click(timed)
  expect(screen.getByLabelText<HTMLInputElement>('Time').value).toBe('20')
})

test('the arrow keys on a grip move a row past its neighbours, and the keyboard stays on it', async () => {
  show(workout(section('one', [single('a'), superset('pair', ['b', 'c'])])))
  rowElement('a').querySelector<HTMLElement>('[data-drag-handle]')!.focus()
  await userEvent.keyboard('{ArrowDown}')
  expect(shapes()).toEqual(['[b c] | a'])
  await userEvent.keyboard('{ArrowUp}')
  expect(shapes()).toEqual(['a | [b c]'])
})

test('after a section was deleted by its menu, the keyboard is at the menu of the next one', async () => {
  onTestFinished(keepFocusInLists())
  show(workout(section('s1', [single('a')]), section('s2', [single('b')])))
  const menus = () => screen.getAllByRole('button', { name: 'Section menu' })
  await userEvent.click(menus()[0]!)
  await userEvent.click(screen.getByRole('menuitem', { name: 'Delete' }))
  await waitFor(() => expect(screen.queryByRole('menu')).toBeNull())
  expect(menus()).toEqual([document.activeElement])
})

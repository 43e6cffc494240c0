// @vitest-environment jsdom
import { act, cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { toast } from '@/hooks/toast'
import type { LibraryExercise } from '@/lib/exercises/records'
import { row } from '@/lib/workout/fixtures'
import type { ExerciseRow } from '@/lib/workout/records'
import { CompactExerciseRow, type CompactExerciseRowProps } from '../CompactExerciseRow'

// Vitest hoists this call above the imports, so CompactExerciseRow already receives the substitute
// picker when it loads. One click on its button reports the id 'press' together with a record that
// has just an id and a name; the cast covers the remaining fields.
vi.mock('@/components/exercises/ExerciseSelector', () => ({
  ExerciseSelector: ({ onChange }: { onChange: (id: string, exercise: LibraryExercise) => void }) => (
    <button type="button" onClick={() => onChange('press', { id: 'press', name: 'Leg Press' } as LibraryExercise)}>
      Choose Leg Press
    </button>
  ),
}))

/**
 * Row assigns both of these on every render. Tests must therefore read current after an awaited
 * event, not keep a copy from before it. change lets a test patch the row from outside, as in the
 * test where an old value comes back.
 */
let current: ExerciseRow
let change: (patch: Partial<ExerciseRow>) => void

/**
 * Holds the exercise in state as a parent would, so that an update reaches the row again as a new
 * prop. The extra props are spread last and win: the cardio cases replace rowContext this way. A
 * test that passed its own onUpdate would cut the row off from this state.
 */
function Row({ initial, ...props }: { initial: ExerciseRow } & Partial<CompactExerciseRowProps>) {
  const [exercise, setExercise] = useState(initial)
  current = exercise
  // The updater form merges each patch into the latest state, so two patches in one batch both
  // survive. The merge is shallow, and keys that a patch lacks keep their value.
  change = (patch) => setExercise((before) => ({ ...before, ...patch }))
  return (
    <CompactExerciseRow
      exercise={exercise}
      rowContext={{ isCardioWorkout: false, settings: {} }}
      onUpdate={change}
      {...props}
    />
  )
}

const show = (more: Partial<ExerciseRow> = {}, props: Partial<CompactExerciseRowProps> = {}) =>
  render(<Row initial={row('r', { recipe: 'Strength', ...more })} {...props} />)
const rest = () => screen.getByTestId<HTMLInputElement>('rest-input')

// Unmounting leaves one row in the document for the next test, whose getBy queries throw on two
// matches. Restoring takes the spy off toast.info, which the notes test counts calls on.
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

describe('rest', () => {
  const cardio = { rowContext: { isCardioWorkout: true, settings: {} } }

  // The columns are the name, the rest before, extra props, the typed text, the stored rest and
  // what the input shows. Typing 3 over "2 min" stores "3 min" while the input shows "3", because
  // the unit stands on its own button. Words have no unit to split off, so both are the same.
  test.each<[string, string, Partial<CompactExerciseRowProps>, string, string, string]>([
    ['a number gets its unit at once', '', {}, '90', '90 sec', '90'],
    ['and keeps the one it had', '2 min', {}, '3', '3 min', '3'],
    ['words stay as typed', '', {}, 'as needed', 'as needed', 'as needed'],
    ['no rest is negative', '', {}, '-30', '0 sec', '0'],
    ['nor do words and clock times get a unit in a cardio workout', '', cardio, '1:30 easy', '1:30 easy', '1:30 easy'],
    ['a unit typed there is not followed by another', '90 sec', cardio, '5 min', '5 min', '5'],
  ])('%s', async (_name, restTime, props, typed, stored, shown) => {
    show({ restTime }, props)
    await userEvent.clear(rest())
    await userEvent.type(rest(), typed)
    // Until the field is left, the text stays raw; the Tab below is what turns "-30" into "0 sec".
    expect(rest().value).toBe(typed)
    await userEvent.tab()
    expect([current.restTime, rest().value]).toEqual([stored, shown])
  })

  test('another unit applies to the number that stands there', async () => {
    show({ restTime: '90 sec' })
    // Choosing a unit swaps the word and converts nothing: "90 sec" becomes "90 min", not "1.5
    // min".
    await userEvent.click(screen.getByRole('button', { name: 'Rest unit: sec' }))
    await userEvent.click(screen.getByRole('menuitemradio', { name: 'min' }))
    expect(current.restTime).toBe('90 min')
  })
})

test.each([
  ['', 0],
  ['Load: 285 lb', 1],
])('whoever puts another exercise in a row hears that its notes “%s” stay', async (coachNotesClientVisible, times) => {
  const told = vi.spyOn(toast, 'info')
  const exercise = { id: 'deadlift', name: 'Deadlift' } as LibraryExercise
  show({ exerciseId: 'deadlift', exercise, coachNotesClientVisible })
  await userEvent.click(screen.getByText('Choose Leg Press'))
  expect(current).toMatchObject({ exerciseId: 'press', coachNotesClientVisible })
  expect(told).toHaveBeenCalledTimes(times)
  if (times > 0)
    expect(told).toHaveBeenCalledWith('Leg Press keeps the notes of Deadlift', { description: 'Load: 285 lb' })
})

// The columns are the metric, its value before, the typed text, the stored value and the unit on
// the button. A bare number takes over the old unit, also as a range: "8-10" over "5 km" gives
// "8-10 km". Without an old unit, time falls back to sec and distance to none. A null skips the
// button check, as "1:30" is stored without a unit.
test.each([
  ['time', '', '45', '45 sec', 'sec'],
  ['time', '20 min', '25', '25 min', 'min'],
  ['time', '', '1:30', '1:30', null],
  ['distance', '', '5', '5', 'none'],
  ['distance', '5 km', '8-10', '8-10 km', 'km'],
  ['speed', '', '10 kmh', '10 km/h', 'km/h'],
])('%s "%s" with "%s" typed over it is "%s"', async (metric1Type, metric1Value, typed, stored, unit) => {
  show({ metric1Type, metric1Value })
  const field = screen.getByTestId<HTMLInputElement>('metric1-input')
  await userEvent.clear(field)
  await userEvent.type(field, typed)
  await userEvent.tab()
  expect(current.metric1Value).toBe(stored)
  if (unit) expect(screen.getByRole('button', { name: /^(Time|Distance|Speed) unit/ }).ariaLabel).toContain(`: ${unit}`)
})

test.each([
  ['time', '30-45', '2 min', 'sec'],
  ['distance', '5', '10 km', 'none'],
])('%s "%s" that comes back after "%s" has not its unit', async (metric1Type, metric1Value, typed, unit) => {
  show({ metric1Type, metric1Value })
  await userEvent.clear(screen.getByTestId('metric1-input'))
  await userEvent.type(screen.getByTestId('metric1-input'), typed)
  await userEvent.tab()
  // The value returns from outside the field, so act is needed to flush the render. The button
  // must follow the value again: "30-45" shows sec, although "2 min" was typed just before.
  act(() => change({ metric1Value }))
  expect(screen.getByRole('button', { name: /^(Time|Distance) unit/ }).ariaLabel).toContain(`: ${unit}`)
})

test('a distance without a unit asks for one', async () => {
  show({ metric1Type: 'distance', metric1Value: '5' })
  await userEvent.click(screen.getByText('unit?'))
  await userEvent.click(screen.getByRole('menuitemradio', { name: 'km' }))
  expect(current.metric1Value).toBe('5 km')
})

test('another metric empties the value of slots 1 and 2, the same one keeps it, slot 3 always does', async () => {
  show({ metric1Value: '10', metric2Value: '2', metric3Type: 'rpe', metric3Value: '8' })
  // The name of a metric button includes its current metric, so each call has to give the metric
  // that stands there before the choice.
  const choose = async (button: string, option: string) => {
    await userEvent.click(screen.getByRole('button', { name: button }))
    await userEvent.click(screen.getByRole('menuitemradio', { name: option }))
  }
  await choose('Metric 1: Reps', 'Reps')
  expect(current.metric1Value).toBe('10')
  await choose('Metric 1: Reps', 'Time')
  await choose('Metric 2: RIR', 'Load')
  await choose('Metric 3: RPE', 'Speed')
  expect([current.metric1Value, current.metric2Value, current.metric3Value]).toEqual(['', '', '8'])
})

test('the sets that a row only shows are stored when they are typed, and not by passing through', async () => {
  show()
  const sets = screen.getByLabelText('Sets')
  // Focusing and leaving the field without a key must not write the displayed number into the row.
  // Shift+Tab then returns to it, and the 3 is stored alone.
  await userEvent.click(sets)
  await userEvent.tab()
  expect(current.setsCount).toBeUndefined()
  await userEvent.tab({ shift: true })
  await userEvent.keyboard('3')
  await waitFor(() => expect(current.setsCount).toBe(3))
})

test('Tab reaches the menus of a row, and the arrow keys the buttons of a field', async () => {
  const onFillDown = vi.fn()
  show({}, { onFillDown })
  await userEvent.click(screen.getByLabelText('Sets'))
  for (const stop of ['Metric 1: Reps', 'Reps', 'Metric 2: RIR', 'RIR', 'Rest', 'Rest unit: sec']) {
    await userEvent.tab()
    expect(document.activeElement).toBe(screen.getByLabelText(stop))
  }
  // From the unit button the right arrow moves on to the next button of the same field, which is
  // no Tab stop, and Enter presses it.
  await userEvent.keyboard('{ArrowRight}{Enter}')
  expect(onFillDown).toHaveBeenCalledWith('rest')
})

test('hidden fields come back by one button', async () => {
  show({ hiddenMetric2: true, hiddenRest: true, metric2Value: '2' })
  await userEvent.click(screen.getByTestId('add-menu'))
  expect(screen.getByText('2nd metric')).toBeTruthy()
  await userEvent.click(screen.getByTestId('add-metric-load'))
  // Bringing back the second metric keeps its old value "2" and leaves the rest hidden. Once both
  // are back, "Add metric" adds a third one without a further choice.
  expect(current).toMatchObject({ hiddenMetric2: false, metric2Type: 'load', metric2Value: '2', hiddenRest: true })
  await userEvent.click(screen.getByTestId('add-menu'))
  await userEvent.click(screen.getByTestId('add-rest'))
  await userEvent.click(screen.getByRole('button', { name: 'Add metric' }))
  expect(current).toMatchObject({ hiddenRest: false, metric3Type: 'rpe', metric3Value: '' })
})

test('a click into a field leaves an open note, and the keyboard stays where the click went', async () => {
  show()
  await userEvent.click(screen.getByRole('button', { name: 'Notes' }))
  await userEvent.type(screen.getByRole('textbox', { name: 'Notes' }), 'Slowly')
  await userEvent.click(rest())
  await waitFor(() => expect(screen.queryByRole('textbox', { name: 'Notes' })).toBeNull())
  // The focus is handed on a moment after the note has closed.
  await new Promise((resolve) => setTimeout(resolve))
  expect(document.activeElement).toBe(rest())
  expect(current.coachNotesClientVisible).toBe('Slowly')
})

test('a sample row offers the prescription and nothing else', () => {
  // onFillDown is passed on purpose: the missing fill button is then due to sampleMode and not to
  // a missing handler.
  show({ exercise: { name: 'Squat' } as ExerciseRow['exercise'] }, { sampleMode: true, onFillDown: () => {} })
  expect(screen.getByText('Squat')).toBeTruthy()
  expect(screen.queryByTestId('fill-down-sets')).toBeNull()
  expect(screen.queryByRole('checkbox')).toBeNull()
  expect(screen.queryByRole('button', { name: 'Notes' })).toBeNull()
})

/*
 * Checks the path of a workout log through the dialog: stored content becomes rows to fill in,
 * stored sets are laid onto those rows, the lines are edited, and the filled ones are turned back
 * into sets to store. The cases lean on the round trip, so what nobody edited must come out with
 * the value and unit it went in with. Rows and states are parallel arrays, matched by index, which
 * is why a test that alters the states hands them back in the same order as their rows.
 */
import { expect, it } from 'vitest'
import {
  type AmountField,
  amountLabel,
  amountTexts,
  formatAmounts,
  readAmount,
  shownAmount,
  typedAmount,
} from './amounts'
import { setLog } from './fixtures'
import { buildLogRows, changeSet, fillLogRows, type LogRow, newSetRow, shownLoad, toSetLogs } from './logEntry'
import type { SetLog } from './records'

/**
 * Wraps one exercise in the smallest content that yields a row. The given fields are spread last,
 * so they can replace the default reps metric, and overrides must be keyed by the row id 'r' to
 * take effect.
 */
const rowOf = (row: object, overrides?: Parameters<typeof buildLogRows>[1]) =>
  buildLogRows(
    [{ groups: [{ exercises: [{ id: 'r', exerciseId: 'bench', metric1Type: 'reps', ...row }] }] }],
    overrides,
  )[0]!

// The count is clamped to 1 to 50, and the default of 3 stands in just for what can't be read as a
// number. A 0 is a number, so it is raised to 1 instead of becoming 3.
it.each([
  [{ setsCount: 0 }, 1],
  [{ setsCount: 80 }, 50],
  [{ setsCount: 'many' }, 3],
  [{}, 3],
])('offers lines for %j: %i', (row, lines) => {
  expect(rowOf(row).setsCount).toBe(lines)
})

it('describes the prescription, with what the session changes of it', () => {
  const row = {
    metric1Value: '8-10',
    metric2Type: 'percent_1rm',
    metric2Value: '75',
    restTime: '90',
    tempo: '3010',
    metric3Type: 'progression',
    metric3Value: '+2.5 kg',
    hiddenMetric3: true,
  }
  // The hidden third metric adds no target bit, yet its value still arrives as the progress,
  // because the progression is looked up among all slots and not just the shown ones.
  expect(rowOf(row)).toMatchObject({
    targetBits: ['3 sets', 'Reps: 8-10', '%1RM: 75', 'Rest: 90', 'Tempo: 3010'],
    progress: '+2.5 kg',
  })
  expect(rowOf({ setsCount: 1 }).targetBits).toEqual(['1 set'])
  // An empty override is a change too: it wipes the prescribed text, where null or a missing key
  // would fall back to it. The 0 for tempo becomes the text "0" and is therefore kept.
  const changed = rowOf(row, { r: { sets: 5, metric1: '', rest: '', tempo: 0, progression: '' } })
  expect(changed.targetBits).toEqual(['5 sets', '%1RM: 75', 'Tempo: 0'])
  expect(changed).not.toHaveProperty('progress')
})

// The unit comes from the prescribed text, so "1:30" gives seconds but "20:00" minutes, and a bare
// distance falls to metres. Repetitions drop out when an amount is shown and no shown metric is
// reps; a hidden time adds no amount, so that row keeps them.
it.each([
  [{ metric1Type: 'time', metric1Value: '30-45 sec' }, ['Time (sec)'], '30-45'],
  [{ metric1Type: 'time', metric1Value: '20 min', metric2Type: 'distance' }, ['Time (min)', 'Distance (m)'], '20'],
  [{ metric1Type: 'distance', metric1Value: '3 miles' }, ['Distance (mi)'], '3'],
  [{ metric1Type: 'time', metric1Value: '1:30', metric2Type: 'reps' }, ['Reps', 'Time (sec)'], '1:30'],
  [{ metric1Type: 'time', metric1Value: '20:00' }, ['Time (min)'], '20:00'],
  [{ metric1Type: 'distance', metric1Value: '5k' }, ['Distance (km)'], '5'],
  [{ metric1Type: 'distance', metric1Value: '5' }, ['Distance (m)'], undefined],
  [{ metric1Type: 'load', metric2Type: 'time', hiddenMetric2: true }, ['Reps'], undefined],
])('a row with %j is logged in %j', (fields, labels, asked) => {
  const { amounts = [], isWithoutReps } = rowOf(fields)
  expect([...(isWithoutReps ? [] : ['Reps']), ...amounts.map(amountLabel)]).toEqual(labels)
  expect(amounts[0]?.asked).toBe(asked)
})

it('the bare number of a week is in the unit of the workout', () => {
  // The override "25" names no unit, so it borrows the minutes of the stored "20 min" instead of
  // being taken as seconds.
  const { amounts } = rowOf({ metric1Type: 'time', metric1Value: '20 min' }, { r: { metric1: '25' } })
  expect(amounts).toEqual([{ type: 'time', unit: 'min', asked: '25' }])
})

// Amounts are stored in seconds and metres whatever the field's unit: 0.5 mi is 0.5 × 1609.344 =
// 804.672. A comma can be a decimal sign ("0,5") or part of a thousand ("1,000"), and a range such
// as "30-45" is no single amount, so it stores null.
it.each<[string, AmountField, number | null, string]>([
  ['1:30', { type: 'time', unit: 'sec' }, 90, '1:30 min'],
  ['90', { type: 'time', unit: 'sec' }, 90, '1:30 min'],
  ['1.5 min', { type: 'time', unit: 'sec' }, 90, '1:30 min'],
  ['10.5 s', { type: 'time', unit: 'sec' }, 10.5, '10.5 sec'],
  ['4:50', { type: 'time', unit: 'min' }, 290, '4:50 min'],
  ['7:04.6', { type: 'time', unit: 'min' }, 424.6, '7:04.6 min'],
  ['1:05:30', { type: 'time', unit: 'min' }, 3930, '65:30 min'],
  ['1 min 30', { type: 'time', unit: 'sec' }, 90, '1:30 min'],
  ['30-45', { type: 'time', unit: 'sec' }, null, ''],
  ['0,5', { type: 'distance', unit: 'mi' }, 804.672, '0.5 mi'],
  ['0.25', { type: 'distance', unit: 'mi' }, 402.336, '0.25 mi'],
  ['50', { type: 'distance', unit: 'yd' }, 45.72, '50 yd'],
  ['1,000', { type: 'distance', unit: 'm' }, 1000, '1 km'],
  ['800 m', { type: 'distance', unit: 'km' }, 800, '800 m'],
])('"%s" typed as %j is stored as %s and reads "%s"', (text, field, stored, shown) => {
  const amounts = typedAmount(readAmount(text, field), field)
  expect([amounts[field.type], formatAmounts(amounts)]).toEqual([stored, shown])
  // Showing a stored amount and reading that text back must give the same amount, or saving an
  // unchanged field would shift it. The null of the range skips the reading.
  const { read, show } = amountTexts(field)
  const again = shownAmount(amounts, field)
  expect(typedAmount(again && read(show(again)), field)).toEqual(amounts)
})

it('what was logged has its field, whatever its row asks for now', () => {
  const plank = rowOf({ metric1Type: 'time' })
  // A row prescribed by time still offers repetitions once a stored set has some; otherwise they
  // would be logged but not visible.
  const isWithoutReps = (sets: SetLog[]) => fillLogRows([plank], sets).rows.map((one) => one.isWithoutReps)
  expect(isWithoutReps([setLog({ duration_sec: 30 })])).toEqual([true])
  expect(isWithoutReps([setLog({ reps_numeric: 30 })])).toEqual([false])
  const { rows, states } = fillLogRows(
    [rowOf({})],
    [setLog({ duration_sec: 30 }), setLog({ exercise_id: 'carry', distance_m: 40 })],
  )
  expect(rows.map((one) => one.amounts?.map(amountLabel))).toEqual([['Time (sec)'], ['Distance (m)']])
  expect(toSetLogs(rows, states, 'kg')).toMatchObject([{ duration_sec: 30, reps_numeric: null }, { distance_m: 40 }])
})

it('reads workouts of any age, and leaves out empty slots', () => {
  const exercises = [
    { exercise_id: 'old', exerciseName: 'Old press' },
    { id: 'empty', exerciseId: '' },
  ]
  // Here the sections sit inside an object, while `rowOf` passes them as a bare array; both shapes
  // are read, as are a null group and a section without groups.
  expect(buildLogRows({ sections: [{ groups: [{ exercises }, null] }, {}] })).toMatchObject([
    { rowId: null, exerciseId: 'old', name: 'Old press' },
  ])
  expect(buildLogRows(null)).toEqual([])
})

const row = (rowId: string, exerciseId: string, more: Partial<LogRow> = {}): LogRow => ({
  rowId,
  exerciseId,
  name: exerciseId,
  unilateral: false,
  targetBits: [],
  setsCount: 1,
  prescriptions: [],
  ...more,
})

it('shows every stored set once: on its row, on a row of its exercise, else in a row of its own', () => {
  const stored = [
    setLog({ id: 'a', program_row_id: 'r1', set_index: 2 }),
    setLog({ id: 'b', program_row_id: 'r1', set_index: 1 }),
    setLog({ id: 'c' }),
    setLog({ id: 'd', program_row_id: 'gone', exercise_name: 'Bench press' }),
    // Its row now holds another exercise.
    setLog({ id: 'e', program_row_id: 'r1', exercise_id: 'squat' }),
  ]
  // r1 takes a and b by row id, sorted by set index. r2 has none of its own, so it falls back to
  // c, which names no row. The set d names a row that is gone, so r2 may not claim it, and e fails
  // on the exercise.
  const { rows, states } = fillLogRows([row('r1', 'bench'), row('r2', 'bench')], stored)
  expect(rows.map((one) => one.name)).toEqual(['bench', 'bench', 'Bench press', 'Exercise'])
  expect(states.map((state) => state.sets.map((set) => set.id))).toEqual([['b', 'a'], ['c'], ['d'], ['e']])
  // Without any entered value a line isn't saved, so each one gets repetitions before the row ids
  // are compared.
  expect(toSetLogs(rows, states, 'kg')).toEqual([])
  const filled = states.map((state) => ({ ...state, sets: state.sets.map((set) => ({ ...set, reps: 5 })) }))
  expect(toSetLogs(rows, filled, 'kg').map((set) => [set.id, set.exercise_id, set.program_row_id])).toEqual([
    ['b', 'bench', 'r1'],
    ['a', 'bench', 'r1'],
    ['c', 'bench', 'r2'],
    ['d', 'bench', 'gone'],
    ['e', 'squat', 'r1'],
  ])
})

it('numbers the filled lines and keeps every note', () => {
  const stored = [
    setLog({ id: 'a', reps_numeric: 8, notes: 'Easy' }),
    setLog({ id: 'b', reps_numeric: 8, notes: 'Easy', set_index: 2 }),
  ]
  // The first note moves to the exercise's note field and is cleared on its set, so that saving
  // doesn't write it twice. The equal note of the second set stays there, and the third line is
  // blank padding up to `setsCount`.
  const { rows, states } = fillLogRows([row('r', 'bench', { setsCount: 3 })], stored)
  const [state] = states
  expect([state!.note, ...state!.sets.map((set) => set.origNote)]).toEqual(['Easy', null, 'Easy', null])
  const [first, second, third] = state!.sets
  // Numbering follows the filter: the emptied first set and the blank line vanish, leaving the new
  // line as 1 and b as 2. The exercise's note goes to whichever line is then first.
  const sets = [{ ...newSetRow(), repsL: 8.6 }, { ...first!, reps: null }, second!, third!]
  expect(toSetLogs(rows, [{ note: ' Elbows in ', sets }], 'lb')).toMatchObject([
    { set_index: 1, reps_left: 9, notes: 'Elbows in', load_unit: 'lb' },
    { id: 'b', set_index: 2, notes: 'Easy' },
  ])
})

it('a load of the other unit is shown converted, and stays as stored until it is edited', () => {
  const stored = [
    setLog({ id: 'a', load_numeric: 60 }),
    setLog({ id: 'b', load_numeric: 100, load_unit: 'lb', load_left: 50 }),
  ]
  const { rows, states } = fillLogRows([row('r', 'bench')], stored)
  const [, pounds] = states[0]!.sets
  // The first stored load sets the dialog to kilograms, so 100 lb shows as 100 × 0.45359237,
  // rounded to 45.36. The stored 100 itself is left alone, which avoids rounding loss on saving.
  expect([shownLoad(pounds!, 'kg'), shownLoad(pounds!, 'lb')]).toEqual([45.36, 100])
  const saved = (set: typeof pounds, unit: 'kg' | 'lb') => toSetLogs(rows, [{ note: '', sets: [set!] }], unit)[0]
  expect(saved(pounds, 'kg')).toMatchObject({ load_numeric: 100, load_unit: 'lb', load_left: 50 })
  expect(saved(changeSet(pounds!, { reps: 5 }), 'kg')).toMatchObject({ load_numeric: 100, load_unit: 'lb' })
  const edited = changeSet(pounds!, { load: 47.5 })
  expect(shownLoad(edited, 'kg')).toBe(47.5)
  expect(saved(edited, 'kg')).toMatchObject({ load_numeric: 47.5, load_unit: 'kg' })
})

it('a typed load takes the place of those per side, which come back when it is cleared', () => {
  const sides = { reps_left: 9, reps_right: 9, load_left: 30, load_right: 35, load_unit: 'lb' } as const
  const { rows, states } = fillLogRows([row('r', 'bench')], [setLog({ id: 'a', load_numeric: 60 }), setLog(sides)])
  const saved = (set: (typeof states)[0]['sets'][0]) => toSetLogs(rows, [{ note: '', sets: [set] }], 'kg')[0]
  const typed = changeSet(states[0]!.sets[1]!, { load: 20 })
  expect(saved(typed)).toMatchObject({ load_numeric: 20, load_unit: 'kg', load_left: null, load_right: null })
  // Clearing must pass `load: null` explicitly, since the typed flag is reset just when the change
  // has that key. With the flag off, both side loads and their pounds are written again.
  expect(saved(changeSet(typed, { load: null }))).toMatchObject({ load_numeric: null, ...sides })
})

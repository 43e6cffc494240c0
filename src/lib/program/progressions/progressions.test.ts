/*
 * Checks the progressions code from building rows to the session a client sees. Rows come from
 * buildProgressionRows over fixture sections, and the field objects found on them are passed to
 * the functions that read, write, check and compare overrides. The last tests leave the grid and
 * apply overrides to the workout's sections, where metric keys no longer carry a type.
 */
import { expect, test } from 'vitest'
import { buildLogRows } from '@/lib/training-log/logEntry'
import { rest, row, section, single, superset } from '@/lib/workout/fixtures'
import { visibleSetMetric } from '@/lib/workout/metrics'
import { prescriptionLine } from '@/lib/workout/prescription'
import type { WorkoutSection } from '@/lib/workout/records'
import { setsSchemeTotal } from '@/lib/workout/setsScheme'
import { baseSummary, progressionCellLines } from './cellLines'
import { setsSchemeMismatch, validateProgressionValue } from './checks'
import { buildProgressionRows, type EditableRow, isEditable } from './rows'
import { columnsWithOwnValues, sessionOverrides, withSessionOverrides } from './sessionOverrides'
import { formatIndexRanges } from './texts'
import {
  countProgressionChanges,
  diffProgressionValues,
  keptTypedValues,
  overridesFromColumns,
  readOverride,
  resetProgressionCell,
  setProgressionValue,
} from './values'

/**
 * Null settings leave the tempo column on unless the exercise's display mode drops it; the cardio
 * flag makes rest a number-only field.
 */
const rowsOf = (sections: WorkoutSection[], isCardioWorkout = false) =>
  buildProgressionRows(sections, { settings: null, isCardioWorkout })
const editable = (...args: Parameters<typeof rowsOf>) => rowsOf(...args).filter(isEditable)
const fieldOf = (one: EditableRow, key: string) => one.fields.find((field) => field.key === key)!

test('rows are numbered through the workout, and supersets get the next letter', () => {
  const named = row('a', { exercise: { name: 'Squat' } as never })
  const rows = rowsOf([
    section('s1', [single(named), superset('x', ['b', 'c', 'd']), rest('r')]),
    section('s2', [superset('y', ['e', row('empty', { exerciseId: '' })]), superset('z', ['f', 'g'])]),
  ])
  // Exercise "empty" has neither id nor name and is filtered out, so superset y is left with one
  // row: it takes number 2 and uses up no letter, which leaves B for z. The rest of an untimed
  // section yields no row.
  expect(rows.map((one) => ('code' in one ? `${one.code}${one.position ? ` ${one.position}` : ''}` : one.key))).toEqual(
    [...['band:s1', '1', 'A1 first', 'A2 mid', 'A3 last'], ...['band:s2', '2', 'B1 first', 'B2 last']],
  )
  // Sharing follows the same filtered group, so the lone row of y keeps its own sets.
  expect(rows.filter(isEditable).map((one) => [one.name, one.fields[0]!.isShared])).toEqual([
    ['Squat', false],
    ['Exercise', true],
    ['Exercise', true],
    ['Exercise', true],
    ['Exercise', false],
    ['Exercise', true],
    ['Exercise', true],
  ])
})

test('timed sections say how they run', () => {
  const timed = (timedProtocol: WorkoutSection['timedProtocol'], groups: WorkoutSection['groups'], more = {}) =>
    section('t', groups, { isTimed: true, timedSchemaVersion: 2, timedProtocol, ...more })
  const linesOf = (one: WorkoutSection) => rowsOf([one]).map((each) => ('lines' in each ? each.lines : each.key))
  // Tabata has no section lines, so its head falls back to a plain band, and work and rest times
  // stand on the exercise.
  expect(linesOf(timed('tabata', [single('a')]))).toEqual(['band:t', ['8× 20s / 10s']])
  const amrap = { timedSettings: { amrap: { cap: 12, cycles: 3, restAfter: 60 } } }
  // Three cycles add "× 3" to the cap. In an amrap the exercise shows its reps alone, without
  // rounds or times.
  expect(linesOf(timed('amrap', [single(row('a', { timed: { reps: '8-10' } })), rest('r', undefined)], amrap))).toEqual(
    [['12 min × 3', 'rest 60s after'], ['8-10 reps'], ['Rest 60s']],
  )
  const general = row('a', { timed: { rounds: 3, workSec: 40, reps: 'max' } })
  // The row has no restSec, hence the dash; reps follow on a second line, which among protocols
  // with work times only general adds.
  expect(linesOf(timed('general', [single(general)]))).toEqual([['1 round'], ['3× 40s / –', 'max']])
})

test('a cell shows the values of its week over those of the workout', () => {
  const [one] = editable([
    section('s', [single(row('a', { setsCount: 3, metric1Value: '8', metric2Value: '2', restTime: '90 sec' }))]),
  ])
  // The row's rest of "90 sec" stays out, because rest is listed only when a cell overrides it.
  expect(baseSummary(one!)).toBe('3×8 @ RIR 2')
  // RIR 2 still comes from the workout, since the cell says nothing about metric2.
  expect(progressionCellLines(one!, { sets: '4', rest: '2 min', tempo: '3010' })).toEqual([
    '4×8',
    'RIR 2 · rest 2 min · tempo 3010',
  ])
  const [bare] = editable([section('s', [single(row('a', { setsCount: 1, hiddenMetric2: true }))])])
  // Without an amount the sets are spelled out, and a count of 1 drops the plural s. Rest gets a
  // separate line as there is no metric line to join.
  expect(progressionCellLines(bare!, { rest: '1 min' })).toEqual(['1 set', 'rest 1 min'])
})

test('a metric’s value belongs to its type; older ones without a type go with the first change', () => {
  const reps = editable([section('s', [single('a')])])
  const time = editable([section('s', [single(row('a', { metric1Type: 'time' }))])])
  const [field, timeField] = [fieldOf(reps[0]!, 'metric1'), fieldOf(time[0]!, 'metric1')]
  // The null for sets is dropped on loading and the number 8 becomes the text "8", stored under
  // the untyped key.
  const old = overridesFromColumns([{ index: 4, label: 'W4', overrides: { a: { metric1: 8, sets: null } } }])
  expect(readOverride(old[4]?.a, field)).toBe('8')
  const changed = setProgressionValue(old, 4, reps[0]!, field, ' 10 ', reps)
  // Writing deletes the untyped key before it sets the typed one; otherwise the old 8 would
  // resurface once the typed value was cleared.
  expect(changed).toEqual({ 4: { a: { 'metric1:reps': '10' } } })
  expect(readOverride(changed[4]?.a, timeField)).toBeUndefined()
  // The 10 typed for reps is invisible to a time slot but is kept, and reported with its column,
  // for when the slot returns to reps.
  expect([...keptTypedValues(changed, 'a', timeField)]).toEqual([['reps', [4]]])
  const cleared = setProgressionValue(changed, 4, reps[0]!, field, '', reps)
  expect(cleared).toEqual({})
  // The difference names the key that was saved, the untyped one, with an empty text that marks it
  // as removed.
  expect(diffProgressionValues(old, cleared)).toEqual({ 4: { a: { metric1: '' } } })
})

test('a superset shares its sets and is reset together', () => {
  const rows = editable([section('s', [superset('x', ['a', 'b', 'c'])])])
  // The edit starts from b, yet the shared field reaches every row listed in its members.
  const after = setProgressionValue({}, 2, rows[1]!, fieldOf(rows[1]!, 'sets'), '4', rows)
  expect(after[2]).toEqual({ a: { sets: '4' }, b: { sets: '4' }, c: { sets: '4' } })
  // Counts one change per row and field, so a single shared edit gives 3.
  expect(countProgressionChanges({}, after)).toBe(3)
  // Resetting c clears the shared sets in all three rows; the emptied cells and the column vanish
  // with them.
  expect(resetProgressionCell(after, 2, rows[2]!, rows)).toEqual({})
})

test('wrong values are named', () => {
  const [plain] = editable([section('s', [single('a')])])
  const [cardio] = editable([section('s', [single('a')])], true)
  const check = (one: EditableRow, key: string, text: string) => validateProgressionValue(fieldOf(one, key), text)
  for (const [text, message] of [
    ['0', 'From 1 to 20'],
    ['21', 'From 1 to 20'],
    ['3.5', 'Whole number only'],
    ['three', 'Whole number only'],
    [' ', null],
    ['12', null],
  ]) {
    // The digits test runs before the range test, so "3.5" is called not whole although it lies
    // between 1 and 20. Blank text means the workout's own value and passes.
    expect(check(plain!, 'sets', text!), text!).toBe(message)
  }
  // Accepts a decimal comma, a range, and a unit with or without a space before it.
  for (const text of ['90', '1,5 min', '30-45 sec', '2min']) expect(check(cardio!, 'rest', text), text).toBeNull()
  for (const text of ['90 seconds', 'long']) expect(check(cardio!, 'rest', text), text).toBe('A number of sec or min')
  // Outside cardio workouts rest is free text.
  expect(check(plain!, 'rest', 'long')).toBeNull()
})

test('a scheme of repetitions is compared with the sets', () => {
  const totals = ['3x8 | 2x10', '3 X 8|2×10', '4x6', '3x8 |', '8', '3x', 'x8', '3x8 | 10', '3x8-10 @ RPE 8']
  // Totals add up the parts, 3 + 2 = 5. A trailing bar is tolerated, but one part without sets, as
  // in "3x8 | 10", makes the whole text no scheme.
  expect(totals.map(setsSchemeTotal)).toEqual([5, 5, 4, 3, null, null, null, null, 3])
  const [one] = editable([section('s', [single(row('a', { setsCount: 3, metric1Value: '3x8 | 2x10' }))])])
  // The scheme already names its sets, so no "3×" is put before it.
  expect(progressionCellLines(one!)[0]).toBe('3x8 | 2x10')
  expect(setsSchemeMismatch(one!, undefined)).toBe('The reps describe 5 sets, Sets is 3. Change one of them.')
  expect(setsSchemeMismatch(one!, { sets: '5' })).toBeNull()
  // Both values come from the cell here: 1x5 totals 1 against 2 sets.
  expect(setsSchemeMismatch(one!, { sets: '2', 'metric1:reps': '1x5' })).toContain('describe 1 set, Sets is 2')
})

test('neighbouring weeks are written as a range', () => {
  expect(formatIndexRanges([1, 2, 3, 5], 'W')).toBe('W1–W3, W5')
  expect(formatIndexRanges([3], 'C')).toBe('C3')
})

test('a session carries what still fits the rows of its workout', () => {
  const sections = [section('s', [single(row('a', { metric1Type: 'time' })), single('b')])]
  const values = {
    a: { 'metric1:reps': '8', sets: '4' },
    b: { 'metric1:reps': '5', 'metric2:rir': '1' },
    gone: { sets: '2' },
  }
  // Row a now measures time, so its reps value is left out while its sets stay; "gone" matches no
  // row. The type suffix is dropped from the keys.
  expect(sessionOverrides(sections, values)).toEqual({ a: { sets: '4' }, b: { metric1: '5', metric2: '1' } })
  // When nothing fits, the result is null and not an empty object.
  expect(sessionOverrides(sections, { a: { 'metric1:reps': '8' } })).toBeNull()
  // With both slots on time, a still counts through its sets and b through its RIR value.
  expect(['a', 'b'].map((id) => columnsWithOwnValues(row(id, { metric1Type: 'time' }), { 3: values }))).toEqual([
    [3],
    [3],
  ])
})

test('the preview of a day’s workout says what the client is asked for', () => {
  const squat = row('a', {
    setsCount: 5,
    metric1Value: '6-8',
    metric2Type: 'load',
    metric2Value: '185',
    hiddenRest: true,
  })
  const rule = row('b', { metric3Type: 'progression', metric3Value: 'Add 1 kg', hiddenMetric3: true })
  const overrides = { a: { sets: '3', metric1: '13', metric2: '56', rest: '90' }, b: { progression: 'Add 2 kg' } }
  const sections = [section('s', [single(squat), single(rule)])]
  const [shown, other] = withSessionOverrides(sections, overrides)[0]!.groups.map((group) => group.exercises[0]!)
  // The override also lifts hiddenRest, otherwise "rest 90" would be missing from the line.
  expect(prescriptionLine(shown!)).toBe('3x13 @ Load 56, rest 90')
  // The progression text lands in slot 3, the one holding that metric, and unhides it.
  expect(visibleSetMetric(other!)?.value).toBe('Add 2 kg')
  // Log rows are built from the unchanged sections plus the overrides, and must agree with the
  // preview on the sets.
  expect(buildLogRows({ sections }, overrides).map((one) => [one.setsCount, one.progress])).toEqual([
    [shown!.setsCount, undefined],
    [other!.setsCount ?? 3, 'Add 2 kg'],
  ])
})

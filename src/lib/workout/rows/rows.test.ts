/*
 * Checks how workout rows are made, changed, filled down and put into words, by calling the real
 * functions without mocks. Cases build their input with the small `exercise` and `context` helpers
 * here, or with the shared `row`, `single`, `superset` and `section` fixtures. Replacing an
 * exercise yields a patch, so the tests spread it over the old row before they compare. The
 * expected texts are written out in full, which makes a change of wording, unit or spacing fail
 * here.
 */
import { describe, expect, test } from 'vitest'
import type { LibraryExercise } from '@/lib/exercises/records'
import { taxonomyValuesByDimension } from '@/lib/exercises/taxonomy'
import { DEFAULT_CLIENT_SETTINGS, type OrgSettings } from '@/lib/settings/orgSettings'
import { withMetricUnit } from '../amountTexts'
import { exerciseDisplayMode, exerciseRowKind } from '../cardio'
import { row, section, single, superset } from '../fixtures'
import { setMetricOptions } from '../metrics'
import { createExerciseRow, MODALITY_KEYS, replaceRowExercise } from '../modalityRecipes'
import { exercisePrescriptionParts, prescriptionLine, timedPrescriptionParts } from '../prescription'
import type { ExerciseRow } from '../records'
import { appendUnitToNumber, normalizeRestInput, parseDurationValue, splitRestValue } from '../restText'
import { fillDownRowField, rowFieldVisibility, showsMetric2 } from './rowFields'

/**
 * The cast hides that most fields of a library exercise are absent; a case that depends on another
 * one has to pass it in `more`. Equipment starts empty so that no machine can turn the exercise
 * into cardio by accident.
 */
const exercise = (id: string, modality: string | null, more: Partial<LibraryExercise> = {}) =>
  ({ id, name: id, modality, equipment: [], ...more }) as LibraryExercise
/**
 * Settings are laid over the client defaults, so a case names only those it depends on.
 */
const context = (settings: Partial<OrgSettings> = {}, isCardioWorkout = false) => ({
  isCardioWorkout,
  settings: { ...DEFAULT_CLIENT_SETTINGS, ...settings },
})

describe('a new row', () => {
  test('starts from the recipe of its modality and the settings of the organisation', () => {
    // `toEqual` compares the order too: a modality added to the taxonomy fails here until the
    // recipes list it in the same place.
    expect(MODALITY_KEYS).toEqual(taxonomyValuesByDimension.modality)
    // Core has a set count of its own but no rest, so one row can show both sources: 2 sets from
    // the modality, 90 sec from the workout defaults.
    const settings = context({
      workoutDefaultSets: 4,
      workoutDefaultRestTime: '90 sec',
      modalityDefaults: { Core: { sets: 2 } },
    })
    const made = (modality: string | null) => createExerciseRow(exercise('x', modality), settings)
    expect(made('Strength')).toMatchObject({
      setsCount: 4,
      restTime: '90 sec',
      metric2Type: 'rir',
      hiddenMetric2: false,
    })
    expect(made('Core')).toMatchObject({ setsCount: 2, restTime: '90 sec', hiddenMetric2: true })
    // A modality that is no key itself, and in lower case, still finds its recipe. Mobility has no
    // default here, so its 4 sets come from the workout setting.
    expect(made('stretching')).toMatchObject({
      recipe: 'Mobility',
      setsCount: 4,
      hiddenRest: true,
      metric1Type: 'time',
    })
    // Cardio ignores the default of 4 sets and the default rest, while a missing modality falls
    // back to Strength.
    expect(made('Cardio')).toMatchObject({ setsCount: undefined, restTime: '', rowKind: 'cardio' })
    expect(made(null).recipe).toBe('Strength')
    // In a cardio workout the recipe follows the workout, but `rowKind` still follows the
    // exercise.
    expect(createExerciseRow(exercise('x', 'Strength'), context({}, true))).toMatchObject({
      recipe: 'Cardio',
      rowKind: 'standard',
    })
  })

  test('takes over at most three swaps, none twice and never itself', () => {
    // The exercise itself and the second "a" drop out first, which leaves a, b, c, d; only then is
    // the list cut to three. Cutting first would leave just "a".
    const swaps = createExerciseRow(
      exercise('x', null, { suggestedSwaps: ['a', 'x', 'a', 'b', 'c', 'd'] }),
      context(),
    ).swaps
    expect(swaps).toEqual({ libraryDefaults: ['a', 'b', 'c'], overrides: [], effectiveList: ['a', 'b', 'c'] })
  })
})

test('another exercise keeps the prescription within a modality and restarts it in another', () => {
  const squat = { ...createExerciseRow(exercise('squat', 'Strength'), context()), setsCount: 5, metric1Value: '5' }
  const same = { ...squat, ...replaceRowExercise(squat, exercise('press', 'Strength'), context()) }
  expect(same).toMatchObject({ exerciseId: 'press', setsCount: 5, metric1Value: '5' })
  // To clear the 5 sets, the patch must carry `setsCount` as an explicit undefined; a key left out
  // would let the old value through the spread.
  const stretch = { ...squat, ...replaceRowExercise(squat, exercise('stretch', 'Mobility'), context()) }
  expect(stretch).toMatchObject({ metric1Type: 'time', metric1Value: '', setsCount: undefined })
  // Sets in a superset are shared with its other rows, so a new modality must not reset them for
  // one row alone.
  const inSuperset = replaceRowExercise(squat, exercise('stretch', 'Mobility'), { ...context(), inSuperset: true })
  expect({ ...squat, ...inSuperset }.setsCount).toBe(5)
})

describe('the first exercise of a slot', () => {
  const settings = { workoutDefaultSets: 4, workoutDefaultRepsValue: '10', workoutDefaultRestTime: '90 sec' }
  // Boils a row down to what the coach sees. A shown metric without a value leaves just its type
  // ("rir"), a hidden metric disappears from the list, a hidden rest is false, and a shown but
  // blank rest is an empty string.
  const shown = (row: ExerciseRow) => {
    const { showMetric2, showMetric3, showRest } = rowFieldVisibility(row, true)
    const metrics = [
      [row.metric1Type, row.metric1Value],
      showMetric2 && [row.metric2Type, row.metric2Value],
      showMetric3 && [row.metric3Type, row.metric3Value],
    ]
    return [row.setsCount, ...metrics.flatMap((one) => (one ? one.join(' ').trim() : [])), showRest && row.restTime]
  }
  // Puts an exercise into the slot and returns the visible result, under the same organisation
  // settings that made the slot.
  const chosen = (slot: ExerciseRow, modality: string, inSuperset = false) =>
    shown({ ...slot, ...replaceRowExercise(slot, exercise('x', modality), { ...context(settings), inSuperset }) })

  test('brings its recipe into a slot that is as it was made', () => {
    // Without an exercise the row is an empty slot. Nothing was typed into it, so its values may
    // give way to the recipe, as the switch from "reps 10" to "time" shows.
    const slot = createExerciseRow(null, context(settings))
    expect(chosen(slot, 'Strength')).toEqual([4, 'reps 10', 'rir', '90 sec'])
    expect(chosen(slot, 'Mobility')).toEqual([4, 'time', false])
    expect(chosen(slot, 'Cardio')).toEqual([undefined, 'time', 'distance', ''])
  })

  // The columns are what the coach changed in a fresh slot, the modality chosen next, and the
  // visible outcome. Hiding a metric counts as a change too, so the last case stays without RIR.
  // In the Cardio case distance already holds the first metric, so the recipe's time moves to the
  // second and distance does not appear twice.
  test.each<[filledIn: Partial<ExerciseRow>, modality: string, shown: unknown[]]>([
    [{ setsCount: 5, metric1Value: '8-12' }, 'Strength', [5, 'reps 8-12', 'rir', '90 sec']],
    [{ setsCount: 5, metric1Value: '14', metric2Value: '3' }, 'Mobility', [5, 'reps 14', 'rir 3', false]],
    [{ metric1Type: 'time', metric1Value: '45 sec', restTime: '1 min' }, 'Core', [4, 'time 45 sec', '1 min']],
    [{ metric3Type: 'load', metric3Value: '60 kg' }, 'Core', [4, 'reps', 'load 60 kg', '90 sec']],
    [{ metric1Type: 'distance', metric1Value: '5 km' }, 'Cardio', [undefined, 'distance 5 km', 'time', '']],
    [{ setsCount: 5, hiddenMetric2: true }, 'Strength', [5, 'reps 10', '90 sec']],
  ])('leaves what was filled in: %j, then %s', (filledIn, modality, expected) => {
    expect(chosen({ ...createExerciseRow(null, context(settings)), ...filledIn }, modality)).toEqual(expected)
  })

  test('leaves all that stands in a line of an import, and the sets of a superset', () => {
    // An imported line has values but no exercise yet. Its 4 sets and 10 reps equal the
    // organisation's defaults, and still Cardio does not clear them as it does in an untouched
    // slot.
    const line = row('a', { exerciseId: '', setsCount: 4, metric1Value: '10', metric2Value: '3', restTime: '2 min' })
    expect(chosen(line, 'Strength')).toEqual([4, 'reps 10', 'rir 3', '2 min'])
    expect(chosen(line, 'Cardio')).toEqual([4, 'reps 10', 'rir 3', '2 min'])
    // Only the blank first metric is free to take the recipe's type; the filled RIR and rest stay,
    // and so do the superset's 2 sets.
    expect(chosen({ ...line, setsCount: 2, metric1Value: '' }, 'Cardio', true)).toEqual([2, 'time', 'rir 3', '2 min'])
  })
})

// The name goes together with the separator behind it. "Shoulder Pressing" merely begins with the
// same letters, so that note must survive whole.
test.each([
  ['Shoulder Press', ''],
  ['Shoulder Press · slow · 2 sec up', 'slow · 2 sec up'],
  ['Shoulder Pressing, slow', 'Shoulder Pressing, slow'],
])('the imported name of an exercise leaves the notes with it: "%s"', (coachNotesClientVisible, left) => {
  const imported = { ...createExerciseRow(exercise('seated', 'Strength'), context()), coachNotesClientVisible }
  const replaced = (id: string) => {
    const named = { ...imported, ownName: 'Shoulder Press' }
    return { ...named, ...replaceRowExercise(named, exercise(id, 'Strength'), context()) }.coachNotesClientVisible
  }
  expect(replaced('raise')).toBe(left)
  // Choosing the exercise that is already there is no replacement, so the notes keep the name.
  expect(replaced('seated')).toBe(coachNotesClientVisible)
})

test('cardio is told by the row, then by modality or machine', () => {
  // Label and kind are separate questions: a Conditioning exercise has its sets called intervals,
  // yet its row kind is standard.
  expect(exerciseDisplayMode(row('a', { exercise: exercise('x', 'Conditioning') })).setsLabel).toBe('Intervals')
  expect(exerciseRowKind(exercise('x', 'Conditioning'))).toBe('standard')
  // With no modality, only the machine can tell that this is cardio; an explicit `rowKind` on the
  // row then overrules the machine.
  const treadmill = exercise('x', null, { equipment: ['Treadmill'] })
  expect(exerciseDisplayMode(row('a', { exercise: treadmill })).cardio).toBe(true)
  expect(exerciseDisplayMode(row('a', { exercise: treadmill, rowKind: 'standard' })).cardio).toBe(false)
  // A thin exercise lacks even the `equipment` list, so the check has to cope with missing fields.
  expect(exerciseDisplayMode(row('a', { exercise: { id: 'x', name: 'thin' } as LibraryExercise })).cardio).toBe(false)
})

test('only one slot holds the progression rule', () => {
  const offers = (fields: object, slot: 2 | 3) =>
    setMetricOptions(row('a', fields), slot).some(({ value }) => value === 'progression')
  // The slot that holds the rule must go on offering it, or its own current value would be missing
  // from its options.
  expect([offers({}, 3), offers({ metric2Type: 'progression' }, 3), offers({ metric2Type: 'progression' }, 2)]).toEqual(
    [true, false, true],
  )
})

describe('rest fields', () => {
  // While typing, a unit is added only to a bare number or range, so text that is still being
  // written is not rewritten under the cursor. Leaving the field also trims, shortens unit names
  // and raises a negative amount to 0: "-2 min" becomes "0 min". Text that cannot be read as an
  // amount, such as "-5-10" or "90 ms", is kept.
  test.each([
    ['', '', ''],
    [' 90 ', '90 sec', '90 sec'],
    ['1,5', '1,5 sec', '1,5 sec'],
    ['8 – 10', '8 – 10 sec', '8 – 10 sec'],
    ['90s', '90s', '90 sec'],
    ['2 MIN.', '2 MIN.', '2 min'],
    ['2-3 minutes', '2-3 minutes', '2-3 min'],
    ['-30', '-30', '0 sec'],
    ['-2 min', '-2 min', '0 min'],
    ['-5-10', '-5-10', '-5-10'],
    ['as needed ', 'as needed ', 'as needed'],
    ['90 ms', '90 ms', '90 ms'],
    ['.5', '.5', '.5'],
  ])('"%s" is stored as "%s" while typing and "%s" on leaving', (typed, whileTyping, onLeaving) => {
    expect([appendUnitToNumber(typed, 'sec'), normalizeRestInput(typed, 'sec')]).toEqual([whileTyping, onLeaving])
  })

  test('a unit is split off', () => {
    // The value stays text, because a range like "2-3" has no single number.
    expect(parseDurationValue('2-3 minutes')).toEqual({ kind: 'number', value: '2-3', unit: 'min' })
    expect(splitRestValue('2 min')).toEqual({ value: '2', unit: 'min', hasUnit: true })
    expect(splitRestValue('2 sets')).toEqual({ value: '2 set', unit: 'sec', hasUnit: true })
  })
})

describe('the fields of a row', () => {
  test('hidden ones are offered again, two at most', () => {
    // With two hidden fields the coach must choose, hence the menu; with nothing left to add the
    // target is null.
    expect(rowFieldVisibility(row('a', { hiddenRest: true, hiddenMetric2: true }), true)).toMatchObject({
      addable: ['rest', 'metric2'],
      addTarget: 'menu',
    })
    expect(rowFieldVisibility(row('a', { metric3Type: 'load' }), true).addTarget).toBeNull()
    // The setting that hides the second metric reaches only rows without a recipe, and
    // `legacyRowVisibility` takes precedence over it.
    const old = { workoutShowMetric2: false }
    expect(showsMetric2(row('a'), old, false)).toBe(false)
    expect(showsMetric2(row('a'), { ...old, legacyRowVisibility: { workoutShowMetric2: true } }, false)).toBe(true)
    expect(showsMetric2(row('a', { recipe: 'Strength' }), old, false)).toBe(true)
  })

  // Flattens the result to rows in display order. Undefined means that nothing was filled, and it
  // passes through untouched.
  const fill = (groups: Parameters<typeof section>[1], from: string, field: Parameters<typeof fillDownRowField>[2]) =>
    fillDownRowField(section('s', groups), from, field, context())?.flatMap((group) => group.exercises)

  test('sets are filled down by whole supersets of the same kind', () => {
    const bike = row('bike', { rowKind: 'cardio', setsCount: 8 })
    const below = [single(bike), superset('sup', ['c', row('d', { setsCount: 2 })]), single('e')]
    // Filling starts at "b", the second row of its superset. The bike keeps its 8 because its kind
    // differs, "d" loses its own 2 so that its superset stays at one count, and "e" gets 4: 4, 4,
    // 8, 4, 4, 4.
    const filled = fill(
      [superset('own', [row('a', { setsCount: 4 }), row('b', { setsCount: 4 })]), ...below],
      'b',
      'sets',
    )
    expect(filled?.map((one) => one.setsCount)).toEqual([4, 4, 8, 4, 4, 4])
    expect(fill([single(row('a', { setsCount: 3 })), single('b')], 'a', 'sets')).toBeUndefined()
  })

  test('a metric goes to the first shown slot of its type, whatever its number', () => {
    // The source holds RIR in slot 2, the target in slot 3. The 2 must replace the "0" there and
    // not land in the load slot, where it would read as a weight.
    const target = row('b', { metric2Type: 'load', metric3Type: 'rir', metric3Value: '0' })
    expect(fill([single(row('a', { metric2Value: '2' })), single(target)], 'a', 'metric2')?.[1]).toMatchObject({
      metric2Value: '',
      metric3Value: '2',
    })
    // A hidden field is no source, even though its value is still stored.
    expect(fill([single(row('a', { hiddenRest: true, restTime: '9' })), single('b')], 'a', 'rest')).toBeUndefined()
  })
})

test('prescriptions read as a coach would write them', () => {
  const bench = row('a', { setsCount: 3, metric1Value: '8-10', metric2Value: '2', restTime: '90 sec' })
  expect(prescriptionLine(bench)).toBe('3x8-10 @ RIR 2, rest 90 sec')
  // A text that spells out its own scheme stands alone; putting the 5 sets before it would
  // contradict it.
  expect(prescriptionLine(row('a', { setsCount: 5, metric1Value: '3x8 | 2x10' }))).toBe('3x8 | 2x10')
  expect(prescriptionLine(row('a', { restTime: '90 sec' }))).toBe('rest 90 sec')
  // A dash counts as no rest, and the hidden metric stays out of `extras` although its value 2 is
  // still in the row.
  expect(exercisePrescriptionParts({ ...bench, restTime: '-', hiddenMetric2: true })).toEqual({
    head: '3x8-10',
    extras: [],
    rest: null,
  })
  expect(exercisePrescriptionParts(row('a', { setsCount: 4 }), true).head).toBe('4 intervals')
  expect(exercisePrescriptionParts(row('a', { metric1Type: 'time', metric1Value: '30 sec' })).head).toBe('Time 30 sec')
  const station = row('a', { timed: { rounds: 3, reps: '12', workSec: 40, restSec: 15 } })
  // The general protocol shows the station's 3 rounds as sets; under AMRAP the number of rounds is
  // open, so that part drops out.
  expect(timedPrescriptionParts(station, single(station), 'general')).toMatchObject({
    head: '3 sets · 12 reps · 40s work',
    rest: '15s',
  })
  expect(timedPrescriptionParts(station, single(station), 'amrap').head).toBe('12 reps · 40s work')
  // Only the general protocol can hide them.
  const hidden = row('a', { timed: { reps: '12', hiddenReps: true } })
  const heads = (['general', 'amrap'] as const).map((one) => timedPrescriptionParts(hidden, single(hidden), one).head)
  expect(heads).toEqual(['', '12 reps'])
})

// A bare number borrows the unit of the value it replaces: "25" over "20 min" gives "25 min".
// Without one, time falls back to seconds, while distance and reps stay bare. A unit typed by the
// coach wins over the old one.
test.each([
  ['25', 'time', '20 min', '25 min'],
  ['25', 'time', '', '25 sec'],
  ['6', 'distance', '5 km', '6 km'],
  ['6', 'distance', '5', '6'],
  ['2 min', 'time', '45 sec', '2 min'],
  ['8', 'reps', '10', '8'],
])('a week with "%s" as %s in place of "%s" asks for "%s"', (text, type, own, stored) => {
  expect(withMetricUnit(text, type, own)).toBe(stored)
})

/*
 * Checks which sets count as training volume, which muscles receive them, and which exercises are
 * reported as left out. Each case builds sections from fixtures, runs computeMuscleVolume and
 * compares one line of text, so a wrong order fails as well as a wrong number. The first table
 * varies sections and options against a fixed exercise map; the second varies a library record and
 * goes through buildVolumeExerciseMap, where stored shares are kept or dropped.
 */
import { expect, test } from 'vitest'
import type { LibraryRecord } from '@/lib/exercises/records'
import { row, section, single, superset } from './fixtures'
import type { WorkoutSection } from './records'
import { buildVolumeExerciseMap, computeMuscleVolume, type VolumeExercise, type VolumeOptions } from './volume'

/**
 * The id has to match the exerciseId of the fixture rows, or the exercise counts as not found. By
 * default it is a strength exercise with one primary and two secondary muscles.
 */
const exercise = (name: string, more: Partial<VolumeExercise> = {}): [string, VolumeExercise] => [
  `exercise-${name}`,
  {
    name,
    primary_muscle: null,
    primary_muscles_json: ['Chest'],
    secondary_muscles_json: ['Triceps', 'Front Delts'],
    exercise_type: 'Strength',
    volume_allocation_json: null,
    ...more,
  },
]
/**
 * There is no entry for "gone", so its row reaches "Exercise not found". The empty allocation of
 * "nothing" is still an allocation: the exercise counts, credits no muscle and isn't listed as
 * left out.
 */
const exercises = new Map([
  exercise('bench'),
  exercise('old', { primary_muscle: 'quads', primary_muscles_json: [], secondary_muscles_json: null }),
  exercise('run', { exercise_type: 'cardio' }),
  exercise('free', { exercise_type: 'something of our own' }),
  exercise('shared', { volume_allocation_json: { Chest: 1, Triceps: 0.4, Abs: 0 } }),
  exercise('nothing', { volume_allocation_json: {} }),
  exercise('bare', { primary_muscles_json: null }),
])
/**
 * Without countingModalities the default modalities apply, and without countOnVolume the workout
 * counts.
 */
const options: VolumeOptions = { mode: 'direct_and_fractional', fractionalValue: 0.5 }

/** "chest 3+0, triceps 0+1.5 | bench: Timed section" */
function counted(sections: WorkoutSection[], more: Partial<VolumeOptions> = {}) {
  const { volumes, excludedExercises } = computeMuscleVolume(sections, exercises, { ...options, ...more })
  const muscles = volumes.map((one) => `${one.muscle} ${one.directSets}+${one.fractionalSets}`).join(', ')
  // With no volumes the first part is empty, so such a line begins with " | ".
  return [muscles, ...excludedExercises.map(({ name, reason }) => `${name}: ${reason}`)].join(' | ')
}
/**
 * Four sets per row, which makes the shares easy to follow: 4 * 0.4 is the 1.6 for triceps under
 * "shared".
 */
const plain = (...ids: string[]) =>
  section(
    's',
    ids.map((id) => single(row(id, { setsCount: 4 }))),
  )
const timed = (more: Partial<WorkoutSection> = {}) => ({ ...plain('bench'), isTimed: true, ...more })

// Names are followed by sections, changed options and the expected line. In the first case 3 sets
// at 0.5 give 1.5 for each secondary muscle. In the last, "run" has 0 sets and goes unmentioned
// because that rule comes before the one on modality, and both superset members count 5 sets,
// giving 10.
test.each([
  [
    'secondary muscles get their share',
    [section('s', [single('bench')])],
    {},
    'chest 3+0, triceps 0+1.5, front-delts 0+1.5',
  ],
  ['only direct sets', [plain('bench')], { mode: 'direct_only' }, 'chest 4+0'],
  ['an older record with one muscle', [plain('old')], {}, 'quads 4+0'],
  [
    'an allocation holds in every mode',
    [plain('shared', 'nothing')],
    { mode: 'direct_only' },
    'chest 4+0, triceps 0+1.6',
  ],
  [
    'other modalities are named',
    [plain('run', 'bare', 'gone')],
    {},
    ' | run: Cardio | bare: No muscle data | Unknown exercise: Exercise not found',
  ],
  [
    'no modality counted leaves those without one',
    [plain('free', 'bench')],
    { countingModalities: [], mode: '' },
    'chest 4+0 | bench: Strength',
  ],
  ['a timed section says so', [timed()], {}, ' | bench: Timed section'],
  ['a timed section that was told to count', [timed({ countOnVolume: true })], { mode: '' }, 'chest 4+0'],
  [
    'a section that was told not to count is left out silently',
    [timed({ countOnVolume: false }), { ...plain('bench'), countOnVolume: false }],
    {},
    '',
  ],
  [
    'a cardio workout',
    [timed(), { ...plain('old'), countOnVolume: true }],
    { countOnVolume: false },
    'quads 4+0 | bench: Session excluded from volume',
  ],
  [
    'no sets, no mention; members take the sets of the first',
    [section('s', [single(row('run', { setsCount: 0 })), superset('x', [row('old', { setsCount: 5 }), 'old'])])],
    {},
    'quads 10+0',
  ],
])('%s', (_, sections, more, expected) => {
  expect(counted(sections, more)).toBe(expected)
})

// Stored secondary shares are 0.5 and today's setting is 0.25, so 4 sets show which one was used:
// 2 or 1. Equal secondary shares count as usual and are dropped for an own or customised exercise;
// 0.5 beside 0.75 are not equal and stay, which puts front-delts with 3 ahead of triceps with 2.
test.each<[string, Partial<LibraryRecord>, string]>([
  ['an own exercise follows the settings of today', {}, 'chest 4, triceps 1, front-delts 1'],
  ['so does a customised one', { is_platform: true, has_override: true }, 'chest 4, triceps 1, front-delts 1'],
  [
    'with the platform’s muscles it counts as the platform’s does',
    { is_platform: true, has_override: true, platform_shares: { Chest: 1, Triceps: 0.5, 'Front Delts': 0.25 } },
    'chest 4, triceps 2, front-delts 1',
  ],
  ['the platform’s shares stay', { is_platform: true }, 'chest 4, triceps 2, front-delts 2'],
  [
    'so do those that somebody chose',
    { volume_allocation_json: { Chest: 1, Triceps: 0.5, 'Front Delts': 0.75 } },
    'chest 4, front-delts 3, triceps 2',
  ],
])('shares of a set that are stored with an exercise: %s', (_, more, expected) => {
  const bench = {
    id: 'exercise-bench',
    name: 'Bench',
    primary_muscles_json: ['Chest'],
    secondary_muscles_json: ['Triceps', 'Front Delts'],
    volume_allocation_json: { Chest: 1, Triceps: 0.5, 'Front Delts': 0.5 },
    ...more,
  } as LibraryRecord
  // Must differ from the stored 0.5, or kept and dropped shares would give the same totals.
  const rules = { ...options, fractionalValue: 0.25 }
  const { volumes } = computeMuscleVolume([plain('bench')], buildVolumeExerciseMap([bench]), rules)
  expect(volumes.map((one) => `${one.muscle} ${one.totalSets}`).join(', ')).toBe(expected)
})

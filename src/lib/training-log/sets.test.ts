/*
 * Runs made-up sets through the helpers that order, compare and rate them. Plain kinds and loads
 * are enough for the ordering and comparison tests, while the tests on assisted exercises first
 * build a logged set from a server-style record. Loads are compared in kilograms, whatever unit a
 * set carries.
 */
import { expect, it } from 'vitest'
import { bestSet, compareBestSets, estimateOneRepMax, formatSet, liftedKg, setLoadAndReps } from './bestSets'
import { toLoggedSet } from './history'
import { formatWeight, loadToKg } from './loads'
import type { SetLog } from './records'
import { compareSetPerformance, mergeSetKeys, orderSetsByKind, setKindOf } from './sets'

const keysOf = (kinds: string[]) => orderSetsByKind(kinds.map((set_type) => ({ set_type }))).map(({ key }) => key)

// Numbers are given in logged order before sorting, so the drop sets at the first and last place
// become 1 and 2. Drop sets precede rest-pause only because one was logged earlier.
it('numbers sets within their kind and shows warm-ups, normal sets, then special kinds as they first appear', () => {
  expect(keysOf(['drop-set', 'normal', 'warmup', 'normal', 'rest-pause', 'drop-set'])).toEqual([
    'w1',
    's1',
    's2',
    'drop-set1',
    'drop-set2',
    'rest-pause1',
  ])
})

it('reads an unknown kind as a normal set', () => {
  expect(setKindOf({ set_type: 'superset' })).toBe('normal')
  expect(setKindOf({ setType: 'warmup' })).toBe('warmup')
})

it('lines up the sets of several logs', () => {
  // The second warm-up exists only in the last log, yet its row must move up beside w1, since the
  // merged rows are sorted again.
  const logs = [
    ['warmup', 'normal', 'normal'],
    ['normal', 'drop-set'],
    ['warmup', 'warmup', 'normal'],
  ].map((kinds) => orderSetsByKind(kinds.map((set_type) => ({ set_type }))))
  expect(mergeSetKeys(logs).map(({ key }) => key)).toEqual(['w1', 'w2', 's1', 's2', 'drop-set1'])
})

// 225 lb is about 102.1 kg and beats 100 kg, while 176 lb is about 79.8 kg and loses to 80 kg.
// More load with fewer repetitions gives no verdict. A load of 0 counts as present, a null does
// not.
it.each([
  [{ load: 100, reps: 5 }, { load: 100, reps: 5 }, 'same'],
  [{ load: 102.5, reps: 4 }, { load: 100, reps: 5 }, null],
  [{ load: 225, loadUnit: 'lb', reps: 5 }, { load: 100, reps: 5 }, 'up'],
  [{ load: 176, loadUnit: 'lb', reps: 8 }, { load: 80, loadUnit: 'kg', reps: 8 }, 'down'],
  [{ load: 0, reps: 12 }, { load: 0, reps: 10 }, 'up'],
  [{ load: 100, reps: 5, setType: 'warmup' }, { load: 100, reps: 5 }, null],
  [{ load: 100, reps: null }, { load: 100, reps: 5 }, null],
])('compares %j with %j: %s', (first, second, expected) => {
  expect(compareSetPerformance(first, second)).toBe(expected)
})

it('reads loads in their own unit and shows them in that of the reader', () => {
  expect(loadToKg(100, ' LBS ')).toBeCloseTo(45.359237, 9)
  expect(loadToKg('100', 'kg')).toBe(100)
  expect(loadToKg(100, null)).toBe(100)
  expect(formatWeight(100, 'imperial')).toBe('220.5')
  expect(formatWeight(45.359237, 'imperial')).toBe('100')
  expect(formatWeight(82.5, 'metric')).toBe('82.5')
  // In floating point this mean falls just below 68.45, so plain rounding to one decimal would
  // show 68.4.
  expect(formatWeight((68.8 + 68.1) / 2, 'metric')).toBe('68.5')
  expect(formatSet({ kg: 100, reps: 5 }, 'imperial')).toBe('220.5 lb × 5')
})

it('takes the heaviest normal set, then the one with more repetitions', () => {
  const warmup = { load: 120, reps: 3, setType: 'warmup' }
  expect(bestSet([{ load: 100, reps: 5 }, { load: 100, reps: 6 }, warmup])).toEqual({ kg: 100, reps: 6 })
  // 220 lb is about 99.8 kg, so comparing the bare numbers would pick the wrong set.
  expect(
    bestSet([
      { load: 220, loadUnit: 'lb', reps: 3 },
      { load: 100, reps: 3 },
    ]),
  ).toEqual({ kg: 100, reps: 3 })
  expect(bestSet([{ load: 0, reps: 10 }, warmup])).toBeNull()
  expect(compareBestSets({ kg: 100, reps: 5 }, null)).toBeNull()
})

it('estimates no maximum from a set without load or repetitions', () => {
  // One repetition gives the load itself. Ten give 100 × (1 + 10 / 30) = 133.333.
  expect(estimateOneRepMax(100, 1)).toBe(100)
  expect(estimateOneRepMax(100, 10)).toBeCloseTo(133.333, 3)
  expect(estimateOneRepMax(100, 0)).toBe(0)
  expect(estimateOneRepMax(0, 5)).toBe(0)
})

it.each([
  ['Assisted Pull-Up', 50, null],
  ['Band-assisted dip', 50, null],
  ['Υποβοηθούμενες έλξεις', 50, null],
  ['Assisted Pull-Up', -20, null],
  ['Unassisted Pull-Up', 50, { kg: 50, reps: 8 }],
  ['Non-assisted dip', 50, { kg: 50, reps: 8 }],
  [null, 50, { kg: 50, reps: 8 }],
])('help from a machine or band is no record: %s with %s', (exercise_name, load_numeric, best) => {
  const logged = (load: number) =>
    toLoggedSet({ exercise_name, load_numeric: load, reps_numeric: 8, load_unit: 'kg' } as SetLog)
  expect(setLoadAndReps(logged(load_numeric))).toEqual(best)
  expect(liftedKg(logged(load_numeric))).toBe(best ? 400 : 0)
  // Less help is better, with a minus before it; without one nobody can tell what was meant.
  const change = compareSetPerformance(logged(load_numeric), logged(load_numeric - 5))
  // The first set has 5 kg more at equal repetitions. From -25 to -20 that means less help, hence
  // "up".
  expect(change).toBe(best || load_numeric < 0 ? 'up' : null)
})

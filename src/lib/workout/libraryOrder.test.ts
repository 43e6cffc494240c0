/*
 * Checks how the builder's library is scored, sorted, searched and narrowed. One small library,
 * sorted once by browseLibrary, serves all tests after the first, and find runs each question
 * against it and returns names. The expected lists therefore depend on the shared favourites and
 * usage numbers.
 */
import { expect, test } from 'vitest'
import { EMPTY_EXERCISE_FILTERS } from '@/lib/exercises/filters'
import type { MergedExercise } from '@/lib/exercises/records'
import {
  browseLibrary,
  canonicalNameScore,
  libraryOrder,
  type QuickFilter,
  recentExerciseIds,
  searchLibrary,
} from './libraryOrder'

/**
 * The name doubles as id, so usage keys and favourites below can be written as names.
 */
const exercise = (name: string, more: Partial<MergedExercise> = {}) =>
  ({ id: name, name, is_archived: false, mechanics: null, equipment_json: null, ...more }) as MergedExercise

test('well-known lifts score high', () => {
  // 4 for compound and 2 for the barbell; three words cost nothing.
  expect(
    canonicalNameScore(exercise('Barbell Back Squat', { mechanics: 'Compound', equipment_json: ['Barbell'] })),
  ).toBe(6)
  // 2 for the machine, less 2 for the two words beyond three.
  expect(canonicalNameScore(exercise('Seated One Arm Leg Curl', { equipment_json: ['Machine'] }))).toBe(0)
  // "pull up bar" without its hyphen is not in BASIC_EQUIPMENT, so only the 2 off for the leading
  // digit remain.
  expect(canonicalNameScore(exercise('3 Way Hop', { equipment_json: ['Pull Up Bar'] }))).toBe(-2)
})

const used = (uses: number, day: string) => ({ uses, lastUsed: `2026-01-${day}` })
const usage = {
  org: { 'Pistol Squat To Box': used(9, '05'), 'Squat Jump': used(1, '09'), Thruster: used(5, '01') },
  global: { 'Hack Squat': 4, Lunge: 4 },
}
const order = libraryOrder(['Lunge'], usage)
const library = browseLibrary(
  ['Hack Squat', 'Squat Jump', 'Lunge', 'Box Jumpsquat', 'Pistol Squat To Box', 'Thruster', 'Gone'].map((name) =>
    exercise(name, { is_archived: name === 'Gone' }),
  ),
  new Map(),
  order,
)
const find = (search: string, quickFilter: QuickFilter | null = null) =>
  searchLibrary(
    library,
    { search, filters: EMPTY_EXERCISE_FILTERS, quickFilter },
    order,
    recentExerciseIds(usage),
    new Map(),
  ).map(({ record }) => record.name)

test('favourites come first, then what is used most', () => {
  // A blank search is trimmed to nothing and keeps the browsing order. Organisation uses of 9, 5
  // and 1 come before the 4 global uses of Hack Squat, and the archived entry is gone.
  expect(find(' ')).toEqual(['Lunge', 'Pistol Squat To Box', 'Thruster', 'Squat Jump', 'Hack Squat', 'Box Jumpsquat'])
})

test('a better match goes before a more used exercise, use before a shorter name', () => {
  // Squat Jump gets no better tier for starting with the word, or it would pass the 9 uses of the
  // longer name.
  expect(find('squat')).toEqual(['Pistol Squat To Box', 'Squat Jump', 'Hack Squat', 'Box Jumpsquat'])
})

test('quick filters narrow and keep the order', () => {
  // Dates only decide who is in: by date Squat Jump would lead. Global use alone makes nothing
  // recent.
  expect(find('', 'recents')).toEqual(['Pistol Squat To Box', 'Thruster', 'Squat Jump'])
  expect(find('', 'favorites')).toEqual(['Lunge'])
  // Search and quick filter must both hold, and the only favourite is Lunge.
  expect(find('squat', 'favorites')).toEqual([])
})

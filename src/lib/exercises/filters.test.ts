/*
 * Checks how the exercise filters match, count, toggle and build their options. Exercises go
 * through `mergeExerciseOverrides` first, so the filters see the same kind of record as in the
 * library. Most cases set one filter and leave the others empty, which shows the effect of that
 * one alone.
 */
import { describe, expect, it } from 'vitest'
import {
  countActiveFilters,
  EMPTY_EXERCISE_FILTERS,
  type ExerciseFilters,
  exerciseFilterOptions,
  matchesExerciseFilters,
  toggleFilterValue,
} from './filters'
import { type Exercise, mergeExerciseOverrides } from './records'
import { CUSTOM_TAXONOMY_VALUE, UNCATEGORIZED_VALUE } from './taxonomy'

/**
 * A platform exercise unless a test says otherwise, merged with no overrides; the source cases
 * below rely on that default.
 */
const exercise = (fields: Partial<Exercise>) =>
  mergeExerciseOverrides([{ id: 'x', name: 'Split Squat', is_platform: true, ...fields } as Exercise], [])[0]!

const filters = (fields: Partial<ExerciseFilters>) => ({ ...EMPTY_EXERCISE_FILTERS, ...fields })

describe('matchesExerciseFilters', () => {
  // Stored values are normalised before they are compared, but the wanted ones are not: "back
  // rack" finds the stored "Back Rack", while "Back Rack" doesn't. Muscles match on the primary
  // ones only, and every dimension with a choice must pass. In the last case no tag ids are handed
  // in, so a tag filter fails.
  it.each<[string, Partial<Exercise>, Partial<ExerciseFilters>, boolean]>([
    ['an older spelling', { primary_muscles_json: [], primary_muscle: 'quadriceps' }, { muscles: ['Quads'] }, true],
    ['one of several in a text', { primary_muscle: 'glutes, quad' }, { muscles: ['Quads'] }, true],
    [
      'a secondary muscle',
      { primary_muscle: 'Glutes', secondary_muscles_json: ['Quads'] },
      { muscles: ['Quads'] },
      false,
    ],
    ['no muscle', {}, { muscles: [UNCATEGORIZED_VALUE] }, true],
    ['a custom value, normalised', { equipment_json: ['Back Rack'] }, { equipment: ['back rack'] }, true],
    ['a custom value as stored', { equipment_json: ['Back Rack'] }, { equipment: ['Back Rack'] }, false],
    ['no modality', {}, { modalities: [UNCATEGORIZED_VALUE] }, true],
    ['a modality', { exercise_type: 'Strength' }, { modalities: [UNCATEGORIZED_VALUE] }, false],
    [
      'two filters, one fails',
      { exercise_type: 'Strength' },
      { modalities: ['Strength'], mechanics: ['Compound'] },
      false,
    ],
    ['the platform', {}, { source: 'platform' }, true],
    ['the platform', {}, { source: 'custom' }, false],
    ['no known tags', {}, { tagIds: ['t'] }, false],
  ])('%s', (_title, fields, wanted, expected) => {
    expect(matchesExerciseFilters(exercise(fields), filters(wanted), '')).toBe(expected)
  })

  it('searches name and aliases, not muscles', () => {
    const bulgarian = exercise({ aliases_json: ['Bulgarian'], primary_muscle: 'Quads' })
    expect(matchesExerciseFilters(bulgarian, EMPTY_EXERCISE_FILTERS, 'bulgarian')).toBe(true)
    expect(matchesExerciseFilters(bulgarian, EMPTY_EXERCISE_FILTERS, 'quads')).toBe(false)
    // This alias isn't on the record; it comes in through the last argument, as tag ids do.
    expect(matchesExerciseFilters(bulgarian, EMPTY_EXERCISE_FILTERS, 'rfess', { aliases: ['RFESS'] })).toBe(true)
  })

  it('passes any of the wanted tags', () => {
    // One shared tag is enough: the exercise has b but not a.
    expect(matchesExerciseFilters(exercise({}), filters({ tagIds: ['a', 'b'] }), '', { tagIds: ['b'] })).toBe(true)
  })
})

it('counts and toggles what is chosen', () => {
  expect(countActiveFilters(EMPTY_EXERCISE_FILTERS)).toBe(0)
  // Each value counts, and so does a source other than "all": custom, Chest and Quads make 3.
  const chosen = toggleFilterValue(filters({ source: 'custom', muscles: ['Chest'] }), 'muscles', 'Quads')
  expect(countActiveFilters(chosen)).toBe(3)
  expect(toggleFilterValue(chosen, 'muscles', 'Chest').muscles).toEqual(['Quads'])
  // Toggling must copy the list, since the empty filters are a constant that other code shares.
  expect(EMPTY_EXERCISE_FILTERS.muscles).toEqual([])
})

it('offers custom values only in the dimension that holds some', () => {
  // "Back Rack" is no known equipment, so the custom group appears there, at the end. Quads is a
  // known muscle, so the muscles get none.
  const options = exerciseFilterOptions([
    exercise({ equipment_json: ['Back Rack', 'Barbell'], primary_muscle: 'Quads' }),
  ])
  expect(options.equipment.at(-1)?.key).toBe(CUSTOM_TAXONOMY_VALUE)
  expect(options.muscle.map((group) => group.key)).not.toContain(CUSTOM_TAXONOMY_VALUE)
})

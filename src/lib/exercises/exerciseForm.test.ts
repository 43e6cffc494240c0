/*
 * Checks the exercise form from both ends: how a stored record becomes form state, and what that
 * state becomes when it is stored as an exercise or as an override. In between it runs the
 * toggles, which return a new state that feeds the next step. The last test covers the search for
 * an exercise of the same name.
 */
import { describe, expect, it } from 'vitest'
import {
  type ExerciseFormState,
  exerciseDetailsOf,
  exerciseFormOf,
  findSameName,
  overrideDetailsOf,
  toggleMovement,
  toggleOtherMovement,
  togglePrimaryMuscle,
} from './exerciseForm'
import type { LibraryRecord } from './records'

/**
 * Cast from a few fields, so a test names only what matters to it; the name defaults to "Row".
 */
const record = (fields: Partial<LibraryRecord>) => ({ id: 'x', name: 'Row', ...fields }) as LibraryRecord
/**
 * Starts from the empty form of a new exercise.
 */
const form = (fields: Partial<ExerciseFormState> = {}) => ({ ...exerciseFormOf(undefined, 'create'), ...fields })

describe('what the editor starts with', () => {
  // The three ways a record can hold its muscles lead to the same form. Lats is dropped from the
  // secondary list because it is primary already, and among the shares 1 counts as primary and 0.4
  // as secondary.
  it.each<[string, Partial<LibraryRecord>, string[], string[]]>([
    ['lists', { primary_muscles_json: ['Lats'], secondary_muscles_json: ['Biceps', 'Lats'] }, ['Lats'], ['Biceps']],
    ['shares', { volume_allocation_json: { Lats: 1, Biceps: 0.4 } }, ['Lats'], ['Biceps']],
    ['a single muscle', { primary_muscle: 'Lats', secondary_muscles_json: ['Biceps'] }, ['Lats'], ['Biceps']],
  ])('muscles from %s', (_title, fields, primaryMuscles, secondaryMuscles) => {
    expect(exerciseFormOf(record(fields), 'edit')).toMatchObject({ primaryMuscles, secondaryMuscles })
  })

  it('a customisation starts with the own link, never with the one of the platform', () => {
    // With no override link the field stays empty. If the platform's link were filled in, saving
    // would store it as the organisation's own.
    const customized = record({ youtube_url: 'https://platform', override_youtube_url: null })
    expect(exerciseFormOf(customized, 'customize').youtubeUrl).toBe('')
    expect(exerciseFormOf(customized, 'platform-edit').youtubeUrl).toBe('https://platform')
  })
})

it('takes three primary muscles, which are no secondary ones', () => {
  const two = form({ primaryMuscles: ['Lats', 'Traps'], secondaryMuscles: ['Biceps'] })
  // Biceps moves over: becoming primary takes it out of the secondary muscles.
  const three = togglePrimaryMuscle(two, 'Biceps')!
  expect(three).toMatchObject({ primaryMuscles: ['Lats', 'Traps', 'Biceps'], secondaryMuscles: [] })
  // A fourth muscle is refused with null, but one of the three can still be taken away at the
  // limit.
  expect(togglePrimaryMuscle(three, 'Chest')).toBeNull()
  expect(togglePrimaryMuscle(three, 'Lats')!.primaryMuscles).toEqual(['Traps', 'Biceps'])
})

it('has one movement type: what is shown is what is stored', () => {
  const stored = (state: ExerciseFormState) => exerciseDetailsOf(state, 0.5).movement_pattern
  // "Crawl" is typed but its box isn't ticked, so it has no effect yet. Lunge replaces squat
  // instead of joining it.
  const second = toggleMovement(toggleMovement(form({ customMovementPattern: 'Crawl' }), 'squat'), 'lunge')
  expect([second.selectedMovementPatterns, stored(second)]).toEqual([['lunge'], 'lunge'])
  // Ticking "Other" empties the selection, so the typed text is stored, in lower case. Ticking
  // hinge then unticks "Other" again.
  const other = toggleOtherMovement(second)
  expect([other.selectedMovementPatterns, stored(other)]).toEqual([[], 'crawl'])
  expect(stored(toggleMovement(other, 'hinge'))).toBe('hinge')
})

describe('what is stored', () => {
  it('counts primary muscles as a whole set and secondary ones as the share of the organisation', () => {
    const stored = exerciseDetailsOf(form({ primaryMuscles: ['Lats'], secondaryMuscles: ['Biceps'] }), 0.4)
    expect(stored.volume_allocation_json).toEqual({ Lats: 1, Biceps: 0.4 })
  })

  it('adds ticked "Other" texts, but no muscle twice', () => {
    // "Pecs" is another word for Chest, which is primary already, so it adds no secondary muscle.
    const typed = form({
      primaryMuscles: ['Chest'],
      customMuscle: ' Pecs ',
      customEquipment: ' Back  Rack ',
      customMovementPattern: 'unticked',
      tickedOthers: ['customMuscle', 'customEquipment'],
    })
    // The equipment text is trimmed at its ends and lowercased, while the double space inside
    // stays. The unticked movement text is ignored.
    expect(exerciseDetailsOf(typed, 0.5)).toMatchObject({
      secondary_muscles_json: [],
      equipment_json: ['back  rack'],
      movement_pattern: null,
    })
    expect(exerciseDetailsOf({ ...typed, customMuscle: 'Serratus' }, 0.5).secondary_muscles_json).toEqual(['serratus'])
  })

  it('writes empty lists as lists, in an override as null', () => {
    // In an override null means "as the platform has it", so an empty list must not be written
    // there.
    const empty = { equipment_json: [], secondary_muscles_json: [], suggested_swaps_json: [] }
    expect(exerciseDetailsOf(form(), 0.5)).toMatchObject({ ...empty, primary_muscles_json: null })
    expect(overrideDetailsOf(form(), 0.5)).toMatchObject({
      equipment_json: null,
      secondary_muscles_json: null,
      suggested_swaps_json: null,
      volume_allocation_json: null,
    })
  })
})

it('finds another exercise of the same name, but no archived one', () => {
  // The archived record comes first and has the same name, so the search has to pass over it to
  // reach "own".
  const library = [record({ id: 'old', is_archived: true }), record({ id: 'own' })]
  expect(findSameName(library, ' row ')?.id).toBe('own')
  // An exercise being edited doesn't clash with itself.
  expect(findSameName(library, 'row', 'own')).toBeUndefined()
  expect(findSameName(library, ' ')).toBeUndefined()
})

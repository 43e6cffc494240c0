/*
 * Checks edits of a row's intensifier and swaps, and edits that reach over a section's groups:
 * removing, duplicating, aligning sets and filling down. Rows and groups come from fixtures, where
 * a row gets only the fields that a case depends on. Several of the edits answer null when they
 * have nothing to do, and the cases check that as well as the changed result.
 */
import { describe, expect, test } from 'vitest'
import type { LibraryExercise } from '@/lib/exercises/records'
import { row, section, shapeOf, single, superset } from '../fixtures'
import { alignSharedSets, duplicateGroup, fillDownTimedField } from '../groupEdits'
import {
  chosenIntensifier,
  customIntensifierValue,
  DEFAULT_INTENSIFIER_INSTRUCTIONS,
  intensifierInitials,
  offeredIntensifiers,
  withIntensifierParameter,
} from '../intensifiers'
import type { WorkoutSection } from '../records'
import { removeExercisesFromSection } from '../structure'
import { addSwap, removeSwap, resetSwaps, swapCandidates } from '../swaps'

describe('intensifiers', () => {
  const own = { id: '7', value: 'ladder', label: 'Ladder' }

  test('offers what the organisation allows, and always what the row has', () => {
    const values = (...args: Parameters<typeof offeredIntensifiers>) =>
      offeredIntensifiers(...args).map(({ value }) => value)
    // The built-in kinds are eight, which is why the custom ones are looked for from index 8 on
    // below.
    expect(values({}, null)).toHaveLength(8)
    expect(values({ workoutEnabledIntensifiers: [] })).toEqual(['none'])
    expect(values({ workoutEnabledIntensifiers: [] }, 'cluster')).toEqual(['none', 'cluster'])
    // The row's own kind is added even if no list knows it, so that an old choice can still be
    // shown.
    expect(values({ workoutEnabledIntensifiers: [] }, 'forgotten')).toEqual(['none', 'forgotten'])
    // One custom kind repeats a built-in value and one has an empty value. Both are dropped, and
    // only "ladder" is left.
    const custom = [own, { ...own, value: 'drop-set' }, { ...own, value: '' }]
    expect(values({ workoutCustomIntensifiers: custom }).slice(8)).toEqual(['ladder'])
  })

  test('a chosen kind starts over, with the organisation’s words before the built-in ones', () => {
    const words = { workoutDefaultIntensifierInstructions: { 'drop-set': '', cluster: 'Ours' } }
    expect(chosenIntensifier('none', words)).toBeUndefined()
    // The organisation's text for this kind is empty, which counts as none, so the built-in words
    // are used.
    expect(chosenIntensifier('drop-set', words)?.instructions).toBe(DEFAULT_INTENSIFIER_INSTRUCTIONS['drop-set'])
    expect(chosenIntensifier('cluster', words)).toEqual({ type: 'cluster', protocolFields: {}, instructions: 'Ours' })
    // No instructions are set for a kind that has words in neither place.
    expect(chosenIntensifier('ladder', words)).toEqual({ type: 'ladder', protocolFields: {} })
    const changed = withIntensifierParameter(
      { type: 'x', protocolFields: { drops: '3' }, instructions: 'i' },
      'rest',
      '9',
    )
    expect(changed).toEqual({ type: 'x', protocolFields: { drops: '3', rest: '9' }, instructions: 'i' })
  })

  test('names in other alphabets get values that differ', () => {
    expect(customIntensifierValue('Slow  Ladder 2!', '7')).toBe('slow-ladder-2')
    // No letter of this name can go into the value, so the id makes it unique.
    expect(customIntensifierValue('Αργή σκάλα', '7')).toBe('custom-7')
    expect(customIntensifierValue('Παύση', '8')).toBe('custom-8')
    // "none" is already the value for no intensifier, so a custom kind of that name takes its id
    // too.
    expect(customIntensifierValue('None', '9')).toBe('custom-9')
    expect(intensifierInitials('drop-set')).toBe('DS')
  })
})

describe('swaps', () => {
  const swaps = { libraryDefaults: ['a', 'b'], overrides: [] as string[], effectiveList: ['a', 'b'] }
  const squat = row('r', { exerciseId: 'squat', swaps })

  test('three at most, none twice, never the exercise itself', () => {
    const added = addSwap(squat, 'c')!
    // The first addition copies the library's defaults into the overrides, which then hold the
    // whole list and not just the new swap.
    expect(added).toEqual({ libraryDefaults: ['a', 'b'], overrides: ['a', 'b', 'c'], effectiveList: ['a', 'b', 'c'] })
    // Refused in turn: a swap that is there already, the row's own exercise, and a fourth swap.
    expect([addSwap(squat, 'a'), addSwap(squat, 'squat'), addSwap({ ...squat, swaps: added }, 'd')]).toEqual([
      null,
      null,
      null,
    ])
    expect(resetSwaps({ swaps: added })).toEqual(swaps)
    // Taking away a default shortens the effective list alone. The overrides stay empty and the
    // defaults stay as they were, so a reset can bring it back.
    expect(removeSwap(squat, 'a')).toEqual({ libraryDefaults: ['a', 'b'], overrides: [], effectiveList: ['b'] })
  })

  test('candidates leave out what the row has and come best first', () => {
    const library = ['Split squat', 'Squat', 'Front squat', 'Row'].map((name) => {
      const aliases = name === 'Row' ? ['Κωπηλατική'] : []
      return { id: name.toLowerCase(), name, aliases, primaryMuscles: [], equipment: [] } as Partial<LibraryExercise>
    }) as LibraryExercise[]
    const names = (search: string) => swapCandidates(library, squat, search).map(({ name }) => name)
    // A blank search lists the whole library in its own order, without the row's exercise.
    expect(names(' ')).toEqual(['Split squat', 'Front squat', 'Row'])
    // The order now differs from the library's, so a search also sorts what it finds.
    expect(names('squat')).toEqual(['Front squat', 'Split squat'])
    // Found by its alias, as the name has no such letters.
    expect(names('κωπηλατική')).toEqual(['Row'])
  })
})

describe('edits of a section', () => {
  test('removing a row leaves no superset of one and no section without a group', () => {
    const without = (from: WorkoutSection, rowId: string) =>
      removeExercisesFromSection({ sections: [from] }, 's', [rowId])!.sections[0]!.groups
    const groups = without(section('s', [superset('g', ['a', 'b'], { timedRounds: 4 }), single('c')]), 'a')
    expect(shapeOf(groups)).toBe('b | c')
    // The superset's four rounds pass to the row that is left, since its group is no longer a
    // superset.
    expect(groups[0]?.exercises[0]?.timed?.rounds).toBe(4)
    expect(shapeOf(without(section('s', [single('a')]), 'a'))).toBe('-')
  })

  test('a copied group shares no ids with the first', () => {
    const groups = duplicateGroup(section('s', [superset('g', ['a', 'b']), single('c')]), 'g')!
    const ids = groups.flatMap((group) => [group.id, ...group.exercises.map((one) => one.id)])
    // Eight ids in all: three each for the superset and its copy, two for the single group. The
    // copy stands right below the first, and the order indexes run on from 0 to 2.
    expect(new Set(ids).size).toBe(ids.length)
    expect(groups.map((group) => [group.orderIndex, group.exercises.length])).toEqual([
      [0, 2],
      [1, 2],
      [2, 1],
    ])
  })

  test('supersets take the sets of their first row, unless rounds count instead', () => {
    const uneven = section('s', [superset('g', [row('a'), row('b', { setsCount: 5 }), row('c', { setsCount: 3 })])])
    // The first row stands for 3 sets without naming a count, so the second goes from 5 to 3 and
    // the third stays.
    expect(alignSharedSets(uneven)?.[0]?.exercises.map((one) => one.setsCount)).toEqual([3, 3, 3])
    expect(alignSharedSets({ ...uneven, isTimed: true })).toBeNull()
    expect(alignSharedSets(section('s', [superset('g', [row('a'), row('b', { setsCount: 3 })])]))).toBeNull()
  })

  test('a timed field is copied to the rows below only', () => {
    const rows = ['a', 'b', 'c'].map((id) => single(row(id, { timed: id === 'b' ? { workSec: 40 } : {} })))
    const groups = fillDownTimedField(section('s', rows), 'b', 'workSec')!
    expect(groups.map((group) => group.exercises[0]?.timed?.workSec)).toEqual([undefined, 40, 40])
    // Row "a" has no value to give, so the 40 of the row below is not cleared.
    expect(fillDownTimedField(section('s', rows), 'a', 'workSec')).toBeNull()
  })
})

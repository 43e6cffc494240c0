/*
 * Runs storeShownSets on a workout before and after an edit and checks which rows come out with a
 * stored count. A case lists the setsCount expected for its rows in reading order, where undefined
 * means that the row must stay without one.
 */
import { expect, test } from 'vitest'
import { row, section, single, superset, workout } from './fixtures'
import type { EditorWorkout, ExerciseGroup } from './records'
import { storeShownSets } from './storedSets'

const untimed = (...groups: ExerciseGroup[]) => workout(section('s', groups))
const timed = (...groups: ExerciseGroup[]) => workout(section('s', groups, { isTimed: true }))
/**
 * Has the same row id as single('a'), so choosing an exercise shows up only as a changed
 * exerciseId, which storeShownSets compares per row id.
 */
const slot = single(row('a', { exerciseId: '' }))

test.each<[string, EditorWorkout, EditorWorkout, (number | undefined)[]]>([
  [
    'a new row gets a count, an older one beside it none',
    untimed(single('a')),
    untimed(single('a'), single('b')),
    [undefined, 3],
  ],
  ['a count from the settings stays', untimed(), untimed(single(row('a', { setsCount: 5 }))), [5]],
  ['a timed section counts rounds', timed(), timed(single('a')), [undefined]],
  ['its rows get one when the clock is switched off', timed(single('a')), untimed(single('a')), [3]],
  ['an empty slot gets none', untimed(), untimed(slot), [undefined]],
  ['until its exercise is chosen', untimed(slot), untimed(single('a')), [3]],
  ['a replaced exercise enters anew', untimed(single('a')), untimed(single(row('a', { exerciseId: 'other' }))), [3]],
  [
    'a superset has the sets of its first row',
    untimed(),
    untimed(superset('g', [row('a', { setsCount: 4 }), row('b')])),
    [4, 4],
  ],
])('%s', (_name, before, edited, counts) => {
  // The edited workout is the first argument, although the table lists it after the older one.
  const rows = storeShownSets(edited, before).sections.flatMap(({ groups }) => groups.flatMap((one) => one.exercises))
  expect(rows.map((one) => one.setsCount)).toEqual(counts)
})

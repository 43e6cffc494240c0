/*
 * Checks the operations that rearrange groups and rows, mostly by running one on a small fixed
 * workout and comparing the outcome as a short text. That text shows order and grouping only, so
 * separate tests cover what it hides: object identity, numbering, timed rounds, set counts and
 * ids. Where an operation does not apply, the expected result is null, not an unchanged workout.
 */
import { describe, expect, test } from 'vitest'
import { rest, row, section, shapeOf, single, superset, workout } from './fixtures'
import type { EditorWorkout } from './records'
import { dropExerciseOnExercise, duplicateExerciseRow, moveExerciseInGroup } from './rows/rowMoves'
import {
  groupIntoSuperset,
  insertExercise,
  moveExerciseToGroup,
  moveExerciseToGroupSlot,
  moveGroup,
  removeExercisesFromSection,
  supersetShareInfo,
  ungroupSuperset,
} from './structure'

/**
 * Puts " / " between sections, so the untouched day reads "a | [b c] | rest | d / x". A null
 * change stays null and can be told from a workout that merely looks the same.
 */
const shapes = (changed: EditorWorkout | null) =>
  changed?.sections.map((one) => shapeOf(one.groups)).join(' / ') ?? null

/**
 * Builds a new workout on every call, so no case sees the changes of another, and a later call can
 * serve as the untouched reference. The group of a lone row has the id "g-" plus the row id, which
 * the cases below use as a target.
 */
const day = () =>
  workout(section('s', [single('a'), superset('sup', ['b', 'c']), rest('r'), single('d')]), section('t', [single('x')]))

// Positions count the moved item as still in place. The superset stands at index 1: position 3
// becomes slot 2 once it is taken out, which is behind the rest, while position 2 becomes slot 1,
// its own place, and gives null. A position past the end, such as 9, is clamped to the end.
test.each([
  [
    'a row to the front becomes a group of its own',
    () => moveExerciseToGroupSlot(day(), 's', 'c', 0),
    'c | a | b | rest | d / x',
  ],
  ['a lone row does not move onto its own place', () => moveExerciseToGroupSlot(day(), 's', 'a', 1), null],
  [
    'a row into another section leaves a placeholder',
    () => moveExerciseToGroupSlot(day(), 's', 'x', 9),
    'a | [b c] | rest | d | x / -',
  ],
  [
    'a lone row into a superset',
    () => moveExerciseToGroup(day(), { sectionId: 's', groupId: 'g-d', exerciseId: 'd' }, 's', 'sup', 1),
    'a | [b d c] | rest / x',
  ],
  [
    'a row down inside its superset',
    () => moveExerciseToGroup(day(), { sectionId: 's', groupId: 'sup', exerciseId: 'b' }, 's', 'sup', 2),
    'a | [c b] | rest | d / x',
  ],
  [
    'nothing goes into a rest',
    () => moveExerciseToGroup(day(), { sectionId: 's', groupId: 'g-a', exerciseId: 'a' }, 's', 'r'),
    null,
  ],
  [
    'a group one place down',
    () => moveGroup(day(), { sectionId: 's', groupId: 'sup' }, 's', 3),
    'a | rest | [b c] | d / x',
  ],
  ['a group to where it is', () => moveGroup(day(), { sectionId: 's', groupId: 'sup' }, 's', 2), null],
  [
    'a group into another section',
    () => moveGroup(day(), { sectionId: 's', groupId: 'sup' }, 't', 0),
    'a | rest | d / [b c] | x',
  ],
  [
    'rows of several groups into a superset',
    () => groupIntoSuperset(day(), 's', new Set(['c', 'd'])),
    'a | b | [c d] | rest / x',
  ],
  ['one row is no superset', () => groupIntoSuperset(day(), 's', new Set(['c'])), null],
  ['a superset apart', () => ungroupSuperset(day(), 's', 'sup'), 'a | b | c | rest | d / x'],
  [
    'a new row between groups',
    () => insertExercise(day(), 's', row('n'), { groupIndex: 1 }),
    'a | n | [b c] | rest | d / x',
  ],
  [
    'a new row behind the last',
    () => insertExercise(day(), 't', row('n'), { groupId: 'g-x' }),
    'a | [b c] | rest | d / x | n',
  ],
  ['all rows but the rest away', () => removeExercisesFromSection(day(), 's', ['a', 'b', 'c', 'd']), 'rest / x'],
  ['the last row of a section away', () => removeExercisesFromSection(day(), 't', ['x']), 'a | [b c] | rest | d / -'],
  ['a row of another section is not removed', () => removeExercisesFromSection(day(), 't', ['a']), null],
  ['a row dropped on a single one', () => dropExerciseOnExercise(day(), 'd', 'a', 's'), '[a d] | [b c] | rest / x'],
  [
    'a row dropped on a member of a superset',
    () => dropExerciseOnExercise(day(), 'a', 'b', 's'),
    '[b a c] | rest | d / x',
  ],
  [
    'a row dropped on its own neighbour',
    () => dropExerciseOnExercise(day(), 'b', 'c', 's'),
    'a | [c b] | rest | d / x',
  ],
  ['a row dropped into another section', () => dropExerciseOnExercise(day(), 'a', 'x', 's'), null],
  ['a row past the end of its group', () => moveExerciseInGroup(day(), 'c', 1), null],
  ['a row up in its group', () => moveExerciseInGroup(day(), 'c', -1), 'a | [c b] | rest | d / x'],
])('%s', (_, change, expected) => {
  expect(shapes(change())).toBe(expected)
})

describe('what must survive a change', () => {
  test('untouched sections and groups stay the same objects, and positions are numbered anew', () => {
    const before = day()
    // Moving the last of four groups to the front shifts the other three, so all of them need new
    // positions.
    const after = moveGroup(before, { sectionId: 's', groupId: 'g-d' }, 's', 0)!
    // toBe compares identity: a copy with equal content would fail here.
    expect(after.sections[1]).toBe(before.sections[1])
    expect(after.sections[0]!.groups.map((group) => group.orderIndex)).toEqual([0, 1, 2, 3])
    // Takes b out of the superset and d out of its own group. The group of a lies in the same
    // section but loses no row, so it has to remain the same object.
    const grouped = groupIntoSuperset(before, 's', new Set(['b', 'd']))!
    expect(grouped.sections[0]!.groups[0]).toBe(before.sections[0]!.groups[0])
    // Deep equality with a newly built day shows that neither operation wrote into its input.
    expect(before).toEqual(day())
  })

  test('the rounds of timed rows follow them into a superset and out again', () => {
    const timed = { isTimed: true }
    // Only a is given rounds. The superset takes the first number found among its rows, so b needs
    // none of its own.
    const stations = workout(
      section('s', [single(row('a', { timed: { rounds: 3, workSec: 40 } })), single('b')], timed),
    )
    // Grouping by selection and dropping one row on another are separate ways into a superset and
    // must treat the rounds alike.
    for (const joined of [
      groupIntoSuperset(stations, 's', new Set(['a', 'b']))!,
      dropExerciseOnExercise(stations, 'a', 'b', 's')!,
    ]) {
      const group = joined.sections[0]!.groups[0]!
      expect(group.timedRounds).toBe(3)
      // The rounds of the group go back to both rows, so b leaves with 3 although it was given
      // none.
      const apart = ungroupSuperset(joined, 's', group.id)!
      expect(apart.sections[0]!.groups.map(({ exercises }) => exercises[0]!.timed?.rounds)).toEqual([3, 3])
      // Removing b leaves one row, which turns the superset into a single group. Its rounds must
      // return to the row without losing the 40 seconds of work stored there.
      const left = removeExercisesFromSection(joined, 's', ['b'])!
      expect(left.sections[0]!.groups[0]).toMatchObject({
        type: 'single',
        exercises: [{ timed: { rounds: 3, workSec: 40 } }],
      })
    }
  })

  test('an empty superset is filled one exercise at a time, and newcomers take its sets', () => {
    const empty = workout(section('s', [superset('sup', [])], { isCollapsedUI: true }))
    // There is no first row to copy a count from yet, so a keeps its own 5. The section starts
    // collapsed and has to open when a row is inserted.
    const one = insertExercise(empty, 's', row('a', { setsCount: 5 }), { groupId: 'sup' })!
    // The brackets matter: with one row the group must still be a superset, or the second
    // insertion would have none to join.
    expect([shapes(one), one.sections[0]!.isCollapsedUI]).toEqual(['[a]', false])
    const two = insertExercise(one, 's', row('b', { setsCount: 2 }), { groupId: 'sup' })!
    expect(shapes(two)).toBe('[a b]')
    // The 2 that b came with gives way to the 5 of the first row.
    expect(two.sections[0]!.groups[0]!.exercises[1]!.setsCount).toBe(5)
  })

  test('a duplicated row stands below its source with an id of its own', () => {
    const copied = duplicateExerciseRow(day(), 'b')!.sections[0]!.groups[1]!.exercises
    expect(copied.map(({ orderIndex }) => orderIndex)).toEqual([0, 1, 2])
    // Compares the whole row, so the copy may differ from its source only in id, copiedFrom and
    // orderIndex. The id is taken from the copy itself, which is why the next line has to check it
    // separately.
    expect(copied[1]).toEqual({ ...copied[0], id: copied[1]!.id, copiedFrom: 'b', orderIndex: 1 })
    expect(copied[1]!.id).not.toBe('b')
    // Outside a superset it is a group of its own, or both would move together.
    const alone = duplicateExerciseRow(day(), 'a')!.sections[0]!.groups
    expect(alone.slice(0, 2).map((group) => [group.type, group.exercises.length])).toEqual([
      ['single', 1],
      ['single', 1],
    ])
  })
})

test('grouping says which number of sets the rows now share', () => {
  const sets = (setsCount?: number, id = String(Math.random())) => single(row(id, { setsCount }))
  // Makes one single group per count, with rows r0, r1 and so on, and asks about all of them
  // together.
  const share = (...counts: (number | undefined)[]) => {
    const groups = counts.map((count, index) => sets(count, `r${index}`))
    return supersetShareInfo(workout(section('s', groups)), 's', new Set(groups.map((_, index) => `r${index}`)))
  }
  // The first row decides with its 4. The row without a count is read as DEFAULT_SETS, which
  // differs from 4, so the number is new to it and gets reported.
  expect(share(4, undefined, 4)).toEqual({ kind: 'superset', sharedSets: 4 })
  // Both rows already have 4, so there is nothing to announce and sharedSets is null.
  expect(share(4, 4)).toEqual({ kind: 'superset', sharedSets: null })
})

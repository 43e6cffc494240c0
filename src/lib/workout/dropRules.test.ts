/*
 * Pins down where a drag would land for a given pointer height. `rowIndicator` answers for a
 * single row and `groupIndicator` for the whole group around it, while `reorderedRows` carries out
 * a move within a list. The pointer heights sit close to the limits between zones, so a small
 * shift of a limit fails a case.
 */
import { describe, expect, test } from 'vitest'
import { type GroupIndicator, groupIndicator, type RowIndicator, reorderedRows, rowIndicator } from './dropRules'
import { rest, single, superset } from './fixtures'

const tall = { top: 100, height: 60 }
const low = { top: 100, height: 30 }
const place = (groupType: 'single' | 'superset', isFirst = false, isLast = false) => ({ groupType, isFirst, isLast })
const row = { isRow: true, isFromThisGroup: false }
const own = { isRow: true, isFromThisGroup: true }
const library = { isRow: false, isFromThisGroup: false }

describe('over a row', () => {
  // Arguments are the row's box, the pointer's height, the row's place in its group and what is
  // dragged. On the 60 high row, combining holds from 118 to 142, both included: 30% to 70% of the
  // height. A superset's upper edge still counts at 11 below the top but no longer at 12; on the
  // 30 high row, 9 is already inside.
  test.each<[string, Parameters<typeof rowIndicator>, RowIndicator]>([
    ['the top of a single row', [tall, 117, place('single', true, true), row], 'above'],
    ['where the middle of a single row begins', [tall, 118, place('single', true, true), row], 'combine'],
    ['where it ends', [tall, 142, place('single', true, true), row], 'combine'],
    ['below the middle', [tall, 143, place('single', true, true), row], 'below'],
    ['an exercise of the library never combines', [tall, 129, place('single', true, true), library], 'above'],
    ['the edge above a superset', [tall, 111, place('superset', true), row], 'edge-above'],
    ['just inside a superset', [tall, 112, place('superset', true), row], 'above'],
    ['the edge of a low row is narrower', [low, 109, place('superset', true), row], 'above'],
    ['the edge below a superset', [tall, 149, place('superset', false, true), library], 'edge-below'],
    ['a row in the middle of a superset has no edges', [tall, 101, place('superset'), row], 'above'],
    ['rows of the same superset only change places', [tall, 101, place('superset', true), own], 'above'],
  ])('%s', (_name, args, expected) => {
    expect(rowIndicator(...args)).toBe(expected)
  })
})

describe('over a group', () => {
  const box = { top: 0, height: 200 }
  const pair = superset('s', ['a', 'b'])
  const empty = { ...single('a'), exercises: [] }
  // The superset's rows fill 40 to 160 of its box, which leaves a header above them.
  const first = { box: { top: 40, height: 60 }, index: 0 }
  const last = { box: { top: 100, height: 60 }, index: 1 }

  // The fourth argument is the row under the pointer, null when there is none; the last says that
  // the dragged row belongs to this group. Null as a result means the group marks nothing.
  test.each<[string, Parameters<typeof groupIndicator>, GroupIndicator]>([
    ['a rest only marks a place', [box, 120, rest('r'), null, false], 'below'],
    ['the header of a superset', [box, 20, pair, null, false], 'above'],
    ['the edge of its first row', [box, 45, pair, first, false], 'above'],
    ['the middle of its first row', [box, 70, pair, first, false], 'into'],
    ['the edge of its last row', [box, 155, pair, last, false], 'below'],
    ['a row of its own', [box, 45, pair, first, true], null],
    ['a single row takes the drop itself', [box, 45, single('a'), first, false], null],
    ['a group without rows', [box, 20, empty, null, false], 'into'],
  ])('%s', (_name, args, expected) => {
    expect(groupIndicator(...args)).toBe(expected)
  })
})

test('a row dropped where it stands changes nothing', () => {
  const rows = ['a', 'b', 'c'].map((id) => ({ id }))
  // Gives the new order as one word, or null when no reordered list comes back.
  const order = (id: string, at: number) =>
    reorderedRows(rows, id, at)
      ?.map((one) => one.id)
      .join('') ?? null
  // The target counts gaps before the row is taken out, so 1 and 2 are the two sides of 'b'. An
  // unknown id changes nothing either.
  expect([order('b', 1), order('b', 2), order('x', 0)]).toEqual([null, null, null])
  // Gap 3 is the end of the list; gap 2 puts 'a' between 'b' and 'c'.
  expect([order('a', 3), order('c', 0), order('a', 2)]).toEqual(['bca', 'cab', 'bac'])
})

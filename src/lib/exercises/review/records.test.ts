/*
 * Checks which catalogue entry an exercise opens with and how many pieces a video upload takes.
 */
import { expect, test } from 'vitest'
import { firstEntryOf, pieceCount, VIDEO_PIECE_BYTES } from './records'

test('an exercise opens with its approved entry, else the first stored one that is not rejected', () => {
  const suggestion = (id: string, pulled = true) => ({ id, name: id, pulled })
  const decision = (mw_id: string, status: 'approved' | 'rejected') => ({ mw_id, mw_name: mw_id, status })
  const suggestions = [suggestion('a', false), suggestion('b'), suggestion('c')]
  // 'a' comes first but its clips aren't stored, so it is passed over.
  expect(firstEntryOf({ suggestions, decisions: [] })).toBe('b')
  expect(firstEntryOf({ suggestions, decisions: [decision('b', 'rejected')] })).toBe('c')
  // 'x' is not even among the suggestions: decisions are searched first.
  expect(firstEntryOf({ suggestions, decisions: [decision('b', 'rejected'), decision('x', 'approved')] })).toBe('x')
  expect(firstEntryOf({ suggestions: [suggestion('a', false)], decisions: [] })).toBeUndefined()
})

// One byte over the limit costs a second piece; 45 MiB is 2.25 pieces, rounded up to 3.
test.each([
  [0, 1],
  [VIDEO_PIECE_BYTES, 1],
  [VIDEO_PIECE_BYTES + 1, 2],
  [45 * 1024 * 1024, 3],
])('%i bytes go up in %i pieces', (bytes, pieces) => expect(pieceCount(bytes)).toBe(pieces))

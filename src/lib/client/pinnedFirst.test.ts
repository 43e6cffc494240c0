import { expect, it } from 'vitest'
import { firstTextLine, pinnedFirst } from './pinnedFirst'

const notes = (pinned: number, others: number) =>
  Array.from({ length: pinned + others }, (_, index) => ({ id: index, pinned: index < pinned }))

it.each([
  ['two pinned, eight not', 2, 8, 0, 2, 8],
  ['the same after one press', 2, 8, 5, 7, 3],
  ['the same after two', 2, 8, 10, 10, 0],
  ['none pinned', 0, 4, 0, 3, 1],
  ['exactly three', 0, 3, 0, 3, 0],
  ['one pinned alone', 1, 0, 0, 1, 0],
])('%s', (_name, pinned, others, revealed, shown, left) => {
  const result = pinnedFirst(notes(pinned, others), revealed)
  expect([result.shown.length, result.left]).toEqual([shown, left])
})

it('the line that stands for a note is the first that says something', () => {
  expect([firstTextLine('\n  \n Left knee \nmore'), firstTextLine(null)]).toEqual(['Left knee', ''])
})

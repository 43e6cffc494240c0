/*
 * Checks the page numbers, joined into one string, for 7 pages and for 10 with different current
 * pages.
 */
import { expect, test } from 'vitest'
import { pageNumberItems } from './pageNumberItems'

test.each([
  [7, 4, '1 2 3 4 5 6 7'],
  [10, 1, '1 2 gap 10'],
  [10, 3, '1 2 3 4 gap 10'],
  [10, 5, '1 gap 4 5 6 gap 10'],
  [10, 10, '1 gap 9 10'],
])('of %i pages, page %i shows %s', (count, current, shown) => {
  expect(pageNumberItems(count, current).join(' ')).toBe(shown)
})

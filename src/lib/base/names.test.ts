/*
 * Checks initials and text hashes against fixed tables, null and empty names included.
 */
import { expect, it } from 'vitest'
import { hashString, initialsOf } from './names'

it('takes initials from the first two words', () => {
  const cases: [string | null, string][] = [
    ['Anna Keller', 'AK'],
    ['  anna   maria keller ', 'AM'],
    ['Żaneta', 'Ż'],
    ['', '?'],
    [null, '?'],
  ]
  for (const [name, initials] of cases) expect(initialsOf(name, '?')).toBe(initials)
})

it('hashes a text to the same whole number everywhere', () => {
  // Each step multiplies by 31 and adds the character code: "AB" gives 65 * 31 + 66 = 2081.
  const cases: [string, number][] = [
    ['', 0],
    ['a', 97],
    ['abc', 96354],
    ['AB', 2081],
    ['Ab', 2113],
  ]
  for (const [text, hash] of cases) expect(hashString(text)).toBe(hash)
  expect(hashString('a much longer name that overflows')).toBeGreaterThanOrEqual(0)
})

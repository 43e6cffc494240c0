// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { notesToPlainText } from './notesText'

// Plain text goes in beside editor HTML: a bare `<` has to come out as typed, and empty paragraphs
// or blank lines may leave no stray dot.
test.each([
  ['<p>Warm up</p><ul><li><p>Row</p></li><li><p>Bike</p></li></ul>', 'Warm up · Row · Bike'],
  ['<p>One</p><p></p><p>Two &amp; three</p>', 'One · Two & three'],
  ['Line 1\n\nLine 2', 'Line 1 · Line 2'],
  ['Stop if RIR <target -> next set', 'Stop if RIR <target -> next set'],
  ['a<b', 'a<b'],
  ['<p></p>', ''],
  ['\n\n', ''],
  ['', ''],
])('%s reads "%s"', (notes, line) => {
  expect(notesToPlainText(notes)).toBe(line)
})

/*
 * Checks how a file's preview kind is chosen, and what the sheet reader makes of CSV text. The CSV
 * cases go through `convertForPreview` with the real reader, so they also cover decoding,
 * separators and the row limit.
 */
import { expect, it } from 'vitest'
import { convertForPreview, PREVIEW_MAX_SHEET_ROWS } from './previewContent'
import { filePreviewKind } from './previewKinds'

// The ending decides before the type, as for 'report.PDF'. A name without a dot is looked up
// whole, so 'constructor' must not find a property that plain objects inherit.
it.each([
  ['report.PDF', 'application/octet-stream', 'pdf'],
  ['photo.heic', 'image/heic', 'none'],
  ['scan', 'image/png', 'image'],
  ['data.csv', 'text/plain', 'sheet'],
  ['notes.log', 'text/plain', 'text'],
  ['constructor', null, 'none'],
])('%s (%s) is shown as %s', (name, type, kind) => expect(filePreviewKind(name, type)).toBe(kind))

const bytes = (text: string) => new TextEncoder().encode(text).buffer as ArrayBuffer
const csv = (lines: string[]) =>
  convertForPreview(bytes(lines.join('\n')), { name: 'data.CSV', mime_type: null }, 'sheet')

it('reads the cells of a table as they were written, without blank rows', async () => {
  // '0012' keeps its zeros and the date its form because CSV is read raw. The quoted semicolon
  // stays inside its cell, while the row of a lone ';' has only empty cells and is dropped.
  expect(await csv(['Name;Code', 'Müller;0012', ';', '"a;b";2026-03-01'])).toMatchObject({
    sheets: [
      {
        rows: [
          ['Name', 'Code'],
          ['Müller', '0012'],
          ['a;b', '2026-03-01'],
        ],
        truncated: false,
      },
    ],
  })
})

it.each([
  [PREVIEW_MAX_SHEET_ROWS, false],
  [PREVIEW_MAX_SHEET_ROWS + 1, true],
  [PREVIEW_MAX_SHEET_ROWS * 3, true],
])('of %i rows shows at most 2000, and says whether there are more: %s', async (count, truncated) => {
  // Reading stops at 4000 rows: 2001 are all read and then cut to 2000, while 6000 are already cut
  // short in reading.
  const content = await csv(Array.from({ length: count }, (_, at) => `${at},x`))
  if (content.type !== 'sheets') throw new Error('No sheets')
  expect([content.sheets[0]!.rows.length, content.sheets[0]!.truncated]).toEqual([PREVIEW_MAX_SHEET_ROWS, truncated])
})

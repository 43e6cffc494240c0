/*
 * Checks the library's small helpers without a server: the kind shown for a MIME type, the message
 * after saving assignments, and the walk up to the outermost folder.
 */
import { expect, test } from 'vitest'
import { folderPath } from './folderPath'
import { assignmentsSavedText, type ContentFolder, contentFileType } from './records'

// text/csv also contains "text/", so it is a spreadsheet only because contentFileType asks for
// that kind before documents.
test.each([
  ['image/png', 'image'],
  ['application/pdf', 'pdf'],
  ['text/csv', 'spreadsheet'],
  ['application/vnd.ms-excel', 'spreadsheet'],
  ['application/msword', 'doc'],
  ['text/plain', 'doc'],
  ['', 'other'],
])('%s is shown as %s', (mimeType, type) => expect(contentFileType(mimeType)).toBe(type))

test.each([
  [1, 1, 'Material updated'],
  [0, 1, 'Assignment removed'],
  [0, 2, '2 assignments removed'],
  [1, 0, '1 item given'],
  [0, 0, '0 items given'],
])('%i given and %i taken back reads "%s"', (created, removed, text) =>
  expect(assignmentsSavedText({ created, removed })).toBe(text),
)

test('the way to a folder starts outside, and ends at a failed read or a loop', async () => {
  const parents: Record<string, string | null> = {
    top: null,
    middle: 'top',
    inner: 'middle',
    lost: 'gone',
    a: 'b',
    b: 'a',
  }
  // Rejects for an unknown id such as "gone", which folderPath has to turn into the end of its
  // walk.
  const read = async (id: string) => {
    if (!(id in parents)) throw new Error('not found')
    return { id, parent_folder_id: parents[id] } as ContentFolder
  }
  const way = async (id: string) => (await folderPath(id, read)).map((folder) => folder.id)
  expect(await way('inner')).toEqual(['top', 'middle', 'inner'])
  expect(await way('lost')).toEqual(['lost'])
  // From a the walk adds b in front, then meets a again and stops.
  expect(await way('a')).toEqual(['b', 'a'])
})

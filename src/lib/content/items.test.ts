/*
 * Checks the rules behind renaming, deleting and giving library items, with plain objects in place
 * of stored records.
 */
import { expect, test } from 'vitest'
import type { Client } from '@/lib/client/records'
import { nameStemLength, usageText } from './items'
import { recipientChoices } from './recipients'

// The last dot of meal.plan.pdf is at index 9. In .env it is at 0, which doesn't count as an
// ending, so all 4 letters are selected.
test.each([
  ['meal.plan.pdf', 'file', 9],
  ['.env', 'file', 4],
  ['a.b', 'folder', 3],
] as const)('renaming %s, a %s, selects %i letters', (name, type, length) =>
  expect(nameStemLength(name, type)).toBe(length),
)

test.each([
  [undefined, ''],
  [{ clients: 0, files: 0, folders: 0 }, ''],
  [{ clients: 1 }, "1 client has this. They'll lose access."],
  [
    { clients: 3, files: 0, folders: 2 },
    "0 files and 2 folders inside will be deleted. 3 clients have this. They'll lose access.",
  ],
  [{ clients: 0, files: 1, folders: 0, groups: 2 }, '1 file inside will be deleted. It will be missing in 2 groups.'],
])('what a deletion takes along: %o', (usage, text) => expect(usageText(usage)).toBe(text))

test('clients who hold an item through a folder stay as they are; the others can be added and taken away', () => {
  const client = (id: string, status = 'active') => ({ id, status, full_name: id }) as Client
  const clients = [client('anna'), client('boris', 'paused'), client('cleo'), client('dan', 'paused'), client('eva')]
  const choices = recipientChoices(
    [
      { client_id: 'boris', full_name: 'boris', direct: true, assignment_id: 'gift' },
      { client_id: 'cleo', full_name: 'cleo', direct: false, via_folder: 'Guides' },
    ],
    clients,
  )
  // dan is missing because he is paused and holds nothing; boris is paused too, but his own gift
  // keeps him listed.
  expect(choices.listed.map(({ id }) => id)).toEqual(['anna', 'boris', 'cleo', 'eva'])
  // cleo is chosen but already has the item through a folder, so only anna is added. boris is not
  // chosen, so his assignment id is returned.
  expect(choices.changesFor(new Set(['cleo', 'anna']))).toEqual({ adds: ['anna'], removes: ['gift'] })
  expect(choices.changesFor(new Set(['boris', 'cleo']))).toEqual({ adds: [], removes: [] })
})

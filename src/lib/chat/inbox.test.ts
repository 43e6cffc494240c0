/*
 * Checks the preview line of a conversation and the order of the list after pinning and search.
 * Two builders make rows with little more than an id and a name; headings are compared as text and
 * conversations by id.
 */
import { expect, test } from 'vitest'
import { inboxEntries, lastMessagePreview } from './inbox'
import type { AttachmentType, ConversationRow } from './records'

const direct = (id: string, full_name: string | null): ConversationRow => ({
  id,
  org_id: 'o',
  type: 'direct',
  client: full_name === null ? null : { full_name, avatar_url: null, email: null },
  last_message: null,
})
/**
 * Built on a direct row without a client, so the group's own name is all that a search can find.
 */
const group = (id: string, name: string | null): ConversationRow => ({ ...direct(id, null), type: 'group', name })

test.each([
  ['direct', { body: 'Hi' }, 'Hi'],
  ['group', { body: 'Hi' }, 'Nikos: Hi'],
  ['direct', { body: 'Look', attachment_type: 'image' }, 'Look'],
  ['group', { body: '', attachment_type: 'voice' }, 'Nikos: 🎤 Voice'],
  ['direct', { attachment_type: 'sticker' }, '📎 Attachment'],
  ['group', { body: '' }, 'No messages yet'],
] as const)('the newest message of a %s chat, %o, reads "%s"', (type, message, preview) => {
  // The case is spread last and may replace the defaults. The cast lets "sticker" through, which
  // is no `AttachmentType`, to reach the fallback label.
  const last_message = { body: null, sender_name: 'Nikos', ...message } as ConversationRow['last_message'] & {
    attachment_type: AttachmentType
  }
  expect(lastMessagePreview({ type, last_message })).toBe(preview)
})

test('pinned conversations come first, and a search leaves out those of other names, pinned or not', () => {
  const list = [
    direct('a', 'Μαρία Παππά'),
    group('g', 'Runners'),
    direct('b', 'Ben'),
    group('n', null),
    direct('u', null),
  ]
  const shown = (search: string, pinned: string[]) =>
    inboxEntries(list, search, pinned).map((entry) => (typeof entry === 'string' ? entry : entry.id))

  expect(shown('', [])).toEqual(['a', 'g', 'b', 'n', 'u'])
  // The order of the list counts, not that of the pinned ids, so "a" precedes "b"; an id without a
  // conversation adds nothing.
  expect(shown('', ['b', 'gone', 'a'])).toEqual(['Pinned', 'a', 'b', 'All Messages', 'g', 'n', 'u'])
  expect(shown('ΜΑΡΙΑ', ['a'])).toEqual(['Pinned', 'a'])
  // The pinned "a" doesn't match, and without a pinned hit both headings go.
  expect(shown('run', ['a'])).toEqual(['g'])
  // Names that stand in for missing ones are nothing to search for.
  expect(shown('group', [])).toEqual([])
  expect(shown('unknown', [])).toEqual([])
})

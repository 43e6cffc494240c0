/*
 * Checks how a thread is grouped, marked as seen or read, and given reactions. The builders fill
 * in a whole message, so that each case names only the fields it is about: `reply` adds a check-in
 * to `message`, and `draft` changes the delivery status of a `reply`.
 */
import { expect, test } from 'vitest'
import type { ChatMessage } from './records'
import { groupChatListItems, lastSeenMessage, readingKey, withReaction } from './thread'

/**
 * The seconds come from the length of the id, so messages with one-letter ids share a moment
 * unless a test sets another.
 */
const message = (id: string, more: Partial<ChatMessage> = {}): ChatMessage => ({
  id,
  conversation_id: 'c',
  org_id: 'org',
  sender_type: 'coach',
  sender_id: 'u',
  body: id,
  created_at: `2026-03-03T10:00:0${id.length}.000Z`,
  attachment_url: null,
  attachment_type: null,
  ...more,
})
const reply = (id: string, form_submission_id = 's', more: Partial<ChatMessage> = {}) =>
  message(id, { form_submission_id, delivery_status: 'sent', sent_at: null, ...more })
const draft = (id: string) => reply(id, 's', { delivery_status: 'draft' })

test.each([
  ['a plain message parts a reply', [reply('a'), reply('b'), message('c'), reply('d')], ['[a b]', 'c', '[d]']],
  ['drafts stand apart from what was sent', [draft('a'), draft('b'), reply('c')], ['(a b)', '[c]']],
  ['each check-in has its own reply', [reply('a'), reply('b', 'other')], ['[a]', '[b]']],
])('%s', (_rule, messages, expected) => {
  // Writes each entry as short text: a bare id for a plain message, square brackets for a sent
  // reply, round ones for a draft.
  const shown = groupChatListItems(messages).map((item) => {
    if (item.kind === 'message') return item.message.id
    const ids = item.messages.map(({ id }) => id).join(' ')
    return item.draft ? `(${ids})` : `[${ids}]`
  })
  expect(shown).toEqual(expected)
})

test('a reply was sent when its first message with a time was', () => {
  const sent_at = '2026-03-04T08:00:00.000Z'
  // "a" has no time, so the frame takes that of "b". The draft opens a frame of its own, whose
  // time stays null although the message has one.
  const [sent, drafted] = groupChatListItems([reply('a'), reply('b', 's', { sent_at }), { ...draft('c'), sent_at }])
  expect([sent, drafted]).toMatchObject([{ sentAt: sent_at }, { sentAt: null }])
})

test('an empty thread and each newest message are read once; what was sent later counts by its sending', () => {
  const early = message('a', { created_at: '2026-03-01' })
  expect(readingKey('c', [])).toBe('c:none')
  // "b" was created first but sent on 2 March, which is later than the 1 March of "a". It stands
  // first in the list, so the latest moment counts and not the last place.
  expect(readingKey('c', [message('b', { created_at: '2026-02-01', sent_at: '2026-03-02' }), early])).toBe(
    'c:2026-03-02',
  )
})

test('"Seen" belongs to the last own message that was seen', () => {
  const thread = [
    message('a', { seen: true }),
    message('b', { seen: true }),
    message('c'),
    message('d', { sender_type: 'client', seen: true }),
  ]
  // "c" is passed over as unseen and "d" because the client wrote it.
  expect(lastSeenMessage(thread, 'coach')?.id).toBe('b')
})

test('an own reaction comes and goes, those of others stay', () => {
  const theirs = { id: '1', message_id: 'a', emoji: '👍', reactor_type: 'client', mine: false } as never
  const before = [message('a', { reactions: [theirs] }), message('b')]
  const added = withReaction(before, 'a', '👍', true, 'coach', new Date())
  expect(added[0]!.reactions).toMatchObject([{ mine: false }, { mine: true, reactor_name: 'You' }])
  // Messages without the change stay the same objects, not copies.
  expect(added[1]).toBe(before[1])
  // Both reactions have the same emoji, so only `mine` tells which one to take away.
  expect(withReaction(added, 'a', '👍', false, 'coach', new Date())[0]!.reactions).toEqual([theirs])
})

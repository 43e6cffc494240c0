/*
 * Checks the chat cache and its requests without a server. A stubbed fetch records what is sent
 * and gives the answer a test has chosen, while cached data is written and read through a query
 * client. The sync test makes a client of its own; the badge test needs the shared `queryClient`,
 * because `conversationRead` takes no client.
 */
import { QueryClient } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'
import { queryClient } from '@/lib/core/cache'
import { addConversationMembers } from './api'
import { clearCachedUnread, conversationRead } from './cache'
import { conversationRow } from './records'
import { chatKeys, messagingSyncQuery } from './shell/cache'

// Imports are evaluated before this line, so the stub answers only reads that come later, each as
// if nothing was stored.
vi.stubGlobal('localStorage', { getItem: () => null })

/**
 * `reply` runs anew for each request, so a test can change the answer in between. The returned
 * array keeps growing as requests are sent.
 */
function answerWith(reply: () => Response) {
  const sent: { url: string; body?: unknown }[] = []
  vi.stubGlobal('fetch', async (url: string, options: RequestInit) => {
    sent.push({ url, body: options.body && JSON.parse(String(options.body)) })
    return reply()
  })
  return sent
}

test('the sync sends back the last cursor of the same organisation, and keeps it when an answer fails', async () => {
  let now = 1
  let fails = false
  // Only good answers raise the counter: the first sync of "a" gets cursor 1, that of "b" gets 2,
  // and the failed one uses none up.
  const sent = answerWith(() =>
    fails
      ? new Response('', { status: 502 })
      : Response.json({ data: { now: String(now++), changed: [], unread: {} } }),
  )
  const cache = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  // With the query's own stale time a repeated sync would be answered from the cache and send
  // nothing. The catch lets the test go on after the 502.
  const sync = (orgId: string) => cache.fetchQuery({ ...messagingSyncQuery(orgId), staleTime: 0 }).catch(() => {})
  await sync('a')
  await sync('b')
  fails = true
  await sync('a')
  fails = false
  await sync('a')
  await sync('b')
  // The 502 rejects before a cursor is stored, so "a" sends 1 twice, while "b" still has its own
  // 2.
  expect(sent.map(({ url }) => url.split('?')[1])).toEqual([
    'org_id=a',
    'org_id=b',
    'org_id=a&since=1',
    'org_id=a&since=1',
    'org_id=b&since=2',
  ])
})

test('reading a thread clears its badge once, and touches nothing that is read already', () => {
  const rows = [
    { id: 'new', unread: true, unread_count: 2 },
    { id: 'old', unread: false, unread_count: 0 },
  ]
  queryClient.setQueryData(chatKeys.conversations('org'), rows)
  queryClient.setQueryData(chatKeys.sync('org'), {
    now: '1',
    changed: [],
    unread: { new: 2, other: 1 },
    unread_total: 3,
  })

  clearCachedUnread(queryClient, 'org', 'old')
  clearCachedUnread(queryClient, 'org', 'missing')
  // `toBe` asks for the very same array: an equal copy would fail here.
  expect(queryClient.getQueryData(chatKeys.conversations('org'))).toBe(rows)

  conversationRead('org', 'new')
  // The second call must not subtract again: the total goes from 3 to 1 and stays there.
  conversationRead('org', 'new')
  expect(queryClient.getQueryData(chatKeys.conversations('org'))).toEqual([
    { id: 'new', unread: false, unread_count: 0 },
    rows[1],
  ])
  expect(queryClient.getQueryData(chatKeys.sync('org'))).toMatchObject({ unread: { other: 1 }, unread_total: 1 })
})

test('a list row settles what the server may leave out', () => {
  const base = { id: '1', org_id: 'org' }
  // The server's `member_count` becomes `members_count` for groups alone, where a missing one
  // counts as 0.
  expect(conversationRow({ ...base, type: 'direct', member_count: 4 })).not.toHaveProperty('members_count')
  expect(conversationRow({ ...base, type: 'group' })).toMatchObject({
    members_count: 0,
    client: null,
    last_message: null,
  })
  const last_message = { body: 'Hi', attachment_type: null }
  expect(conversationRow({ ...base, type: 'direct', last_message }).last_message).toEqual({
    ...last_message,
    sender_name: null,
  })
})

test('one member is sent bare, a list wrapped', async () => {
  const sent = answerWith(() => Response.json({ data: [] }))
  const member = { conversation_id: 'c', org_id: 'org', client_id: 'x' }
  await addConversationMembers(member)
  await addConversationMembers([member])
  expect(sent.map(({ body }) => body)).toEqual([member, { members: [member] }])
})

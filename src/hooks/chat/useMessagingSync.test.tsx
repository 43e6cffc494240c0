// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { UNSENT_PREFIX } from '@/lib/chat/shell/unsent'
import { store } from '@/lib/core/browserStorage'
import { practice, renderWithServer } from '@/testing/renderWithServer'
import { chatMessages, conversations } from '../../../server/rooms/chat/records'
import { useMessagingSync } from './useMessagingSync'

/**
 * The hook returns nothing to look at, so an empty component mounts it and the tests watch its
 * effects instead.
 */
function Shell() {
  useMessagingSync()
  return null
}

test('what hung when the page was closed goes out when it opens again, unless its day is over', async () => {
  const { owner, restricted, orgId, anna } = practice()
  const { id } = (await owner.post('/conversations', { org_id: orgId, type: 'direct', client_id: anna.id })).data
  // Writes an entry straight into browser storage under the prefix the hook scans for. The status
  // `sending` imitates a page that closed before the server answered. Without a third argument the
  // owner is the writer.
  const leave = (body: string, writtenAt: Date, { user }: Pick<typeof restricted, 'user'> = owner) => {
    const message = { id: crypto.randomUUID(), userId: user!.id, orgId, conversationId: id, senderType: 'coach', body }
    store(UNSENT_PREFIX + message.id, JSON.stringify({ ...message, writtenAt, status: 'sending' }))
  }
  const now = Date.now()
  // 86,400,000 ms is 24 hours, so this message has reached a full day by the time it is looked at.
  // The next one is recent but carries another user's id, and only the last should arrive.
  leave('See you tonight!', new Date(now - 86_400_000))
  leave('By a colleague', new Date(now), restricted)
  leave('At 7:30, please!', new Date(now + 1))

  await renderWithServer(owner, <Shell />)
  await screen.findByText('A message could not be sent.')
  const stored = async () => (await owner.get(`/conversations/${id}/messages`)).data
  await waitFor(async () => expect(await stored()).toMatchObject([{ body: 'At 7:30, please!' }]))
  // The one notice belongs to the day-old message. A second would mean that the colleague's
  // message had been reported to the wrong person.
  expect(screen.getAllByText('A message could not be sent.')).toHaveLength(1)
})

test('a message to a client who has another coach by now can be deleted, though its chat is closed', async () => {
  const { restricted, owner, orgId, anna } = practice()
  const { id } = (await owner.post('/conversations', { org_id: orgId, type: 'direct', client_id: anna.id })).data
  const userId = restricted.user!.id
  const message = { id: crypto.randomUUID(), userId, orgId, conversationId: id, senderType: 'coach', body: 'See you!' }
  const key = UNSENT_PREFIX + message.id
  store(key, JSON.stringify({ ...message, writtenAt: new Date(), status: 'sending' }))
  // The hook imports the outbox dynamically, so after this reset it gets a newly evaluated module
  // rather than the instance an earlier test may have loaded, with whatever state that holds.
  vi.resetModules()
  // An empty list takes the client away from this coach after the message was written, which
  // closes the chat to them.
  await owner.put('/team/client-assignments', { org_id: orgId, team_user_id: userId, client_ids: [] })

  await renderWithServer(restricted, <Shell />)
  await screen.findByText('Its chat is closed to you: “See you!”')
  await userEvent.click(screen.getByRole('button', { name: 'Delete' }))
  expect(localStorage.getItem(key)).toBeNull()
})

test('a notice of a chat goes once that was read on another device, and one of another practice stays', async () => {
  const { owner } = practice()
  const noticeOf = (url: string) => ({ tag: 'msg-1', data: { url }, close: vi.fn() })
  // Both tags give conversation `1`, which has no unread messages, so only the practice named in
  // the URL tells the two apart.
  const [read, elsewhere] = [noticeOf('/messages?c=1'), noticeOf('/messages?c=1&working_in=another')]
  // The foreign notice comes first: once `read.close` has been called, the loop has already passed
  // it, so the negative check below needs no waiting.
  const getNotifications = async () => [elsewhere, read]
  const serviceWorker = { getRegistration: async () => ({ getNotifications }) }
  Object.defineProperty(navigator, 'serviceWorker', { configurable: true, value: serviceWorker })
  await renderWithServer(owner, <Shell />)
  await waitFor(() => expect(read.close).toHaveBeenCalled())
  expect(elsewhere.close).not.toHaveBeenCalled()
  Reflect.deleteProperty(navigator, 'serviceWorker')
})

test('the number on the application’s icon goes with whoever signs out', async () => {
  const { owner, store: records, orgId, anna } = practice()
  const { id } = (await owner.post('/conversations', { org_id: orgId, type: 'direct', client_id: anna.id })).data
  const said = { conversation_id: id, org_id: orgId, sender_type: 'client', from_client_id: anna.id, body: 'Hello' }
  const { created_at } = records.insert(chatMessages, said as never)
  // The message was inserted directly into the records, so the conversation's own time is set by
  // hand to match it.
  records.update(conversations, id, { last_client_message_at: created_at })
  let shown = 0
  const badge = { setAppBadge: async (count: number) => (shown = count), clearAppBadge: async () => (shown = 0) }
  Object.assign(navigator, badge)
  const { unmount } = await renderWithServer(owner, <Shell />)
  await waitFor(() => expect(shown).toBe(1))
  unmount()
  // No waiting is needed: the cleanup on unmount reaches `clearAppBadge` before its first `await`.
  expect(shown).toBe(0)
  for (const name of Object.keys(badge)) Reflect.deleteProperty(navigator, name)
})

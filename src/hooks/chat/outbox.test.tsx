// @vitest-environment jsdom
import { waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { setAuthToken } from '@/lib/core/session'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { sendAgain, sendOutgoing, sendUnanswered, useOutgoingMessages } from './outbox'

// Follows three messages through a change of session: one whose request is already out, one queued
// behind it and one still uploading its file. Both endpoints are held, so the test decides when
// the answers arrive.
test('what is on its way when a colleague signs in here waits for its writer', async () => {
  const { owner, restricted, orgId, anna } = practice()
  const { id } = (await owner.post('/conversations', { org_id: orgId, type: 'direct', client_id: anna.id })).data
  const userId = owner.user!.id
  const { result } = await renderHookWithServer(owner, () => useOutgoingMessages(id, userId))
  const endWaits = [network.hold('POST /media/upload'), network.hold('POST /chat-messages')]
  const message = { userId, orgId, conversationId: id, senderType: 'coach' as const }
  sendOutgoing({ ...message, body: 'Your week', attachment: { file: new File(['Rest'], 'week.txt'), type: 'file' } })
  for (const body of ['See you', 'at five']) sendOutgoing({ ...message, body })
  // One request, though three messages are outgoing: "Your week" still waits for its upload, and
  // "at five" is chained behind "See you", as texts of one conversation leave one after another.
  await waitFor(() => expect(network.sent('POST /chat-messages')).toHaveLength(1))

  setAuthToken(restricted.token!)
  for (const end of endWaits) end()
  await waitFor(() => {
    // "See you" had left under the owner's session and gets through. The other two reach their own
    // message request only after the switch, so they fail and stay listed under the owner's id.
    expect(result.current.map(({ body, status }) => [body, status])).toEqual([
      ['Your week', 'failed'],
      ['at five', 'failed'],
    ])
  })

  setAuthToken(owner.token!)
  for (const { id } of result.current) sendAgain(id)
  await waitFor(() => expect(result.current).toEqual([]))
  const stored: { body: string; sender_id: string }[] = (await owner.get(`/conversations/${id}/messages`)).data
  // Sorted, because a message with a file does not queue with the texts and may arrive before or
  // after them. Capitals sort before small letters.
  expect(stored.map(({ body }) => body).sort()).toEqual(['See you', 'Your week', 'at five'])
  expect(stored.every(({ sender_id }) => sender_id === userId)).toBe(true)
})

test('what could not be sent stays for its writer; what a colleague never came back for goes after a month', async () => {
  const { owner, restricted, orgId } = practice()
  const userId = owner.user!.id
  const { result } = await renderHookWithServer(owner, () => useOutgoingMessages('c1', userId))
  const endFailure = network.fail('POST /chat-messages')
  sendOutgoing({ userId, orgId, conversationId: 'c1', senderType: 'coach', body: 'See you' })
  await waitFor(() => expect(result.current).toMatchObject([{ status: 'failed' }]))
  const left = async (days: number, whoOpens: string) => {
    // Only the date is faked, so promises and real timers go on working. Real time is restored
    // after each call, so the days count from now and don't add up.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + days * 24 * 60 * 60 * 1000 })
    await sendUnanswered(whoOpens)
    vi.useRealTimers()
    return result.current.length
  }
  // 20 days is within the 30 that a colleague's message is kept. The writer's own has no such
  // limit: after 40 days it is not sent by itself, but it stays.
  expect([await left(20, restricted.user!.id), await left(40, userId)]).toEqual([1, 1])
  // Has to come last, since this call removes the message: 40 days is over the limit, and the one
  // who opens the page isn't its writer.
  expect(await left(40, restricted.user!.id)).toBe(0)
  endFailure()
})

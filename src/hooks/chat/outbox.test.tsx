// @vitest-environment jsdom
import { waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { setAuthToken } from '@/lib/core/request'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { sendOutgoing, sendUnanswered, useOutgoingMessages } from './outbox'

test('what is on its way when a colleague signs in here waits for its writer', async () => {
  const { owner, restricted, orgId, anna } = practice()
  const { id } = (await owner.post('/conversations', { org_id: orgId, type: 'direct', client_id: anna.id })).data
  const userId = owner.user!.id
  const { result } = await renderHookWithServer(owner, () => useOutgoingMessages(id, userId))
  const endWaits = [network.hold('POST /media/upload'), network.hold('POST /chat-messages')]
  const message = { userId, orgId, conversationId: id, senderType: 'coach' as const }
  sendOutgoing({ ...message, body: 'Your week', attachment: { file: new File(['Rest'], 'week.txt'), type: 'file' } })
  for (const body of ['See you', 'at five']) sendOutgoing({ ...message, body })
  await waitFor(() => expect(network.sent('POST /chat-messages')).toHaveLength(1))

  setAuthToken(restricted.token!)
  for (const end of endWaits) end()
  await waitFor(() => {
    expect(result.current.map(({ body, status }) => [body, status])).toEqual([
      ['Your week', 'failed'],
      ['at five', 'failed'],
    ])
  })

  setAuthToken(owner.token!)
  await sendUnanswered(userId)
  await waitFor(() => expect(result.current).toEqual([]))
  const stored: { body: string; sender_id: string }[] = (await owner.get(`/conversations/${id}/messages`)).data
  expect(stored.map(({ body }) => body).sort()).toEqual(['See you', 'Your week', 'at five'])
  expect(stored.every(({ sender_id }) => sender_id === userId)).toBe(true)
})

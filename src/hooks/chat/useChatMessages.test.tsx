// @vitest-environment jsdom
import { act, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useChatMessages } from './useChatMessages'

test('a reaction whose answer got lost is given again, and not taken back by that', async () => {
  const { owner, orgId, anna } = practice()
  const { id } = (await owner.post('/conversations', { org_id: orgId, type: 'direct', client_id: anna.id })).data
  const sent = { conversation_id: id, org_id: orgId, sender_type: 'coach', body: 'Well done' }
  const message = (await owner.post('/chat-messages', sent)).data
  const { result } = await renderHookWithServer(owner, () => useChatMessages(id))
  await waitFor(() => expect(result.current.data).toHaveLength(1))

  // The lost answer rejects the mutation, which the test expects; the hook's own error handling
  // has taken the reaction off the screen again by then.
  const react = () =>
    act(() => result.current.react.mutateAsync({ messageId: message.id, emoji: '🔥' }).catch(() => {}))
  const findAnswers = network.loseAnswer('POST /chat-messages/:id/reactions')
  // Without this, the reload that follows the error would show the stored reaction, and the second
  // tap would mean taking it back.
  const endOutage = network.fail('GET /conversations/:id/messages')
  await react()
  findAnswers()
  await react()
  endOutage()
  const [stored] = (await owner.get(`/conversations/${id}/messages`)).data
  // The second request says "on" once more, as the screen showed no reaction. A plain toggle would
  // have left none here.
  expect(stored.reactions).toMatchObject([{ emoji: '🔥', mine: true }])
})

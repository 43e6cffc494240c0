// @vitest-environment jsdom
import { waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { turns } from '../../../server/rooms/assistant/records'
import { useAssistantSend } from './useAssistantSend'
import { useAssistantThread } from './useAssistantThreads'

test('a spoken question that was not heard can be sent again; one whose answer failed stands in the thread', async () => {
  const { owner, store } = practice()
  const { id } = (await owner.post('/ai/assistant/threads')).data
  const { result } = await renderHookWithServer(owner, () => ({
    ...useAssistantSend(id),
    thread: useAssistantThread(id),
  }))
  // The thread has to be loaded and empty first: the hook compares the number of questions before
  // and after a failure.
  await waitFor(() => expect(result.current.thread.data?.messages).toEqual([]))
  const question = { blob: new Blob(['sound']), ext: 'webm' }
  const path = 'POST /ai/assistant/threads/:id/voice'
  const repair = network.fail(path)
  const first = result.current.voice.mutateAsync(question)
  await expect(first).rejects.toThrow()
  // The very recording that was sent is kept, so it can be passed to the mutation again as it is.
  await waitFor(() => expect(result.current.unheard).toBe(question))

  repair()
  // Holding the request leaves time to store the question while the answer is still out, as if it
  // had been heard.
  const answered = network.hold(path)
  network.fail(path)
  const again = result.current.voice.mutateAsync(question)
  // The kept recording goes as soon as the second attempt starts, before its outcome is known.
  await waitFor(() => expect(result.current.unheard).toBeNull())
  store.insert(turns, { thread_id: id, role: 'user', content: 'How is Anna?', lookups: [] })
  answered()
  await expect(again).rejects.toThrow()
  // The refetch after the failure finds one question where there were none, so the recording isn't
  // offered again.
  await waitFor(() => expect(result.current.thread.data?.messages).toMatchObject([{ content: 'How is Anna?' }]))
  expect(result.current.unheard).toBeNull()
})

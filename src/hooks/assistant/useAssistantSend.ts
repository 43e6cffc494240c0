import { useIsMutating, useMutation, useQuery } from '@tanstack/react-query'
import { sendAssistantMessage, sendAssistantVoice } from '@/lib/assistant/api'
import {
  hideQuestion,
  keepUnheard,
  questionsAsked,
  type SpokenQuestion,
  showTurn,
  threadChanged,
  threadKeys,
  threadsChanged,
  unheardQuery,
} from '@/lib/assistant/threads/cache'
import { ApiError } from '@/lib/core/apiError'
import { reportFailure } from '@/lib/core/failures'

/** The server heard nobody speak, and would not the next time. */
const isSilence = (error: Error) => error instanceof ApiError && error.status === 422

/**
 * Asks in one thread, by text or by voice. The key ties a question to its thread: the answer goes there even when the
 * coach reads another by then.
 */
export function useAssistantSend(threadId: string) {
  const mutationKey = threadKeys.sending(threadId)
  const refresh = () => Promise.all([threadChanged(threadId), threadsChanged()])

  const text = useMutation({
    mutationKey,
    mutationFn: (message: string) => sendAssistantMessage(threadId, message),
    meta: { failed: 'The assistant could not answer.' },
    onMutate: (content) => void showTurn(threadId, { role: 'user', content }),
    onSuccess: ({ reply, lookups }) => {
      showTurn(threadId, { role: 'assistant', content: reply, lookups })
      return refresh()
    },
    onError: (_error, question) => {
      hideQuestion(threadId, question)
      return refresh()
    },
  })

  const voice = useMutation({
    mutationKey,
    mutationFn: ({ blob, ext }: SpokenQuestion) => sendAssistantVoice(threadId, blob, ext),
    meta: { unreported: 'Told below, once it is known what failed' },
    onMutate: () => {
      keepUnheard(threadId, null)
      return { before: questionsAsked(threadId) }
    },
    onError: async (error, question, context) => {
      // It may have been heard, and only its answer failed: then it stands in the thread.
      await refresh()
      const isHeard = questionsAsked(threadId) > (context?.before ?? 0)
      if (!isHeard && !isSilence(error)) keepUnheard(threadId, question)
      reportFailure(error, { failed: isHeard ? 'The assistant could not answer.' : 'Could not hear that.' })
    },
    onSuccess: ({ transcript, reply, lookups }) => {
      showTurn(threadId, { role: 'user', content: transcript || '(voice)' })
      showTurn(threadId, { role: 'assistant', content: reply, lookups })
      return refresh()
    },
  })

  const unheard = useQuery(unheardQuery(threadId)).data
  const isPending = useIsMutating({ mutationKey }) > 0
  return { text, voice, unheard, isPending }
}

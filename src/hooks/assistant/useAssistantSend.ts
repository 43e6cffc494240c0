import { useIsMutating, useMutation } from '@tanstack/react-query'
import type { VoiceRecording } from '@/hooks/useVoiceRecorder'
import { sendAssistantMessage, sendAssistantVoice } from '@/lib/assistant/api'
import { hideQuestion, showTurn, threadChanged, threadKeys, threadsChanged } from '@/lib/assistant/threads/cache'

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
    mutationFn: ({ blob, ext }: Pick<VoiceRecording, 'blob' | 'ext'>) => sendAssistantVoice(threadId, blob, ext),
    meta: { failed: 'Could not hear that.' },
    onSuccess: ({ transcript, reply, lookups }) => {
      showTurn(threadId, { role: 'user', content: transcript || '(voice)' })
      showTurn(threadId, { role: 'assistant', content: reply, lookups })
      return refresh()
    },
  })

  const isPending = useIsMutating({ mutationKey }) > 0
  return { text, voice, isPending }
}

import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { summarizeConversation } from '@/lib/assistant/api'
import { errorMessageOr, isNothingToSummarize } from '@/lib/assistant/errors'
import { readStored, store } from '@/lib/core/browserStorage'

const SUMMARY_VOICE_ONLY_KEY = 'chat-summary-voice-only'
const readSummaryVoiceOnly = () => readStored(SUMMARY_VOICE_ONLY_KEY) === '1'

/** What was said in a conversation. Every opening and every other choice asks anew, and only the last one counts. */
export function useChatSummary(conversationId: string, days: number) {
  const [voiceOnly, setVoiceOnly] = useState(readSummaryVoiceOnly)
  const query = useQuery({
    queryKey: ['chat-summary', conversationId, days, voiceOnly],
    queryFn: () => summarizeConversation(conversationId, days, voiceOnly),
    // It is written by an AI: never cached, never asked for without the coach.
    gcTime: 0,
    staleTime: Number.POSITIVE_INFINITY,
    retry: false,
    refetchOnReconnect: false,
  })

  function chooseVoiceOnly(next: boolean) {
    setVoiceOnly(next)
    store(SUMMARY_VOICE_ONLY_KEY, next ? '1' : '0')
  }

  const none = voiceOnly ? 'No voice notes in this period.' : 'Nothing to summarise in this period.'
  return {
    voiceOnly,
    chooseVoiceOnly,
    summary: query.isFetching ? undefined : query.data,
    isWriting: query.isFetching,
    /** Said when there is nothing to sum up. */
    nothing: isNothingToSummarize(query.error) ? errorMessageOr(query.error, none) : null,
    error: query.error,
    retry: query.refetch,
  }
}

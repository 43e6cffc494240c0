import { useState } from 'react'
import { useAuth } from '@/hooks/core/useAuth'
import { readStored, store } from '@/lib/core/browserStorage'

/**
 * What was typed into a conversation, or another field in a page, and not sent yet. It survives closing the chat and the
 * page. `start` is what stands there before. `forget`, for what was sent or given up, leaves the text on show.
 */
export function useMessageDraft(conversationId: string, start = '') {
  const userId = useAuth().user?.id ?? 'anon'
  const key = `chat-draft:${userId}:${conversationId}`
  const [text, setText] = useState(() => readStored(key) ?? start)
  function changeText(next: string) {
    setText(next)
    store(key, next === start ? null : next)
  }
  const forget = () => void store(key, null)
  return [text, changeText, forget] as const
}

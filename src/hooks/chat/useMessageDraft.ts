import { useState } from 'react'
import { useAuth } from '@/hooks/core/useAuth'
import { readStored, store } from '@/lib/core/browserStorage'

/** What was typed into a conversation and not sent yet. It survives closing the chat and the page. */
export function useMessageDraft(conversationId: string) {
  const userId = useAuth().user?.id ?? 'anon'
  const key = `chat-draft:${userId}:${conversationId}`
  const [text, setText] = useState(() => readStored(key) ?? '')
  function changeText(next: string) {
    setText(next)
    store(key, next || null)
  }
  return [text, changeText] as const
}

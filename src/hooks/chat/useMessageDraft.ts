import { useState } from 'react'
import { useAuth } from '@/hooks/core/useAuth'

/** What was typed into a conversation and not sent yet. It survives closing the chat and the page. */
export function useMessageDraft(conversationId: string) {
  const userId = useAuth().user?.id ?? 'anon'
  const key = `chat-draft:${userId}:${conversationId}`
  const [text, setText] = useState(() => readDraft(key))
  function changeText(next: string) {
    setText(next)
    storeDraft(key, next)
  }
  return [text, changeText] as const
}

function readDraft(key: string) {
  try {
    return localStorage.getItem(key) ?? ''
  } catch {
    return ''
  }
}

function storeDraft(key: string, text: string) {
  try {
    if (text) localStorage.setItem(key, text)
    else localStorage.removeItem(key)
  } catch {
    // Without storage it lives as long as the chat is open.
  }
}

import { useMessageDraft } from '@/hooks/chat/useMessageDraft'
import { useLatest } from '@/hooks/useLatest'

/** What is typed in a thread and not asked yet. */
export function useAssistantDraft(threadId: string) {
  const [text, change] = useMessageDraft(`assistant:${threadId}`)
  const latest = useLatest(text)
  /** Puts a question back that never arrived, before what was typed meanwhile. */
  const restore = (question: string) => change([question, latest.current].filter(Boolean).join('\n'))
  return { text, change, restore }
}

import { type RefObject, useEffect, useEffectEvent, useRef, useState, useSyncExternalStore } from 'react'
import { useMarkConversationRead } from './useConversations'

function onVisibility(onChange: () => void) {
  document.addEventListener('visibilitychange', onChange)
  return () => document.removeEventListener('visibilitychange', onChange)
}
const usePageVisible = () => useSyncExternalStore(onVisibility, () => document.visibilityState === 'visible')

/** Whether any part of the element is on screen; always, where the browser can't tell. */
function useOnScreen(element: RefObject<Element | null>) {
  const [isOnScreen, setIsOnScreen] = useState(() => typeof IntersectionObserver === 'undefined')
  useEffect(() => {
    if (!element.current || typeof IntersectionObserver === 'undefined') return
    const observer = new IntersectionObserver((entries) => setIsOnScreen(entries.at(-1)!.isIntersecting))
    observer.observe(element.current)
    return () => observer.disconnect()
  }, [element])
  return isOnScreen
}

/**
 * Marks a conversation read once for each newest message, while somebody can see it. `key` names conversation and
 * newest message; null until they have loaded.
 */
export function useReadMarking(element: RefObject<Element | null>, conversationId: string, key: string | null) {
  const marked = useRef<string | null>(null)
  const { mutate: markRead } = useMarkConversationRead()
  const isSeen = [useOnScreen(element), usePageVisible()].every(Boolean)

  const mark = useEffectEvent(() => {
    if (key === null || marked.current === key) return
    marked.current = key
    markRead(conversationId)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new message is marked too
  useEffect(() => {
    if (isSeen) mark()
  }, [isSeen, key])
}

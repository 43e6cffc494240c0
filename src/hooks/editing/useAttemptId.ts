import { useCallback, useRef } from 'react'
import { newId } from '@/lib/base/ids'
import { isSameValue } from '@/lib/base/sameValue'

/**
 * The id for the first of several records that one action creates: the same for the same content. When a later step has
 * failed, the next try goes on with what is stored (`acceptStored`), while changed content is a record of its own.
 */
export function useAttemptId(): (content: unknown) => string {
  const attempt = useRef<{ content: unknown; id: string } | null>(null)
  return useCallback((content) => {
    if (!attempt.current || !isSameValue(attempt.current.content, content)) {
      attempt.current = { content, id: newId() }
    }
    return attempt.current.id
  }, [])
}

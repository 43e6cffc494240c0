import { use, useCallback, useRef } from 'react'
import { newId } from '@/lib/base/ids'
import { isSameValue } from '@/lib/base/sameValue'
import { OpenFormContext } from './keptForm'

/**
 * The id for the first of several records that one action creates: the same for the same content. When a later step has
 * failed, the next try goes on with what is stored (`acceptStored`), while changed content is a record of its own. All this
 * is known only as long as the dialog is open: what is asked for later is something else.
 */
export function useAttemptId(): (content: unknown) => string {
  if (!use(OpenFormContext)) throw new Error('useAttemptId belongs in the component that resetOnClose wraps')
  const attempt = useRef<{ content: unknown; id: string } | null>(null)
  return useCallback((content) => {
    if (!attempt.current || !isSameValue(attempt.current.content, content)) {
      attempt.current = { content, id: newId() }
    }
    return attempt.current.id
  }, [])
}

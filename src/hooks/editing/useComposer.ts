import { useEffect, useRef } from 'react'
import { beginSubmission } from '@/lib/core/idempotency'

/**
 * Sends what stands in a field that stays on the page, such as a comment's. As in a `FormDialog`, what is typed after a
 * lost answer corrects what the first try may have made. Emptied or opened anew, the field begins something else.
 */
export function useComposer(isEmpty: boolean) {
  const composition = useRef({ isConnected: true })
  useEffect(() => {
    const begun = { isConnected: !isEmpty }
    composition.current = begun
    return () => {
      begun.isConnected = false
    }
  }, [isEmpty])

  return async (send: () => Promise<unknown>) => {
    const end = beginSubmission(composition.current)
    let hasFailed = true
    try {
      await send()
      hasFailed = false
    } finally {
      end(hasFailed)
    }
  }
}

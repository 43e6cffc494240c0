import { useEffect, useRef } from 'react'
import { beginSubmission } from '@/lib/core/idempotency'

/**
 * Sends what stands in a field that stays on the page, such as a comment's. As in a `FormDialog`, what is typed after a
 * lost answer corrects what the first try may have made. Once emptied, the field begins something new.
 */
export function useComposer(isEmpty: boolean) {
  const composition = useRef({ isConnected: true })
  useEffect(() => {
    if (!isEmpty) return
    composition.current.isConnected = false
    composition.current = { isConnected: true }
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

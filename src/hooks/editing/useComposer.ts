import { useEffect, useRef } from 'react'
import { beginSubmission } from '@/lib/core/idempotency'

/**
 * Sends what stands in a field that stays on the page, such as a comment's. As in a `FormDialog`, what is typed after a
 * lost answer corrects what the first try may have made. Emptied or opened anew, the field begins something else. For
 * what is never empty, such as a button that sends files, all tries on this page belong together until one succeeds.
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

  return async <Result>(send: () => Promise<Result>): Promise<Result> => {
    const end = beginSubmission(composition.current)
    let hasFailed = true
    try {
      const result = await send()
      hasFailed = false
      return result
    } finally {
      end(hasFailed)
    }
  }
}

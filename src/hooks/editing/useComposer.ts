import { useEffect, useRef } from 'react'
import { beginSubmission } from '@/lib/core/idempotency'

/**
 * Sends what stands in a field that stays on the page, such as a comment's. As in a `FormDialog`, what is typed after a
 * lost answer corrects what the first try may have made. Emptied or opened anew, the field begins something else. For
 * what is never empty, all tries on this page belong together until one succeeds.
 */
export const useComposer = (isEmpty: boolean) => useSubmissions(isEmpty, false)

/**
 * Sends files as they are chosen, and what else has no words of its own. Those chosen again after a lost answer are there
 * once; another one is another file, and never takes the place of one that had arrived.
 */
export const useItemSender = () => useSubmissions(false, true)

function useSubmissions(isEmpty: boolean, isEachItsOwn: boolean) {
  const composition = useRef({ isConnected: true })
  useEffect(() => {
    const begun = { isConnected: !isEmpty }
    composition.current = begun
    return () => {
      begun.isConnected = false
    }
  }, [isEmpty])

  return async <Result>(send: () => Promise<Result>): Promise<Result> => {
    const end = beginSubmission(composition.current, { isEachItsOwn })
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

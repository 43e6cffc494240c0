import { useEffect, useRef } from 'react'
import { beginSubmission, formBeingSent } from '@/lib/core/idempotency'

/**
 * Sends what stands in a field that stays on the page, such as a comment's. As in a `FormDialog`, what is typed after a
 * lost answer corrects what the first try may have made. Emptied or opened anew, the field begins something else. For
 * what is never empty, all tries on this page belong together until one succeeds. Where a dialog over the page asks for a
 * name, give that too: once the dialog is opened anew, only the same name goes on, and another one begins something else.
 */
export const useComposer = (isEmpty: boolean) => useSubmissions(isEmpty, false)

/**
 * Sends files as they are chosen, and what else has no words of its own. Those chosen again after a lost answer are there
 * once; another one is another file, and never takes the place of one that had arrived.
 */
export const useItemSender = () => useSubmissions(false, true)

function useSubmissions(isEmpty: boolean, isEachItsOwn: boolean) {
  const composition = useRef({ isConnected: true })
  const last = useRef<{ dialog?: object; name?: string }>({})
  useEffect(() => {
    composition.current = { isConnected: !isEmpty }
    return () => {
      composition.current.isConnected = false
    }
  }, [isEmpty])

  return async <Result>(send: () => Promise<Result>, name?: string): Promise<Result> => {
    const dialog = formBeingSent()
    if (name !== last.current.name && dialog !== last.current.dialog) {
      composition.current.isConnected = false
      composition.current = { isConnected: true }
    }
    last.current = { dialog, name }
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

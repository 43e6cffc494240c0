import { hashKey, type QueryKey } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { beginSubmission } from '@/lib/core/idempotency'

/**
 * Sends what a single click makes, without a form. After a lost answer the next click finds what that one has made, until
 * `list` is read anew: it can be seen there then, and whoever clicks once more wants another one.
 */
export async function sendClick<Result>(list: { queryKey: QueryKey }, send: () => Promise<Result>): Promise<Result> {
  const click = { isConnected: true }
  const end = beginSubmission(click, { isEachItsOwn: true })
  try {
    const made = await send()
    end(false)
    return made
  } catch (error) {
    end(true)
    const hash = hashKey(list.queryKey)
    const stop = queryClient.getQueryCache().subscribe(({ type, query, ...event }) => {
      if (type !== 'updated' || query.queryHash !== hash || !('action' in event)) return
      // What is only written into the cache was not read.
      if (event.action.type !== 'success' || event.action.manual) return
      click.isConnected = false
      stop()
    })
    throw error
  }
}

import { useRef } from 'react'

/**
 * The same action, but while it runs another call only waits for its answer. For buttons that save: a mutation's
 * `isPending` is not yet rendered when the second click of a double click arrives.
 */
export function useOneAtATime<Args extends unknown[], Answer>(action: (...args: Args) => Promise<Answer>) {
  const running = useRef<Promise<Answer> | null>(null)
  return (...args: Args): Promise<Answer> => {
    running.current ??= action(...args).finally(() => {
      running.current = null
    })
    return running.current
  }
}

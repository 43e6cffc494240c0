import { useRef } from 'react'

/**
 * The same action, but while it runs another call only waits for its answer. For a change that its button and leaving
 * the page can both save.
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

import { startTransition, useEffect, useRef, useState } from 'react'
import { afterPaint } from './screen/afterPaint'

/** A render that takes longer than this is not done before a fast typist's next key. */
const BETWEEN_KEYS_MS = 100
const SLOW_RENDER_PAUSE_MS = 200

/**
 * Search text, or anything else that is typed, for the list or the figures that are worked out from it.
 *
 * It follows as soon as the typed letter is painted (`useDeferredValue` starts before that, and on a slow machine the
 * letter then waits for thousands of rows). Where rendering has proved too slow to fit between two keys, it waits for a
 * pause in typing. Give `pauseMs` to wait always, as for a search that asks the server.
 * The value must stay the same object until it changes.
 */
export function useDebounced<T>(value: T, pauseMs?: number): T {
  const [debounced, setDebounced] = useState(() => ({ value, since: performance.now() }))
  const usualMs = useRef(0)

  useEffect(
    () =>
      afterPaint(() => {
        // One quick list, such as an empty one, doesn't make the machine a fast one.
        usualMs.current = Math.max(performance.now() - debounced.since, usualMs.current * 0.75)
      }),
    [debounced],
  )
  useEffect(() => {
    const follow = () => {
      const next = { value, since: performance.now() }
      startTransition(() => setDebounced((before) => (before.value === value ? before : next)))
    }
    return afterPaint(follow, pauseMs ?? (usualMs.current > BETWEEN_KEYS_MS ? SLOW_RENDER_PAUSE_MS : 0))
  }, [value, pauseMs])

  return debounced.value
}

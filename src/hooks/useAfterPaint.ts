import { startTransition, useEffect, useRef, useState } from 'react'
import { afterPaint } from './afterPaint'

/** Work that takes longer than this is not done before a fast typist's next key. */
const BETWEEN_KEYS_MS = 100
const PAUSE_MS = 200

/**
 * The value, one picture late, for what takes long to work out: the letter typed is on the screen before that begins.
 * `useDeferredValue` begins at once, and on a slow machine the letter then waits for thousands of rows. Where following
 * has proved too slow to fit between two keys, it waits for a pause.
 * The value must stay the same object until it changes.
 */
export function useAfterPaint<T>(value: T): T {
  const [following, setFollowing] = useState(() => ({ value, since: performance.now() }))
  const usualMs = useRef(0)

  useEffect(
    () =>
      afterPaint(() => {
        // One quick list, such as an empty one, doesn't make the machine a fast one.
        usualMs.current = Math.max(performance.now() - following.since, usualMs.current * 0.75)
      }),
    [following],
  )
  useEffect(() => {
    const follow = () => {
      const next = { value, since: performance.now() }
      startTransition(() => setFollowing((before) => (before.value === value ? before : next)))
    }
    return afterPaint(follow, usualMs.current > BETWEEN_KEYS_MS ? PAUSE_MS : 0)
  }, [value])

  return following.value
}

import { startTransition, useEffect, useState } from 'react'

/**
 * The value, one picture late, for what takes long to work out: the letter typed is on the screen before that begins.
 * `useDeferredValue` begins at once, and on a slow machine the letter then waits for thousands of rows.
 * The value must stay the same object until it changes.
 */
export function useFollowing<T>(value: T): T {
  const [following, setFollowing] = useState({ value })
  useEffect(() => {
    let timer: number | undefined
    const frame = requestAnimationFrame(() => {
      timer = window.setTimeout(() => {
        startTransition(() => setFollowing((before) => (before.value === value ? before : { value })))
      })
    })
    return () => {
      cancelAnimationFrame(frame)
      clearTimeout(timer)
    }
  }, [value])
  return following.value
}

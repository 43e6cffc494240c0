import { useLayoutEffect, useRef } from 'react'

/** The value of the last render, for callbacks that stay the same. Read it in event handlers, never while rendering. */
export function useLatest<T>(value: T): { readonly current: T } {
  const latest = useRef(value)
  useLayoutEffect(() => {
    latest.current = value
  })
  return latest
}

import { type RefCallback, useCallback } from 'react'

/** A ref that calls back with its element at once and after every resize. Give it a function that stays the same. */
export function useResizeRef(onResize: (element: HTMLElement) => void): RefCallback<HTMLElement> {
  return useCallback(
    (element: HTMLElement | null) => {
      if (!element) return
      onResize(element)
      if (typeof ResizeObserver === 'undefined') return
      const observer = new ResizeObserver(() => onResize(element))
      observer.observe(element)
      return () => observer.disconnect()
    },
    [onResize],
  )
}

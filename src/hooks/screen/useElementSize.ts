import { type RefCallback, useCallback, useState } from 'react'
import { useResizeRef } from './useResizeRef'

interface ElementSize {
  width: number
  height: number
}

/** A ref, and the size in whole pixels of the element that gets it; 0 until there is one. Follows every resize. */
export function useElementSize(): [ref: RefCallback<HTMLElement>, size: ElementSize] {
  const [size, setSize] = useState<ElementSize>({ width: 0, height: 0 })
  const measure = useCallback(({ clientWidth: width, clientHeight: height }: HTMLElement) => {
    setSize((before) => (before.width === width && before.height === height ? before : { width, height }))
  }, [])
  return [useResizeRef(measure), size]
}

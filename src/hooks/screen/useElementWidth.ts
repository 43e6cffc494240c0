import { type RefCallback, useCallback, useState } from 'react'
import { useResizeRef } from './useResizeRef'

/** A ref, and the width in pixels of the element that gets it; 0 until there is one. Follows every resize. */
export function useElementWidth(): [ref: RefCallback<HTMLElement>, width: number] {
  const [width, setWidth] = useState(0)
  const measure = useCallback((element: HTMLElement) => setWidth(element.clientWidth), [])
  return [useResizeRef(measure), width]
}

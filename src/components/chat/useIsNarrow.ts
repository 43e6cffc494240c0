import { type RefObject, useEffect, useState } from 'react'
import { useIsWideScreen, useMediaQuery } from '@/hooks/layout'

const NARROW_PX = 768

/** Whether the thread itself is narrow, on a screen that is not wide either or whose buttons are sized for a finger. */
export function useIsNarrow(element: RefObject<Element | null>): boolean {
  const isWide = useIsWideScreen()
  const isTouch = useMediaQuery('(pointer: coarse)')
  const [isNarrow, setIsNarrow] = useState(false)
  useEffect(() => {
    const observer = new ResizeObserver(([entry]) => entry && setIsNarrow(entry.contentRect.width < NARROW_PX))
    observer.observe(element.current!)
    return () => observer.disconnect()
  }, [element])
  return (!isWide || isTouch) && isNarrow
}

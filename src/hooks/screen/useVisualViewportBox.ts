/*
 * Keeps the visible part of the window as state while active, measured once at the start and again
 * on viewport and window events. Without a visual viewport, the window's inner height counts from
 * top 0.
 */
import { useEffect, useState } from 'react'

export interface ViewportBox {
  top: number
  height: number
}

/** What the on-screen keyboard leaves visible, while `active`; null before the first measurement. */
export function useVisualViewportBox(active: boolean): ViewportBox | null {
  const [box, setBox] = useState<ViewportBox | null>(null)

  useEffect(() => {
    if (!active) return
    const viewport = window.visualViewport
    const measure = () =>
      setBox(viewport ? { top: viewport.offsetTop, height: viewport.height } : { top: 0, height: window.innerHeight })
    measure()
    viewport?.addEventListener('resize', measure)
    // Panning can move offsetTop without any resize.
    viewport?.addEventListener('scroll', measure)
    window.addEventListener('resize', measure)
    return () => {
      viewport?.removeEventListener('resize', measure)
      viewport?.removeEventListener('scroll', measure)
      window.removeEventListener('resize', measure)
      // Otherwise the next activation would begin with an old box.
      setBox(null)
    }
  }, [active])

  return box
}

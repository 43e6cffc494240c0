import { useEffect, useState } from 'react'

/** A number that runs up from 0 to its target while `active`, quickly at first. Not rounded. */
export function useCountUp(target: number, active: boolean, duration = 600): number {
  const [value, setValue] = useState(0)

  useEffect(() => {
    setValue(0)
    if (!active) return
    const wantsNoMotion = window.matchMedia?.('(prefers-reduced-motion: reduce)').matches
    const startedAt = performance.now()
    let frame = 0
    const step = () => {
      const progress = wantsNoMotion ? 1 : Math.min((performance.now() - startedAt) / duration, 1)
      setValue((1 - (1 - progress) ** 3) * target)
      if (progress < 1) frame = requestAnimationFrame(step)
    }
    frame = requestAnimationFrame(step)
    return () => cancelAnimationFrame(frame)
  }, [target, active, duration])

  return active ? value : 0
}

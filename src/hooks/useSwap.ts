import { useEffect, useEffectEvent, useState } from 'react'

/**
 * Shows one thing at a time: the old one leaves before the new one comes. `key` tells things apart, and null stands for
 * nothing; while the key stays the same, what is shown follows at once.
 */
export function useSwap<T extends { key: string | null }>(current: T, exitMs: number) {
  const [shown, setShown] = useState(current)
  const isOther = shown.key !== current.key
  const isLeaving = isOther && shown.key !== null
  const followsAtOnce = !isLeaving && differs(shown, current)
  if (followsAtOnce) setShown(current)

  const bringNext = useEffectEvent(() => setShown(current))
  useEffect(() => {
    if (!isLeaving) return
    const timer = setTimeout(() => bringNext(), prefersNoMotion() ? 0 : exitMs)
    return () => clearTimeout(timer)
  }, [isLeaving, exitMs])

  return { shown: followsAtOnce ? current : shown, isLeaving }
}

const differs = <T extends object>(a: T, b: T) => (Object.keys(b) as (keyof T)[]).some((name) => a[name] !== b[name])

const prefersNoMotion = () => Boolean(window.matchMedia?.('(prefers-reduced-motion: reduce)').matches)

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
  // By its key: the next thing may have to leave in the very render that brings it, and needs a timer of its own.
  const leavingKey = isLeaving ? shown.key : null
  useEffect(() => {
    if (leavingKey === null) return
    const timer = setTimeout(() => bringNext(), prefersNoMotion() ? 0 : exitMs)
    return () => clearTimeout(timer)
  }, [leavingKey, exitMs])

  return { shown: followsAtOnce ? current : shown, isLeaving }
}

const differs = <T extends object>(a: T, b: T) => (Object.keys(b) as (keyof T)[]).some((name) => a[name] !== b[name])

const prefersNoMotion = () => Boolean(window.matchMedia?.('(prefers-reduced-motion: reduce)').matches)

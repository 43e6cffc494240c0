import { useEffect, useState } from 'react'

interface Query {
  isPending: boolean
  fetchStatus: string
  errorUpdateCount: number
}

/** On a slow connection a page that still moves is better than one that stays empty. */
const MOST_MS = 2000

/**
 * Whether to hold back what stands below something whose height follows from these queries: late, they would push it
 * down. Not for a query that has failed for good, nor for long; and once this was false it stays so.
 */
export function useHoldBack(...queries: Query[]): boolean {
  const [isLate, setLate] = useState(false)
  const isWaiting = queries.some(
    ({ isPending, fetchStatus, errorUpdateCount }) => isPending && fetchStatus !== 'idle' && errorUpdateCount === 0,
  )
  useEffect(() => {
    if (!isWaiting) return
    const timer = setTimeout(() => setLate(true), MOST_MS)
    return () => clearTimeout(timer)
  }, [isWaiting])
  return isWaiting && !isLate
}

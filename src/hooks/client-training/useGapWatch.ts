import { useCallback, useEffect, useRef } from 'react'
import { useLatest } from '@/hooks/useLatest'
import { calendarGapsQuery, clientSessionsChanged } from '@/lib/client-training/cache'
import { calendarGapKeys } from '@/lib/client-training/calendarGaps'
import { queryClient } from '@/lib/core/cache'

/** Long enough for a few clicks on the length of a phase to be one edit. */
const PAUSE_MS = 800

interface GapWatch {
  planId: string
  clientId: string
  /** Only a program with a start that runs on the calendar can lack something there. */
  isWatched: boolean
  onNewGap: () => void
}

/**
 * Call what it returns after an edit that can leave the calendar behind the program, before anything is read again.
 * Gaps that the coach knew before the edit are not told again.
 */
export function useGapWatch(watch: GapWatch): () => void {
  const latest = useLatest(watch)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const known = useRef<Set<string> | null>(null)
  useEffect(() => () => clearTimeout(timer.current), [])

  return useCallback(() => {
    const { planId, clientId, isWatched } = latest.current
    if (!isWatched) return
    const query = calendarGapsQuery(planId)
    known.current ??= calendarGapKeys(queryClient.getQueryData(query.queryKey))
    clearTimeout(timer.current)
    timer.current = setTimeout(async () => {
      const before = known.current
      known.current = null
      void clientSessionsChanged(clientId)
      try {
        const gaps = await queryClient.fetchQuery({ ...query, staleTime: 0 })
        const isNew = [...calendarGapKeys(gaps)].some((key) => !before?.has(key))
        if (isNew && latest.current.planId === planId) latest.current.onNewGap()
      } catch {
        // The note above the program tells of gaps once they can be read.
      }
    }, PAUSE_MS)
  }, [latest])
}

import { useQuery } from '@tanstack/react-query'
import { latestEntriesQuery } from '@/lib/metrics/cache'

interface Options {
  /** The day to look back from; the client's today when left out. */
  date?: string
  windowDays?: number
}

/** By metric, a client's newest value. */
export const useLatestMetricEntries = (
  clientId: string | null | undefined,
  metricKeys: string[],
  { date, windowDays }: Options = {},
) => useQuery(latestEntriesQuery(clientId ?? '', metricKeys, { date, window_days: windowDays }))

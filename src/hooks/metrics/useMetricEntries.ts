import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { deleteClientMetricEntry, fetchClientMetricEntries, upsertClientMetricEntries } from '@/lib/metrics/api'
import { clientTodayFromCache, invalidateMetricQueries, metricEntryKeys } from '@/lib/metrics/cache'
import type { MetricEntry, MetricEntryToSave } from '@/lib/metrics/entries'

type Id = string | null | undefined

/** The values of several metrics at once. */
export function useClientMetricEntriesBulk(clientId: Id, metricKeys: string[]) {
  return useQuery({
    queryKey: metricEntryKeys.ofMetrics(clientId, metricKeys),
    // Asked for one by one: all the values of a client are megabytes after some years.
    queryFn: async () => {
      const ofKey = (metric_key: string) => fetchClientMetricEntries(clientId as string, { metric_key })
      return (await Promise.all(metricKeys.map(ofKey))).flat()
    },
    enabled: Boolean(clientId) && metricKeys.length > 0,
    initialData: metricKeys.length > 0 ? undefined : [],
  })
}

/** The values of one metric from one day to another, both included. */
export const useClientMetricEntriesRange = (clientId: Id, from: string, to: string, metricKey: string) =>
  useQuery({
    queryKey: metricEntryKeys.inRange(clientId, from, to, metricKey),
    queryFn: () => fetchClientMetricEntries(clientId as string, { from, to, metric_key: metricKey }),
    enabled: Boolean(clientId),
  })

interface Saving {
  entries: MetricEntryToSave[]
  clientId: string
  /** What stood there, as far as the person knows. */
  seen?: MetricEntry[]
}

/** Records values; one without a day counts for the client's today. */
export function useSaveMetricEntries() {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: ({ entries, clientId, seen }: Saving) => {
      const today = clientTodayFromCache(cache, clientId)
      const dated = entries.map((entry) => ({ ...entry, recorded_date: entry.recorded_date || today }))
      return upsertClientMetricEntries(clientId, dated, seen)
    },
    meta: { failed: 'Could not save the entry' },
    onSuccess: (_count, { clientId }) => invalidateMetricQueries(cache, clientId),
  })
}

export function useDeleteMetricEntry() {
  const cache = useQueryClient()
  return useMutation({
    mutationFn: ({ id, clientId }: { id: string; clientId: string }) => deleteClientMetricEntry(clientId, id),
    meta: { failed: 'Could not delete the entry' },
    onSuccess: (_nothing, { clientId }) => invalidateMetricQueries(cache, clientId),
  })
}

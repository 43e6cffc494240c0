import { type QueryClient, queryOptions } from '@tanstack/react-query'
import { clientLocalDate } from '@/lib/base/clientDates'
import type { DayRange, IsoDay } from '@/lib/base/dates'
import { clientKeys } from '@/lib/client/cache'
import { clientFiguresChanged } from '@/lib/client/figures/cache'
import type { Client } from '@/lib/client/records'
import { queryClient } from '@/lib/core/cache'
import {
  fetchClientMetricEntries,
  fetchEffectiveMetrics,
  fetchLatestMetricEntries,
  type LatestEntryOptions,
} from './api'

type Id = string | null | undefined

export const metricEntryKeys = {
  /** All of a client's values, or those of one metric. */
  ofClient: (clientId: Id, metricKey?: string) => ['client-metric-entries', clientId, metricKey] as const,
  ofMetrics: (clientId: Id, metricKeys: string[]) => ['client-metric-entries-bulk', clientId, metricKeys] as const,
  between: (clientId: Id, from: string, to: string) => ['client-metric-entries', clientId, { from, to }] as const,
  oldest: (clientId: Id) => ['client-metric-entries', clientId, 'oldest'] as const,
  inRange: (clientId: Id, from: string, to: string, metricKey: string) =>
    ['client-metric-entries-range', clientId, from, to, metricKey] as const,
}

export const latestEntriesQuery = (clientId: string, metricKeys: string[], options: LatestEntryOptions = {}) => {
  const keys = metricKeys.toSorted()
  return queryOptions({
    queryKey: ['client-metric-entries-latest', clientId, keys.join(','), options.date, options.window_days] as const,
    queryFn: () => fetchLatestMetricEntries(clientId, keys, options),
    enabled: Boolean(clientId) && keys.length > 0,
  })
}

/** All values of some days. */
export const metricEntriesQuery = (clientId: string, { from, to }: DayRange) =>
  queryOptions({
    queryKey: metricEntryKeys.between(clientId, from, to),
    queryFn: ({ signal }) => fetchClientMetricEntries(clientId, { from, to }, signal),
    enabled: Boolean(clientId),
  })

/** Where each metric begins. A server that doesn't know how to say so sends all values, which say it too. */
export const oldestMetricEntriesQuery = (clientId: string) =>
  queryOptions({
    queryKey: metricEntryKeys.oldest(clientId),
    queryFn: ({ signal }) => fetchClientMetricEntries(clientId, { oldest: '1' }, signal),
    enabled: Boolean(clientId),
  })

/** The values of one metric through all time. */
export const metricHistoryQuery = (clientId: string, metricKey: string) =>
  queryOptions({
    queryKey: metricEntryKeys.ofClient(clientId, metricKey),
    queryFn: ({ signal }) => fetchClientMetricEntries(clientId, { metric_key: metricKey }, signal),
    enabled: Boolean(clientId),
  })

/** All that was recorded of one metric on one day. */
export const metricDayQuery = (clientId: string, metricKey: string, day: IsoDay) =>
  queryOptions({
    queryKey: ['metric-entry-day', clientId, metricKey, day] as const,
    queryFn: ({ signal }) => fetchClientMetricEntries(clientId, { metric_key: metricKey, from: day, to: day }, signal),
    enabled: Boolean(clientId && metricKey && day),
  })

export const effectiveMetricsQuery = (clientId: string, range: DayRange, metricKeys: string[]) =>
  queryOptions({
    queryKey: ['client-effective-metrics', clientId, range.from, range.to, metricKeys.join(',')] as const,
    queryFn: ({ signal }) => fetchEffectiveMetrics(clientId, range, metricKeys, signal),
    enabled: Boolean(clientId),
  })

/** The values in force, or the weeks they are summed up by, are others. */
export const effectiveMetricsChanged = (clientId: string) =>
  queryClient.invalidateQueries({ queryKey: ['client-effective-metrics', clientId] })

/** The values of a client changed. */
export const invalidateMetricQueries = (cache: QueryClient, clientId: string) => clientFiguresChanged(clientId, cache)

/** The calendar day where the client lives, by the client record at hand. */
export const clientTodayFromCache = (cache: QueryClient, clientId: string) =>
  clientLocalDate(cache.getQueryData<Client>(clientKeys.detail(clientId))?.timezone)

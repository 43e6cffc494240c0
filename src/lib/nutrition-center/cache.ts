import { queryOptions } from '@tanstack/react-query'
import type { DayRange, IsoDay } from '@/lib/base/dates'
import { fetchFoodLibrary } from '@/lib/foods/api'
import { fetchClientMetricEntries, fetchEffectiveMetrics } from '@/lib/metrics/api'
import type { MetricEntry } from '@/lib/metrics/entries'
import { fetchClientFoodLogs, fetchFoodDayEntries } from './api'
import { NUTRITION_METRIC_KEYS } from './days'
import { diaryWindows } from './diary'

/*
 * Every key names the client, so that a value that the coach enters elsewhere is read again here
 * (`invalidateMetricQueries`).
 */

const FRESH_MS = 60_000

/** The daily sums of a client. Who asks always means the last year. */
export const nutritionDaysQuery = (clientId: string, range: DayRange) =>
  queryOptions({
    queryKey: ['nutrition-center-entries', clientId] as const,
    queryFn: async ({ signal }) =>
      (await fetchEffectiveMetrics(clientId, range, [...NUTRITION_METRIC_KEYS], signal)).days,
    enabled: Boolean(clientId),
  })

/** What a client answered about hunger and satiety, by metric. */
export const nutritionFeelingsQuery = (clientId: string, metricKeys: string[], from: IsoDay) =>
  queryOptions({
    queryKey: ['nutrition-feelings', clientId, metricKeys.toSorted().join(',')] as const,
    queryFn: async ({ signal }) => {
      const entriesOf = async (metric_key: string): Promise<[string, MetricEntry[]]> => [
        metric_key,
        await fetchClientMetricEntries(clientId, { metric_key, from }, signal),
      ]
      return new Map(await Promise.all(metricKeys.map(entriesOf)))
    },
    enabled: Boolean(clientId) && metricKeys.length > 0,
    staleTime: FRESH_MS,
  })

export const nutritionWeightsQuery = (clientId: string, { from, to }: DayRange) =>
  queryOptions({
    queryKey: ['nutrition-insights-weight', clientId, from, to] as const,
    queryFn: async ({ signal }) => (await fetchEffectiveMetrics(clientId, { from, to }, ['sys-weight'], signal)).days,
    enabled: Boolean(clientId),
    staleTime: FRESH_MS,
  })

/** All that a client logged from one day to another. */
export const foodDiaryQuery = (clientId: string, from: IsoDay, to: IsoDay) =>
  queryOptions({
    queryKey: ['food-diary', clientId, from, to] as const,
    queryFn: async ({ signal }) => {
      const windows = diaryWindows(from, to)
      return (
        await Promise.all(windows.map((part) => fetchClientFoodLogs(clientId, part.from, part.to, signal)))
      ).flat()
    },
    enabled: Boolean(clientId && from && to && from <= to),
    staleTime: FRESH_MS,
  })

/** The library's records of what was eaten on a day, for its vitamins and minerals. */
export const dayProfileFoodsQuery = (orgId: string, day: IsoDay, foodIds: string[]) =>
  queryOptions({
    queryKey: ['nc-day-profile-foods', orgId, day, foodIds.join(',')] as const,
    queryFn: ({ signal }) => fetchFoodLibrary(orgId, { ids: foodIds }, signal),
    enabled: Boolean(orgId) && foodIds.length > 0,
    staleTime: 5 * FRESH_MS,
  })

export const foodDayEntriesQuery = (clientId: string, day: IsoDay) =>
  queryOptions({
    queryKey: ['food-day-entries', clientId, day] as const,
    queryFn: () => fetchFoodDayEntries(clientId, day),
    enabled: Boolean(clientId && day),
  })

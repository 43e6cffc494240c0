import type { DayRange } from '@/lib/base/dates'
import { withoutEmpty } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPost, path } from '@/lib/core/request'
import { mergeWeeks, rangeChunks } from '@/lib/training-log/targets'
import type { EffectiveMetrics } from './effectiveMetrics'
import { type MetricEntry, type MetricEntryToSave, normalizeMetricEntry } from './entries'

export interface MetricEntryFilters {
  metric_key?: string
  from?: string
  to?: string
  /** Only the oldest value of each metric. A server may not know this, and returns them all. */
  oldest?: '1'
}

/** A client's recorded values, newest first. */
export async function fetchClientMetricEntries(
  clientId: string,
  filters: MetricEntryFilters = {},
  signal?: AbortSignal,
): Promise<MetricEntry[]> {
  const query = withoutEmpty(filters)
  const { data } = await apiGet<MetricEntry[]>(path`/clients/${clientId}/metric-entries`, query, { signal })
  return (data ?? []).map(normalizeMetricEntry)
}

export async function deleteClientMetricEntry(clientId: string, entryId: string): Promise<void> {
  await apiDelete(path`/clients/${clientId}/metric-entries/${entryId}`)
}

/**
 * Records values and returns how many; a value of the same metric, day and source is replaced. Where `seen` says what the
 * person saw there, none of somebody else's goes unseen.
 */
export async function upsertClientMetricEntries(
  clientId: string,
  entries: MetricEntryToSave[],
  seen?: MetricEntry[],
): Promise<number> {
  if (!entries.length) return 0
  const reply = await apiPost<unknown, { count?: number }>(path`/clients/${clientId}/metric-entries/upsert`, {
    entries,
    ...(seen && { replaces: seen.map((entry) => entry.updated_at ?? null) }),
  })
  return reply.count ?? 0
}

export interface LatestEntryOptions {
  /** The day to look back from; the client's today when left out. */
  date?: string
  window_days?: number
}

/** By metric, the newest value on or before a day. */
export async function fetchLatestMetricEntries(
  clientId: string,
  metricKeys: string[],
  options: LatestEntryOptions = {},
): Promise<Record<string, MetricEntry>> {
  if (!metricKeys.length) return {}
  const { data } = await apiGet<Record<string, MetricEntry>>(path`/clients/${clientId}/metric-entries/latest`, {
    keys: metricKeys.join(','),
    ...withoutEmpty(options),
  })
  return Object.fromEntries(Object.entries(data ?? {}).map(([key, entry]) => [key, normalizeMetricEntry(entry)]))
}

/** The value in force of each metric, day by day and week by week, in a range of any length. */
export async function fetchEffectiveMetrics(
  clientId: string,
  range: DayRange,
  metricKeys: string[] = [],
  signal?: AbortSignal,
): Promise<EffectiveMetrics> {
  const keys = metricKeys.length ? { keys: metricKeys.join(',') } : {}
  const replies = await Promise.all(
    rangeChunks(range).map(async (chunk) => {
      const query = { ...chunk, ...keys }
      return (await apiGet<EffectiveMetrics>(path`/clients/${clientId}/effective-metrics`, query, { signal })).data
    }),
  )
  return { days: replies.flatMap((reply) => reply.days), weeks: mergeWeeks(replies.map((reply) => reply.weeks)) }
}

/*
 * Reads an organisation's metric definitions and offers the writes for them. Reading has a side
 * effect: when the loaded list needs the built-in metrics, an effect seeds them and then reports
 * the list as changed, so that it is read again. The writes end by telling the cache which
 * organisation is affected.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import type { ChangeSince } from '@/lib/base/objects'
import { createOrgMetric, deleteOrgMetric, seedSystemMetrics, updateOrgMetric } from '@/lib/daily-data/api'
import { coachLibraryItemChanged, orgMetricsChanged, orgMetricsQuery } from '@/lib/daily-data/cache'
import { type NewOrgMetric, needsSystemMetrics, type OrgMetric, recordableMetrics } from '@/lib/daily-data/orgMetrics'

/** The organisation's metric definitions. Built-in ones that are missing or outdated are brought in behind it. */
export function useOrgMetrics(orgId: string | null | undefined) {
  // `select` filters what the hook returns, so the effect below also judges the filtered list and
  // not the raw response.
  const query = useQuery({ ...orgMetricsQuery(orgId), select: recordableMetrics })
  const seeded = useRef(new Set<string>())
  const metrics = query.data

  useEffect(() => {
    // Undefined metrics mean still loading, and nothing is seeded on that ground. An empty list
    // has loaded and does get a seed.
    if (!orgId || !metrics || seeded.current.has(orgId) || !needsSystemMetrics(metrics)) return
    // Once a view at most, or a server that can't mend its list would be asked without end.
    seeded.current.add(orgId)
    // A failed seed is silent: the list that was read stays in use, and no new read is asked for.
    seedSystemMetrics(orgId).then(
      () => orgMetricsChanged(orgId),
      () => {},
    )
  }, [orgId, metrics])

  return query
}

export const useCreateOrgMetric = () =>
  useMutation({
    // `is_system` comes after the spread, so a metric created here is never marked as built in.
    mutationFn: (metric: NewOrgMetric) => createOrgMetric({ ...metric, is_system: false }),
    meta: { failed: 'Failed to create metric' },
    onSuccess: (_created, { org_id }) => orgMetricsChanged(org_id),
  })

interface OrgMetricRef {
  id: string
  orgId: string
}

export const useUpdateOrgMetric = (failed = 'Failed to update metric') =>
  useMutation({
    mutationFn: async ({ id, orgId, updates }: OrgMetricRef & { updates: ChangeSince<OrgMetric> }) => {
      await updateOrgMetric(id, updates)
      return { id, orgId }
    },
    meta: { failed },
    // It may be in the library too.
    onSuccess: ({ orgId }) => coachLibraryItemChanged(orgId),
  })

export const useDeleteOrgMetric = () =>
  useMutation({
    mutationFn: async ({ id, orgId }: OrgMetricRef) => {
      await deleteOrgMetric(id)
      return { id, orgId }
    },
    meta: { failed: 'Failed to delete metric' },
    // The returned promise keeps the mutation pending until the cache call is done; the toast
    // doesn't wait for it.
    onSuccess: ({ id, orgId }) => {
      toastDeleted('Metric deleted', id)
      return orgMetricsChanged(orgId)
    },
  })

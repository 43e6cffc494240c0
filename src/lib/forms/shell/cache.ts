import { queryOptions } from '@tanstack/react-query'
import { fetchCheckInQueue } from './api'

/** Check-ins that wait for the coach. The navigation counts them on every page, also on one that is open all day. */
export const checkInInboxQuery = (orgId: string) =>
  queryOptions({
    queryKey: ['check-in-inbox', orgId] as const,
    queryFn: ({ signal }) => fetchCheckInQueue(orgId, false, signal),
    enabled: Boolean(orgId),
    refetchInterval: 60_000,
  })

export const checkInReviewedQuery = (orgId: string) =>
  queryOptions({
    queryKey: ['check-in-reviewed', orgId] as const,
    queryFn: ({ signal }) => fetchCheckInQueue(orgId, true, signal),
    enabled: Boolean(orgId),
  })

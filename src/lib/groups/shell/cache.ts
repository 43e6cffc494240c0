import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchUnreadGroupIds } from './api'

const UNREAD_KEY = 'groups-unread'

/** Drives the dot at "Groups" in the navigation. */
export const unreadGroupsQuery = (orgId: string, userId: string) =>
  queryOptions({
    queryKey: [UNREAD_KEY, orgId, userId] as const,
    queryFn: () => fetchUnreadGroupIds(orgId),
    enabled: Boolean(orgId && userId),
    refetchInterval: 30_000,
  })

/** The coach looked into a group. */
export const groupsSeen = () => queryClient.invalidateQueries({ queryKey: [UNREAD_KEY] })

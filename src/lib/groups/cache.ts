import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchGroups, fetchUnreadGroupIds } from './api'

const groupKeys = {
  list: (orgId: string) => ['groups', orgId] as const,
  unread: (orgId: string, userId: string) => ['groups-unread', orgId, userId] as const,
}

export const groupsQuery = (orgId: string) =>
  queryOptions({ queryKey: groupKeys.list(orgId), queryFn: () => fetchGroups(orgId), enabled: Boolean(orgId) })

/** Drives the dot at "Groups" in the navigation. */
export const unreadGroupsQuery = (orgId: string, userId: string) =>
  queryOptions({
    queryKey: groupKeys.unread(orgId, userId),
    queryFn: () => fetchUnreadGroupIds(orgId),
    enabled: Boolean(orgId && userId),
    refetchInterval: 30_000,
  })

/** Groups were made, changed or deleted, or their number of members changed. */
export const groupsChanged = (orgId: string) => queryClient.invalidateQueries({ queryKey: groupKeys.list(orgId) })

/** The coach looked into a group. */
export const groupsSeen = () => queryClient.invalidateQueries({ queryKey: ['groups-unread'] })

import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchGroups } from './api'

const groupKeys = {
  list: (orgId: string) => ['groups', orgId] as const,
}

export const groupsQuery = (orgId: string) =>
  queryOptions({ queryKey: groupKeys.list(orgId), queryFn: () => fetchGroups(orgId), enabled: Boolean(orgId) })

/** Groups were made, changed or deleted, or their number of members changed. */
export const groupsChanged = (orgId: string) => queryClient.invalidateQueries({ queryKey: groupKeys.list(orgId) })

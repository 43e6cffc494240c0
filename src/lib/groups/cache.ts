import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchClientGroupMemberships, fetchGroups } from './api'

const groupKeys = {
  list: (orgId: string) => ['groups', orgId] as const,
  ofClient: (clientId: string, orgId: string) => ['client-groups', clientId, orgId] as const,
}

export const groupsQuery = (orgId: string) =>
  queryOptions({ queryKey: groupKeys.list(orgId), queryFn: () => fetchGroups(orgId), enabled: Boolean(orgId) })

/** Groups were made, changed or deleted, or their number of members changed. */
export const groupsChanged = (orgId: string) => queryClient.invalidateQueries({ queryKey: groupKeys.list(orgId) })

/** The groups that one client is in. */
export const clientGroupsQuery = (clientId: string, orgId: string) =>
  queryOptions({
    queryKey: groupKeys.ofClient(clientId, orgId),
    queryFn: async () => (await fetchClientGroupMemberships(clientId)).filter((membership) => membership.group),
    enabled: Boolean(clientId && orgId),
  })

/** A client joined a group or left it. */
export const clientGroupsChanged = (clientId: string, orgId: string) =>
  Promise.all([queryClient.invalidateQueries({ queryKey: groupKeys.ofClient(clientId, orgId) }), groupsChanged(orgId)])

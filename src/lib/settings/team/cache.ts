/*
 * Describes how a team's members, rights, client assignments and invitations are fetched and
 * cached. Each key carries the arguments of its fetch, so another organisation, member or invite
 * has its own entry. teamChanged() matches by the start of the key: it marks the member lists of
 * all organisations stale, but not rights or assignments.
 */
import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchClientAssignments, fetchInvitation, fetchTeamMembers, fetchTeamPermissions } from './api'

export const teamMembersQuery = (orgId: string) =>
  queryOptions({ queryKey: ['team-members', orgId] as const, queryFn: () => fetchTeamMembers(orgId) })

/** Somebody joined, left or may do other things than before. */
export const teamChanged = () => queryClient.invalidateQueries({ queryKey: ['team-members'] })

export const teamPermissionsQuery = (orgId: string, userId: string) =>
  queryOptions({
    queryKey: ['team-perms', orgId, userId] as const,
    queryFn: () => fetchTeamPermissions(orgId, userId),
  })

export const teamAssignmentsQuery = (orgId: string, userId: string) =>
  queryOptions({
    queryKey: ['team-assignments', orgId, userId] as const,
    queryFn: () => fetchClientAssignments(orgId, userId),
  })

export const invitationQuery = (invite: string) =>
  queryOptions({ queryKey: ['team-invitation', invite] as const, queryFn: () => fetchInvitation(invite) })

import { apiDelete, apiGet, apiPatch, apiPost, apiPut, path } from '@/lib/core/request'
import type { OrgRole } from '@/lib/core/roles'
import type { TeamMember, TeamPermissions } from './permissions'

export type InvitedRole = 'coach' | 'assistant'

export interface TeamInvitation {
  /** Where the invited person signs up. Works once. */
  url: string
  /** "sent", or why no e-mail went out. */
  email_status: string
}

export const inviteTeamMember = async (orgId: string, email: string, role: InvitedRole) =>
  (await apiPost<TeamInvitation>('/team/memberships', { org_id: orgId, email, role })).data

/** The team that a link invites to. */
export const fetchInvitation = async (invite: string) =>
  (await apiGet<{ org_id: string; name: string }>('/team/invitations', { invite })).data

/** Makes the signed-in person a member of that team. */
export async function acceptInvitation(invite: string): Promise<void> {
  await apiPost('/team/invitations/accept', { invite })
}

export const fetchTeamMembers = async (orgId: string) =>
  (await apiGet<TeamMember[]>('/team/memberships', { org_id: orgId })).data

export const updateTeamMembership = async (membershipId: string, changes: { role: OrgRole }) =>
  (await apiPatch<TeamMember>(path`/team/memberships/${membershipId}`, changes)).data

export async function deleteTeamMembership(membershipId: string): Promise<void> {
  await apiDelete(path`/team/memberships/${membershipId}`)
}

export const fetchTeamPermissions = async (orgId: string, userId: string) =>
  (await apiGet<TeamPermissions>('/team/permissions', { org_id: orgId, user_id: userId })).data

/** Rights that are left out stay as they are. */
export const saveTeamPermissions = async (record: Partial<TeamPermissions> & { org_id: string; user_id: string }) =>
  (await apiPut<TeamPermissions>('/team/permissions', record)).data

/** The ids of the clients that a restricted member may see. */
export const fetchClientAssignments = async (orgId: string, userId: string) =>
  (await apiGet<{ client_id: string }[]>('/team/client-assignments', { org_id: orgId, team_user_id: userId })).data.map(
    ({ client_id }) => client_id,
  )

/** The names of the group chats that a member can't open, because only some of the clients in it are theirs. */
export const fetchClosedChats = async (orgId: string, userId: string) =>
  (await apiGet<{ name: string }[]>('/team/closed-chats', { org_id: orgId, team_user_id: userId })).data.map(
    ({ name }) => name,
  )

/** With the list that was `seen` before, only what differs from it changes: a colleague may have added clients since. */
export async function saveClientAssignments(
  orgId: string,
  userId: string,
  clientIds: string[],
  seen?: string[],
): Promise<void> {
  const who = { org_id: orgId, team_user_id: userId }
  await apiPut('/team/client-assignments', { ...who, client_ids: clientIds, seen_client_ids: seen })
}

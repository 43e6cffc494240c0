import { apiPost } from '@/lib/core/request'

export type InvitedRole = 'coach' | 'assistant'

export interface TeamInvitation {
  /** Where the invited person signs up. Works once. */
  url: string
  /** "sent", or why no e-mail went out. */
  email_status: string
}

export const inviteTeamMember = async (orgId: string, email: string, role: InvitedRole) =>
  (await apiPost<TeamInvitation>('/team/memberships', { org_id: orgId, email, role })).data

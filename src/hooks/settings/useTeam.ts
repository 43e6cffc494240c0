import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import type { OrgRole } from '@/lib/core/roles'
import {
  deleteTeamMembership,
  saveClientAssignments,
  saveTeamPermissions,
  updateTeamMembership,
} from '@/lib/settings/team/api'
import { teamChanged } from '@/lib/settings/team/cache'
import type { PermissionOverrides, TeamMember } from '@/lib/settings/team/permissions'

export const useRemoveTeamMember = (orgId: string) =>
  useMutation({
    mutationFn: async ({ id, user_id }: TeamMember) => {
      await deleteTeamMembership(id)
      // The member is out. What they were assigned no longer opens anything.
      await saveClientAssignments(orgId, user_id, []).catch(() => {})
    },
    meta: { failed: 'Failed to remove member' },
    onSuccess: () => {
      toast.success('Team member removed')
      return teamChanged()
    },
  })

export interface TeamMemberAccess {
  role: OrgRole
  overrides: PermissionOverrides
  isRestricted: boolean
  clientIds: string[]
}

export const useSaveTeamMember = (orgId: string, member: TeamMember) =>
  useMutation({
    mutationFn: async ({ role, overrides, isRestricted, clientIds }: TeamMemberAccess) => {
      if (role !== member.role) await updateTeamMembership(member.id, { role })
      await saveTeamPermissions({
        org_id: orgId,
        user_id: member.user_id,
        ...overrides,
        restrict_to_assigned_clients: isRestricted,
      })
      await saveClientAssignments(orgId, member.user_id, isRestricted ? clientIds : [])
    },
    meta: { failed: 'Failed to save permissions' },
    onSuccess: () => void toast.success('Permissions updated'),
    // A role that went through stays, even when what followed it failed.
    onSettled: () => void teamChanged(),
  })

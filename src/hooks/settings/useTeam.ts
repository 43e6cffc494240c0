import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { changedFields } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'
import type { OrgRole } from '@/lib/core/roles'
import {
  deleteTeamMembership,
  fetchClosedChats,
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

const rightsOf = ({ overrides, isRestricted }: TeamMemberAccess) => ({
  ...overrides,
  restrict_to_assigned_clients: isRestricted,
})

/** Saves what differs from what was `seen`: the rest may have changed meanwhile, as when the member adds a client. */
export const useSaveTeamMember = (orgId: string, member: TeamMember) =>
  useMutation({
    mutationFn: async ({ seen, access }: Record<'seen' | 'access', TeamMemberAccess>) => {
      if (access.role !== member.role) await updateTeamMembership(member.id, { role: access.role })
      const rights = changedFields(rightsOf(seen), rightsOf(access))
      // The ticks are the only record of who coaches whom: they stay for the day on which the member is held to them again.
      const clientIds = access.isRestricted ? access.clientIds : seen.clientIds
      const saveRights = async () => {
        if (Object.keys(rights).length > 0)
          await saveTeamPermissions({ org_id: orgId, user_id: member.user_id, ...rights })
      }
      const saveClients = async () => {
        if (!isSameValue(clientIds, seen.clientIds))
          await saveClientAssignments(orgId, member.user_id, clientIds, seen.clientIds)
      }
      // Whoever is held to some clients from now on loses none of those from sight in between.
      const steps = rights.restrict_to_assigned_clients ? [saveClients, saveRights] : [saveRights, saveClients]
      for (const save of steps) await save()
      // Only told: what is saved is saved.
      return fetchClosedChats(orgId, member.user_id).catch(() => [])
    },
    meta: { failed: 'Failed to save permissions' },
    onSuccess: (closed) => {
      const who = member.profile?.name || 'This member'
      const why = `${who} can’t open these group chats, as some people in them aren’t their clients: `
      const told = closed.length > 0 && { description: why + closed.join(', '), duration: 15_000 }
      toast.success('Permissions updated', told || undefined)
    },
    // A role that went through stays, even when what followed it failed.
    onSettled: () => void teamChanged(),
  })

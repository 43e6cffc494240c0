import { useMutation, useQuery } from '@tanstack/react-query'
import { useAuth } from '@/hooks/core/useAuth'
import { useOrgId } from '@/hooks/core/useOrgId'
import type { ChangeSince } from '@/lib/base/objects'
import { createGroup, deleteGroup, updateGroup } from '@/lib/groups/api'
import { groupListChanged, groupsChanged, groupsQuery } from '@/lib/groups/cache'
import type { Group, GroupPointsRule } from '@/lib/groups/records'

export const useGroups = () => useQuery(groupsQuery(useOrgId()))

export interface NewGroup {
  name: string
  description?: string
  type: Group['type']
  cover_image_url: string | null
  challenge_active: boolean
  challenge_rules_json?: GroupPointsRule[]
  linked_program_id: string | null
}

export function useCreateGroup() {
  const orgId = useOrgId()
  const { user } = useAuth()
  return useMutation({
    mutationFn: ({ description, challenge_rules_json = [], ...group }: NewGroup) =>
      createGroup({
        ...group,
        org_id: orgId,
        description: description || null,
        challenge_rules_json,
        created_by: user ? String(user.id) : null,
      }),
    meta: { failed: 'Failed to create the group' },
    onSuccess: () => groupsChanged(orgId),
  })
}

type GroupChanges = ChangeSince<
  Pick<
    Group,
    | 'name'
    | 'description'
    | 'type'
    | 'cover_image_url'
    | 'challenge_active'
    | 'challenge_rules_json'
    | 'challenge_start_date'
    | 'challenge_end_date'
    | 'linked_program_id'
  >
>

export function useUpdateGroup() {
  const orgId = useOrgId()
  return useMutation({
    mutationFn: ({ id, changes }: { id: string; changes: GroupChanges }) => updateGroup(id, changes),
    meta: { failed: 'Could not save the group settings' },
    // Other rules or days give other points.
    onSuccess: (_, { id }) => Promise.all([groupsChanged(orgId), groupListChanged('points-leaderboard', id)]),
  })
}

export function useDeleteGroup() {
  const orgId = useOrgId()
  return useMutation({
    mutationFn: deleteGroup,
    meta: { failed: 'Failed to delete the group' },
    onSuccess: () => groupsChanged(orgId),
  })
}

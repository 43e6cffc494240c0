import { useMutation, useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useAuth } from '@/hooks/core/useAuth'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { addGroupMembers, addGroupPoints, removeGroupMember, updateGroupMember } from '@/lib/groups/api'
import { groupLeaderboardQuery, groupListChanged, groupMembersChanged, groupMembersQuery } from '@/lib/groups/cache'
import { actingMemberOf, withName } from '@/lib/groups/members'
import type { GroupMember } from '@/lib/groups/records'
import { groupsSeen } from '@/lib/groups/shell/cache'

const withNames = (members: GroupMember[]) => members.map(withName)

export const useGroupMembers = (groupId: string) => useQuery({ ...groupMembersQuery(groupId), select: withNames })

/** The membership through which the signed-in coach writes in a group; nothing while it is loading. */
export function useActingMember(groupId: string) {
  const { user } = useAuth()
  const { data: members = [] } = useGroupMembers(groupId)
  return actingMemberOf(members, String(user?.id))
}

/** Tells the server, once, that the coach looked into the group: the dot in the navigation goes. */
export function useMarkGroupSeen(memberId: string | undefined) {
  const { mutate } = useMutation({
    mutationFn: (id: string) => updateGroupMember(id, { last_seen_at: new Date().toISOString() }),
    meta: { unreported: 'the dot in the navigation only stays a little longer' },
    onSuccess: groupsSeen,
  })
  useEffect(() => {
    if (memberId) mutate(memberId)
  }, [memberId, mutate])
}

export function useAddGroupMembers(groupId: string) {
  const orgId = useOrgId()
  return useMutation({
    mutationFn: (clientIds: string[]) =>
      addGroupMembers(
        clientIds.map((client_id) => ({ group_id: groupId, org_id: orgId, client_id, role: 'member' as const })),
      ),
    meta: { failed: 'Failed to add the members' },
    onSuccess: () => groupMembersChanged(groupId, orgId),
  })
}

export function useRemoveGroupMember(groupId: string) {
  const orgId = useOrgId()
  return useMutation({
    mutationFn: removeGroupMember,
    meta: { failed: 'Failed to remove the member' },
    onSuccess: (_nothing, id) => {
      toastDeleted('Removed from group', id)
      return groupMembersChanged(groupId, orgId)
    },
  })
}

export const useGroupLeaderboard = (groupId: string) => useQuery(groupLeaderboardQuery(groupId))

export interface Award {
  memberIds: string[]
  points: number
  reason: string
  /** Nothing for custom points. */
  ruleKey?: string
}

export function useAwardPoints(groupId: string) {
  const orgId = useOrgId()
  const acting = useActingMember(groupId)
  return useMutation({
    mutationFn: ({ memberIds, points, reason, ruleKey }: Award) =>
      addGroupPoints(
        memberIds.map((member_id) => ({
          group_id: groupId,
          org_id: orgId,
          member_id,
          points,
          reason,
          rule_key: ruleKey ?? null,
          awarded_by: acting?.id ?? null,
          is_auto: false,
        })),
      ),
    meta: { failed: 'Failed to award the points' },
    // Who was removed meanwhile is no longer ticked at the next try.
    onError: () => groupMembersChanged(groupId, orgId),
    onSuccess: () => groupListChanged('points-leaderboard', groupId),
  })
}

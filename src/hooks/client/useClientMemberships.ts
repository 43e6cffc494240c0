import { useMutation, useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { addConversationMembers, removeConversationMember } from '@/lib/chat/api'
import { clientGroupChatsChanged, clientGroupChatsQuery, conversationsQuery } from '@/lib/chat/cache'
import { addGroupMembers, removeGroupMember } from '@/lib/groups/api'
import { clientGroupsChanged, clientGroupsQuery, groupsQuery } from '@/lib/groups/cache'

/** A group or a group chat that the client is in. */
export interface Membership {
  /** Of the membership, by which it ends. */
  id: string
  ofId: string
  name?: string | null
}

/** What the client can still be added to. */
export interface MembershipChoice {
  id: string
  name?: string | null
  type?: string
}

const byName = <T extends { name?: string | null }>(items: T[]) =>
  items.toSorted((a, b) => (a.name ?? '').localeCompare(b.name ?? ''))

/** The groups of one client, and those to choose from. */
export function useClientGroups(clientId: string, orgId: string) {
  const memberships = useQuery({
    ...clientGroupsQuery(clientId, orgId),
    select: (found): Membership[] =>
      found.map(({ id, group_id, group }) => ({ id, ofId: group_id, name: group?.name })),
  })
  const all = useQuery({
    ...groupsQuery(orgId),
    select: (groups): MembershipChoice[] => byName(groups).map(({ id, name, type }) => ({ id, name, type })),
  })
  const changed = (said: string) => () => {
    toast.success(said)
    return clientGroupsChanged(clientId, orgId)
  }
  const add = useMutation({
    mutationFn: (group_id: string) =>
      addGroupMembers([{ group_id, client_id: clientId, org_id: orgId, role: 'member' }]),
    meta: { failed: 'Failed to add to the group' },
    onSuccess: changed('Added to group'),
  })
  const remove = useMutation({
    mutationFn: removeGroupMember,
    meta: { failed: 'Failed to remove from the group' },
    onSuccess: changed('Removed from group'),
  })
  return {
    memberships,
    all,
    add: (id: string, onAdded: () => void) => add.mutate(id, { onSuccess: onAdded }),
    isAdding: add.isPending,
    remove: (membershipId: string) => remove.mutate(membershipId),
  }
}

/** The group chats of one client, and those to choose from. */
export function useClientGroupChats(clientId: string, orgId: string) {
  const memberships = useQuery({
    ...clientGroupChatsQuery(clientId, orgId),
    select: (found): Membership[] =>
      found.map(({ id, conversation_id, conversation }) => ({ id, ofId: conversation_id, name: conversation?.name })),
  })
  const all = useQuery({
    ...conversationsQuery(orgId),
    select: (conversations): MembershipChoice[] =>
      byName(conversations.filter(({ type }) => type === 'group')).map(({ id, name }) => ({ id, name })),
  })
  const changed = (said: string) => () => {
    toast.success(said)
    return clientGroupChatsChanged(clientId, orgId)
  }
  const add = useMutation({
    mutationFn: (conversation_id: string) =>
      addConversationMembers([{ conversation_id, client_id: clientId, org_id: orgId }]),
    meta: { failed: 'Failed to add to the group chat' },
    onSuccess: changed('Added to group chat'),
  })
  const remove = useMutation({
    mutationFn: removeConversationMember,
    meta: { failed: 'Failed to remove from the group chat' },
    onSuccess: changed('Removed from group chat'),
  })
  return {
    memberships,
    all,
    add: (id: string, onAdded: () => void) => add.mutate(id, { onSuccess: onAdded }),
    isAdding: add.isPending,
    remove: (membershipId: string) => remove.mutate(membershipId),
  }
}

export type ClientMemberships = ReturnType<typeof useClientGroups>

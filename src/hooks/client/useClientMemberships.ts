/*
 * Shows which groups and group chats a client is in, what they could join, and adds or removes
 * them. Both hooks bring their query results into the same two shapes and hand their own calls to
 * one shared hook, which does the toasts and the refresh. Two kinds of id run through all of it:
 * adding takes that of the group or chat, removing that of the membership.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import { addConversationMembers, removeConversationMember } from '@/lib/chat/api'
import { clientGroupChatsChanged, clientGroupChatsQuery, conversationsQuery } from '@/lib/chat/cache'
import { addGroupMembers, removeGroupMember } from '@/lib/groups/api'
import { clientGroupsChanged, clientGroupsQuery, groupsQuery } from '@/lib/groups/cache'

/** A group or a group chat that the client is in. */
export interface Membership {
  /** Of the membership, by which it ends. */
  id: string
  /**
   * The group or chat itself. Compare this one, not `id`, with the `id` of a choice to see whether
   * the client is already in.
   */
  ofId: string
  name?: string | null
}

/** What the client can still be added to. */
export interface MembershipChoice {
  id: string
  name?: string | null
  /**
   * Filled for groups; group chats leave it out.
   */
  type?: string
}

/**
 * Sorts a copy, since the array belongs to the query cache. Items without a name count as '' and
 * come first.
 */
const byName = <T extends { name?: string | null }>(items: T[]) =>
  items.toSorted((a, b) => (a.name ?? '').localeCompare(b.name ?? ''))

interface MembershipCalls {
  memberships: Membership[] | undefined
  /** What the client is in, as toasts call it. */
  what: 'group' | 'group chat'
  add: (id: string) => Promise<unknown>
  remove: (membershipId: string) => Promise<unknown>
  /**
   * Runs after each success. If it returns a promise, the mutation stays pending until that
   * settles.
   */
  changed: () => unknown
}

function useMembershipChanges({ memberships, what, add, remove, changed }: MembershipCalls) {
  const adding = useMutation({
    mutationFn: add,
    meta: { failed: `Failed to add to the ${what}` },
    onSuccess: () => {
      toast.success(`Added to ${what}`)
      return changed()
    },
  })
  const removal = useMutation({
    mutationFn: remove,
    meta: { failed: `Failed to remove from the ${what}` },
    onSuccess: (_nothing, membershipId) => {
      // Looked up before `changed` is called, while the list can still hold the membership that
      // has just ended.
      const name = memberships?.find(({ id }) => id === membershipId)?.name ?? undefined
      toastDeleted(`Removed from ${what}`, membershipId, name)
      return changed()
    },
  })
  return {
    // `onAdded` runs after the shared `onSuccess` has finished, and not after a failure. It is
    // also skipped when the component is gone by then.
    add: (id: string, onAdded: () => void) => adding.mutate(id, { onSuccess: onAdded }),
    isAdding: adding.isPending,
    remove: (membershipId: string) => removal.mutate(membershipId),
  }
}

/** The groups of one client, and those to choose from. */
export function useClientGroups(clientId: string, orgId: string) {
  const memberships = useQuery({
    ...clientGroupsQuery(clientId, orgId),
    select: (found): Membership[] =>
      found.map(({ id, group_id, group }) => ({ id, ofId: group_id, name: group?.name })),
  })
  const all = useQuery({
    ...groupsQuery(orgId),
    // Holds every group of the organisation, also those the client is in; leaving them out is up
    // to the caller.
    select: (groups): MembershipChoice[] => byName(groups).map(({ id, name, type }) => ({ id, name, type })),
  })
  const changes = useMembershipChanges({
    memberships: memberships.data,
    what: 'group',
    add: (group_id) => addGroupMembers([{ group_id, client_id: clientId, org_id: orgId, role: 'member' }]),
    remove: removeGroupMember,
    changed: () => clientGroupsChanged(clientId, orgId),
  })
  return { memberships, all, ...changes }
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
    // Conversations of another type are left out, so that a client can't be added to them from
    // here.
    select: (conversations): MembershipChoice[] =>
      byName(conversations.filter(({ type }) => type === 'group')).map(({ id, name }) => ({ id, name })),
  })
  const changes = useMembershipChanges({
    memberships: memberships.data,
    what: 'group chat',
    add: (conversation_id) => addConversationMembers([{ conversation_id, client_id: clientId, org_id: orgId }]),
    remove: removeConversationMember,
    changed: () => clientGroupChatsChanged(clientId, orgId),
  })
  return { memberships, all, ...changes }
}

/**
 * Taken from the groups hook but meant for either. The annotated `select` results and the shared
 * changes keep both hooks in the same shape.
 */
export type ClientMemberships = ReturnType<typeof useClientGroups>

/*
 * Reads the members of one group chat and offers the mutations that create a group, add or remove
 * its clients and rename it. Each mutation calls the chat API first and, once that succeeds,
 * reports what has changed to the chat cache: the members after adding or removing, the
 * conversations after creating or renaming. The organisation comes from the surrounding hook, and
 * creating or adding is refused without one.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import {
  addConversationMembers,
  createConversation,
  removeConversationMember,
  updateConversation,
} from '@/lib/chat/api'
import { groupMembersChanged, groupMembersQuery } from '@/lib/chat/cache'
import type { ConversationMember } from '@/lib/chat/records'
import { conversationsChanged } from '@/lib/chat/shell/cache'

/**
 * One shared array, so that `members` stays the same object between renders while there is no
 * data.
 */
const NOBODY: ConversationMember[] = []

export interface NewGroupChat {
  /** Made here, so that a second try after a lost response makes no second group. */
  id: string
  name: string
  clientIds: readonly string[]
}

/** The clients in a group chat, nobody without one; how to change the group, and how to make a new one. */
export function useGroupChatMembers(conversationId?: string | null) {
  const orgId = useOrgId()
  const { data, isLoading, error, refetch } = useQuery(groupMembersQuery(conversationId ?? ''))

  // Takes the group's id as an argument, because a group just created is not the one that this
  // hook was called with.
  const add = (groupId: string, clientIds: readonly string[]) =>
    addConversationMembers(clientIds.map((client_id) => ({ conversation_id: groupId, org_id: orgId, client_id })))
  const membersChanged = () => groupMembersChanged(orgId, conversationId!)

  return {
    members: data ?? NOBODY,
    membersLoading: isLoading,
    /** Set only while there is nothing to show instead. */
    membersError: data ? null : error,
    refetchMembers: refetch,

    /** Returns the id of the new group. */
    createGroupChat: useMutation({
      mutationFn: async ({ id, name, clientIds }: NewGroupChat) => {
        if (!orgId) throw new Error('No org selected')
        const group = await createConversation({ id, org_id: orgId, type: 'group', name })
        // Needs the group to exist, so it runs second. If it fails, the whole mutation fails
        // although the group has been made; trying again with the same `id` repeats both steps.
        await add(group.id, clientIds)
        return group.id
      },
      meta: { failed: 'Failed to create the group chat' },
      onSuccess: () => conversationsChanged(orgId),
    }),
    addMembers: useMutation({
      mutationFn: async (clientIds: readonly string[]) => {
        if (!conversationId || !orgId) throw new Error('Missing context')
        await add(conversationId, clientIds)
      },
      meta: { failed: 'Failed to add the member' },
      onSuccess: membersChanged,
    }),
    removeMember: useMutation({
      mutationFn: removeConversationMember,
      meta: { failed: 'Failed to remove the member' },
      onSuccess: (_nothing, id) => {
        // `id` is what the mutation was called with, the same value that was passed to
        // `removeConversationMember`.
        toastDeleted('Member removed', id)
        // Returned, so that the mutation counts as pending until this has settled, too.
        return membersChanged()
      },
    }),
    updateName: useMutation({
      // `seen` is the name that the change started from. Renaming "Runners" to "Early runners"
      // sends the new name together with `was: { name: "Runners" }`.
      mutationFn: async ({ name, seen }: { name: string; seen: string }) => {
        if (!conversationId) throw new Error('No conversation')
        await updateConversation(conversationId, { name, was: { name: seen } })
      },
      meta: { failed: 'Failed to rename the group' },
      onSuccess: () => conversationsChanged(orgId),
    }),
  }
}

import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrg } from '@/hooks/core/useOrg'
import { addConversationMembers, createConversation } from '@/lib/chat/api'
import { conversationsChanged, groupMembersQuery } from '@/lib/chat/cache'
import type { ConversationMember } from '@/lib/chat/records'

const NOBODY: ConversationMember[] = []

export interface NewGroupChat {
  /** Made here, so that a second try after a lost answer makes no second group. */
  id: string
  name: string
  clientIds: readonly string[]
}

/** The clients in a group chat, nobody without one; and `createGroupChat`, which answers the id of a new one. */
export function useGroupChatMembers(conversationId?: string | null) {
  const orgId = useOrg().currentOrg?.id ?? ''
  const { data, isLoading } = useQuery(groupMembersQuery(conversationId ?? ''))

  const createGroupChat = useMutation({
    mutationFn: async ({ id, name, clientIds }: NewGroupChat) => {
      if (!orgId) throw new Error('No org selected')
      const group = await createConversation({ id, org_id: orgId, type: 'group', name })
      await addConversationMembers(
        clientIds.map((client_id) => ({ conversation_id: group.id, org_id: orgId, client_id })),
      )
      return group.id
    },
    meta: { failed: 'Failed to create the group chat' },
    onSuccess: () => conversationsChanged(orgId),
  })

  return { members: data ?? NOBODY, membersLoading: isLoading, createGroupChat }
}

import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { createConversation, markConversationRead } from '@/lib/chat/api'
import { conversationRead, conversationsQuery } from '@/lib/chat/cache'
import { conversationsChanged } from '@/lib/chat/shell/cache'

/** The organisation's conversations, and `createConversation`, which opens a client's direct one and answers its id. */
export function useConversations() {
  const orgId = useOrgId()
  const create = useMutation({
    mutationFn: async (clientId: string) => {
      if (!orgId) throw new Error('No org selected')
      return (await createConversation({ org_id: orgId, client_id: clientId, type: 'direct' })).id
    },
    meta: { unreported: 'Each place that opens a chat words it itself' },
    onSuccess: () => conversationsChanged(orgId),
  })
  return { ...useQuery(conversationsQuery(orgId)), createConversation: create }
}

/** A thread that could not be marked stays unread; the next sync brings the server's figures in any case. */
export function useMarkConversationRead() {
  const orgId = useOrgId()
  return useMutation({
    mutationFn: markConversationRead,
    meta: { unreported: 'Nobody asked for it, and the next sync corrects the count' },
    onSuccess: (_nothing, conversationId) => conversationRead(orgId, conversationId),
  })
}

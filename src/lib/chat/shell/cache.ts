import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchMessagingSync } from './api'

export const chatKeys = {
  conversations: (orgId: string) => ['conversations', orgId] as const,
  messages: (conversationId: string) => ['chat_messages', conversationId] as const,
  sync: (orgId: string) => ['messaging-sync', orgId] as const,
  members: (conversationId: string) => ['group-chat-members', conversationId] as const,
}

const SYNC_INTERVAL_MS = 4000

/** The last cursor of each organisation. It outlives the query cache, or changes in between would be missed. */
const syncCursors = new Map<string, string>()

/**
 * What changed in an organisation's chats since the last response. One observer in the shell polls; all others read along.
 * Never invalidate or cancel this query: the list of changed conversations in that response would be lost.
 */
export const messagingSyncQuery = (orgId: string, polling = false) =>
  queryOptions({
    queryKey: chatKeys.sync(orgId),
    queryFn: async () => {
      const state = await fetchMessagingSync(orgId, syncCursors.get(orgId))
      syncCursors.set(orgId, state.now)
      return state
    },
    enabled: Boolean(orgId),
    staleTime: SYNC_INTERVAL_MS - 1000,
    refetchInterval: polling && SYNC_INTERVAL_MS,
    refetchIntervalInBackground: false,
    refetchOnWindowFocus: polling,
  })

/** Conversations were made, renamed or got new members. */
export function conversationsChanged(orgId: string) {
  return queryClient.invalidateQueries({ queryKey: chatKeys.conversations(orgId) })
}

/** Messages were written, changed or removed in these conversations. */
export function messagesChanged(orgId: string, conversationIds: string[]) {
  const threads = conversationIds.map((id) => queryClient.invalidateQueries({ queryKey: chatKeys.messages(id) }))
  return Promise.all([...threads, conversationIds.length > 0 && conversationsChanged(orgId)])
}

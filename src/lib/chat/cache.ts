import { type QueryClient, queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import {
  fetchClientConversationMemberships,
  fetchConversationList,
  fetchConversationMessages,
  fetchMembersOfConversation,
} from './api'
import type { ChatMessage, ConversationRow, MessagingSyncState } from './records'
import { chatKeys, conversationsChanged, messagesChanged } from './shell/cache'

export const conversationsQuery = (orgId: string) =>
  queryOptions({
    queryKey: chatKeys.conversations(orgId),
    queryFn: () => fetchConversationList(orgId),
    enabled: Boolean(orgId),
  })

const isBeingTranscribed = (message: ChatMessage) => message.transcript_status === 'pending'

/** One conversation, oldest message first. The sync says when it changed; only transcripts under way are asked for. */
export const messagesQuery = (conversationId: string) =>
  queryOptions({
    queryKey: chatKeys.messages(conversationId),
    queryFn: async ({ signal }) => (await fetchConversationMessages(conversationId, signal)) ?? [],
    enabled: Boolean(conversationId),
    refetchInterval: ({ state }) => Boolean(state.data?.some(isBeingTranscribed)) && TRANSCRIPT_INTERVAL_MS,
  })

/** The clients in a group chat. */
export const groupMembersQuery = (conversationId: string) =>
  queryOptions({
    queryKey: chatKeys.members(conversationId),
    queryFn: async () => (await fetchMembersOfConversation(conversationId)) ?? [],
    enabled: Boolean(conversationId),
  })

export const clientGroupChatsQuery = (clientId: string, orgId: string) =>
  queryOptions({
    queryKey: ['client-group-chats', clientId, orgId],
    queryFn: async () =>
      (await fetchClientConversationMemberships(clientId)).filter(({ conversation }) => conversation?.type === 'group'),
    enabled: Boolean(clientId && orgId),
  })

/** A client joined a group chat or left it. */
export const clientGroupChatsChanged = (clientId: string, orgId: string) =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: ['client-group-chats', clientId] }),
    conversationsChanged(orgId),
  ])

const TRANSCRIPT_INTERVAL_MS = 4000

/** Shows a conversation as read in the cached list. A list in which it is read already stays the very same. */
export function clearCachedUnread(cache: QueryClient, orgId: string, conversationId: string) {
  const key = chatKeys.conversations(orgId)
  const rows = cache.getQueryData<ConversationRow[]>(key)
  const row = rows?.find((one) => one.id === conversationId)
  if (!rows || !row || !(row.unread || (row.unread_count ?? 0) > 0)) return
  const read = { ...row, unread: false, unread_count: 0 }
  cache.setQueryData<ConversationRow[]>(
    key,
    rows.map((one) => (one === row ? read : one)),
  )
}

/** A thread was read here: badges and lists show it at once, before the next response of the server. */
export function conversationRead(orgId: string, conversationId: string) {
  clearCachedUnread(queryClient, orgId, conversationId)
  queryClient.setQueryData<MessagingSyncState>(chatKeys.sync(orgId), (state) => {
    const count = state?.unread[conversationId] ?? 0
    if (!state || count === 0) return state
    const { [conversationId]: _read, ...unread } = state.unread
    return { ...state, unread, unread_total: Math.max(0, state.unread_total - count) }
  })
}

/** Clients came to a group chat, or left it. */
export const groupMembersChanged = (orgId: string, conversationId: string) =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: chatKeys.members(conversationId) }),
    conversationsChanged(orgId),
  ])

/** A message went out from its open chat: it stands there at once, and the lists hear of it. */
export function messageSent(orgId: string, conversationId: string, message: ChatMessage | null | undefined) {
  if (message?.id) {
    queryClient.setQueryData(messagesQuery(conversationId).queryKey, (known) =>
      known && !known.some(({ id }) => id === message.id) ? [...known, message] : known,
    )
  }
  return messagesChanged(orgId, [conversationId])
}

/** Messages went out to clients by other ways than their open chat: reminders, one message to many. */
export const clientsWrittenTo = () =>
  Promise.all(['conversations', 'chat_messages'].map((key) => queryClient.invalidateQueries({ queryKey: [key] })))

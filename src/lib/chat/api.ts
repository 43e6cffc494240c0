/*
 * Turns chat actions into requests to the server and hands back the `data` of the response where
 * there is something to return. Ids within a URL go through the `path` tag, while others travel as
 * query parameters or in the body. Nothing is cached or caught here: the queries in `cache.ts`
 * call the fetchers and keep their results, and a failed request rejects towards the caller.
 */
import type { ChangeSince } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPatch, apiPost, path } from '@/lib/core/request'
import {
  type AttachmentType,
  type ChatConversation,
  type ChatMessage,
  type ChatReaction,
  type ConversationMember,
  type ConversationRow,
  conversationRow,
} from './records'

export async function fetchConversations(orgId: string): Promise<ChatConversation[]> {
  return (await apiGet<ChatConversation[]>('/conversations', { org_id: orgId })).data
}

/** The organisation's conversations as lists show them; none without an organisation. */
export async function fetchConversationList(orgId: string | null | undefined): Promise<ConversationRow[]> {
  // Without an id no request is made at all. A response without data also ends as an empty list,
  // so callers can always map over the result.
  if (!orgId) return []
  return ((await fetchConversations(orgId)) ?? []).map(conversationRow)
}

export type NewConversation = Pick<ChatConversation, 'org_id' | 'type'> & Partial<ChatConversation>

export async function createConversation(conversation: NewConversation): Promise<ChatConversation> {
  return (await apiPost<ChatConversation>('/conversations', conversation)).data
}

export async function updateConversation(
  conversationId: string,
  changes: ChangeSince<ChatConversation>,
): Promise<void> {
  await apiPatch(path`/conversations/${conversationId}`, changes)
}

export async function markConversationRead(conversationId: string): Promise<void> {
  await apiPost(path`/conversations/${conversationId}/read`, {})
}

/** Reading a thread never marks it as read: that is `markConversationRead`. */
export async function fetchConversationMessages(conversationId: string, signal?: AbortSignal): Promise<ChatMessage[]> {
  // `signal` lets the caller abort a request whose answer is no longer wanted; `messagesQuery`
  // passes the one it gets from the query library.
  const options = { headers: { 'X-Read-On-Fetch': 'no' }, signal }
  return (await apiGet<ChatMessage[]>(path`/conversations/${conversationId}/messages`, undefined, options)).data
}

export async function sendChatMessage(message: Partial<ChatMessage>): Promise<ChatMessage> {
  return (await apiPost<ChatMessage>('/chat-messages', message)).data
}

export async function transcribeChatMessage(messageId: string) {
  return (await apiPost(path`/chat-messages/${messageId}/transcribe`, {})).data
}

/** Gives an emoji, or takes it back when it is not `on`; returns all reactions to that message. */
export async function reactToChatMessage(messageId: string, emoji: string, on: boolean) {
  // The wanted state is sent, not a toggle, so asking twice for the same `on` does not ask for the
  // opposite.
  const url = path`/chat-messages/${messageId}/reactions`
  return (await apiPost<{ message_id: string; reactions: ChatReaction[] }>(url, { emoji, on })).data
}

export async function deleteChatMessage(messageId: string): Promise<void> {
  await apiDelete(path`/chat-messages/${messageId}`)
}

export interface BulkMessage {
  /** Sent again with the same id, it reaches nobody twice. */
  id?: string
  org_id: string
  client_ids: string[]
  /** "{first name}" stands for each client's own. */
  body: string | null
  attachment_url?: string
  attachment_name?: string
  attachment_mime?: string
  attachment_size?: number
  attachment_type?: AttachmentType
}

/**
 * A call that succeeds may still have missed some clients: check `failed`, which names them, and
 * not only whether the promise rejects.
 */
export interface BulkMessageResult {
  sent: number
  failed: { client_id: string; name: string }[]
}

export async function sendBulkMessage(message: BulkMessage): Promise<BulkMessageResult> {
  return (await apiPost<BulkMessageResult>('/messaging/bulk-message', message)).data
}

export async function fetchMembersOfConversation(conversationId: string): Promise<ConversationMember[]> {
  return (await apiGet<ConversationMember[]>(path`/conversations/${conversationId}/members`)).data
}

export type NewConversationMember = Pick<ConversationMember, 'conversation_id' | 'org_id' | 'client_id'>

export async function addConversationMembers(members: NewConversationMember | NewConversationMember[]) {
  // One member is sent as the bare object and several as `{ members: [...] }`, even if the array
  // holds just one. The result is typed as a list in both cases.
  const body = Array.isArray(members) ? { members } : members
  return (await apiPost<ConversationMember[]>('/conversation-members', body)).data
}

/**
 * Takes the id of the membership itself, not the `client_id` of the person who leaves.
 */
export async function removeConversationMember(memberId: string): Promise<void> {
  await apiDelete(path`/conversation-members/${memberId}`)
}

/**
 * Not limited to group chats; `clientGroupChatsQuery` filters the result by the type of each
 * conversation.
 */
export async function fetchClientConversationMemberships(clientId: string): Promise<ConversationMember[]> {
  return (await apiGet<ConversationMember[]>('/conversation-members', { client_id: clientId })).data
}

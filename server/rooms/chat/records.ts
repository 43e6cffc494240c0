import type * as lib from '@/lib/chat/records'
import { countsAsActivity } from '../../engines/activity'
import { collection, type Row, type Store, type Stored } from '../../store'

/** Carries its newest message, so that lists need not read the thread. */
export type ConversationRow = Stored<
  Pick<lib.ChatConversation, 'id' | 'org_id' | 'type' | 'name' | 'client_id' | 'last_message' | 'last_message_at'>
> & {
  last_message_sender_name?: string | null
  last_client_message_at?: string | null
  /** Until when the client has read. */
  client_read_at?: string | null
}

export type ConversationMemberRow = Stored<Omit<lib.ConversationMember, 'client' | 'conversation'>>

/** Until when one coach has read a conversation. */
export interface ReadMark extends Row {
  conversation_id: string
  user_id: string
  read_at: string
  /** Whose reading this is, where the client was handed over to the member, who has not looked themselves yet. */
  reader?: string | null
}

type Joined = 'attachment_src' | 'attachment_download' | 'seen' | 'reactions' | 'drafted_by'
export type MessageRow = Stored<Omit<lib.ChatMessage, Joined>> & {
  /** Set on what a client wrote: it belongs to them, and it is a sign of life. */
  from_client_id?: string | null
  /** Set on what a coach didn't write into this thread by hand. */
  sent_as?: 'planned' | 'reminder' | 'bulk'
  reactions?: Omit<lib.ChatReaction, 'mine' | 'message_id'>[]
}

export const conversations = collection<ConversationRow>('conversations', {
  org: 'org_id',
  client: 'client_id',
  label: 'Conversation',
})

export const conversationMembers = collection<ConversationMemberRow>('conversation_members', {
  org: 'org_id',
  client: 'client_id',
  parent: 'conversation_id',
  label: 'Member',
})

export const readMarks = collection<ReadMark>('conversation_reads', { parent: 'conversation_id', key: 'user_id' })

export const chatMessages = collection<MessageRow>('chat_messages', {
  org: 'org_id',
  client: 'from_client_id',
  parent: 'conversation_id',
  day: 'created_at',
  key: 'form_submission_id',
  label: 'Message',
})

countsAsActivity(chatMessages)

/** After a change inside a thread: everybody who asks what is new hears of it. */
export function threadChanged(store: Store, conversationId: string) {
  store.update(conversations, conversationId, {})
}

export type AttachmentType = 'file' | 'image' | 'video' | 'voice'

export interface ChatConversation {
  id: string
  org_id: string
  /** One client with the coaching team, or a named chat of several clients. */
  type: 'direct' | 'group'
  name?: string | null
  client_id?: string | null
  client?: { full_name: string; avatar_url: string | null; email: string | null } | null
  last_message?: LastMessage | null
  last_message_sender_name?: string | null
  last_message_at?: string | null
  unread?: boolean
  unread_count?: number
  member_count?: number
}

export interface LastMessage {
  body: string | null
  attachment_type: AttachmentType | null
}

/** A conversation as the lists show it. */
export type ConversationRow = Omit<ChatConversation, 'client' | 'last_message'> & {
  client: ChatConversation['client'] | null
  last_message: (LastMessage & { sender_name: string | null }) | null
  /** Only for group chats. */
  members_count?: number
}

export function conversationRow(conversation: ChatConversation): ConversationRow {
  const { client, last_message, last_message_sender_name, type, member_count } = conversation
  return {
    ...conversation,
    client: client ?? null,
    last_message: last_message ? { ...last_message, sender_name: last_message_sender_name ?? null } : null,
    ...(type === 'group' && { members_count: member_count ?? 0 }),
  }
}

export interface ConversationMember {
  id: string
  conversation_id: string
  org_id: string
  client_id: string
  client?: { full_name: string }
  /** Only when asked for by client. */
  conversation?: Pick<ChatConversation, 'type' | 'name'>
}

export interface ChatMessage {
  id: string
  conversation_id: string
  org_id: string
  sender_type: 'coach' | 'client'
  /** The coach's user id, or the client's id. */
  sender_id: string | null
  body: string | null
  created_at: string
  attachment_url: string | null
  attachment_type: AttachmentType | null
  attachment_name?: string | null
  attachment_mime?: string | null
  attachment_size?: number | null
  /** Where to show or play the file from; absent when the file is gone. */
  attachment_src?: string
  attachment_download?: string
  /** The stored file, for previews inside the application. */
  attachment_path?: string
  /** The check-in that this message answers. */
  form_submission_id?: string | null
  checkin_submitted_at?: string | null
  /** "draft": part of a reply that the client has not got yet. */
  delivery_status?: string | null
  /** Whose draft it is, when somebody else wrote it. */
  drafted_by?: string
  sent_at?: string | null
  seen?: boolean
  transcript?: string | null
  transcript_status?: 'pending' | 'done' | 'empty' | 'failed' | null
  reactions?: ChatReaction[]
  /** Set when the message frames another record. */
  frame_kind?: 'workout_comment' | 'food_review' | null
  frame_json?: Record<string, unknown> | null
}

export interface ChatReaction {
  id: string
  message_id: string
  emoji: string
  reactor_type: 'coach' | 'client'
  reactor_id: string
  reactor_name: string
  /** The viewer's own. */
  mine: boolean
  created_at: string | null
}

/** What happened in an organisation's chats since the last time it was asked. */
export interface MessagingSyncState {
  /** The server's cursor, sent back with the next request. */
  now: string
  changed: string[]
  /** Unread messages by conversation; those without any may be missing. */
  unread: Record<string, number>
  unread_total: number
}

import { firstNameOf } from '@/lib/base/names'
import type { AttachmentType } from '@/lib/chat/records'
import { type ClientRow, clients, type User, users } from '../../accounts'
import type { Files, Upload } from '../../files'
import type { Store } from '../../store'
import { type ConversationRow, chatMessages, conversations, type MessageRow, threadChanged } from './records'
import { transcribeLater } from './transcripts'

export { threadChanged }

/** The client's own conversation with the coaching team; made when there is none yet. */
export function directConversation(store: Store, client: Pick<ClientRow, 'id' | 'org_id'>): ConversationRow {
  const found = store.first(conversations, { client_id: client.id, type: 'direct' })
  return found ?? store.insert(conversations, { org_id: client.org_id, client_id: client.id, type: 'direct' })
}

export interface Outgoing {
  body?: string | null
  attachment?: { upload: Upload; type: AttachmentType; url: string } | null
  /** Further fields of the message, such as the record that it frames. */
  more?: Partial<MessageRow>
}

/** Writes a coach's message into a conversation. */
export function postMessage(
  store: Store,
  conversation: ConversationRow,
  sender: Pick<User, 'id'> | null,
  { body, attachment, more }: Outgoing,
): MessageRow {
  const message = store.insert(chatMessages, {
    conversation_id: conversation.id,
    org_id: conversation.org_id,
    sender_type: 'coach',
    sender_id: sender?.id ?? null,
    body: body?.trim() ? body : null,
    attachment_url: attachment?.url ?? null,
    attachment_type: attachment?.type ?? null,
    ...(attachment && {
      attachment_name: attachment.upload.original_name,
      attachment_mime: attachment.upload.mime_type,
      attachment_size: attachment.upload.size,
      attachment_path: attachment.upload.id,
    }),
    delivery_status: 'sent',
    sent_at: new Date().toISOString(),
    ...more,
  })
  showAsNewest(store, message)
  if (message.attachment_type === 'voice') transcribeLater(store, message)
  return message
}

/** "{first name}" in a message to many stands for each client's own. */
export const FIRST_NAME = '{first name}'

/** A message into the client's direct conversation: reminders, planned messages, messages to many. */
export function sendToClient(store: Store, client: ClientRow, sender: Pick<User, 'id'> | null, message: Outgoing) {
  const body = message.body?.replaceAll(FIRST_NAME, () => firstNameOf(client.full_name))
  return postMessage(store, directConversation(store, client), sender, { ...message, body })
}

/** Lists show the newest message without reading threads. Drafts of a reply are no messages yet. */
export function showAsNewest(store: Store, message: MessageRow) {
  if (message.delivery_status === 'draft') return threadChanged(store, message.conversation_id)
  const isFromCoach = message.sender_type === 'coach'
  const { sender_id } = message
  const sender =
    sender_id && (isFromCoach ? store.get(users, sender_id)?.name : store.get(clients, sender_id)?.full_name)
  store.update(conversations, message.conversation_id, {
    last_message: { body: message.body, attachment_type: message.attachment_type },
    last_message_at: message.created_at,
    last_message_sender_name: sender || null,
    ...(!isFromCoach && { last_client_message_at: message.created_at }),
  })
}

/** Before a client is deleted: group chats lose their messages and reactions, and show the newest of the others. */
export function removeFromGroupChats(store: Store, client: Pick<ClientRow, 'id' | 'org_id'>) {
  for (const { id } of store.list(conversations, { org_id: client.org_id, type: 'group' })) {
    const messages = store.list(chatMessages, { conversation_id: id }, { order: 'created_at' })
    for (const message of messages) {
      const reactions = message.reactions?.filter((one) => one.reactor_id !== client.id)
      if (reactions?.length !== message.reactions?.length) store.update(chatMessages, message.id, { reactions })
    }
    const others = messages.filter((message) => message.from_client_id !== client.id)
    if (others.length === messages.length) continue
    store.removeWhere(chatMessages, { conversation_id: id, from_client_id: client.id })
    showNewestLeft(store, id)
  }
}

/** After messages have gone, or say something else. */
export function showNewestLeft(store: Store, conversationId: string) {
  const messages = store.list(chatMessages, { conversation_id: conversationId }, { order: 'created_at' })
  store.update(conversations, conversationId, {
    last_message: null,
    last_message_at: null,
    last_message_sender_name: null,
    last_client_message_at: messages.findLast((message) => message.sender_type === 'client')?.created_at ?? null,
  })
  const newest = messages.findLast((message) => message.delivery_status !== 'draft')
  if (newest) showAsNewest(store, newest)
}

/** Only drafts go: they stand in no list of newest messages. */
export function deleteDraft({ store, files }: { store: Store; files: Files }, draft: MessageRow) {
  store.remove(chatMessages, draft.id)
  if (draft.attachment_path) files.removeUnused(store, draft.org_id, [draft.attachment_path])
  threadChanged(store, draft.conversation_id)
}

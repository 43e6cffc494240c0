import type { ChatMessage } from './records'

/** One entry of a thread: a message, or the run of messages that answer one check-in. */
export type ChatListItem = { kind: 'message'; message: ChatMessage } | ReplyFrameItem

export interface ReplyFrameItem {
  kind: 'frame'
  submissionId: string
  /** The client has not got these messages yet. */
  draft: boolean
  messages: [ChatMessage, ...ChatMessage[]]
  /** When the reply went out; null for a draft. */
  sentAt: string | null
}

/** Gathers messages that answer the same check-in, as long as nothing else stands between them. */
export function groupChatListItems(messages: readonly ChatMessage[]): ChatListItem[] {
  const items: ChatListItem[] = []
  for (const message of messages) {
    const submissionId = message.form_submission_id
    if (!submissionId) {
      items.push({ kind: 'message', message })
      continue
    }
    const draft = isDraft(message)
    const sentAt = draft ? null : (message.sent_at ?? null)
    const last = items.at(-1)
    if (last?.kind === 'frame' && last.submissionId === submissionId && last.draft === draft) {
      last.messages.push(message)
      last.sentAt ??= sentAt
    } else {
      items.push({ kind: 'frame', submissionId, draft, messages: [message], sentAt })
    }
  }
  return items
}

export const isDraft = (message: Pick<ChatMessage, 'delivery_status'>) => message.delivery_status === 'draft'

/** All coaches count as one side. */
export type ChatSide = ChatMessage['sender_type']

/** The last own message that the other side has seen. */
export const lastSeenMessage = (messages: readonly ChatMessage[], own: ChatSide): ChatMessage | undefined =>
  messages.findLast((message) => message.sender_type === own && message.seen)

/** What has been read when this thread is on screen: it changes with each new message. */
export function readingKey(conversationId: string, messages: readonly ChatMessage[]): string {
  const moments = messages.map((message) => message.sent_at || message.created_at)
  return `${conversationId}:${moments.sort().at(-1) ?? 'none'}`
}

const ownReaction = ({ reactions }: ChatMessage, emoji: string) =>
  reactions?.find((reaction) => reaction.mine && reaction.emoji === emoji)

export const hasReaction = (messages: readonly ChatMessage[], messageId: string, emoji: string) =>
  messages.some((message) => message.id === messageId && ownReaction(message, emoji))

/** The messages after an own reaction was given, or taken back when it is not `on`. */
export function withReaction(
  messages: readonly ChatMessage[],
  messageId: string,
  emoji: string,
  on: boolean,
  reactor: ChatSide,
  now: Date,
): ChatMessage[] {
  return messages.map((message) => {
    if (message.id !== messageId) return message
    const reactions = message.reactions ?? []
    const own = ownReaction(message, emoji)
    if (on === Boolean(own)) return message
    if (own) return { ...message, reactions: reactions.filter((reaction) => reaction !== own) }
    const added = {
      id: `optimistic-${now.getTime()}`,
      message_id: messageId,
      emoji,
      reactor_type: reactor,
      reactor_id: '',
      reactor_name: 'You',
      mine: true,
      created_at: null,
    }
    return { ...message, reactions: [...reactions, added] }
  })
}

import { matchesSearch } from '@/lib/base/search'
import type { ConversationRow } from './records'

/** What the list of conversations shows of each, and in which order. */

export const conversationName = ({ type, name, client }: Pick<ConversationRow, 'type' | 'name' | 'client'>) =>
  type === 'group' ? name || 'Group Chat' : client?.full_name || 'Unknown'

const FILE_LABELS: Record<string, string> = {
  image: '📷 Photo',
  video: '🎥 Video',
  file: '📎 File',
  voice: '🎤 Voice',
}

/** The newest message on one line; in a group chat with who wrote it. */
export function lastMessagePreview({ type, last_message }: Pick<ConversationRow, 'type' | 'last_message'>): string {
  const { body, attachment_type: file, sender_name } = last_message ?? {}
  const text = body || (file && (FILE_LABELS[file] ?? '📎 Attachment'))
  if (!text) return 'No messages yet'
  return type === 'group' && sender_name ? `${sender_name}: ${text}` : text
}

/** Headings and conversations as they stand below each other; both parts keep the order of the list. */
export function inboxEntries(
  conversations: readonly ConversationRow[],
  search: string,
  pinnedIds: readonly string[],
): (string | ConversationRow)[] {
  const found = conversations.filter(({ type, name, client }) =>
    matchesSearch(search, type === 'group' ? name : client?.full_name),
  )
  const pinned = found.filter(({ id }) => pinnedIds.includes(id))
  if (pinned.length === 0) return found
  const others = found.filter((one) => !pinned.includes(one))
  return ['Pinned', ...pinned, ...(others.length > 0 ? ['All Messages', ...others] : [])]
}

/** A group chat has at least so many clients. */
export const SMALLEST_GROUP = 2

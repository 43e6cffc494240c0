import type { GroupReaction, PostAttachment } from './records'

export const GROUP_REACTION_EMOJIS = ['👍', '❤️', '🔥', '💪', '👏', '😮']

/** Longer posts are cut off until the coach opens them. */
export const POST_PREVIEW_LENGTH = 280

export const ATTACHMENT_PLACEHOLDER_COLORS = [
  'hsl(var(--primary))',
  'hsl(var(--status-success))',
  'hsl(var(--status-warning))',
  'hsl(var(--status-info))',
]

/** An attachment of a post that is being written. */
export interface DraftAttachment extends PostAttachment {
  /** Uploaded when the post is sent. */
  file?: File
}

export function newAttachment(attachment: Omit<DraftAttachment, 'id' | 'placeholderColor'>): DraftAttachment {
  const colors = ATTACHMENT_PLACEHOLDER_COLORS
  const prefix = attachment.type === 'link' ? 'att-link-' : 'att-'
  return {
    id: `${prefix}${Date.now()}`,
    ...attachment,
    placeholderColor: colors[Math.floor(Math.random() * colors.length)],
  }
}

/** Up to three emojis, the most given first; equal counts stay in the order in which they came. */
export function topEmojis(reactions: Pick<GroupReaction, 'emoji'>[]): string[] {
  const counts = new Map<string, number>()
  for (const { emoji } of reactions) counts.set(emoji, (counts.get(emoji) ?? 0) + 1)
  const sorted = [...counts].sort(([, a], [, b]) => b - a)
  return sorted.slice(0, 3).map(([emoji]) => emoji)
}

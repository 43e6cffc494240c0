import { groupBy } from '@/lib/base/objects'
import type { MessageRow } from '../../chat/records'
import { isSent } from '../../chat/replies'

/**
 * How long clients waited for an answer: from the first message that nobody had answered to the next word of a coach.
 * Given by the coach who answered, so that nobody is judged by a colleague's replies. A planned message, a
 * reminder or a message to many answers nothing: the client goes on waiting.
 */
export function repliesByCoach(messages: MessageRow[]) {
  const replies = new Map<string, { askedAt: string; answeredAt: string; clientId: string }[]>()
  for (const thread of groupBy(messages.filter(isSent), (message) => message.conversation_id).values()) {
    let asked: MessageRow | null = null
    for (const message of thread) {
      if (message.sender_type === 'client') asked ??= message
      else if (asked && !message.sent_as) {
        const reply = { askedAt: asked.created_at!, answeredAt: message.created_at!, clientId: asked.from_client_id! }
        const coachId = message.sender_id ?? ''
        replies.set(coachId, [...(replies.get(coachId) ?? []), reply])
        asked = null
      }
    }
  }
  return replies
}

import { groupBy } from '@/lib/base/objects'
import { cachedByOwner } from '../../../cache'
import type { Store } from '../../../store'
import { chatMessages, conversations, type MessageRow } from '../../chat/records'
import { isSent } from '../../chat/replies'
import { readFrom } from './figures'

interface Reply {
  coachId: string
  askedAt: string
  answeredAt: string
}

/**
 * How long clients waited for an answer: from the first message that nobody had answered to the next word of a coach.
 * Given by the coach who answered, so that nobody is judged by a colleague's replies. A planned message, a
 * reminder or a message to many answers nothing: the client goes on waiting.
 */
export function repliesByCoach(store: Store, orgId: string, now: Date): Map<string, Reply[]> {
  const threads = store.idsOf(conversations, { org_id: orgId })
  const repliesIn = repliesOfThreads(store, threads, now)
  return groupBy(
    threads.flatMap((id) => repliesIn(id) ?? []),
    (reply) => reply.coachId,
  )
}

const repliesOfThreads = cachedByOwner((store, threads, now) => {
  const messages = store.list(chatMessages, { conversation_id: threads, created_at: { from: readFrom(now) } })
  const byThread = groupBy(messages.filter(isSent), (message) => message.conversation_id)
  return new Map([...byThread].map(([id, thread]) => [id, repliesIn(thread)]))
})

function repliesIn(thread: MessageRow[]): Reply[] {
  const replies: Reply[] = []
  let asked: string | undefined
  for (const { created_at, sender_type, sender_id, sent_as } of thread) {
    if (sender_type === 'client') asked ??= created_at!
    else if (asked && !sent_as) {
      replies.push({ askedAt: asked, answeredAt: created_at!, coachId: sender_id ?? '' })
      asked = undefined
    }
  }
  return replies
}

import { z } from 'zod'
import { isCardioLog } from '@/lib/training-log/history'
import type { WorkoutLogFeedback } from '@/lib/training-log/records'
import { hasClient, reachable, signedIn } from '../../access'
import { clients, users } from '../../accounts'
import { type Call, route } from '../../app'
import { forbidden } from '../../errors'
import { deleteUndoably } from '../../undo'
import { sendToClient, showNewestLeft, threadChanged } from '../chat/deliver'
import { chatMessages } from '../chat/records'
import { type WorkoutLogRow, workoutLogs } from './records'

/** Who wrote the comment, or who has the client now when its author has given them away or left the team. */
const canChange = (
  call: Call,
  { client_id, org_id, comment }: Pick<WorkoutLogRow, 'client_id' | 'org_id' | 'comment'>,
) =>
  !comment ||
  comment.user_id === signedIn(call).id ||
  !hasClient(call.store, { id: client_id, org_id }, comment.user_id)

/** What coaches said about each log, as the caller sees it. */
export function presentFeedback(call: Call, logs: WorkoutLogRow[]): WorkoutLogFeedback[] {
  const own = signedIn(call).id
  const ids = logs.flatMap((log) =>
    [log.comment?.user_id ?? [], (log.reactions ?? []).map((one) => one.user_id)].flat(),
  )
  const names = new Map(call.store.list(users, { id: [...new Set(ids)] }).map((user) => [user.id, user.name]))
  return logs.map(({ id, client_id, org_id, comment, reactions = [] }) => ({
    workout_log_id: id,
    comment: comment
      ? {
          body: comment.body,
          mine: comment.user_id === own,
          can_change: canChange(call, { client_id, org_id, comment }),
          user_name: names.get(comment.user_id) ?? null,
          created_at: comment.created_at,
          updated_at: comment.updated_at,
        }
      : null,
    reactions: reactions.map(({ emoji, user_id }) => ({
      emoji,
      mine: user_id === own,
      reactor_name: names.get(user_id) ?? null,
    })),
  }))
}

const logAsked = (call: Call) => reachable(call, workoutLogs, call.params.id!)
const answer = (call: Call, log: WorkoutLogRow) => presentFeedback(call, [log])[0]!

route('GET', '/workout-logs/:id/feedback', (call) => answer(call, logAsked(call)))

/** One comment for the whole workout. It stands in the client's conversation as a message that frames the log. */
route('POST', '/workout-logs/:id/comment', 'member', (call) => {
  const { store } = call
  const log = logAsked(call)
  const user = signedIn(call)
  const { body } = z.object({ body: z.string().trim().min(1, 'Please write something.').max(10_000) }).parse(call.body)
  if (!canChange(call, log)) throw forbidden('Somebody else has commented on this workout.')

  const now = call.now.toISOString()
  // What a former coach told the client stays theirs.
  const own = log.comment?.user_id === user.id ? log.comment : null
  const message = own?.message_id ? store.get(chatMessages, own.message_id) : undefined
  if (message) {
    store.update(chatMessages, message.id, { body })
    showNewestLeft(store, message.conversation_id)
  }
  const message_id = message?.id ?? sendComment(call, log, body)
  const comment = { body, user_id: user.id, created_at: own?.created_at ?? now, updated_at: now, message_id }
  return answer(call, store.update(workoutLogs, log.id, { comment, updated_at: log.updated_at }))
})

function sendComment(call: Call, log: WorkoutLogRow, body: string): string {
  const client = call.store.must(clients, log.client_id)
  const frame_json = {
    workout_log_id: log.id,
    workout_name: log.workout_name ?? null,
    date: log.log_date ?? null,
    cardio: isCardioLog(log),
  }
  return sendToClient(call.store, client, call.user, { body, more: { frame_kind: 'workout_comment', frame_json } }).id
}

route('DELETE', '/workout-logs/:id/comment', 'member', (call) => {
  const { store } = call
  const log = logAsked(call)
  if (!log.comment) return answer(call, log)
  if (!canChange(call, log)) throw forbidden('Only its author can delete a comment.')
  // The client has seen the message: it stays in the conversation, emptied.
  const message = log.comment.message_id ? store.get(chatMessages, log.comment.message_id) : undefined
  deleteUndoably(call, log, () => {
    if (message) {
      store.update(chatMessages, message.id, { body: null })
      threadChanged(store, message.conversation_id)
    }
    store.update(workoutLogs, log.id, { comment: null, updated_at: log.updated_at })
  })
  return answer(call, store.must(workoutLogs, log.id))
})

route('POST', '/workout-logs/:id/reactions', 'member', (call) => {
  const log = logAsked(call)
  const user_id = signedIn(call).id
  const { emoji, on } = z
    .object({ emoji: z.string().trim().min(1).max(16), on: z.boolean().optional() })
    .parse(call.body)
  const before = log.reactions ?? []
  const others = before.filter((one) => one.emoji !== emoji || one.user_id !== user_id)
  // Without `on` it is toggled. With it, a second try after a lost answer changes nothing.
  const reactions = (on ?? others.length === before.length) ? [...others, { emoji, user_id }] : others
  const { workout_log_id, reactions: shown } = answer(
    call,
    call.store.update(workoutLogs, log.id, { reactions, updated_at: log.updated_at }),
  )
  return { workout_log_id, reactions: shown }
})

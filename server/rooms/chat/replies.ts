import { groupBy } from '@/lib/base/objects'
import type { CheckInReply, FormSubmission } from '@/lib/forms/records'
import { hasClient } from '../../access'
import { users } from '../../accounts'
import type { Call } from '../../app'
import type { Store } from '../../store'
import type { SubmissionRow } from '../forms/records'
import { deleteDraft, showAsNewest } from './deliver'
import { colleagueDrafting, presentMessages } from './messages'
import { chatMessages, conversations, type MessageRow } from './records'

/** What the coach has answered, or drafted, to each of these check-ins. */
export function repliesTo(call: Call, submissions: Pick<SubmissionRow, 'id'>[]): Map<string, CheckInReply | null> {
  const ids = submissions.map((submission) => submission.id)
  const answers = answersTo(call.store, ids)
  return new Map(
    ids.map((id) => {
      const own = answers.get(id)
      return [id, own ? replyOf(call, own) : null]
    }),
  )
}

/** The messages written to check-ins, by check-in: sent ones and drafts. */
export const answersTo = (store: Store, submissionIds: string[]): Map<string, MessageRow[]> =>
  groupBy(store.list(chatMessages, { form_submission_id: submissionIds }), (message) => message.form_submission_id!)

export const isSent = (message: MessageRow) => message.delivery_status !== 'draft'

/**
 * How far the coach's answer to a check-in has come. What another coach has drafted to it and nobody sent keeps it open, so
 * that its author finds it.
 */
export function replyStatusOf(
  { reviewed_at }: Pick<SubmissionRow, 'reviewed_at'>,
  reply: CheckInReply | null,
): FormSubmission['reply_status'] {
  if (!reply) return null
  return reply.sent_at && (!reply.draft_count || reviewed_at) ? 'answered' : 'draft'
}

function replyOf(call: Call, messages: MessageRow[]): CheckInReply {
  const conversation = call.store.must(conversations, messages[0]!.conversation_id)
  const sent = presentMessages(call, conversation, messages.filter(isSent))
  return { messages: sent, ...replyHeadOf(messages) }
}

/** What lists tell of an answer, without its messages. */
export function replyHeadOf(messages: MessageRow[]): CheckInReply {
  const sent = messages.filter(isSent)
  return {
    sent_at: sent[0]?.sent_at ?? null,
    draft_count: messages.length - sent.length,
    kinds: [...new Set(sent.flatMap(kindsOf))],
  }
}

function kindsOf({ body, attachment_type }: MessageRow): NonNullable<CheckInReply['kinds']> {
  return [
    ...(body ? ['text' as const] : []),
    ...(body && /https?:\/\//.test(body) ? ['link' as const] : []),
    ...(attachment_type ? [attachment_type === 'voice' ? ('voice' as const) : ('attachment' as const)] : []),
  ]
}

const draftsOf = (call: Call, submissionId: string) =>
  call.store.list(chatMessages, { form_submission_id: submissionId, delivery_status: 'draft' })

export const hasDrafts = (call: Call, submissionId: string) => draftsOf(call, submissionId).length > 0

/** A colleague who has written a reply that isn't sent: they count on finding the check-in open. */
export const whoIsReplying = (call: Call, submission: SubmissionRow): string | undefined =>
  draftsOf(call, submission.id)
    .map((draft) => colleagueDrafting(call, submission, draft))
    .find(Boolean)

/**
 * Sends what was drafted to a check-in; answers how many messages went out. `seen` names the drafts that stood on the
 * sender's screen: what a colleague has begun since then is not theirs to send.
 */
export function sendDrafts(
  call: Call,
  { id: submissionId, client_id, org_id }: SubmissionRow,
  seen?: string[],
): number {
  const drafts = draftsOf(call, submissionId).filter(
    ({ id, sender_id }) => !seen || seen.includes(id) || sender_id === call.user?.id,
  )
  // The client gets them now, so this is where they stand in the thread.
  const now = Date.now()
  drafts.forEach((draft, index) => {
    const moment = new Date(now + index).toISOString()
    // What a former coach has left half done is said by who sends it.
    const isOfCoach = hasClient(call.store, { id: client_id!, org_id }, draft.sender_id)
    const sender_id = isOfCoach ? draft.sender_id : call.user!.id
    const sent = { delivery_status: 'sent', sent_at: moment, created_at: moment, sender_id }
    showAsNewest(call.store, call.store.update(chatMessages, draft.id, sent))
  })
  return drafts.length
}

/** Whether a colleague has just sent the reply that these were drafts of. */
export const wereSent = ({ store }: Call, form_submission_id: string, ids: string[]) =>
  store.list(chatMessages, { form_submission_id, id: ids }).some(isSent)

/** Whose unsent replies go with a check-in. */
export const draftersOf = (call: Call, submissionId: string) => [
  ...new Set(draftsOf(call, submissionId).map(({ sender_id }) => call.store.get(users, sender_id ?? '')?.name ?? '')),
]

/** The check-in is gone: what was drafted to it has nothing left to answer. */
export function dropDrafts(call: Call, submissionId: string) {
  for (const draft of draftsOf(call, submissionId)) deleteDraft(call, draft)
}

import type { CheckInReplyState, FormSubmission } from './records'

type Answerable = Pick<FormSubmission, 'reply' | 'reply_status' | 'reviewed_at'>

/** Where a check-in stands with the coach. */
export function checkInReplyStatus(submission: Answerable): CheckInReplyState {
  if (submission.reply?.status) return submission.reply.status
  if (submission.reply_status === 'answered') return 'answered'
  if (submission.reviewed_at) return 'reviewed'
  return submission.reply_status === 'draft' ? 'draft' : 'waiting'
}

/** Whether a check-in belongs in the inbox. The inbox, its badge and the dashboard's count all ask here. */
export function isAwaitingReply(submission: Answerable): boolean {
  const status = checkInReplyStatus(submission)
  return status === 'waiting' || status === 'draft'
}

/** Imports bring past check-ins as reviewed at the moment they were sent, and no replies. */
export const isImported = ({ reviewed_at, submitted_at }: Pick<FormSubmission, 'reviewed_at' | 'submitted_at'>) =>
  reviewed_at === submitted_at

/** Nobody here knows whether an imported check-in was answered at its time. One that is answered later says so. */
export const isReplyUnknown = (submission: Answerable & Parameters<typeof isImported>[0]) =>
  checkInReplyStatus(submission) === 'reviewed' && isImported(submission)

/** What stands in the place of a reply when a check-in was closed without one. */
export const noReplyText = (submission: Parameters<typeof isImported>[0]) =>
  isImported(submission) ? 'Imported, without earlier replies' : 'Reviewed without a reply'

const BADGE_LABELS: Record<CheckInReplyState, string> = {
  answered: 'Answered',
  reviewed: 'No reply',
  draft: 'Waiting for reply',
  waiting: 'Waiting for reply',
}

/** Where a check-in stands, in a word or two. */
export const replyStatusBadgeLabel = (state: CheckInReplyState) => BADGE_LABELS[state]

/** How a row of the inbox tells where a check-in stands; nothing for one that simply waits. */
export function replyStatusLabel(state: CheckInReplyState, draftCount = 0): string | null {
  if (state === 'answered') return 'Answered'
  if (state === 'reviewed') return 'Reviewed · no reply'
  return state === 'draft' || draftCount > 0 ? `Draft · ${draftCount}` : null
}

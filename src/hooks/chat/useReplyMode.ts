/*
 * Drives the reply to a check-in from within a chat. The submission named by the caller is
 * accepted only for staff in a direct conversation, and that id then selects the submission, the
 * inbox and the matching drafts among the messages. Sending passes the ids of those drafts to the
 * mutation, and success leads either back to the inbox or out of reply mode by way of the URL.
 */
import { useLocation, useNavigate } from 'react-router'
import { useOrg } from '@/hooks/core/useOrg'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useCheckInInbox } from '@/hooks/forms/useCheckInInbox'
import { useFormSubmissionDetail, useSendCheckInReply } from '@/hooks/forms/useCheckInReply'
import { toast } from '@/hooks/toast'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { firstNameOf } from '@/lib/base/names'
import type { ChatMessage, ConversationRow } from '@/lib/chat/records'
import { isDraft } from '@/lib/chat/thread'
import { CHECK_INS_INBOX_PATH, isBackToCheckIns, REPLY_TO_PARAM } from '@/lib/forms/replyLinks'

/** Answering a check-in in its client's chat; `submissionId` is undefined while none is being answered. */
export function useReplyMode(conversation: ConversationRow, messages: readonly ChatMessage[], replyTo?: string) {
  const orgId = useOrgId()
  const { isClient } = useOrg()
  const navigate = useNavigate()
  const location = useLocation()
  // An empty `replyTo` becomes undefined too, so everything below has a single value for "none".
  const submissionId = isClient || conversation.type !== 'direct' ? undefined : replyTo || undefined
  const { data: submission } = useFormSubmissionDetail(submissionId)
  const { data: inbox } = useCheckInInbox(submissionId && orgId)
  const reply = useSendCheckInReply(conversation.id)

  const clientFirstName = firstNameOf(conversation.client?.full_name ?? '') || 'the client'
  const drafts = messages.filter((one) => one.form_submission_id === submissionId && isDraft(one))
  const colleaguesDrafts = drafts.filter((draft) => draft.drafted_by)
  const backToList = isBackToCheckIns(location.state)

  // Removes only the reply parameter; other parameters, the hash and the history state stay.
  // Replacing the entry keeps Back from returning to the reply just left.
  function stop() {
    const query = new URLSearchParams(location.search)
    query.delete(REPLY_TO_PARAM)
    navigate({ search: query.toString(), hash: location.hash }, { replace: true, state: location.state })
  }

  // With three drafts, one of them bearing `drafted_by`, a plain call sends two and
  // `sendReply(true)` sends all three. Nothing is sent when the selection is empty.
  function sendReply(withColleagues = false) {
    const sent = withColleagues ? drafts : drafts.filter((draft) => !draft.drafted_by)
    if (!submissionId || sent.length === 0) return
    const draftIds = sent.map(({ id }) => id)
    // Leaving reply mode waits for success, so a failed send keeps the check-in open.
    const onSuccess = () => {
      toast.success(`Reply sent to ${clientFirstName}`)
      if (backToList) navigate(CHECK_INS_INBOX_PATH)
      else stop()
    }
    reply.mutate({ submissionId, draftIds }, { onSuccess })
  }

  return {
    submissionId,
    /** Day of the check-in; empty until it has loaded. */
    day: submission ? formatDayLabel(submission.submitted_at) : '',
    toAnswer: inbox?.length ?? 0,
    clientFirstName,
    draftCount: drafts.length,
    colleaguesDrafts,
    backToList,
    isSending: reply.isPending,
    sendReply,
    stop,
  }
}

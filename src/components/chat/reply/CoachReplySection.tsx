/*
 * Shows how a check-in stands with the coach in one of four forms: the reply itself, a bare
 * "Answered", a reviewed line without a reply, or an open state with a draft count and a button.
 * The status is worked out first and picks the branch, and the reply's content is passed to
 * ReplyFrame. The button appears when a client id is given, and it navigates to the reply's deep
 * link.
 */
import { CircleCheck, Reply } from 'lucide-react'
import { useLocation, useNavigate } from 'react-router'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { checkInReplyStatus, noReplyText } from '@/lib/forms/checkInReply'
import type { CheckInReply, FormSubmission } from '@/lib/forms/records'
import { replyDeepLink } from '@/lib/forms/replyLinks'
import { ReplyFrame } from '../messages/ReplyFrame'

interface CoachReplySectionProps {
  submission: Pick<FormSubmission, 'id' | 'submitted_at' | 'reviewed_at' | 'reply_status' | 'reply'>
  /** Lets the coach answer from here. */
  clientId?: string | null
  /** Holds over the submission's own. */
  reply?: CheckInReply | null
  compact?: boolean
  withTitle?: boolean
  /** Where the check-in can be seen. */
  openHref?: string
  className?: string
}

/** What the coach answered to a check-in, or how it stands. */
export function CoachReplySection({
  submission,
  clientId,
  reply = submission.reply,
  compact = false,
  withTitle = true,
  openHref,
  className,
}: CoachReplySectionProps) {
  // Both router hooks need a router above this component, even where no button is shown.
  const navigate = useNavigate()
  const { state: navigationState } = useLocation()
  // The reply's own status wins, and the submission is worked out when there is none. A reply
  // passed as null stays null, because the default takes over for undefined alone, and the spread
  // then puts that null over the submission's reply.
  const status = reply?.status ?? checkInReplyStatus({ ...submission, reply })
  // With a count of 2 and no sent_at the line reads "Not answered yet · draft of 2 not sent"; with
  // 0 the second half is left out.
  const draftCount = reply?.draft_count ?? 0
  const lineClass = cn('flex items-center gap-1.5 text-muted-foreground', compact ? 'text-dense' : 'text-sm')

  return (
    <section aria-label="Coach reply" className={cn('flex flex-col gap-2', className)}>
      {withTitle && <h3 className="font-semibold text-heading">Coach reply</h3>}
      {status === 'answered' && reply ? (
        <ReplyFrame
          day={formatDayLabel(submission.submitted_at)}
          messages={reply.messages ?? []}
          sentAt={reply.sent_at}
          compact={compact}
          openHref={openHref}
        />
      ) : status === 'answered' ? (
        <p className={lineClass}>
          <Reply className="size-3.5 shrink-0" aria-hidden />
          Answered
        </p>
      ) : status === 'reviewed' ? (
        <p className={lineClass}>
          <CircleCheck className="size-3.5 shrink-0" aria-hidden />
          {noReplyText(submission)}
        </p>
      ) : (
        <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
          <p className={lineClass}>
            {reply?.sent_at ? 'Answered in part' : 'Not answered yet'}
            {draftCount > 0 && ` · draft of ${draftCount} not sent`}
          </p>
          {clientId && (
            // The state leads back to the page that the reply was begun from.
            <Button
              size="sm"
              onClick={() => navigate(replyDeepLink(clientId, submission.id), { state: navigationState })}
            >
              <Reply />
              Reply
            </Button>
          )}
        </div>
      )}
    </section>
  )
}

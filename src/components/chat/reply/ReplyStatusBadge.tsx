/*
 * Turns a check-in's reply state into a coloured badge with a label and, for two of the states, an
 * icon.
 */
import { CircleCheck, Reply } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { replyStatusBadgeLabel } from '@/lib/forms/checkInReply'
import type { CheckInReplyState } from '@/lib/forms/records'

interface ReplyStatusBadgeProps {
  status: CheckInReplyState
  className?: string
}

/** Where a check-in stands with the coach, in a word. */
export function ReplyStatusBadge({ status, className }: ReplyStatusBadgeProps) {
  // Anything but answered or reviewed falls to the warning colour and gets no icon, so a state
  // added later would look like an open one.
  const variant = status === 'answered' ? 'success' : status === 'reviewed' ? 'neutral' : 'warning'
  return (
    <Badge variant={variant} className={className}>
      {status === 'answered' && <Reply aria-hidden />}
      {status === 'reviewed' && <CircleCheck aria-hidden />}
      {replyStatusBadgeLabel(status)}
    </Badge>
  )
}

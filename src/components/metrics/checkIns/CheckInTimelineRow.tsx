/*
 * Draws one check-in as a row: a checkbox, a date tile, the name with its time, the figures and
 * photo count, the state of the reply and a button that opens it. The row keeps no state of its
 * own. Selection comes in as isSelected and clicks go out through onToggle and onOpen, so the
 * parent decides whether a toggle takes effect. The rest is derived from the submission on each
 * render.
 */
import { format } from 'date-fns'
import { Camera, ChevronRight } from 'lucide-react'
import { ReplyKindIcons } from '@/components/chat/reply/ReplyKindIcons'
import { ReplyStatusBadge } from '@/components/chat/reply/ReplyStatusBadge'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { useClientClock } from '@/hooks/goals/useClientToday'
import { cn } from '@/lib/base/classes'
import { checkInReplyStatus, isReplyUnknown } from '@/lib/forms/checkInReply'
import { checkInHighlights } from '@/lib/forms/checkInTable'
import type { FormSubmission } from '@/lib/forms/records'

interface CheckInTimelineRowProps {
  checkIn: FormSubmission
  isSelected: boolean
  onToggle: () => void
  onOpen: () => void
}

/** A check-in at a glance. */
export function CheckInTimelineRow({ checkIn, isSelected, onToggle, onOpen }: CheckInTimelineRowProps) {
  // The hook takes the client and hands back a function, which turns the stored time into the one
  // value that all the format calls below print, so the tile, the hour and the labels agree.
  const submitted = useClientClock(checkIn.client_id)(checkIn.submitted_at)
  const { figures, photos } = checkInHighlights(checkIn)
  // The badge is held back while isReplyUnknown holds, whereas the icons for the kinds of reply
  // need only the status "answered".
  const status = checkInReplyStatus(checkIn)
  // An empty form name falls back too, which ?? would let through.
  const name = checkIn.form?.name || 'Check-in'
  // Goes into the labels of the checkbox and the open button, such as "Select the check-in of Jun
  // 1", so that a screen reader can tell the rows apart by date.
  const day = format(submitted, 'MMM d')
  return (
    <div
      className={cn(
        'group flex items-center gap-3 rounded-card border border-border px-3 py-2',
        isSelected && 'border-primary bg-primary/5',
      )}
    >
      <Checkbox checked={isSelected} onCheckedChange={onToggle} aria-label={`Select the check-in of ${day}`} />
      <div className="flex size-11 shrink-0 flex-col items-center justify-center rounded-control bg-muted">
        <span className="font-semibold text-sm leading-4.5">{format(submitted, 'd')}</span>
        <span className="text-micro text-muted-foreground uppercase">{format(submitted, 'MMM')}</span>
      </div>
      <div className="min-w-0 flex-1">
        <p className="wrap-anywhere font-medium text-sm">
          {name} <span className="font-normal text-muted-foreground text-xs">{format(submitted, 'h:mm a')}</span>
        </p>
        <div className="flex flex-wrap items-center gap-x-3 gap-y-1 text-muted-foreground text-xs">
          {figures.map(({ id, label, text }) => (
            <span key={id}>
              <b className="font-semibold text-foreground tabular-nums">{text}</b> {label}
            </span>
          ))}
          {photos > 0 && (
            <Badge variant="neutral">
              <Camera role="img" aria-label="Photos" />
              {photos}
            </Badge>
          )}
          <span className="inline-flex items-center gap-1.5">
            {!isReplyUnknown(checkIn) && <ReplyStatusBadge status={status} />}
            {status === 'answered' && <ReplyKindIcons kinds={checkIn.reply?.kinds} />}
          </span>
        </div>
      </div>
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label={`Open the check-in of ${day}`}
        className="opacity-0 focus-visible:opacity-100 group-hover:opacity-100 touch:opacity-100"
        onClick={onOpen}
      >
        <ChevronRight />
      </Button>
    </div>
  )
}

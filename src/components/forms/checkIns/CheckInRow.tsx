/*
 * Draws a check-in as a row that opens it, with an optional button over the corner to mark it
 * reviewed. The status helpers decide the badges: one for how the check-in stands, and one for
 * drafts not yet sent. Both badge components read the same check-in, and the phone layout only
 * moves the draft badge from beside the name to below the date.
 */
import { format } from 'date-fns'
import { Check, ChevronRight } from 'lucide-react'
import { TimeAgo } from '@/components/chat/messages/TimeAgo'
import { ReplyKindIcons } from '@/components/chat/reply/ReplyKindIcons'
import { Avatar } from '@/components/ui/Avatar'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Hint } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'
import { initialsOf } from '@/lib/base/names'
import { waitingAgeTone } from '@/lib/forms/checkInInbox'
import { checkInReplyStatus, isAwaitingReply, isReplyUnknown, replyStatusLabel } from '@/lib/forms/checkInReply'
import type { ListedSubmission } from '@/lib/forms/records'

interface CheckInRowProps {
  checkIn: ListedSubmission
  isSelected: boolean
  isPhone: boolean
  onSelect: () => void
  /** Only where it can be marked from the list. */
  onMarkReviewed?: () => void
  /**
   * The list hands the same flag to each row, so one marking under way disables the button in all
   * of them.
   */
  isMarking: boolean
}

/** A check-in in the inbox: whose it is, when it came, and how it stands. */
export function CheckInRow({ checkIn, isSelected, isPhone, onSelect, onMarkReviewed, isMarking }: CheckInRowProps) {
  // The || also catches an empty name, which ?? would let through. The result feeds the avatar and
  // the label of the mark button too.
  const name = checkIn.client?.full_name || 'Unknown'
  // The mark button is a sibling of the row button, since HTML allows no button inside another,
  // and so a click on it does not also select the row. It is placed against this relative wrapper
  // and stays transparent until hover or keyboard focus.
  return (
    <div data-testid="checkin-row" data-submission-id={checkIn.id} className="group relative">
      <button
        type="button"
        aria-current={isSelected || undefined}
        onClick={onSelect}
        className={cn(
          'flex w-full items-center gap-3 px-3 py-2.5 text-left transition-colors hover:bg-accent/50 focus-visible:-outline-offset-2 phone:min-h-14',
          isSelected && 'bg-primary/5 shadow-[inset_3px_0_0_hsl(var(--primary))] hover:bg-primary/8',
        )}
      >
        <Avatar
          initials={initialsOf(name)}
          name={name}
          src={checkIn.client?.avatar_url}
          size={isPhone ? 'lg' : 'md'}
          aria-hidden
        />
        <span className="min-w-0 flex-1">
          <span className="flex flex-wrap items-center gap-x-1.5 gap-y-0.5">
            <span className="wrap-anywhere mr-auto font-medium">{name}</span>
            <Standing checkIn={checkIn} isPhone={isPhone} />
          </span>
          <span className="mt-0.5 block text-muted-foreground text-xs">
            {checkIn.form?.name} · {format(new Date(checkIn.submitted_at), 'EEE d MMM, HH:mm')}
          </span>
          {isPhone && <DraftBadge checkIn={checkIn} />}
        </span>
        {isPhone && <ChevronRight className="-mr-1 size-4 shrink-0 text-muted-foreground" aria-hidden />}
      </button>
      {onMarkReviewed && (
        <Hint text="Mark Reviewed">
          <Button
            variant="outline"
            size="icon-sm"
            aria-label={`Mark the check-in of ${name} reviewed`}
            disabled={isMarking}
            onClick={onMarkReviewed}
            className="absolute right-3 bottom-1 size-6 opacity-0 focus-visible:opacity-100 disabled:opacity-0 group-hover:opacity-100 group-hover:disabled:opacity-50 touch:hidden"
          >
            <Check />
          </Button>
        </Hint>
      )}
    </div>
  )
}

/** How much of an answer is written but not sent. */
function DraftBadge({ checkIn }: Pick<CheckInRowProps, 'checkIn'>) {
  // The state picks the wording, and a reviewed check-in is the special case: with 2 drafts it
  // borrows the label of the "draft" state, with none its label is false.
  const state = checkInReplyStatus(checkIn)
  const drafts = checkIn.reply?.draft_count ?? 0
  // One that was closed all the same still shows that there is something to send.
  const label = state === 'reviewed' ? drafts > 0 && replyStatusLabel('draft', drafts) : replyStatusLabel(state, drafts)
  // Answered is ruled out here because Standing already shows that state in a badge of its own.
  if (!label || state === 'answered') return null
  return (
    <Badge data-testid="row-draft" variant="outline" className="border-dashed phone:mt-1">
      {label}
    </Badge>
  )
}

/**
 * A check-in that awaits a reply gets its waiting time, in a tone taken from the submission date.
 * Any other gets a closing badge: "Reviewed" when the reply is unknown, or on a phone when the
 * state is reviewed, and otherwise the label of the state. The test id is row-reviewed for each
 * closed state but answered.
 */
function Standing({ checkIn, isPhone }: Pick<CheckInRowProps, 'checkIn' | 'isPhone'>) {
  const { reply, submitted_at } = checkIn
  const state = checkInReplyStatus(checkIn)
  return (
    <>
      {!isPhone && <DraftBadge checkIn={checkIn} />}
      {isAwaitingReply(checkIn) ? (
        <Badge variant={waitingAgeTone(submitted_at)}>
          <TimeAgo inFull moment={submitted_at} />
        </Badge>
      ) : (
        <Badge
          data-testid={state === 'answered' ? 'row-answered' : 'row-reviewed'}
          variant={state === 'answered' ? 'success' : 'neutral'}
        >
          {(isPhone && state === 'reviewed') || isReplyUnknown(checkIn) ? 'Reviewed' : replyStatusLabel(state)}
          <ReplyKindIcons kinds={reply?.kinds} />
        </Badge>
      )}
    </>
  )
}

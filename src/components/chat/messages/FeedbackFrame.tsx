/*
 * Renders feedback as a card: a header that may open the subject, a bubble with the verdict and
 * text, and a row with reactions and the time. The frame kind picks the icon and decides whether a
 * verdict is shown. The card holds no state; opening and reacting go to the callbacks.
 */
import { Check, ChevronRight, Dumbbell, Salad, X } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { ReactionChips, ReactionPicker } from '@/components/ui/Reactions'
import { useChatSearch } from '@/hooks/chat/useChatSearch'
import { cn } from '@/lib/base/classes'
import { frameContent, frameTitle } from '@/lib/chat/frames'
import type { ChatMessage } from '@/lib/chat/records'
import { bubbleClass, HIT_RING_CLASS, PICKER_CLASS } from './bubbleStyle'
import { LinkifiedText } from './LinkifiedText'
import { TimeAgo } from './TimeAgo'

interface FeedbackFrameProps {
  msg: ChatMessage
  mine: boolean
  /** Opens what the message speaks about. */
  onOpen?: () => void
  /**
   * Left out, the picker is not rendered and the chips get no toggle handler.
   */
  onToggleReaction?: (emoji: string) => void
}

/** A coach's word on one workout, or on one day of food. */
export function FeedbackFrame({ msg, mine, onOpen, onToggleReaction }: FeedbackFrameProps) {
  // Other kinds than this one take the food path, with the salad icon and a verdict badge if there
  // is a verdict.
  const isWorkout = msg.frame_kind === 'workout_comment'
  const { verdict } = frameContent(msg)
  // The ring goes around the whole card, so bubbleClass below is called without the hit flag.
  const isActiveHit = useChatSearch().activeId === msg.id
  const Icon = isWorkout ? Dumbbell : Salad
  const header = (
    <>
      <Icon className="size-4 shrink-0" aria-hidden />
      <span className="min-w-0 text-left">{frameTitle(msg)}</span>
    </>
  )
  // On touch screens the header is at least 44px high (min-h-11), and the negative margins take
  // back 6px above and below so that the card grows less.
  const headerClass =
    'flex w-full items-center gap-2 font-medium text-dense text-muted-foreground touch:-my-1.5 touch:min-h-11'
  // A workout comment keeps its bubble even with an empty body, to say that the comment was
  // removed. Food feedback with neither text nor verdict gets no bubble at all, and with a verdict
  // alone it shows just the badge.
  return (
    <div
      className={cn(
        'flex max-w-[85%] flex-col gap-2 rounded-panel border border-border bg-card p-2.5',
        isActiveHit && HIT_RING_CLASS,
      )}
    >
      {onOpen ? (
        <button type="button" onClick={onOpen} className={cn(headerClass, 'hover:text-foreground')}>
          {header}
          <ChevronRight className="ml-auto size-4 shrink-0" aria-hidden />
        </button>
      ) : (
        <p className={headerClass}>{header}</p>
      )}
      {(isWorkout || msg.body || verdict) && (
        <div className={cn(bubbleClass(mine), 'flex flex-col items-start gap-1.5')}>
          {!isWorkout && verdict && <Verdict isOnTrack={verdict === 'ok'} />}
          {msg.body ? (
            <LinkifiedText text={msg.body} />
          ) : (
            isWorkout && <p className="italic opacity-90">Comment removed</p>
          )}
        </div>
      )}
      <div className="flex items-end gap-1.5">
        <ReactionChips reactions={msg.reactions ?? []} onToggle={onToggleReaction} />
        {onToggleReaction && <ReactionPicker onPick={onToggleReaction} className={PICKER_CLASS} />}
        <TimeAgo moment={msg.created_at} className="ml-auto text-caption text-muted-foreground" />
      </div>
    </div>
  )
}

/**
 * The caller passes true for 'ok' alone, so another non-empty verdict shows as off track.
 */
const Verdict = ({ isOnTrack }: { isOnTrack: boolean }) => (
  <Badge variant={isOnTrack ? 'success' : 'danger'} className="bg-card">
    {isOnTrack ? <Check /> : <X />}
    {isOnTrack ? 'On track' : 'Off track'}
  </Badge>
)

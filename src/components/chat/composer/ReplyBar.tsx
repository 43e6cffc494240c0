import { X } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'

interface ReplyBarProps {
  /** Day of the check-in that is answered. */
  day: string
  clientFirstName: string
  draftCount: number
  /** Messages of this reply are still on their way, or could not be sent: they would stay behind as a draft. */
  isWaitingForMessages: boolean
  /** Sending leads back to the check-ins. */
  backToList: boolean
  onDone: () => void
  onStop: () => void
  sending: boolean
  className?: string
}

/** Says that what is written now answers a check-in, and sends all of it at once. */
export function ReplyBar({
  day,
  clientFirstName,
  draftCount,
  isWaitingForMessages,
  backToList,
  onDone,
  onStop,
  sending,
  className,
}: ReplyBarProps) {
  const afterDone = backToList ? 'Send the reply and go back to the check-ins to answer' : 'Send the reply'
  const hint = isWaitingForMessages
    ? 'A message of this reply has not been sent yet'
    : draftCount === 0
      ? 'Write at least one message first'
      : afterDone
  return (
    <section
      data-pinned
      aria-label="Reply to check-in"
      className={cn('flex shrink-0 items-center gap-2 border-t bg-primary/5 py-2 pr-2 pl-4', className)}
    >
      <div className="mr-auto min-w-0">
        <p className="font-semibold text-dense">Replying to check-in · {day}</p>
        <p className="text-muted-foreground text-xs">
          Nothing reaches {clientFirstName} until you press Done. Then it all goes as one reply.
        </p>
      </div>
      <span title={hint}>
        <Button
          size="sm"
          disabled={draftCount === 0 || isWaitingForMessages}
          busy={sending}
          onClick={onDone}
          className="min-w-19"
        >
          Done
        </Button>
      </span>
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label="Stop replying"
        title="Stop replying (the draft stays with the check-in)"
        onClick={onStop}
      >
        <X />
      </Button>
    </section>
  )
}

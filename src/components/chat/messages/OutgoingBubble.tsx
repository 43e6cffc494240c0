import { CircleAlert, Mic, Paperclip } from 'lucide-react'
import { Spinner } from '@/components/ui/Spinner'
import { dropOutgoing, type OutgoingMessage, sendAgain } from '@/hooks/chat/outbox'
import { cn } from '@/lib/base/classes'
import { bubbleClass } from './bubbleStyle'
import { LinkifiedText } from './LinkifiedText'
import { Side } from './MessageBubble'

const ACTION_CLASS = 'font-medium text-foreground underline underline-offset-2 phone:min-h-11 phone:px-1'

/** A message that the server does not have yet: on its way, or waiting for another try. */
export function OutgoingBubble({ message }: { message: OutgoingMessage }) {
  const { attachment, body, status, reason } = message
  const hasFailed = status === 'failed'
  return (
    <Side mine>
      <div className={cn(bubbleClass(true), 'flex max-w-[70%] flex-col gap-1', hasFailed && 'opacity-75')}>
        {body && <LinkifiedText text={body} />}
        {attachment?.previewUrl && (
          <img
            src={attachment.previewUrl}
            alt={attachment.file.name}
            className="max-h-80 w-auto max-w-[min(15rem,100%)] rounded-control"
          />
        )}
        {attachment && !attachment.previewUrl && (
          <p className="flex items-center gap-2">
            {attachment.type === 'voice' ? (
              <Mic className="size-4 shrink-0" />
            ) : (
              <Paperclip className="size-4 shrink-0" />
            )}
            <span className="min-w-0 truncate">{attachment.file.name}</span>
          </p>
        )}
      </div>
      {hasFailed ? (
        <div role="alert" className="flex flex-wrap items-center justify-end gap-x-2 text-muted-foreground text-xs">
          <span className="flex items-center gap-1 text-destructive">
            <CircleAlert className="size-3.5 shrink-0" aria-hidden />
            Not sent{reason && `: ${reason}`}
          </span>
          <button type="button" className={ACTION_CLASS} onClick={() => sendAgain(message.id)}>
            Try again
          </button>
          <button type="button" className={ACTION_CLASS} onClick={() => dropOutgoing(message.id)}>
            Delete
          </button>
        </div>
      ) : (
        <p className="flex items-center gap-1 text-[11px] text-muted-foreground">
          <Spinner className="size-3" /> Sending…
        </p>
      )}
    </Side>
  )
}

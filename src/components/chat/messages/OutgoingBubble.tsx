/*
 * Shows a message from the outbox on the viewer's side, with its text and attachment. While it is
 * under way it says "Sending…"; once failed it shows the time of writing, the reason and two
 * actions. Both actions call the outbox by message id, and the bubble keeps no state of its own.
 */
import { CircleAlert, Mic, Paperclip } from 'lucide-react'
import { discardOutgoing, type OutgoingMessage, sendAgain } from '@/hooks/chat/outbox'
import { cn } from '@/lib/base/classes'
import { bubbleClass } from './bubbleStyle'
import { LinkifiedText } from './LinkifiedText'
import { Side } from './MessageBubble'
import { TimeAgo } from './TimeAgo'

/**
 * The negative margins offset part of the 44px touch height, so the two actions do not stretch the
 * line as much.
 */
const ACTION_CLASS = 'font-medium text-foreground underline underline-offset-2 touch:-my-1.5 touch:min-h-11 phone:px-1'

/** A message that the server does not have yet: on its way, or waiting for another try. */
export function OutgoingBubble({ message }: { message: OutgoingMessage }) {
  const { attachment, body, status, reason } = message
  // Any status other than 'failed' reads as still sending, without actions.
  const hasFailed = status === 'failed'
  // The reason is optional: with one the line reads "Not sent: reason", without one just "Not
  // sent". The alert role has screen readers announce the failure when it appears.
  return (
    <Side mine>
      <div className={cn(bubbleClass(true), 'flex max-w-[70%] flex-col gap-1')}>
        {body && <LinkifiedText text={body} />}
        {attachment && <OutgoingAttachment {...attachment} />}
        <p className="text-caption leading-4">{hasFailed ? <TimeAgo moment={message.writtenAt} /> : 'Sending…'}</p>
      </div>
      {hasFailed && (
        <div role="alert" className="flex flex-wrap items-center justify-end gap-x-2 text-muted-foreground text-xs">
          <span className="flex items-center gap-1 text-destructive">
            <CircleAlert className="size-3.5 shrink-0" aria-hidden />
            Not sent{reason && `: ${reason}`}
          </span>
          <button type="button" className={ACTION_CLASS} onClick={() => sendAgain(message.id)}>
            Try again
          </button>
          <button type="button" className={ACTION_CLASS} onClick={() => discardOutgoing(message.id)}>
            Delete
          </button>
        </div>
      )}
    </Side>
  )
}

/**
 * Takes the attachment's fields as props, spread by the bubble, which renders this only when there
 * is an attachment.
 */
function OutgoingAttachment({ file, type, previewUrl }: NonNullable<OutgoingMessage['attachment']>) {
  // A preview address is enough to show an image, whatever the type says. Without one the file is
  // named beside an icon, a microphone for 'voice' and a paper clip for the rest.
  if (previewUrl) {
    return (
      <div className="max-w-60">
        <img src={previewUrl} alt={file.name} className="max-h-80 max-w-full rounded-control" />
      </div>
    )
  }
  const Icon = type === 'voice' ? Mic : Paperclip
  return (
    <p className="flex items-center gap-2">
      <Icon className="size-4 shrink-0" aria-hidden />
      <span className="min-w-0 truncate">{file.name}</span>
    </p>
  )
}

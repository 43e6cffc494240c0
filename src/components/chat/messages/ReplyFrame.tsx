/*
 * Frames the messages that answer one check-in, with a header naming the day, the bubbles, and a
 * footer with the state and count. The draft flag switches the whole frame: drafts have a dashed
 * border and can have messages removed, while sent replies show reactions. Changes go out through
 * callbacks with the message id, and the frame keeps no state of its own.
 */
import { Check, ChevronRight, Reply, X } from 'lucide-react'
import { Link } from 'react-router'
import { ReactionChips, ReactionPicker } from '@/components/ui/Reactions'
import { useChatSearch } from '@/hooks/chat/useChatSearch'
import { useIsWideScreen } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import type { ChatMessage } from '@/lib/chat/records'
import { formatChatTime, messageCountLabel } from '@/lib/chat/texts'
import { bubbleClass, PICKER_CLASS } from './bubbleStyle'
import { LinkifiedText } from './LinkifiedText'
import { MessageAttachment } from './MessageAttachment'

interface ReplyFrameProps {
  /** Day of the check-in that is answered. */
  day: string
  messages: readonly ChatMessage[]
  draft?: boolean
  /**
   * Read for sent replies alone. When it is missing, the footer leaves out the time.
   */
  sentAt?: string | null
  /** Where the check-in can be seen. */
  openHref?: string
  /**
   * Has an effect in drafts alone; without it the messages have no remove button.
   */
  onDeleteMessage?: (messageId: string) => void
  /** The message being removed. */
  deletingId?: string | null
  /**
   * Has an effect in sent replies alone. Without it existing reactions still show, but there is no
   * picker and no toggle handler.
   */
  onToggleReaction?: (messageId: string, emoji: string) => void
  mine?: boolean
  compact?: boolean
  className?: string
}

/** The messages that answer one check-in: sent together, or still a draft. */
export function ReplyFrame({
  day,
  messages,
  draft = false,
  sentAt,
  openHref,
  onDeleteMessage,
  deletingId,
  onToggleReaction,
  mine = false,
  compact = false,
  className,
}: ReplyFrameProps) {
  const { activeId } = useChatSearch()
  // A draft's header links to the check-in on narrow screens alone, while a sent reply links at
  // either width. Without openHref the header is plain text.
  const isWide = useIsWideScreen()
  // Empty parts are dropped, so a draft with an empty day is titled "Draft reply to check-in" with
  // no separator left over. The title is also the section's accessible name.
  const title = [draft ? 'Draft reply to check-in' : 'Reply to check-in', day].filter(Boolean).join(' · ')
  const headerClass = 'flex items-center gap-1.5 font-medium text-muted-foreground text-xs touch:-my-1.5 touch:min-h-11'
  // Counts the messages passed in, for the footer of both states.
  const count = messageCountLabel(messages.length)

  // The data-message attribute carries the message id, so a single message can be found inside the
  // frame. A remove button is disabled while deletingId names its message; the others stay usable.
  // The toggle for the chips is wrapped only if there is a handler, because an arrow function made
  // regardless would make the chips look toggleable. The draft footer adds "you choose what goes"
  // as soon as one message has drafted_by set.
  return (
    <section
      aria-label={title}
      className={cn(
        'flex min-w-0 flex-col gap-2 rounded-panel border bg-card p-2.5',
        draft && 'border-primary/50 border-dashed',
        compact && 'text-dense',
        className,
      )}
    >
      {openHref && (!draft || !isWide) ? (
        <Link to={openHref} className={cn(headerClass, 'hover:text-foreground')}>
          <Reply className="size-3.5 shrink-0" aria-hidden />
          {title}
          <ChevronRight className="ml-auto size-3.5 shrink-0" aria-hidden />
        </Link>
      ) : (
        <p className={headerClass}>
          <Reply className="size-3.5 shrink-0" aria-hidden />
          {title}
        </p>
      )}
      {messages.map((message) => (
        <div
          key={message.id}
          data-message={message.id}
          className={cn('group/message flex flex-col gap-1', mine ? 'items-end' : 'items-start')}
        >
          <div className={cn('flex max-w-full items-end gap-1.5', mine && 'flex-row-reverse')}>
            <div className={cn(bubbleClass(mine, message.id === activeId), compact && 'text-dense')}>
              <ReplyMessageBody message={message} mine={mine} />
            </div>
            {!draft && onToggleReaction && (
              <ReactionPicker onPick={(emoji) => onToggleReaction(message.id, emoji)} className={PICKER_CLASS} />
            )}
            {draft && onDeleteMessage && (
              <button
                type="button"
                aria-label="Remove this message from the draft"
                title="Remove this message from the draft"
                disabled={deletingId === message.id}
                onClick={() => onDeleteMessage(message.id)}
                className={cn(
                  'grid size-6 shrink-0 place-items-center rounded-full text-muted-foreground hover:bg-accent hover:text-foreground touch:size-11',
                  PICKER_CLASS,
                )}
              >
                <X className="size-3.5" aria-hidden />
              </button>
            )}
          </div>
          {message.drafted_by && <p className="text-caption text-muted-foreground">By {message.drafted_by}</p>}
          {!draft && (
            <ReactionChips
              reactions={message.reactions ?? []}
              onToggle={onToggleReaction && ((emoji) => onToggleReaction(message.id, emoji))}
            />
          )}
        </div>
      ))}
      <p className="flex items-start gap-1 text-caption text-muted-foreground leading-4">
        {draft ? (
          `Draft · ${count} · not sent yet${messages.some((one) => one.drafted_by) ? ', you choose what goes' : ''}`
        ) : (
          <>
            <Check className="mt-0.5 size-3 shrink-0 text-success" aria-hidden />
            {['Answered', count, sentAt && `sent ${formatChatTime(sentAt)}`].filter(Boolean).join(' · ')}
          </>
        )}
      </p>
    </section>
  )
}

/**
 * Text and attachment can both be present, text first. No retry props are passed, so a voice
 * note's transcript gets none here.
 */
const ReplyMessageBody = ({ message, mine }: { message: ChatMessage; mine: boolean }) => (
  <div className="flex min-w-0 flex-col gap-1">
    {message.body && <LinkifiedText text={message.body} />}
    {message.attachment_url && <MessageAttachment msg={message} mine={mine} />}
  </div>
)

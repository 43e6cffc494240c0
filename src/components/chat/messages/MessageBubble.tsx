/*
 * Renders an ordinary message as a bubble with sender, text, attachment and time, and puts
 * reactions and the "Seen" mark below it. Side, which other message views use too, sets the
 * alignment and the group/message class around it.
 */
import type { ReactNode } from 'react'
import { ReactionChips, ReactionPicker } from '@/components/ui/Reactions'
import { useChatSearch } from '@/hooks/chat/useChatSearch'
import { cn } from '@/lib/base/classes'
import type { ChatMessage } from '@/lib/chat/records'
import { isDraft } from '@/lib/chat/thread'
import { bubbleClass, PICKER_CLASS } from './bubbleStyle'
import { LinkifiedText } from './LinkifiedText'
import { MessageAttachment, type MessageAttachmentProps } from './MessageAttachment'
import { TimeAgo } from './TimeAgo'

/**
 * Picked from the attachment's own props so that the types stay in step. The bubble passes these
 * through and reads none of them.
 */
interface MessageBubbleProps
  extends Pick<MessageAttachmentProps, 'canRetryTranscript' | 'onRetryTranscript' | 'retrying'> {
  message: ChatMessage
  mine: boolean
  /** Who wrote it, where several clients do. */
  sender?: string
  isLastSeen: boolean
  onReact: (emoji: string) => void
}

export function MessageBubble({ message, mine, sender, isLastSeen, onReact, ...transcript }: MessageBubbleProps) {
  // A draft gets neither the picker nor the chips, even if it carries reactions.
  const canReact = !isDraft(message)
  const isActiveHit = useChatSearch().activeId === message.id
  // The row is reversed for the viewer's own messages, so the reaction picker stands on the inner
  // side of the bubble: right of it for the others, left of it for the viewer. Text and attachment
  // are independent, and a message with both shows the text first.
  return (
    <Side mine={mine}>
      <div className={cn('flex w-full items-end gap-1.5', mine && 'flex-row-reverse')}>
        <div className={cn(bubbleClass(mine, isActiveHit), 'flex max-w-[70%] flex-col gap-1')}>
          {sender && <p className="font-semibold text-xs">{sender}</p>}
          {message.body && <LinkifiedText text={message.body} />}
          {message.attachment_url && <MessageAttachment msg={message} mine={mine} {...transcript} />}
          <TimeAgo
            moment={message.created_at}
            className={cn('text-caption leading-4', !mine && 'text-muted-foreground')}
          />
        </div>
        {canReact && <ReactionPicker onPick={onReact} className={PICKER_CLASS} />}
      </div>
      {canReact && <ReactionChips reactions={message.reactions ?? []} onToggle={onReact} />}
      {isLastSeen && <p className="text-caption text-muted-foreground">Seen</p>}
    </Side>
  )
}

/** Stands at the right for the viewer's own side, else at the left. */
export const Side = ({ mine, children }: { mine: boolean; children: ReactNode }) => (
  <div className={cn('group/message flex flex-col gap-1', mine ? 'items-end' : 'items-start')}>{children}</div>
)

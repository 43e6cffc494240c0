/*
 * Turns a thread entry into its view: a frame of check-in replies, a feedback card or an ordinary
 * bubble. The entry's kind is looked at first, then the message's frame_kind. Callbacks that take
 * a message id or a message are bound here, so the bubble and the feedback card report back
 * without knowing the id.
 */
import { formatDayLabel } from '@/lib/base/dayLabel'
import type { ChatMessage, ConversationMember } from '@/lib/chat/records'
import type { ChatListItem, ChatSide } from '@/lib/chat/thread'
import { FeedbackFrame } from './FeedbackFrame'
import { MessageBubble, Side } from './MessageBubble'
import { ReplyFrame } from './ReplyFrame'

interface ThreadItemProps {
  item: ChatListItem
  /** The viewer's side. */
  own: ChatSide
  /** The clients of a group chat. */
  members: readonly ConversationMember[]
  /**
   * Id of the message that gets the "Seen" mark. While it is undefined, no bubble has one.
   */
  lastSeenId: string | undefined
  /** The check-in that is being answered now. */
  answered: { id: string; day: string } | null
  retryingId: string | null | undefined
  deletingId: string | null | undefined
  onReact: (messageId: string, emoji: string) => void
  onTranscribeAgain?: (messageId: string) => void
  onDeleteDraft?: (messageId: string) => void
  onOpenFrame?: (message: ChatMessage) => void
}

/** One entry of a thread, as its kind is rendered. */
export function ThreadItem({ item, own, onReact, ...props }: ThreadItemProps) {
  if (item.kind === 'frame') {
    const { submissionId, messages, draft, sentAt } = item
    // Read from the first message, so a frame has to hold at least one.
    const answeredAt = messages[0].checkin_submitted_at
    // Helps when the messages carry no submission time: the day then comes from the check-in being
    // answered, if it is the same one. If neither is known the day is '' and the title goes
    // without it.
    const isAnsweredNow = props.answered?.id === submissionId
    // The side follows from the viewer being the coach and not from sender_type, so check-in
    // replies count as the coach's. Drafts get the delete handler and sent replies the reaction
    // handler.
    return (
      <Side mine={own === 'coach'}>
        <ReplyFrame
          className="max-w-[85%]"
          day={answeredAt ? formatDayLabel(answeredAt) : isAnsweredNow ? props.answered!.day : ''}
          messages={messages}
          draft={draft}
          sentAt={sentAt}
          openHref={`/check-ins?submission=${encodeURIComponent(submissionId)}`}
          mine={own === 'coach'}
          onDeleteMessage={draft ? props.onDeleteDraft : undefined}
          deletingId={props.deletingId}
          onToggleReaction={draft ? undefined : onReact}
        />
      </Side>
    )
  }

  const { message } = item
  // Relative to the viewer: the same message is mine for one side and not for the other.
  const mine = message.sender_type === own
  const handleReact = (emoji: string) => onReact(message.id, emoji)
  if (message.frame_kind === 'workout_comment' || message.frame_kind === 'food_review') {
    // A local constant keeps its narrowed type inside the arrow function below, which a property
    // of props would not. Without a handler onOpen stays undefined and the card's header is no
    // button.
    const { onOpenFrame } = props
    return (
      <Side mine={mine}>
        <FeedbackFrame
          msg={message}
          mine={mine}
          onOpen={onOpenFrame && (() => onOpenFrame(message))}
          onToggleReaction={handleReact}
        />
      </Side>
    )
  }

  const { members, lastSeenId, retryingId, onTranscribeAgain } = props
  // Undefined if the sender is not among the members or has no client record; the bubble then
  // shows no name. The name is passed on for messages from clients alone.
  const sender = members.find(({ client_id }) => client_id === message.sender_id)?.client?.full_name
  // Whether a transcript can be retried is told by the presence of the handler, since
  // onRetryTranscript itself is passed in either case. A retryingId of null or undefined matches
  // no message.
  return (
    <MessageBubble
      message={message}
      mine={mine}
      sender={message.sender_type === 'client' ? sender : undefined}
      isLastSeen={message.id === lastSeenId}
      onReact={handleReact}
      canRetryTranscript={onTranscribeAgain !== undefined}
      onRetryTranscript={() => onTranscribeAgain?.(message.id)}
      retrying={retryingId === message.id}
    />
  )
}

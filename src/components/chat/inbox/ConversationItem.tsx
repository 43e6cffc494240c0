/*
 * Draws one row of the inbox: picture, name, time, preview and unread marks, with a pin button and
 * a context menu around it. The row holds neither selection nor pin itself; it reports clicks, and
 * the list passes the new state back as props. The one thing it looks up is a message of this user
 * that has not been sent, which takes the place of the last message in the preview. Selecting and
 * pinning are two sibling buttons, since a button may not contain another.
 */
import { Pin, PinOff, Users } from 'lucide-react'
import { useId } from 'react'
import { Avatar } from '@/components/ui/Avatar'
import { Badge } from '@/components/ui/Badge'
import { ContextMenu, ContextMenuContent, ContextMenuItem, ContextMenuTrigger } from '@/components/ui/ContextMenu'
import { type OutgoingMessage, useUnsentMessage } from '@/hooks/chat/outbox'
import { useAuth } from '@/hooks/core/useAuth'
import { cn } from '@/lib/base/classes'
import { initialsOf } from '@/lib/base/names'
import { pluralize } from '@/lib/base/text'
import { conversationName, lastMessagePreview } from '@/lib/chat/inbox'
import type { ConversationRow } from '@/lib/chat/records'
import { TimeAgo } from '../messages/TimeAgo'

interface ConversationItemProps {
  conversation: ConversationRow
  /**
   * Tints the row and sets aria-current. When false, the attribute is left out altogether.
   */
  selected: boolean
  pinned: boolean
  onSelect: () => void
  /**
   * Called by both the pin button and the context menu. It carries no target state, so the owner
   * must work out the new one from what it holds.
   */
  onTogglePin: () => void
}

/**
 * Gives an unsent message the shape of a last message, so that both are worded by the same
 * function. Of the attachment only its type is passed on, and null where there is none. The
 * sender's name is null as well.
 */
const unsentPreview = ({ body, attachment }: OutgoingMessage) =>
  lastMessagePreview({
    type: 'direct',
    last_message: { body, attachment_type: attachment?.type ?? null, sender_name: null },
  })

/** One conversation of the list: with whom, what was said last, and what is still to be read. */
export function ConversationItem({ conversation, selected, pinned, onSelect, onTogglePin }: ConversationItemProps) {
  // The dot and the bold name follow unread, while the badge follows unread_count. A conversation
  // marked unread with a count of 0 therefore shows the dot without a number. The default covers a
  // row that comes without a count.
  const { type, client, members_count, last_message_at, unread, unread_count = 0 } = conversation
  const name = conversationName(conversation)
  // The user's id is turned into a string for the lookup. The fallback lets the hook run on every
  // render, as hooks must, even when there is no user.
  const unsent = useUnsentMessage(conversation.id, String(useAuth().user?.id ?? ''))
  // The button and the menu show what a press will do, so a pinned conversation gets the
  // crossed-out pin. The small pin beside the name shows the present state and does not use this.
  const PinIcon = pinned ? PinOff : Pin
  // Prefix for the ids of the name, unread, time and last parts, which aria-labelledby joins into
  // the button's spoken name. It must differ between rows, or one row would be read with another's
  // text. The unread and time parts are not always rendered; an id without an element is simply
  // skipped, so a read conversation is announced by its name, time and preview.
  const id = useId()
  return (
    <ContextMenu>
      <ContextMenuTrigger asChild>
        <div
          className={cn(
            'group relative flex items-center transition-colors hover:bg-accent/60',
            selected && 'bg-primary/5 hover:bg-primary/8',
          )}
        >
          <button
            type="button"
            aria-current={selected || undefined}
            // The time comes first only for the layout.
            aria-labelledby={['name', 'unread', 'time', 'last'].map((part) => `${id}-${part}`).join(' ')}
            onClick={onSelect}
            className="flex min-w-0 flex-1 items-center gap-3 py-2.5 pr-4 pl-4 text-left -outline-offset-2 touch:pr-0"
          >
            <span className="relative shrink-0">
              {type === 'group' ? (
                <span className="grid size-10 place-items-center rounded-full bg-muted text-muted-foreground">
                  <Users className="size-4.5" aria-hidden />
                </span>
              ) : (
                <Avatar size="lg" name={name} initials={initialsOf(client?.full_name, '?')} src={client?.avatar_url} />
              )}
              {unread && (
                <span className="absolute top-0 right-0 size-2.5 rounded-full bg-primary ring-2 ring-card">
                  <span id={`${id}-unread`} className="sr-only">
                    Unread
                  </span>
                </span>
              )}
            </span>
            <span className="min-w-0 flex-1">
              {/* A long name flows around the time. Only one that nobody bears ends at the fifth line. */}
              <span className="block max-h-25 overflow-hidden leading-5">
                {last_message_at && (
                  <span id={`${id}-time`} className="float-right ml-2 text-caption text-muted-foreground leading-5">
                    <TimeAgo moment={last_message_at} />
                  </span>
                )}
                <span
                  id={`${id}-name`}
                  title={name}
                  className={cn('wrap-anywhere text-sm leading-5', unread ? 'font-semibold' : 'font-medium')}
                >
                  {name}
                </span>
                {pinned && (
                  <Pin aria-label="Pinned" className="mb-0.5 ml-1.5 inline size-3 rotate-45 text-muted-foreground" />
                )}
              </span>
              <span id={`${id}-last`} className="mt-0.5 flex items-center gap-2">
                <span className={cn('min-w-0 flex-1 truncate text-dense', !unread && 'text-muted-foreground')}>
                  {unsent ? (
                    <span className="text-destructive">Not sent: {unsentPreview(unsent)}</span>
                  ) : (
                    <>
                      {Boolean(members_count) && `${pluralize(members_count!, 'member')} · `}
                      {lastMessagePreview(conversation)}
                    </>
                  )}
                </span>
                {unread_count > 0 && (
                  <Badge variant="default" className="h-4.5 min-w-4.5 justify-center px-1.5 text-caption">
                    {unread_count}
                  </Badge>
                )}
              </span>
            </span>
          </button>
          <button
            type="button"
            title={pinned ? 'Unpin' : 'Pin to top'}
            aria-label={`${pinned ? 'Unpin' : 'Pin to top'}: ${name}`}
            onClick={onTogglePin}
            className="absolute right-3 bottom-2 grid size-6 place-items-center rounded-[6px] bg-card text-muted-foreground opacity-0 shadow-hairline hover:text-foreground focus-visible:opacity-100 group-hover:opacity-100 touch:static touch:size-11 touch:bg-transparent touch:opacity-100 touch:shadow-none"
          >
            <PinIcon className="size-3.5" />
          </button>
        </div>
      </ContextMenuTrigger>
      <ContextMenuContent>
        <ContextMenuItem onSelect={onTogglePin}>
          <PinIcon /> {pinned ? 'Unpin conversation' : 'Pin to top'}
        </ContextMenuItem>
      </ContextMenuContent>
    </ContextMenu>
  )
}

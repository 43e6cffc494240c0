import { ArrowDown } from 'lucide-react'
import { memo, type ReactNode, useEffect, useMemo, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import type { OutgoingMessage } from '@/hooks/chat/outbox'
import { useReadMarking } from '@/hooks/chat/useReadMarking'
import { useThreadScroll } from '@/hooks/chat/useThreadScroll'
import type { ChatMessage } from '@/lib/chat/records'
import { type ChatListItem, groupChatListItems, readingKey } from '@/lib/chat/thread'
import { OutgoingBubble } from './OutgoingBubble'

/** So many more are rendered whenever the first one comes into view. */
const PAGE = 40

interface ThreadMessagesProps {
  conversationId: string
  messages: readonly ChatMessage[]
  /** Stands for messages that are not there yet, or could not be loaded. What is on its way still shows. */
  missing: ReactNode
  outgoing: readonly OutgoingMessage[]
  search: { query: string; activeId: string | null }
  /** Keep it the same function between renders, or all messages are rendered anew. */
  renderItem: (item: ChatListItem) => ReactNode
}

/** The messages of a conversation, the newest in view. */
export function ThreadMessages({
  conversationId,
  messages,
  missing,
  outgoing,
  search,
  renderItem,
}: ThreadMessagesProps) {
  const frame = useRef<HTMLDivElement>(null)
  const items = useMemo(() => groupChatListItems(messages), [messages])
  const [renderedCount, setRenderedCount] = useState(PAGE)
  const hitAt = search.activeId === null ? -1 : items.findIndex((item) => holds(item, search.activeId!))
  const first = Math.max(0, Math.min(items.length - renderedCount, hitAt < 0 ? items.length : hitAt - PAGE / 4))

  const newest = outgoing.at(-1) ?? messages.at(-1)
  const { handleScroll, toEnd, hasNewBelow } = useThreadScroll(frame, {
    newestId: newest?.id,
    isJustWritten: outgoing.length > 0,
    isSearching: search.query !== '',
    activeHitId: search.activeId,
  })
  useReadMarking(frame, conversationId, missing ? null : readingKey(conversationId, messages))

  return (
    <div className="relative flex min-h-0 flex-1 flex-col">
      <div
        ref={frame}
        onScroll={handleScroll}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
        tabIndex={0}
        role="log"
        aria-label="Messages"
        className="flex min-h-0 flex-1 flex-col-reverse overflow-y-auto overscroll-contain px-4 py-3 outline-offset-[-2px] phone:px-3"
      >
        <div className="flex flex-col">
          {first > 0 && <EarlierMark onSeen={() => setRenderedCount(items.length - first + PAGE)} />}
          {missing}
          {!missing && items.length + outgoing.length === 0 && (
            <p className="py-10 text-center text-muted-foreground">No messages yet. Say hello! 👋</p>
          )}
          {items.slice(first).map((item, index, shown) => (
            <div
              key={keyOf(item)}
              data-message={item.kind === 'message' ? item.message.id : undefined}
              className={index === 0 ? undefined : continues(item, shown[index - 1]) ? 'mt-1.5' : 'mt-4'}
            >
              <Item item={item} render={renderItem} />
            </div>
          ))}
          {outgoing.map((message) => (
            <div key={message.id} className="mt-1.5">
              <OutgoingBubble message={message} />
            </div>
          ))}
        </div>
      </div>
      {hasNewBelow && (
        <Button
          variant="outline"
          size="sm"
          className="absolute bottom-3 left-1/2 -translate-x-1/2 rounded-full shadow-float"
          onClick={() => toEnd()}
        >
          <ArrowDown />
          New messages
        </Button>
      )}
    </div>
  )
}

const messagesOf = (item: ChatListItem) => (item.kind === 'message' ? [item.message] : item.messages)
const holds = (item: ChatListItem, messageId: string) => messagesOf(item).some(({ id }) => id === messageId)
const keyOf = (item: ChatListItem) => (item.kind === 'message' ? item.message : item.messages[0]).id

/** Whether somebody goes on writing, one plain message after another. */
const continues = (item: ChatListItem, before: ChatListItem | undefined) =>
  item.kind === 'message' && before?.kind === 'message' && item.message.sender_type === before.message.sender_type

/** Rendered again only when its messages changed; the list around is made anew with each response of the server. */
const Item = memo(
  function Item({ item, render }: { item: ChatListItem; render: (item: ChatListItem) => ReactNode }) {
    return render(item)
  },
  (before, after) => {
    const [old, now] = [messagesOf(before.item), messagesOf(after.item)]
    return before.render === after.render && old.length === now.length && old.every((one, at) => one === now[at])
  },
)

/** Stands above the first message rendered, and asks for earlier ones when it is nearly reached. */
function EarlierMark({ onSeen }: { onSeen: () => void }) {
  const mark = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const observer = new IntersectionObserver((entries) => entries.some((entry) => entry.isIntersecting) && onSeen(), {
      root: mark.current!.closest('[role="log"]'),
      rootMargin: '600px 0px 0px',
    })
    observer.observe(mark.current!)
    return () => observer.disconnect()
  }, [onSeen])
  return <div ref={mark} className="h-px" />
}

import { useEffect, useRef } from 'react'
import { Spinner } from '@/components/ui/Spinner'
import { useAssistantActions } from '@/hooks/assistant/useAssistantActions'
import type { AssistantMessage } from '@/lib/assistant/records'
import { boldSpans } from '@/lib/assistant/threads/turns'
import { cn } from '@/lib/base/classes'
import { AssistantActionCard } from './AssistantActionCard'

interface AssistantMessagesProps {
  threadId: string
  messages: AssistantMessage[]
  /** An answer is awaited. */
  isAnswering: boolean
}

/** What was asked, answered and prepared, the newest at the end and in view. */
export function AssistantMessages({ threadId, messages, isAnswering }: AssistantMessagesProps) {
  const end = useRef<HTMLDivElement>(null)
  const isOpened = useRef(false)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new turn, or the wait for one, brings the end into view.
  useEffect(() => {
    // A thread opens at its end, without a ride through all of it.
    end.current?.scrollIntoView?.({ behavior: isOpened.current ? 'smooth' : 'instant', block: 'end' })
    isOpened.current = true
  }, [messages.length, isAnswering])

  return (
    <div className="flex flex-col gap-3">
      <ol className="flex flex-col gap-3">
        {messages.map((message) => (
          <li key={message.id} className="flex flex-col gap-2">
            <Turn message={message} />
            <Actions threadId={threadId} actions={message.actions} />
          </li>
        ))}
      </ol>
      {isAnswering && (
        <p role="status" className="flex max-w-[88%] items-center gap-2 self-start rounded-panel bg-muted px-3 py-2">
          <Spinner /> looking it up
        </p>
      )}
      <div ref={end} />
    </div>
  )
}

function Turn({ message: { role, content, lookups } }: { message: AssistantMessage }) {
  const isMine = role === 'user'
  return (
    <div
      className={cn(
        'wrap-anywhere max-w-[88%] whitespace-pre-wrap rounded-panel px-3 py-2',
        isMine ? 'self-end bg-primary text-primary-foreground' : 'self-start bg-muted',
      )}
    >
      {isMine ? content : renderAssistantText(content)}
      {lookups.length > 0 && <p className="mt-1.5 text-muted-foreground text-xs">looked up: {lookups.join(', ')}</p>}
    </div>
  )
}

/** An answer with its bold words; everything else in it is text, never markup. */
export const renderAssistantText = (text: string) =>
  boldSpans(text).map((span, index) => (span.bold ? <strong key={index}>{span.text}</strong> : span.text))

function Actions({
  threadId,
  actions = [],
}: Pick<AssistantMessagesProps, 'threadId'> & Pick<AssistantMessage, 'actions'>) {
  return actions.map((action) => <Action key={action.id} threadId={threadId} action={action} />)
}

function Action({ threadId, action }: { threadId: string; action: NonNullable<AssistantMessage['actions']>[number] }) {
  const { apply, discard } = useAssistantActions(threadId)
  return (
    <AssistantActionCard
      action={action}
      busy={apply.isPending || discard.isPending}
      onApply={() => apply.mutate(action.id)}
      onDiscard={() => discard.mutate(action.id)}
    />
  )
}

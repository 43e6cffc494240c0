import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import type { useDirectConversation } from '@/hooks/chat/useDirectConversation'

/** Stands in the place of a conversation that isn't there yet, or can't be had. */
export function OpeningChat({ chat }: { chat: ReturnType<typeof useDirectConversation> }) {
  return (
    <div className="m-auto text-muted-foreground">
      {chat.isUnavailable ? (
        'Chat unavailable'
      ) : chat.listError ? (
        <LoadFailed what="The chat" error={chat.listError} onRetry={chat.retry} busy={chat.isFetching} />
      ) : (
        <Spinner label="Opening the chat" className="size-5" />
      )}
    </div>
  )
}

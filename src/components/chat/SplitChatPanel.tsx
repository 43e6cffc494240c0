/*
 * Shows one client's direct conversation in a bordered panel. useDirectConversation looks the
 * conversation up by clientId. Until it yields one, OpeningChat gets the hook's whole result, and
 * a small header keeps the close and collapse buttons within reach. After that ChatThread takes
 * over the panel, along with the same buttons' handlers.
 */
import { useEffect, useEffectEvent } from 'react'
import { useDirectConversation } from '@/hooks/chat/useDirectConversation'
import { toast } from '@/hooks/toast'
import { CloseChatButton, CollapseButton } from './ChatHeader'
import { ChatThread } from './ChatThread'
import { OpeningChat } from './OpeningChat'

export interface SplitChatPanelProps {
  clientId: string
  onClose: () => void
  onCollapse?: () => void
  /** Hears which conversation is shown. */
  onConversation?: (conversationId: string) => void
  /** The submission being answered. */
  replyTo?: string
}

/** The client's conversation beside their page. */
export function SplitChatPanel({ clientId, onClose, onCollapse, onConversation, replyTo }: SplitChatPanelProps) {
  const chat = useDirectConversation({
    clientId,
    wanted: true,
    onFailed: () => toast.error('Could not open the conversation with this client.'),
  })
  const { conversation } = chat
  const conversationId = conversation?.id
  const tellConversation = useEffectEvent((id: string) => onConversation?.(id))
  // Runs again when the id changes, not when the parent passes a new onConversation. The effect
  // event calls the latest callback without being a dependency, so an inline function from the
  // parent does not cause repeated calls.
  useEffect(() => {
    if (conversationId) tellConversation(conversationId)
  }, [conversationId])

  return (
    <div className="flex min-h-0 flex-1 flex-col overflow-hidden rounded-panel border border-border bg-card shadow-hairline">
      {conversation ? (
        <ChatThread conversation={conversation} inSplit onClose={onClose} onCollapse={onCollapse} replyTo={replyTo} />
      ) : (
        <>
          <header className="flex items-center justify-end gap-1 border-b p-2">
            {onCollapse && <CollapseButton onClick={onCollapse} />}
            <CloseChatButton onClick={onClose} />
          </header>
          <OpeningChat chat={chat} />
        </>
      )}
    </div>
  )
}

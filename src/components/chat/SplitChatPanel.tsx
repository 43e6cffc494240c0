import { PanelLeftClose, X } from 'lucide-react'
import { Button } from '@/components/ui/Button'

export interface SplitChatPanelProps {
  clientId: string
  onClose: () => void
  onCollapse?: () => void
  onConversation?: (conversationId: string) => void
  /** The submission being answered. */
  replyTo?: string
}

/** Stands where the client's conversation will be. */
export function SplitChatPanel({ onClose, onCollapse }: SplitChatPanelProps) {
  return (
    <div className="flex min-h-0 flex-1 flex-col rounded-panel border border-border bg-card shadow-hairline">
      <header className="flex items-center gap-1 border-border border-b p-2 pl-4">
        <h2 className="mr-auto font-semibold text-[13.5px]">Chat</h2>
        {onCollapse && (
          <Button variant="ghost" size="icon-sm" title="Fold the chat away" onClick={onCollapse}>
            <PanelLeftClose />
          </Button>
        )}
        <Button variant="ghost" size="icon-sm" aria-label="Close chat" onClick={onClose}>
          <X />
        </Button>
      </header>
      <p className="m-auto text-muted-foreground">The chat is being prepared.</p>
    </div>
  )
}

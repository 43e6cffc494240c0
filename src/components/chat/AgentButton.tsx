/*
 * Offers a button that opens the assistant panel with one client as its subject. The panel's code
 * is loaded separately and rendered from the first opening on; opening runs in a transition, so
 * React can keep the current screen while that code arrives.
 */
import { Sparkles } from 'lucide-react'
import { Suspense, startTransition } from 'react'
import { Button } from '@/components/ui/Button'
import { preloadable } from '@/components/ui/preloadable'
import { useDialog } from '@/hooks/useDialog'
import type { ConversationRow } from '@/lib/chat/records'

const AssistantPanel = preloadable(async () => (await import('@/components/assistant/AssistantPanel')).AssistantPanel)

interface AgentButtonProps {
  clientId: string
  /**
   * Can be missing. The panel is then given the name 'Client', and the same happens when full_name
   * is empty.
   */
  client: ConversationRow['client']
  compact: boolean
}

/** Asks the assistant about the client who is written to. */
export function AgentButton({ clientId, client, compact }: AgentButtonProps) {
  const panel = useDialog()
  return (
    <>
      <Button
        variant="ghost"
        size={compact ? 'icon-sm' : 'sm'}
        aria-label="Agent"
        title="Agent: ask about this client, or give it a task"
        onClick={() => startTransition(() => panel.show())}
      >
        <Sparkles />
        {!compact && <span className="@max-lg:hidden">Agent</span>}
      </Button>
      <Suspense>
        {panel.wasOpened && (
          <AssistantPanel {...panel.props} client={{ id: clientId, name: client?.full_name || 'Client' }} />
        )}
      </Suspense>
    </>
  )
}

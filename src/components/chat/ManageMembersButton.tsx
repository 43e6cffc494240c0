import { UserCog } from 'lucide-react'
import { Suspense, startTransition, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { preloadable } from '@/components/ui/preloadable'
import { conversationName } from '@/lib/chat/inbox'
import type { ConversationRow } from '@/lib/chat/records'

const GroupMembersSheet = preloadable(async () => (await import('./GroupMembersSheet')).GroupMembersSheet)

export function ManageMembersButton({ conversation, compact }: { conversation: ConversationRow; compact: boolean }) {
  /** Null until it is first needed. */
  const [isOpen, setIsOpen] = useState<boolean | null>(null)
  return (
    <>
      <Button
        variant="ghost"
        size={compact ? 'icon-sm' : 'sm'}
        aria-label="Manage members"
        title="Manage members"
        onClick={() => startTransition(() => setIsOpen(true))}
      >
        <UserCog />
        {!compact && 'Manage'}
      </Button>
      <Suspense>
        {isOpen !== null && (
          <GroupMembersSheet
            open={isOpen}
            onOpenChange={setIsOpen}
            conversationId={conversation.id}
            groupName={conversationName(conversation)}
          />
        )}
      </Suspense>
    </>
  )
}

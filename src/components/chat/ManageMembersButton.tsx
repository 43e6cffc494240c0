/*
 * A button that opens the member sheet of a group, whose code is imported on demand. Nothing of
 * the sheet is rendered before the first opening.
 */
import { UserCog } from 'lucide-react'
import { Suspense, startTransition } from 'react'
import { Button } from '@/components/ui/Button'
import { preloadable } from '@/components/ui/preloadable'
import { useDialog } from '@/hooks/useDialog'
import { conversationName } from '@/lib/chat/inbox'
import type { ConversationRow } from '@/lib/chat/records'

const GroupMembersSheet = preloadable(async () => (await import('./GroupMembersSheet')).GroupMembersSheet)

export function ManageMembersButton({ conversation, compact }: { conversation: ConversationRow; compact: boolean }) {
  const members = useDialog()
  // Opening inside a transition lets React keep the button on screen as it is while the sheet's
  // module loads. The condition is wasOpened, not the open state, which reaches the sheet through
  // members.props.
  return (
    <>
      <Button
        variant="ghost"
        size={compact ? 'icon-sm' : 'sm'}
        aria-label="Manage members"
        title="Manage members"
        onClick={() => startTransition(() => members.show())}
      >
        <UserCog />
        {!compact && 'Manage'}
      </Button>
      <Suspense>
        {members.wasOpened && (
          <GroupMembersSheet
            {...members.props}
            conversationId={conversation.id}
            groupName={conversationName(conversation)}
          />
        )}
      </Suspense>
    </>
  )
}

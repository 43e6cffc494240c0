import { NotebookPen } from 'lucide-react'
import { Suspense, startTransition, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { preloadable } from '@/components/ui/preloadable'
import { useOrgId } from '@/hooks/core/useOrgId'

const ClientNoteDialog = preloadable(
  async () => (await import('@/components/client/ClientNoteDialog')).ClientNoteDialog,
)

/** What came up in the conversation goes into the client's file. */
export function AddNoteButton({ clientId, compact }: { clientId: string; compact: boolean }) {
  const orgId = useOrgId()
  /** Null until it is first needed. */
  const [isOpen, setIsOpen] = useState<boolean | null>(null)
  return (
    <>
      <Button
        variant="ghost"
        size={compact ? 'icon-sm' : 'sm'}
        aria-label="Add note"
        title="Add a note to the client's file"
        onClick={() => startTransition(() => setIsOpen(true))}
      >
        <NotebookPen />
        {!compact && 'Add note'}
      </Button>
      <Suspense>
        {isOpen !== null && (
          <ClientNoteDialog open={isOpen} onOpenChange={setIsOpen} clientId={clientId} orgId={orgId} />
        )}
      </Suspense>
    </>
  )
}

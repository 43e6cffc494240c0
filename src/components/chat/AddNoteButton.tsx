/*
 * Offers a button that opens the note dialog for one client. The dialog's code is loaded apart
 * from the button's, and nothing of it is rendered until the dialog has been opened once.
 */
import { NotebookPen } from 'lucide-react'
import { Suspense, startTransition } from 'react'
import { Button } from '@/components/ui/Button'
import { preloadable } from '@/components/ui/preloadable'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useDialog } from '@/hooks/useDialog'

/**
 * The module exports the dialog by name, so the loader picks it out. A static import elsewhere in
 * this file would undo the split.
 */
const ClientNoteDialog = preloadable(
  async () => (await import('@/components/client/ClientNoteDialog')).ClientNoteDialog,
)

/** What came up in the conversation goes into the client's file. */
export function AddNoteButton({ clientId, compact }: { clientId: string; compact: boolean }) {
  const orgId = useOrgId()
  const note = useDialog()
  return (
    <>
      <Button
        variant="ghost"
        size={compact ? 'icon-sm' : 'sm'}
        aria-label="Add note"
        title="Add a note to the client's file"
        onClick={() => startTransition(() => note.show())}
      >
        <NotebookPen />
        {!compact && <span className="@max-lg:hidden">Add note</span>}
      </Button>
      <Suspense>{note.wasOpened && <ClientNoteDialog {...note.props} clientId={clientId} orgId={orgId} />}</Suspense>
    </>
  )
}

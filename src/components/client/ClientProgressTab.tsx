/*
 * Shows the progress dashboard and puts a button in its toolbar that opens the client's notes over
 * it. Both parts are loaded by dynamic import, and the dialog isn't rendered until it was first
 * opened.
 */
import { NotebookPen } from 'lucide-react'
import { Suspense, startTransition } from 'react'
import { Button } from '@/components/ui/Button'
import { preloadable } from '@/components/ui/preloadable'
import { useDialog } from '@/hooks/useDialog'
import type { Client } from '@/lib/client/records'

const ProgressDashboard = preloadable(
  async () => (await import('@/components/progress/ProgressDashboard')).ProgressDashboard,
)
const ClientNotesDialog = preloadable(async () => (await import('./notes/ClientNotesDialog')).ClientNotesDialog)

interface ClientProgressTabProps {
  client: Client
  /**
   * Passed on to the notes dialog; the tab doesn't call it itself.
   */
  onAddNote: () => void
}

/** The client's progress, with their notes at hand. */
export function ClientProgressTab({ client, onAddNote }: ClientProgressTabProps) {
  const notes = useDialog()
  // Dashboard and dialog take the same pair of ids, so it is built once and spread into both.
  const person = { clientId: client.id, orgId: client.org_id }
  return (
    <>
      <ProgressDashboard
        {...person}
        gender={client.gender}
        toolbar={
          <Button variant="outline" onClick={() => startTransition(() => notes.show())}>
            <NotebookPen />
            View Notes
          </Button>
        }
      />
      <Suspense>{notes.wasOpened && <ClientNotesDialog {...notes.props} {...person} onAddNote={onAddNote} />}</Suspense>
    </>
  )
}

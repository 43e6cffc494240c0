/*
 * Links two dialogs loaded on demand: the chat summary, and the client note that it can fill in.
 * The hook returns a function that opens the first and the elements that the caller must render
 * for either to appear.
 */
import { Suspense, startTransition } from 'react'
import { preloadable } from '@/components/ui/preloadable'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useDialog } from '@/hooks/useDialog'

const ChatSummaryDialog = preloadable(async () => (await import('./ChatSummaryDialog')).ChatSummaryDialog)
const ClientNoteDialog = preloadable(
  async () => (await import('@/components/client/ClientNoteDialog')).ClientNoteDialog,
)

/** The summary of a client's chat, and the note that it can become. */
export function useSummaryToNote(conversationId: string, clientId: string | null) {
  const orgId = useOrgId()
  const summary = useDialog()
  const note = useDialog<{ title: string; content: string }>()

  function saveAsNote(title: string, content: string) {
    // The summary closes at once, outside the transition, so it does not wait for the note
    // dialog's code.
    summary.close()
    startTransition(() => note.show({ title, content }))
  }

  // Without a client there is nobody to file a note under, so neither dialog is rendered, and
  // summarize then shows nothing.
  const dialogs = clientId && (
    <Suspense>
      {summary.wasOpened && (
        <ChatSummaryDialog {...summary.props} conversationId={conversationId} onSaveAsNote={saveAsNote} />
      )}
      {note.wasOpened && <ClientNoteDialog {...note.props} clientId={clientId} orgId={orgId} initial={note.subject} />}
    </Suspense>
  )
  return { summarize: () => startTransition(() => summary.show()), dialogs }
}

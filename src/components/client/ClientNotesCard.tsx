/*
 * Shows a client's notes in a card and opens a note for editing when its row is clicked. The
 * clicked note goes into the useDialog state and comes back as the dialog's editingNote. Loading,
 * failed and empty states stand above the list, which simply has no rows then. Rows the reader may
 * not change are plain text.
 */
import { NotebookPen, Pin } from 'lucide-react'
import { Suspense, startTransition } from 'react'
import { Card, CardHeader, CardTitle } from '@/components/ui/Card'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { preloadable } from '@/components/ui/preloadable'
import { Skeleton } from '@/components/ui/Skeleton'
import { useClientNotes } from '@/hooks/client/useClientNotes'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { type ClientNote, NOTE_CATEGORIES } from '@/lib/client/notes'

/**
 * The dialog comes through a dynamic import, and the Suspense below covers the wait for it.
 */
const ClientNoteDialog = preloadable(async () => (await import('./ClientNoteDialog')).ClientNoteDialog)

export function ClientNotesCard({ clientId, orgId }: { clientId: string; orgId: string }) {
  const notes = useClientNotes(clientId)
  // The dialog isn't rendered until wasOpened is set. The card offers no way to start a new note,
  // so show gets an existing one.
  const editor = useDialog<ClientNote>()

  return (
    <Card>
      <CardHeader>
        <CardTitle>Notes</CardTitle>
      </CardHeader>
      {notes.isLoading && <Skeleton className="mx-4 mb-4 h-16" />}
      {notes.isLoadingError && <LoadFailed what="Notes" inline onRetry={notes.refetch} className="px-4 pb-4" />}
      {notes.data?.length === 0 && (
        <EmptyState
          icon={<NotebookPen />}
          title="No notes yet"
          description="Write down what you want to remember about this client."
          className="pt-2"
        />
      )}
      <ul className="divide-y divide-border">
        {notes.data?.map((note) => (
          <li key={note.id}>
            <NoteRow note={note} onOpen={() => startTransition(() => editor.show(note))} />
          </li>
        ))}
      </ul>
      <Suspense>
        {editor.wasOpened && (
          <ClientNoteDialog {...editor.props} clientId={clientId} orgId={orgId} editingNote={editor.subject} />
        )}
      </Suspense>
    </Card>
  )
}

function NoteRow({ note, onOpen }: { note: ClientNote; onOpen: () => void }) {
  // A category that isn't in the list gives undefined and is left out of the details.
  const category = NOTE_CATEGORIES.find(({ value }) => value === note.category)?.label
  // Dropping missing parts before the join avoids stray separators: without a category, the day
  // and the author's name still stand with a single dot between them.
  const details = [formatDayLabel(note.created_at), category, note.author?.name].filter(Boolean)
  // Only an explicit false locks the row; a note without can_change stays a button.
  const isReadOnly = note.can_change === false
  const text = (
    <>
      <span className="flex items-center gap-1.5 text-muted-foreground text-xs">
        {note.pinned && <Pin role="img" aria-label="Pinned" className="size-3.5" />}
        {details.join(' · ')}
      </span>
      {note.title && <span className="mt-1 block font-medium text-dense">{note.title}</span>}
      {/* A note that doesn't open is shown whole. */}
      <span
        className={cn(
          'mt-0.5 whitespace-pre-line text-dense [overflow-wrap:anywhere]',
          isReadOnly ? 'block' : 'line-clamp-4',
        )}
      >
        {note.content}
      </span>
    </>
  )
  if (isReadOnly) return <div className="px-4 py-3">{text}</div>
  return (
    <button type="button" onClick={onOpen} className="w-full px-4 py-3 text-left hover:bg-accent/50">
      {text}
    </button>
  )
}

import { NotebookPen, Pin } from 'lucide-react'
import { Suspense, startTransition, useState } from 'react'
import { Card, CardHeader, CardTitle } from '@/components/ui/Card'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { preloadable } from '@/components/ui/preloadable'
import { Skeleton } from '@/components/ui/Skeleton'
import { useClientNotes } from '@/hooks/client/useClientNotes'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { type ClientNote, NOTE_CATEGORIES } from '@/lib/client/notes'

const ClientNoteDialog = preloadable(async () => (await import('./ClientNoteDialog')).ClientNoteDialog)

export function ClientNotesCard({ clientId, orgId }: { clientId: string; orgId: string }) {
  const notes = useClientNotes(clientId)
  /** Nothing until a note is first opened. */
  const [editor, setEditor] = useState<{ isOpen: boolean; note: ClientNote }>()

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
            <NoteRow note={note} onOpen={() => startTransition(() => setEditor({ isOpen: true, note }))} />
          </li>
        ))}
      </ul>
      <Suspense>
        {editor && (
          <ClientNoteDialog
            open={editor.isOpen}
            onOpenChange={(isOpen) => setEditor({ ...editor, isOpen })}
            clientId={clientId}
            orgId={orgId}
            editingNote={editor.note}
          />
        )}
      </Suspense>
    </Card>
  )
}

function NoteRow({ note, onOpen }: { note: ClientNote; onOpen: () => void }) {
  const category = NOTE_CATEGORIES.find(({ value }) => value === note.category)?.label
  const details = [formatDayLabel(note.created_at), category, note.author?.name].filter(Boolean)
  return (
    <button type="button" onClick={onOpen} className="w-full px-4 py-3 text-left hover:bg-accent/50">
      <span className="flex items-center gap-1.5 text-muted-foreground text-xs">
        {note.pinned && <Pin role="img" aria-label="Pinned" className="size-3.5" />}
        {details.join(' · ')}
      </span>
      {note.title && <span className="mt-1 block font-medium text-dense">{note.title}</span>}
      <span className="mt-0.5 line-clamp-4 whitespace-pre-line text-dense">{note.content}</span>
    </button>
  )
}

/*
 * Lists the AI's proposed notes and lets the coach reject one, add it as it stands, or edit it
 * first. Each way out ends in a NoteDecision that goes through the one resolve function to the
 * server. The list component holds the id of the note being edited, which decides whether a row is
 * drawn as Suggestion or EditedSuggestion. The typed text lives in EditedSuggestion and is gone
 * once that closes.
 */
import { Check, Pencil, Plus, Sparkles, X } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { Textarea } from '@/components/ui/Textarea'
import {
  type NoteDecision,
  useAiSuggestedNotes,
  useResolveNoteSuggestion,
  useSuggestNotes,
} from '@/hooks/assistant/useAiSuggestedNotes'
import { useKeptItems } from '@/hooks/editing/useKeptItems'
import { usePhoneLayout } from '@/hooks/layout'
import type { AiNoteSuggestion } from '@/lib/assistant/records'

/** Notes that the AI proposes for the client's file. Nothing gets there before the coach says so. */
export function SuggestedNotes({ clientId }: { clientId: string }) {
  const suggestions = useAiSuggestedNotes(clientId)
  const lookForNotes = useSuggestNotes(clientId)
  // One mutation serves all rows, so while any decision is being sent, adding and rejecting are
  // disabled on every note.
  const { mutate, isPending } = useResolveNoteSuggestion(clientId)
  // Null while no note is open. A single id means that at most one note can be edited at a time.
  const [editedId, setEditedId] = useState<string | null>(null)
  // The note being edited is kept in the list even if a refetch comes back without it, as when a
  // colleague has decided on it. Otherwise its row would unmount and take the typed text along. It
  // goes once editedId no longer matches.
  const notes = useKeptItems(suggestions.data, ({ id }) => id === editedId)
  // Closes the editor after success, so a failed save leaves the text in place. The id is compared
  // because the decision may be about another row: with A open, adding B must not close A. The
  // updater form reads the id that is open when the answer arrives.
  const resolve = (decision: NoteDecision) =>
    mutate(decision, { onSuccess: () => setEditedId((open) => (open === decision.suggestionId ? null : open)) })

  return (
    <section className="flex flex-col gap-3">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <h3 className="font-semibold text-heading">Suggested notes</h3>
        <Button variant="outline" size="sm" busy={lookForNotes.isPending} onClick={() => lookForNotes.mutate({})}>
          <Sparkles />
          Look for any
        </Button>
      </div>
      {suggestions.isLoading && <Spinner label="Loading" className="mx-auto text-muted-foreground" />}
      {suggestions.isLoadingError && (
        <LoadFailed inline what="The suggested notes" error={suggestions.error} onRetry={suggestions.refetch} />
      )}
      {notes?.length === 0 && <p className="text-muted-foreground text-sm">No suggestions waiting.</p>}
      <ul className="flex flex-col gap-2">
        {notes?.map((note) => (
          <li key={note.id} className="rounded-control border border-border p-3 text-dense">
            {note.id === editedId ? (
              <EditedSuggestion note={note} busy={isPending} onSave={resolve} onCancel={() => setEditedId(null)} />
            ) : (
              <Suggestion
                note={note}
                busy={isPending}
                onResolve={resolve}
                // Another one's edits would be lost.
                canEdit={editedId === null}
                onEdit={() => setEditedId(note.id)}
              />
            )}
          </li>
        ))}
      </ul>
    </section>
  )
}

interface SuggestionProps {
  note: AiNoteSuggestion
  busy: boolean
  onResolve: (decision: NoteDecision) => void
  /**
   * True while no note is being edited. It governs the edit button alone; adding and rejecting
   * follow busy.
   */
  canEdit: boolean
  onEdit: () => void
}

function Suggestion({ note, busy, onResolve, canEdit, onEdit }: SuggestionProps) {
  // On a phone the buttons carry words, elsewhere icons with a title and a label. The names differ
  // between the two, such as "Add note" and "Add to the file", and tests that look for a button by
  // name depend on them.
  const isPhone = usePhoneLayout()
  // Neither this nor add sends any text, just the id and the action. Changed text goes by
  // approved_with_edit.
  const reject = () => onResolve({ suggestionId: note.id, action: 'rejected' })
  const add = () => onResolve({ suggestionId: note.id, action: 'approved' })
  return (
    <>
      <p className="flex flex-wrap items-center gap-2 font-medium">
        {note.title}
        {note.category && <Badge>{note.category}</Badge>}
      </p>
      <p className="wrap-anywhere mt-1 whitespace-pre-line">{note.content}</p>
      {note.evidence && <p className="mt-1 text-muted-foreground text-xs">From: {note.evidence}</p>}
      {isPhone ? (
        <div className="mt-2 flex flex-wrap gap-2">
          <Button variant="ghost" disabled={busy} onClick={reject}>
            Not useful
          </Button>
          <Button variant="outline" disabled={!canEdit} onClick={onEdit}>
            Edit
          </Button>
          <Button disabled={busy} onClick={add}>
            Add note
          </Button>
        </div>
      ) : (
        <div className="mt-1 -mr-1 -mb-1 flex justify-end gap-1">
          <Button
            variant="ghost"
            size="icon-sm"
            title="Not useful"
            aria-label="Not useful"
            disabled={busy}
            onClick={reject}
          >
            <X />
          </Button>
          <Button
            variant="ghost"
            size="icon-sm"
            title="Edit first"
            aria-label="Edit first"
            disabled={!canEdit}
            onClick={onEdit}
          >
            <Pencil />
          </Button>
          <Button
            variant="ghost"
            size="icon-sm"
            title="Add to the file"
            aria-label="Add to the file"
            disabled={busy}
            onClick={add}
          >
            <Plus />
          </Button>
        </div>
      )}
    </>
  )
}

interface EditedSuggestionProps {
  note: AiNoteSuggestion
  busy: boolean
  onSave: (decision: NoteDecision) => void
  onCancel: () => void
}

/**
 * Both fields are read-only while a decision is being sent, so what is on screen stays what was
 * sent.
 */
function EditedSuggestion({ note, busy, onSave, onCancel }: EditedSuggestionProps) {
  // Title and content are copied from the note when editing starts. A refetch that brings a new
  // version of the note doesn't overwrite what was typed.
  const [title, setTitle] = useState(note.title)
  const [content, setContent] = useState(note.content)
  // Compared as typed: an added space counts as a change, and typing the old text back clears it.
  // The guard for unsaved changes goes by this.
  const isDirty = title !== note.title || content !== note.content
  // Content of nothing but spaces can't be saved, while an empty title can. The title is trimmed
  // on saving and the content is sent as typed. Saving without a change still goes out as
  // approved_with_edit.
  return (
    <div className="flex flex-col gap-2">
      <UnsavedChangesGuard when={isDirty} isSaving={busy} />
      <Input aria-label="Title" readOnly={busy} value={title} onChange={(event) => setTitle(event.target.value)} />
      <Textarea
        aria-label="Content"
        rows={3}
        readOnly={busy}
        value={content}
        onChange={(event) => setContent(event.target.value)}
      />
      <div className="flex justify-end gap-2">
        <Button variant="ghost" size="sm" disabled={busy} onClick={onCancel}>
          Cancel
        </Button>
        <Button
          size="sm"
          busy={busy}
          disabled={content.trim() === ''}
          onClick={() =>
            onSave({ suggestionId: note.id, action: 'approved_with_edit', edited: { title: title.trim(), content } })
          }
        >
          <Check />
          Save note
        </Button>
      </div>
    </div>
  )
}

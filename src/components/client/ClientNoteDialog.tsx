/*
 * Creates or edits a coach's note in one form, with editingNote deciding the mode. fieldsOf turns
 * a note into input values, and noteOf turns them back into trimmed values to store; the submit
 * check, the check for unsaved text and the save all build on the latter. FormDialog runs save on
 * submit, and resetOnClose wraps the dialog that is exported. While editing, the footer also holds
 * a delete button that asks before it acts.
 */
import { NotebookPen } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Switch } from '@/components/ui/Switch'
import { Textarea } from '@/components/ui/Textarea'
import { useCreateClientNote, useDeleteClientNote, useUpdateClientNote } from '@/hooks/client/useClientNotes'
import { toast } from '@/hooks/toast'
import { useFormValues } from '@/hooks/useFormValues'
import { changesSince } from '@/lib/base/objects'
import { type ClientNote, NOTE_CATEGORIES, type NoteCategory } from '@/lib/client/notes'

export interface ClientNoteDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  clientId: string
  orgId: string
  /** Nothing for a new note. */
  editingNote?: ClientNote | null
  /** What a new note starts with. */
  initial?: Partial<Pick<ClientNote, 'title' | 'content' | 'category'>>
}

/**
 * Gives every input a defined value, so that all stay controlled. A note with only the content
 * "Hi" becomes an empty title, "general" and not pinned. The default parameter covers undefined
 * but not null.
 */
const fieldsOf = (note: Partial<ClientNote> = {}) => ({
  title: note.title ?? '',
  content: note.content ?? '',
  category: note.category ?? 'general',
  pinned: note.pinned ?? false,
})

/**
 * A title of spaces becomes null, and " Knee " becomes "Knee". Content stays a string, so an empty
 * one can be told by comparing with ''.
 */
const noteOf = (fields: ReturnType<typeof fieldsOf>) => ({
  ...fields,
  title: fields.title.trim() || null,
  content: fields.content.trim(),
})

/** Writes or changes a coach's note on a client. */
export const ClientNoteDialog = resetOnClose(NoteDialog)

/**
 * The export above uses this function before its declaration, which works because function
 * declarations are hoisted; a const arrow function here would throw on load. The rest, dialog,
 * carries open and onOpenChange to FormDialog.
 */
function NoteDialog({ clientId, orgId, editingNote, initial, ...dialog }: ClientNoteDialogProps) {
  // An existing note wins over initial, and ?? also turns a null editingNote into initial or
  // undefined, which fieldsOf can take.
  const form = useFormValues(() => fieldsOf(editingNote ?? initial))
  const { values: fields, change } = form
  const create = useCreateClientNote()
  const update = useUpdateClientNote()
  const note = noteOf(fields)

  // mutateAsync rejects on failure, so the success toast is skipped and the error passes on to
  // FormDialog, which is given this function as onSubmit.
  async function save() {
    if (editingNote) {
      // Both sides go through noteOf, so a trailing space alone is no change. Sending just the
      // differences leaves fields alone that somebody else has changed meanwhile.
      await update.mutateAsync({ id: editingNote.id, clientId, updates: changesSince(noteOf(form.initial), note) })
      toast.success('Note updated', { description: 'Your changes have been saved.' })
    } else {
      // The title stands after the spread so that undefined replaces the null from noteOf.
      await create.mutateAsync({ client_id: clientId, org_id: orgId, ...note, title: note.title ?? undefined })
      toast.success('Note created', { description: 'Your note has been added.' })
    }
  }

  return (
    <FormDialog
      {...dialog}
      icon={<NotebookPen />}
      title={editingNote ? 'Edit Note' : 'New Note'}
      description={editingNote ? 'Update your note below' : 'Add a note for this client'}
      // The text that a new note starts with is not stored either.
      isDirty={editingNote ? form.isDirty : Boolean(note.title || note.content)}
      discardWords={{
        title: 'Discard this note?',
        description: editingNote ? 'Your changes to this note are not saved.' : 'What you typed is not saved.',
      }}
      canSubmit={note.content !== ''}
      right={null}
      onSubmit={save}
      submitLabel={editingNote ? 'Save Changes' : 'Create Note'}
      footerAction={
        editingNote && (
          <DeleteNote id={editingNote.id} clientId={clientId} onDeleted={() => dialog.onOpenChange(false)} />
        )
      }
    >
      <Field label="Title (optional)">
        {(field) => (
          <Input
            {...field}
            value={fields.title}
            placeholder="e.g., Session Notes 02/15"
            onChange={(event) => change({ title: event.target.value })}
          />
        )}
      </Field>
      <Field label="Content *">
        {(field) => (
          <Textarea
            {...field}
            rows={6}
            required
            value={fields.content}
            placeholder="Write your note here..."
            onChange={(event) => change({ content: event.target.value })}
          />
        )}
      </Field>
      <div className="flex items-end gap-4">
        <Field label="Category" className="flex-1">
          {(field) => (
            <NativeSelect
              {...field}
              value={fields.category}
              options={NOTE_CATEGORIES}
              onChange={(category) => change({ category: category as NoteCategory })}
            />
          )}
        </Field>
        <Label className="flex h-9 items-center gap-2 touch:h-11">
          <Switch checked={fields.pinned} onCheckedChange={(pinned) => change({ pinned })} />
          Pin to top
        </Label>
      </div>
    </FormDialog>
  )
}

/**
 * Deletes in two steps within the footer, without a second dialog. isAsking swaps the first button
 * for the question, and a running request disables Keep, so the question can't be dismissed
 * halfway.
 */
function DeleteNote({ id, clientId, onDeleted }: { id: string; clientId: string; onDeleted: () => void }) {
  const [isAsking, setIsAsking] = useState(false)
  const remove = useDeleteClientNote()

  // Runs only after the server has confirmed; the parent then closes the dialog. On failure the
  // question stays open for another try.
  function handleDeleted() {
    toast.success('Note deleted', { description: 'The note has been removed.' })
    onDeleted()
  }

  // This click deletes nothing yet. The question then puts the focus on Keep, so pressing Enter
  // once more backs out instead of deleting.
  if (!isAsking) {
    return (
      <Button variant="ghost" className="-ml-2 text-destructive" onClick={() => setIsAsking(true)}>
        Delete
      </Button>
    )
  }
  return (
    <div role="alert" className="flex items-center gap-2 text-dense">
      Delete this note?
      <Button
        variant="destructive"
        size="sm"
        busy={remove.isPending}
        onClick={() => remove.mutate({ id, clientId }, { onSuccess: handleDeleted })}
      >
        Delete
      </Button>
      <Button autoFocus variant="ghost" size="sm" disabled={remove.isPending} onClick={() => setIsAsking(false)}>
        Keep
      </Button>
    </div>
  )
}

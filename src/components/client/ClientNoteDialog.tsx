import { NotebookPen } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/components/ui/Dialog'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { Switch } from '@/components/ui/Switch'
import { Textarea } from '@/components/ui/Textarea'
import { UnsavedChangesGuard } from '@/components/ui/UnsavedChangesGuard'
import { useCreateClientNote, useDeleteClientNote, useUpdateClientNote } from '@/hooks/client/useClientNotes'
import { toast } from '@/hooks/toast'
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

const fieldsOf = (note: Partial<ClientNote> = {}) => ({
  title: note.title ?? '',
  content: note.content ?? '',
  category: note.category ?? 'general',
  pinned: note.pinned ?? false,
})

/** Writes or changes a coach's note on a client. */
export function ClientNoteDialog({ open, onOpenChange, clientId, orgId, editingNote, initial }: ClientNoteDialogProps) {
  const [fields, setFields] = useState(() => fieldsOf())
  const [question, setQuestion] = useState<'discard' | 'delete' | null>(null)
  const create = useCreateClientNote()
  const update = useUpdateClientNote()
  const remove = useDeleteClientNote()

  // Each opening, and each other note, starts from what is stored.
  const subject = open ? (editingNote?.id ?? 'new') : null
  const [shown, setShown] = useState<string | null>(null)
  if (subject !== shown) {
    setShown(subject)
    setQuestion(null)
    if (subject) setFields(fieldsOf(editingNote ?? initial))
  }

  const stored = editingNote ? fieldsOf(editingNote) : null
  const isDirty = stored
    ? Object.entries(stored).some(([field, value]) => fields[field as keyof typeof fields] !== value)
    : fields.title.trim() !== '' || fields.content.trim() !== ''
  const isSaving = create.isPending || update.isPending
  const canSave = fields.content.trim() !== '' && !isSaving
  const change = (changes: Partial<typeof fields>) => setFields({ ...fields, ...changes })

  function requestClose() {
    if (isSaving || remove.isPending) return
    if (isDirty) setQuestion('discard')
    else onOpenChange(false)
  }

  function handleSubmit(event: FormEvent) {
    event.preventDefault()
    // The page around it may be a form too.
    event.stopPropagation()
    void save()
  }

  async function save(): Promise<boolean> {
    if (!canSave) return false
    const title = fields.title.trim()
    const note = { ...fields, content: fields.content.trim(), title: title || undefined }
    try {
      if (editingNote) {
        // A title that was taken away has to be named, or the old one stays.
        const updates = !title && stored?.title ? { ...note, title: null } : note
        await update.mutateAsync({ id: editingNote.id, clientId, updates })
        toast.success('Note updated', { description: 'Your changes have been saved.' })
      } else {
        await create.mutateAsync({ client_id: clientId, org_id: orgId, ...note })
        toast.success('Note created', { description: 'Your note has been added.' })
      }
      onOpenChange(false)
      return true
    } catch {
      toast.error('Error', { description: 'Failed to save note. Please try again.' })
      return false
    }
  }

  async function handleDelete() {
    try {
      await remove.mutateAsync({ id: editingNote!.id, clientId })
      toast.success('Note deleted', { description: 'The note has been removed.' })
      onOpenChange(false)
    } catch {
      toast.error('Error', { description: 'Failed to delete note. Please try again.' })
    }
  }

  return (
    <Dialog open={open} onOpenChange={requestClose}>
      <DialogContent onInteractOutside={(event) => isDirty && event.preventDefault()}>
        <DialogHeader>
          <DialogTitle className="flex items-center justify-center gap-2 sm:justify-start">
            <NotebookPen className="size-4.5 text-primary" aria-hidden />
            {editingNote ? 'Edit Note' : 'New Note'}
          </DialogTitle>
          <DialogDescription>{editingNote ? 'Update your note below' : 'Add a note for this client'}</DialogDescription>
        </DialogHeader>
        <form onSubmit={handleSubmit} className="flex flex-col gap-4">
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
          <Field
            label={
              <>
                Content <span className="text-destructive">*</span>
              </>
            }
          >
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
          <DialogFooter className="sm:items-center">
            {editingNote && question !== 'delete' && (
              <Button variant="ghost" className="text-destructive sm:mr-auto" onClick={() => setQuestion('delete')}>
                Delete
              </Button>
            )}
            {question === 'delete' && (
              <div role="alert" className="flex items-center gap-2 text-dense sm:mr-auto">
                Delete this note?
                <Button variant="destructive" size="sm" busy={remove.isPending} onClick={handleDelete}>
                  Delete
                </Button>
                <Button variant="ghost" size="sm" disabled={remove.isPending} onClick={() => setQuestion(null)}>
                  Keep
                </Button>
              </div>
            )}
            <Button variant="outline" disabled={isSaving} onClick={requestClose}>
              Cancel
            </Button>
            <Button type="submit" disabled={!canSave} busy={isSaving}>
              {editingNote ? 'Save Changes' : 'Create Note'}
            </Button>
          </DialogFooter>
        </form>
        <UnsavedChangesGuard when={open && isDirty} onSave={save} />
        <ConfirmDialog
          open={question === 'discard'}
          onOpenChange={(isOpen) => !isOpen && setQuestion(null)}
          title="Discard this note?"
          description={editingNote ? 'Your changes to this note are not saved.' : 'What you typed is not saved.'}
          cancelLabel="Keep editing"
          confirmLabel="Discard"
          destructive
          onConfirm={() => onOpenChange(false)}
        />
      </DialogContent>
    </Dialog>
  )
}

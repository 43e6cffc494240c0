import { useMutation } from '@tanstack/react-query'
import { ImageUp, X } from 'lucide-react'
import { type ChangeEvent, useLayoutEffect, useRef } from 'react'
import { useNavigate } from 'react-router'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Spinner } from '@/components/ui/Spinner'
import { Textarea } from '@/components/ui/Textarea'
import { SmartTagsInput } from '@/components/ui/tags/SmartTagsInput'
import { useOrgId } from '@/hooks/core/useOrgId'
import { hasPendingText } from '@/hooks/editing/pendingText'
import { asShownPicture } from '@/hooks/media/shownPicture'
import type { ProgramEditor } from '@/hooks/program/builder/useProgramEditor'
import { toast } from '@/hooks/toast'
import { useFormValues } from '@/hooks/useFormValues'
import { refreshedValues } from '@/lib/base/refreshedValues'
import { isSameValue } from '@/lib/base/sameValue'
import { uploadMedia } from '@/lib/media/api'

interface ProgramDetailsDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  editor: ProgramEditor
}

/** Name, description, cover and tags. A new program begins here; later the program's "Save" stores what is changed. */
export const ProgramDetailsDialog = resetOnClose(function ProgramDetailsDialog({
  open,
  onOpenChange,
  editor,
}: ProgramDetailsDialogProps) {
  const navigate = useNavigate()
  const { program, nameError } = editor
  const isNew = editor.id === null
  const details = {
    name: program.name,
    description: program.description,
    imageUrl: program.imageUrl,
    tagIds: program.tagIds,
  }
  const { values, change: changeForm } = useFormValues(details)
  const { name, description, imageUrl, tagIds } = values

  /** A new program is kept as it is typed: the page may be lost before the dialog is closed. */
  function change(changes: Partial<typeof values>) {
    changeForm(changes)
    if (isNew) editor.change(changes)
  }

  // What a closed page has left may come back while the dialog is open: it takes no place of what was typed here.
  const before = useRef(details)
  useLayoutEffect(() => {
    if (isSameValue(details, before.current) || isSameValue(details, values)) return
    change(refreshedValues(values, before.current, details))
    before.current = details
  })

  async function handleSubmit() {
    editor.change(values)
    return isNew ? editor.create() : undefined
  }

  /** A new program is kept as far as it got, so that it can be built first; without a name there is none. */
  function handleOpenChange(isOpen: boolean) {
    if (!isOpen && isNew) {
      editor.change(values)
      const isNameless = !name.trim() && editor.record.currentId() === null
      // The dialog goes with the page. Where a description is typed, the editor asks first, and the coach may stay. After
      // the question about half a tag it closes: that tag would be asked about again.
      if (isNameless && !hasPendingText()) return navigate('/master-programs')
    }
    onOpenChange(isOpen)
  }

  return (
    <FormDialog
      open={open}
      onOpenChange={handleOpenChange}
      title={isNew ? 'Create New Program' : 'Edit Program Details'}
      description={isNew ? 'Fill in the program details to get started' : 'Update your program information'}
      isDirty={!isNew && !isSameValue(values, details)}
      right="can_edit_training"
      onSubmit={handleSubmit}
      submitLabel={isNew ? 'Create Program' : 'Save Changes'}
      busyLabel={isNew ? 'Creating...' : undefined}
      cancelButton={isNew ? null : undefined}
    >
      <Field label="Program Name *" error={!name.trim() && nameError}>
        {(field) => (
          <Input
            {...field}
            autoComplete="off"
            maxLength={255}
            placeholder="e.g., 12-Week Strength Builder"
            value={name}
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
      <Field label="Description">
        {(field) => (
          <Textarea
            {...field}
            rows={4}
            placeholder="Describe your program..."
            value={description}
            onChange={(event) => change({ description: event.target.value })}
          />
        )}
      </Field>
      <Field label="Cover Image">
        {(field) => <CoverField id={field.id} url={imageUrl} onChange={(url) => change({ imageUrl: url })} />}
      </Field>
      <Field label="Tags">
        {(field) => (
          <SmartTagsInput
            {...field}
            selectedTagIds={tagIds}
            onChange={(ids) => change({ tagIds: ids })}
            category="program"
          />
        )}
      </Field>
    </FormDialog>
  )
})

function CoverField({ id, url, onChange }: { id: string; url: string | null; onChange: (url: string | null) => void }) {
  const orgId = useOrgId()
  const chooser = useRef<HTMLInputElement>(null)
  const upload = useMutation({
    meta: { failed: 'Upload failed' },
    mutationFn: async (file: File) => uploadMedia(await asShownPicture(file), 'content', orgId),
    onSuccess: (stored) => {
      onChange(stored.url)
      toast.success('Image uploaded')
    },
  })

  function handleChoice(event: ChangeEvent<HTMLInputElement>) {
    const file = event.target.files?.[0]
    event.target.value = ''
    if (file && orgId) upload.mutate(file)
  }

  if (url) {
    return (
      <div className="relative overflow-hidden rounded-card border border-border">
        <img src={url} alt="Program cover" className="h-40 w-full object-cover" />
        <Button
          id={id}
          variant="secondary"
          size="icon-sm"
          aria-label="Remove cover"
          className="absolute top-2 right-2 rounded-full"
          onClick={() => onChange(null)}
        >
          <X />
        </Button>
      </div>
    )
  }
  return (
    <>
      <button
        id={id}
        type="button"
        disabled={upload.isPending}
        onClick={() => chooser.current?.click()}
        className="flex min-h-24 flex-col items-center justify-center gap-1.5 rounded-card border border-input border-dashed text-dense text-muted-foreground transition-colors hover:bg-accent/50"
      >
        {upload.isPending ? <Spinner className="size-5" /> : <ImageUp className="size-5" aria-hidden />}
        Click to upload
      </button>
      <input ref={chooser} type="file" accept="image/*" hidden onChange={handleChoice} />
    </>
  )
}

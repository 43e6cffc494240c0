import { BookmarkPlus } from 'lucide-react'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { SmartTagsInput } from '@/components/ui/SmartTagsInput'
import { Textarea } from '@/components/ui/Textarea'
import { useFormValues } from '@/hooks/useFormValues'

interface SaveWorkoutTemplateDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Keeps a copy in the library; rejects when that failed. */
  onSave: (name: string, description: string, tagIds: string[]) => Promise<unknown>
  defaultName?: string
  defaultDescription?: string
  defaultTagIds?: string[]
}

/** Keeps a workout of a phase as a template. */
export const SaveWorkoutTemplateDialog = resetOnClose(function SaveWorkoutTemplateDialog({
  onSave,
  defaultName = '',
  defaultDescription = '',
  defaultTagIds = [],
  ...dialog
}: SaveWorkoutTemplateDialogProps) {
  const { values, change, isDirty } = useFormValues({
    name: defaultName,
    description: defaultDescription,
    tagIds: defaultTagIds,
  })
  const { name, description, tagIds } = values
  return (
    <FormDialog
      {...dialog}
      size="sm"
      icon={<BookmarkPlus />}
      title="Save as Workout Template"
      description="Save this workout to your library for reuse in other programs"
      isDirty={isDirty}
      canSubmit={name.trim() !== ''}
      onSubmit={() => onSave(name.trim(), description.trim(), tagIds)}
      submitLabel="Save Template"
      failed="Failed to save as template"
    >
      <Field label="Template Name">
        {(field) => (
          <Input
            {...field}
            data-phone-autofocus
            autoComplete="off"
            maxLength={255}
            placeholder="e.g., Push Day A"
            value={name}
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
      <Field label="Description (optional)">
        {(field) => (
          <Textarea
            {...field}
            rows={2}
            placeholder="e.g., Upper body push workout focusing on chest and shoulders"
            value={description}
            onChange={(event) => change({ description: event.target.value })}
            className="min-h-0"
          />
        )}
      </Field>
      <Field label="Tags (optional)">
        {(field) => (
          <SmartTagsInput
            {...field}
            selectedTagIds={tagIds}
            onChange={(ids) => change({ tagIds: ids })}
            category="workout"
            placeholder="Add workout tags..."
          />
        )}
      </Field>
    </FormDialog>
  )
})

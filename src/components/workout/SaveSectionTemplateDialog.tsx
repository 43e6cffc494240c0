import { LayoutTemplate } from 'lucide-react'
import { useState } from 'react'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { SmartTagsInput } from '@/components/ui/SmartTagsInput'
import { Textarea } from '@/components/ui/Textarea'
import { useFormValues } from '@/hooks/useFormValues'
import { useSaveSectionTemplate } from '@/hooks/workout/useSaveSectionTemplate'
import type { WorkoutSection } from '@/lib/workout/records'

export interface SaveSectionTemplateDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Rejects when it failed; then the dialog stays as it is. */
  onSave: (name: string, instructions: string, tagIds: string[]) => Promise<unknown>
  defaultName?: string
  defaultInstructions?: string
}

export const SaveSectionTemplateDialog = resetOnClose(TemplateDialog)

function TemplateDialog({
  onSave,
  defaultName = '',
  defaultInstructions = '',
  ...dialog
}: SaveSectionTemplateDialogProps) {
  const { values, change, isDirty } = useFormValues({
    name: defaultName,
    instructions: defaultInstructions,
    tagIds: [] as string[],
  })
  const { name, instructions, tagIds } = values
  return (
    <FormDialog
      {...dialog}
      size="sm"
      icon={<LayoutTemplate />}
      title="Save as Template"
      isDirty={isDirty}
      canSubmit={name.trim() !== ''}
      onSubmit={() => onSave(name.trim(), instructions.trim(), tagIds)}
      submitLabel="Save Template"
    >
      <Field label="Template Name">
        {(field) => (
          <Input
            {...field}
            data-phone-autofocus
            autoComplete="off"
            placeholder="e.g., Upper Body Push"
            value={name}
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
      <Field label="Instructions (optional)">
        {(field) => (
          <Textarea
            {...field}
            rows={2}
            placeholder="e.g., 3 rounds, warm-up sets first"
            value={instructions}
            onChange={(event) => change({ instructions: event.target.value })}
            className="min-h-0"
          />
        )}
      </Field>
      <Field label="Section Tags (optional)">
        {(field) => (
          <SmartTagsInput
            {...field}
            selectedTagIds={tagIds}
            onChange={(ids) => change({ tagIds: ids })}
            category="section"
            placeholder="Add section tags..."
          />
        )}
      </Field>
    </FormDialog>
  )
}

/** The dialog for one section of a workout, with everything that saving it takes. Open while there is a section. */
export function SaveSectionAsTemplate({ section, onClose }: { section: WorkoutSection | null; onClose: () => void }) {
  const save = useSaveSectionTemplate()
  // Still shown while the dialog fades out.
  const [shown, setShown] = useState(section)
  if (section && section !== shown) setShown(section)
  if (!shown) return null
  return (
    <SaveSectionTemplateDialog
      open={section !== null}
      onOpenChange={onClose}
      defaultName={shown.name}
      defaultInstructions={shown.instructionsText}
      onSave={(name, instructions, tagIds) => save(shown, name, instructions, tagIds)}
    />
  )
}

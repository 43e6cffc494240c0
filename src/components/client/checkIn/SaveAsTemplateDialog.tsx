import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { useTypedState } from '@/hooks/editing/keptForm'
import type { DialogProps } from '@/hooks/useDialog'

interface SaveAsTemplateDialogProps extends DialogProps {
  clientName: string
  initialName: string
  /** True once the template is stored; it tells of its failures itself. */
  onSave: (name: string) => Promise<boolean>
}

/** Keeps a client's questions for others, under a name. */
export const SaveAsTemplateDialog = resetOnClose(function TemplateNameForm({
  clientName,
  initialName,
  onSave,
  ...dialog
}: SaveAsTemplateDialogProps) {
  const [name, setName] = useTypedState('name', initialName)
  return (
    <FormDialog
      {...dialog}
      size="sm"
      title="Save as template"
      description={`The template goes to Forms with these questions. ${clientName} keeps their own form.`}
      isDirty={name !== initialName}
      canSubmit={name.trim() !== ''}
      // With a refusal it stays open, and so does the name.
      right="can_respond_check_ins"
      onSubmit={() => onSave(name)}
      submitLabel="Save template"
    >
      <Field label="Template name" hideLabel>
        {(field) => (
          <Input
            {...field}
            data-phone-autofocus
            maxLength={200}
            value={name}
            placeholder="Template name"
            onChange={(event) => setName(event.target.value)}
          />
        )}
      </Field>
    </FormDialog>
  )
})

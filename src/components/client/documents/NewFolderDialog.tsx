/*
 * Asks for a folder's name in a small form dialog and hands the trimmed text to `onCreate`, whose
 * promise goes back to the dialog shell through `onSubmit`.
 */
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { useTypedState } from '@/hooks/editing/keptForm'
import type { DialogProps } from '@/hooks/useDialog'

interface NewFolderDialogProps extends DialogProps {
  onCreate: (name: string) => Promise<unknown>
}

/**
 * Spaces alone make the form dirty but don't let it be sent: "   " leaves `canSubmit` false, while
 * " Labs " reaches the caller as "Labs".
 */
export const NewFolderDialog = resetOnClose(function NewFolderForm({ onCreate, ...dialog }: NewFolderDialogProps) {
  const [name, setName] = useTypedState('name', '')
  return (
    <FormDialog
      {...dialog}
      size="sm"
      title="New Folder"
      isDirty={name !== ''}
      canSubmit={name.trim() !== ''}
      right="can_manage_clients"
      onSubmit={() => onCreate(name.trim())}
      submitLabel="Create"
    >
      <Field label="Folder name" hideLabel>
        {(field) => (
          <Input
            {...field}
            data-phone-autofocus
            maxLength={255}
            value={name}
            placeholder="Folder name"
            onChange={(event) => setName(event.target.value)}
          />
        )}
      </Field>
    </FormDialog>
  )
})

/*
 * Gathers a name, a date and an optional note and saves them as a new milestone of one client. The
 * typed values live in useFormValues; FormDialog gets the dirty flag, the check that allows
 * submitting and the function that saves. Closing is left to the parent, which unmounts the dialog
 * through onClose.
 */
import { Flag } from 'lucide-react'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Textarea } from '@/components/ui/Textarea'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useCreateMilestone } from '@/hooks/goals/useMilestones'
import { toast } from '@/hooks/toast'
import { useFormValues } from '@/hooks/useFormValues'

interface MilestoneDialogProps {
  clientId: string
  /** It is open as long as it is mounted. */
  onClose: () => void
}

export const MilestoneDialog = resetOnClose(function MilestoneDialog({ clientId, onClose }: MilestoneDialogProps) {
  const today = useClientToday(clientId)
  // The date begins at the client's today, so the name is the one required value still to be
  // typed.
  const { values, change, isDirty } = useFormValues(() => ({ name: '', date: today, note: '' }))
  const create = useCreateMilestone(clientId)
  // Trimmed once for both the check and the save: a name of three spaces becomes '' here and keeps
  // canSubmit false.
  const name = values.name.trim()

  // A save that fails rejects at the await, so the success toast is skipped and the rejection
  // passes to the caller of onSubmit.
  async function handleSubmit() {
    // A note that is empty or holds only whitespace is stored as null, not as an empty text.
    await create.mutateAsync({ name, date: values.date, note: values.note.trim() || null })
    toast.success('Milestone added')
  }

  return (
    <FormDialog
      right="can_manage_clients"
      open
      onOpenChange={onClose}
      icon={<Flag />}
      title="New milestone"
      isDirty={isDirty}
      canSubmit={name !== '' && values.date !== ''}
      onSubmit={handleSubmit}
      submitLabel="Add milestone"
    >
      <Field label="Name">
        {(field) => (
          <Input
            {...field}
            aria-label="Milestone name"
            data-phone-autofocus
            maxLength={200}
            value={values.name}
            placeholder="e.g. Local powerlifting meet"
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
      <Field label="Date">
        {(field) => (
          <Input
            {...field}
            type="date"
            aria-label="Milestone date"
            value={values.date}
            onChange={(event) => change({ date: event.target.value })}
          />
        )}
      </Field>
      <Field label="Note">
        {(field) => (
          <Textarea
            {...field}
            rows={2}
            maxLength={5000}
            aria-label="Milestone note"
            value={values.note}
            onChange={(event) => change({ note: event.target.value })}
          />
        )}
      </Field>
    </FormDialog>
  )
})

/*
 * Asks for a single name and hands it to `onCreateWorkout`, whose promise goes back to the form
 * dialog as the result of the submit. The cardio flag changes just the icon and the wording and is
 * not passed on, so the host's callback must itself know which kind of workout to make.
 */
import { Dumbbell, HeartPulse } from 'lucide-react'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { useTypedState } from '@/hooks/editing/keptForm'

interface CreateWorkoutDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Makes the workout; rejects when that failed. */
  onCreateWorkout: (name: string) => Promise<unknown>
  isCardio?: boolean
}

/** A new, empty workout by its name. Without one it is called "New Workout". */
export const CreateWorkoutDialog = resetOnClose(function CreateWorkoutDialog({
  onCreateWorkout,
  isCardio = false,
  ...dialog
}: CreateWorkoutDialogProps) {
  // Kept as typed and trimmed where it is read. Two spaces leave the form not dirty and are sent
  // as "New Workout", while " Push " is sent as "Push".
  const [name, setName] = useTypedState('name', '')
  return (
    <FormDialog
      {...dialog}
      size="sm"
      icon={isCardio ? <HeartPulse /> : <Dumbbell />}
      title={isCardio ? 'Create Cardio Workout' : 'Create New Workout'}
      description={`Give your ${isCardio ? 'cardio ' : ''}workout a name to get started`}
      isDirty={name.trim() !== ''}
      right="can_edit_training"
      onSubmit={() => onCreateWorkout(name.trim() || 'New Workout')}
      submitLabel="Create"
      failed="Failed to create workout"
    >
      <Field label="Workout Name">
        {(field) => (
          <Input
            {...field}
            data-phone-autofocus
            autoComplete="off"
            maxLength={255}
            placeholder="e.g. Upper Body A, Push Day..."
            value={name}
            onChange={(event) => setName(event.target.value)}
          />
        )}
      </Field>
    </FormDialog>
  )
})

/*
 * A dialog in which a coach names a new pose and describes it for the client. The values stay in
 * the dialog until it is submitted; then the trimmed name and description go to onConfirm, whose
 * promise FormDialog receives. The state begins empty at mount, and resetOnClose is wrapped around
 * the component so that a later opening need not begin with old input.
 */
import { Checkbox } from '@/components/ui/Checkbox'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Textarea } from '@/components/ui/Textarea'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'

interface CustomPoseDialogProps extends DialogProps {
  /** Stores the pose; the dialog stays open when that fails. */
  onConfirm: (pose: { name: string; description?: string }) => Promise<void>
}

/**
 * The library box starts ticked, so a name is enough to submit.
 */
const EMPTY = { name: '', description: '', saveToLibrary: true }

/** Adds a pose of the coach's own to the library. */
export const CustomPoseDialog = resetOnClose(NewPose)

/**
 * Being a function declaration, it is hoisted and can be wrapped above before it appears.
 */
function NewPose({ onConfirm, ...dialog }: CustomPoseDialogProps) {
  const { values, change, isDirty } = useFormValues(() => EMPTY)
  // The trimmed name serves both the check and the submission, so a name of spaces alone cannot be
  // sent.
  const name = values.name.trim()
  // Submitting needs a name and the ticked box. The box's value goes no further than this check:
  // onConfirm receives the name and description alone. Typing " Side " with a blank description
  // sends "Side" and undefined. Unticking the box blocks the button and swaps the text beside it
  // for one that says why.
  return (
    <FormDialog
      {...dialog}
      title="Create Custom Pose"
      description="Add a new pose to your library"
      isDirty={isDirty}
      canSubmit={name !== '' && values.saveToLibrary}
      right="can_respond_check_ins"
      onSubmit={() => onConfirm({ name, description: values.description.trim() || undefined })}
      submitLabel="Create Pose"
    >
      <Field
        label={
          <>
            Pose Name <span className="text-destructive">*</span>
          </>
        }
      >
        {(control) => (
          <Input
            {...control}
            required
            value={values.name}
            placeholder="e.g., Legs Focus Shot"
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
      <Field label="Instructions for Client" note="Clear instructions help clients capture consistent progress photos">
        {(control) => (
          <Textarea
            {...control}
            rows={4}
            value={values.description}
            placeholder="Describe how the client should position themselves..."
            onChange={(event) => change({ description: event.target.value })}
          />
        )}
      </Field>
      <Label className="items-start gap-2.5 font-normal">
        <Checkbox
          checked={values.saveToLibrary}
          onCheckedChange={(checked) => change({ saveToLibrary: checked === true })}
          className="mt-0.5"
        />
        <span>
          <span className="block font-medium">Save to my pose library</span>
          <span className="block text-muted-foreground text-xs">
            {values.saveToLibrary
              ? 'Reuse this pose in other forms'
              : 'New poses live in your library. Tick this to create one.'}
          </span>
        </span>
      </Label>
    </FormDialog>
  )
}

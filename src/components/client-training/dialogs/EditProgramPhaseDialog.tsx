/*
 * Edits the name and length of one phase of a client's plan. An outer component waits for the
 * phase, and the form inside holds the edits and passes only the differences to the caller on
 * saving.
 */
import { Pencil } from 'lucide-react'
import { WeeksStepper } from '@/components/program/workouts/WeeksStepper'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { changesSince } from '@/lib/base/objects'
import type { PhaseChange } from '@/lib/client-training/planPhases'
import { type EditorPhase, PHASE_WEEKS } from '@/lib/program/editor'

interface EditProgramPhaseDialogProps extends DialogProps {
  phase: EditorPhase | undefined
  /**
   * The shortest length the stepper allows here; without it the general minimum for phases
   * applies.
   */
  fewestWeeks?: number
  /** Gets only what changed. Rejects when it failed. */
  onSave: (change: PhaseChange) => Promise<unknown>
}

/** The name and the length of a phase. */
export function EditProgramPhaseDialog({ phase, ...props }: EditProgramPhaseDialogProps) {
  // The form is mounted only with a phase, so its starting values never have to allow for a
  // missing one.
  return phase ? <PhaseForm {...props} phase={phase} /> : null
}

const PhaseForm = resetOnClose(function PhaseForm({
  phase,
  fewestWeeks = PHASE_WEEKS.min,
  onSave,
  ...dialog
}: EditProgramPhaseDialogProps & { phase: EditorPhase }) {
  // The initial values are kept beside the edited ones, as saving compares the two.
  const { values, initial, change, isDirty } = useFormValues({ name: phase.name, durationWeeks: phase.durationWeeks })
  // Submitting an untouched form saves nothing. Changing only the length from 4 to 6 passes on
  // just durationWeeks: 6. In the stepper, min must come after the spread limits, or it would be
  // overwritten by them.
  return (
    <FormDialog
      {...dialog}
      size="sm"
      icon={<Pencil />}
      title="Edit Phase"
      description="Update the phase name and duration."
      isDirty={isDirty}
      canSubmit={values.name.trim() !== ''}
      right="can_edit_training"
      onSubmit={() => isDirty && onSave(changesSince(initial, values))}
      submitLabel="Save Changes"
    >
      <Field id="phase-name" label="Phase Name">
        {(field) => (
          <Input
            {...field}
            data-phone-autofocus
            autoComplete="off"
            maxLength={255}
            placeholder="e.g., Hypertrophy Block"
            value={values.name}
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
      <WeeksStepper
        label="Duration"
        {...PHASE_WEEKS}
        min={fewestWeeks}
        value={values.durationWeeks}
        onChange={(durationWeeks) => change({ durationWeeks })}
      />
    </FormDialog>
  )
})

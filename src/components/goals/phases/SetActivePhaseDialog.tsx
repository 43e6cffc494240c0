/*
 * Shows the start of a planned phase as a dialog, with a start date and the editor for what
 * changes. The values and the submit action come from usePhaseActivation, the hook that the inline
 * form in the list uses too, so both ways of starting share one logic. FormDialog gets the dirty
 * and complete flags and the activate function, and the fields write back through the setters of
 * the hook.
 */
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import type { CoachingPhases } from '@/hooks/goals/useCoachingPhases'
import { usePhaseActivation } from '@/hooks/goals/usePhaseActivation'
import { hasChanges } from '@/lib/goals/phaseChanges'
import { type CoachingPhase, plannedChangesOf } from '@/lib/goals/phases'
import { WhatChangesEditor } from './WhatChangesEditor'

interface SetActivePhaseDialogProps {
  clientId: string
  orgId: string
  /** The planned phase to start. */
  phase: CoachingPhase
  phases: CoachingPhases
  /** It is open as long as it is mounted. */
  onClose: () => void
}

export const SetActivePhaseDialog = resetOnClose(function SetActivePhaseDialog({
  clientId,
  orgId,
  phase,
  phases,
  onClose,
}: SetActivePhaseDialogProps) {
  const form = usePhaseActivation(clientId, phase, phases)
  // The dialog is rendered open, so a change of its open state can only be a request to close and
  // goes straight to onClose. The note about prefilled values reads the plan stored on the phase,
  // not form.changes, so it stays put while the coach edits or clears the fields below it.
  return (
    <FormDialog
      open
      onOpenChange={onClose}
      title="Set as active"
      isDirty={form.isDirty}
      canSubmit={form.isComplete}
      right="can_manage_clients"
      onSubmit={form.activate}
      submitLabel="Set as active"
    >
      <Field label="Start date" note={form.replacedText}>
        {(field) => (
          <Input
            {...field}
            type="date"
            value={form.startDate}
            onChange={(event) => form.setStartDate(event.target.value)}
          />
        )}
      </Field>
      <div className="flex flex-col gap-3 rounded-card border border-border p-3">
        {hasChanges(plannedChangesOf(phase)) && (
          <p className="text-muted-foreground text-xs">
            Filled in with what you planned for this phase. Change anything before it starts.
          </p>
        )}
        <WhatChangesEditor
          clientId={clientId}
          orgId={orgId}
          value={form.changes}
          onChange={form.setChanges}
          startDate={form.startDate}
        />
      </div>
    </FormDialog>
  )
})

/*
 * Edits one coaching phase and warns about what new dates will do. The form holds empty strings
 * where the phase has null, and changesOf turns them back for saving. The phase's status, today
 * and the client's other phases decide which notes appear beside the dates. The notes only inform;
 * a reversed range or a projected phase without weeks is what blocks saving.
 */
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Textarea } from '@/components/ui/Textarea'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useCoachingPhases } from '@/hooks/goals/useCoachingPhases'
import { useEditPhase } from '@/hooks/goals/useEditPhase'
import { useFormValues } from '@/hooks/useFormValues'
import { changesSince } from '@/lib/base/objects'
import { staysBehindText } from '@/lib/goals/phaseStays'
import { type CoachingPhase, phasesOverText } from '@/lib/goals/phases'

interface EditPhaseDialogProps {
  clientId: string
  phase: CoachingPhase
  /** It is open as long as it is mounted. */
  onClose: () => void
}

interface PhaseValues {
  label: string
  start: string
  end: string
  weeks: number | null
  goal: string
}

/** As the server takes them. */
const changesOf = ({ label, start, end, weeks, goal }: PhaseValues) => ({
  custom_label: label.trim() || null,
  start_date: start,
  end_date: end || null,
  planned_weeks: weeks || null,
  goal: goal.trim() || null,
})

/**
 * Picks the note for a changed end date. An active phase gets one either way; another phase gets
 * one only if the new end would make it active again, which a phase that follows it rules out.
 * False means no note.
 */
function endNote({ status }: CoachingPhase, isAhead: boolean, isFollowed: boolean) {
  if (status === 'active') {
    return isAhead ? 'Planned end. The phase stays active until the end of that day.' : 'This ends the phase now.'
  }
  return isAhead && !isFollowed && 'The phase is active again until the end of that day.'
}

/** Changes a phase's name, dates, length and goal. */
export const EditPhaseDialog = resetOnClose(function EditPhaseDialog({
  clientId,
  phase,
  onClose,
}: EditPhaseDialogProps) {
  // Compared with the new end as text, which works because ISO days sort by date. An end on today
  // itself is not ahead, so an active phase gets "This ends the phase now."
  const today = useClientToday(clientId)
  const edit = useEditPhase(clientId)
  const { values, initial, change, isDirty } = useFormValues<PhaseValues>(() => ({
    label: phase.custom_label ?? '',
    start: phase.start_date,
    end: phase.end_date ?? '',
    weeks: phase.planned_weeks,
    goal: phase.goal ?? '',
  }))
  const { start, end, weeks } = values
  // A projected phase cannot be saved without planned weeks, and 0 blocks it just as an empty
  // field does.
  const isProjected = phase.status === 'projected'
  // Both dates must be filled in: an empty end means an open phase, but as text it would sort
  // before any start.
  const isReversed = start !== '' && end !== '' && end < start
  // Set only when the end differs from the saved one and is worth a note. With 2026-06-30 saved,
  // typing 2026-07-05 gives that day, while returning to 2026-06-30 or clearing the field gives
  // null.
  const newEnd = !isProjected && end !== '' && !isReversed && end !== phase.end_date ? end : null
  const { phases } = useCoachingPhases(clientId, phase.org_id)
  // Without leaving out the edited phase, it could count as its own follower below.
  const others = phases.filter((one) => one.id !== phase.id)
  // Measured from the start in the form, not the saved one, so moving the start can change the
  // answer. A phase that begins on the same day counts as following.
  const isFollowed = others.some((one) => one.status === 'active' || one.start_date >= start)
  // Joins up to two warnings about a moved start, dropping the empty ones. The first applies to an
  // active phase only. The Start field shows the result once its date differs from the saved one.
  const movedNote = [phase.status === 'active' && phasesOverText(others, start, today), staysBehindText(phase)]
    .filter(Boolean)
    .join(' ')

  // Both sides pass through changesOf before they are compared, so differences that vanish there
  // are not changes: a space added after the name is trimmed off, and an untouched empty goal is
  // null on both sides.
  const save = () =>
    edit.mutateAsync({ phaseId: phase.id, changes: changesSince(changesOf(initial), changesOf(values)) })

  return (
    <FormDialog
      right="can_manage_clients"
      open
      onOpenChange={onClose}
      title="Edit phase"
      isDirty={isDirty}
      canSubmit={!isReversed && !(isProjected && !weeks)}
      onSubmit={save}
      submitLabel="Save"
    >
      <Field label="Name">
        {(field) => (
          <Input
            {...field}
            maxLength={200}
            value={values.label}
            onChange={(event) => change({ label: event.target.value })}
          />
        )}
      </Field>
      <div className="grid grid-cols-2 gap-4">
        <Field label="Start" note={start !== '' && start !== phase.start_date && movedNote}>
          {(field) => (
            <Input {...field} type="date" value={start} onChange={(event) => change({ start: event.target.value })} />
          )}
        </Field>
        <Field
          label="End"
          error={isReversed && 'The end date cannot be before the start date.'}
          note={newEnd && endNote(phase, newEnd > today, isFollowed)}
        >
          {(field) => (
            <Input {...field} type="date" value={end} onChange={(event) => change({ end: event.target.value })} />
          )}
        </Field>
      </div>
      <Field
        label="Planned weeks"
        note={isProjected && weeks === null && 'A phase planned for later needs its planned weeks.'}
      >
        {(field) => (
          <NumberField {...field} min={0} max={520} value={weeks} onChange={(next) => change({ weeks: next })} />
        )}
      </Field>
      <Field label="Goal">
        {(field) => (
          <Textarea
            {...field}
            rows={2}
            maxLength={2000}
            value={values.goal}
            onChange={(event) => change({ goal: event.target.value })}
          />
        )}
      </Field>
    </FormDialog>
  )
})

/*
 * Lays out the form for a new phase around one object from useNewPhase, which holds the input and
 * is handed to the sections, so they work on the same values without knowing each other. Two
 * buttons submit the same form; a ref tells handleSubmit whether to start the phase or to plan it.
 * The plan and program editors open in an overlay while the form stays mounted below and keeps
 * what was typed.
 */
import { useRef, useState } from 'react'
import { StrategiesGoOn } from '@/components/client-nutrition/strategies/StrategiesGoOn'
import { Button } from '@/components/ui/Button'
import { DialogClose } from '@/components/ui/Dialog'
import { FormDialog } from '@/components/ui/FormDialog'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { StepSection } from '@/components/ui/StepSection'
import { type MaterialKind, useNewPhase } from '@/hooks/goals/useNewPhase'
import { formatMonthDay } from '@/lib/base/dayTexts'
import { MaterialEditorOverlay } from './MaterialEditorOverlay'
import { MaterialSection } from './newPhase/MaterialSection'
import { MilestonesSection } from './newPhase/MilestonesSection'
import { NutritionSection } from './newPhase/NutritionSection'
import { PhaseBasics } from './newPhase/PhaseBasics'
import { TargetsSection } from './newPhase/TargetsSection'

export interface NewPhaseEditorProps {
  clientId: string
  orgId: string
  /** It is open as long as it is mounted. */
  onClose: () => void
}

/** Starts or plans a coaching phase, with all that changes with it. */
export const NewPhaseEditor = resetOnClose(function NewPhaseEditor({ clientId, orgId, onClose }: NewPhaseEditorProps) {
  const phase = useNewPhase(clientId, orgId)
  // The material whose editor lies above the form, or null for none. MaterialSection sets it
  // through onEdit.
  const [editing, setEditing] = useState<MaterialKind | null>(null)
  // A ref and not state, because the submit follows within the same click: handleSubmit of the
  // current render would still see the old state value.
  const isForLater = useRef(false)
  const { texts, canSave, start, today } = phase
  const startsLater = start > today && `Starts on ${formatMonthDay(start)}`
  // A text may be a single string or a list, so the values are flattened, and then false and empty
  // ones are dropped: false, "A" and ["B", ""] give "A · B". If nothing is left, the footer says
  // that only the phase starts.
  const summary = [startsLater, ...Object.values(texts).flat()].filter(Boolean)

  function handleSubmit() {
    const later = isForLater.current
    // Cleared before saving, so that after a failed plan a click on "Start now" is not taken for
    // planning again.
    isForLater.current = false
    return phase.save(later)
  }

  // Takes the place of the form's cancel button and has to be rendered inside the form element, as
  // "Plan for later" finds the form through its own button.
  const otherButtons = (
    <div className="flex flex-wrap justify-end gap-2 phone:grid phone:grid-cols-2">
      <DialogClose asChild>
        <Button variant="outline">Cancel</Button>
      </DialogClose>
      <Button
        variant="outline"
        title={phase.laterHint}
        disabled={!canSave}
        onClick={(event) => {
          // Must be set before requestSubmit, which fires the submit event right away. Unlike
          // submit(), it also runs the browser's validation and the form's submit handler.
          isForLater.current = true
          event.currentTarget.form?.requestSubmit()
        }}
      >
        Plan for later
      </Button>
    </div>
  )

  return (
    <FormDialog
      right="can_manage_clients"
      open
      onOpenChange={onClose}
      size="wide"
      title="New phase"
      description={<>{phase.replacedText} First choose the phase, then change only what changes.</>}
      isDirty={phase.isDirty}
      autoFocus={false}
      canSubmit={canSave}
      onSubmit={handleSubmit}
      submitLabel="Start now"
      cancelButton={otherButtons}
      footerAction={
        <p className="wrap-anywhere max-w-96 text-muted-foreground text-xs phone:pb-1">
          {summary.join(' · ') || 'No changes: only the phase starts'}
        </p>
      }
    >
      <StepSection n={1} title="Choose the new phase">
        <PhaseBasics phase={phase} />
      </StepSection>
      <StepSection n={2} title="Set targets" sub="optional · open a section only if something in it changes">
        <div className="flex flex-col gap-2">
          <StrategiesGoOn startsPhase clientId={clientId} orgId={orgId} from={phase.start} />
          <div className="overflow-hidden rounded-card border border-border">
            <NutritionSection phase={phase} />
            <TargetsSection phase={phase} />
            <MaterialSection phase={phase} onEdit={setEditing} />
            <MilestonesSection phase={phase} clientId={clientId} />
          </div>
        </div>
      </StepSection>
      {editing && (
        <MaterialEditorOverlay
          kind={editing}
          clientId={clientId}
          orgId={orgId}
          onClose={(isDone) => {
            // Only leaving through the main button counts as an edit; the cross and Escape just
            // close the overlay.
            if (isDone) phase.markEdited(editing)
            setEditing(null)
          }}
        />
      )}
    </FormDialog>
  )
})

/*
 * Shows a calculator for a client's daily energy need in a dialog, with the result pinned above
 * three steps. The calculator hook holds the inputs, the note and the result, and the sections
 * read from that one object, so a change in one step shows in the target box at once. The footer
 * saves the calculation or hands the target to the caller. A leave scope around the body lets an
 * unsaved note be asked about before the dialog closes on "use".
 */
import { Calculator } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS, PHONE_SCREEN_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Slider } from '@/components/ui/Slider'
import { StepSection } from '@/components/ui/StepSection'
import { Textarea } from '@/components/ui/Textarea'
import { useBmrCalculations } from '@/hooks/client-nutrition/useBmrCalculations'
import { type BmrCalculatorState, useBmrCalculator } from '@/hooks/client-nutrition/useBmrCalculator'
import { LeaveScopes, useLeaveScope } from '@/hooks/editing/leavePage'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { formatInt } from '@/lib/base/formats'
import { CalculationHistory } from './calculator/CalculationHistory'
import { ClientStep } from './calculator/ClientStep'
import { ADULTS_ONLY, EnergyStep } from './calculator/EnergyStep'

/**
 * The caller decides what taking over the calories means; this dialog passes on a number and then
 * closes itself.
 */
export interface BmrCalculatorDialogProps extends DialogProps {
  clientId: string
  orgId: string
  /** Takes the calories over as a goal; without it they can only be saved. */
  onUseTarget?: (kcal: number) => void
  /** The words of the button that does so. */
  useLabel?: string
}

/** Estimates the client's daily energy need. */
export const BmrCalculatorDialog = resetOnClose(function BmrCalculatorDialog({
  open,
  onOpenChange,
  ...props
}: BmrCalculatorDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        hideClose
        aria-describedby={undefined}
        data-testid="bmr-calculator"
        className={cn(BARRED_DIALOG_CLASS, 'max-w-xl', PHONE_SCREEN_DIALOG_CLASS)}
      >
        <DialogBar icon={<Calculator />} title="BMR / TDEE Calculator" />
        <CalculatorBody {...props} onClose={() => onOpenChange(false)} />
      </DialogContent>
    </Dialog>
  )
})

/**
 * The body gets a plain onClose in place of the open state, so it can ask to be closed but not to
 * be opened.
 */
interface CalculatorBodyProps extends Omit<BmrCalculatorDialogProps, 'open' | 'onOpenChange'> {
  onClose: () => void
}

function CalculatorBody({ clientId, orgId, onUseTarget, useLabel = 'Use as goal', onClose }: CalculatorBodyProps) {
  const calculator = useBmrCalculator(clientId, orgId)
  // need is empty as long as there is no result. The target box then shows a dash, and both saving
  // and using are disabled.
  const { need, percent, notes, change } = calculator
  // Loaded with the body and not when the history unfolds, because the toggle shows the count
  // while it is still folded.
  const calculations = useBmrCalculations(clientId, orgId)
  // Goes one way: once the field is shown, its button disappears. The text itself lives in the
  // calculator, not here.
  const [showsNote, setShowsNote] = useState(false)
  const [showsHistory, setShowsHistory] = useState(false)
  // scopes has to reach the guard through the provider below, and leave must come from the same
  // call, or the two would know nothing of each other.
  const { scopes, leave } = useLeaveScope()

  function handleUse() {
    // Handed over as a callback instead of run directly, so that an unsaved note can hold it back.
    // If the coach stays, neither the goal is taken over nor the dialog closed.
    leave(() => {
      // The target goes out before the close, while the calculator that holds it is still there.
      if (need) onUseTarget?.(need.target)
      onClose()
    })
  }

  // The guard must sit inside LeaveScopes. Discarding empties the note alone; the other inputs
  // stay as they are. The scrolling part and the footer are siblings, so the buttons stay in view
  // while the steps scroll.
  return (
    <LeaveScopes value={scopes}>
      <UnsavedChangesGuard
        when={calculator.hasUnsavedNotes}
        discardWords={{ title: 'Discard the note?', description: 'It is kept when the calculation is saved.' }}
        onDiscard={() => change({ notes: '' })}
      />
      <div
        data-testid="bmr-scroll-body"
        className="relative flex min-h-0 flex-1 flex-col gap-5 overflow-y-auto overscroll-contain px-5 pb-5"
      >
        <TargetBox calculator={calculator} />
        <ClientStep calculator={calculator} />
        <EnergyStep calculator={calculator} />
        <StepSection
          n={3}
          title="Goal"
          right={
            <span data-testid="bmr-goal-label" className={cn('font-medium text-dense', toneOf(percent))}>
              {percent === 0 ? 'Maintain' : `${percent < 0 ? 'Deficit' : 'Surplus'} ${Math.abs(percent)}%`}
            </span>
          }
        >
          <Slider
            aria-label="Goal, percent of TDEE"
            min={-30}
            max={30}
            step={5}
            value={percent}
            onChange={(value) => change({ percent: value })}
          />
          <div className="flex justify-between text-muted-foreground text-xs tabular-nums">
            <span>−30%</span>
            <span>0</span>
            <span>+30%</span>
          </div>
        </StepSection>
        {showsNote && (
          <Textarea
            autoFocus
            data-testid="bmr-note"
            aria-label="Note"
            placeholder="Add a note about this calculation"
            rows={2}
            maxLength={5000}
            value={notes}
            onChange={(event) => change({ notes: event.target.value })}
          />
        )}
        {showsHistory && <CalculationHistory calculations={calculations} />}
      </div>
      <div
        data-pinned
        className="flex shrink-0 flex-wrap items-center gap-2 border-border border-t px-5 py-3 phone:pb-[calc(0.75rem+var(--safe-bottom))]"
      >
        <div className="mr-auto -ml-2.5 flex flex-wrap">
          <Button
            variant="ghost"
            size="sm"
            aria-expanded={showsHistory}
            data-testid="bmr-history-toggle"
            onClick={() => setShowsHistory(!showsHistory)}
          >
            {showsHistory ? '▾' : '▸'} History ({calculations.data?.length ?? 0})
          </Button>
          {!showsNote && (
            <Button variant="ghost" size="sm" data-testid="bmr-add-note" onClick={() => setShowsNote(true)}>
              + Add a note
            </Button>
          )}
        </div>
        <div className="flex gap-2 phone:grow phone:*:grow">
          <Button
            variant="outline"
            data-testid="bmr-save"
            disabled={!need}
            busy={calculator.isSaving}
            onClick={calculator.save}
          >
            Save calculation
          </Button>
          {onUseTarget && (
            <Button data-testid="bmr-use-goal" disabled={!need} onClick={handleUse}>
              {useLabel}
            </Button>
          )}
        </div>
      </div>
    </LeaveScopes>
  )
}

/**
 * The sign of the percentage picks the colour: −20 is a deficit, 0 is neutral, 20 is a surplus.
 * The goal label and the target box share it so that they agree.
 */
const toneOf = (percent: number) =>
  percent === 0 ? 'text-muted-foreground' : percent < 0 ? 'text-info' : 'text-warning'

/** The result, always in view. */
function TargetBox({ calculator }: { calculator: BmrCalculatorState }) {
  // The percentage decides the word, but the kilocalories come from the two figures of the result:
  // a TDEE of 2500 with a target of 2000 reads "deficit 500 kcal". So the difference fits the
  // numbers on view. Without a result, a minor gets the message about adults instead of a request
  // to fill in fields.
  const { need, percent, isMinor } = calculator
  return (
    <div
      data-testid="bmr-target-box"
      className="sticky top-0 z-10 -mx-5 flex flex-wrap items-baseline gap-x-2 border-border border-b bg-card px-5 py-3"
    >
      <span className="text-muted-foreground text-xs">Target</span>
      <output data-testid="bmr-target" className="font-semibold text-title tabular-nums">
        {need ? formatInt(need.target) : '–'}
      </output>
      <span className="text-muted-foreground text-sm">kcal a day</span>
      <p data-testid="bmr-target-line" className="basis-full text-muted-foreground text-xs">
        {!need ? (
          <span className="text-destructive">
            {isMinor ? ADULTS_ONLY : 'Fill the fields in red to see the result.'}
          </span>
        ) : percent === 0 ? (
          'Maintenance calories (TDEE)'
        ) : (
          <>
            TDEE {formatInt(need.tdee)} ·{' '}
            <span className={toneOf(percent)}>
              {percent < 0 ? 'deficit' : 'surplus'} {formatInt(Math.abs(need.target - need.tdee))} kcal
            </span>
          </>
        )}
      </p>
    </div>
  )
}

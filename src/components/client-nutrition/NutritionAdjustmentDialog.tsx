/*
 * Shows a client's diet strategies in a dialog, either as a list or with one of them open in a
 * form, and puts the plan editor next to it when a plan is to be edited. The outer component holds
 * the place in the plan being edited, the wrapped dialog loads the data, and the views inside
 * choose between list and form. The views are rendered only once there is data, so they never deal
 * with loading or errors. A ref made in the dialog and handed down to the form blocks closing
 * during a save.
 */
import { useRef, useState } from 'react'
import { MaterialEditorOverlay } from '@/components/goals/MaterialEditorOverlay'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Skeleton } from '@/components/ui/Skeleton'
import {
  type DietStrategies,
  type ScheduledStrategy,
  useDietStrategies,
} from '@/hooks/client-nutrition/useDietStrategies'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { clientNutritionPlansChanged } from '@/lib/client-nutrition/cache'
import type { DietStrategy, DietStrategyType } from '@/lib/client-nutrition/strategies'
import { blankStrategyForm, type StrategyFormState, strategyToForm } from '@/lib/client-nutrition/strategyForm'
import { type PlanPlace, strategyEats } from '@/lib/client-nutrition/strategyMeals'
import { StrategyForm } from './strategies/StrategyForm'
import { StrategyList } from './strategies/StrategyList'

export interface NutritionAdjustmentDialogProps extends DialogProps {
  clientId: string
  orgId: string
  clientName: string
  /** Opens on this strategy, else on the list. */
  initialStrategyId?: string | null
}

/** The client's refeeds, off-plan days and diet breaks, with their days. */
export function NutritionAdjustmentDialog(props: NutritionAdjustmentDialogProps) {
  // The place is kept here, outside the part wrapped in resetOnClose, and the overlay is a sibling
  // of the dialog. So the editor can stay open whether or not the dialog does.
  const { clientId, orgId } = props
  // A message can open the plan after the dialog is closed.
  const [editedPlace, setEditedPlace] = useState<PlanPlace | null>(null)

  return (
    <>
      <AdjustmentDialog {...props} onEditPlan={setEditedPlace} />
      {editedPlace && (
        <MaterialEditorOverlay
          kind="plan"
          opensOn={editedPlace}
          clientId={clientId}
          orgId={orgId}
          backLabel="Save & back"
          breadcrumb="Nutrition Adjustment"
          below="the adjustment"
          onClose={() => {
            // Clearing the place removes the overlay. The plan may have been changed in it, so the
            // plans of this client are reported as changed afterwards, and nothing waits for that
            // to finish.
            setEditedPlace(null)
            void clientNutritionPlansChanged(clientId)
          }}
        />
      )}
    </>
  )
}

interface AdjustmentProps extends NutritionAdjustmentDialogProps {
  /**
   * Receives the setter of the outer component, so it still works when it is called after the
   * dialog has closed.
   */
  onEditPlan: (place: PlanPlace) => void
}

const TITLE = 'Nutrition Adjustment'

const AdjustmentDialog = resetOnClose(function AdjustmentDialog(props: AdjustmentProps) {
  const { open, onOpenChange, clientId, orgId, clientName } = props
  const { data, error, retry } = useDietStrategies(clientId, orgId)
  // What was typed while saving would be lost if the dialog could be closed.
  const isSaving = useRef(false)
  const description = `${clientName} · adjustments to the nutrition goal on chosen days`

  // Whatever change the dialog asks for is taken as a wish to close, and is dropped while a save
  // runs. The ref is read at that moment, so no render is needed to keep it current. Data goes
  // before an error: once loaded, the views stay even if a later load fails.
  return (
    <Dialog open={open} onOpenChange={() => !isSaving.current && onOpenChange(false)}>
      <DialogContent hideClose className={cn(BARRED_DIALOG_CLASS, 'max-w-xl')}>
        {data ? (
          <AdjustmentViews {...props} data={data} title={TITLE} description={description} isSaving={isSaving} />
        ) : (
          <>
            <DialogBar title={TITLE} description={description} />
            {error ? (
              <LoadFailed what="Adjustments" error={error} onRetry={retry} />
            ) : (
              <div className="grid gap-3 p-5">
                <Skeleton className="h-5 w-2/3" />
                <Skeleton className="h-16" />
                <Skeleton className="h-16" />
              </div>
            )}
          </>
        )}
      </DialogContent>
    </Dialog>
  )
})

interface OpenForm {
  /**
   * Null for a strategy that is still to be created.
   */
  edited: DietStrategy | null
  form: StrategyFormState
}

interface ViewsProps extends AdjustmentProps {
  data: DietStrategies
  title: string
  description: string
  isSaving: { current: boolean }
}

/** The list, or one strategy in a form. */
function AdjustmentViews({ data, title, description, isSaving, initialStrategyId, ...props }: ViewsProps) {
  const { clientId, orgId, onOpenChange, onEditPlan } = props
  // Null shows the list. The form state is built once on opening, so data that is loaded again
  // later doesn't replace what the form was opened with.
  const [shown, setShown] = useState<OpenForm | null>(null)
  const [isInitialDone, setIsInitialDone] = useState(!initialStrategyId)
  // Kept here and not in the list, which is unmounted while a form is shown. The choice is still
  // there on the way back.
  const [showsPast, setShowsPast] = useState(false)

  function edit({ strategy, rows }: ScheduledStrategy) {
    // The form made from strategy and rows gets its meals from a second lookup, which needs the
    // days of the client's plans.
    const form = strategyToForm(strategy, rows, data.calendar, data.goal)
    setShown({ edited: strategy, form: { ...form, eats: strategyEats(strategy, data.plans.days) } })
  }

  // Lists in the cache may be older than the badge that leads here.
  const initial = isInitialDone ? undefined : data.strategies.find((one) => one.strategy.id === initialStrategyId)
  // State is set during rendering, so React renders again at once and the list doesn't flash up
  // first. The flag must be set in the same pass, or this would repeat forever; it also keeps the
  // way back from reopening the form. An id not found in the data leaves the list showing and the
  // flag unset, so newer data can still open it.
  if (initial) {
    setIsInitialDone(true)
    edit(initial)
  }

  if (!shown) {
    return (
      <StrategyList
        data={data}
        title={title}
        description={description}
        clientId={clientId}
        showsPast={showsPast}
        onShowPast={setShowsPast}
        onClose={() => onOpenChange(false)}
        onAdd={(type: DietStrategyType) => setShown({ edited: null, form: blankStrategyForm(type, data.calendar) })}
        onEdit={edit}
      />
    )
  }
  return (
    <StrategyForm
      data={data}
      clientId={clientId}
      orgId={orgId}
      edited={shown.edited}
      opened={shown.form}
      isSaving={isSaving}
      onBack={() => setShown(null)}
      onEditPlan={onEditPlan}
    />
  )
}

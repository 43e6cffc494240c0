/*
 * Lays out the nutrition area of a client: the list of plans, the plan on view and the dialogs
 * that act on plans. usePlanPanel supplies the state and actions, and its result is passed down as
 * one panel object, so the sidebar, the main part and the dialogs share the same selection. On a
 * phone a structured plan gets an editor of its own in place of the two columns. In a narrow
 * window the list moves into a sheet that opens from the plan's header. The dialogs stand outside
 * these layouts, so they work the same in each of them.
 */
import { Library, PanelLeftOpen, Plus, UtensilsCrossed } from 'lucide-react'
import { useState } from 'react'
import { PlannedPhasesNote } from '@/components/goals/PlannedPhasesNote'
import { Button } from '@/components/ui/Button'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { EmptyState } from '@/components/ui/EmptyState'
import { RecordEditorDialogs } from '@/components/ui/editing/RecordEditorDialogs'
import { useLeaveConfirm } from '@/components/ui/editing/useLeaveConfirm'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { Sheet, SheetContent, SheetDescription, SheetTitle } from '@/components/ui/Sheet'
import { type PlanPanel, type PlanPanelOptions, usePlanPanel } from '@/hooks/client-nutrition/usePlanPanel'
import { deleteForGood } from '@/hooks/editing/toastDeleted'
import { usePhoneLayout } from '@/hooks/layout'
import { useElementWidth } from '@/hooks/screen/useElementWidth'
import { type ClientNutritionPlan, isStructuredPlan } from '@/lib/client-nutrition/plans'
import { MobileNutritionEditor } from '../phone/MobileNutritionEditor'
import { ShoppingListDialog } from '../ShoppingListDialog'
import { PlanLoading, PlanPanelMain } from './PlanPanelMain'
import { PlanSidebar } from './PlanSidebar'

/** Below this a plan's meals and the food library have no room beside the list of plans, as on a tablet. */
const WIDTH_FOR_SIDEBAR = 980

/**
 * Builds the question text from parts. With no breaks affected the middle part is false and the
 * filter drops it; otherwise join would write the word "false" into the sentence. With two breaks
 * named Refeed and Holiday it reads "The client then keeps the usual plan during: Refeed,
 * Holiday." The name is read with a question mark because the text is also built while no plan is
 * up for deletion.
 */
const deletionText = ({ deletion, breaksWithoutPlan }: PlanPanel) =>
  [
    `"${deletion.subject?.name}" is deleted with its versions.`,
    breaksWithoutPlan.length > 0 && `The client then keeps the usual plan during: ${breaksWithoutPlan.join(', ')}.`,
    'This cannot be undone.',
  ]
    .filter(Boolean)
    .join(' ')

/** The client's plans beside the one that is being edited. */
export function NutritionPlanPanel(options: PlanPanelOptions) {
  // Comes before usePlanPanel, which needs confirmLeave to ask about leaving. The dialog for that
  // question is rendered further down and must stay there for the question to be seen.
  const leaving = useLeaveConfirm()
  const panel = usePlanPanel(options, leaving.confirmLeave)
  const { plan, editing, deletion, deactivation, shoppingList, clientId, orgId } = panel
  const isPhone = usePhoneLayout()
  const [ref, width] = useElementWidth()
  // A width of 0 is taken as not measured yet, so the list is not hidden on that account. At 900
  // with a plan open the list goes into the sheet; at 980 it stays beside the plan. Without a plan
  // it stays at any width, because the button for the sheet sits in the header of a plan.
  const isNarrow = !isPhone && width > 0 && width < WIDTH_FOR_SIDEBAR && plan !== undefined

  // The confirm dialogs are rendered even when nothing is asked, so their titles must cope with a
  // missing subject. Their onConfirm may rely on one, since it is answered for the plan that was
  // asked about.
  return (
    <>
      {plan && <ViewOnlyNote right="can_edit_nutrition" />}
      {isPhone && plan && isStructuredPlan(plan) ? (
        <PhonePlan panel={panel} plan={plan} />
      ) : (
        <div ref={ref} className="flex min-h-0 flex-1 gap-3 phone:flex-col">
          {!isNarrow && (
            <div className="w-60 shrink-0 overflow-y-auto overscroll-contain pr-1 phone:w-full phone:overflow-visible">
              <PlanSidebar panel={panel} />
            </div>
          )}
          {plan ? (
            <PlanPanelMain panel={panel} plan={plan} leading={isNarrow && <SidebarSheet panel={panel} />} />
          ) : (
            <NoPlan panel={panel} />
          )}
        </div>
      )}
      <RecordEditorDialogs editor={editing.editor} onSave={editing.saveToLeave} />
      {leaving.dialog}
      <ConfirmDialog
        {...deletion.props}
        title="Delete this plan?"
        description={deletionText(panel)}
        confirmLabel="Delete"
        destructive
        onConfirm={() => deleteForGood(() => panel.remove(deletion.subject!))}
      >
        {deletion.subject && <PlannedPhasesNote ids={[deletion.subject.id]} />}
      </ConfirmDialog>
      <ConfirmDialog
        {...deactivation.props}
        title={`Deactivate ${deactivation.subject?.name}?`}
        description="It moves to the past plans. You can reactivate it there."
        confirmLabel="Deactivate"
        onConfirm={() => void panel.deactivate(deactivation.subject!)}
      >
        {deactivation.subject && <PlannedPhasesNote ids={[deactivation.subject.id]} />}
      </ConfirmDialog>
      <ShoppingListDialog {...shoppingList.props} clientId={clientId} orgId={orgId} />
    </>
  )
}

function PhonePlan({ panel, plan }: { panel: PlanPanel; plan: ClientNutritionPlan }) {
  const { draft } = panel.editing
  // The plan can be there before its draft, or with a draft of another type, so the editor waits
  // for a structured one. The key on the plan id gives each plan a fresh editor, and nothing local
  // carries over from the plan before.
  return draft?.type === 'structured' ? (
    <MobileNutritionEditor key={plan.id} panel={panel} plan={plan} content={draft.plan} />
  ) : (
    <PlanLoading editor={panel.editing.editor} />
  )
}

/** In a narrow window the list comes from the left. It goes as soon as it has led to another plan. */
function SidebarSheet({ panel }: { panel: PlanPanel }) {
  const { planId, allPlans } = panel
  // Holds the id of the plan the sheet was opened for, not a plain yes or no. Opened on plan A it
  // stores A; picking B changes planId, the two no longer match, and the sheet is closed without
  // the sidebar knowing that it sits in one. The null check keeps it shut when there is no plan id
  // at all.
  const [openedFor, setOpenedFor] = useState<string | null>(null)
  return (
    <>
      <Button variant="outline" data-testid="plan-list-trigger" onClick={() => setOpenedFor(planId)}>
        <PanelLeftOpen />
        Plans ({allPlans.length})
      </Button>
      <Sheet
        open={openedFor !== null && openedFor === planId}
        onOpenChange={(open) => setOpenedFor(open ? planId : null)}
      >
        <SheetContent side="left" className="overflow-y-auto p-3">
          <SheetTitle className="sr-only">Nutrition plans</SheetTitle>
          <SheetDescription className="sr-only">Pick a plan, or start a new one</SheetDescription>
          <PlanSidebar panel={panel} />
        </SheetContent>
      </Sheet>
    </>
  )
}

/**
 * Fills the place of the editor while no plan is on view. It offers the same two ways to a plan as
 * the sidebar, through the same panel callbacks.
 */
const NoPlan = ({ panel }: { panel: PlanPanel }) => (
  <EmptyState
    className="flex-1 justify-center"
    icon={<UtensilsCrossed />}
    title="No active nutrition plan"
    description="Assign a template or create a custom plan to get started."
  >
    <div className="mt-2 flex flex-wrap justify-center gap-2">
      <Button onClick={panel.onAssignTemplate}>
        <Library />
        Assign Template
      </Button>
      <Button variant="outline" onClick={panel.onCreateCustom}>
        <Plus />
        Create New
      </Button>
    </div>
  </EmptyState>
)

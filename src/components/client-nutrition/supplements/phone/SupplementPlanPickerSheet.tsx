/*
 * Lets a phone user switch between the client's supplement plans, add one, or act on one without
 * opening it. ClientPlansSheet lists the plans and reports taps: a row selects its plan through
 * the panel, and its actions button stores that plan as the subject of a second sheet. Delete in
 * that sheet passes the plan on to a third dialog, which removes it only after a confirmation. The
 * lists and the operations come from the panel; only the open dialogs and their subjects are kept
 * here.
 */
import { Copy, Pill, PowerOff, RotateCcw, Trash2 } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { type ItemAction, ItemActionsSheet } from '@/components/ui/ItemActions'
import type { SupplementsPanel } from '@/hooks/client-nutrition/useSupplementsPanel'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import type { SupplementPlan } from '@/lib/meals/supplements'
import { ClientPlansSheet } from '../../phone/ClientPlansSheet'
import { DeletePlanQuestion } from './DeletePlanQuestion'

export function SupplementPlanPickerSheet({ panel, open, onOpenChange }: DialogProps & { panel: SupplementsPanel }) {
  // Holds the plan whose actions were asked for, which may differ from the plan shown in the
  // editor.
  const actions = useDialog<SupplementPlan>()
  // Has a subject of its own, so the question keeps its plan whatever happens to the actions
  // sheet. Before the first use it is undefined, and onConfirm then does nothing.
  const deletion = useDialog<SupplementPlan>()
  return (
    <>
      <ClientPlansSheet
        open={open}
        onOpenChange={onOpenChange}
        title="Supplement plans"
        name="supplement-plan"
        currentLabel="Current"
        current={panel.activePlans}
        past={panel.pastPlans}
        shownId={panel.plan?.id}
        rowOf={(plan) => rowOf(plan, plan.id === panel.plan?.id)}
        onSelect={(plan) => panel.selectPlan(plan.id)}
        onOpenActions={actions.show}
        onAssign={panel.openPicker}
        isAssigning={panel.isAssigning}
        createLabel="Create custom"
        onCreate={panel.createCustom}
        isCreating={panel.isCreating}
      />
      <ItemActionsSheet
        {...actions.props}
        data-testid="supplement-plan-actions"
        title={actions.subject?.name}
        subtitle={actions.subject?.is_active ? 'Current plan' : 'Past plan'}
        actions={actions.subject && actionsFor(panel, actions.subject, () => onOpenChange(false), deletion.show)}
      />
      <DeletePlanQuestion
        {...deletion.props}
        name={deletion.subject?.name}
        onConfirm={() => deletion.subject && panel.remove(deletion.subject)}
      />
    </>
  )
}

/**
 * Shown and active are separate states: a past plan can be the selected one, and then its row is
 * both marked and faded. The count comes from the stored list of the plan, not from a draft.
 */
const rowOf = (plan: SupplementPlan, isShown: boolean) => ({
  icon: <Pill />,
  tone: plan.is_active ? ('primary' as const) : undefined,
  selected: isShown,
  sublabel: pluralize(plan.supplements_json.length, 'supplement'),
  trailing: plan.is_active && <Badge variant="success">Active</Badge>,
  className: plan.is_active ? undefined : 'opacity-70',
})

/**
 * Builds the entries for one plan. The dialogs are passed in as callbacks, so this stays a plain
 * function without hooks and can be called only when there is a subject.
 */
function actionsFor(
  panel: SupplementsPanel,
  plan: SupplementPlan,
  closePlans: () => void,
  askToDelete: (plan: SupplementPlan) => void,
): ItemAction[] {
  // Closes the list of plans before acting, so that the result, or the question about deleting, is
  // not left behind it.
  const closing = (act: () => unknown) => () => {
    closePlans()
    act()
  }
  // Either Deactivate or Re-activate is offered, by is_active. Delete merely asks: askToDelete
  // stores the plan, and panel.remove runs later from DeletePlanQuestion.
  return [
    { label: 'Duplicate', icon: <Copy />, onClick: closing(() => panel.duplicate(plan)) },
    plan.is_active
      ? {
          label: 'Deactivate',
          sublabel: 'Moves it to past plans',
          icon: <PowerOff />,
          onClick: closing(() => panel.deactivate(plan)),
        }
      : { label: 'Re-activate', icon: <RotateCcw />, onClick: closing(() => panel.reactivate(plan)) },
    { label: 'Delete', icon: <Trash2 />, destructive: true, onClick: closing(() => askToDelete(plan)) },
  ]
}

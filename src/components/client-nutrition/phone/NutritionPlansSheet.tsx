/*
 * Lists the client's nutrition plans in one sheet and opens a second sheet with the actions for a
 * single plan. The panel supplies the grouped plans and carries out each action; the plan being
 * acted on is the subject of the actions dialog. The two sheets are siblings, so an action also
 * has to close the list, which it does through the callback given to sheetActions.
 */
import { CalendarSync, ClipboardList, Copy, RotateCcw, Star, Target, Trash2 } from 'lucide-react'
import { type ItemAction, ItemActionsSheet } from '@/components/ui/ItemActions'
import type { PlanPanel } from '@/hooks/client-nutrition/usePlanPanel'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'
import { nutritionPlanSummary } from '@/lib/client-nutrition/planTexts'
import { ClientPlansSheet } from './ClientPlansSheet'

export function NutritionPlansSheet({ panel, open, onOpenChange }: DialogProps & { panel: PlanPanel }) {
  const { active, past, overrides } = panel.groups
  const actions = useDialog<ClientNutritionPlan>()
  return (
    <>
      <ClientPlansSheet
        open={open}
        onOpenChange={onOpenChange}
        title="Nutrition plans"
        name="nutrition-plan"
        currentLabel="Active"
        current={active}
        overrides={overrides}
        past={past}
        shownId={panel.planId}
        rowOf={(plan) => rowOf(panel, plan)}
        onSelect={(plan) => panel.switchPlan(plan.id)}
        onOpenActions={actions.show}
        onAssign={panel.onAssignTemplate}
        createLabel="Create new"
        onCreate={panel.onCreateCustom}
      />
      <ItemActionsSheet
        {...actions.props}
        title={actions.subject?.name}
        subtitle={actions.subject && kindOf(panel, actions.subject)}
        actions={actions.subject && sheetActions(panel, actions.subject, () => onOpenChange(false))}
      />
    </>
  )
}

/**
 * The order of the checks matters: an override is named as such whatever its status, and only an
 * active plan is compared with the followed one.
 */
function kindOf({ followedId }: PlanPanel, plan: ClientNutritionPlan) {
  if (plan.plan_category === 'override') return 'Strategy override'
  if (plan.status !== 'active') return 'Past plan'
  return plan.id === followedId ? 'Main plan' : 'Active plan'
}

/**
 * Overrides show their state in place of the nutrition summary. For the other plans the goal's
 * calories go into the summary, or null when there is no goal.
 */
function rowOf({ followedId, goal, stateOf }: PlanPanel, plan: ClientNutritionPlan) {
  const isOverride = plan.plan_category === 'override'
  const isActive = plan.status === 'active' && !isOverride
  const isMain = plan.id === followedId
  return {
    icon: isOverride ? <CalendarSync /> : <ClipboardList />,
    tone: isMain ? ('primary' as const) : undefined,
    selected: isMain,
    sublabel: isOverride ? stateOf(plan) : nutritionPlanSummary(plan, goal?.calories ?? null, !isActive),
  }
}

/**
 * Conditions that don't hold leave false in the list, and the filter at the end removes it. An
 * override ends up with Delete alone, since it counts neither as active nor as past here; an
 * active plan that is already main gets no "Set as main".
 */
function sheetActions(panel: PlanPanel, plan: ClientNutritionPlan, closePlans: () => void): ItemAction[] {
  const action = (fields: Omit<ItemAction, 'onClick'>, act: () => unknown): ItemAction => ({
    ...fields,
    // Closes the list of plans before acting, so that whatever the action opens doesn't compete
    // with it.
    onClick: () => {
      closePlans()
      act()
    },
  })
  const isOverride = plan.plan_category === 'override'
  const isActive = plan.status === 'active' && !isOverride
  const isPast = !isActive && !isOverride
  return [
    isActive && !plan.is_main && action({ label: 'Set as main', icon: <Star /> }, () => panel.setMain(plan)),
    isActive &&
      panel.canUseAsGoal(plan) &&
      action({ label: 'Use as nutrition goal', icon: <Target /> }, () => panel.takeAsGoal(plan)),
    isPast && action({ label: 'Reactivate', icon: <RotateCcw /> }, () => panel.reactivate(plan)),
    !isOverride && action({ label: 'Duplicate', icon: <Copy /> }, () => panel.duplicate(plan)),
    action({ label: 'Delete', icon: <Trash2 />, destructive: true }, () => panel.askToRemove(plan)),
  ].filter((one) => one !== false)
}

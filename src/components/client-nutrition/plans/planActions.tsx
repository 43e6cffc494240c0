/*
 * Builds the action menus for a client's nutrition plans, one for a row of the list and one for
 * the header of the open plan. Each entry pairs a label and icon with a call to the panel, which
 * does the actual work. Which entries appear depends on the plan's category and status, and on
 * what the panel allows.
 */
import { Archive, Copy, Eye, GitBranch, Library, Pencil, RotateCcw, Star, Target, Trash2 } from 'lucide-react'
import type { ItemAction } from '@/components/ui/ItemActions'
import type { PlanPanel } from '@/hooks/client-nutrition/usePlanPanel'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'

/** What can be done with a plan of the list. */
export function planRowActions(panel: PlanPanel, plan: ClientNutritionPlan): ItemAction[] {
  const open = (label: string, icon: ItemAction['icon']): ItemAction => ({
    label,
    icon,
    onClick: () => void panel.switchPlan(plan.id),
  })
  const remove: ItemAction = {
    label: 'Delete',
    icon: <Trash2 />,
    destructive: true,
    onClick: () => panel.askToRemove(plan),
  }
  // Checked before the status, so an override gets these two entries whether it is active or not.
  if (plan.plan_category === 'override') return [open('Edit', <Pencil />), remove]
  const copies: ItemAction[] = [
    { label: 'Duplicate', icon: <Copy />, onClick: () => void panel.duplicate(plan) },
    { label: 'Save as Template', icon: <Library />, onClick: () => void panel.saveAsTemplate(plan) },
  ]
  // A plan that isn't active is offered for viewing, though the entry makes the same switchPlan
  // call as Edit; only label and icon differ.
  if (plan.status !== 'active') {
    const reactivate = { label: 'Reactivate', icon: <RotateCcw />, onClick: () => void panel.reactivate(plan) }
    return [open('View', <Eye />), ...copies, reactivate, remove]
  }
  // The array order is the menu order. An active main plan that can't serve as goal gets Edit,
  // Save as New Version, Duplicate, Save as Template, Deactivate Plan, Delete.
  return [
    open('Edit', <Pencil />),
    ...(plan.is_main ? [] : [{ label: 'Set as main', icon: <Star />, onClick: () => panel.setMain(plan) }]),
    ...(panel.canUseAsGoal(plan)
      ? [{ label: 'Use as nutrition goal', icon: <Target />, onClick: () => panel.takeAsGoal(plan) }]
      : []),
    saveAsNewVersion(panel, plan),
    ...copies,
    deactivate(panel, plan),
    remove,
  ]
}

/** What can be done with the plan on view, from its header. */
export function planHeaderActions(panel: PlanPanel, plan: ClientNutritionPlan): ItemAction[] {
  const isActive = plan.status === 'active'
  // Here the panel decides whether a new version is offered, while a row offers it for an active
  // plan that is no override.
  return [
    ...(panel.canSaveAsNewVersion(plan) ? [saveAsNewVersion(panel, plan)] : []),
    { label: 'Duplicate', icon: <Copy />, onClick: () => void panel.duplicate(plan) },
    { label: 'Save as Template', icon: <Library />, onClick: () => void panel.saveAsTemplate(plan) },
    ...(isActive ? [deactivate(panel, plan)] : []),
    { label: 'Delete', icon: <Trash2 />, destructive: true, onClick: () => panel.askToRemove(plan) },
  ]
}

const saveAsNewVersion = (panel: PlanPanel, plan: ClientNutritionPlan): ItemAction => ({
  label: 'Save as New Version',
  icon: <GitBranch />,
  onClick: () => void panel.saveAsNewVersion(plan),
})

const deactivate = (panel: PlanPanel, plan: ClientNutritionPlan): ItemAction => ({
  label: 'Deactivate Plan',
  icon: <Archive />,
  onClick: () => void panel.askToDeactivate(plan),
})

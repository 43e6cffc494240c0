/*
 * Offers the actions for the plan on view in a bottom sheet, each carried out by the panel. Which
 * rows appear depends on the plan's status, on whether it is a strategy override and on whether it
 * is the main plan. Apart from renaming, every row closes the sheet before it acts; the rename row
 * works in place and hands the panel both the new name and the one that was seen.
 */
import { Archive, Copy, GitBranch, History, Library, RotateCcw, ShoppingCart, Star, Trash2 } from 'lucide-react'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRenameRow } from '@/components/ui/phone/SheetRenameRow'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import type { PlanPanel } from '@/hooks/client-nutrition/usePlanPanel'
import type { DialogProps } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'
import { planTypeLabel } from '@/lib/client-nutrition/planTexts'

interface PlanActionsSheetProps extends DialogProps {
  panel: PlanPanel
  plan: ClientNutritionPlan
  onOpenHistory: () => void
}

/** What can be done with the plan that a phone shows. */
export function PlanActionsSheet({ panel, plan, onOpenHistory, open, onOpenChange }: PlanActionsSheetProps) {
  // Counts 0 while the versions haven't loaded, so the History row then shows its general hint in
  // place of a number.
  const versions = panel.versions.data?.length ?? 0
  // Unlike in the sheet of all plans, this is also true for an active override. That is why an
  // active override can be deactivated here, while the rows for main, reactivate and new version
  // rule out overrides themselves.
  const isActive = plan.status === 'active'
  const isOverride = plan.plan_category === 'override'
  // Any result of the action, a promise included, is dropped: the sheet is gone by then and
  // doesn't wait for it.
  const closing = (act: () => unknown) => () => {
    onOpenChange(false)
    act()
  }

  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      title={plan.name}
      subtitle={`${planTypeLabel(plan.plan_type)} · ${panel.stateOf(plan)}`}
    >
      <SheetRenameRow
        row="Rename plan"
        value={plan.name}
        label="Plan name"
        right="can_edit_nutrition"
        onRename={(name, seen) => panel.rename(plan, name, seen)}
      />
      <SheetRow
        icon={<History />}
        label="History"
        sublabel={versions > 0 ? pluralize(versions, 'snapshot') : 'Saved on every Save'}
        onClick={closing(onOpenHistory)}
      />
      <SheetRow icon={<ShoppingCart />} label="Shopping list" onClick={closing(panel.shoppingList.show)} />
      {panel.canSaveAsNewVersion(plan) && !isOverride && (
        <SheetRow
          icon={<GitBranch />}
          label="Save as new version"
          sublabel="Archives this one and continues in a copy"
          onClick={closing(() => panel.saveAsNewVersion(plan))}
        />
      )}
      <SheetRow icon={<Copy />} label="Duplicate" onClick={closing(() => panel.duplicate(plan))} />
      <SheetRow icon={<Library />} label="Save as template" onClick={closing(() => panel.saveAsTemplate(plan))} />
      {isActive && !isOverride && !plan.is_main && (
        <SheetRow icon={<Star />} label="Set as main" onClick={closing(() => panel.setMain(plan))} />
      )}
      {isActive && (
        <SheetRow
          icon={<Archive />}
          label="Deactivate"
          sublabel="Moves it to past plans"
          onClick={closing(() => panel.askToDeactivate(plan))}
        />
      )}
      {!isActive && !isOverride && (
        <SheetRow icon={<RotateCcw />} label="Reactivate" onClick={closing(() => panel.reactivate(plan))} />
      )}
      <SheetRow icon={<Trash2 />} label="Delete" destructive onClick={closing(() => panel.askToRemove(plan))} />
    </BottomSheet>
  )
}

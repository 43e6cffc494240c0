/*
 * Shows the client's nutrition goal in a bottom sheet, with rows that lead to the places where it
 * can be changed. The goal's texts come from useGoalTexts for the panel's client, while the
 * calculator and the use of the shown plan as goal go through the panel. A failed load adds a
 * retry row, but the other rows stay usable. Rows with an action run it through one wrapper that
 * closes the sheet first.
 */
import { Calculator, LayoutDashboard, Target, UtensilsCrossed } from 'lucide-react'
import { useNavigate } from 'react-router'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { useGoalTexts } from '@/hooks/client-nutrition/useGoalTexts'
import type { PlanPanel } from '@/hooks/client-nutrition/usePlanPanel'
import type { DialogProps } from '@/hooks/useDialog'
import { clientPath } from '@/lib/client/links'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'

interface NutritionGoalSheetProps extends DialogProps {
  panel: PlanPanel
  plan: ClientNutritionPlan
}

/** The client's nutrition goal on a phone, and the ways to change it. */
export function NutritionGoalSheet({ panel, plan, open, onOpenChange }: NutritionGoalSheetProps) {
  const navigate = useNavigate()
  // With a target line, a summary of the form "a · b · c" is cut into "a" as the row's label and
  // "b · c" as its sublabel. Without one, the whole summary is the label.
  const { isKnown, hasFailed, retry, summary, targetLine } = useGoalTexts(panel.clientId)
  // Only a goal with calories has a target line; its summary begins with them.
  const [calories, ...macros] = summary?.split(' · ') ?? []
  // Returns a click handler, so it can be called during render without running the action.
  const closing = (act: () => void) => () => {
    onOpenChange(false)
    act()
  }
  // The moment makes the client page choose the tab again, should its URL have named it before.
  const openOverview = closing(() => navigate(`${clientPath(panel.clientId, 'overview')}&t=${Date.now()}`))

  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      title="Nutrition goal"
      subtitle={isKnown && (targetLine ?? summary ?? 'No nutrition goal · optional')}
    >
      {hasFailed && <LoadFailed inline what="The nutrition goal" onRetry={retry} className="px-2" />}
      {summary && (
        <SheetRow
          selected
          icon={<Target />}
          tone="primary"
          label={targetLine ? calories : summary}
          sublabel={targetLine && macros.join(' · ')}
          onClick={openOverview}
        />
      )}
      <SheetRow
        icon={<Calculator />}
        label="Calculator"
        sublabel="BMR / TDEE"
        onClick={closing(panel.onOpenCalculator)}
      />
      {panel.canUseAsGoal(plan) && (
        <SheetRow
          icon={<UtensilsCrossed />}
          label="Use this plan as nutrition goal"
          onClick={closing(() => panel.takeAsGoal(plan))}
        />
      )}
      <SheetRow
        icon={<LayoutDashboard />}
        label={summary || !isKnown ? 'Change on Dashboard' : 'Set it on Dashboard'}
        onClick={openOverview}
      />
    </BottomSheet>
  )
}

import { Calculator, LayoutDashboard, Target, UtensilsCrossed } from 'lucide-react'
import { useNavigate } from 'react-router'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import type { PlanPanel } from '@/hooks/client-nutrition/usePlanPanel'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import type { DialogProps } from '@/hooks/useDialog'
import { clientPath } from '@/lib/client/links'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'
import { formatCalorieTargetLine, formatGoalSummary, isPositiveNumber } from '@/lib/nutrition/macroStatus'

interface NutritionGoalSheetProps extends DialogProps {
  panel: PlanPanel
  plan: ClientNutritionPlan
}

/** The client's nutrition goal on a phone, and the ways to change it. */
export function NutritionGoalSheet({ panel, plan, open, onOpenChange }: NutritionGoalSheetProps) {
  const navigate = useNavigate()
  const basis = useCarbDisplayBasis()
  const { goal, tolerancePct } = panel
  const summary = goal && formatGoalSummary(goal, basis)
  const [calories, ...macros] = summary?.split(' · ') ?? []
  const hasCalories = isPositiveNumber(goal?.calories)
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
      subtitle={goal ? (formatCalorieTargetLine(goal, tolerancePct) ?? summary) : 'No nutrition goal · optional'}
    >
      {goal && (
        <SheetRow
          selected
          icon={<Target />}
          tone="primary"
          label={hasCalories ? calories : summary}
          sublabel={hasCalories && macros.join(' · ')}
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
        label={goal ? 'Change on Dashboard' : 'Set it on Dashboard'}
        onClick={openOverview}
      />
    </BottomSheet>
  )
}

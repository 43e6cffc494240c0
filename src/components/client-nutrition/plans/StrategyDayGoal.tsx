/*
 * Shows one caption line with the nutrition goal for a plan day when it isn't the client's usual
 * one. The usual goal is parsed from the client's current goal values and handed to usePlanDayGoal
 * together with the plan and day; what comes back is worded in the carb basis in use.
 */
import { useNutritionGoal } from '@/hooks/client-nutrition/useNutritionGoal'
import { usePlanDayGoal } from '@/hooks/client-nutrition/usePlanDayGoal'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'
import type { EditorPlanDay } from '@/lib/nutrition/editorPlan'
import { formatGoalSummary, parseNutritionGoal } from '@/lib/nutrition/macroStatus'

interface StrategyDayGoalProps {
  plan: ClientNutritionPlan
  day: EditorPlanDay
}

/** What the meals of a refeed or diet break are to reach, beside what they come to. */
export function StrategyDayGoal({ plan, day }: StrategyDayGoalProps) {
  const { client_id: clientId, org_id: orgId } = plan
  const basis = useCarbDisplayBasis()
  const usual = parseNutritionGoal(useNutritionGoal(clientId).data?.current?.values)
  const goal = usePlanDayGoal({ clientId, orgId, goal: usual }, plan, day)
  // Compared by reference: nothing is shown when the hook hands back the very object in `usual`.
  if (!goal || goal === usual) return null
  return (
    <p data-testid="strategy-day-goal" className="text-caption">
      <span className="font-medium">Goal on these days:</span> {formatGoalSummary(goal, basis)}
    </p>
  )
}

import { useQuery } from '@tanstack/react-query'
import { dietStrategiesQuery } from '@/lib/client-nutrition/cache'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'
import { adjustedGoal } from '@/lib/client-nutrition/strategies'
import type { EditorPlanDay } from '@/lib/nutrition/editorPlan'
import type { PlanPanel } from './usePlanPanel'

/** What a day of a plan is to reach. A refeed's copied day and the plan made for a diet break have numbers of their own. */
export function usePlanDayGoal(
  { clientId, orgId, goal }: Pick<PlanPanel, 'clientId' | 'orgId' | 'goal'>,
  plan: ClientNutritionPlan,
  day?: EditorPlanDay,
) {
  const ofStrategy = day?.strategyId
  const enabled = Boolean(ofStrategy) || plan.plan_category === 'override'
  const strategies = useQuery({ ...dietStrategiesQuery(clientId, orgId), enabled }).data
  const strategy = enabled
    ? strategies?.find((one) => (ofStrategy ? one.id === ofStrategy : one.override_plan_id === plan.id))
    : undefined
  return goal && strategy ? adjustedGoal(goal, strategy) : goal
}

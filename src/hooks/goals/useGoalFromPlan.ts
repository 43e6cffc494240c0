import { useEffect, useEffectEvent } from 'react'
import { useSearchParams } from 'react-router'
import { useClientNutritionPlans } from '@/hooks/client-nutrition/useClientNutritionPlans'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'

const PARAM = 'goalFromPlan'

/** A link may ask to make a goal of a client's plan: `?goalFromPlan=<id>`. Once answered, the URL no longer asks. */
export function useGoalFromPlan(
  clientId: string,
  orgId: string,
  isGoalLoaded: boolean,
  onPlan: (plan: ClientNutritionPlan) => void,
) {
  const [params, setParams] = useSearchParams()
  const planId = params.get(PARAM)
  const plans = useClientNutritionPlans(clientId, orgId).data
  const isReady = planId !== null && isGoalLoaded && plans !== undefined

  const answer = useEffectEvent(() => {
    setParams(
      (last) => {
        last.delete(PARAM)
        return last
      },
      { replace: true },
    )
    const plan = plans?.find(({ id }) => id === planId)
    if (plan) onPlan(plan)
  })
  useEffect(() => {
    if (isReady) answer()
  }, [isReady])
}

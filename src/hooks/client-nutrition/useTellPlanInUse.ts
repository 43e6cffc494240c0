import { toastWithUndo } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import { followedBefore } from '@/lib/client-nutrition/cache'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'
import { useSetMainClientNutritionPlan } from './useClientNutritionPlans'

/** Says that a plan has come into use. It may be meant for later, so the client can go on with the one before. */
export function useTellPlanInUse(clientId: string) {
  const { mutate: setMain } = useSetMainClientNutritionPlan(clientId)
  return (title: string, plan: ClientNutritionPlan, description?: string) => {
    const before = followedBefore(plan)
    if (!before) return toast.success(title, { description })
    const told = [description?.replace(/\.$/, ''), 'The client follows this one now'].filter(Boolean).join('. ')
    return toastWithUndo(title, () => setMain(before.id), told, `Keep “${before.name}”`)
  }
}

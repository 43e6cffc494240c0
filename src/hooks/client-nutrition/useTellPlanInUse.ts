import { toastWithUndo } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import { followedBefore, readClientNutritionPlans } from '@/lib/client-nutrition/cache'
import { activeClientNutritionPlan, type ClientNutritionPlan } from '@/lib/client-nutrition/plans'
import { useSetMainClientNutritionPlan } from './useClientNutritionPlans'

/** Says that a plan has come into use. It may be meant for later, so the client can go on with the one before. */
export function useTellPlanInUse(clientId: string) {
  const { mutate: setMain } = useSetMainClientNutritionPlan(clientId)

  async function keep(before: ClientNutritionPlan, { id, org_id }: ClientNutritionPlan) {
    const plans = await readClientNutritionPlans(clientId, org_id).catch(() => [])
    const followed = activeClientNutritionPlan(plans)
    // Another choice may have been made while the message stood there.
    if (followed && followed.id !== id) toast.info(`The client follows “${followed.name}” by now`)
    else setMain(before.id)
  }

  return (title: string, plan: ClientNutritionPlan, description?: string) => {
    const before = followedBefore(plan)
    if (!before) return toast.success(title, { description })
    const told = [description?.replace(/\.$/, ''), 'The client follows this one now'].filter(Boolean).join('. ')
    return toastWithUndo(title, () => keep(before, plan), told, `Keep “${before.name}”`)
  }
}

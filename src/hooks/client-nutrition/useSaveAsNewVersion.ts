import { useMutation } from '@tanstack/react-query'
import { useComposer } from '@/hooks/editing/useComposer'
import { toast } from '@/hooks/toast'
import { saveNewVersionOfPlan } from '@/lib/client-nutrition/api'
import { clientNutritionPlanStored, dietStrategiesChanged } from '@/lib/client-nutrition/cache'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'
import { coachingPhasesChanged } from '@/lib/goals/cache'
import type { NutritionPlanContent } from '@/lib/nutrition/planContent'

interface NewVersion {
  plan: ClientNutritionPlan
  /** Gives what the new plan holds, where that isn't what is stored; the old one keeps what it had. */
  readContent?: () => Promise<NutritionPlanContent>
}

/** Goes on in a new plan from today. */
export function useSaveAsNewVersion() {
  const submit = useComposer(false)
  return useMutation({
    mutationFn: async ({ plan, readContent }: NewVersion) => {
      const content = await readContent?.()
      const { old, next } = await submit(() => saveNewVersionOfPlan(plan.id, content))
      await clientNutritionPlanStored(old)
      await clientNutritionPlanStored(next)
      return next
    },
    meta: { title: 'Error', failed: 'Failed to create nutrition plan' },
    onSuccess: (_next, { plan }) => {
      toast.success('Saved as new version', { description: `Previous version of "${plan.name}" archived` })
    },
    // Also after a failure: the new plan may be there already.
    onSettled: (_next, _error, { plan }) =>
      void Promise.all([coachingPhasesChanged(plan.client_id), dietStrategiesChanged(plan.client_id)]),
  })
}

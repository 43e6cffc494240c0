import { useMutation } from '@tanstack/react-query'
import { useRef } from 'react'
import { toast } from '@/hooks/toast'
import { newId } from '@/lib/base/ids'
import { LAST_WINS } from '@/lib/base/objects'
import {
  createClientNutritionPlan,
  fetchClientNutritionPlan,
  handOverClientNutritionPlan,
  setMainClientNutritionPlan,
  updateClientNutritionPlan,
} from '@/lib/client-nutrition/api'
import { clientNutritionPlanStored, dietStrategiesChanged } from '@/lib/client-nutrition/cache'
import { macrosOfContent } from '@/lib/client-nutrition/planDraft'
import { type ClientNutritionPlan, clientNutritionPlanBody, copyOfPlan } from '@/lib/client-nutrition/plans'
import { isTakenId } from '@/lib/core/apiError'
import { queryClient } from '@/lib/core/cache'
import { Refusal } from '@/lib/core/failures'
import { coachingPhasesChanged } from '@/lib/goals/cache'
import { clientTodayFromCache } from '@/lib/metrics/cache'
import type { NutritionPlanContent } from '@/lib/nutrition/planContent'

interface NewVersion {
  plan: ClientNutritionPlan
  /** Gives what the new plan holds, where that isn't what is stored; the old one keeps what it had. */
  readContent?: () => Promise<NutritionPlanContent>
}

/**
 * Goes on in a new plan from today. The old plan is archived only once the new one has taken its place, and a second
 * try goes on with the plan that the first one made.
 */
export function useSaveAsNewVersion() {
  const attempt = useRef({ planId: '', newId: '' })
  return useMutation({
    mutationFn: async ({ plan: shown, readContent }: NewVersion) => {
      const edited = await readContent?.()
      // A colleague may have renamed it since, or made another one the main plan.
      const plan = await fetchClientNutritionPlan(shown)
      const isFirstTry = attempt.current.planId !== plan.id
      // Two versions would go on side by side, and the client follow only theirs.
      if (isFirstTry && plan.status !== 'active') throw new Refusal('Somebody else has put this plan aside meanwhile.')
      const content = edited ?? plan.content_json ?? {}
      if (isFirstTry) attempt.current = { planId: plan.id, newId: newId() }
      const today = clientTodayFromCache(queryClient, plan.client_id)
      const numbers = macrosOfContent(plan, content)
      const copy = { ...copyOfPlan(plan), ...numbers, id: attempt.current.newId, content_json: content }
      const made = await createClientNutritionPlan(plan.client_id, clientNutritionPlanBody(copy, today)).catch(
        (error) => {
          if (!isTakenId(error)) throw error
          return updateClientNutritionPlan(copy.id, { content_json: content, ...numbers, was: LAST_WINS })
        },
      )
      const next = plan.is_main ? await setMainClientNutritionPlan(made.id) : made
      await handOverClientNutritionPlan(plan.id, made.id)
      const old = await updateClientNutritionPlan(plan.id, { status: 'archived', end_date: today })
      await clientNutritionPlanStored(old)
      await clientNutritionPlanStored(next)
      attempt.current = { planId: '', newId: '' }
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

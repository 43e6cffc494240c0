/*
 * Turns the mutations for a client's plans into the actions offered for one plan, and adds the
 * messages that follow success. Copies read the stored plan first and create from that, while
 * deactivating, reactivating and renaming all go through one update mutation. Most actions turn a
 * rejected mutation into an empty or false result, so their callers test the result instead of
 * catching. `rename` passes the rejection on.
 */
import { useNavigate } from 'react-router'
import { useOrg } from '@/hooks/core/useOrg'
import { useCreateNutritionPlan, WITHOUT_EDITS } from '@/hooks/nutrition/useNutritionPlans'
import { toast } from '@/hooks/toast'
import { fetchClientNutritionPlan } from '@/lib/client-nutrition/api'
import { followedInstead } from '@/lib/client-nutrition/cache'
import { templateOfClientPlan } from '@/lib/client-nutrition/planDraft'
import { type ClientNutritionPlan, copyOfPlan } from '@/lib/client-nutrition/plans'
import { hasNoMeals } from '@/lib/client-nutrition/planTexts'
import { queryClient } from '@/lib/core/cache'
import { reportFailure } from '@/lib/core/failures'
import { path } from '@/lib/core/request'
import { clientTodayFromCache } from '@/lib/metrics/cache'
import { isPositiveNumber } from '@/lib/nutrition/macroStatus'
import {
  useCreateClientNutritionPlan,
  useDeleteClientNutritionPlan,
  useSetMainClientNutritionPlan,
  useUpdateClientNutritionPlan,
} from './useClientNutritionPlans'
import { useTellPlanInUse } from './useTellPlanInUse'

/**
 * What can be done with a client's plan as a whole. Each resolves to what came of it, or to nothing after a failure,
 * which has been reported. Copies are made of the plan as it is stored, and say so when it `isEdited`.
 */
export function useClientPlanActions(clientId: string) {
  const navigate = useNavigate()
  const canEdit = useOrg().permissions.can_edit_nutrition
  const creation = useCreateClientNutritionPlan()
  const update = useUpdateClientNutritionPlan()
  const deletion = useDeleteClientNutritionPlan()
  const mainPlan = useSetMainClientNutritionPlan(clientId)
  const template = useCreateNutritionPlan(() => {})
  const tellInUse = useTellPlanInUse(clientId)
  // A function, so that the client's day is asked for when an action runs and not when the hook
  // last rendered.
  const today = () => clientTodayFromCache(queryClient, clientId)

  /** What is copied is the plan with a colleague's last change. */
  const readStored = (plan: ClientNutritionPlan, failed: string) =>
    fetchClientNutritionPlan(plan).catch((error) => reportFailure(error, { failed }))

  async function duplicate(shown: ClientNutritionPlan, isEdited = false) {
    // `shown` serves to find the stored plan, and may itself lack content. After a failed read the
    // result is empty, and the function ends before anything is created.
    const plan = await readStored(shown, 'Failed to create nutrition plan')
    if (!plan) return
    // The name comes after the spread and so replaces the copied one: "Bulk" becomes "Bulk
    // (Copy)". A failed creation gives undefined, which also skips the message below.
    const copy = await creation.mutateAsync({ ...copyOfPlan(plan), name: `${plan.name} (Copy)` }).catch(() => undefined)
    if (copy) tellInUse('Plan duplicated', copy, isEdited ? WITHOUT_EDITS : undefined)
    return copy
  }

  async function saveAsTemplate(shown: ClientNutritionPlan, isEdited = false) {
    const plan = await readStored(shown, 'Failed to save nutrition plan')
    if (!plan) return
    // Only the creation's outcome matters here: the message needs it, but unlike `duplicate` this
    // function hands nothing back.
    const saved = await template.mutateAsync(templateOfClientPlan(plan)).catch(() => undefined)
    const description = `"${plan.name}" saved to templates`
    if (saved)
      toast.success('Template saved', { description: isEdited ? `${description}. ${WITHOUT_EDITS}` : description })
  }

  async function deactivate({ id, name }: ClientNutritionPlan) {
    // The status and the end date change together, so a past plan also tells on which day of the
    // client it ended.
    const changes = { status: 'archived', end_date: today() }
    const changed = await update.mutateAsync({ id, ...changes }).catch(() => undefined)
    if (changed) toast.success('Plan deactivated', { description: `"${name}" moved to past plans` })
    return changed
  }

  async function reactivate({ id }: ClientNutritionPlan) {
    // The end date has to be cleared, or the one set by `deactivate` would stay on an active plan.
    // The start moves as well: a plan that ran from day 1 to day 3 and is reactivated on day 10
    // starts on day 10, and its first start is overwritten.
    const changes = { status: 'active', start_date: today(), end_date: null }
    const changed = await update.mutateAsync({ id, ...changes }).catch(() => undefined)
    if (changed) tellInUse('Plan reactivated', changed, followedInstead(changed))
    return changed
  }

  return {
    canEdit,
    duplicate,
    saveAsTemplate,
    deactivate,
    reactivate,
    // `seen` is the name that the change was based on, and goes along as `was`. Nothing is caught
    // here, so the caller has to handle a rejection.
    rename: ({ id }: ClientNutritionPlan, name: string, seen: string) =>
      update.mutateAsync({ id, name, was: { name: seen } }),
    // Both outcomes are mapped to a boolean, so the caller can tell a deletion from a failure
    // without catching.
    remove: ({ id }: ClientNutritionPlan) =>
      deletion.mutateAsync({ id, clientId }).then(
        () => true,
        () => false,
      ),
    // `mutate` gives back no promise: the caller can't wait for this, and a failure doesn't
    // reject.
    setMain: ({ id }: ClientNutritionPlan) => mainPlan.mutate(id),
    canUseAsGoal: (plan: ClientNutritionPlan) =>
      canEdit && plan.plan_type !== 'guidelines' && isPositiveNumber(plan.calories) && !hasNoMeals(plan),
    /** The goal editor of the Dashboard opens with the plan's numbers. */
    takeAsGoal: ({ id }: ClientNutritionPlan) =>
      navigate(`${path`/clients/${clientId}`}?tab=overview&goalFromPlan=${encodeURIComponent(id)}&t=${Date.now()}`),
  }
}

/*
 * Loads a client's supplement plans, splits them by `is_active` into current and past ones, and
 * offers the mutations that change them. Blank plans, assigned templates and duplicates all go
 * through `create`; the last two read their source anew first. Each successful mutation shows its
 * message and then returns the cache step, so it stays pending until the plans have been dealt
 * with there.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { sendClick } from '@/hooks/editing/sendClick'
import { tellSavedForClient } from '@/hooks/editing/tellSavedForClient'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import type { SupplementPlanValues } from '@/hooks/meals/useSupplementPlanDraft'
import { toast } from '@/hooks/toast'
import { readAnew } from '@/lib/core/cache'
import { FALLBACK_ORG_ID } from '@/lib/core/roles'
import { createSupplementPlan, deleteSupplementPlan, updateSupplementPlan, writeSupplementPlan } from '@/lib/meals/api'
import { clientSupplementPlansChanged, clientSupplementPlansQuery, supplementTemplatesQuery } from '@/lib/meals/cache'
import { normalizeSupplementPlan, type SupplementPlan } from '@/lib/meals/supplements'

/**
 * One shared array, so that `allPlans` stays the same object from render to render while there is
 * no data. A new `[]` each time would look like a change to effects and memos that depend on it.
 */
const NO_PLANS: never[] = []

/** A client's supplement plans, current and past, and what changes them. */
export function useClientSupplementPlans(clientId: string) {
  // An empty id falls back too, not just a missing one. The result goes into new plans and picks
  // the templates to read from.
  const org_id = useOrgId() || FALLBACK_ORG_ID
  const query = useQuery(clientSupplementPlansQuery(clientId))
  const allPlans = query.data ?? NO_PLANS

  // `plan` is spread last and would override the organisation and the client, so callers should
  // pass neither. Whatever they leave out isn't sent.
  const create = async (plan: Partial<SupplementPlan>) =>
    normalizeSupplementPlan(
      await sendClick(clientSupplementPlansQuery(clientId), () =>
        createSupplementPlan({ org_id, client_id: clientId, ...plan }),
      ),
    )
  // Called with the words while rendering; the function it returns is what runs on success.
  const changed = (words: string) => () => {
    toast.success('Success', { description: words })
    return clientSupplementPlansChanged(clientId)
  }

  const blank = useMutation({
    mutationFn: () => create({ name: 'New Supplement Plan', supplements_json: [] }),
    meta: { title: 'Error', failed: 'Failed to create plan' },
    onSuccess: changed('Supplement plan created'),
  })
  const assignment = useMutation({
    // Just the id of the template passed in is used. Its content is read anew, so a change made
    // since the list was loaded is in the assigned plan, and `source_template_id` records where it
    // came from.
    mutationFn: async ({ id }: SupplementPlan) => {
      const { name, description, supplements_json, notes } = await readAnew(supplementTemplatesQuery(org_id), id)
      return create({ name, description, supplements_json, notes, source_template_id: id })
    },
    meta: { title: 'Error', failed: 'Failed to assign template' },
    onSuccess: changed('Template assigned to client'),
  })
  const update = useMutation({
    mutationFn: ({ plan, values }: { plan: SupplementPlan; values: SupplementPlanValues }) =>
      writeSupplementPlan(plan, values),
    meta: { title: 'Error', failed: 'Failed to update plan' },
    // The answer decides the message, not the plan that was passed in: `'plan'` is handed over
    // when the stored plan is inactive, and false otherwise.
    onSuccess: ({ is_active }) => {
      tellSavedForClient(!is_active && 'plan', 'Success', 'Plan updated')
      return clientSupplementPlansChanged(clientId)
    },
  })
  const deactivation = useMutation({
    // Only the flag changes. The plan moves from `activePlans` to `pastPlans` once the query holds
    // the new value, and activation takes the opposite way.
    mutationFn: (id: string) => updateSupplementPlan(id, { is_active: false }),
    meta: { title: 'Error', failed: 'Failed to deactivate' },
    onSuccess: changed('Plan deactivated'),
  })
  const activation = useMutation({
    mutationFn: (id: string) => updateSupplementPlan(id, { is_active: true }),
    meta: { title: 'Error', failed: 'Failed to activate' },
    onSuccess: changed('Plan activated'),
  })
  const removal = useMutation({
    mutationFn: deleteSupplementPlan,
    meta: { title: 'Error', failed: 'Failed to delete plan' },
    // The second argument is the variable given to `deletePlan`, which here is the plain id.
    onSuccess: (_nothing, id) => {
      toastDeleted('Success', id, 'Plan deleted')
      return clientSupplementPlansChanged(clientId)
    },
  })
  const duplication = useMutation({
    // The copy keeps the original's `source_template_id`, so both point to the same template and
    // the copy doesn't point to the plan it was made from. A plan named "Basics" gives "Basics
    // (Copy)".
    mutationFn: async ({ id }: SupplementPlan) => {
      const stored = await readAnew(clientSupplementPlansQuery(clientId), id)
      const { name, description, supplements_json, notes, source_template_id } = stored
      return create({ name: `${name} (Copy)`, description, supplements_json, notes, source_template_id })
    },
    meta: { title: 'Error', failed: 'Failed to duplicate plan' },
    onSuccess: changed('Plan duplicated'),
  })

  // The actions given as `mutateAsync` reject after a failure, so whoever awaits them has to
  // catch. `activatePlan` and `duplicatePlan` are plain `mutate`: they return nothing and don't
  // reject.
  return {
    allPlans,
    activePlans: allPlans.filter((plan) => plan.is_active),
    pastPlans: allPlans.filter((plan) => !plan.is_active),
    isLoading: query.isLoading,
    /** Set when there is nothing to show because the plans could not be loaded. */
    error: query.isLoadingError ? query.error : null,
    refetch: query.refetch,
    createBlankPlan: blank.mutateAsync,
    isCreating: blank.isPending,
    assignTemplate: assignment.mutateAsync,
    isAssigning: assignment.isPending,
    updatePlan: update.mutateAsync,
    isUpdating: update.isPending,
    deactivatePlan: deactivation.mutateAsync,
    activatePlan: activation.mutate,
    deletePlan: removal.mutateAsync,
    duplicatePlan: duplication.mutate,
  }
}

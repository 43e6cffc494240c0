/*
 * Reads a client's nutrition plans and wraps each way of writing them in a mutation that updates
 * the cache after success. Creating, assigning and updating share one path: the API answers with
 * the plan, and `showStored` puts it into the cache. Deletion and the choice of the main plan have
 * cache steps of their own. The words for a failure stand in each mutation's `meta`.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import {
  createClientNutritionPlan,
  deleteClientNutritionPlan,
  setMainClientNutritionPlan,
  updateClientNutritionPlan,
} from '@/lib/client-nutrition/api'
import {
  clientNutritionPlanRemoved,
  clientNutritionPlanStored,
  clientNutritionPlansChanged,
  clientNutritionPlansQuery,
  mainNutritionPlanChanged,
} from '@/lib/client-nutrition/cache'
import {
  type ClientNutritionPlan,
  type ClientNutritionPlanChanges,
  clientNutritionPlanBody,
  clientNutritionPlanChanges,
  copyForClient,
  type NewClientNutritionPlan,
} from '@/lib/client-nutrition/plans'
import { queryClient } from '@/lib/core/cache'
import { clientTodayFromCache } from '@/lib/metrics/cache'
import { fetchNutritionPlan } from '@/lib/nutrition/api'

/**
 * As `onSuccess` returns this promise, a mutation stays pending until the plan has been stored in
 * the cache. Code that awaits `mutateAsync` can thus look the plan up there right away.
 */
async function showStored(plan: ClientNutritionPlan) {
  await clientNutritionPlanStored(plan)
  // What else follows from it needn't be waited for.
  void clientNutritionPlansChanged(plan.client_id)
}

type Id = string | null | undefined

export const useClientNutritionPlans = (clientId: Id, orgId: Id) => useQuery(clientNutritionPlansQuery(clientId, orgId))

/** From the client's today unless a day is given. */
const givePlan = (plan: NewClientNutritionPlan) =>
  createClientNutritionPlan(
    plan.client_id,
    clientNutritionPlanBody(plan, clientTodayFromCache(queryClient, plan.client_id)),
  )

export const useCreateClientNutritionPlan = () =>
  useMutation({
    mutationFn: givePlan,
    meta: { title: 'Error', failed: 'Failed to create nutrition plan' },
    onSuccess: showStored,
  })

/** Gives a client a copy of the template with this id, as it is stored. */
export const useAssignNutritionPlan = (client_id: string, org_id: string) =>
  useMutation({
    // The template is fetched when it is assigned, so the caller needs nothing but its id. A
    // failed fetch fails the whole mutation, and no plan is created.
    mutationFn: async (templateId: string) =>
      givePlan(copyForClient(await fetchNutritionPlan(templateId), { client_id, org_id })),
    meta: { title: 'Error', failed: 'Failed to create nutrition plan' },
    onSuccess: showStored,
  })

export const useUpdateClientNutritionPlan = () =>
  useMutation({
    // The id names the plan and is split off here, so that it isn't passed on among the changes.
    mutationFn: ({ id, ...changes }: { id: string } & ClientNutritionPlanChanges) =>
      updateClientNutritionPlan(id, clientNutritionPlanChanges(changes)),
    meta: { title: 'Error', failed: 'Failed to update nutrition plan' },
    onSuccess: showStored,
  })

export const useDeleteClientNutritionPlan = () =>
  useMutation({
    // `clientId` isn't sent. It is asked for because `onSuccess` receives the same variables and
    // needs it to find the client's plans in the cache.
    mutationFn: ({ id }: { id: string; clientId: string }) => deleteClientNutritionPlan(id),
    meta: { title: 'Error', failed: 'Failed to delete nutrition plan' },
    onSuccess: (_nothing, { id, clientId }) => {
      toastDeleted('Plan deleted', id)
      // Not waited for, so the mutation ends without the cache step.
      void clientNutritionPlanRemoved(clientId, id)
    },
  })

export const useSetMainClientNutritionPlan = (clientId: string) =>
  useMutation({
    mutationFn: setMainClientNutritionPlan,
    meta: { title: 'Error', failed: 'Could not set the main plan' },
    onSuccess: () => {
      toast.success('Main plan set', {
        description: 'Marked as the plan the client follows now. The nutrition goal did not change.',
      })
      // Returned, unlike after a deletion: the mutation stays pending until the cache step has
      // settled.
      return mainNutritionPlanChanged(clientId)
    },
  })

import { queryOptions } from '@tanstack/react-query'
import { scheduledActivitiesChanged } from '@/lib/client-training/activities/cache'
import { queryClient } from '@/lib/core/cache'
import { targetsChanged } from '@/lib/training-log/cache'
import {
  fetchBmrCalculations,
  fetchClientNutritionPlans,
  fetchDietStrategies,
  fetchNutritionGoal,
  fetchNutritionPlanSnapshots,
  fetchShoppingList,
  fetchStrategySchedule,
} from './api'
import { activeClientNutritionPlan, type ClientNutritionPlan } from './plans'

type Id = string | null | undefined

const clientNutritionPlansKey = (clientId: Id) => ['client-nutrition-plans', clientId] as const

export const clientNutritionPlansQuery = (clientId: Id, orgId: Id) =>
  queryOptions({
    queryKey: [...clientNutritionPlansKey(clientId), orgId] as const,
    queryFn: () => fetchClientNutritionPlans(clientId as string, orgId as string),
    enabled: Boolean(clientId && orgId),
  })

const nutritionGoalKey = (clientId: string) => ['client-nutrition-goal', clientId] as const

export const nutritionGoalQuery = (clientId: string) =>
  queryOptions({
    queryKey: nutritionGoalKey(clientId),
    queryFn: () => fetchNutritionGoal(clientId),
    enabled: Boolean(clientId),
    staleTime: 60_000,
  })

/** A client's nutrition goal was set or removed, from today on or from a later day. */
export const nutritionGoalChanged = (clientId: string) =>
  Promise.all([queryClient.invalidateQueries({ queryKey: nutritionGoalKey(clientId) }), targetsChanged(clientId)])

/** A client's nutrition plan came, changed or went: targets, roadmap and calendar follow it. */
export const clientNutritionPlansChanged = (clientId: string) =>
  Promise.all([
    mainNutritionPlanChanged(clientId),
    targetsChanged(clientId),
    queryClient.invalidateQueries({ queryKey: ['client-plan-active', clientId] }),
    queryClient.invalidateQueries({ queryKey: ['strategy-schedules-roadmap', clientId] }),
    scheduledActivitiesChanged(),
  ])

/** The plans as the server has them at this moment. */
export const readClientNutritionPlans = (clientId: Id, orgId: Id) =>
  queryClient.fetchQuery({ ...clientNutritionPlansQuery(clientId, orgId), staleTime: 0 })

/** A plan as it was last read or written. */
export const knownClientNutritionPlan = (clientId: Id, orgId: Id, planId: string) =>
  queryClient.getQueryData(clientNutritionPlansQuery(clientId, orgId).queryKey)?.find(({ id }) => id === planId)

const knownPlans = (clientId: Id, orgId: Id) =>
  queryClient.getQueryData(clientNutritionPlansQuery(clientId, orgId).queryKey) ?? []

const followedPlan = (clientId: Id, orgId: Id) => activeClientNutritionPlan(knownPlans(clientId, orgId))

export const isFollowedPlan = (clientId: Id, orgId: Id, planId: string) => followedPlan(clientId, orgId)?.id === planId

/** What to say of a plan that has come into use while the client goes on following another one. */
export function followedInstead({ id, client_id, org_id }: ClientNutritionPlan): string | undefined {
  const followed = followedPlan(client_id, org_id)
  if (!followed || followed.id === id) return undefined
  return `The client goes on following "${followed.name}" until you set this one as main.`
}

/** The plan that the client followed until this one took its place; none where it hasn't. */
export function followedBefore({ id, client_id, org_id }: ClientNutritionPlan): ClientNutritionPlan | undefined {
  if (!isFollowedPlan(client_id, org_id, id)) return undefined
  return activeClientNutritionPlan(knownPlans(client_id, org_id).filter((plan) => plan.id !== id))
}

/** What the server holds of a plan, known from its response: no list that was asked for earlier may bring back the old. */
export async function clientNutritionPlanStored(plan: ClientNutritionPlan) {
  const lists = { queryKey: clientNutritionPlansKey(plan.client_id) }
  await queryClient.cancelQueries(lists)
  queryClient.setQueriesData<ClientNutritionPlan[]>(lists, (plans) => {
    if (!plans) return plans
    const isKnown = plans.some(({ id }) => id === plan.id)
    return isKnown ? plans.map((one) => (one.id === plan.id ? plan : one)) : [plan, ...plans]
  })
}

/** A plan is gone: nobody can choose it while the list is read again. */
export function clientNutritionPlanRemoved(clientId: string, planId: string) {
  const lists = { queryKey: clientNutritionPlansKey(clientId) }
  queryClient.setQueriesData<ClientNutritionPlan[]>(lists, (plans) => plans?.filter(({ id }) => id !== planId))
  return clientNutritionPlansChanged(clientId)
}

/** The client follows another plan now. The nutrition goal is its own record and stays. */
export const mainNutritionPlanChanged = (clientId: string) =>
  queryClient.invalidateQueries({ queryKey: clientNutritionPlansKey(clientId) })

const planSnapshotsKey = (planId: Id) => ['nutrition-plan-snapshots', planId] as const

export const nutritionPlanSnapshotsChanged = (planId: string) =>
  queryClient.invalidateQueries({ queryKey: planSnapshotsKey(planId) })

export const nutritionPlanSnapshotsQuery = (planId: Id) =>
  queryOptions({
    queryKey: planSnapshotsKey(planId),
    queryFn: () => fetchNutritionPlanSnapshots(planId as string),
    enabled: Boolean(planId),
  })

const bmrCalculationsKey = (clientId: Id) => ['client-bmr-calculations', clientId] as const

export const bmrCalculationsQuery = (clientId: Id, orgId: Id) =>
  queryOptions({
    queryKey: bmrCalculationsKey(clientId),
    queryFn: () => fetchBmrCalculations(clientId as string, orgId as string),
    enabled: Boolean(clientId && orgId),
  })

export const bmrCalculationsChanged = (clientId: string) =>
  queryClient.invalidateQueries({ queryKey: bmrCalculationsKey(clientId) })

/** The shopping list that was copied or sent last. */
export const shoppingListQuery = (clientId: string) =>
  queryOptions({
    queryKey: ['client-shopping-list-latest', clientId] as const,
    queryFn: () => fetchShoppingList(clientId),
    enabled: Boolean(clientId),
  })

export const shoppingListChanged = (clientId: string) =>
  queryClient.invalidateQueries({ queryKey: shoppingListQuery(clientId).queryKey })

export const dietStrategiesQuery = (clientId: Id, orgId: Id) =>
  queryOptions({
    queryKey: ['diet-strategies', clientId, orgId] as const,
    queryFn: async ({ signal }) => {
      const strategies = await fetchDietStrategies({ clientId: clientId as string }, signal)
      return strategies.map((one) => ({ ...one, meals_json: one.meals_json ?? [] }))
    },
    enabled: Boolean(clientId && orgId),
  })

/** Diet strategies came, changed or went: targets and weeks follow them. */
export const dietStrategiesChanged = (clientId: string) =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: ['diet-strategies', clientId] }),
    strategyDaysChanged(clientId),
  ])

/** Strategies hold on other days now. */
export const strategyDaysChanged = (clientId: string) =>
  Promise.all([queryClient.invalidateQueries({ queryKey: ['strategy-schedules', clientId] }), targetsChanged(clientId)])

/** The days of all of a client's diet strategies. */
export const strategySchedulesQuery = (clientId: Id, orgId: Id) =>
  queryOptions({
    queryKey: ['strategy-schedules', clientId, orgId] as const,
    queryFn: ({ signal }) => fetchStrategySchedule({ clientId: clientId as string }, signal),
    enabled: Boolean(clientId && orgId),
  })

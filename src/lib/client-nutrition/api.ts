import { type ChangeSince, LAST_WINS } from '@/lib/base/objects'
import { isNotFound } from '@/lib/core/apiError'
import { Refusal } from '@/lib/core/failures'
import { apiDelete, apiGet, apiPatch, apiPost, apiPut, path } from '@/lib/core/request'
import type { NutritionPlanContent } from '@/lib/nutrition/planContent'
import type { BmrCalculation, NewBmrCalculation } from './bmr'
import type { NutritionGoal, NutritionGoalState, NutritionGoalWrite } from './nutritionGoal'
import type { ClientNutritionPlan, NewNutritionPlanSnapshot, NutritionPlanSnapshot } from './plans'
import type { ShoppingListToSave, StoredShoppingList } from './shoppingList'
import type { DietStrategy, StrategyScheduleRow } from './strategies'
import type { StrategyDay } from './strategySchedule'

export async function fetchClientNutritionPlans(clientId: string, orgId?: string): Promise<ClientNutritionPlan[]> {
  const query = orgId ? { org_id: orgId } : undefined
  return (await apiGet<ClientNutritionPlan[]>(path`/clients/${clientId}/nutrition-plans`, query)).data
}

/** One plan as it is stored now, and whole: the list comes without the files of PDF plans. */
export async function fetchClientNutritionPlan({
  id,
  client_id,
  org_id,
}: Pick<ClientNutritionPlan, 'id' | 'client_id' | 'org_id'>): Promise<ClientNutritionPlan> {
  const { data } = await apiGet<ClientNutritionPlan[]>(path`/clients/${client_id}/nutrition-plans`, { org_id, id })
  const plan = data.find((one) => one.id === id)
  if (!plan) throw new Refusal('It has been deleted meanwhile.')
  return plan
}

export async function createClientNutritionPlan(
  clientId: string,
  plan: Partial<ClientNutritionPlan>,
): Promise<ClientNutritionPlan> {
  return (await apiPost<ClientNutritionPlan>(path`/clients/${clientId}/nutrition-plans`, plan)).data
}

export async function updateClientNutritionPlan(
  planId: string,
  changes: ChangeSince<ClientNutritionPlan>,
): Promise<ClientNutritionPlan> {
  return (await apiPatch<ClientNutritionPlan>(path`/client-nutrition-plans/${planId}`, changes)).data
}

export async function deleteClientNutritionPlan(planId: string): Promise<void> {
  await apiDelete(path`/client-nutrition-plans/${planId}`)
}

/** Makes a plan the one that the client follows; the others stop being it. */
export async function setMainClientNutritionPlan(planId: string): Promise<ClientNutritionPlan> {
  return (await apiPost<ClientNutritionPlan>(path`/client-nutrition-plans/${planId}/set-main`, {})).data
}

/** Goes on in a new plan, with this content where it isn't the stored one, and archives the old one. */
export async function saveNewVersionOfPlan(
  planId: string,
  content_json?: NutritionPlanContent,
): Promise<Record<'old' | 'next', ClientNutritionPlan>> {
  const url = path`/client-nutrition-plans/${planId}/new-version`
  return (await apiPost<Record<'old' | 'next', ClientNutritionPlan>>(url, { content_json })).data
}

/** Earlier versions of a plan, newest first. */
export async function fetchNutritionPlanSnapshots(planId: string): Promise<NutritionPlanSnapshot[]> {
  return (await apiGet<NutritionPlanSnapshot[]>(path`/client-nutrition-plans/${planId}/snapshots`)).data
}

export async function createNutritionPlanSnapshot(snapshot: NewNutritionPlanSnapshot): Promise<NutritionPlanSnapshot> {
  return (await apiPost<NutritionPlanSnapshot>('/nutrition-plan-snapshots', snapshot)).data
}

export async function deleteNutritionPlanSnapshot(snapshotId: string): Promise<void> {
  await apiDelete(path`/nutrition-plan-snapshots/${snapshotId}`)
}

export async function fetchNutritionGoal(clientId: string): Promise<NutritionGoalState> {
  return (await apiGet<NutritionGoalState>(path`/clients/${clientId}/nutrition-goal`)).data
}

/** Sets the goal from today on, or from a later day that is given. */
export async function saveNutritionGoal(clientId: string, goal: NutritionGoalWrite): Promise<NutritionGoal> {
  return (await apiPost<NutritionGoal>(path`/clients/${clientId}/nutrition-goal`, goal)).data
}

export async function removeNutritionGoal(clientId: string): Promise<void> {
  await apiDelete(path`/clients/${clientId}/nutrition-goal`)
}

/** The list that was saved last, if one ever was. */
export async function fetchShoppingList(clientId: string): Promise<StoredShoppingList | null> {
  try {
    return (await apiGet<StoredShoppingList>(path`/clients/${clientId}/shopping-list`)).data
  } catch (error) {
    if (isNotFound(error)) return null
    throw error
  }
}

export async function saveShoppingList(clientId: string, list: ShoppingListToSave): Promise<StoredShoppingList> {
  return (await apiPost<StoredShoppingList>(path`/clients/${clientId}/shopping-list`, { ...list, was: LAST_WINS })).data
}

/** Keeps the list and writes it into the client's conversation, as the text that is given. */
export async function sendShoppingList(
  clientId: string,
  list: ShoppingListToSave & { message_body: string },
): Promise<StoredShoppingList> {
  return (await apiPost<StoredShoppingList>(path`/clients/${clientId}/shopping-list/send`, { ...list, was: LAST_WINS }))
    .data
}

export async function fetchBmrCalculations(clientId: string, orgId?: string): Promise<BmrCalculation[]> {
  const query = orgId ? { org_id: orgId } : undefined
  return (await apiGet<BmrCalculation[]>(path`/clients/${clientId}/bmr-calculations`, query)).data
}

export async function createBmrCalculation(calculation: NewBmrCalculation): Promise<BmrCalculation> {
  return (await apiPost<BmrCalculation>(path`/clients/${calculation.client_id}/bmr-calculations`, calculation)).data
}

/** The days of a client's diet strategies, or of one strategy, each with the strategy itself. */
export async function fetchStrategySchedule(
  { clientId, strategyId }: { clientId?: string; strategyId?: string },
  signal?: AbortSignal,
): Promise<StrategyScheduleRow[]> {
  const query = { ...(clientId && { client_id: clientId }), ...(strategyId && { strategy_id: strategyId }) }
  return (await apiGet<StrategyScheduleRow[]>('/strategy-schedule', query, { signal })).data
}

export async function fetchDietStrategies(
  { clientId, planId }: { clientId?: string; planId?: string },
  signal?: AbortSignal,
): Promise<DietStrategy[]> {
  const query = { ...(planId && { client_nutrition_plan_id: planId }), ...(clientId && { client_id: clientId }) }
  return (await apiGet<DietStrategy[]>('/diet-strategies', query, { signal })).data
}

export async function createDietStrategy(strategy: DietStrategy): Promise<DietStrategy> {
  return (await apiPost<DietStrategy>('/diet-strategies', strategy)).data
}

export async function updateDietStrategy(id: string, changes: ChangeSince<DietStrategy>): Promise<DietStrategy> {
  return (await apiPatch<DietStrategy>(path`/diet-strategies/${id}`, changes)).data
}

/** The copy of a plan or of a day that was made for it goes too. */
export async function deleteDietStrategy(id: string): Promise<void> {
  await apiDelete(path`/diet-strategies/${id}`)
}

/** Replaces all days of a strategy. */
export async function saveStrategySchedule(strategyId: string, rows: StrategyDay[]): Promise<void> {
  await apiPut(path`/diet-strategies/${strategyId}/schedule`, { rows })
}

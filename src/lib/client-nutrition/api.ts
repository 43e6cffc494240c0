import { apiDelete, apiGet, apiPatch, apiPost, path } from '@/lib/core/request'
import type { NutritionGoal, NutritionGoalState, NutritionGoalWrite } from './nutritionGoal'
import type { ClientNutritionPlan, NewNutritionPlanSnapshot, NutritionPlanSnapshot } from './plans'

export async function fetchClientNutritionPlans(clientId: string, orgId?: string): Promise<ClientNutritionPlan[]> {
  const query = orgId ? { org_id: orgId } : undefined
  return (await apiGet<ClientNutritionPlan[]>(path`/clients/${clientId}/nutrition-plans`, query)).data
}

export async function createClientNutritionPlan(
  clientId: string,
  plan: Partial<ClientNutritionPlan>,
): Promise<ClientNutritionPlan> {
  return (await apiPost<ClientNutritionPlan>(path`/clients/${clientId}/nutrition-plans`, plan)).data
}

export async function updateClientNutritionPlan(
  planId: string,
  changes: Partial<ClientNutritionPlan>,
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

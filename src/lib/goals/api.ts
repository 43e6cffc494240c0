import { apiDelete, apiGet, apiPatch, apiPost, path } from '@/lib/core/request'
import type { ClientOverviewGoal, NewClientOverviewGoal } from './overviewGoals'

export async function fetchClientOverviewGoals(clientId: string): Promise<ClientOverviewGoal[]> {
  return (await apiGet<ClientOverviewGoal[]>(path`/clients/${clientId}/overview-goals`)).data
}

export async function createClientOverviewGoal(
  clientId: string,
  goal: NewClientOverviewGoal,
): Promise<ClientOverviewGoal> {
  return (await apiPost<ClientOverviewGoal>(path`/clients/${clientId}/overview-goals`, goal)).data
}

export async function updateClientOverviewGoal(
  clientId: string,
  goalId: string,
  changes: Partial<ClientOverviewGoal>,
): Promise<ClientOverviewGoal> {
  return (await apiPatch<ClientOverviewGoal>(path`/clients/${clientId}/overview-goals/${goalId}`, changes)).data
}

export async function deleteClientOverviewGoal(clientId: string, goalId: string): Promise<void> {
  await apiDelete(path`/clients/${clientId}/overview-goals/${goalId}`)
}

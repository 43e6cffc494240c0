import { apiGet, apiPut, path } from '@/lib/core/request'
import type { ClientCycleSettings } from './cycleSettings'

/** Null for a client whose cycle was never set up. */
export async function fetchClientCycleSettings(clientId: string): Promise<ClientCycleSettings | null> {
  return (await apiGet<ClientCycleSettings | null>(path`/clients/${clientId}/cycle-settings`)).data
}

export async function saveClientCycleSettings(
  clientId: string,
  settings: Partial<Omit<ClientCycleSettings, 'client_id'>>,
): Promise<ClientCycleSettings> {
  return (await apiPut<ClientCycleSettings>(path`/clients/${clientId}/cycle-settings`, settings)).data
}

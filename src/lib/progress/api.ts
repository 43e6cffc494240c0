import { withoutEmpty } from '@/lib/base/objects'
import { apiGet, apiPost, apiPut, path } from '@/lib/core/request'
import type { ClientCycleSettings } from './cycleSettings'
import type { MediaEntry, NewMediaEntry } from './media'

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

/** A client's photos and videos, newest first. */
export async function fetchClientMediaEntries(
  clientId: string,
  { mediaType }: { mediaType?: MediaEntry['media_type'] } = {},
): Promise<MediaEntry[]> {
  const query = withoutEmpty({ media_type: mediaType })
  return (await apiGet<MediaEntry[]>(path`/clients/${clientId}/media-entries`, query)).data
}

export async function createClientMediaEntry(entry: NewMediaEntry): Promise<MediaEntry> {
  return (await apiPost<MediaEntry>('/client-media-entries', entry)).data
}

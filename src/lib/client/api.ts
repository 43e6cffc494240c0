/*
 * Sends the requests for clients, their notes and their limitations, and hands back the `data` of
 * each reply. Reads of a single client also pass through a map of pending promises, which joins
 * simultaneous calls; the update of a client clears its entry there. Nothing here refreshes the
 * query cache: callers do that afterwards, through functions such as clientsChanged in cache.ts.
 */
import { type ChangeSince, withoutEmpty } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPatch, apiPost, path } from '@/lib/core/request'
import type { ClientLimitation, NewClientLimitation } from './limitations'
import type { ClientNote, NewClientNote } from './notes'
import type { Client, ClientStatus, ClientType } from './records'

/**
 * An empty string stands for no filter and is left out of the query.
 */
export interface ClientFilters {
  status?: ClientStatus | ''
  client_type?: ClientType | ''
}

/**
 * The signal lets a caller cancel its own list request. fetchClient takes none, since its request
 * may serve several callers and one of them would cancel it for all.
 */
export async function fetchClients(orgId: string, filters: ClientFilters = {}, signal?: AbortSignal) {
  const query = { org_id: orgId, ...withoutEmpty(filters) }
  return (await apiGet<Client[]>('/clients', query, { signal })).data
}

/** Requests for one client that are under way. Finished ones belong to the query cache. */
const pendingClients = new Map<string, Promise<Client>>()

/** Callers that ask for the same client at the same time share one request, and each gets a copy of its own. */
export async function fetchClient(clientId: string): Promise<Client> {
  // Everything up to the `await` runs synchronously, so a second call in the same tick already
  // finds the entry.
  let request = pendingClients.get(clientId)
  if (!request) {
    // `started` keeps this very promise, so that `forget` can tell it from a later one for the
    // same client.
    const started = apiGet<Client>(path`/clients/${clientId}`).then((reply) => reply.data)
    request = started
    pendingClients.set(clientId, started)
    const forget = () => {
      // After an update a newer request may already stand here.
      if (pendingClients.get(clientId) === started) pendingClients.delete(clientId)
    }
    // Both outcomes remove the entry, so a failed read can be tried again. The second handler also
    // keeps this side chain from rejecting unhandled; callers still get the error through
    // `request`.
    started.then(forget, forget)
  }
  // The copy is shallow: nested objects and arrays remain common to the callers that shared the
  // request.
  return { ...(await request) }
}

export type NewClient = Pick<Client, 'org_id' | 'full_name'> & Partial<Client>

export async function createClient(client: NewClient): Promise<Client> {
  return (await apiPost<Client>('/clients', client)).data
}

/**
 * `changes` holds the new values and, under `was`, the ones they replace, as in { full_name:
 * 'New', was: { full_name: 'Old' } }. If the request fails, the pending read stays in the map.
 */
export async function updateClient(clientId: string, changes: ChangeSince<Client>): Promise<Client> {
  const { data } = await apiPatch<Client>(path`/clients/${clientId}`, changes)
  // A read that began before this change would bring back the old record.
  pendingClients.delete(clientId)
  return data
}

export async function deleteClient(clientId: string): Promise<void> {
  await apiDelete(path`/clients/${clientId}`)
}

/**
 * Notes and limitations aren't shared while pending: each call sends its own request.
 */
export async function fetchClientNotes(clientId: string): Promise<ClientNote[]> {
  return (await apiGet<ClientNote[]>(path`/clients/${clientId}/notes`)).data
}

export async function createClientNote(clientId: string, note: NewClientNote): Promise<ClientNote> {
  return (await apiPost<ClientNote>(path`/clients/${clientId}/notes`, note)).data
}

export async function updateClientNote(
  clientId: string,
  noteId: string,
  changes: ChangeSince<ClientNote>,
): Promise<ClientNote> {
  return (await apiPatch<ClientNote>(path`/clients/${clientId}/notes/${noteId}`, changes)).data
}

export async function deleteClientNote(clientId: string, noteId: string): Promise<void> {
  await apiDelete(path`/clients/${clientId}/notes/${noteId}`)
}

/** Pinned ones first, then the newest. */
export async function fetchClientLimitations(clientId: string): Promise<ClientLimitation[]> {
  return (await apiGet<ClientLimitation[]>(path`/clients/${clientId}/limitations`)).data
}

export async function createClientLimitation(
  clientId: string,
  limitation: NewClientLimitation,
): Promise<ClientLimitation> {
  return (await apiPost<ClientLimitation>(path`/clients/${clientId}/limitations`, limitation)).data
}

export async function updateClientLimitation(
  clientId: string,
  limitationId: string,
  changes: ChangeSince<ClientLimitation>,
): Promise<ClientLimitation> {
  return (await apiPatch<ClientLimitation>(path`/clients/${clientId}/limitations/${limitationId}`, changes)).data
}

export async function deleteClientLimitation(clientId: string, limitationId: string): Promise<void> {
  await apiDelete(path`/clients/${clientId}/limitations/${limitationId}`)
}

import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { coachedClientsChanged } from '@/lib/home/cache'
import { fetchClient, fetchClientLimitations, fetchClientNotes, fetchClients } from './api'
import type { Client } from './records'

export const clientKeys = {
  lists: ['clients'] as const,
  list: (orgId: string) => ['clients', orgId] as const,
  detail: (clientId: string) => ['client', clientId] as const,
  notes: (clientId: string) => ['client-notes', clientId] as const,
  limitations: (clientId: string) => ['client-limitations', clientId] as const,
}

/** Every client of the organisation; pages filter the list themselves. */
export const clientsQuery = (orgId: string) =>
  queryOptions({
    queryKey: clientKeys.list(orgId),
    queryFn: ({ signal }) => fetchClients(orgId, {}, signal),
    enabled: Boolean(orgId),
  })

/** The clients that something can be assigned to: coached ones and leads. They come from the list of all. */
export const assignableClientsQuery = (orgId: string) =>
  queryOptions({
    ...clientsQuery(orgId),
    select: (clients) => clients.filter(({ status }) => status === 'active' || status === 'lead'),
  })

export const clientQuery = (clientId: string) =>
  queryOptions({
    queryKey: clientKeys.detail(clientId),
    queryFn: () => fetchClient(clientId),
    enabled: Boolean(clientId),
    // Lists hold whole records: a client opened from one is there at once.
    placeholderData: () => listedClient(clientId),
  })

function listedClient(clientId: string) {
  const lists = queryClient.getQueriesData<Client[]>({ queryKey: clientKeys.lists })
  return lists.flatMap(([, clients = []]) => clients).find(({ id }) => id === clientId)
}

/** Clients were added or removed, or the records of these changed: they and every list are read again. */
export function clientsChanged(clientIds: string[] = []) {
  coachedClientsChanged()
  const keys = [...clientIds.map(clientKeys.detail), clientKeys.lists]
  return Promise.all(keys.map((queryKey) => queryClient.invalidateQueries({ queryKey })))
}

export const clientChanged = (clientId: string) => clientsChanged([clientId])

export const clientNotesQuery = (clientId: string) =>
  queryOptions({
    queryKey: clientKeys.notes(clientId),
    queryFn: () => fetchClientNotes(clientId),
    enabled: Boolean(clientId),
  })

export function clientNotesChanged(clientId: string) {
  return queryClient.invalidateQueries({ queryKey: clientKeys.notes(clientId) })
}

export const clientLimitationsQuery = (clientId: string) =>
  queryOptions({
    queryKey: clientKeys.limitations(clientId),
    queryFn: () => fetchClientLimitations(clientId),
    enabled: Boolean(clientId),
  })

export const clientLimitationsChanged = (clientId: string) =>
  queryClient.invalidateQueries({ queryKey: clientKeys.limitations(clientId) })

/*
 * Defines the cached queries for supplement templates, the supplement library and clients' plans,
 * and the functions that mark them stale. A query's key is a fixed prefix followed by an
 * organisation or client id, and invalidation uses the same prefixes. Code that changes such data
 * has to call the matching function afterwards, or readers may go on seeing the old list.
 */
import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchClientSupplementPlans, fetchSupplementLibrary, fetchSupplementTemplates } from './api'
import { normalizeSupplementPlan } from './supplements'

const supplementKeys = {
  templates: ['supplement-templates'] as const,
  library: ['supplement-library'] as const,
  clients: ['client-supplement-plans'] as const,
}

export const supplementTemplatesQuery = (orgId: string) =>
  queryOptions({
    queryKey: [...supplementKeys.templates, orgId] as const,
    // Plans are normalized before they enter the cache, so its readers need not do it.
    queryFn: async () => (await fetchSupplementTemplates(orgId)).map(normalizeSupplementPlan),
  })

export const supplementLibraryQuery = (orgId: string) =>
  queryOptions({
    queryKey: [...supplementKeys.library, orgId] as const,
    queryFn: () => fetchSupplementLibrary(orgId),
  })

/** All plans that a client has or had, newest first. */
export const clientSupplementPlansQuery = (clientId: string) =>
  queryOptions({
    queryKey: [...supplementKeys.clients, clientId] as const,
    // With an empty client id the query is disabled and does not fetch by itself.
    queryFn: async () => (await fetchClientSupplementPlans(clientId)).map(normalizeSupplementPlan),
    enabled: Boolean(clientId),
  })

/**
 * Keys match by prefix, so this reaches the cached templates of every organisation.
 */
export const supplementTemplatesChanged = () => queryClient.invalidateQueries({ queryKey: supplementKeys.templates })

export const supplementLibraryChanged = () => queryClient.invalidateQueries({ queryKey: supplementKeys.library })

/** Plans of one client came, changed or went; of any client without an id. */
export const clientSupplementPlansChanged = (clientId?: string) =>
  queryClient.invalidateQueries({ queryKey: [...supplementKeys.clients, ...(clientId ? [clientId] : [])] })

/*
 * Defines how the admin console's reads are cached and which of them a change makes stale. Each
 * query function pairs a key with a call from `api.ts`, and whatever varies the request stands in
 * the key, so different filters are cached apart. After a write, the matching `...Changed`
 * function is to be called: most mark keys as stale, while the one for models stores the state the
 * server replied with. The refreshing functions repeat the key names as literals, so a key renamed
 * in a query has to be renamed there too.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import type { DayRange } from '@/lib/base/dates'
import { queryClient } from '@/lib/core/cache'
import type { AiModelsState } from './ai/models'
import {
  type AdminQuery,
  fetchAccount,
  fetchAdminOverview,
  fetchAiFeatureHealth,
  fetchAiInsights,
  fetchAiModels,
  fetchAiOrgUsage,
  fetchAiUsage,
  fetchFinanceSummary,
  fetchSystemStatus,
  fetchTaxOverview,
  fetchTaxProfile,
  listAccounts,
  listAiCalls,
  listAiKeys,
  listAudit,
  listTaxProfiles,
  listTransactions,
  listUsers,
} from './api'

const MINUTE = 60_000

/** Reports that stay on screen all day: read again every minute, the last one stays meanwhile. */
export const adminOverviewQuery = () =>
  queryOptions({
    queryKey: ['admin-overview'],
    // React Query's signal goes along, so a read that is no longer wanted can be cancelled.
    queryFn: ({ signal }) => fetchAdminOverview({ signal }),
    refetchInterval: MINUTE,
  })

export const systemStatusQuery = () =>
  queryOptions({
    queryKey: ['admin-system'],
    queryFn: ({ signal }) => fetchSystemStatus({ signal }),
    refetchInterval: MINUTE,
  })

/** The old rows stay while others load. */
export const accountsQuery = (filters: AdminQuery) =>
  queryOptions({
    queryKey: ['admin-accounts', filters],
    // The page size comes last, so a filter can't override it; being fixed, it needs no place in
    // the key.
    queryFn: ({ signal }) => listAccounts({ ...filters, per_page: 25 }, { signal }),
    placeholderData: keepPreviousData,
  })

export const accountQuery = (id: string) =>
  queryOptions({
    queryKey: ['admin-account', id],
    // With an empty id nothing is requested, so a screen can call this before an account is
    // picked.
    queryFn: ({ signal }) => fetchAccount(id, { signal }),
    enabled: id !== '',
  })

export const usersQuery = (filters: AdminQuery) =>
  queryOptions({
    queryKey: ['admin-users', filters],
    queryFn: ({ signal }) => listUsers({ ...filters, per_page: 25 }, { signal }),
    placeholderData: keepPreviousData,
  })

export const auditQuery = (filters: AdminQuery) =>
  queryOptions({
    queryKey: ['admin-audit', filters],
    queryFn: ({ signal }) => listAudit({ ...filters, per_page: 50 }, { signal }),
    placeholderData: keepPreviousData,
  })

export const financeSummaryQuery = (includeInternal: boolean) =>
  queryOptions({
    queryKey: ['admin-finance', includeInternal],
    // Figures with and without internal accounts are cached apart, so switching between them
    // doesn't mix the two.
    queryFn: ({ signal }) => fetchFinanceSummary(includeInternal, { signal }),
  })

export const transactionsQuery = (filters: AdminQuery) =>
  queryOptions({
    queryKey: ['admin-transactions', filters],
    queryFn: ({ signal }) => listTransactions({ ...filters, per_page: 50 }, { signal }),
    placeholderData: keepPreviousData,
  })

export const aiInsightsQuery = ({ from, to }: DayRange) =>
  queryOptions({
    queryKey: ['admin-ai-insights', from, to],
    // Only the two days are taken from the range, for the key as well as the request.
    queryFn: ({ signal }) => fetchAiInsights({ from, to }, { signal }),
  })

export const aiUsageQuery = (range: DayRange) =>
  queryOptions({
    queryKey: ['admin-ai-usage', range],
    queryFn: ({ signal }) => fetchAiUsage({ ...range }, { signal }),
  })

export const aiOrgUsageQuery = (orgId: string, range: DayRange) =>
  queryOptions({
    queryKey: ['admin-ai-org', orgId, range],
    queryFn: ({ signal }) => fetchAiOrgUsage(orgId, { ...range }, { signal }),
  })

export const aiCallsQuery = (filters: AdminQuery) =>
  queryOptions({
    queryKey: ['admin-ai-calls', filters],
    queryFn: ({ signal }) => listAiCalls({ ...filters, per_page: 50 }, { signal }),
    placeholderData: keepPreviousData,
  })

export const aiFeatureHealthQuery = () =>
  queryOptions({
    queryKey: ['admin-ai-features'],
    queryFn: ({ signal }) => fetchAiFeatureHealth({ signal }),
  })

export const aiModelsQuery = () =>
  queryOptions({
    queryKey: ['admin-ai-models'],
    queryFn: ({ signal }) => fetchAiModels({ signal }),
  })

/**
 * Writes the reply into the cache, so screens on this query change at once without another
 * request. Taking the key from the query keeps the two in step.
 */
export const aiModelsChanged = (state: AiModelsState) => queryClient.setQueryData(aiModelsQuery().queryKey, state)

export const aiKeysQuery = () =>
  queryOptions({
    queryKey: ['admin-ai-keys'],
    queryFn: ({ signal }) => listAiKeys({ signal }),
  })

export const taxOverviewQuery = (year: number) =>
  queryOptions({
    queryKey: ['admin-tax', year],
    queryFn: ({ signal }) => fetchTaxOverview(year, { signal }),
  })

export const taxProfilesQuery = (q: string, status: string) =>
  queryOptions({
    queryKey: ['admin-tax-profiles', q, status],
    // Both arguments are in the key; an empty one is dropped only when the request is built.
    queryFn: ({ signal }) => listTaxProfiles({ q, status }, { signal }),
    placeholderData: keepPreviousData,
  })

export const taxProfileQuery = (orgId: string) =>
  queryOptions({
    queryKey: ['admin-tax-profile', orgId],
    queryFn: ({ signal }) => fetchTaxProfile(orgId, { signal }),
  })

/**
 * Keys match by their leading elements: ['admin-tax'] covers ['admin-tax', 2025] but not
 * ['admin-tax-profiles', '', ''], which has to be named itself. Queries in use are read again, and
 * awaiting the result waits for those reads.
 */
const refresh = (...keys: unknown[][]) =>
  Promise.all(keys.map((queryKey) => queryClient.invalidateQueries({ queryKey })))

/** An account was opened, changed, suspended or written about. */
export const accountChanged = (id: string) => refresh(['admin-account', id], ['admin-accounts'], ['admin-overview'])

/**
 * The short key covers the user lists under all filters.
 */
export const usersChanged = () => refresh(['admin-users'])

/**
 * Key actions reply with a warning at most, not with the new state, so the list has to be read
 * again.
 */
export const aiKeysChanged = () => refresh(['admin-ai-keys'])

/** A filing, a profile, a form or the payer's settings: the report of every year may read differently. */
export const taxChanged = (orgId?: string) =>
  refresh(
    ['admin-tax'],
    ['admin-tax-profiles'],
    ...(orgId
      ? [
          ['admin-tax-profile', orgId],
          ['admin-account', orgId],
        ]
      : []),
  )

/*
 * Turns each action of the admin console into one typed HTTP request. Paged lists go through
 * `list`, which keeps the reply's envelope because its meta is needed for paging; other reads go
 * through `read`, which hands back the data alone. Both drop empty filters and pass on the request
 * options, such as an abort signal. Writes call the request helpers directly, and several form
 * submissions are wrapped so that a refusal names all its reasons in one message. Nothing is
 * cached here: after a write the caller has to refresh the queries in `cache.ts`.
 */
import type { ChangeSince } from '@/lib/base/objects'
import { withoutEmpty } from '@/lib/base/objects'
import { browserTimeZone } from '@/lib/base/timeZones'
import { type ApiEnvelope, ApiError } from '@/lib/core/apiError'
import { apiDelete, apiGet, apiPatch, apiPost, apiPostForm, apiPut, type GetOptions, path } from '@/lib/core/request'
import type { AiKeyAction, AiKeysState } from './ai/keys'
import type { AiModelsState } from './ai/models'
import type { AiAccountUsage, AiCallRecord, AiFeatureHealth, AiInsights, AiOrgUsage } from './ai/records'
import type {
  AdminAccountRow,
  AdminAccountView,
  AdminOverview,
  AdminUserRow,
  AuditEvent,
  AuditMeta,
  FinanceSummary,
  FinanceTransaction,
  NewAccount,
  OpenedAccount,
  PageMeta,
  SystemStatus,
} from './records'
import type { PayeeTaxRow, StoredTaxProfile, TaxFiling, TaxOverview, TaxPayerSettings, TaxProfile } from './tax/records'

/** Filters as they stand in a URL. Empty ones are not sent. */
export type AdminQuery = Record<string, string | number | boolean | null | undefined>

/**
 * Audit and transaction lists put their own meta type in place of the default one.
 */
export type AdminPage<Row, Meta = PageMeta> = ApiEnvelope<Row[]> & { meta: Meta }

/**
 * The cast states that the reply carries a meta part, which callers then read without a check.
 */
const list = <Row, Meta = PageMeta>(url: string, query: AdminQuery, options?: GetOptions) =>
  apiGet<Row[], { meta: Meta }>(url, withoutEmpty(query), options) as Promise<AdminPage<Row, Meta>>

/**
 * A missing query stays undefined instead of being passed to `withoutEmpty`.
 */
const read = async <T>(url: string, query?: AdminQuery, options?: GetOptions) =>
  (await apiGet<T>(url, query && withoutEmpty(query), options)).data

/** Several fields of a form can be wrong at once: the operator hears of each. */
const withEveryReason = <Reply>(reply: Promise<Reply>) =>
  reply.catch((error: unknown): never => {
    // Without a response there are no field errors to collect, so the error goes on as it came.
    if (!(error instanceof ApiError) || !error.response) throw error
    const { message, status, response } = error
    // Field names are lost here: { name: ['Too short'], country: ['Unknown'] } becomes ['Too
    // short', 'Unknown'], shown as the single form error 'Too short Unknown'.
    const reasons = Object.values(response.errors ?? {}).flat()
    // Message and status are kept, so callers can still tell kinds of failure apart.
    throw new ApiError(message, status, { ...response, errors: { form: [reasons.join(' ')] } })
  })

/* Platform overview, system and audit log */

export const fetchAdminOverview = (options?: GetOptions) => read<AdminOverview>('/admin/overview', undefined, options)
export const fetchSystemStatus = (options?: GetOptions) => read<SystemStatus>('/admin/system', undefined, options)
/**
 * The time zone is spread in last, so a filter of the same name can't replace it.
 */
export const listAudit = (query: AdminQuery = {}, options?: GetOptions) =>
  list<AuditEvent, AuditMeta>('/admin/audit', { ...query, time_zone: browserTimeZone() }, options)

/* Accounts */

export const listAccounts = (query: AdminQuery = {}, options?: GetOptions) =>
  list<AdminAccountRow>('/admin/accounts', query, options)
/**
 * Gives back the opened account itself, unlike `updateAccount`, which resolves to the whole reply.
 */
export const createAccount = async (account: NewAccount) =>
  (await withEveryReason(apiPost<OpenedAccount>('/admin/accounts', account))).data
export const fetchAccount = (id: string, options?: GetOptions) =>
  read<AdminAccountView>(path`/admin/accounts/${id}`, undefined, options)

export type AccountChanges = ChangeSince<{
  name: string
  is_internal: boolean
  billing_email: string | null
  country: string | null
}>
export const updateAccount = (id: string, changes: AccountChanges) =>
  withEveryReason(apiPatch(path`/admin/accounts/${id}`, changes))
export const suspendAccount = (id: string, reason: string) => apiPost(path`/admin/accounts/${id}/suspend`, { reason })
export const reactivateAccount = (id: string) => apiPost(path`/admin/accounts/${id}/reactivate`, {})
export const addAccountNote = (id: string, body: string, pinned = false) =>
  apiPost(path`/admin/accounts/${id}/notes`, { body, pinned })
/**
 * Sends the flag alone, without the note's text.
 */
export const pinAccountNote = (id: string, noteId: string, pinned: boolean) =>
  apiPatch(path`/admin/accounts/${id}/notes/${noteId}`, { pinned })
export const deleteAccountNote = (id: string, noteId: string) => apiDelete(path`/admin/accounts/${id}/notes/${noteId}`)
/**
 * Both parts of the body are optional, and an empty object is sent when neither is given. The
 * token is only returned: keeping it and switching over to it is the caller's part.
 */
export const impersonateAccount = async (id: string, body: { reason?: string; user_id?: string } = {}) =>
  (
    await apiPost<{ token: string; org: { name: string }; user: { name: string } }>(
      path`/admin/accounts/${id}/impersonate`,
      body,
    )
  ).data

/* Users */

export const listUsers = (query: AdminQuery = {}, options?: GetOptions) =>
  list<AdminUserRow>('/admin/users', query, options)
/**
 * The type lets through the admin flag and no other field of the user.
 */
export const updateUser = (id: string, changes: Pick<AdminUserRow, 'is_super_admin'>) =>
  apiPatch(path`/admin/users/${id}`, changes)
/**
 * An empty password counts as none and is left out of the body. The password to pass on to the
 * user is the one in the reply, in both cases.
 */
export const resetUserPassword = async (id: string, password?: string) =>
  (await apiPost<{ temp_password: string }>(path`/admin/users/${id}/reset-password`, password ? { password } : {})).data

/* Finance */

export const fetchFinanceSummary = (includeInternal = false, options?: GetOptions) =>
  read<FinanceSummary>('/admin/finance/summary', includeInternal ? { include_internal: '1' } : undefined, options)
/**
 * The rows are one page only, so the sum paid has to come from the meta and can't be added up from
 * them.
 */
export const listTransactions = (query: AdminQuery = {}, options?: GetOptions) =>
  list<FinanceTransaction, PageMeta & { sum_paid: number; with_internal: boolean }>(
    '/admin/finance/transactions',
    { ...query, time_zone: browserTimeZone() },
    options,
  )

/* AI */

export const fetchAiInsights = (query: AdminQuery = {}, options?: GetOptions) =>
  read<AiInsights>('/admin/ai/insights', query, options)
export const fetchAiUsage = (query: AdminQuery = {}, options?: GetOptions) =>
  read<{ orgs: AiAccountUsage[] }>('/admin/ai/usage', query, options)
export const fetchAiOrgUsage = (orgId: string, query: AdminQuery = {}, options?: GetOptions) =>
  read<AiOrgUsage>(path`/admin/ai/orgs/${orgId}`, query, options)
export const listAiCalls = (query: AdminQuery = {}, options?: GetOptions) =>
  list<AiCallRecord>('/admin/ai/calls', query, options)
export const fetchAiFeatureHealth = (options?: GetOptions) =>
  read<{ feature_health: AiFeatureHealth[] }>('/admin/ai/features', undefined, options)

export const fetchAiModels = (options?: GetOptions) => read<AiModelsState>('/admin/ai/models', undefined, options)
/**
 * The reply tells only whether a check has started; how it went is found in the `checks` of the
 * models state.
 */
export const runModelCheck = async () => (await apiPost<{ started: boolean }>('/admin/ai/models/check', {})).data
/**
 * A null effort puts the tier back on the model's default, while the other two have no empty
 * value.
 */
export type TierChange = { model: string } | { reasoning_effort: string | null } | { pinned: boolean }
/**
 * The reply is the whole models state, so it can go straight to `aiModelsChanged` without a second
 * read.
 */
export const updateModelTier = async (tier: string, change: TierChange) =>
  (await apiPut<AiModelsState>(path`/admin/ai/models/tiers/${tier}`, change)).data
export const resetModelBreaker = async () => (await apiPost<AiModelsState>('/admin/ai/models/breaker/reset', {})).data

export const listAiKeys = (options?: GetOptions) => read<AiKeysState>('/admin/ai/keys', undefined, options)
/** The warning tells of an old key that the provider hasn't deleted yet. */
export const aiKeyAction = (orgId: string, action: AiKeyAction) =>
  apiPost<{ warning: string | null }>(path`/admin/ai/keys/${orgId}/${action}`, {})
/**
 * Null means no limit and 0 is a real limit. The undefined that `readSpendLimit` gives for
 * unreadable text has to be caught before this call.
 */
export const setAiKeySpendLimit = (orgId: string, usd: number | null) =>
  apiPut(path`/admin/ai/keys/${orgId}/spend-limit`, { usd })
export const syncAiKeyUsage = () => apiPost('/admin/ai/keys/sync-usage', {})

/* US tax forms */

export const fetchTaxOverview = (year: number, options?: GetOptions) =>
  read<TaxOverview>('/admin/tax/overview', { year }, options)
/** `was` without the EIN, which is never read. */
export const updateTaxSettings = async (settings: TaxPayerSettings & { was: object }) =>
  (await withEveryReason(apiPut<TaxPayerSettings>('/admin/tax/settings', settings))).data

/**
 * Builds the multipart body of the uploads; a file without a signing date gives a form with just
 * the file.
 */
const formWith = (parts: Record<string, File | string | null>) => {
  const form = new FormData()
  // FormData would write null as the text 'null', so empty parts are left out.
  for (const [name, value] of Object.entries(parts)) if (value) form.append(name, value)
  return form
}

export const uploadTaxSettingsDocument = (file: File, signedAt: string | null) =>
  apiPostForm('/admin/tax/settings/document', formWith({ signed_at: signedAt, file }))
/**
 * Reads the rows alone, without paging meta, unlike the other lists that take filters.
 */
export const listTaxProfiles = (query: AdminQuery = {}, options?: GetOptions) =>
  read<PayeeTaxRow[]>('/admin/tax/profiles', query, options)
/**
 * The profile is null when none is stored; the account's name and country come along regardless.
 */
export const fetchTaxProfile = (orgId: string, options?: GetOptions) =>
  read<{ org: { name: string; country: string | null; slug: string }; profile: StoredTaxProfile | null }>(
    path`/admin/tax/profiles/${orgId}`,
    undefined,
    options,
  )
export const updateTaxProfile = async (orgId: string, profile: ChangeSince<TaxProfile & { tin: string }>) =>
  (await withEveryReason(apiPut<StoredTaxProfile>(path`/admin/tax/profiles/${orgId}`, profile))).data
export const uploadTaxProfileForm = (orgId: string, file: File) =>
  apiPostForm(path`/admin/tax/profiles/${orgId}/form`, formWith({ file }))
/**
 * A fulfilled promise means only that the request went through. Whether the number matched is told
 * by the status.
 */
export const runTinMatch = async (orgId: string) =>
  (await apiPost<{ result: { status: string; message?: string } }>(path`/admin/tax/profiles/${orgId}/tin-match`, {}))
    .data.result

/**
 * What a new filing starts with; its other fields are not accepted here.
 */
export type NewTaxFiling = Pick<TaxFiling, 'org_id' | 'tax_year' | 'form_type' | 'gross_amount' | 'transactions_count'>
export const createTaxFiling = (filing: NewTaxFiling) => apiPost('/admin/tax/filings', filing)
export const updateTaxFiling = (id: string, changes: ChangeSince<TaxFiling>) =>
  withEveryReason(apiPatch(path`/admin/tax/filings/${id}`, changes))
export const deleteTaxFiling = (id: string) => apiDelete(path`/admin/tax/filings/${id}`)
/**
 * The filing comes back together with the outcome, whose message may be missing.
 */
export const submitTaxFiling = async (id: string) =>
  (await apiPost<{ filing: TaxFiling; result: { message?: string } }>(path`/admin/tax/filings/${id}/submit`, {})).data

import type { AiKeyStatus } from '@/lib/admin/ai/keys'
import { organizations } from '../accounts'
import { Refusal } from '../errors'
import { asyncJob } from '../jobs'
import { decrypt, encrypt } from '../secrets'
import { collection, type Row, type Store } from '../store'
import { isSuspended } from '../workspaces'
import { aiByAccount, monthStart, today } from './log'
import { aiSettings, hasProvider } from './settings'

/** An account's own project and key at the provider, under the organisation's id. */
interface AccountKey extends Row {
  status: AiKeyStatus
  /** Encrypted. */
  secret: string | null
  key_last4: string | null
  /** The provider's service account that holds the key: deleting it ends the key. */
  holder_id: string | null
  /** Those of earlier keys. They still work until the provider has deleted them. */
  old_holders?: string[]
  project_id: string | null
  project_name: string | null
  last_error: string | null
  /** In US dollars a month. This server holds to it; 0 or nothing is no limit. */
  spend_limit_usd: number | null
  /** What the provider says that the project has used. */
  usage?: ProviderUsage
}
export interface ProviderUsage {
  month: string
  usd: number
  requests: number
  input_tokens: number
  output_tokens: number
}
export const accountKeys = collection<AccountKey>('ai_keys', { key: 'project_id', label: 'Key' })

const NO_KEY: Omit<AccountKey, 'id'> = {
  status: 'platform',
  secret: null,
  key_last4: null,
  holder_id: null,
  project_id: null,
  project_name: null,
  last_error: null,
  spend_limit_usd: null,
}

export const keyOf = (store: Store, orgId: string): AccountKey =>
  store.get(accountKeys, orgId) ?? { id: orgId, ...NO_KEY }

/** The key with which an account's calls go out, when it has one of its own. */
export function ownKey(store: Store, orgId: string): string | null {
  const { status, secret } = keyOf(store, orgId)
  return status === 'active' && secret ? decrypt(secret) : null
}

/**
 * The provider no longer takes the account's key: it may have been deleted there. The operator decides on a new one, or
 * a provider that refuses them all would get one every ten minutes.
 */
export const keyRefused = (store: Store, orgId: string, detail: string) =>
  save(store, orgId, { status: 'revoked', secret: null, last_error: `The provider refused this key. ${detail}` })

/** What the account's own people are told: whose key their calls run on. */
export function keyState(store: Store, orgId: string): { status: string; key_last4: string | null } {
  const { status, key_last4 } = keyOf(store, orgId)
  if (!hasProvider()) return { status: 'none', key_last4: null }
  if (status === 'active') return { status, key_last4 }
  return { status: status === 'pending' || status === 'failed' ? 'failed' : 'platform', key_last4: null }
}

export const needsAdminKey = () => new Refusal(409, 'OPENAI_ADMIN_KEY is not set on this server.')

const PATIENCE_MS = 30_000

/** The provider's own administration: projects, their keys, and what they used. */
async function administer(method: string, path: string, body?: object): Promise<Record<string, unknown>> {
  const { url, adminKey } = aiSettings()
  if (!adminKey) throw needsAdminKey()
  if (!url) throw new Refusal(409, 'No AI provider is set: AI_URL is missing.')
  const reply = await fetch(`${url}/organization${path}`, {
    method,
    headers: { authorization: `Bearer ${adminKey}`, 'content-type': 'application/json' },
    body: body && JSON.stringify(body),
    signal: AbortSignal.timeout(PATIENCE_MS),
  }).catch(() => null)
  if (!reply) throw new Refusal(502, 'The AI provider could not be reached.')
  const answer = Object(await reply.json().catch(() => null)) as Record<string, unknown>
  const isGone = method === 'DELETE' && reply.status === 404
  if (!reply.ok && !isGone) throw new Refusal(502, `The AI provider refused this with status ${reply.status}.`)
  return answer
}

const save = (store: Store, orgId: string, changes: Partial<AccountKey>) =>
  store.put(accountKeys, { ...keyOf(store, orgId), ...changes })

/** Gives the account a new key, in a project of its own that is made when it lacks one. */
export async function provisionKey(store: Store, orgId: string) {
  if (!aiSettings().adminKey) throw needsAdminKey()
  if (keyOf(store, orgId).status === 'active') throw new Refusal(409, 'This account has a key already.')
  await issueKey(store, orgId, { status: 'pending' })
}

/** The new key is there before the old one goes, so that no call falls between them. */
export async function rotateKey(store: Store, orgId: string) {
  if (keyOf(store, orgId).status !== 'active') throw new Refusal(409, 'This account has no key to rotate.')
  await issueKey(store, orgId)
  await deleteOldKeys(store, orgId).catch(triedAgain)
}

async function issueKey(store: Store, orgId: string, meanwhile: Partial<AccountKey> = {}) {
  const name = store.must(organizations, orgId).name
  const before = save(store, orgId, { ...meanwhile, last_error: null })
  try {
    if (!before.project_id) {
      const { id } = await administer('POST', '/projects', { name: `${name} (${orgId.slice(0, 8)})` })
      if (typeof id !== 'string') throw new Refusal(502, 'The AI provider made no project.')
      const spend_limit_usd = before.spend_limit_usd ?? aiSettings().spendLimit
      // Kept at once: a failure in the next step must not make a second project.
      save(store, orgId, { project_id: id, project_name: name, spend_limit_usd })
    }
    const { project_id } = keyOf(store, orgId)
    const path = `/projects/${encodeURIComponent(project_id!)}/service_accounts`
    const made = await administer('POST', path, { name: `kalvoro-${new Date().toISOString().slice(0, 10)}` })
    const { value } = Object(made.api_key) as { value?: unknown }
    if (typeof made.id !== 'string' || typeof value !== 'string') throw new Refusal(502, 'The AI provider sent no key.')
    const key = { secret: encrypt(value), key_last4: value.slice(-4), holder_id: made.id }
    save(store, orgId, { old_holders: allHolders(keyOf(store, orgId)), ...key, status: 'active', last_error: null })
  } catch (error) {
    const last_error = error instanceof Refusal ? error.message : 'The key could not be made.'
    // A failed rotation leaves the working key in force.
    save(store, orgId, { last_error, ...(keyOf(store, orgId).status !== 'active' && { status: 'failed' }) })
    throw error
  }
}

const allHolders = ({ old_holders = [], holder_id }: AccountKey) => [...old_holders, ...(holder_id ? [holder_id] : [])]

/** A key that leaked is only harmless once the provider has deleted it. */
async function deleteOldKeys(store: Store, orgId: string) {
  const { project_id, old_holders = [] } = keyOf(store, orgId)
  for (const holder of old_holders) {
    const [project, account] = [project_id!, holder].map(encodeURIComponent)
    await administer('DELETE', `/projects/${project}/service_accounts/${account}`)
    const left = keyOf(store, orgId).old_holders?.filter((one) => one !== holder)
    save(store, orgId, { old_holders: left })
  }
}

/** The job goes on with it, and until then `oldKeyWarning` tells the operator. */
const triedAgain = () => {}

export function oldKeyWarning({ old_holders = [] }: AccountKey): string | null {
  if (old_holders.length === 0) return null
  const next = aiSettings().adminKey
    ? 'Deleting it is tried again every 10 minutes.'
    : 'Without OPENAI_ADMIN_KEY it must be deleted there by hand.'
  return `An old key still works at the AI provider: service account ${old_holders.join(', ')}. ${next}`
}

/** From this moment the account runs on the platform's key. */
export async function revokeKey(store: Store, orgId: string) {
  const before = keyOf(store, orgId)
  if (before.status !== 'active' && before.status !== 'failed')
    throw new Refusal(409, 'This account has no key to revoke.')
  const key = { secret: null, key_last4: null, holder_id: null, old_holders: allHolders(before) }
  save(store, orgId, { ...key, status: 'revoked', last_error: null })
  await deleteOldKeys(store, orgId).catch(triedAgain)
}

export const setSpendLimit = (store: Store, orgId: string, spend_limit_usd: number | null) =>
  save(store, orgId, { spend_limit_usd })

/** When the provider's figures were read last. */
const syncs = collection<Row & { at: string }>('ai_usage_syncs', {})
export const lastUsageSync = (store: Store) => store.get(syncs, 'provider')?.at ?? null

interface Bucket {
  results?: {
    project_id?: string | null
    amount?: { value?: number | string }
    num_model_requests?: number
    input_tokens?: number
    output_tokens?: number
  }[]
}

async function readBuckets(path: string, from: string): Promise<NonNullable<Bucket['results']>> {
  const found: Bucket[] = []
  let page = ''
  // A month has 31 days, which are one page; the limit is for a provider that never says that it is done.
  for (let count = 0; count < 20; count++) {
    const start = Date.parse(from) / 1000
    const query = `start_time=${start}&bucket_width=1d&limit=31&group_by=project_id${page}`
    const reply = await administer('GET', `${path}?${query}`)
    found.push(...((reply.data as Bucket[] | undefined) ?? []))
    if (!reply.has_more || typeof reply.next_page !== 'string') break
    page = `&page=${encodeURIComponent(reply.next_page)}`
  }
  return found.flatMap(({ results }) => results ?? [])
}

/** Brings the provider's figures of this month to the accounts that have a project. */
export async function syncUsage(store: Store, now = new Date()) {
  const from = monthStart(now)
  const costs = await readBuckets('/costs', from)
  const usage = await readBuckets('/usage/completions', from)
  store.transaction(() => {
    for (const { id, project_id } of store.list(accountKeys).filter((one) => one.project_id)) {
      const own = usage.filter((one) => one.project_id === project_id)
      const sum = (values: (number | string | undefined)[]) =>
        values.reduce<number>((all, one) => all + Number(one ?? 0), 0)
      save(store, id, {
        usage: {
          month: from.slice(0, 7),
          usd: sum(costs.filter((one) => one.project_id === project_id).map((one) => one.amount?.value)),
          requests: sum(own.map((one) => one.num_model_requests)),
          input_tokens: sum(own.map((one) => one.input_tokens)),
          output_tokens: sum(own.map((one) => one.output_tokens)),
        },
      })
    }
    store.put(syncs, { id: 'provider', at: now.toISOString() })
  })
}

const DAYS_OF_USE = 60

/** The accounts whose people have asked an AI lately, or that have a key. */
export function accountsWithAi(store: Store, now: Date): Set<string> {
  const from = today(new Date(now.getTime() - DAYS_OF_USE * 86_400_000))
  return new Set([...aiByAccount(store, from, today(now)).keys(), ...store.list(accountKeys).map(({ id }) => id)])
}

export const provisionKeys = asyncJob({
  name: 'AI keys of accounts',
  everySeconds: 600,
  due: ({ store, now }) => {
    if (!aiSettings().adminKey || !aiSettings().url) return []
    const lacksKey = ({ id, status }: AccountKey) =>
      ['platform', 'pending', 'failed'].includes(status) && !isSuspended(store, id) && store.get(organizations, id)
    return [...accountsWithAi(store, now)].map((id) => keyOf(store, id)).filter(lacksKey)
  },
  each: ({ store }, { id }) => provisionKey(store, id),
})

export const deleteKeys = asyncJob({
  name: 'Old AI keys',
  everySeconds: 600,
  due: ({ store }) => {
    if (!aiSettings().adminKey || !aiSettings().url) return []
    return store.list(accountKeys).filter(({ old_holders = [] }) => old_holders.length > 0)
  },
  each: ({ store }, { id }) => deleteOldKeys(store, id),
})

asyncJob({
  name: 'AI usage at the provider',
  everySeconds: 24 * 3600,
  due: () => (aiSettings().adminKey && aiSettings().url ? [{ id: 'all' }] : []),
  each: ({ store, now }) => syncUsage(store, now),
})

/*
 * Operators list the AI provider keys of accounts here and provision, rotate, revoke or limit
 * them. The list merges two sources: the calls logged on this platform, and the usage kept with
 * the key, which counts for its own month. A route for a single account first resolves it through
 * accountAsked, then reads the key, changes it and leaves the states before and after in
 * call.event. The usage sync concerns no single account and runs after the response's transaction.
 */
import { z } from 'zod'
import { type AiKeysState, MAX_SPEND_LIMIT } from '@/lib/admin/ai/keys'
import { formatUsd } from '@/lib/base/formats'
import { organizations, PLATFORM_ORG_ID } from '../../../accounts'
import {
  accountsWithAi,
  keyOf,
  lastUsageSync,
  needsAdminKey,
  oldKeyWarning,
  provisionKey,
  revokeKey,
  rotateKey,
  setSpendLimit,
  syncUsage,
} from '../../../ai/keys'
import { aiOfMonth, totalsOf } from '../../../ai/log'
import { aiChoices, tierOf } from '../../../ai/models'
import { aiSettings } from '../../../ai/settings'
import { asyncRoute, type Call, Reply, route } from '../../../app'
import { conflict, notFound } from '../../../errors'
import { accountFiles } from '../../../workspaces'

route('GET', '/admin/ai/keys', 'operator', ({ store, now }): AiKeysState => {
  const calls = aiOfMonth(store, now)
  const { adminKey, spendLimit } = aiSettings()
  const orgs = [...accountsWithAi(store, now)].flatMap((org_id) => {
    const organization = store.get(organizations, org_id)
    // The empty array makes flatMap drop the entry, so an id without an organization, or the
    // platform's own, gets no row.
    if (!organization || org_id === PLATFORM_ORG_ID) return []
    const file = store.get(accountFiles, org_id)
    const key = keyOf(store, org_id)
    const { status, key_last4, project_id, project_name, spend_limit_usd, usage } = key
    const last_error = [key.last_error, oldKeyWarning(key)].filter(Boolean).join(' ') || null
    // A key holds the usage of one month. If that is 2026-06 and now is 2026-07-01 in UTC, the
    // four openai fields become null instead of showing June's sums as July's.
    const ofMonth = usage?.month === now.toISOString().slice(0, 7) ? usage : null
    // An account can have a key and no calls this month. The totals of an empty list stand in, so
    // that the sort by estimated cost has a number to compare.
    const own = calls.get(org_id) ?? totalsOf([])
    return {
      org_id,
      name: organization.name,
      is_internal: file?.is_internal ?? false,
      suspended: Boolean(file?.suspended_at),
      ai_enabled: !file?.suspended_at,
      tier: tierOf(store, org_id),
      client_tier: store.get(aiChoices, org_id)?.client_tier ?? 'same',
      key: { status, key_last4, project_id, project_name, last_error, spend_limit_usd },
      month: {
        calls: own.calls,
        estimated_usd: own.cost_usd,
        openai_usd: ofMonth?.usd ?? null,
        openai_requests: ofMonth?.requests ?? null,
        openai_input_tokens: ofMonth?.input_tokens ?? null,
        openai_output_tokens: ofMonth?.output_tokens ?? null,
      },
    }
  })
  return {
    admin_key_configured: Boolean(adminKey),
    default_spend_limit_usd: spendLimit,
    last_usage_sync: lastUsageSync(store),
    orgs: orgs.sort((a, b) => b.month.estimated_usd - a.month.estimated_usd || a.name.localeCompare(b.name)),
  }
})

/**
 * The platform's own id is answered like an unknown one, so the routes that start here cannot
 * touch its key.
 */
function accountAsked(call: Call) {
  const organization = call.store.get(organizations, call.params.orgId!)
  if (!organization || organization.id === PLATFORM_ORG_ID) throw notFound('Account')
  return organization
}

const told = ({ status, key_last4, project_id }: ReturnType<typeof keyOf>) => ({ status, key_last4, project_id })

const ACTIONS = {
  provision: { act: provisionKey, done: 'Key provisioned' },
  rotate: { act: rotateKey, done: 'Key rotated' },
  revoke: { act: revokeKey, done: 'Key revoked' },
}

for (const [action, { act, done }] of Object.entries(ACTIONS)) {
  asyncRoute('POST', `/admin/ai/keys/:orgId/${action}`, 'operator', async (call) => {
    const { id, name } = accountAsked(call)
    // Copied before act runs, and the key is read anew afterwards; taking both later would record
    // the same state twice.
    const before = told(keyOf(call.store, id))
    await act(call.store, id)
    const after = told(keyOf(call.store, id))
    call.event = { action: `admin.ai-key.${action}`, entity_type: 'ai key', entity_id: id, org_id: id, before, after }
    const warning = oldKeyWarning(keyOf(call.store, id))
    return new Reply({ warning }, { message: `${done} for ${name}` })
  })
}

route('PUT', '/admin/ai/keys/:orgId/spend-limit', 'operator', (call) => {
  const { id, name } = accountAsked(call)
  const { usd } = z.object({ usd: z.number().min(0).max(MAX_SPEND_LIMIT).nullable() }).parse(call.body)
  const before = keyOf(call.store, id)
  // Checked before anything is stored, so a refused account keeps its limit and no event is set.
  if (!before.project_id) throw conflict('This account has no project at the provider yet.')
  setSpendLimit(call.store, id, usd)
  call.event = {
    action: 'admin.ai-key.spend-limit',
    entity_type: 'ai key',
    entity_id: id,
    org_id: id,
    before: { spend_limit_usd: before.spend_limit_usd },
    after: { spend_limit_usd: usd },
  }
  const message = usd ? `Spend limit for ${name}: ${formatUsd(usd, 2)} per month` : `Spend limit removed for ${name}`
  return new Reply(null, { message })
})

/** It takes a while, so the response only says that it has begun. A failure stands in the server's log. */
route('POST', '/admin/ai/keys/sync-usage', 'operator', (call) => {
  if (!aiSettings().adminKey) throw needsAdminKey()
  call.event = { action: 'admin.ai-keys.sync-usage', entity_type: 'ai key' }
  // The sync starts once this transaction is committed. Nobody awaits it, so a rejection has to be
  // caught here or it would go unhandled.
  call.store.afterCommit(() => {
    syncUsage(call.store).catch((error) =>
      console.error('The usage at the AI provider could not be read:', error.message),
    )
  })
  return { started: true }
})

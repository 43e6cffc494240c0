/*
 * Sums up logged AI calls for two operator routes, one grouping by organization and the other,
 * within one organization, by user and by feature. Both read the calls through the same date
 * filter and reduce each group with the same totals, so cost is priced once per group from its
 * summed tokens.
 */
import { groupBy } from '@/lib/base/objects'
import { organizations, users } from '../../accounts'
import { type AiCall, aiCalls, priceOf } from '../../ai'
import { type Call, route } from '../../app'
import { ifGiven } from '../../store'

function callsAsked(call: Call, org_id?: string): AiCall[] {
  const { from, to } = call.query
  // A day as the end includes that day.
  const created_at = { from: from ?? '', to: to ? `${to}~` : undefined }
  // With to as 2026-01-05 the bound is 2026-01-05~, and in string order ~ comes after the T of a
  // timestamp.
  return call.store.list(aiCalls, { org_id: ifGiven(org_id), created_at })
}

function totals(found: AiCall[]) {
  const total_tokens = found.reduce((sum, one) => sum + one.total_tokens, 0)
  const failures = found.filter((one) => one.outcome !== 'success').length
  return { calls: found.length, failures, total_tokens, cost_usd: priceOf(total_tokens) }
}

route('GET', '/admin/ai/usage', 'operator', (call) => ({
  orgs: [...groupBy(callsAsked(call), (one) => one.org_id)].map(([org_id, found]) => ({
    org_id,
    org_name: call.store.get(organizations, org_id)?.name ?? null,
    ...totals(found),
  })),
}))

route('GET', '/admin/ai/orgs/:orgId', 'operator', (call) => {
  const found = callsAsked(call, call.params.orgId)
  return {
    by_user: [...groupBy(found, (one) => one.user_id ?? '')].map(([user_id, own]) => {
      // Calls without a user share one group; name and email are null when no user is found.
      const user = call.store.get(users, user_id)
      return { user_id, user_name: user?.name ?? null, email: user?.email ?? null, ...totals(own) }
    }),
    by_feature: [...groupBy(found, (one) => one.feature)].map(([feature, own]) => ({ feature, ...totals(own) })),
  }
})

/*
 * Reports the logged AI calls to an operator in three depths: summed by account, summed by user
 * and feature within one account, and singly. All three routes limit the log by the same range
 * from daysAsked. The sums are made in memory from a few picked fields, while the single calls are
 * filtered and paged by the store.
 */
import { groupBy } from '@/lib/base/objects'
import { organizations, users } from '../../../accounts'
import { type AiCall, type AiTotals, aiCalls, totalsOf } from '../../../ai/log'
import { Reply, route } from '../../../app'
import { holding, ifGiven } from '../../../store'
import { daysAsked, pageAsked } from '../lists'

export const isFailure = ({ outcome }: Pick<AiCall, 'outcome'>) => outcome !== 'success'

/**
 * At equal cost the one with more calls comes first, which orders free usage too.
 */
const dearestFirst = (a: AiTotals, b: AiTotals) => b.cost_usd - a.cost_usd || b.calls - a.calls

route('GET', '/admin/ai/usage', 'operator', (call) => {
  const calls = call.store.pick(aiCalls, { created_at: daysAsked(call) }, [
    'org_id',
    'outcome',
    'total_tokens',
    'cost_usd',
  ])
  const orgs = [...groupBy(calls, ({ org_id }) => org_id)].map(([org_id, own]) => ({
    org_id,
    org_name: call.store.get(organizations, org_id)?.name ?? null,
    ...totalsOf(own),
  }))
  return { orgs: orgs.sort(dearestFirst) }
})

route('GET', '/admin/ai/orgs/:orgId', 'operator', (call) => {
  const where = { org_id: call.params.orgId!, created_at: daysAsked(call) }
  const calls = call.store.pick(aiCalls, where, ['user_id', 'feature', 'outcome', 'total_tokens', 'cost_usd'])
  // Calls without a user share the group '' and are shown with no name or email.
  const byUser = [...groupBy(calls, ({ user_id }) => user_id ?? '')].map(([user_id, own]) => {
    const user = call.store.get(users, user_id)
    return { user_id, user_name: user?.name ?? null, email: user?.email ?? null, ...totalsOf(own) }
  })
  const byFeature = [...groupBy(calls, ({ feature }) => feature)].map(([feature, own]) => ({
    feature,
    ...totalsOf(own),
  }))
  return { by_user: byUser.sort(dearestFirst), by_feature: byFeature.sort(dearestFirst) }
})

route('GET', '/admin/ai/calls', 'operator', (call) => {
  const { store, query } = call
  const { limit, offset, per_page } = pageAsked(call, 50)
  const feature = query.feature?.trim().toLowerCase()
  // A filter on feature is added only if something is left after trimming, and it matches part of
  // the name.
  const where = {
    org_id: ifGiven(query.org_id),
    outcome: ifGiven(query.outcome as AiCall['outcome'] | undefined),
    created_at: daysAsked(call),
    ...(feature && { feature: { like: holding([feature]) } }),
  }
  const found = store.list(aiCalls, where, { order: '-created_at', limit, offset })
  const calls = found.map(({ cost_usd, ...one }) => ({
    ...one,
    org_name: store.get(organizations, one.org_id)?.name ?? null,
    user_name: (one.user_id && store.get(users, one.user_id)?.name) || null,
    cost_estimate: cost_usd,
  }))
  // The total uses the same filter without the page's limit, so it counts all matches.
  return new Reply(calls, { meta: { per_page, total: store.count(aiCalls, where) } })
})

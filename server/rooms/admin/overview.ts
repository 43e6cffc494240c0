/*
 * Gathers the figures for the operator's start page in one answer: accounts, money, use of AI,
 * people, short lists and the state of the jobs. The helpers each read the store for their own
 * part, and the route at the end merges what they return, partly by spreading, so their top-level
 * names must not collide. Days and times are compared as ISO text throughout, where "~" serves as
 * an upper end because it sorts after digits and hyphens.
 */
import { organizations, PLATFORM_ORG_ID, users } from '../../accounts'
import { addTotals, aiCalls, aiDays, aiOfMonth, monthStart, today } from '../../ai/log'
import { hasProvider, providerName } from '../../ai/settings'
import { route } from '../../app'
import { auditEvents } from '../../auditLog'
import { jobStates, recentFailures } from '../../jobs'
import type { Store } from '../../store'
import { accountFiles } from '../../workspaces'
import { isFailure } from './ai/calls'
import {
  churnOver,
  dayLabel,
  eurosSince,
  lastMonths,
  monthLabel,
  mrrSeries,
  recurringRevenue,
  revenueFigures,
  revenueSeries,
  subscriptionsOf,
} from './money/figures'
import { allUsers, clientCounts, lastActivity, membershipsByUser } from './people'
import { statusOf } from './records'

const DAY_MS = 86_400_000
const LISTED = 6
const LISTED_EVENTS = 10

const daysAgo = (now: Date, days: number) => new Date(now.getTime() - days * DAY_MS).toISOString()

/** The customers' accounts: the operator's own ones count nowhere. */
function accountFigures(store: Store, now: Date) {
  const customers = store.list(accountFiles).filter(({ is_internal }) => !is_internal)
  // The start counts and the end does not, so two ranges that meet share no account. With 30 and
  // 60 days ago as borders, an account opened exactly 30 days ago is in the newer range. One
  // without a date becomes "" and falls into neither.
  const openedBetween = (from: string, to: string) =>
    customers.filter(({ created_at = '' }) => created_at >= from && created_at < to).length
  const suspended = customers.filter((one) => statusOf(one) === 'suspended').length
  return {
    accounts: {
      active: customers.length - suspended,
      suspended,
      new_30d: openedBetween(daysAgo(now, 30), '~'),
      new_prev_30d: openedBetween(daysAgo(now, 60), daysAgo(now, 30)),
    },
    signups: lastMonths(12, now).map((month) => ({
      label: monthLabel(month),
      signups: openedBetween(month, `${month}~`),
    })),
  }
}

function aiFigures(store: Store, now: Date) {
  // The first of the last two months is the previous one, written as year and month.
  const [before] = lastMonths(2, now)
  const day = (back: number) => today(new Date(now.getTime() - back * DAY_MS))
  // Starts at whichever is earlier, the previous month's first day or the first of the 30 days in
  // the chart. Mostly it is the month, but on 1 March 2025 the chart begins on 31 January, before
  // 1 February.
  const days = aiDays(store, [`${before}-01`, day(29)].sort()[0]!, today(now))
  // Both ends count, so `sum(one, one)` is a single day. For a month the end is "2025-02~", which
  // sorts after "2025-02-28" and before "2025-03-01". Days without calls are simply not in the map
  // and add nothing.
  const sum = (from: string, to: string) =>
    addTotals([...days].flatMap(([one, { slices }]) => (one >= from && one <= to ? [...slices.values()] : [])))
  // The failure rate below is a percentage: 3 failures in 60 calls give 5. Without calls it is 0,
  // since dividing would give NaN.
  const mtd = sum(monthStart(now), '~')
  return {
    ai: {
      mtd: { ...mtd, failure_rate: mtd.calls > 0 ? (mtd.failures / mtd.calls) * 100 : 0 },
      prev_month: { cost_usd: sum(`${before}-01`, `${before}~`).cost_usd },
      failures_24h: failuresSince(store, daysAgo(now, 1)),
    },
    ai_cost: Array.from({ length: 30 }, (_, index) => day(29 - index)).map((one) => ({
      label: dayLabel(one),
      cost_usd: sum(one, one).cost_usd,
    })),
  }
}

/**
 * Reads just the outcome of each call, which is what `isFailure` needs here.
 */
const failuresSince = (store: Store, from: string) =>
  store.pick(aiCalls, { created_at: { from } }, ['outcome']).filter(isFailure).length

function peopleFigures(store: Store, now: Date) {
  const roles = membershipsByUser(store)
  // One membership with another role than client is enough. Somebody who is a client in one
  // account and staff in another is a coach; somebody without memberships counts in the total
  // alone.
  const isCoach = (id: string) => (roles.get(id) ?? []).some(({ role }) => role !== 'client')
  const people = [...allUsers(store).keys()]
  // Whoever has no recorded activity is compared as "", which sorts before any date and so is not
  // active.
  const [activity, weekAgo] = [lastActivity(store), daysAgo(now, 7)]
  const clients = [...clientCounts(store).values()]
  return {
    users: {
      coaches: people.filter(isCoach).length,
      total: people.length,
      active_7d: people.filter((id) => (activity.get(id) ?? '') >= weekAgo).length,
    },
    clients: {
      active: clients.reduce((sum, own) => sum + (own.active ?? 0), 0),
      total: clients.flatMap((own) => Object.values(own)).reduce((sum, count) => sum + count, 0),
    },
  }
}

function lists(store: Store, now: Date) {
  const files = new Map(store.list(accountFiles).map((file) => [file.id, file]))
  // One more than is shown, because the platform's own organisation may be among the newest and is
  // dropped afterwards. With a limit of 6 the list could end up with 5.
  const latest = store
    .list(organizations, {}, { order: '-created_at', limit: LISTED + 1 })
    .filter(({ id }) => id !== PLATFORM_ORG_ID)
  // A range is found in the index; a pattern would go through all of it.
  const events = { words: { from: 'admin/', to: 'admin/~' } }
  // The ranking by AI use goes by cost, then by number of calls where costs are equal. An
  // organisation that cannot be found is still listed, under its id.
  return {
    latest_accounts: latest.slice(0, LISTED).map(({ id, name, owner_user_id, created_at }) => ({
      id,
      name,
      owner_email: store.get(users, owner_user_id)?.email ?? null,
      created_at,
      is_internal: files.get(id)?.is_internal ?? false,
    })),
    top_ai: [...aiOfMonth(store, now)]
      .sort(([, a], [, b]) => b.cost_usd - a.cost_usd || b.calls - a.calls)
      .slice(0, LISTED)
      .map(([id, { calls, cost_usd }]) => ({ id, name: store.get(organizations, id)?.name ?? id, calls, cost_usd })),
    recent_admin_activity: store
      .list(auditEvents, events, { order: '-created_at', limit: LISTED_EVENTS })
      .map(({ id, actor_name, action, org_name, created_at }) => ({ id, actor_name, action, org_name, created_at })),
  }
}

route('GET', '/admin/overview', 'operator', ({ store, now }) => {
  const all = subscriptionsOf(store)
  // Reaches back to the start of last year, so that in January the previous month, December, is
  // included. The same payments serve the totals and the series.
  const money = eurosSince(store, `${now.getUTCFullYear() - 1}`, false)
  const { accounts, signups } = accountFigures(store, now)
  const { ai, ai_cost } = aiFigures(store, now)
  const { collected_mtd, collected_prev_month, collected_ytd } = revenueFigures(money, now)
  return {
    mrr: recurringRevenue(all, now),
    accounts,
    churn: churnOver(all, 30, now),
    revenue: { collected_mtd, collected_prev_month, collected_ytd },
    ai,
    ...peopleFigures(store, now),
    series: { mrr: mrrSeries(all, now), signups, ai_cost, revenue: revenueSeries(money, now) },
    lists: lists(store, now),
    system: {
      queue_jobs: jobStates(store).waiting,
      failed_jobs: recentFailures(store, now).length,
      // No payment service can be connected yet.
      stripe_configured: false,
      ai_providers: hasProvider() ? { [providerName()]: true } : {},
    },
  }
})

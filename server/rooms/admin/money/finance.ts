/*
 * Answers the operator's finance pages: a summary of recurring revenue, churn, payments and AI
 * cost, and a list of transactions that can also be had as CSV. The summary hands subscriptions
 * and euro payments to the functions in figures, both filtered by the same choice about internal
 * accounts. The list starts from all transactions, internal ones and other currencies included,
 * and marks or leaves those out only where it adds up.
 */
import { localDayFinder } from '@/lib/base/clientDates'
import { matchesSearch } from '@/lib/base/search'
import { organizations, users } from '../../../accounts'
import { addTotals, aiByAccount, monthStart, today } from '../../../ai/log'
import { type Call, Reply, route } from '../../../app'
import { comparison } from '../../../store'
import { csvFile, daysAsked, pageAsked, zoneAsked } from '../lists'
import {
  allTransactions,
  churnOver,
  collected,
  eurosSince,
  isEuro,
  isInternal,
  mrrByAccount,
  mrrSeries,
  recurringRevenue,
  revenueFigures,
  revenueSeries,
  subscriptionsOf,
} from './figures'
import type { Transaction } from './records'

const TOP_ACCOUNTS = 15

route('GET', '/admin/finance/summary', 'operator', ({ store, query, now }) => {
  const includeInternal = query.include_internal === '1'
  const all = subscriptionsOf(store, includeInternal)
  // The bare year works as a lower bound because dates are compared as text: "2025" sorts before
  // "2025-01-01T00:00:00.000Z". Last year is needed for the months of the series that lie before
  // January.
  const money = eurosSince(store, `${now.getUTCFullYear() - 1}`, includeInternal)
  const top = [...mrrByAccount(all, now)].sort(([, a], [, b]) => b - a).slice(0, TOP_ACCOUNTS)
  const aiCost = (from: string) => ({ cost_usd: addTotals(aiByAccount(store, from, today(now)).values()).cost_usd })
  return {
    mrr: recurringRevenue(all, now),
    churn_30d: churnOver(all, 30, now),
    churn_90d: churnOver(all, 90, now),
    revenue: revenueFigures(money, now),
    ai: {
      mtd: aiCost(monthStart(now)),
      ytd: aiCost(`${now.getUTCFullYear()}-01-01`),
    },
    series: { mrr: mrrSeries(all, now), revenue: revenueSeries(money, now) },
    top_accounts: top.map(([id, mrr]) => ({ id, name: store.get(organizations, id)?.name ?? id, mrr })),
  }
})

/** What the filters find, newest first. */
function transactionsAsked(call: Call): Transaction[] {
  const { kind, status, q = '' } = call.query
  // Without a last day the bound is "~", which sorts after every digit and so lets all dates pass.
  const { from, to = '~' } = daysAsked(call)
  // Names are needed only to search in them, so without a search the organizations are not read.
  const names = new Map(q.trim() ? call.store.list(organizations).map(({ id, name }) => [id, name]) : [])
  return [...allTransactions(call.store).values()]
    .filter((one) => (!kind || one.kind === kind) && (!status || one.status === status))
    .filter(({ paid_at }) => paid_at >= from && paid_at <= to)
    .filter((one) => matchesSearch(q, names.get(one.org_id), one.description, one.provider_ref))
    .sort(comparison<Transaction>(['-paid_at']))
}

/**
 * The id of whoever recorded it is taken out and replaced by a name, or by null if that user is
 * not found. An account without an organization shows its id as its name.
 */
const publicTransaction = ({ store }: Call, { recorded_by, ...one }: Transaction) => ({
  ...one,
  org_name: store.get(organizations, one.org_id)?.name ?? one.org_id,
  is_internal: isInternal(store, one.org_id),
  recorded_by_name: recorded_by ? (store.get(users, recorded_by)?.name ?? null) : null,
})

route('GET', '/admin/finance/transactions', 'operator', (call) => {
  const found = transactionsAsked(call)
  if (call.query.format === 'csv') {
    // Only the export leaves an event; looking at the list does not.
    call.event = { action: 'admin.transactions.export', entity_type: 'transactions' }
    // Days are written in the zone that the filter used, so a payment near midnight does not
    // appear under a day outside the chosen range.
    const dayOf = localDayFinder(zoneAsked(call.query))
    return csvFile([
      ['Paid', 'Account', 'Kind', 'Description', 'Amount', 'Currency', 'Status', 'Via', 'Reference', 'Recorded by'],
      ...found
        .map((one) => publicTransaction(call, one))
        .map((one) => [
          dayOf(one.paid_at),
          one.org_name,
          one.kind,
          one.description,
          one.amount,
          one.currency,
          one.status,
          one.provider,
          one.provider_ref,
          one.recorded_by_name,
        ]),
    ])
  }
  const { offset, limit, per_page } = pageAsked(call, 50)
  const with_internal = found.some(({ org_id }) => isInternal(call.store, org_id))
  // Total and sum cover everything found, not just the page, and the sum takes paid euros only.
  const meta = { per_page, total: found.length, sum_paid: collected(found.filter(isEuro)), with_internal }
  // Cut to the page first, so that names are looked up for the rows shown and no others.
  const shown = found.slice(offset, offset + limit).map((one) => publicTransaction(call, one))
  return new Reply(shown, { meta })
})

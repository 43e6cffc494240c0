import { matchesSearch } from '@/lib/base/search'
import { organizations, users } from '../../../accounts'
import { addTotals, aiByAccount, monthStart, today } from '../../../ai/log'
import { type Call, Reply, route } from '../../../app'
import { comparison, ifGiven, type Where } from '../../../store'
import { csvFile, daysAsked, pageAsked } from '../lists'
import {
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
import { type Transaction, transactions } from './records'

const TOP_ACCOUNTS = 15

route('GET', '/admin/finance/summary', 'operator', ({ store, query, now }) => {
  const includeInternal = query.include_internal === '1'
  const all = subscriptionsOf(store, includeInternal)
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

const LISTED = ['id', 'org_id', 'paid_at', 'description', 'provider_ref', 'amount', 'currency', 'status'] as const

/** What the filters find, newest first: as much of it as the search and the sum need. */
function transactionsAsked(call: Call) {
  const { kind, status, q = '' } = call.query
  const where = { kind: ifGiven(kind), status: ifGiven(status), paid_at: daysAsked(call) } as Where<Transaction>
  const found = call.store.pick(transactions, where, [...LISTED])
  const names = new Map(q.trim() ? call.store.list(organizations).map(({ id, name }) => [id, name]) : [])
  return found
    .filter((one) => matchesSearch(q, names.get(one.org_id), one.description, one.provider_ref))
    .sort(comparison<Transaction>(['-paid_at']) as (a: object, b: object) => number)
}

function publicTransactions({ store }: Call, found: { id: string }[]) {
  const rows = store.list(transactions, { id: found.map(({ id }) => id) }, { order: '-paid_at' })
  return rows.map(({ recorded_by, ...one }) => ({
    ...one,
    org_name: store.get(organizations, one.org_id)?.name ?? one.org_id,
    is_internal: isInternal(store, one.org_id),
    recorded_by_name: recorded_by ? (store.get(users, recorded_by)?.name ?? null) : null,
  }))
}

route('GET', '/admin/finance/transactions', 'operator', (call) => {
  const found = transactionsAsked(call)
  if (call.query.format === 'csv') {
    call.event = { action: 'admin.transactions.export', entity_type: 'transactions' }
    return csvFile([
      ['Paid', 'Account', 'Kind', 'Description', 'Amount', 'Currency', 'Status', 'Via', 'Reference', 'Recorded by'],
      ...publicTransactions(call, found).map((one) => [
        one.paid_at.slice(0, 10),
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
  const meta = { per_page, total: found.length, sum_paid: collected(found.filter(isEuro)) }
  return new Reply(publicTransactions(call, found.slice(offset, offset + limit)), { meta })
})

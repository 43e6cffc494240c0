import { roundTo } from '@/lib/base/numbers'
import { cachedOfAll } from '../../../cache'
import type { Store } from '../../../store'
import { accountFiles } from '../../../workspaces'
import { type Subscription, subscriptions, type Transaction, transactions } from './records'

const allSubscriptions = cachedOfAll(subscriptions, (one) => one)
export const allTransactions = cachedOfAll(transactions, (one) => one)
const allFiles = cachedOfAll(accountFiles, ({ is_internal }) => is_internal)

export const isInternal = (store: Store, orgId: string) => allFiles(store).get(orgId) ?? false

export const subscriptionsOf = (store: Store, includeInternal = false): Subscription[] =>
  [...allSubscriptions(store).values()].filter(({ org_id }) => includeInternal || !isInternal(store, org_id))

const isRunning = ({ started_at, ended_at }: Subscription, moment: string) =>
  started_at <= moment && (!ended_at || ended_at > moment)

/** What each paying account pays a month at this moment. */
export function mrrByAccount(all: Subscription[], at: Date): Map<string, number> {
  const moment = at.toISOString()
  const found = new Map<string, number>()
  for (const one of all) {
    if (one.monthly_amount <= 0 || !isRunning(one, moment)) continue
    found.set(one.org_id, (found.get(one.org_id) ?? 0) + one.monthly_amount)
  }
  return found
}

const sum = (values: Iterable<number>) => rounded([...values].reduce((total, one) => total + one, 0))

/** Cents are added as fractions, which drift. */
export const rounded = (amount: number) => roundTo(amount, 2)

export function recurringRevenue(all: Subscription[], now: Date) {
  const paying = mrrByAccount(all, now)
  const mrr = sum(paying.values())
  return {
    mrr,
    arr: rounded(mrr * 12),
    arpa: paying.size > 0 ? rounded(mrr / paying.size) : 0,
    paying_accounts: paying.size,
  }
}

/** The accounts that paid at the start of the last days and pay no more. */
export function churnOver(all: Subscription[], days: number, now: Date) {
  const before = mrrByAccount(all, new Date(now.getTime() - days * 86_400_000))
  const after = mrrByAccount(all, now)
  const lost = [...before].filter(([org]) => !after.has(org))
  return {
    rate: before.size > 0 ? (lost.length / before.size) * 100 : 0,
    cancelled: lost.length,
    active_at_start: before.size,
    churned_mrr: sum(lost.map(([, mrr]) => mrr)),
  }
}

const MONTH_NAMES = 'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec'.split(' ')
export const monthLabel = (month: string) => `${MONTH_NAMES[Number(month.slice(5, 7)) - 1]} ${month.slice(2, 4)}`
export const dayLabel = (day: string) => `${Number(day.slice(8, 10))} ${MONTH_NAMES[Number(day.slice(5, 7)) - 1]}`

/** The last months, the running one included, as "2026-03". */
export function lastMonths(count: number, now: Date): string[] {
  const month = (back: number) => new Date(Date.UTC(now.getUTCFullYear(), now.getUTCMonth() - back, 1))
  return Array.from({ length: count }, (_, index) =>
    month(count - 1 - index)
      .toISOString()
      .slice(0, 7),
  )
}

/** The last moment of a month, or now while it lasts. */
function endOf(month: string, now: Date) {
  const [year, number] = month.split('-').map(Number) as [number, number]
  return new Date(Math.min(Date.UTC(year, number, 1) - 1, now.getTime()))
}

/** Month by month: what was paid at its end, and by how much accounts went up and down in it. */
export function mrrSeries(all: Subscription[], now: Date) {
  const months = lastMonths(13, now)
  const states = months.map((month) => mrrByAccount(all, endOf(month, now)))
  return months.slice(1).map((month, index) => {
    const [before, after] = [states[index]!, states[index + 1]!]
    const changes = [...new Set([...before.keys(), ...after.keys()])].map(
      (org) => (after.get(org) ?? 0) - (before.get(org) ?? 0),
    )
    return {
      label: monthLabel(month),
      mrr: sum(after.values()),
      new: sum(changes.filter((change) => change > 0)),
      churned: -sum(changes.filter((change) => change < 0)) || 0,
    }
  })
}

type Money = Pick<Transaction, 'org_id' | 'paid_at' | 'kind' | 'amount' | 'currency' | 'status'>

export const isEuro = ({ currency }: Pick<Transaction, 'currency'>) => (currency || 'EUR').toUpperCase() === 'EUR'

/** The transactions in euros since the start of last year. Other currencies are listed and never added. */
export const eurosSince = (store: Store, from: string, includeInternal: boolean): Money[] =>
  [...allTransactions(store).values()].filter(
    (one) => one.paid_at >= from && isEuro(one) && (includeInternal || !isInternal(store, one.org_id)),
  )

/** Money that came in, less what went back. A payment marked as refunded is as if it had never come. */
export const collected = (money: Pick<Money, 'status' | 'amount'>[]) =>
  sum(money.filter(({ status }) => status === 'paid').map((one) => one.amount))

export function revenueFigures(money: Money[], now: Date) {
  const [before, current] = lastMonths(2, now) as [string, string]
  const inPeriod = (start: string) => money.filter(({ paid_at }) => paid_at.startsWith(start))
  const thisYear = inPeriod(current.slice(0, 4))
  const isRefund = ({ kind, status }: Money) => status === 'refunded' || (kind === 'refund' && status === 'paid')
  return {
    collected_mtd: collected(inPeriod(current)),
    collected_prev_month: collected(inPeriod(before)),
    collected_ytd: collected(thisYear),
    refunds_ytd: sum(thisYear.filter(isRefund).map(({ amount }) => Math.abs(amount))),
    pending: sum(money.filter(({ status }) => status === 'pending').map(({ amount }) => amount)),
  }
}

export const revenueSeries = (money: Money[], now: Date) =>
  lastMonths(12, now).map((month) => ({
    label: monthLabel(month),
    subscriptions: collected(money.filter(({ paid_at }) => paid_at.startsWith(month))),
  }))

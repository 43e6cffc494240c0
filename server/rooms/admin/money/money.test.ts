/*
 * Checks the money figures against a small set of subscriptions and payments whose results can be
 * worked out by hand, then checks that the admin reports open when nothing is recorded. The first
 * test writes records straight into the store, because the figures are computed from them at each
 * request.
 */
import { expect, test } from 'vitest'
import { routes } from '../../../app'
import { practice } from '../../../testing'
import { accountFiles } from '../../../workspaces'
import { type Subscription, subscriptions, type Transaction, transactions } from './records'

test('money figures follow from subscriptions and payments in euros, without the operator’s own accounts', async () => {
  const { server, store, owner, stranger, restricted } = practice()
  // The clock stands still on 20 July, since months, churn and the running month's end are all
  // reckoned from now.
  server.now = () => new Date('2026-07-20T10:00:00Z')
  const operator = server.operator()
  const third = (await restricted.post('/organizations', { name: 'Internal' })).data.id
  store.update(accountFiles, third, { is_internal: true })
  const subscribe = (org_id: string, monthly_amount: number, started_at: string, ended_at: string | null = null) =>
    store.insert(subscriptions, { org_id, monthly_amount, started_at, ended_at } as Subscription)
  // This one ends at the very moment the next begins. An end counts as no longer running and a
  // start as running, so the account is never counted twice: May shows 30 more, from 50 to 80.
  subscribe(owner.orgId, 50, '2026-01-10T00:00:00.000Z', '2026-05-05T00:00:00.000Z')
  subscribe(owner.orgId, 80, '2026-05-05T00:00:00.000Z')
  // Still running on 20 June, 30 days before now, and over by 20 July: one of two paying accounts
  // is lost, a rate of 50.
  subscribe(stranger.orgId, 30, '2026-03-01T00:00:00.000Z', '2026-07-02T00:00:00.000Z')
  subscribe(third, 1000, '2026-01-01T00:00:00.000Z')
  const record = (org_id: string, paid_at: string, amount: number, more: Partial<Transaction> = {}) =>
    store.insert(transactions, {
      org_id,
      paid_at,
      amount,
      kind: 'subscription',
      currency: 'eur',
      status: 'paid',
      ...more,
    } as Transaction)
  record(owner.orgId, '2026-07-05T10:00:00.000Z', 80)
  // A paid refund lowers what was collected, 80 - 20 = 60, and counts as 20 among the refunds,
  // without its sign.
  record(owner.orgId, '2026-07-06T10:00:00.000Z', -20, { kind: 'refund' })
  // Dollars stay out of every sum, while "eur" in small letters counts as euros.
  record(owner.orgId, '2026-07-07T10:00:00.000Z', 500, { currency: 'USD' })
  // Appears as pending and not as collected.
  record(owner.orgId, '2026-07-08T10:00:00.000Z', 80, { status: 'pending' })
  record(stranger.orgId, '2026-06-05T10:00:00.000Z', 30)
  record(third, '2026-07-05T10:00:00.000Z', 1000)

  const { data } = await operator.get('/admin/finance/summary')
  expect(data.mrr).toEqual({ mrr: 80, arr: 960, arpa: 80, paying_accounts: 1 })
  expect(data.churn_30d).toMatchObject({ rate: 50, cancelled: 1, active_at_start: 2, churned_mrr: 30 })
  expect(data.revenue).toEqual({
    collected_mtd: 60,
    collected_prev_month: 30,
    collected_ytd: 90,
    refunds_ytd: 20,
    pending: 80,
  })
  expect(data.series.mrr).toHaveLength(12)
  // At the end of May and June 80 + 30 = 110 was running. July is not over, so its figure is that
  // of now, 80, with 30 churned.
  expect(data.series.mrr.slice(-3)).toEqual([
    { label: 'May 26', mrr: 110, new: 30, churned: 0 },
    { label: 'Jun 26', mrr: 110, new: 0, churned: 0 },
    { label: 'Jul 26', mrr: 80, new: 0, churned: 30 },
  ])
  // The internal account's 1000 joins the 80.
  expect((await operator.get('/admin/finance/summary?include_internal=1')).data.mrr.mrr).toBe(1080)

  const list = (query: string) => operator.get(`/admin/finance/transactions?${query}`)
  // The last day counts in full, so both payments of 5 July at 10:00 are in: 80 + 1000 + 30 =
  // 1110. The list keeps the internal account and says so.
  expect((await list('to=2026-07-05')).body.meta).toMatchObject({ total: 3, sum_paid: 1110, with_internal: true })
  expect((await list('q=stefan')).data).toMatchObject([{ org_name: "Stefan's Coaching", recorded_by_name: null }])
})

test('with nothing recorded every report opens, with its figures at 0', async () => {
  const { server, orgId } = practice()
  const operator = server.operator()
  const reports = routes.filter(({ method, segments }) => method === 'GET' && segments[0] === 'admin')
  for (const { segments } of reports) {
    const path = `/${segments.join('/')}`
    // Those of the catalogue's review are another room's, and there is no signed form to send.
    if (/musclewiki|form$|document/.test(path)) continue
    // The path is compared along with the status, so that a failure names the report.
    expect([path, (await operator.get(path.replace(/:\w+/g, orgId))).status]).toEqual([path, 200])
  }
  const { mrr, ai, system } = (await operator.get('/admin/overview')).data
  expect([mrr.mrr, ai.mtd.cost_usd, system.stripe_configured]).toEqual([0, 0, false])
})

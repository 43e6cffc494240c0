// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from 'vitest'
import { demoDataStore } from './demoDataStore'
import { monthlyStats, weeklyStats } from './figures'
import { newMarketingId } from './marketing'
import {
  deleteHook,
  getBrandBasics,
  getHooks,
  getIdeas,
  getPillars,
  getReferralCodes,
  saveBrandBasics,
  saveIdea,
  savePillar,
  saveReferralCode,
  saveReferralLog,
} from './marketingDataStore'
import type { DemoProduct } from './records'
import {
  booksToCount,
  hasSamples,
  isSampleExpense,
  isSampleForm,
  isSampleLead,
  isSamplePayment,
  isSamplePlan,
  isSampleProduct,
  ownPlanProduct,
} from './samples'

/**
 * A missing key becomes the text 'null' and so parses to null, which lets a test tell "never
 * stored" from an empty list.
 */
const stored = (key: string) => JSON.parse(localStorage.getItem(key) ?? 'null')

/** The browser refuses to write these keys, as when its storage is full. */
function refuse(...keys: string[]) {
  // The real method is taken before the spy replaces it; looked up inside the mock, it would be
  // the mock itself and call itself without end.
  const write = Storage.prototype.setItem
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, text) {
    if (keys.includes(key)) throw new DOMException('Full', 'QuotaExceededError')
    // `setItem` works only on a Storage object, so the receiver is handed on; that is also why the
    // mock is a `function` and no arrow.
    write.call(this, key, text)
  })
}

// The order matters: a refusal left by the test before is lifted first, so that `initialize` can
// write its samples into the emptied storage. `console.error` is muted because unreadable text is
// reported there.
beforeEach(() => {
  vi.restoreAllMocks()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  localStorage.clear()
  demoDataStore.initialize()
})

test('the first use stores the samples, and later ones only what is missing with the leads', () => {
  const counts = [
    'leadForms',
    'leads',
    'reminders',
    'products',
    'subscriptions',
    'transactions',
    'expenses',
    'weeklyStats',
  ]
  expect(counts.map((name) => stored(`demo_${name}`).length)).toEqual([3, 12, 8, 4, 8, 20, 15, 8])
  expect(stored('demo_customExpenseCategories')).toBeNull()
  // Reminders point to leads by id, so both lists have to be stored from the same set of samples.
  expect(stored('demo_reminders')[2].leadId).toBe(stored('demo_leads')[2].id)

  // An empty list is still stored text, so it counts as existing: a coach who deleted all leads
  // does not get the samples back.
  localStorage.setItem('demo_leads', '[]')
  demoDataStore.initialize()
  expect(demoDataStore.getLeads()).toEqual([])

  const payment = demoDataStore.addTransaction({ ...demoDataStore.getTransactions()[0]!, clientName: 'Real client' })
  // Now the key itself is gone, so the 12 sample leads return, while the payment just added still
  // stands first among the transactions.
  localStorage.removeItem('demo_leads')
  demoDataStore.initialize()
  expect(stored('demo_leads')).toHaveLength(12)
  expect(stored('demo_transactions')[0].id).toBe(payment.id)
})

test('samples that are not stored yet can be changed and deleted like records', () => {
  // Without the key, reading gives samples from memory. The first change must write the whole
  // list: of four products one gets the price 310 and one goes, which leaves three.
  localStorage.removeItem('demo_products')
  const [first, second] = demoDataStore.getProducts() as [DemoProduct, DemoProduct]
  demoDataStore.updateProduct(first.id, { price: 310 })
  demoDataStore.deleteProduct(second.id)
  expect(stored('demo_products').map(({ price }: DemoProduct) => price)).toEqual([310, 499, 75])
})

test('a lead is won in both places or in neither', () => {
  const lead = demoDataStore.getLeads()[0]!
  // Winning a lead touches two keys. With one of them refused, the lead must be back at "New" and
  // the plans still be the 8 samples.
  refuse('demo_subscriptions')
  expect(() => demoDataStore.markLeadAsWon(lead.id)).toThrow('full or switched off')
  expect(demoDataStore.getLeads()[0]!.status).toBe('New')
  expect(demoDataStore.getSubscriptions()).toHaveLength(8)

  vi.restoreAllMocks()
  demoDataStore.markLeadAsWon(lead.id, { notes: 'Pays in cash' })
  expect(demoDataStore.getLeads()[0]).toMatchObject({ status: 'Won', notes: 'Pays in cash' })
  expect(demoDataStore.getSubscriptions()[0]).toMatchObject({
    clientName: lead.name,
    productId: demoDataStore.getProducts()[0]!.id,
    billingType: 'Manual',
  })
})

test('samples that could not be stored keep their ids when a change is taken back', () => {
  // Clearing after `initialize` leaves samples that exist in memory only. Were they made anew
  // after the failed save, the id held by an open page would no longer be found.
  localStorage.clear()
  const { id } = demoDataStore.getLeads()[0]!
  refuse('demo_subscriptions')
  expect(() => demoDataStore.markLeadAsWon(id, { status: 'Won', notes: 'Typed' })).toThrow()
  expect(demoDataStore.getLeads()[0]).toMatchObject({ id, status: 'New' })
})

test('what another tab has added stays when this one adds', () => {
  const others = [{ ...demoDataStore.getLeads()[0]!, id: 'other-tab' }, ...demoDataStore.getLeads()]
  // Writing past the store imitates another tab, which tells this one nothing. The add must read
  // storage again: 12 samples, the other tab's lead and the new one make 14.
  localStorage.setItem('demo_leads', JSON.stringify(others))
  demoDataStore.simulateFormSubmission(demoDataStore.getLeadForms()[0]!.id)
  expect(stored('demo_leads').map(({ id }: { id: string }) => id)).toContain('other-tab')
  expect(stored('demo_leads')).toHaveLength(14)
  expect(demoDataStore.getLeadForms()[0]!.submissions).toBe(25)
})

test('a deleted lead takes its reminders along, a deleted form leaves its leads', () => {
  const { id } = demoDataStore.getLeads()[0]!
  demoDataStore.deleteLead(id)
  expect(demoDataStore.getReminders().filter(({ leadId }) => leadId === id)).toEqual([])
  const form = demoDataStore.getLeadForms()[0]!
  demoDataStore.simulateFormSubmission(form.id)
  demoDataStore.deleteLeadForm(form.id)
  expect(demoDataStore.getLeadsByFormId(form.id)).toHaveLength(1)
})

// The first text fails to parse. The others are valid JSON that `isRecordList` turns down: three
// are no arrays, and the last holds an entry without a string id.
test.each(['{"half', 'null', '7', '{"a":1}', '[null]'])('text that is no list of records is kept aside: %s', (text) => {
  localStorage.setItem('demo_expenses', text)
  localStorage.setItem('marketing_hooks', text)
  expect(demoDataStore.getExpenses()).toHaveLength(15)
  expect(getHooks()).toHaveLength(4)
  // The first write copies the old text to the `_unreadable` key and then stores the samples with
  // the change: 15 + 1 expenses, and 4 - 1 hooks.
  demoDataStore.addExpense({ date: '2026-03-01', category: 'Ads', amount: 1, note: '' })
  deleteHook('h1')
  expect(stored('demo_expenses')).toHaveLength(16)
  expect(stored('marketing_hooks')).toHaveLength(3)
  expect(localStorage.getItem('demo_expenses_unreadable')).toBe(text)
  expect(localStorage.getItem('marketing_hooks_unreadable')).toBe(text)
})

test('weeks that are none give way to samples, which the chart can draw', () => {
  localStorage.setItem('demo_weeklyStats', '[null]')
  expect(demoDataStore.getWeeklyStats()).toHaveLength(8)
})

test('unreadable text is never given up for a change that can not keep it', () => {
  localStorage.setItem('demo_expenses', '{"half')
  // Only the copy is refused. As it is written before the main key, the failure comes while the
  // old text still stands there.
  refuse('demo_expenses_unreadable')
  expect(() => demoDataStore.addExpense({ date: '2026-03-01', category: 'Ads', amount: 1, note: '' })).toThrow()
  expect(localStorage.getItem('demo_expenses')).toBe('{"half')
})

test('marketing samples are stored with the first change, in their order', () => {
  const [first] = getPillars()
  expect(stored('marketing_pillars')).toBeNull()
  // A known id is replaced where it stands, and an unknown one goes to the end. Either way all
  // samples are stored with it, not just the changed one.
  savePillar({ ...first!, name: 'Science' })
  savePillar({ ...first!, id: 'p_new' })
  expect(stored('marketing_pillars').map(({ id }: { id: string }) => id)).toEqual([
    'p1',
    'p2',
    'p3',
    'p4',
    'p5',
    'p_new',
  ])
  expect(getPillars()[0]!.name).toBe('Science')
})

test('an edited idea is dated, replaced whole and stays in its place', () => {
  const { script: _, ...idea } = { ...getIdeas()[1]!, script: 'Old' }
  saveIdea({ ...idea, script: 'Old' })
  // This idea has no `script`, so merging it into the stored one would leave "Old" behind. Its
  // date of 2020 must give way to the moment of saving; ISO texts can be compared as strings.
  saveIdea({ ...idea, updatedAt: '2020-01-01T00:00:00.000Z' })
  expect(getIdeas()[1]).not.toHaveProperty('script')
  expect(getIdeas()[1]!.updatedAt > '2026').toBe(true)
})

test('saving an edited idea leaves what another tab has changed in it', () => {
  const opened = getIdeas()[0]!
  saveIdea({ ...opened, status: 'ready' })
  // `opened` still has the old status, but it is also passed as the state to compare with. Only
  // the title differs from it, so "ready" stays.
  saveIdea({ ...opened, title: 'Protein at breakfast' }, opened)
  expect(getIdeas()[0]).toMatchObject({ status: 'ready', title: 'Protein at breakfast' })
})

test('a new referral counts as a use of its code, and later steps do not', () => {
  const createdAt = new Date().toISOString()
  saveReferralCode({ id: 'rc_1', code: 'REF', offerId: '', clientName: 'Ana', usageCount: 0, createdAt })
  const log = { id: 'rl_1', codeId: 'rc_1', referredName: 'Bo', status: 'pending', createdAt } as const
  saveReferralLog(log)
  // The same log id again is a step of a known referral, so the count goes from 0 to 1 and stays
  // there.
  saveReferralLog({ ...log, status: 'converted' })
  expect(getReferralCodes()[0]!.usageCount).toBe(1)
})

test('a brand that lacks fields opens all the same', () => {
  const { fonts: _, ...brand } = getBrandBasics()
  // The cast lets a brand without `fonts` through the type check; reading must fill in an empty
  // list.
  saveBrandBasics(brand as ReturnType<typeof getBrandBasics>)
  expect(getBrandBasics().fonts).toEqual([])
})

test('two marketing records of one millisecond differ', () => {
  expect(new Set(Array.from({ length: 50 }, () => newMarketingId('ps'))).size).toBe(50)
})

/**
 * A function rather than a constant, so that each call reads what the store holds by then.
 */
const books = () => ({
  transactions: demoDataStore.getTransactions(),
  expenses: demoDataStore.getExpenses(),
  subscriptions: demoDataStore.getSubscriptions(),
  products: demoDataStore.getProducts(),
})

test('samples are known by what they hold, also after they were cancelled, and nothing of the coach’s own is', () => {
  // `isSamplePlan` looks at name and email only, so a new status and note change nothing. The two
  // leads won next bring 8 plans to 10, and the simulated submission brings 12 leads to 13.
  demoDataStore.updateSubscription(demoDataStore.getSubscriptions()[0]!.id, { status: 'Cancelled', notes: 'Gone' })
  demoDataStore.markLeadAsWon(demoDataStore.getLeads()[9]!.id)
  demoDataStore.markLeadAsWon(demoDataStore.simulateFormSubmission(demoDataStore.getLeadForms()[0]!.id).id)
  const { transactions, expenses, subscriptions, products } = books()
  const lists = [
    transactions.map(isSamplePayment),
    expenses.map(isSampleExpense),
    subscriptions.map(isSamplePlan),
    products.map(isSampleProduct),
    demoDataStore.getLeads().map(isSampleLead),
    demoDataStore.getLeadForms().map(isSampleForm),
  ]
  // The length is checked too, as `every` is also true for an empty list.
  expect(lists.map((marks) => [marks.length, marks.every(Boolean)])).toEqual(
    [20, 15, 10, 4, 13, 3].map((count) => [count, true]),
  )

  const { category, amount, note } = expenses[0]!
  // Everything but the date equals the first sample, which must lie within ten seconds of its
  // `createdAt`. An expense entered at noon UTC is twelve hours away from this midnight, so it is
  // the coach's own.
  const today = `${new Date().toISOString().slice(0, 10)}T00:00:00.000Z`
  expect(isSampleExpense(demoDataStore.addExpense({ category, amount, note, date: today }))).toBe(false)
  const nina = { name: 'Nina', email: 'nina@example.com', phone: '', source: 'Other', status: 'New' } as const
  const lead = demoDataStore.addLead({ ...nina, notes: '', nextStep: '' })
  expect(isSamplePlan(demoDataStore.markLeadAsWon(lead.id))).toBe(false)
})

test('figures are about the coach’s own money as soon as there is any', () => {
  const now = new Date()
  const month = { year: now.getFullYear(), month: now.getMonth() }
  expect(booksToCount(books())).toMatchObject({ areSamples: true, ...books() })
  expect(ownPlanProduct(demoDataStore.getProducts())).toBeUndefined()
  const payment = { clientName: 'Anna Real', amount: 100, method: 'Cash', type: 'One-off', status: 'Success' } as const
  // One payment of the coach's own is enough to drop the sample expenses and plans as well, hence
  // a net of 100 and no active clients.
  demoDataStore.addTransaction({ ...payment, date: now.toISOString(), note: 'Offline payment' })
  const own = booksToCount(books())
  expect(own).toMatchObject({ areSamples: false, expenses: [], subscriptions: [], transactions: [payment] })
  expect(monthlyStats(own, month)).toMatchObject({ revenue: 100, net: 100, activeClients: 0, pastDueAmount: 0 })
  // Eight weeks come back, oldest first, so today's payment is in the last.
  expect(weeklyStats(own, now).map(({ revenue }) => revenue)).toEqual([0, 0, 0, 0, 0, 0, 0, 100])
  // The store itself goes on counting all that it holds.
  expect(demoDataStore.getMonthlyStats(now).revenue).toBeGreaterThan(100)
  // Products are emptied here because `booksToCount` hands them on unfiltered, and the sample
  // products among them would make this true.
  expect(hasSamples({ ...own, products: [], leads: [], leadForms: [] })).toBe(false)
})

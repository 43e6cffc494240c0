import {
  SAMPLE_MAIL_DOMAIN,
  sampleExpenses,
  sampleLeadForms,
  sampleLeads,
  sampleProducts,
  sampleReminders,
  sampleSubscriptions,
  sampleTransactions,
  sampleWeeklyStats,
} from '@/data/business/samples'
import { annualStats, type Books, monthlyStats } from './figures'
import {
  type DemoClientSubscription,
  type DemoExpense,
  type DemoLead,
  type DemoLeadForm,
  type DemoProduct,
  type DemoReminder,
  type DemoTransaction,
  type DemoWeeklyStats,
  EXPENSE_CATEGORIES,
} from './records'
import { isRecordList, save, storedValue } from './storedRecords'

/*
 * The records of the leads, payments and statistics pages. They are the same for everybody who signs in with this
 * browser. Whatever changes them throws a `Refusal`, and changes nothing, when the browser doesn't store it.
 */

interface StoredRecord {
  id: string
  createdAt: string
}
/** What a caller gives for a new record: the store adds the rest. */
type Added<Item extends StoredRecord, Stamped extends keyof Item = never> = Omit<Item, keyof StoredRecord | Stamped>

const DAY_MS = 86_400_000
const now = () => new Date().toISOString()
const randomText = () => Math.random().toString(36).slice(2)
const stamp = (): StoredRecord => ({ id: randomText() + randomText(), createdAt: now() })

function collection<Item extends StoredRecord>(
  key: string,
  samples: () => (Added<Item> & { createdAt?: string })[],
  newOnes: 'first' | 'last' = 'last',
) {
  const stored = storedValue<Item[]>(
    key,
    () => samples().map((sample) => ({ ...stamp(), ...sample }) as unknown as Item),
    isRecordList,
  )
  const { read, to } = stored
  const make = (fields: Added<Item>) => ({ ...fields, ...stamp() }) as Item
  const withNew = (item: Item, place = newOnes) => to(place === 'first' ? [item, ...read()] : [...read(), item])
  const withChanged = (id: string, changes: Partial<Item>) =>
    to(read().map((item) => (item.id === id ? { ...item, ...changes } : item)))
  const without = (id: string) => to(read().filter((item) => item.id !== id))

  return {
    ...stored,
    make,
    withNew,
    withChanged,
    without,
    find: (id: string) => read().find((item) => item.id === id),
    add(fields: Added<Item>): Item {
      const item = make(fields)
      save(withNew(item))
      return item
    },
    /** False, and nothing is changed, when there is no such record: another tab may have deleted it. */
    update(id: string, changes: Partial<Item>): boolean {
      const isThere = read().some((item) => item.id === id)
      if (isThere) save(withChanged(id, changes))
      return isThere
    },
    remove: (id: string) => save(without(id)),
  }
}

const leadForms = collection<DemoLeadForm>('demo_leadForms', sampleLeadForms)
const leads = collection<DemoLead>('demo_leads', sampleLeads, 'first')
const reminders = collection<DemoReminder>('demo_reminders', () => sampleReminders(leads.read()))
const products = collection<DemoProduct>('demo_products', sampleProducts)
const subscriptions = collection<DemoClientSubscription>('demo_subscriptions', () =>
  sampleSubscriptions(products.read()),
)
const transactions = collection<DemoTransaction>(
  'demo_transactions',
  () => sampleTransactions(subscriptions.read()),
  'first',
)
const expenses = collection<DemoExpense>('demo_expenses', sampleExpenses, 'first')
const isWeekList = (value: unknown) => Array.isArray(value) && value.every((week) => typeof week?.week === 'string')
const weeklyStats = storedValue<DemoWeeklyStats[]>('demo_weeklyStats', sampleWeeklyStats, isWeekList)
const customCategories = storedValue<string[]>(
  'demo_customExpenseCategories',
  () => [],
  (value) => Array.isArray(value) && value.every((name) => typeof name === 'string'),
)

const books = (): Books => ({
  transactions: transactions.read(),
  expenses: expenses.read(),
  subscriptions: subscriptions.read(),
  products: products.read(),
})

export const demoDataStore = {
  /** Stores the samples at first use. Whatever this browser already has stays. */
  initialize() {
    if (leads.exists()) return
    const all = [leadForms, leads, reminders, products, subscriptions, transactions, expenses, weeklyStats]
    try {
      save(...all.filter((stored) => !stored.exists()).map((stored) => stored.toShown()))
    } catch {
      // Without storage the pages show the samples all the same; the first change says that it can't be kept.
    }
  },

  getLeadForms: leadForms.read,
  addLeadForm: (fields: Added<DemoLeadForm, 'submissions'>) => leadForms.add({ ...fields, submissions: 0 }),
  updateLeadForm: leadForms.update,
  deleteLeadForm: leadForms.remove,
  /** Adds a lead as if somebody had filled in the public form. */
  simulateFormSubmission(formId: string): DemoLead {
    const form = leadForms.find(formId)
    const time = Date.now()
    const lead = leads.make({
      name: `New Lead ${time}`,
      email: `lead${time}@${SAMPLE_MAIL_DOMAIN}`,
      phone: '+1 555-0000',
      source: form?.name ?? 'Unknown',
      formId,
      status: 'New',
      notes: '',
      nextStep: '',
      updatedAt: new Date(time).toISOString(),
    })
    save(leads.withNew(lead), leadForms.withChanged(formId, { submissions: (form?.submissions ?? 0) + 1 }))
    return lead
  },

  getLeads: leads.read,
  hasLead: (id: string) => leads.find(id) !== undefined,
  getLeadsByFormId: (formId: string) => leads.read().filter((lead) => lead.formId === formId),
  addLead: (fields: Added<DemoLead, 'updatedAt'>) => leads.add({ ...fields, updatedAt: now() }),
  updateLead: (id: string, changes: Partial<DemoLead>) => leads.update(id, { ...changes, updatedAt: now() }),
  /** Its reminders go with it. */
  deleteLead: (id: string) =>
    save(leads.without(id), reminders.to(reminders.read().filter((reminder) => reminder.leadId !== id))),
  /**
   * Also gives the lead a payment plan, for the first subscription on sale. `changes` are what else was edited in the
   * lead: they are stored with it, or not at all.
   */
  markLeadAsWon(leadId: string, changes: Partial<DemoLead> = {}): DemoClientSubscription {
    const lead = leads.find(leadId)
    const product = products.read().find(({ type, active }) => type === 'subscription' && active)
    const subscription = subscriptions.make({
      clientName: lead?.name ?? 'Unknown',
      clientEmail: lead?.email ?? '',
      productId: product?.id ?? '',
      billingType: 'Manual',
      status: 'Active',
      nextBillingDate: new Date(Date.now() + 30 * DAY_MS).toISOString(),
      lastPaymentStatus: 'Pending',
      notes: `Converted from lead on ${new Date().toLocaleDateString()}`,
    })
    const won = { ...changes, status: 'Won', updatedAt: now() } as const
    save(leads.withChanged(leadId, won), subscriptions.withNew(subscription, 'first'))
    return subscription
  },

  getReminders: reminders.read,
  addReminder: (fields: Added<DemoReminder, 'completed'>) => reminders.add({ ...fields, completed: false }),
  updateReminder: reminders.update,
  markReminderDone: (id: string) => reminders.update(id, { completed: true, completedAt: now() }),
  /** Counted from now, whenever it was due. */
  snoozeReminder: (id: string, days: number) =>
    reminders.update(id, { dueDate: new Date(Date.now() + days * DAY_MS).toISOString() }),
  deleteReminder: reminders.remove,

  getProducts: products.read,
  addProduct: products.add,
  updateProduct: products.update,
  deleteProduct: products.remove,

  getSubscriptions: subscriptions.read,
  addSubscription: subscriptions.add,
  updateSubscription: subscriptions.update,
  deleteSubscription: subscriptions.remove,

  getTransactions: transactions.read,
  addTransaction: transactions.add,
  updateTransaction: transactions.update,
  deleteTransaction: transactions.remove,

  getExpenses: expenses.read,
  addExpense: expenses.add,
  updateExpense: expenses.update,
  deleteExpense: expenses.remove,
  getCustomExpenseCategories: customCategories.read,
  addCustomExpenseCategory(name: string) {
    if (!demoDataStore.getAllExpenseCategories().includes(name)) {
      save(customCategories.to([...customCategories.read(), name]))
    }
  },
  getAllExpenseCategories: (): string[] => [...new Set([...EXPENSE_CATEGORIES, ...customCategories.read()])],

  getWeeklyStats: weeklyStats.read,
  /** The figures of the calendar month that the date lies in. */
  getMonthlyStats: (date: Date) => monthlyStats(books(), { year: date.getFullYear(), month: date.getMonth() }),
  getAnnualStats: (year: number) => annualStats(books(), year),
}

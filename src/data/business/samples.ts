/*
 * Builds the example records of the business pages: lead forms, leads, reminders, products,
 * subscriptions, payments, expenses and weekly figures. Dates are counted from the moment of the
 * call, so the samples look recent whenever they are made. Ids tie the records together in two
 * chains: reminders need stored leads, and payments need stored subscriptions, which in turn need
 * stored products. Each earlier link must therefore have its ids before the next builder is
 * called. Short lists of values are repeated by position, which makes the output predictable apart
 * from the random weekly figures.
 */
import { toIsoDate } from '@/lib/base/dates'
import type {
  DemoClientSubscription,
  DemoExpense,
  DemoLead,
  DemoLeadForm,
  DemoProduct,
  DemoReminder,
  DemoTransaction,
  DemoWeeklyStats,
} from '@/lib/business/records'

/*
 * What the business pages show until the coach has records of their own. Each sample is added to by its store, which
 * gives the ids.
 */
type Sample<Record extends { id: string }> = Omit<Record, 'id' | 'createdAt'> & { createdAt?: string }

const DAY_MS = 86_400_000
/**
 * Counts in steps of 24 hours and returns a UTC timestamp. Negative days lie in the past, and
 * inDays(0) is the present moment, not the start of the day.
 */
const inDays = (days: number) => new Date(Date.now() + days * DAY_MS).toISOString()
const count = <Item>(length: number, make: (at: number) => Item) => Array.from({ length }, (_, at) => make(at))
/** The choice of a place in a list that starts anew when it is through. */
const inTurn = <Value>(values: readonly Value[], at: number) => values[at % values.length]!

/**
 * The order matters: leads take the whole list, subscriptions take the names at the positions of
 * SAMPLE_PLANS. The list must stay at least as long as SAMPLE_PLANS, because the lookup there
 * asserts that a name exists.
 */
const PEOPLE = [
  'Amelia Hart',
  'Bruno Vance',
  'Carla Nilsen',
  'Dario Conti',
  'Elena Markou',
  'Felix Brandt',
  'Grace Okafor',
  'Hugo Lindqvist',
  'Irene Papadaki',
  'Jonas Weidner',
  'Keira Doyle',
  'Luca Ferrante',
]
/** Somebody of an earlier version: whoever has used the pages by then still has them. */
export const SAMPLE_PEOPLE = [...PEOPLE, 'Jonas Weber']
export const SAMPLE_MAIL_DOMAIN = 'example.com'
/**
 * Expects a name of exactly two words: replace with a string swaps just the first space, so a
 * third word would leave a space in the address.
 */
export const mailOf = (name: string) => `${name.toLowerCase().replace(' ', '.')}@${SAMPLE_MAIL_DOMAIN}`

/**
 * One object shared by two of the sample forms, so changing it in place through one form would
 * change the other as well.
 */
const ALL_FIELDS = { phone: true, goal: true, experience: true, availability: true, source: true }

export const sampleLeadForms = (): Sample<DemoLeadForm>[] => [
  {
    name: 'Main Website Form',
    status: 'active',
    submissions: 24,
    createdAt: inDays(-30),
    fields: ALL_FIELDS,
    ctaLabel: 'Apply Now',
    successMessage: "Thanks! We'll be in touch within 24 hours.",
  },
  {
    name: 'Instagram Landing Page',
    status: 'active',
    submissions: 12,
    createdAt: inDays(-14),
    fields: { phone: true, goal: true, experience: false, availability: false, source: false },
    ctaLabel: 'Get Started',
    successMessage: 'Awesome! Check your email for next steps.',
  },
  {
    name: 'Summer Challenge',
    status: 'paused',
    submissions: 45,
    createdAt: inDays(-60),
    fields: ALL_FIELDS,
    ctaLabel: 'Join the Challenge',
    successMessage: "You're in! Check your inbox.",
  },
]

/**
 * The lists of different length run out of step, which mixes the values: the seventh lead (at = 6)
 * gets source 6 % 5 = 1, Instagram, and status 6 % 6 = 0, New. That lead is created 14 days back
 * and updated 6 days back, and the formulas keep the update later than the creation for every
 * lead.
 */
export const sampleLeads = (): Sample<DemoLead>[] =>
  PEOPLE.map((name, at) => ({
    name,
    email: mailOf(name),
    phone: `+1 555-${1000 + at}`,
    source: inTurn(['Website', 'Instagram', 'Referral', 'Facebook', 'Google Ads'], at),
    status: inTurn(['New', 'Contacted', 'Call booked', 'No show', 'Won', 'Lost'] as const, at),
    notes: at % 3 === 0 ? 'Interested in weight loss program' : '',
    nextStep: at % 4 === 0 ? 'Schedule follow-up call' : '',
    createdAt: inDays(-2 * (at + 1)),
    updatedAt: inDays(-at),
  }))

/**
 * Reminder and lead are paired by position, so the first eight leads get one each. With fewer
 * leads the rest get an empty leadId. A reminder counts as completed exactly when its literal has
 * a completedAt key.
 */
export const sampleReminders = (leads: readonly DemoLead[]): Sample<DemoReminder>[] =>
  (
    [
      { dueDate: inDays(-2), channel: 'Call', template: 'Quick follow-up' },
      { dueDate: inDays(-1), channel: 'Email', template: 'Rebook call' },
      { dueDate: inDays(0), channel: 'SMS', template: 'Checking in' },
      { dueDate: inDays(0), channel: 'Call', template: 'Quick follow-up' },
      { dueDate: inDays(2), channel: 'Email', template: 'Rebook call' },
      { dueDate: inDays(3), channel: 'In-app', template: 'Checking in' },
      { dueDate: inDays(-5), channel: 'Call', template: 'Quick follow-up', completedAt: inDays(-4) },
      { dueDate: inDays(-7), channel: 'Email', template: 'Rebook call', completedAt: inDays(-6) },
    ] as const
  ).map((reminder, at) => ({ ...reminder, leadId: leads[at]?.id ?? '', completed: 'completedAt' in reminder }))

export const sampleProducts = (): Sample<DemoProduct>[] => [
  {
    name: '1:1 Coaching - Monthly',
    type: 'subscription',
    price: 299,
    billingInterval: 'monthly',
    autoCharge: true,
    description: 'Full coaching package with weekly check-ins',
    active: true,
  },
  {
    name: 'Group Program - 8 Weeks',
    type: 'one-off',
    price: 197,
    description: '8-week transformation program',
    active: true,
  },
  {
    name: 'VIP Coaching - Monthly',
    type: 'subscription',
    price: 499,
    billingInterval: 'monthly',
    autoCharge: true,
    description: 'Premium coaching with daily support',
    active: true,
  },
  {
    name: 'Nutrition Consult',
    type: 'one-off',
    price: 75,
    description: 'One-time nutrition assessment',
    active: false,
  },
]

const SAMPLE_PLANS = [
  { status: 'Active', billingType: 'Auto', lastPaymentStatus: 'Success' },
  { status: 'Active', billingType: 'Auto', lastPaymentStatus: 'Success' },
  { status: 'Active', billingType: 'Manual', lastPaymentStatus: 'Pending' },
  { status: 'Paused', billingType: 'Auto', lastPaymentStatus: 'Success' },
  { status: 'Active', billingType: 'Manual', lastPaymentStatus: 'Pending' },
  { status: 'Past due', billingType: 'Auto', lastPaymentStatus: 'Failed' },
  { status: 'Active', billingType: 'Auto', lastPaymentStatus: 'Success' },
  { status: 'Cancelled', billingType: 'Manual', lastPaymentStatus: 'Success' },
] as const

/**
 * Billing dates lie a week apart and start two weeks back: at = 0 gives -14 days, at = 2 gives now
 * and at = 7 gives +35 days.
 */
export function sampleSubscriptions(products: readonly DemoProduct[]): Sample<DemoClientSubscription>[] {
  // One-off products cannot be subscribed to. If nothing is left, productId falls back to an empty
  // string below, since inTurn on an empty list would yield undefined.
  const plans = products.filter((product) => product.type === 'subscription')
  return SAMPLE_PLANS.map((plan, at) => ({
    ...plan,
    clientName: PEOPLE[at]!,
    clientEmail: mailOf(PEOPLE[at]!),
    productId: plans.length > 0 ? inTurn(plans, at).id : '',
    nextBillingDate: inDays(7 * (at - 2)),
    notes: '',
    createdAt: inDays(-30 * (at + 1)),
  }))
}

/**
 * Twenty payments three days apart, from now back to 57 days ago. Every third one is a one-off and
 * carries no subscriptionId, though its client name still comes from a subscription. Without
 * subscriptions the names become Client 1, Client 2 and so on.
 */
export const sampleTransactions = (subscriptions: readonly DemoClientSubscription[]): Sample<DemoTransaction>[] =>
  count(20, (at) => {
    const subscription = subscriptions.length > 0 ? inTurn(subscriptions, at) : undefined
    const isOneOff = at % 3 === 0
    return {
      date: inDays(-3 * at),
      clientName: subscription?.clientName || `Client ${at + 1}`,
      amount: inTurn([299, 197, 499, 75, 299], at),
      method: inTurn(['Card', 'Card', 'Bank transfer', 'Card', 'Cash'] as const, at),
      type: isOneOff ? 'One-off' : 'Subscription',
      status: inTurn(['Success', 'Success', 'Success', 'Failed', 'Pending'] as const, at),
      note: at % 4 === 0 ? 'Monthly payment' : '',
      subscriptionId: isOneOff ? undefined : subscription?.id,
    }
  })

const SAMPLE_EXPENSES = [
  { category: 'Ads', amount: 150, note: 'Social media ads' },
  { category: 'Software', amount: 49, note: 'Coaching software' },
  { category: 'Equipment', amount: 299, note: 'Resistance Bands' },
  { category: 'Accountant', amount: 200, note: 'Monthly fee' },
  { category: 'Other', amount: 75, note: 'Office supplies' },
]

/**
 * Fifteen entries over five templates use each template three times, two days apart and back to 28
 * days ago.
 */
export const sampleExpenses = (): Sample<DemoExpense>[] =>
  count(15, (at) => ({ ...inTurn(SAMPLE_EXPENSES, at), date: inDays(-2 * at) }))

/**
 * The lower bound can occur, the upper one cannot: randomBetween(300, 700) gives whole numbers
 * from 300 to 699.
 */
const randomBetween = (from: number, below: number) => from + Math.floor(Math.random() * (below - from))

/**
 * Oldest week first: at = 0 lies 49 days back and at = 7 is today. The amounts are drawn anew on
 * each call, so a caller that wants steady figures has to keep the result.
 */
export const sampleWeeklyStats = (): DemoWeeklyStats[] =>
  count(8, (at) => ({
    week: toIsoDate(new Date(inDays(-7 * (7 - at)))),
    revenue: randomBetween(2000, 3500),
    expenses: randomBetween(300, 700),
  }))

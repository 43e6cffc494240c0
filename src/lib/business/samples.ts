import {
  mailOf,
  SAMPLE_MAIL_DOMAIN,
  SAMPLE_PEOPLE,
  sampleExpenses,
  sampleLeadForms,
  sampleProducts,
  sampleTransactions,
} from '@/data/business/samples'
import type { Books } from './figures'
import type {
  DemoClientSubscription,
  DemoExpense,
  DemoLead,
  DemoLeadForm,
  DemoProduct,
  DemoTransaction,
} from './records'

/*
 * Samples are stored like the coach's own records, and are told by what they hold. Whatever may be the coach's own is:
 * also a sample that they have changed into something else.
 */

const DAY_MS = 86_400_000
const A_MOMENT_MS = 10_000

/** Samples lie whole days before the moment at which they were made; what a coach enters has the day that they chose. */
const isDatedBack = ({ date, createdAt }: { date: string; createdAt: string }, days: number) =>
  Math.abs(Date.parse(createdAt) - Date.parse(date) - days * DAY_MS) < A_MOMENT_MS

const agree = <Item>(one: Item, other: Partial<Item>, fields: (keyof Item)[]) =>
  fields.every((field) => one[field] === other[field])

const EXPENSES = sampleExpenses()
export const isSampleExpense = (expense: DemoExpense) =>
  EXPENSES.some((sample, at) => agree(expense, sample, ['category', 'amount', 'note']) && isDatedBack(expense, 2 * at))

const PAYMENTS = sampleTransactions([])
export const isSamplePayment = (payment: DemoTransaction) =>
  PAYMENTS.some(
    (sample, at) =>
      [...SAMPLE_PEOPLE, sample.clientName].includes(payment.clientName) &&
      agree(payment, sample, ['amount', 'method', 'type', 'status', 'note']) &&
      isDatedBack(payment, 3 * at),
  )

/** One of the invented people, or somebody from "Simulate submission". */
const isInvented = (name: string, email: string) =>
  (SAMPLE_PEOPLE.includes(name) && email === mailOf(name)) ||
  (/^New Lead \d+$/.test(name) && email === `lead${name.slice('New Lead '.length)}@${SAMPLE_MAIL_DOMAIN}`)

export const isSampleLead = ({ name, email }: DemoLead) => isInvented(name, email)
/** Also one that a sample lead was won for. */
export const isSamplePlan = ({ clientName, clientEmail }: DemoClientSubscription) => isInvented(clientName, clientEmail)

const PRODUCTS = sampleProducts()
export const isSampleProduct = (product: DemoProduct) =>
  PRODUCTS.some((sample) => agree(product, sample, ['name', 'type', 'price', 'description']))

const FORMS = sampleLeadForms()
export const isSampleForm = (form: DemoLeadForm) =>
  FORMS.some((sample) => agree(form, sample, ['name', 'ctaLabel', 'successMessage']))

interface Lists extends Books {
  leads: readonly DemoLead[]
  leadForms: readonly DemoLeadForm[]
}

export const hasSamples = ({ transactions, expenses, subscriptions, products, leads, leadForms }: Lists) =>
  transactions.some(isSamplePayment) ||
  expenses.some(isSampleExpense) ||
  subscriptions.some(isSamplePlan) ||
  products.some(isSampleProduct) ||
  leads.some(isSampleLead) ||
  leadForms.some(isSampleForm)

/** What figures and files are about: the coach's own money as soon as there is any, and until then the samples. */
export function booksToCount({
  transactions,
  expenses,
  subscriptions,
  products,
}: Books): Books & { areSamples: boolean } {
  const own = {
    transactions: transactions.filter((payment) => !isSamplePayment(payment)),
    expenses: expenses.filter((expense) => !isSampleExpense(expense)),
    subscriptions: subscriptions.filter((plan) => !isSamplePlan(plan)),
  }
  const hasOwn = Object.values(own).some((records) => records.length > 0)
  const areSamples = !hasOwn && transactions.length + expenses.length + subscriptions.length > 0
  return areSamples ? { transactions, expenses, subscriptions, products, areSamples } : { ...own, products, areSamples }
}

/** The product that a won lead's plan is for, in place of a sample; nothing before the coach sells a subscription. */
export const ownPlanProduct = (products: readonly DemoProduct[]) =>
  products.find((product) => product.type === 'subscription' && product.active && !isSampleProduct(product))

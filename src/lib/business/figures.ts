import { addWeeks, isSameWeek, startOfWeek } from 'date-fns'
import { toIsoDate } from '@/lib/base/dates'
import { roundTo } from '@/lib/base/numbers'
import { momentOf } from './dates'
import type { DemoClientSubscription, DemoExpense, DemoProduct, DemoTransaction, DemoWeeklyStats } from './records'

/** A calendar month here, or with no month the whole year. January is 0. */
export interface Period {
  year: number
  month?: number
}

/** What the figures are worked out from. */
export interface Books {
  transactions: readonly DemoTransaction[]
  expenses: readonly DemoExpense[]
  subscriptions: readonly DemoClientSubscription[]
  products: readonly DemoProduct[]
}

export interface DemoMonthlyStats {
  revenue: number
  expenses: number
  net: number
  /** Active, cancelled and past due are what subscriptions are now, whatever the period. */
  activeClients: number
  newClients: number
  churnedClients: number
  /** Average revenue per active client. */
  arpu: number
  pastDueAmount: number
}

export interface DemoMonthSummary {
  /** "Jan" */
  month: string
  revenue: number
  expenses: number
  net: number
}

export interface DemoAnnualStats extends DemoMonthlyStats {
  /** From January to December. */
  monthlyData: DemoMonthSummary[]
}

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec']

function isInPeriod(date: string, { year, month }: Period): boolean {
  const moment = momentOf(date)
  return moment.getFullYear() === year && (month === undefined || moment.getMonth() === month)
}

export const inPeriod = <Dated extends { date: string }>(records: readonly Dated[], period: Period) =>
  records.filter(({ date }) => isInPeriod(date, period))

/** Only payments that went through count as revenue. */
export const paid = (transactions: readonly DemoTransaction[]) =>
  transactions.filter(({ status }) => status === 'Success')

/** Binary numbers make 0.30000000000000004 of 0.1 and 0.2, which a chart would show and no comparison would find equal. */
const withoutTraces = (sum: number) => roundTo(sum, 6)

export const sumOf = (records: readonly { amount: number }[]) =>
  withoutTraces(records.reduce((sum, { amount }) => sum + amount, 0))

export function monthlyStats(books: Books, period: Period): DemoMonthlyStats {
  const { subscriptions, products } = books
  const revenue = sumOf(inPeriod(paid(books.transactions), period))
  const expenses = sumOf(inPeriod(books.expenses, period))
  const withStatus = (status: string) => subscriptions.filter((subscription) => subscription.status === status)
  const activeClients = withStatus('Active').length
  return {
    revenue,
    expenses,
    net: withoutTraces(revenue - expenses),
    activeClients,
    newClients: subscriptions.filter(({ createdAt }) => isInPeriod(createdAt, period)).length,
    churnedClients: withStatus('Cancelled').length,
    arpu: activeClients > 0 ? Math.round(revenue / activeClients) : 0,
    pastDueAmount: withStatus('Past due').reduce(
      (sum, { productId }) => sum + (products.find(({ id }) => id === productId)?.price ?? 0),
      0,
    ),
  }
}

export function annualStats(books: Books, year: number): DemoAnnualStats {
  const monthlyData = MONTHS.map((month) => ({ month, revenue: 0, expenses: 0, net: 0 }))
  for (const { date, amount } of inPeriod(paid(books.transactions), { year })) {
    monthlyData[momentOf(date).getMonth()]!.revenue += amount
  }
  for (const { date, amount } of inPeriod(books.expenses, { year })) {
    monthlyData[momentOf(date).getMonth()]!.expenses += amount
  }
  for (const month of monthlyData) month.net = month.revenue - month.expenses
  return { ...monthlyStats(books, { year }), monthlyData }
}

const WEEKS_SHOWN = 8

/** The weeks up to the present one, each with its Monday. */
export function weeklyStats({ transactions, expenses }: Books, today: Date): DemoWeeklyStats[] {
  const thisMonday = startOfWeek(today, { weekStartsOn: 1 })
  return Array.from({ length: WEEKS_SHOWN }, (_, at) => {
    const monday = addWeeks(thisMonday, at + 1 - WEEKS_SHOWN)
    const inWeek = <Dated extends { date: string }>(records: readonly Dated[]) =>
      records.filter(({ date }) => isSameWeek(momentOf(date), monday, { weekStartsOn: 1 }))
    return { week: toIsoDate(monday), revenue: sumOf(inWeek(paid(transactions))), expenses: sumOf(inWeek(expenses)) }
  })
}

/** Sums by client, category or type, each in the place of its first record. */
export function sumsBy<Item extends { amount: number }>(
  records: readonly Item[],
  nameOf: (record: Item) => string,
): { name: string; sum: number }[] {
  const sums = new Map<string, number>()
  for (const record of records) sums.set(nameOf(record), (sums.get(nameOf(record)) ?? 0) + record.amount)
  return [...sums].map(([name, sum]) => ({ name, sum: withoutTraces(sum) }))
}

/** The largest sums; equal ones stay in their order. */
export const largest = (sums: { name: string; sum: number }[], count: number) =>
  sums.toSorted((a, b) => b.sum - a.sum).slice(0, count)

export const newestFirst = <Dated extends { date: string }>(records: readonly Dated[]) =>
  records
    .map((record) => ({ record, time: momentOf(record.date).getTime() }))
    .sort((a, b) => b.time - a.time)
    .map(({ record }) => record)

const FIRST_YEAR = 2024

/** Every year up to the current one, any other with a payment or an expense, and the chosen one. */
export function yearsToChoose(records: readonly { date: string }[], currentYear: number, chosen: number): number[] {
  const years = new Set(records.map(({ date }) => momentOf(date).getFullYear()).filter(Number.isInteger)).add(chosen)
  for (let year = FIRST_YEAR; year <= currentYear; year++) years.add(year)
  return [...years].sort((a, b) => a - b)
}

const dollars = (amount: number, digits: string) => `${amount < 0 ? '-' : ''}$${digits}`

/** "$1234.5" or "-$30": a single amount, as it was typed. */
export const formatAmount = (amount: number) => dollars(amount, String(Math.abs(amount)))

/** "$1,234.5" or "-$254" */
export const formatTotal = (amount: number) => dollars(amount, Math.abs(amount).toLocaleString())

/*
 * Offers the choices for how often an expense recurs, and turns expenses into CSV text with a file
 * name for their period. The fields of a line stand in the order of the header, so the two have to
 * change together.
 */
import { csvField } from '@/lib/base/csv'
import { dayOf } from './dates'
import type { Period } from './figures'
import type { DemoExpense, RecurringFrequency } from './records'

export const RECURRING_FREQUENCIES: readonly { value: RecurringFrequency; label: string }[] = [
  { value: 'weekly', label: 'Weekly' },
  { value: 'monthly', label: 'Monthly' },
  { value: 'quarterly', label: 'Quarterly' },
  { value: 'yearly', label: 'Yearly' },
]

/** Spreadsheets that people built on this file expect its notes in quotes, whatever they hold. */
function quoted(text: string) {
  const field = csvField(text)
  // A field that already came back quoted stays as it is: a second pair would spoil it.
  return field.startsWith('"') ? field : `"${field}"`
}

export function expensesCsv(expenses: readonly DemoExpense[]): string {
  // A frequency left on an expense that isn't marked as recurring is ignored, and "No" is written.
  const lines = expenses.map(({ date, category, amount, note, isRecurring, recurringFrequency, invoiceFileName }) =>
    [
      dayOf(date),
      csvField(category),
      csvField(amount),
      quoted(note),
      (isRecurring && recurringFrequency) || 'No',
      csvField(invoiceFileName),
    ].join(','),
  )
  // Without expenses the header still stands alone.
  return ['Date,Category,Amount,Note,Recurring,Invoice', ...lines].join('\n')
}

/** "expenses-2026-03.csv", or "expenses-2026.csv" for a year. */
export const expensesFileName = ({ year, month }: Period) =>
  `expenses-${month === undefined ? year : `${year}-${String(month + 1).padStart(2, '0')}`}.csv`

import { format, formatDistanceStrict, parseISO } from 'date-fns'
import { formatMoney } from '@/lib/base/formats'

/* How the console writes dates and changes; its numbers are in `lib/base/formats.ts`. */

export type AdminDate = Date | string | null | undefined

/** A moment, or a calendar day, which begins at midnight here. Nothing when it is neither. */
export function parseAdminDate(value: AdminDate): Date | null {
  if (!value) return null
  const date = value instanceof Date ? value : value.length <= 10 ? parseISO(value) : new Date(value)
  return Number.isNaN(date.getTime()) ? null : date
}

export function formatDate(value: AdminDate, pattern = 'd MMM yyyy'): string {
  const date = parseAdminDate(value)
  return date ? format(date, pattern) : '-'
}

export const formatDateTime = (value: AdminDate) => formatDate(value, 'd MMM yyyy HH:mm')

/** "3 days ago" */
export function formatAgo(value: AdminDate, now = new Date()): string {
  const date = parseAdminDate(value)
  return date ? `${formatDistanceStrict(date, now)} ago` : 'never'
}

/** Nothing without an amount to compare with. */
export function percentChange(current: number, previous: number | null | undefined): number | null {
  return previous ? ((current - previous) / previous) * 100 : null
}

export const formatEuros = (value: number) => formatMoney(value, 'EUR', 0)

const accountStatusLabels: Record<string, string> = { active: 'Active', suspended: 'Suspended' }
export const accountStatusLabel = (status: string) => accountStatusLabels[status] ?? status

/** "credit_note" as "Credit Note" */
export const titleCase = (key: string) =>
  key.replaceAll('_', ' ').replace(/(^|\s)\S/g, (letter) => letter.toUpperCase())

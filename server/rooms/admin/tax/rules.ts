/*
 * Holds the tax rules that need no store: thresholds and deadlines by year, the life of a W-8, the
 * shape of taxpayer numbers and the channels for filing. The functions work on plain values, and
 * the current day is passed in. `isExpired` builds on `expiryOf`, which in turn asks `isW8`, so a
 * change to what counts as a W-8 reaches all three.
 */
import type { TaxDeadline, TaxFilingProvider, TaxProfile } from '@/lib/admin/tax/records'

/** In US dollars. A year that isn't listed follows the latest one before it. */
const THRESHOLDS = [
  { from: 2026, '1099-K': { gross: 20_000, transactions: 200 }, '1099-NEC': 2000 },
  { from: 0, '1099-K': { gross: 20_000, transactions: 200 }, '1099-NEC': 600 },
]

/**
 * Takes the first entry whose `from` isn't after the year, so the list must stay sorted from
 * newest to oldest. 2025 skips the entry of 2026 and gets 600 for the 1099-NEC; 2030 gets 2000.
 * The entry from 0 is what makes the `!` hold.
 */
export function thresholdsOf(year: number) {
  const { from: _, ...thresholds } = THRESHOLDS.find(({ from }) => year >= from)!
  return thresholds
}

/** Days of the year after the tax year. */
const DUE_DATES = [
  { form: '1099-NEC', what: 'Copies to payees, and returns to the IRS', month: 1, day: 31 },
  { form: '1099-K', what: 'Copies to payees', month: 1, day: 31 },
  { form: '945', what: 'Return of backup withholding', month: 1, day: 31 },
  { form: '1042-S', what: 'Copies to foreign payees, and returns to the IRS', month: 3, day: 15 },
  { form: '1099-K', what: 'Electronic returns to the IRS', month: 3, day: 31 },
]

const DAY_MS = 86_400_000

/** A date on a weekend moves to the Monday after it. */
export function deadlinesOf(year: number, now: Date): TaxDeadline[] {
  // The local calendar day is placed at midnight UTC, like the due dates, so the difference is in
  // whole days and no clock change can shift it.
  const today = Date.UTC(now.getFullYear(), now.getMonth(), now.getDate())
  return DUE_DATES.map(({ form, what, month, day }) => {
    // `Date.UTC` counts months from 0, the list from 1.
    const date = new Date(Date.UTC(year + 1, month - 1, day))
    // Saturday (6) adds two days and Sunday (0) one: Saturday, 31 January 2026 becomes 2 February.
    // Other days have no entry and add none.
    const weekend = { 6: 2, 0: 1 }[date.getUTCDay()] ?? 0
    const due = date.getTime() + weekend * DAY_MS
    return { form, what, due: new Date(due).toISOString().slice(0, 10), days_left: Math.round((due - today) / DAY_MS) }
  })
}

export const isW8 = (form: string | null | undefined) => Boolean(form?.startsWith('w8'))

/** A W-8 lapses at the end of the third year after it was signed; a W-9 doesn't. */
export function expiryOf({ form_type, form_received_at }: Pick<TaxProfile, 'form_type' | 'form_received_at'>) {
  // Null means that no end is known, which also covers a W-8 without a date. `isExpired` treats it
  // as not expired.
  if (!isW8(form_type) || !form_received_at) return null
  return `${Number(form_received_at.slice(0, 4)) + 3}-12-31`
}

export function isExpired(profile: Pick<TaxProfile, 'form_type' | 'form_received_at'>, today: string) {
  const expires = expiryOf(profile)
  // ISO dates sort correctly as text. The last day still counts as valid: `2026-12-31` is expired
  // only from `2027-01-01`.
  return expires !== null && expires < today
}

/** Why a number cannot be right, judged by its form alone; null when it can be. */
export function faultOfTin(type: string | null, tin: string): string | null {
  const digits = tin.replace(/[\s-]/g, '')
  // This comes before the check for nine digits because a foreign number is refused whatever its
  // length.
  if (type === 'foreign_tin') return 'A foreign number cannot be matched with the IRS.'
  if (type !== 'ein' && type !== 'ssn' && type !== 'itin') return 'Choose the type of the number first.'
  if (!/^\d{9}$/.test(digits)) return 'The number must have nine digits.'
  if (type === 'ein') return digits.startsWith('00') ? 'No EIN begins with 00.' : null
  if (type === 'itin') return digits.startsWith('9') ? null : 'An ITIN begins with 9.'
  // Only an SSN gets this far. It fails on the first three digits, on `00` in the fourth and
  // fifth, or on `0000` at the end, so `000-12-3456` is refused and `123-45-6789` passes.
  const isImpossible = /^(000|666|9)/.test(digits) || digits.slice(3, 5) === '00' || digits.endsWith('0000')
  return isImpossible ? 'No SSN looks like this.' : null
}

/** Where returns can be filed. None of them is connected to this server. */
export const CHANNELS: Omit<TaxFilingProvider, 'selected' | 'adapter'>[] = [
  {
    key: 'iris_portal',
    label: 'IRIS Taxpayer Portal',
    api: false,
    cost: 'Free',
    requires: ['an EIN', 'a transmitter control code for the portal'],
    does: ['takes returns typed in or as a CSV file', 'makes the copies for payees'],
    notes: 'Enough for a few dozen returns a year.',
  },
  {
    key: 'iris_a2a',
    label: 'IRIS application to application',
    api: true,
    cost: 'Free, but needs development and a test with the IRS',
    requires: ['an EIN', 'a transmitter control code for A2A', 'a certified client program'],
    does: ['takes thousands of returns at once'],
    notes: 'Worth the effort only for many accounts.',
  },
  {
    key: 'provider',
    label: 'A filing service',
    api: true,
    cost: 'A few dollars for each form',
    requires: ['a contract with the service', 'an EIN'],
    does: ['files with the IRS and the states', 'sends the copies', 'matches TINs'],
    notes: 'The quickest way for a foreign company.',
  },
  {
    key: 'stripe',
    label: 'Stripe',
    api: true,
    cost: 'A few dollars for each form',
    requires: ['connected accounts of type Express or Custom'],
    does: ['files the 1099-K of the payments it processed', 'sends the copies'],
    notes: 'For Standard accounts it files by itself.',
  },
  {
    key: 'paper',
    label: 'Paper',
    api: false,
    cost: 'Postage',
    requires: ['official scannable forms', 'fewer than ten returns in the year'],
    does: ['works without a control code'],
    notes: 'Due a month earlier than electronic returns.',
  },
]

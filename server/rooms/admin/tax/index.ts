/*
 * Answers the tax overview of a year and exports the accounts concerned as a CSV file. Both start
 * from the same yearly report and add profiles, filings and settings to it. Importing the filings
 * and profiles modules for their effect alone registers their routes, so those two lines must stay
 * although no name is taken from them.
 */
import { z } from 'zod'
import type { TaxOverview } from '@/lib/admin/tax/records'
import { toIsoDate } from '@/lib/base/dates'
import { type Call, route } from '../../../app'
import { csvFile } from '../lists'
import './filings'
import './profiles'
import { taxFilings, taxProfiles } from './records'
import { paidInYear, taxReport } from './report'
import { deadlinesOf, isExpired, isW8 } from './rules'
import { channelsFor, checklistFor, payerSettingsOf } from './settings'

/**
 * A year that is missing, not a whole number or out of range, such as "1999" or "abc", gives the
 * current year and no error.
 */
const yearAsked = ({ query, now }: Call) =>
  z.coerce.number().int().min(2000).max(2199).catch(now.getFullYear()).parse(query.year)

route('GET', '/admin/tax/overview', 'operator', (call): TaxOverview => {
  const { store, now } = call
  const year = yearAsked(call)
  const report = taxReport(store, year, now)
  // These are the profiles of all years, so the counts by form and match status do not depend on
  // the year asked for, unlike the report and the filings.
  const profiles = store.list(taxProfiles)
  const withStatus = (status: string) => profiles.filter((one) => one.tin_match_status === status).length
  // Only accounts that took at least one payment matter for the checklist. Among them an expired
  // form counts like none.
  const paid = report.rows.filter(({ transactions }) => transactions > 0)
  const withoutForm = paid.filter(({ profile }) => !profile.form_type || profile.form_expired).length
  const settings = payerSettingsOf(store)
  // Holds only the statuses that occur: two drafts and one ready filing give { draft: 2, ready: 1
  // }.
  const filings_summary: Record<string, number> = {}
  for (const { status } of store.list(taxFilings, { tax_year: year }))
    filings_summary[status] = (filings_summary[status] ?? 0) + 1
  return {
    year,
    accounts_total: report.rows.length,
    checklist: checklistFor(settings, { withPayments: paid.length, withoutForm }),
    profiles: {
      w9: profiles.filter(({ form_type }) => form_type === 'w9').length,
      w8: profiles.filter(({ form_type }) => isW8(form_type)).length,
      matched: withStatus('matched'),
      pending: withStatus('pending'),
      mismatch: withStatus('mismatch'),
      expired: profiles.filter((one) => isExpired(one, toIsoDate(now))).length,
    },
    report,
    filings_summary,
    settings,
    providers: channelsFor(settings),
    deadlines: deadlinesOf(year, now),
  }
})

/** The accounts that need the form, and those that have one already. */
route('GET', '/admin/tax/export', 'operator', (call) => {
  const { store, query, now } = call
  const year = yearAsked(call)
  // An empty parameter means the 1099-K as well, which `??` would not cover.
  const form = query.form_type || '1099-K'
  const profiles = new Map(store.list(taxProfiles).map((profile) => [profile.id, profile]))
  const paid = paidInYear(store, year)
  const rows = taxReport(store, year, now).rows.flatMap((row) => {
    const filing = row.filings.find(({ form_type }) => form_type === form)
    // An account with a filing stays in the export even if the report no longer requires the form.
    if (!filing && !row.required_forms.includes(form)) return []
    const payee = profiles.get(row.org_id)
    // Used where no filing is open yet. Once there is one, its own amounts count, since an
    // operator may have corrected them by hand.
    const dollars = paid.get(row.org_id)?.dollars
    return [
      [
        year,
        form,
        row.name,
        payee?.legal_name,
        payee?.tin_type?.toUpperCase(),
        payee?.tin_last4 && `···${payee.tin_last4}`,
        payee?.address_line1,
        payee?.address_line2,
        payee?.city,
        payee?.state,
        payee?.postal_code,
        row.country,
        filing?.gross_amount ?? dollars?.gross,
        filing?.transactions_count ?? dollars?.transactions,
        filing?.withheld_amount ?? 0,
        filing?.status ?? 'not opened',
        filing?.provider_ref,
        row.issues.join('; '),
      ],
    ]
  })
  call.event = { action: 'admin.tax.export', entity_type: 'tax report', meta: { year, form } }
  return csvFile([TITLES, ...rows])
})

/**
 * The order must match the values of a row above, column by column. Standing below the route is
 * fine, because the titles are read when a request comes in.
 */
const TITLES = [
  'Tax year',
  'Form',
  'Account',
  'Legal name',
  'TIN type',
  'TIN',
  'Address line 1',
  'Address line 2',
  'City',
  'State',
  'Postal code',
  'Country',
  'Gross amount',
  'Transactions',
  'Withheld',
  'Status',
  'Receipt id',
  'Issues',
]

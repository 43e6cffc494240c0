/*
 * Works out, for one tax year, what each account was paid and whether a 1099-K is required for it.
 * `paidInYear` groups the succeeded payments by account and then by currency. `taxReport` joins
 * these sums by organisation id with the profile, connected account and filings, and applies the
 * thresholds and expiry rules to make the rows. The totals are counted from the finished rows.
 * Nothing is written to the store, and the caller passes in the clock.
 */
import type { TaxReportRow } from '@/lib/admin/tax/records'
import { toIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { organizations, PLATFORM_ORG_ID, users } from '../../../accounts'
import type { Store } from '../../../store'
import { accountFiles } from '../../../workspaces'
import { clientPayments, connectedAccounts } from '../money/records'
import { publicFiling, taxFilings, taxProfiles } from './records'
import { isExpired, isW8, thresholdsOf } from './rules'

const DOLLARS = 'USD'

interface Paid {
  by_currency: { currency: string; gross: number }[]
  transactions: number
  /** Only these count for the IRS. */
  dollars: { gross: number; transactions: number }
}

/** What clients paid each account in a year, dollars first. */
export function paidInYear(store: Store, year: number): Map<string, Paid> {
  // The range is compared as text. `~` sorts after `-`, so for 2025 the bounds `2025` and `2025~`
  // enclose `2025-12-31T…` but not `2026-01-01T…`.
  const where = { paid_at: { from: `${year}`, to: `${year}~` }, status: 'succeeded' as const }
  const payments = store.pick(clientPayments, where, ['org_id', 'amount_minor', 'currency'])
  const byAccount = groupBy(payments, ({ org_id }) => org_id)
  return new Map(
    [...byAccount].map(([org_id, own]) => {
      // Upper case puts `usd` and `USD` in one group, which the comparisons with `DOLLARS` below
      // rely on.
      const currencies = groupBy(own, ({ currency }) => currency.toUpperCase())
      const by_currency = [...currencies].map(([currency, paid]) => ({
        currency,
        gross: paid.reduce((sum, { amount_minor }) => sum + amount_minor, 0) / 100,
      }))
      // The order matters to `taxReport`, which shows the first entry as the account's gross:
      // 20,301 in USD comes before 27,000 in EUR. Without dollars, the largest sum leads.
      by_currency.sort((a, b) => Number(b.currency === DOLLARS) - Number(a.currency === DOLLARS) || b.gross - a.gross)
      // An account paid only in other currencies gets zero here and so stays below the thresholds.
      const gross = by_currency.find(({ currency }) => currency === DOLLARS)?.gross ?? 0
      const dollars = { gross, transactions: currencies.get(DOLLARS)?.length ?? 0 }
      return [org_id, { by_currency, transactions: own.length, dollars }]
    }),
  )
}

export function taxReport(store: Store, year: number, now: Date) {
  const thresholds = thresholdsOf(year)
  const paid = paidInYear(store, year)
  const files = new Map(store.list(accountFiles).map((file) => [file.id, file]))
  const profiles = new Map(store.list(taxProfiles).map((profile) => [profile.id, profile]))
  const connected = new Map(store.list(connectedAccounts).map((account) => [account.id, account]))
  const owners = store.fieldOf(
    users,
    store.list(organizations).map((one) => one.owner_user_id),
    'email',
  )
  const filings = groupBy(store.list(taxFilings, { tax_year: year }), ({ org_id }) => org_id)
  const today = toIsoDate(now)

  const rows = store
    .list(organizations, {}, { order: 'name' })
    .flatMap(({ id, name, owner_user_id }): TaxReportRow[] => {
      const file = files.get(id)
      // The platform's own organisation and those without an account file get no row, so they are
      // missing from the totals too.
      if (id === PLATFORM_ORG_ID || !file) return []
      const [own, profile, connect] = [paid.get(id), profiles.get(id), connected.get(id)]
      const expired = profile ? isExpired(profile, today) : false
      const limit = thresholds['1099-K']
      // Both limits must be exceeded, not just reached: 200 payments are not enough, whatever they
      // add up to.
      const isAbove = own && own.dollars.gross > limit.gross && own.dollars.transactions > limit.transactions
      // An expired W-8 no longer exempts the account, so a 1099-K can become required again.
      const isForeign = isW8(profile?.form_type) && !expired
      // The payment service files for accounts of type "standard" itself.
      const isRequired = Boolean(isAbove) && !isForeign && connect?.stripe_account_type !== 'standard'
      const others =
        own?.by_currency.filter(({ currency }) => currency !== DOLLARS).map(({ currency }) => currency) ?? []
      // Accounts without payments in the year have no issues, even when their form is missing.
      // Checks that don't apply leave `false` or `undefined`, which the filter below drops.
      const issues = own
        ? [
            !profile?.form_type && 'no W-9 or W-8 on file',
            expired && 'W-8 expired',
            profile?.form_type === 'w9' && profile.tin_match_status !== 'matched' && 'TIN not matched',
            others.length > 0 && `paid in ${others.join(', ')}: only US dollars count`,
          ]
        : []
      return [
        {
          org_id: id,
          name,
          is_internal: file.is_internal,
          owner_email: owners.get(owner_user_id) ?? null,
          country: profile?.country ?? file.country ?? null,
          stripe_account_id: connect?.stripe_account_id ?? null,
          stripe_account_type: connect?.stripe_account_type ?? null,
          charges_enabled: connect?.charges_enabled ?? false,
          gross: own?.by_currency[0]?.gross ?? 0,
          by_currency: own?.by_currency ?? [],
          transactions: own?.transactions ?? 0,
          profile: {
            form_type: profile?.form_type ?? null,
            form_expired: expired,
            tin_match_status: profile?.tin_match_status ?? null,
          },
          required_forms: isRequired ? ['1099-K'] : [],
          issues: issues.filter((issue) => typeof issue === 'string'),
          filings: (filings.get(id) ?? []).map(publicFiling),
        },
      ]
    })
  const totals = {
    forms_required: rows.reduce((sum, { required_forms }) => sum + required_forms.length, 0),
    accounts_with_payments: rows.filter(({ transactions }) => transactions > 0).length,
  }
  return { year, thresholds, totals, rows }
}

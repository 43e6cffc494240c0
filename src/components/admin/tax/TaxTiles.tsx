/*
 * Sums up the tax overview in a row of tiles, from setup progress to filings. Nothing is loaded
 * here: the figures come from the `overview` passed in, and `year` only labels the 1099-K tile. A
 * tile turns to the warning tone when setup steps are open, a TIN mismatches or a form has
 * expired.
 */
import type { TaxOverview } from '@/lib/admin/tax/records'
import { formatNumber } from '@/lib/base/formats'
import { StatTile, StatTiles } from '../kit/StatTile'

export function TaxTiles({ overview, year }: { overview: TaxOverview; year: number }) {
  const { checklist, profiles, accounts_total, report, filings_summary } = overview
  const done = checklist.filter((item) => item.done).length
  // Pairs of status and count. Two "draft" and three "filed" give the value 5 and the hint "2
  // draft, 3 filed"; without any pairs the sum is 0 and the empty hint becomes "none yet".
  const filings = Object.entries(filings_summary)
  return (
    <StatTiles>
      <StatTile
        label="Readiness"
        value={`${done} / ${checklist.length}`}
        hint="setup steps done"
        tone={done === checklist.length ? 'default' : 'warning'}
      />
      <StatTile
        label="Accounts with a form"
        value={formatNumber(profiles.w9 + profiles.w8)}
        hint={`${formatNumber(profiles.w9)} W-9, ${formatNumber(profiles.w8)} W-8 of ${formatNumber(accounts_total)} accounts`}
      />
      <StatTile
        label="TIN matched"
        value={formatNumber(profiles.matched)}
        hint={`${profiles.pending} pending, ${profiles.mismatch} mismatch`}
        tone={profiles.mismatch > 0 ? 'warning' : 'default'}
      />
      <StatTile
        label="Forms expired"
        value={formatNumber(profiles.expired)}
        hint="W-8 lapses after 3 years"
        tone={profiles.expired > 0 ? 'warning' : 'default'}
      />
      <StatTile
        label={`1099-K required, ${year}`}
        value={formatNumber(report.totals.forms_required)}
        hint={`${report.totals.accounts_with_payments} accounts took payments`}
      />
      <StatTile
        label="Filings"
        value={filings.reduce((sum, [, count]) => sum + count, 0)}
        hint={filings.map(([status, count]) => `${count} ${status}`).join(', ') || 'none yet'}
      />
    </StatTiles>
  )
}

/*
 * Turns the overview into two grids of tiles: business figures first, then AI use, people and
 * clients. It holds no state and fetches nothing; values are formatted on the way into StatTile,
 * and percentChange supplies the change where a tile compares two periods.
 */
import { percentChange } from '@/lib/admin/format'
import type { AdminOverview } from '@/lib/admin/records'
import { formatCompact, formatMoney, formatNumber, formatPercent, formatUsd } from '@/lib/base/formats'
import { StatTile, StatTiles } from '../kit/StatTile'

/**
 * Compared with churn.rate as it comes, so the rate has to be in percent: 6 is marked, while 0.06
 * as a fraction would not be. The limit itself doesn't count, so exactly 5 keeps the default tone.
 */
const HIGH_CHURN_PERCENT = 5
/**
 * A plain count, not a share of the calls, so more traffic at the same failure rate can pass it.
 * 20 failures stay unmarked, 21 give the warning.
 */
const MANY_FAILURES = 20

/**
 * In each percentChange call the current period comes first and the earlier one second; swapped,
 * the arrows would point the wrong way. Only the AI cost sets invert, because there a fall is the
 * good news. The first grid has six tiles to match the six columns of the widest layout.
 */
export function OverviewFigures({ overview }: { overview: AdminOverview }) {
  const { mrr, accounts, churn, revenue, ai, users, clients } = overview
  return (
    <>
      <StatTiles>
        <StatTile label="MRR" value={formatMoney(mrr.mrr)} hint={`ARR ${formatMoney(mrr.arr)}`} />
        <StatTile
          label="Paying accounts"
          value={formatNumber(mrr.paying_accounts)}
          hint={`ARPA ${formatMoney(mrr.arpa)}`}
        />
        <StatTile
          label="Active accounts"
          value={formatNumber(accounts.active)}
          hint={`${accounts.suspended} suspended`}
        />
        <StatTile
          label="New accounts, 30 days"
          value={formatNumber(accounts.new_30d)}
          delta={percentChange(accounts.new_30d, accounts.new_prev_30d)}
          hint="vs previous 30 days"
        />
        <StatTile
          label="Churn, 30 days"
          value={formatPercent(churn.rate)}
          hint={`${churn.cancelled} cancelled, ${formatMoney(churn.churned_mrr)} MRR`}
          tone={churn.rate > HIGH_CHURN_PERCENT ? 'warning' : 'default'}
        />
        <StatTile
          label="Collected this month"
          value={formatMoney(revenue.collected_mtd)}
          delta={percentChange(revenue.collected_mtd, revenue.collected_prev_month)}
          hint={`YTD ${formatMoney(revenue.collected_ytd)}`}
        />
      </StatTiles>
      <StatTiles>
        <StatTile
          label="AI cost this month"
          value={formatUsd(ai.mtd.cost_usd)}
          delta={percentChange(ai.mtd.cost_usd, ai.prev_month.cost_usd)}
          invert
          hint="provider spend, USD"
        />
        <StatTile
          label="AI calls this month"
          value={formatCompact(ai.mtd.calls)}
          hint={`${formatPercent(ai.mtd.failure_rate)} failed`}
        />
        <StatTile
          label="AI failures, 24 hours"
          value={formatNumber(ai.failures_24h)}
          hint="calls that did not succeed"
          tone={ai.failures_24h > MANY_FAILURES ? 'warning' : 'default'}
        />
        <StatTile
          label="Coaches / users"
          value={`${formatNumber(users.coaches)} / ${formatNumber(users.total)}`}
          hint={`${users.active_7d} active in 7 days`}
        />
        <StatTile
          label="Clients on the platform"
          value={formatNumber(clients.active)}
          hint={`${formatNumber(clients.total)} including archived`}
        />
      </StatTiles>
    </>
  )
}

/*
 * Turns a finance summary into two groups of tiles: subscription and revenue figures first, AI
 * spending second. The totals and rates arrive computed; the one figure worked out here is the
 * change in collected money against last month. AI costs are kept apart and formatted as dollars,
 * while the other amounts use the money formatter's default currency, so the two groups shouldn't
 * be added up or compared directly.
 */
import { percentChange } from '@/lib/admin/format'
import type { FinanceSummary } from '@/lib/admin/records'
import { formatMoney, formatNumber, formatPercent, formatUsd } from '@/lib/base/formats'
import { StatTile, StatTiles } from '../kit/StatTile'

export function FinanceFigures({ summary }: { summary: FinanceSummary }) {
  const { mrr, churn_30d, churn_90d, revenue, ai } = summary
  // Puts the counts behind the rate: 3 cancelled out of 120 active at the start reads "3 of 120".
  // Only the 30-day tile shows counts; the 90-day churn appears in the same hint as a bare rate.
  const lost = `${churn_30d.cancelled} of ${churn_30d.active_at_start}`
  return (
    <>
      <StatTiles>
        <StatTile label="MRR" value={formatMoney(mrr.mrr)} />
        <StatTile
          label="ARR"
          value={formatMoney(mrr.arr)}
          hint={`${formatNumber(mrr.paying_accounts)} paying accounts`}
        />
        <StatTile label="ARPA" value={formatMoney(mrr.arpa)} hint="average MRR per paying account" />
        <StatTile
          label="Churn, 30 days"
          value={formatPercent(churn_30d.rate)}
          hint={`${lost}, ${formatPercent(churn_90d.rate)} over 90 days`}
        />
        <StatTile
          label="Collected this month"
          value={formatMoney(revenue.collected_mtd)}
          delta={percentChange(revenue.collected_mtd, revenue.collected_prev_month)}
          hint={`last month ${formatMoney(revenue.collected_prev_month)}`}
        />
        <StatTile
          label="Collected YTD"
          value={formatMoney(revenue.collected_ytd)}
          hint={`${formatMoney(revenue.refunds_ytd)} refunded, ${formatMoney(revenue.pending)} pending`}
        />
      </StatTiles>
      <StatTiles>
        <StatTile label="AI cost this month" value={formatUsd(ai.mtd.cost_usd)} hint="provider spend, USD" />
        <StatTile label="AI cost YTD" value={formatUsd(ai.ytd.cost_usd)} />
      </StatTiles>
    </>
  )
}

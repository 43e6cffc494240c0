/*
 * Draws three monthly charts from the summary's series: recurring revenue, its gains and losses,
 * and collected money. The first two share the same monthly rows, but the second needs the losses
 * negated, so it works on a copy. The amounts are formatted as euros throughout.
 */
import { formatEuros } from '@/lib/admin/format'
import type { FinanceSummary } from '@/lib/admin/records'
import { ChartCard, chartColors, TimeSeriesChart } from '../kit/charts'

/**
 * Used for both the legend and the bars, so the colours match. The keys must be fields of the
 * movement rows.
 */
const MOVEMENT = [
  { key: 'new', label: 'New', color: chartColors.two },
  { key: 'churned', label: 'Churned', color: chartColors.three },
] as const

/**
 * For a month with 300 new and 120 churned, the stacked chart gets 300 and -120, one bar above
 * zero and one below.
 */
export function FinanceTrends({ series: { mrr, revenue } }: Pick<FinanceSummary, 'series'>) {
  // Lost revenue hangs below zero.
  const movement = mrr.map((month) => ({ ...month, churned: -month.churned }))
  // The first chart must get the untouched mrr rows and the second the negated copy.
  return (
    <div className="grid gap-4 lg:grid-cols-2">
      <ChartCard title="MRR, 12 months" subtitle="End of each month">
        <TimeSeriesChart
          label="MRR at the end of each month"
          kind="area"
          data={mrr}
          series={[{ key: 'mrr', label: 'MRR', color: chartColors.one }]}
          fmt={formatEuros}
        />
      </ChartCard>
      <ChartCard title="MRR movement per month" subtitle="New minus churned" legend={[...MOVEMENT]}>
        <TimeSeriesChart
          label="New and churned MRR per month"
          kind="bar"
          stacked
          data={movement}
          series={[...MOVEMENT]}
          fmt={formatEuros}
        />
      </ChartCard>
      <ChartCard title="Collected per month" subtitle="Paid transactions">
        <TimeSeriesChart
          label="Money collected per month"
          kind="bar"
          data={revenue}
          series={[{ key: 'subscriptions', label: 'Subscriptions', color: chartColors.one }]}
          fmt={formatEuros}
        />
      </ChartCard>
    </div>
  )
}

/*
 * Lays out four charts, each fed by its own array in the overview's series. A chart plots one
 * field of every row, named by the key in its series prop, and takes the row's label for the axis.
 * Nothing is summed or converted here; only the formatters differ, since AI cost is in dollars and
 * the other amounts are in euros.
 */
import { formatEuros } from '@/lib/admin/format'
import type { AdminOverview } from '@/lib/admin/records'
import { formatNumber, formatUsd } from '@/lib/base/formats'
import { ChartCard, chartColors, TimeSeriesChart } from '../kit/charts'

/**
 * Fixes the second argument, so that the chart can call it with a value alone.
 */
const dollars = (value: number) => formatUsd(value, 2)
const whole = (value: number) => formatNumber(value)

/**
 * With one series per chart no legend is passed. Only the sign-ups ask for whole numbers on the
 * axis, as they are counts.
 */
export const OverviewCharts = ({ series }: Pick<AdminOverview, 'series'>) => (
  <div className="grid gap-4 lg:grid-cols-2">
    <ChartCard title="MRR, last 12 months" subtitle="End of month, from the subscription records">
      <TimeSeriesChart
        label="MRR at the end of each month"
        kind="area"
        data={series.mrr}
        series={[{ key: 'mrr', label: 'MRR', color: chartColors.one }]}
        fmt={formatEuros}
      />
    </ChartCard>
    <ChartCard title="New accounts per month" subtitle="Sign-ups, internal accounts excluded">
      <TimeSeriesChart
        label="Accounts opened each month"
        kind="bar"
        integer
        data={series.signups}
        series={[{ key: 'signups', label: 'Sign-ups', color: chartColors.two }]}
        fmt={whole}
      />
    </ChartCard>
    <ChartCard title="AI provider cost per day, 30 days" subtitle="USD, every provider">
      <TimeSeriesChart
        label="What AI calls cost each day"
        kind="bar"
        data={series.ai_cost}
        series={[{ key: 'cost_usd', label: 'Cost', color: chartColors.three }]}
        fmt={dollars}
      />
    </ChartCard>
    <ChartCard title="Collected per month" subtitle="Paid transactions, net of refunds">
      <TimeSeriesChart
        label="Money collected each month"
        kind="bar"
        data={series.revenue}
        series={[{ key: 'subscriptions', label: 'Subscriptions', color: chartColors.one }]}
        fmt={formatEuros}
      />
    </ChartCard>
  </div>
)

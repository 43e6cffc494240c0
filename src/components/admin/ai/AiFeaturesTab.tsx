/*
 * Compares AI features by cost in a bar chart and lists their full figures in a table below. Both
 * read the same list from the insights.
 */
import type { AiInsights } from '@/lib/admin/ai/records'
import { formatCompact, formatNumber, formatUsd } from '@/lib/base/formats'
import { AdminTable, type AdminTableColumn } from '../kit/AdminTable'
import { ChartCard, HorizontalBarChart } from '../kit/charts'
import { FailedCalls, latencyText, Panel } from './cells'

const SHOWN = 12
/**
 * Each bar gets 28, plus 40 for the rest of the chart, with a minimum of 200. Three features come
 * to 124 and are raised to 200, eight give 264, and thirty are capped at 12 bars, which gives 376.
 */
const chartHeight = (features: number) => Math.max(200, Math.min(features, SHOWN) * 28 + 40)

const COLUMNS: AdminTableColumn<AiInsights['by_feature'][number]>[] = [
  { key: 'feature', header: 'Feature', cell: ({ feature }) => feature },
  { key: 'calls', header: 'Calls', align: 'right', cell: ({ calls }) => formatNumber(calls) },
  { key: 'failed', header: 'Failed', align: 'right', cell: FailedCalls },
  { key: 'tokens', header: 'Tokens', align: 'right', cell: ({ tokens }) => formatCompact(tokens) },
  { key: 'cost', header: 'Cost', align: 'right', cell: ({ cost_usd }) => formatUsd(cost_usd) },
  { key: 'latency', header: 'Latency avg / p95', align: 'right', cell: latencyText },
]

/**
 * The chart takes the first 12 entries in the order given, without sorting them, while the table
 * shows all. The subtitle spells out the 12, so it has to change together with SHOWN.
 */
export const AiFeaturesTab = ({ insights: { by_feature } }: { insights: AiInsights }) => (
  <div className="flex flex-col gap-4">
    <ChartCard title="Cost by feature" subtitle="USD, top 12">
      <HorizontalBarChart
        label="What each feature costs"
        height={chartHeight(by_feature.length)}
        data={by_feature.slice(0, SHOWN).map(({ feature, cost_usd }) => ({ label: feature, value: cost_usd }))}
        fmt={(value) => formatUsd(value, 2)}
      />
    </ChartCard>
    <Panel title="By feature">
      <AdminTable dense columns={COLUMNS} rows={by_feature} rowKey={({ feature }) => feature} />
    </Panel>
  </div>
)

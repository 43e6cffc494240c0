/*
 * Lays out AI usage as two daily charts above two breakdown tables, one by model and one by
 * provider. The insights arrive ready-made as a prop; nothing is fetched or summed here. Both
 * charts read the same daily rows and pick their figures by series key. Both tables go through one
 * shared table component, so the model and provider lists are first reshaped into a common row
 * with a label and a sub-label.
 */
import { type AiInsights, type AiMeasures, costPerCall } from '@/lib/admin/ai/records'
import { formatCompact, formatNumber, formatUsd } from '@/lib/base/formats'
import { AdminTable, type AdminTableColumn } from '../kit/AdminTable'
import { ChartCard, chartColors, TimeSeriesChart } from '../kit/charts'
import { FailedCalls, latencyText, Panel } from './cells'

/**
 * The legend and the chart series share this list, so their labels and colours can't drift apart.
 * Because of "as const" it is readonly, which is why it is spread into a fresh array where it is
 * used.
 */
const CALLS = [
  { key: 'calls', label: 'Calls', color: chartColors.two },
  { key: 'failures', label: 'Failed', color: chartColors.three },
] as const

/**
 * Fixes two decimals and takes a single argument, so nothing else the chart may pass to its
 * formatter can reach formatUsd.
 */
const dollars = (value: number) => formatUsd(value, 2)
const whole = (value: number) => formatNumber(value)

export const AiModelsTab = ({ insights: { daily, by_model, by_provider } }: { insights: AiInsights }) => (
  <div className="flex flex-col gap-4">
    <div className="grid gap-4 lg:grid-cols-2">
      <ChartCard title="Cost per day" subtitle="USD, all models">
        <TimeSeriesChart
          label="What AI calls cost each day"
          kind="bar"
          data={daily}
          series={[{ key: 'cost_usd', label: 'Cost', color: chartColors.one }]}
          fmt={dollars}
        />
      </ChartCard>
      <ChartCard title="Calls per day" subtitle="Succeeded and failed" legend={[...CALLS]}>
        <TimeSeriesChart label="AI calls each day" integer data={daily} series={[...CALLS]} fmt={whole} />
      </ChartCard>
    </div>
    <Panel title="By model">
      <AiBreakdownTable
        of="Model"
        rows={by_model.map((row) => ({ ...row, label: row.model ?? 'unknown', sub: row.provider }))}
      />
    </Panel>
    <Panel title="By provider">
      <AiBreakdownTable of="Provider" rows={by_provider.map((row) => ({ ...row, label: row.provider, sub: '' }))} />
    </Panel>
  </div>
)

/**
 * The common row: label is the main name and sub the small text after it. Provider rows carry an
 * empty sub.
 */
type BreakdownRow = AiMeasures & { label: string; sub: string }

const columnsFor = (of: string): AdminTableColumn<BreakdownRow>[] => [
  {
    key: 'model',
    header: of,
    // An empty sub is falsy, so provider rows show the bare label without the dot.
    cell: ({ label, sub }) => (
      <span className="wrap-anywhere">
        {label}
        {sub && <span className="text-muted-foreground text-xs"> · {sub}</span>}
      </span>
    ),
  },
  { key: 'calls', header: 'Calls', align: 'right', cell: ({ calls }) => formatNumber(calls) },
  { key: 'failed', header: 'Failed', align: 'right', cell: FailedCalls },
  { key: 'input', header: 'Input tokens', align: 'right', cell: (row) => formatCompact(row.prompt_tokens) },
  { key: 'output', header: 'Output tokens', align: 'right', cell: (row) => formatCompact(row.completion_tokens) },
  { key: 'cost', header: 'Cost', align: 'right', cell: ({ cost_usd }) => formatUsd(cost_usd) },
  { key: 'each', header: 'Per call', align: 'right', cell: (row) => formatUsd(costPerCall(row), 4) },
  { key: 'latency', header: 'Latency avg / p95', align: 'right', cell: latencyText },
]

/**
 * The key joins label and sub, so one model name served by two providers gives two distinct keys.
 */
const AiBreakdownTable = ({ of, rows }: { of: string; rows: BreakdownRow[] }) => (
  <AdminTable dense columns={columnsFor(of)} rows={rows} rowKey={({ label, sub }) => `${label} ${sub}`} />
)

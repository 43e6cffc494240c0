/*
 * Shows two read-only tables side by side: what the models cost, and which provider and model
 * serve a task. Both take their rows straight from the insights prop, in the order given. The
 * column lists are constants outside the component because no cell depends on its props.
 */
import type { AiInsights } from '@/lib/admin/ai/records'
import { formatUsd } from '@/lib/base/formats'
import { AdminTable, type AdminTableColumn } from '../kit/AdminTable'
import { Panel } from './cells'

/**
 * Null means no price is known and gives a dash, while a price of 0 is still formatted as an
 * amount. The caller picks the decimals: 2 for token prices, 3 for images.
 */
const priceOf = (value: number | null, decimals: number) => (value === null ? '-' : formatUsd(value, decimals))

const PRICES: AdminTableColumn<AiInsights['pricing'][number]>[] = [
  { key: 'model', header: 'Model', cell: ({ model }) => <span className="wrap-anywhere">{model}</span> },
  { key: 'input', header: 'Input / 1M', align: 'right', cell: (row) => priceOf(row.input_per_1m, 2) },
  { key: 'output', header: 'Output / 1M', align: 'right', cell: (row) => priceOf(row.output_per_1m, 2) },
  { key: 'image', header: 'Per image', align: 'right', cell: (row) => priceOf(row.per_image, 3) },
]

/**
 * A task's name is its row key, so it has to be unique in the registry.
 */
const TASKS: AdminTableColumn<AiInsights['registry'][number]>[] = [
  { key: 'task', header: 'Task', cell: ({ task }) => task },
  {
    key: 'provider',
    header: 'Provider',
    // A null provider reads "default", whereas a null model in the next column reads as a dash.
    cell: ({ provider }) => <span className="text-muted-foreground">{provider ?? 'default'}</span>,
  },
  { key: 'model', header: 'Model', mobileFull: true, cell: ({ model }) => model ?? '-' },
]

export const AiPricingTab = ({ insights: { pricing, registry } }: { insights: AiInsights }) => (
  <div className="grid items-start gap-4 lg:grid-cols-2">
    <Panel title="Model prices">
      <AdminTable
        dense
        columns={PRICES}
        rows={pricing}
        rowKey={({ model }) => model}
        empty="No models yet. A model check reads them; their prices come from AI_MODELS_FILE."
      />
    </Panel>
    <Panel title="Task registry: which model each task uses today">
      <AdminTable dense columns={TASKS} rows={registry} rowKey={({ task }) => task} />
    </Panel>
  </div>
)

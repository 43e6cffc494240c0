/*
 * Shows the model catalog as a read-only table with featured models on top. Abilities read as Yes
 * or No, and prices go through the shared price formatter, which turns a missing price into a
 * dash. The catalog comes in as a prop and is sorted on render without being changed.
 */
import { Badge } from '@/components/ui/Badge'
import type { AiCatalogModel } from '@/lib/admin/ai/models'
import { formatDate } from '@/lib/admin/format'
import { AdminTable, type AdminTableColumn } from '../kit/AdminTable'
import { Panel } from './cells'
import { priceText } from './price'

/**
 * No is muted so that the abilities a model does have stand out when scanning a column.
 */
const yesOrNo = (is: boolean) => (is ? 'Yes' : <span className="text-muted-foreground">No</span>)

/**
 * An empty list of efforts joins to an empty string, which is falsy and so falls back to a dash.
 */
const COLUMNS: AdminTableColumn<AiCatalogModel>[] = [
  {
    key: 'model',
    header: 'Model',
    mobileFull: true,
    // A model without a name shows its id in both lines, since the id fills in for the name.
    cell: ({ model, name, featured }) => (
      <div className="wrap-anywhere">
        <p className="flex items-center gap-1.5 font-medium">
          {name ?? model}
          {featured && <Badge>featured</Badge>}
        </p>
        <p className="text-muted-foreground text-xs">{model}</p>
      </div>
    ),
  },
  { key: 'available', header: 'Callable', cell: ({ available }) => yesOrNo(available) },
  { key: 'image', header: 'Image in', cell: ({ supports_image }) => yesOrNo(supports_image) },
  { key: 'tools', header: 'Tools', cell: ({ supports_tools }) => yesOrNo(supports_tools) },
  { key: 'efforts', header: 'Efforts', cell: ({ reasoning_efforts }) => reasoning_efforts.join(', ') || '-' },
  { key: 'input', header: 'In / 1M', align: 'right', cell: (row) => priceText(row.input_per_1m) },
  { key: 'cached', header: 'Cached / 1M', align: 'right', cell: (row) => priceText(row.cached_input_per_1m) },
  { key: 'output', header: 'Out / 1M', align: 'right', cell: (row) => priceText(row.output_per_1m) },
  { key: 'seen', header: 'Last seen', cell: ({ last_seen_at }) => formatDate(last_seen_at) },
]

/**
 * Subtracting the flags as numbers puts featured first: for a plain a and a featured b the result
 * is 1, so b moves ahead. The sort is stable, so within both groups the incoming order is kept,
 * and toSorted copies, which leaves the caller's array untouched.
 */
export const ModelCatalog = ({ catalog }: { catalog: AiCatalogModel[] }) => (
  <Panel title="Model catalog">
    <AdminTable
      dense
      columns={COLUMNS}
      rows={catalog.toSorted((a, b) => Number(b.featured) - Number(a.featured))}
      rowKey={({ model }) => model}
      empty="The catalog is empty. Run a check to read OpenAI's models."
    />
  </Panel>
)

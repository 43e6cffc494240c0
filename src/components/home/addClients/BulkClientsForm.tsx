import { Plus } from 'lucide-react'
import { type KeyboardEvent, useCallback } from 'react'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useSetupChoices } from '@/hooks/home/addClients/useSetupChoices'
import type { ClientDraft } from '@/lib/client/draft'
import {
  type BulkTable,
  withChoiceForAll,
  withGroupForAll,
  withNewRow,
  withoutRow,
  withRow,
} from '@/lib/home/clients/bulkTable'
import { ApplyToAllPanel } from './ApplyToAllPanel'
import { BulkClientRow } from './BulkClientRow'

interface BulkClientsFormProps {
  orgId: string
  table: BulkTable
  addedIds: ReadonlySet<string>
  /** The same function between drawings: typing in one row leaves the others alone. */
  onChange: (change: (table: BulkTable) => BulkTable) => void
}

const COLUMNS: [title: string, width: string][] = [
  ['#', 'w-9'],
  ['', 'w-9'],
  ['Name *', 'w-[17%]'],
  ['Email', 'w-[17%]'],
  ['Type', ''],
  ['Messaging', ''],
  ['Groups', ''],
  ['Check-in Day', ''],
  ['Frequency', ''],
  ['Daily Log', ''],
  ['', 'w-9'],
]

function keepFromSending(event: KeyboardEvent) {
  if (event.key === 'Enter' && event.target instanceof HTMLInputElement) event.preventDefault()
}

/** Several new clients as a table, with a panel that fills in what they have in common. */
export function BulkClientsForm({ orgId, table, addedIds, onChange }: BulkClientsFormProps) {
  const { choices, failed } = useSetupChoices(orgId)
  const { rows, common } = table
  const changeRow = useCallback(
    (rowId: string, changes: Partial<ClientDraft>) => onChange((before) => withRow(before, rowId, changes)),
    [onChange],
  )
  const removeRow = useCallback((rowId: string) => onChange((before) => withoutRow(before, rowId)), [onChange])
  return (
    <div className="flex min-w-0 flex-col gap-4">
      {failed.length > 0 && (
        <LoadFailed
          what="Some of the choices"
          inline
          onRetry={() => failed.map((list) => list.refetch())}
          className="py-0"
        />
      )}
      <ApplyToAllPanel
        value={common}
        choices={choices}
        onChoose={(key, chosen) => onChange((before) => withChoiceForAll(before, addedIds, key, chosen))}
        onToggleGroup={(groupId, add) => onChange((before) => withGroupForAll(before, addedIds, groupId, add))}
      />
      <div className="overflow-x-auto rounded-card border border-border">
        <table className="w-full min-w-[1100px] table-fixed text-dense">
          <thead>
            <tr className="h-9 text-left text-caption text-muted-foreground uppercase tracking-[0.06em]">
              {COLUMNS.map(([title, width], column) => (
                <th key={column} className={`px-2 font-medium ${width}`}>
                  {title}
                </th>
              ))}
            </tr>
          </thead>
          {/* Enter would send the whole table off with its first name. */}
          <tbody onKeyDown={keepFromSending}>
            {rows.map((row, index) => (
              <BulkClientRow
                key={row.id}
                draft={row}
                position={index + 1}
                choices={choices}
                canRemove={rows.length > 1}
                isAdded={addedIds.has(row.id)}
                onChange={changeRow}
                onRemove={removeRow}
              />
            ))}
          </tbody>
        </table>
      </div>
      <Button variant="outline" size="sm" className="self-start" onClick={() => onChange(withNewRow)}>
        <Plus /> Add Row
      </Button>
    </div>
  )
}

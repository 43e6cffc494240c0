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
  /** The same function between renders: typing in one row leaves the others alone. */
  onChange: (change: (table: BulkTable) => BulkTable) => void
}

/** A choice is as wide as its longest word, in em since a phone's letters are larger. Name and email share the rest. */
const COLUMNS: [title: string, width: string][] = [
  ['#', 'w-7'],
  ['', 'w-9 touch:w-12'],
  ['Name *', ''],
  ['Email', ''],
  ['Type', 'w-[8.4em]'],
  ['Messaging', 'w-[7em]'],
  ['Groups', 'w-[7.9em]'],
  ['Check-in Day', 'w-[9.4em]'],
  ['Frequency', 'w-[8.6em]'],
  ['Daily Log', 'w-[9.8em]'],
  ['', 'w-9 touch:w-13'],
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
      <div className="@container relative scroll-pl-8 overflow-x-auto rounded-card border border-border">
        <table className="w-full min-w-[88em] table-fixed text-dense touch:min-w-[94em] phone:min-w-[90.5em] phone:text-base">
          <colgroup>
            {COLUMNS.map(([, width], column) => (
              <col key={column} className={width} />
            ))}
          </colgroup>
          <thead>
            <tr className="h-9 text-left text-caption text-muted-foreground uppercase tracking-[0.06em]">
              {COLUMNS.map(([title], column) => (
                <th
                  key={column}
                  className="whitespace-nowrap px-1.5 font-medium first:sticky first:left-0 first:bg-card first:text-center"
                >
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

import { Plus } from 'lucide-react'
import type { KeyboardEvent } from 'react'
import { Button } from '@/components/ui/Button'
import { type SetupChoices, useSetupChoices } from '@/hooks/home/addClients/useSetupChoices'
import type { ClientDraft } from '@/lib/client/draft'
import { ApplyToAllPanel, type CommonChoices } from './ApplyToAllPanel'
import { BulkClientRow, withGroup } from './BulkClientRow'

export interface BulkClients {
  rows: ClientDraft[]
  common: CommonChoices
}

interface BulkClientsFormProps {
  orgId: string
  value: BulkClients
  addedIds: ReadonlySet<string>
  /** Takes a function of the newest value, so that rows keep their callbacks. */
  onChange: (change: (before: BulkClients) => BulkClients) => void
  onAddRow: () => void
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

/** The edits of the table. Those for all rows leave out the clients that exist already: they would not reach them. */
const edits = (addedIds: ReadonlySet<string>) => {
  const forAll = (rows: ClientDraft[], change: (row: ClientDraft) => Partial<ClientDraft>) =>
    rows.map((row) => (addedIds.has(row.id) ? row : { ...row, ...change(row) }))
  return {
    row: (rowId: string, changes: Partial<ClientDraft>) => (before: BulkClients) => ({
      ...before,
      rows: before.rows.map((row) => (row.id === rowId ? { ...row, ...changes } : row)),
    }),
    remove: (rowId: string) => (before: BulkClients) =>
      before.rows.length > 1 ? { ...before, rows: before.rows.filter((row) => row.id !== rowId) } : before,
    /** An empty choice clears only the panel; but no check-in form means none for every row. */
    common: (key: Exclude<keyof CommonChoices, 'groupIds'>, value: unknown) => (before: BulkClients) => ({
      common: { ...before.common, [key]: value ?? undefined },
      rows: value === null && key !== 'checkInFormId' ? before.rows : forAll(before.rows, () => ({ [key]: value })),
    }),
    group: (groupId: string, add: boolean) => (before: BulkClients) => ({
      common: { ...before.common, groupIds: withGroup(before.common.groupIds, groupId, add) },
      rows: forAll(before.rows, (row) => ({ selectedGroupIds: withGroup(row.selectedGroupIds, groupId, add) })),
    }),
  }
}

function keepFromSending(event: KeyboardEvent) {
  if (event.key === 'Enter' && event.target instanceof HTMLInputElement) event.preventDefault()
}

/** Several new clients as a table, with a panel that fills in what they have in common. */
export function BulkClientsForm({ orgId, value, addedIds, onChange, onAddRow }: BulkClientsFormProps) {
  const choices: SetupChoices = useSetupChoices(orgId)
  const { rows, common } = value
  const { row: changeRow, remove, common: choose, group } = edits(addedIds)
  return (
    <div className="flex min-w-0 flex-col gap-4">
      <ApplyToAllPanel
        value={common}
        choices={choices}
        onChoose={(key, chosen) => onChange(choose(key, chosen))}
        onToggleGroup={(groupId, add) => onChange(group(groupId, add))}
      />
      <div className="overflow-x-auto rounded-card border border-border">
        <table className="w-full min-w-[1100px] table-fixed text-[13px]">
          <thead>
            <tr className="h-9 text-left text-[11px] text-muted-foreground uppercase tracking-[0.06em]">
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
                onChange={(rowId, changes) => onChange(changeRow(rowId, changes))}
                onRemove={(rowId) => onChange(remove(rowId))}
              />
            ))}
          </tbody>
        </table>
      </div>
      <Button variant="outline" size="sm" className="self-start" onClick={onAddRow}>
        <Plus /> Add Row
      </Button>
    </div>
  )
}

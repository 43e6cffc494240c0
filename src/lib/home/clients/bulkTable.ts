import { type ClientDraft, newClientDraft } from '@/lib/client/draft'

/** What was chosen for all rows; the rows can differ again afterwards. */
export type CommonChoices = Partial<
  Pick<
    ClientDraft,
    'clientType' | 'messagingMode' | 'checkInFormId' | 'checkInDay' | 'checkInFrequency' | 'dailyLogTemplateId'
  >
> & { groupIds: ReadonlySet<string> }

/** Several new clients, as the Add Clients dialog holds them. */
export interface BulkTable {
  rows: ClientDraft[]
  common: CommonChoices
}

export const newBulkTable = (): BulkTable => ({
  rows: [newClientDraft(), newClientDraft(), newClientDraft()],
  common: { groupIds: new Set() },
})

/** It takes what was chosen for all. */
export function withNewRow({ rows, common }: BulkTable): BulkTable {
  const { groupIds, ...choices } = common
  const chosen = Object.fromEntries(Object.entries(choices).filter(([, value]) => value !== undefined))
  return { common, rows: [...rows, { ...newClientDraft(), ...chosen, selectedGroupIds: new Set(groupIds) }] }
}

export const withRow = (table: BulkTable, rowId: string, changes: Partial<ClientDraft>): BulkTable => ({
  ...table,
  rows: table.rows.map((row) => (row.id === rowId ? { ...row, ...changes } : row)),
})

/** The last row stays. */
export const withoutRow = (table: BulkTable, rowId: string): BulkTable =>
  table.rows.length > 1 ? { ...table, rows: table.rows.filter((row) => row.id !== rowId) } : table

/** Rows whose clients exist already stay as they are: a change would not reach them. */
const changeAll = (rows: ClientDraft[], addedIds: ReadonlySet<string>, change: (row: ClientDraft) => ClientDraft) =>
  rows.map((row) => (addedIds.has(row.id) ? row : change(row)))

/** An empty choice clears only what is shown for all; but no check-in form means none for every row. */
export function withChoiceForAll<Key extends Exclude<keyof CommonChoices, 'groupIds'>>(
  { rows, common }: BulkTable,
  addedIds: ReadonlySet<string>,
  key: Key,
  value: CommonChoices[Key] | null,
): BulkTable {
  const reachesRows = value !== null || key === 'checkInFormId'
  return {
    common: { ...common, [key]: value ?? undefined },
    rows: reachesRows ? changeAll(rows, addedIds, (row) => ({ ...row, [key]: value })) : rows,
  }
}

export const withGroupForAll = (
  { rows, common }: BulkTable,
  addedIds: ReadonlySet<string>,
  groupId: string,
  add: boolean,
): BulkTable => ({
  common: { ...common, groupIds: withGroup(common.groupIds, groupId, add) },
  rows: changeAll(rows, addedIds, (row) => ({
    ...row,
    selectedGroupIds: withGroup(row.selectedGroupIds, groupId, add),
  })),
})

export function withGroup(groupIds: ReadonlySet<string>, groupId: string, add: boolean): Set<string> {
  const after = new Set(groupIds)
  if (add) after.add(groupId)
  else after.delete(groupId)
  return after
}

import { COLUMN_GROUP_ORDER, type ColumnGroupKey, isColumnGroupKey } from './columnLabels'
import type { DailyDataColumn } from './columnRecords'

/** Which columns of Daily Data stand in which group, in what order, and which are hidden. */
export interface DailyDataLayout {
  v: 1
  groups: { key: string; columns: string[] }[]
  hidden: string[]
}

/** Whose layout is in force: the client's own, the coach's default, or one made of the columns. */
export type LayoutSource = 'client' | 'default' | 'form'

/** A layout under a name, to be given to other clients. */
export interface SpreadsheetViewTemplate {
  id: string
  org_id: string
  name: string
  layout_json: DailyDataLayout
}

export type NewSpreadsheetViewTemplate = Pick<SpreadsheetViewTemplate, 'org_id' | 'name' | 'layout_json'>

/** What the server keeps for a client: their own layout, and the signed-in coach's default. */
export interface StoredLayouts {
  client: DailyDataLayout | null
  default: DailyDataLayout | null
}

export interface ColumnGroup {
  key: ColumnGroupKey
  columns: DailyDataColumn[]
  /** Those that are not hidden. */
  visible: DailyDataColumn[]
}

const isObject = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null
const textsOf = (value: unknown): string[] =>
  Array.isArray(value) ? value.filter((entry) => typeof entry === 'string') : []

/** A stored value as a layout; none when it is no layout at all. */
export function parseColumnLayout(value: unknown): DailyDataLayout | null {
  if (!isObject(value) || !Array.isArray(value.groups)) return null
  const groups = value.groups.flatMap((group) =>
    isObject(group) && typeof group.key === 'string' ? [{ key: group.key, columns: textsOf(group.columns) }] : [],
  )
  return { v: 1, groups, hidden: textsOf(value.hidden) }
}

export const cloneColumnLayout = ({ groups, hidden }: DailyDataLayout): DailyDataLayout => ({
  v: 1,
  groups: groups.map(({ key, columns }) => ({ key, columns: [...columns] })),
  hidden: [...hidden],
})

/** Every column in its own group, in the order of the columns. */
export const buildDefaultColumnLayout = (columns: DailyDataColumn[]): DailyDataLayout => ({
  v: 1,
  groups: COLUMN_GROUP_ORDER.map((key) => ({
    key,
    columns: columns.filter((column) => column.group === key).map((column) => column.key),
  })),
  hidden: columns.filter((column) => column.defaultHidden).map((column) => column.key),
})

/** A saved layout with a place for every column of today. Columns that are gone keep theirs, should they come back. */
export function normalizeColumnLayout(
  layout: DailyDataLayout | null | undefined,
  columns: DailyDataColumn[],
): DailyDataLayout {
  if (!layout) return buildDefaultColumnLayout(columns)
  const normal = cloneColumnLayout(layout)
  normal.groups = normal.groups.filter((group) => isColumnGroupKey(group.key))
  for (const key of COLUMN_GROUP_ORDER) {
    if (!normal.groups.some((group) => group.key === key)) normal.groups.push({ key, columns: [] })
  }
  const placed = new Set(normal.groups.flatMap((group) => group.columns))
  for (const column of columns) {
    if (placed.has(column.key)) continue
    normal.groups.find((group) => group.key === column.group)!.columns.push(column.key)
    if (column.defaultHidden && !normal.hidden.includes(column.key)) normal.hidden.push(column.key)
  }
  return normal
}

export function resolveColumnLayout(
  clientLayout: DailyDataLayout | null | undefined,
  defaultLayout: DailyDataLayout | null | undefined,
  columns: DailyDataColumn[],
): { layout: DailyDataLayout; source: LayoutSource } {
  const source = clientLayout ? 'client' : defaultLayout ? 'default' : 'form'
  return { layout: normalizeColumnLayout(clientLayout ?? defaultLayout, columns), source }
}

/** The groups in their order, empty ones too. */
export function buildColumnGroups(layout: DailyDataLayout, columns: DailyDataColumn[]): ColumnGroup[] {
  const byKey = new Map(columns.map((column) => [column.key, column]))
  const hidden = new Set(layout.hidden)
  return normalizeColumnLayout(layout, columns).groups.map((group) => {
    const present = group.columns.flatMap((key) => byKey.get(key) ?? [])
    return {
      key: group.key as ColumnGroupKey,
      columns: present,
      visible: present.filter((column) => !hidden.has(column.key)),
    }
  })
}

/** The group that lists a column, wherever the coach has moved it. */
export const groupOfColumn = (layout: DailyDataLayout, key: string): string | undefined =>
  layout.groups.find((group) => group.columns.includes(key))?.key

/*
 * The changes. One that changes nothing returns the very layout that it was given, so that nothing is saved.
 */

export function setColumnHidden(layout: DailyDataLayout, key: string, hidden: boolean): DailyDataLayout {
  const others = layout.hidden.filter((one) => one !== key)
  return { ...cloneColumnLayout(layout), hidden: hidden ? [...others, key] : others }
}

/** Hides them all when none is hidden, and shows them all otherwise. */
export function toggleColumnsHidden(layout: DailyDataLayout, keys: string[]): DailyDataLayout {
  const others = layout.hidden.filter((key) => !keys.includes(key))
  const isAnyHidden = others.length < layout.hidden.length
  return { ...cloneColumnLayout(layout), hidden: isAnyHidden ? others : [...others, ...keys] }
}

export type ColumnTarget = { type: 'before' | 'after'; key: string } | { type: 'end'; group: string }

/** Takes a column to another place, also in another group. */
export function moveColumn(layout: DailyDataLayout, key: string, target: ColumnTarget): DailyDataLayout {
  if (target.type !== 'end' && target.key === key) return layout
  const moved = cloneColumnLayout(layout)
  for (const group of moved.groups) group.columns = group.columns.filter((one) => one !== key)
  const group = moved.groups.find((one) =>
    target.type === 'end' ? one.key === target.group : one.columns.includes(target.key),
  )
  if (!group) return layout
  const place =
    target.type === 'end' ? group.columns.length : group.columns.indexOf(target.key) + (target.type === 'after' ? 1 : 0)
  group.columns.splice(place, 0, key)
  return moved
}

/** One place up or down within its group. */
export function swapColumnWithNeighbour(layout: DailyDataLayout, key: string, delta: -1 | 1): DailyDataLayout {
  const moved = cloneColumnLayout(layout)
  const columns = moved.groups.find((group) => group.columns.includes(key))?.columns
  return columns && swap(columns, columns.indexOf(key), delta) ? moved : layout
}

function swap<Item>(items: Item[], from: number, delta: -1 | 1): boolean {
  const [item, neighbour] = [items[from], items[from + delta]]
  if (item === undefined || neighbour === undefined) return false
  items[from] = neighbour
  items[from + delta] = item
  return true
}

/** Puts a column at the place of another one of its group; none when they stand in different groups. */
export function reorderColumnInGroup(layout: DailyDataLayout, key: string, overKey: string): DailyDataLayout | null {
  const moved = cloneColumnLayout(layout)
  const columns = moved.groups.find((group) => group.columns.includes(key))?.columns
  const place = columns?.indexOf(overKey) ?? -1
  if (!columns || key === overKey || place < 0) return null
  columns.splice(columns.indexOf(key), 1)
  columns.splice(place, 0, key)
  return moved
}

/** Before another group, or to the end without one. */
export function moveGroupBefore(
  layout: DailyDataLayout,
  groupKey: string,
  beforeGroupKey?: string | null,
): DailyDataLayout {
  const group = layout.groups.find((one) => one.key === groupKey)
  if (!group || groupKey === beforeGroupKey) return layout
  const moved = cloneColumnLayout(layout)
  const groups = moved.groups.filter((one) => one.key !== groupKey)
  const place = groups.findIndex((one) => one.key === beforeGroupKey)
  groups.splice(place < 0 ? groups.length : place, 0, { key: groupKey, columns: [...group.columns] })
  return { ...moved, groups }
}

export function moveGroupBy(layout: DailyDataLayout, groupKey: string, delta: -1 | 1): DailyDataLayout {
  const moved = cloneColumnLayout(layout)
  const from = moved.groups.findIndex((group) => group.key === groupKey)
  return from >= 0 && swap(moved.groups, from, delta) ? moved : layout
}

import { isSameValue } from '@/lib/base/sameValue'
import type { CellOverrides, ProgressionColumn, ProgressionValues } from '../records'
import type { EditableRow, ProgressionField } from './rows'

/** All values of a workout: by week or cycle, exercise row and field. It never holds empty rows or columns. */
export type ProgressionOverrides = ProgressionValues

type Cell = CellOverrides | undefined

const storedKey = ({ key, metricType }: ProgressionField) => (metricType ? `${key}:${metricType}` : key)

/** Values of metrics were once stored without their type. They are read, and go with the next change of their slot. */
const untypedKeys = ({ key, metricType }: ProgressionField) =>
  metricType ? [key, ...(key === 'metric1' ? ['reps_text'] : [])] : []

/** The value that a week or cycle has of its own. */
export const readOverride = (cell: Cell, field: ProgressionField): string | undefined =>
  [storedKey(field), ...untypedKeys(field)].map((key) => cell?.[key]).find((value) => value !== undefined)

export const effectiveValue = (cell: Cell, field: ProgressionField) => readOverride(cell, field) ?? field.base

/** An empty text takes the value back. */
export function writeFieldOverride(cell: Cell, field: ProgressionField, text: string): CellOverrides {
  const after = { ...cell }
  for (const key of [...untypedKeys(field), storedKey(field)]) delete after[key]
  if (text) after[storedKey(field)] = text
  return after
}

export const hasCellOverride = (cell: Cell, row: EditableRow) =>
  row.fields.some((field) => readOverride(cell, field) !== undefined)

export const cellOf = (overrides: ProgressionOverrides, column: number, rowKey: string): Cell =>
  overrides[column]?.[rowKey]

function withCell(overrides: ProgressionOverrides, column: number, rowKey: string, cell: CellOverrides) {
  const { [rowKey]: _, ...others } = overrides[column] ?? {}
  const rows = Object.keys(cell).length > 0 ? { ...others, [rowKey]: cell } : others
  const { [column]: __, ...columns } = overrides
  return Object.keys(rows).length > 0 ? { ...columns, [column]: rows } : columns
}

/** Sets one value of a week or cycle; the sets of a superset change for all its members. */
export function setProgressionValue(
  overrides: ProgressionOverrides,
  column: number,
  row: EditableRow,
  field: ProgressionField,
  text: string,
  rows: EditableRow[],
): ProgressionOverrides {
  const targets = field.isShared ? rows.filter((one) => row.members.includes(one.key)) : [row]
  let after = overrides
  for (const target of targets) {
    const own = target.fields.find(({ key }) => key === field.key)
    if (!own) continue
    const before = cellOf(after, column, target.key)
    const cell = writeFieldOverride(before, own, text.trim())
    // The same values stay the same object: no step for undo, nothing to render.
    if (!isSameValue(cell, before ?? {})) after = withCell(after, column, target.key, cell)
  }
  return after
}

export const resetProgressionCell = (
  overrides: ProgressionOverrides,
  column: number,
  row: EditableRow,
  rows: EditableRow[],
) => row.fields.reduce((after, field) => setProgressionValue(after, column, row, field, '', rows), overrides)

/** Columns that hold a value for another type of a metric's slot. It shows again when the slot returns to that type. */
export function keptTypedValues(
  overrides: ProgressionOverrides,
  rowKey: string,
  { key, metricType }: ProgressionField,
): Map<string, number[]> {
  const kept = new Map<string, number[]>()
  if (!metricType) return kept
  const columns = Object.keys(overrides).map(Number)
  for (const column of columns.sort((a, b) => a - b)) {
    for (const stored of Object.keys(cellOf(overrides, column, rowKey) ?? {})) {
      const [slot, type] = stored.split(':')
      if (slot === key && type && type !== metricType) kept.set(type, [...(kept.get(type) ?? []), column])
    }
  }
  return kept
}

/** What the server sent, as texts. */
export function overridesFromColumns(columns: ProgressionColumn[]): ProgressionOverrides {
  let overrides: ProgressionOverrides = {}
  for (const { index, overrides: rows } of columns) {
    for (const [rowKey, cell] of Object.entries(rows ?? {})) {
      const texts = Object.entries(cell).flatMap(([key, value]) => (value === null ? [] : [[key, String(value)]]))
      overrides = withCell(overrides, index, rowKey, Object.fromEntries(texts))
    }
  }
  return overrides
}

/** The fields that differ from what is saved; one that is gone becomes an empty text. */
export function diffProgressionValues(saved: ProgressionOverrides, current: ProgressionOverrides): ProgressionValues {
  let changes: ProgressionValues = {}
  const keys = (...records: (object | undefined)[]) => new Set(records.flatMap((record) => Object.keys(record ?? {})))
  for (const column of keys(saved, current)) {
    if (saved[column] === current[column]) continue
    for (const rowKey of keys(saved[column], current[column])) {
      const [before, after] = [saved[column]?.[rowKey], current[column]?.[rowKey]]
      const changed = [...keys(before, after)].filter((key) => before?.[key] !== after?.[key])
      const cell = Object.fromEntries(changed.map((key) => [key, after?.[key] ?? '']))
      changes = withCell(changes, Number(column), rowKey, cell)
    }
  }
  return changes
}

/** Puts such changes onto other values. */
export function withChanges(overrides: ProgressionOverrides, changes: ProgressionValues): ProgressionOverrides {
  let after = overrides
  for (const [column, rows] of Object.entries(changes)) {
    for (const [rowKey, cell] of Object.entries(rows)) {
      const all = { ...cellOf(after, Number(column), rowKey), ...cell }
      const filled = Object.entries(all).filter(([, value]) => value !== '')
      after = withCell(after, Number(column), rowKey, Object.fromEntries(filled))
    }
  }
  return after
}

export const countProgressionChanges = (saved: ProgressionOverrides, current: ProgressionOverrides) =>
  Object.values(diffProgressionValues(saved, current))
    .flatMap((rows) => Object.values(rows))
    .reduce((count, cell) => count + Object.keys(cell).length, 0)

import type { Cell } from '@/lib/import/cells'
import { headerRowOf } from '@/lib/import/cells'
import { type ColumnRole, columnsByRole } from './words'

export interface SheetCells {
  name: string
  rows: Cell[][]
}

export interface SheetTable {
  headers: string[]
  rows: { cells: Cell[] /** As the spreadsheet counts, from 1. */; number: number }[]
  /** The column of each role, as far as a header names it. */
  roles: Partial<Record<ColumnRole, number>>
}

const isFilled = (cell: Cell | undefined) => cell !== null && cell !== undefined && cell !== ''

/** A total below the values is no value. */
const TOTALS = /^(total|totals|average|avg|mean|sum|σύνολο|συνολο|μέσος όρος|μ\.?ο\.?|promedio)(?!\p{L})/iu

export function readTable({ rows }: SheetCells): SheetTable | null {
  const at = headerRowOf(rows)
  const head = rows[at]
  if (!head) return null
  const body = rows
    .map((cells, index) => ({ cells, number: index + 1 }))
    .slice(at + 1)
    .filter(({ cells }) => cells.some(isFilled) && !TOTALS.test(String(cells.find(isFilled))))
  const width = Math.max(head.length, ...body.map(({ cells }) => cells.length))
  const headers = Array.from({ length: width }, (_, column) => String(head[column] ?? '').trim())
  const roles = columnsByRole(headers)
  return { headers, rows: roles.surname === undefined ? body : body.map((row) => withFullName(row, roles)), roles }
}

/** A given name and a surname in two columns are one name. */
function withFullName(row: SheetTable['rows'][number], { client, surname }: SheetTable['roles']) {
  const full = [textAt(row.cells, client), textAt(row.cells, surname)].filter(Boolean).join(' ')
  const cells = Array.from(row.cells, (cell) => cell ?? null)
  while (cells.length <= client!) cells.push(null)
  cells[client!] = full || null
  return { ...row, cells }
}

/**
 * Whose each row is, where a column says it. A name that stands once above several rows holds for them; where every row
 * has its own, one without a name is nobody's.
 */
export function namesOf({ rows, roles }: SheetTable): string[] | null {
  const written = rows.map(({ cells }) => textAt(cells, roles.client))
  const names = written.filter(Boolean)
  if (names.length === 0) return null
  if (new Set(names).size < names.length) return written
  let last = ''
  return written.map((name) => (last = name || last))
}

export const letterOf = (column: number): string =>
  (column >= 26 ? letterOf(Math.floor(column / 26) - 1) : '') + String.fromCharCode(65 + (column % 26))

export const columnAt = (letter: string): number =>
  [...letter.toUpperCase()].reduce((sum, one) => sum * 26 + one.charCodeAt(0) - 64, 0) - 1

export const textAt = (cells: Cell[], column: number | undefined) =>
  column === undefined ? '' : String(cells[column] ?? '').trim()

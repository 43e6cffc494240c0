import type { Cell } from '@/lib/import/cells'
import { inferColumnType } from '@/lib/import/dailyLogColumns'
import { columnsApart, headingOf, isFilled, letterOf, type Row, rowsBelow, withCell } from './layout'
import { readDay, readMonthDay, usualOrderOf } from './values'
import { type ColumnRole, columnsByRole } from './words'

export interface SheetCells {
  name: string
  rows: Cell[][]
}

export interface SheetTable {
  headers: string[]
  /** What stands above several headers; empty without such a row. */
  groups: string[]
  rows: Row[]
  /** The column of each role, as far as a header names it. The dates also answer without one. */
  roles: Partial<Record<ColumnRole, number>>
  /** Where another table begins: "column D", "row 12". */
  nextTable?: string
  /** A column of names that doesn't say whose the rows are. */
  namesNobody?: string
}

/** A total below the values, or below the meals of a day, is no value. */
const TOTALS =
  /^(?:(?:daily|weekly|day|week|grand|sub)[\s-]?)?(?:total|totals|average|avg|mean|sum|σύνολο|συνολο|μέσος όρος|μ\.?ο\.?|promedio)(?!\p{L})/iu

/** What a table is known by. "Height: 170" may stand in a note beside it. */
const MAKES_TABLE = ['date', 'exercise', 'food', 'supplement', 'dose', 'email', 'phone', 'birth'] as const

/** The table of a sheet. Of several side by side it is the first whose headers say what it is. */
export function readTable({ rows }: SheetCells): SheetTable | null {
  const places = columnsApart(rows)
  if (places.length < 2) return tableIn(rows)
  const tables = places.map(([first, last]) =>
    tableIn(rows.map((row) => row.slice(0, last + 1).fill(null, 0, Math.min(first, row.length)))),
  )
  const at = Math.max(
    0,
    tables.findIndex((table) => MAKES_TABLE.some((role) => table?.roles[role] !== undefined)),
  )
  const next = places[at + 1]
  const table = tables[at]
  return table && next ? { ...table, nextTable: `column ${letterOf(next[0])}` } : (table ?? null)
}

function tableIn(sheet: Cell[][]): SheetTable | null {
  const heading = headingOf(sheet)
  if (!heading) return null
  const { groups } = heading
  const named = columnsByRole(heading.headers)
  const { body, nextRow, nameAt } = rowsBelow(sheet, heading, named.date)
  // "Total 0% yoghurt" is eaten.
  const isTotal = (cells: Cell[]) =>
    [cells.findIndex(isFilled), named.meal, named.food].some((column) => {
      const rest = textAt(cells, column).replace(TOTALS, '')
      return rest !== textAt(cells, column) && (column !== named.food || !/[\p{L}\d]/u.test(rest))
    })
  let rows = body.filter(({ cells }) => cells.some(isFilled) && !isTotal(cells))
  let { headers } = heading
  const roles = { ...named, ...dateRoles(rows, named) }
  if (roles.surname !== undefined) rows = rows.map((row) => withFullName(row, roles))
  if (nameAt && roles.client === undefined) {
    roles.client = headers.length
    headers = [...headers, '']
    rows = rows.map((row) => ({ ...row, cells: withCell(row.cells, roles.client!, nameAt(row)) }))
  }
  const table = { headers, groups, rows, roles, ...(nextRow && { nextTable: `row ${nextRow}` }) }
  return { ...table, rows: withDaysBelow(table) }
}

/** Rows that are looked at to see what a column holds. */
export const SAMPLE_ROWS = 30

/** The days that a column holds; none when it is no column of days. */
export function daysIn(rows: SheetTable['rows'], column: number | undefined, isNamed = false): string[] {
  if (column === undefined) return []
  const cells = rows.slice(0, SAMPLE_ROWS).flatMap((row) => row.cells[column] ?? [])
  const order = usualOrderOf(cells)
  const days = cells.flatMap((cell) => {
    // "8/10" and "12.3" are days only below a header that says so.
    const open = isNamed || /\p{L}/u.test(String(cell)) ? readMonthDay(cell, order) : null
    return readDay(cell, order) ?? (open ? '9999' : [])
  })
  // Notes and sums may stand among the days of a column that is called so.
  return days.length * (isNamed ? 4 : 2) >= cells.length ? days : []
}

/** Nobody measured anybody for a spreadsheet then. */
const BIRTHDAYS_BEFORE = '2005'
const areBirthdays = (days: string[]) => (days.toSorted()[Math.floor(days.length / 2)] ?? '9999') < BIRTHDAYS_BEFORE

/** What may look like a day and is none: "8-12" repetitions, which spreadsheet programs take for the 8th of December. */
const NEVER_DATES = ['sets', 'reps', 'rir', 'rest', 'load', 'quantity', 'dose', 'height', 'phone'] as const

/** The day of each row: the column called so, else the first one of dates. Birthdays belong to the person. */
function dateRoles(rows: SheetTable['rows'], roles: SheetTable['roles']): SheetTable['roles'] {
  const named = daysIn(rows, roles.date, true)
  if (named.length > 0 && !areBirthdays(named)) return {}
  let { birth } = roles
  if (named.length > 0) birth ??= roles.date
  const width = Math.max(0, ...rows.slice(0, SAMPLE_ROWS).map(({ cells }) => cells.length))
  const others: (number | undefined)[] = [birth, ...NEVER_DATES.map((role) => roles[role])]
  for (let column = 0; column < width; column++) {
    const days = others.includes(column) ? [] : daysIn(rows, column)
    if (days.length > 0 && areBirthdays(days)) birth ??= column
    else if (days.length > 0) return { date: column, birth }
    // Measurements stand behind their day. Before it the rows may be counted.
    else if (
      rows.slice(0, SAMPLE_ROWS).some(({ cells }, at) => isNumber(cells[column]) && Number(cells[column]) !== at + 1)
    )
      break
  }
  return { date: named.length > 0 ? undefined : roles.date, birth }
}

const isNumber = (cell: Cell | undefined) => isFilled(cell) && !Number.isNaN(Number(String(cell).replace(',', '.')))

/** What most cells of a column hold: "n/a" among numbers is a gap. */
export function columnType({ rows }: Pick<SheetTable, 'rows'>, column: number) {
  const cells = rows.map(({ cells }) => cells[column]).filter(isFilled)
  const readable = cells.filter((cell) => inferColumnType([cell]) !== 'text')
  return readable.length * 2 > cells.length ? inferColumnType(readable) : 'text'
}

/** The column that says what was eaten, where each row is a part of a day. */
export function mealColumn({ rows, roles }: Pick<SheetTable, 'rows' | 'roles'>): number | undefined {
  return [roles.meal, roles.food].find(
    (column) =>
      column !== undefined && rows.slice(0, SAMPLE_ROWS).some(({ cells }) => /\p{L}/u.test(textAt(cells, column))),
  )
}

/** A day that stands once above several meals or people holds for them. */
function withDaysBelow(table: SheetTable): SheetTable['rows'] {
  const { rows, roles } = table
  const { date } = roles
  const part = mealColumn(table) ?? roles.client
  if (date === undefined || part === undefined) return rows
  const isOpen = ({ cells }: SheetTable['rows'][number]) => !isFilled(cells[date]) && isFilled(cells[part])
  if (rows.filter(isOpen).length * 3 < rows.length) return rows
  let last: Cell = null
  return rows.map((row) => {
    if (!isOpen(row)) last = row.cells[date] ?? null
    return isOpen(row) ? { ...row, cells: withCell(row.cells, date, last) } : row
  })
}

/** A given name and a surname in two columns are one name. */
function withFullName(row: Row, { client, surname }: SheetTable['roles']): Row {
  const full = [textAt(row.cells, client), textAt(row.cells, surname)].filter(Boolean).join(' ')
  return { ...row, cells: withCell(row.cells, client!, full || null) }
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

export const columnAt = (letter: string): number =>
  [...letter.toUpperCase()].reduce((sum, one) => sum * 26 + one.charCodeAt(0) - 64, 0) - 1

export const textAt = (cells: Cell[], column: number | undefined) =>
  column === undefined ? '' : String(cells[column] ?? '').trim()

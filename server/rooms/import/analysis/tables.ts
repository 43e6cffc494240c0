import type { Cell } from '@/lib/import/cells'
import { headerRowOf } from '@/lib/import/cells'
import { readDay, readMonthDay, usualOrderOf } from './values'
import { type ColumnRole, columnsByRole } from './words'

export interface SheetCells {
  name: string
  rows: Cell[][]
}

export interface SheetTable {
  headers: string[]
  rows: { cells: Cell[] /** As the spreadsheet counts, from 1. */; number: number }[]
  /** The column of each role, as far as a header names it. The dates also answer without one. */
  roles: Partial<Record<ColumnRole, number>>
  /** Where another table begins, behind an empty column. */
  nextTable?: string
  /** A column of names that doesn't say whose the rows are. */
  namesNobody?: string
}

const isFilled = (cell: Cell | undefined) => cell !== null && cell !== undefined && cell !== ''

/** A total below the values, or below the meals of a day, is no value. */
const TOTALS =
  /^(?:(?:daily|weekly|day|week|grand|sub)[\s-]?)?(?:total|totals|average|avg|mean|sum|σύνολο|συνολο|μέσος όρος|μ\.?ο\.?|promedio)(?!\p{L})/iu

/** The table of a sheet. Of several side by side it is the first whose headers say something. */
export function readTable({ rows }: SheetCells): SheetTable | null {
  const places = columnsApart(rows)
  if (places.length < 2) return tableIn(rows)
  const tables = places.map(([first, last]) =>
    tableIn(rows.map((row) => row.slice(0, last + 1).fill(null, 0, Math.min(first, row.length)))),
  )
  const at = Math.max(
    0,
    tables.findIndex((table) => table && Object.values(table.roles).some((column) => column !== undefined)),
  )
  const next = places[at + 1]
  const table = tables[at]
  return table && next ? { ...table, nextTable: letterOf(next[0]) } : (table ?? null)
}

/** The first and last columns of what stands side by side, with an empty column between. */
function columnsApart(rows: Cell[][]): [first: number, last: number][] {
  const used: boolean[] = []
  for (const row of rows.slice(Math.max(0, headerRowOf(rows)))) {
    for (let column = 0; column < row.length; column++) if (isFilled(row[column])) used[column] = true
  }
  const places: [number, number][] = []
  for (let column = 0; column < used.length; column++) {
    if (!used[column]) continue
    if (used[column - 1]) places.at(-1)![1] = column
    else places.push([column, column])
  }
  return places
}

function tableIn(rows: Cell[][]): SheetTable | null {
  const at = headerRowOf(rows)
  const head = rows[at]
  if (!head) return null
  const width = rows.reduce((most, row, index) => (index < at ? most : Math.max(most, row.length)), 0)
  const headers = Array.from({ length: width }, (_, column) => String(head[column] ?? '').trim())
  const roles = columnsByRole(headers)
  // "Total 0% yoghurt" is eaten.
  const isTotal = (cells: Cell[]) =>
    [cells.findIndex(isFilled), roles.meal, roles.food].some((column) => {
      const rest = textAt(cells, column).replace(TOTALS, '')
      return rest !== textAt(cells, column) && (column !== roles.food || !/[\p{L}\d]/u.test(rest))
    })
  const body = rows
    .map((cells, index) => ({ cells, number: index + 1 }))
    .slice(at + 1)
    .filter(({ cells }) => cells.some(isFilled) && !isTotal(cells))
  const table = { headers, rows: body, roles: { ...roles, ...dateRoles(body, roles) } }
  const named = roles.surname === undefined ? body : body.map((row) => withFullName(row, roles))
  return { ...table, rows: withDaysBelow({ ...table, rows: named }) }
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
  return days.length * 2 >= cells.length ? days : []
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
    return isOpen(row) ? { ...row, cells: row.cells.with(date, last) } : row
  })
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

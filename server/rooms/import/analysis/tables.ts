import {
  BODY_PART,
  IS_OF_OFFICE,
  MEMBER_SINCE,
  PLANNED,
  SAYS_DAY,
  SAYS_KIND,
  SUM_AT_END,
  TOTALS,
} from '@/data/import/headings'
import { type Cell, isFilled } from '@/lib/import/cells'
import { inferColumnType } from '@/lib/import/dailyLogColumns'
import { DATE_ORDERS, dayInTitle, isDay, readDay, swappedDays } from './dates'
import { type ColumnRole, columnsByRole, metricNamedIn, withMacrosSpelled } from './headings'
import {
  aloneIn,
  asText,
  clientAbove,
  headingOf,
  MAKES_TABLE,
  type Row,
  rowsBelow,
  type SheetCells,
  withCell,
} from './layout'
import { withJoined, withPairsApart, withPartsNamed, withPartsTogether, withUnitsBeside } from './pairs'

export type { SheetCells }

export interface SheetTable {
  headers: string[]
  /** What stands above several headers; empty without such a row. */
  groups: string[]
  rows: Row[]
  /** The column of each role, as far as a header names it. The dates also answer without one. */
  roles: Partial<Record<ColumnRole, number>>
  /** How many rows hold sums and averages, which measure no day. */
  totals: number
  /** What stands alone above it. */
  title?: string | undefined
  /** What stands around the table and is not read. */
  beside: string[]
  /** What stands alone in the rows above it. */
  above: string[]
  /** The title that alone says the day of the rows. */
  datedBy?: string
  /** Its headings are questions that nobody has answered yet. */
  isAsked?: boolean
  /** A column of names that doesn't say whose the rows are. */
  namesNobody?: string
}

/** "1870.5", "Average: 82 kg" */
const HAS_SUM = /(?:^|:\s*)-?\d[\d.,\s]*\D{0,5}$/

/** The table of a sheet, with what each row means. */
export function readTable(sheet: SheetCells): SheetTable | null {
  const heading = headingOf(sheet.rows)
  if (!heading) return null
  const { groups } = heading
  const { body, nameAt } = rowsBelow(sheet, heading)
  const used = new Set<number>()
  for (const { cells } of body) cells.forEach((cell, column) => isFilled(cell) && used.add(column))
  const written = withMacrosSpelled(heading.headers)
  // An empty "Phone" is none beside a filled "Mobile".
  const named = columnsByRole(written.map((header, column) => (used.has(column) ? header : '')))
  const kind = heading.headers.findIndex((header) => SAYS_KIND.test(header))
  // "Total 0% yoghurt" is eaten, Sum Wong is a client, and "Average sleep per night" may be a question.
  const isTotal = (cells: Cell[]) =>
    PLANNED.test(textAt(cells, kind)) ||
    SUM_AT_END.test(textAt(cells, kind)) ||
    [cells.findIndex(isFilled), named.meal, named.food].some((column) => {
      const rest = textAt(cells, column).replace(TOTALS, '').replace(PLANNED, '')
      const isThing = (column === named.food || named.date === undefined) && metricNamedIn(rest) === null
      return rest !== textAt(cells, column) && !isThing && cells.some((cell) => HAS_SUM.test(`${cell}`))
    })
  const part = heading.headers.findIndex((header) => BODY_PART.test(header))
  const ofWhole = body.filter(({ cells }) => TOTALS.test(textAt(cells, part)))
  const filled = (ofWhole.length > 0 ? ofWhole : body).filter(({ cells }) => cells.some(isFilled))
  const totals = new Set(filled.filter(({ cells }) => isTotal(cells)))
  let { headers, rows } = withPartsNamed(
    withPartsTogether(withUnitsBeside({ headers: written, rows: filled.filter((row) => !totals.has(row)) })),
  )
  const roles = { ...named, ...dateRoles(rows, named, headers) }
  if (roles.date !== undefined) ({ headers, rows } = withPairsApart({ headers, rows }))
  rows = withDaysSwappedBack(withDaysSwappedBack(rows, roles.date, true), roles.birth, false)
  // Whoever has no mobile may have another number of their own.
  for (const role of ['phone', 'email'] as const) {
    const others = columnsByRole(headers.map((header, column) => (column === roles[role] ? '' : header)))
    rows = withJoined(rows, roles[role], others[role], (own, other) => (isFilled(own) ? null : other))
  }
  rows = withJoined(rows, roles.client, roles.surname, (given, surname) => [given, surname].filter(isFilled).join(' '))
  if (nameAt && roles.client === undefined) {
    roles.client = headers.length
    headers = [...headers, '']
    rows = rows.map((row) => ({ ...row, cells: withCell(row.cells, roles.client!, nameAt(row)) }))
  }
  // A title says nothing that could be lost; "Goal: 75 kg" does.
  const above = sheet.rows.slice(0, Math.max(0, heading.at - Number(groups.length > 0)))
  const isNote = (row: Cell[]) => row.filter(isFilled).length > 1 && !clientAbove([row]) && asText(row) !== sheet.title
  const beside = [...(sheet.beside ?? []), ...above.filter(isNote).map(asText)]
  const held = withDaysHeld({ headers, rows, roles }, [sheet.title, sheet.name])
  return { ...held, groups, totals: totals.size, title: sheet.title, beside, above: above.map(aloneIn) }
}

/** Rows that are looked at to see what a column holds. */
export const SAMPLE_ROWS = 30

/** The days that a column holds; none when it is no column of days. */
export function daysIn(rows: SheetTable['rows'], column: number | undefined, isNamed = false): Cell[] {
  if (column === undefined) return []
  const cells = rows.slice(0, SAMPLE_ROWS).flatMap((row) => row.cells[column] ?? [])
  // "8/10" and "12.3" are days only below a header that says so.
  const days = cells.filter((cell) => isDay(cell, isNamed || /\p{L}/u.test(String(cell))))
  // Notes and sums may stand among the days of a column that is called so.
  return days.length * (isNamed ? 4 : 2) >= cells.length ? days : []
}

/** Nobody measured anybody for a spreadsheet then. */
const BIRTHDAYS_BEFORE = '2005'
const areBirthdays = (cells: Cell[]) => {
  // "27-01-04" may be a day of this winter.
  const latest = (cell: Cell) => DATE_ORDERS.map((order) => readDay(cell, order) ?? '').toSorted()[2]
  const days = cells.map((cell) => latest(cell) || '9999').toSorted()
  return (days[Math.floor(days.length / 2)] ?? '9999') < BIRTHDAYS_BEFORE
}

/** What may look like a day and is none: "8-12" repetitions, which spreadsheet programs take for the 8th of December. */
const NEVER_DATES = ['sets', 'reps', 'rir', 'rest', 'load', 'quantity', 'dose', 'height', 'phone'] as const

/**
 * The day of each row: the column called so, else one of days that is headed as a date, else any other, and last the one
 * since when somebody is a client. Birthdays belong to the person.
 */
function dateRoles(rows: Row[], roles: SheetTable['roles'], headers: string[]): SheetTable['roles'] {
  const named = daysIn(rows, roles.date, true)
  if (named.length > 0 && !areBirthdays(named)) return {}
  const others = [roles.birth, ...NEVER_DATES.map((role) => roles[role])]
  const found = headers.flatMap((header, column) => {
    const isNone = others.includes(column) || IS_OF_OFFICE.test(header)
    const days = isNone ? [] : daysIn(rows, column, SAYS_DAY.test(header))
    const rank = MEMBER_SINCE.test(header) ? 2 : Number(!SAYS_DAY.test(header))
    return days.length > 0 ? { header, column, rank, isBirth: areBirthdays(days) } : []
  })
  const birth = roles.birth ?? found.find(({ isBirth }) => isBirth)?.column
  const [date] = found.filter(({ isBirth }) => !isBirth).toSorted((a, b) => a.rank - b.rank)
  if (!date) return { date: named.length > 0 ? undefined : roles.date, birth }
  // A night counts for the day on which it ends.
  const isNight =
    /^end(?: time)?$/i.test(headers[date.column + 1] ?? '') && headers.some((header) => /sleep/i.test(header))
  return { date: date.column + Number(isNight), birth }
}

/** A dash says that there is no value. */
export const NOTHING = /^[-–—]+$/

/** What most cells of a column hold: "away" among numbers is a gap. */
export function columnType({ rows }: Pick<SheetTable, 'rows'>, column: number) {
  const cells = rows.map(({ cells }) => cells[column]).filter((cell) => isFilled(cell) && !NOTHING.test(String(cell)))
  const readable = cells.filter((cell) => inferColumnType([cell]) !== 'text')
  return readable.length * 2 > cells.length ? inferColumnType(readable) : 'text'
}

/** The column that says what was eaten, where each row is a part of a day. */
export const mealColumn = ({ roles }: Pick<SheetTable, 'roles'>) => roles.meal ?? roles.food

/**
 * A day that stands once holds for the rows below it: alone in a row or in a title, where these name none of their own, or
 * beside the first of several meals or people.
 */
function withDaysHeld(
  { headers, rows, roles }: Pick<SheetTable, 'headers' | 'rows' | 'roles'>,
  titles: (string | undefined)[],
): Pick<SheetTable, 'headers' | 'rows' | 'roles' | 'datedBy'> {
  const date = roles.date ?? headers.length
  const part = roles.date === undefined ? -1 : (mealColumn({ roles }) ?? roles.client ?? -1)
  const dayAlone = ({ cells }: Row) => (isDay(aloneIn(cells)) ? aloneIn(cells) : null)
  const others = rows.filter((row) => !dayAlone(row))
  const isAbove = others.length > 0 && others.length < rows.length && !others.some(({ cells }) => isDay(cells[date]))
  const titled = titles.find(dayInTitle)
  // One row a person: a list of foods or contacts has no day.
  const isTitled =
    titled !== undefined && roles.client !== undefined && !MAKES_TABLE.some((role) => roles[role] !== undefined)
  const isOpen = ({ cells }: Row) => isAbove || isTitled || (!isFilled(cells[date]) && isFilled(cells[part]))
  if (!isAbove && !(rows.filter(isOpen).length / rows.length >= 1 / 3)) return { headers, rows, roles }
  let last: Cell = dayInTitle(titled) ?? null
  const held = rows.flatMap((row) => {
    const day = isAbove ? dayAlone(row) : null
    if (day || !isOpen(row)) last = day ?? row.cells[date] ?? null
    return day ? [] : { ...row, cells: withCell(row.cells, date, last) }
  })
  return {
    headers: roles.date === undefined ? [...headers, 'Date'] : headers,
    rows: held,
    roles: { ...roles, date },
    ...(isTitled && !isAbove && { datedBy: titled }),
  }
}

function withDaysSwappedBack(rows: Row[], column: number | undefined, isOrdered: boolean): Row[] {
  if (column === undefined) return rows
  const days = rows.map(({ cells }) => cells[column])
  const swapped = swappedDays(days, isOrdered)
  return rows.map((row, at) => {
    const day = swapped?.get(days[at] ?? null)
    return day ? { ...row, cells: row.cells.with(column, day) } : row
  })
}

/**
 * Whose each row is, where a column says it. A name that stands once above several rows holds for them; where every row
 * has its own, one without a name is nobody's.
 */
export function namesOf({ rows, roles }: SheetTable): string[] | null {
  const written = rows.map(({ cells }) => textAt(cells, roles.client))
  const names = written.filter(Boolean)
  if (names.length === 0) return null
  const isOnceAbove = new Set(names).size === names.length && written.length >= names.length * 2
  if (!isOnceAbove) return written
  let last = ''
  return written.map((name) => (last = name || last))
}

export const columnAt = (letter: string): number =>
  [...letter.toUpperCase()].reduce((sum, one) => sum * 26 + one.charCodeAt(0) - 64, 0) - 1

export const textAt = (cells: Cell[], column: number | undefined) =>
  column === undefined ? '' : String(cells[column] ?? '').trim()

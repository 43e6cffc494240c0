import { PLANNED, UNIT_NAMES, WHOLE_ROLES } from '@/data/import/headings'
import { type Cell, type CellSheet, headerRowOf, isFilled, letterOf } from '@/lib/import/cells'
import { isPersonName } from '../names'
import { saysNobody } from '../titles'
import { isDay } from './dates'
import { type ColumnRole, columnsByRole, isHeadingOf } from './headings'
import { unitToken } from './units'

/** A table as it stands in a sheet, with the title above it. */
export interface SheetCells extends CellSheet {
  /** Which of several tables of the sheet it is. */
  part?: string
  /** The rows' numbers in the spreadsheet, where they don't simply count from 1. */
  numbers?: number[]
  /** What stands around the tables and is not read. */
  beside?: string[]
  /** What stands alone above the table. */
  title?: string
  /** The heading of values that only a title can name: "Weekly weights" */
  unnamed?: string
  /** Whose the sheet is, where it says so above its tables. */
  client?: string
}

/** With a value in a column, also behind the last filled cell. */
export function withCell(cells: Cell[], column: number, value: Cell): Cell[] {
  const longer = Array.from({ length: Math.max(cells.length, column + 1) }, (_, at) => cells[at] ?? null)
  longer[column] = value
  return longer
}

export const numberOf = ({ numbers }: SheetCells, at: number) => numbers?.[at] ?? at + 1
export const rowsOf = (sheet: SheetCells): Row[] =>
  sheet.rows.map((cells, at) => ({ cells, number: numberOf(sheet, at) }))
export const withRows = (sheet: SheetCells, rows: Row[]): SheetCells => ({
  ...sheet,
  rows: rows.map(({ cells }) => cells),
  numbers: rows.map(({ number }) => number),
})

const textsOf = (row: Cell[] = []) => row.map((cell) => String(cell ?? '').trim())
export const asText = (row: Cell[]) => row.filter(isFilled).join(' ')
/** What stands alone in a row. */
export const aloneIn = (row: Cell[]) => (row.filter(isFilled).length === 1 ? asText(row).trim() : '')

/** Blocks of one plan may have other headings, and still belong together. */
const KEEPS_TOGETHER: ColumnRole[] = ['exercise', 'meal', 'food', 'supplement']

/** What a table is known by. "Height: 170" may stand in a note beside it. */
export const MAKES_TABLE: ColumnRole[] = [...KEEPS_TOGETHER, 'date', 'dose', 'email', 'phone', 'birth']

/** More than that in one sheet is no work of a person. */
const MOST_TABLES = 12

/** The tables of a sheet, side by side and below each other, each as if it stood alone. */
export function tablesApart({ name, rows }: CellSheet): SheetCells[] {
  const places = columnsApart(rows)
  const apart = places.map(([first, last, names]) => {
    const own = places.length < 2 ? rows : rows.map((row) => row.slice(0, last + 1).fill(null, names, first))
    const heading = headingOf(own)
    const roles = columnsByRole(heading?.headers ?? [])
    const isTable = MAKES_TABLE.some((role) => roles[role] !== undefined)
    const part = titleAbove(own, heading?.at ?? 0) || `column ${letterOf(first)}`
    return { rows: own, part, heading, isTable }
  })
  const tables = apart.some(({ isTable }) => isTable) ? apart.filter(({ isTable }) => isTable) : apart.slice(0, 1)
  const beside = apart
    .filter((one) => !tables.includes(one))
    .flatMap((one) => one.rows.flatMap((row) => (row.some(isFilled) ? asText(row) : [])))
  const found = tables.flatMap((one) => tablesBelow(one.rows, one.heading).map((table) => ({ ...one, ...table })))
  if (found.length === 0) return [{ name, rows }]
  let client: string | undefined
  return found.map(({ rows: own, from, part, heading }, at) => {
    const above = own.slice(0, Math.max(0, heading?.at ?? 0))
    client = clientAbove(above) ?? client
    const title = above.find((row) => aloneIn(row) || isTitle(textsOf(row), heading?.headers ?? []))
    const sheet: SheetCells = {
      name,
      rows: own,
      ...(client && { client }),
      ...(title && { title: asText(title) }),
      ...(found.length > 1 && { part }),
      ...(from > 0 && { numbers: own.map((_, index) => from + index + 1) }),
      ...(at === 0 && beside.length > 0 && { beside }),
    }
    return sheet
  })
}

/** The first and last columns of what stands side by side, and how many columns of names at the left are theirs too. */
function columnsApart(rows: Cell[][]): [first: number, last: number, names: number][] {
  const used: boolean[] = []
  const head = Math.max(0, headRow(rows))
  const heads = textsOf(rows[head])
  for (const row of rows.slice(head)) {
    for (let column = 0; column < row.length; column++) if (isFilled(row[column])) used[column] = true
  }
  const names = isHeadingOf(heads[0] ?? '', ['client']) && isHeadingOf(heads[1] ?? '', ['date']) ? 1 : 0
  const places: [number, number, number][] = []
  for (let column = 0; column < used.length; column++) {
    if (!used[column]) continue
    // One column is no table yet: the days may stand a little apart from their values.
    const isAlone = places.length === 1 && places[0]![0] === places[0]![1]
    // "Name, Date, Weight, Date, Waist" are two tables also without an empty column between them.
    const isAgain = heads[column] === heads[places.at(-1)?.[0] || names] && isHeadingOf(heads[column]!, MAKES_TABLE)
    if ((used[column - 1] && !isAgain) || isAlone || places.length === MOST_TABLES) places.at(-1)![1] = column
    else places.push([column, column, isAgain ? names : 0])
  }
  return places
}

/** Several texts, and none of them a value. */
const areTexts = (row: Cell[]) =>
  row.filter(isFilled).length > 1 && !row.some((cell) => /^[\d+-]|@/.test(String(cell ?? '')))

const isHead = (row: Cell[]) => areTexts(row) && textsOf(row).some((text) => isHeadingOf(text, MAKES_TABLE))

/** Whatever its headings say, days stand below one of them, and no word below the first. */
function isAboveDays(row: Cell[], next: Cell[] = []): boolean {
  const first = next[row.findIndex(isFilled)]
  const isValue = !isFilled(first) || isDay(first, true) || /^[\d+-]/.test(String(first))
  return isValue && areTexts(row) && row.some((cell, column) => isFilled(cell) && isDay(next[column], true))
}

/** Rows that may stand above a table. */
const MOST_ABOVE = 30

/** Days side by side, with their values below them. */
const isRowOfDays = (row: Cell[], next: Cell[] = []) =>
  row.filter((cell) => isDay(cell)).length > 1 && next.some((cell) => /^[\d.,]+$/.test(String(cell ?? '')))

/** The first row of headings. What is narrower and stands above them is a legend, or says whose the table is. */
function headRow(rows: Cell[][]): number {
  const wide = headerRowOf(rows)
  const known = rows
    .slice(0, MOST_ABOVE)
    .findIndex((row, at) => (isHead(row) && rows[at + 1]?.some(isFilled)) || isAboveDays(row, rows[at + 1]))
  const days = rows.slice(0, wide + 1).findIndex((row, at) => isRowOfDays(row, rows[at + 1]))
  if (days >= 0) return days
  return known >= 0 ? known : wide
}

/** Whom the rows above a table name: "Client: Anna Berg", in one cell or in two. */
export function clientAbove(rows: Cell[][]): string | undefined {
  return rows
    .flatMap((row) => {
      const texts = textsOf(row)
        .flatMap((text) => text.split(/(?<=:)\s+/))
        .filter(Boolean)
      const at = texts.findIndex((text) => isHeadingOf(text, ['client']))
      const name = texts[at + 1] ?? ''
      // "Name:" without one says that it is nobody's of those above.
      const isSaid = texts[at]?.endsWith(':') ? /\p{L}|^$/u.test(name) : isPersonName(name)
      return at >= 0 && isSaid ? name : []
    })
    .at(-1)
}

/** Tables below each other: one begins where other headings stand than those above. */
function tablesBelow(rows: Cell[][], heading: Heading | null) {
  const heads = [Math.max(0, headRow(rows))]
  const hasDays = isRowOfDays(rows[heads[0]!] ?? [], rows[heads[0]! + 1])
  for (let at = heads[0]! + 1; at < rows.length && heads.length < MOST_TABLES; at++) {
    if (hasDays && isRowOfDays(rows[at]!, rows[at + 1])) heads.push(at)
    const isNamed = isAboveDays(rows[at]!, rows[at + 1]) && titleAbove(rows, at) !== ''
    if (hasDays || !(isNamed || (isHead(rows[at]!) && rows[at + 1]?.some(isFilled)))) continue
    // Right below a heading stands its second row.
    if (at > heads.at(-1)! + 1 && !isSameTable(rows[heads.at(-1)!]!, rows[at]!)) heads.push(at)
  }
  if (heads.length < 2) return [{ rows, from: 0, heading }]
  const starts = heads.map((head, index) => {
    if (index === 0) return 0
    // A title belongs to the table below it.
    const above = rows.findLastIndex((row, at) => at < head && row.some(isFilled))
    const start = rows[above]!.filter(isFilled).length === 1 ? above : head
    // So does what stands between an empty row and its heading: "Name: Anna Berg", "Height 168".
    const gap = rows.findLastIndex((row, at) => at < start && !row.some(isFilled))
    const isAbove = gap > heads[index - 1]! && !rows.slice(gap, start).some((row) => row.some((cell) => isDay(cell)))
    return isAbove ? gap + 1 : start
  })
  return starts.map((from, index) => {
    const own = rows.slice(from, starts[index + 1])
    const part = titleAbove(rows, heads[index]!) || `row ${heads[index]! + 1}`
    return { rows: own, from, part, heading: headingOf(own) }
  })
}

/** Whether two headings are one that comes again, or head the blocks of one plan. */
function isSameTable(one: Cell[], other: Cell[]): boolean {
  const [first, second] = [textsOf(one), textsOf(other)]
  const [above, below] = [columnsByRole(first), columnsByRole(second)]
  return (
    first.join('\n') === second.join('\n') ||
    KEEPS_TOGETHER.some((role) => above[role] !== undefined && below[role] !== undefined)
  )
}

export interface Heading {
  headers: string[]
  /** What stands above several headers: "Arm" above "L" and "R". */
  groups: string[]
  /** The row of the headers, -1 for none, and the first one below them. */
  at: number
  below: number
}

const UNITS = new Set(UNIT_NAMES.values())
/** "78 kg" and "(1.2)" stand above a table, and head no columns; "100 g" may. */
const IS_VALUE = /^(?!100\s?\p{L})\(?[\d.,]+\s?(?:\p{L}{1,3}|%)?\)?$|:$|:\s/u

const isUnit = (text: string) => UNITS.has(unitToken(text))
/** "(lb)" and "in", also beside "(mm/dd/yy)". */
const isUnits = (texts: string[]) => texts.every((text) => !text || isUnit(text) || /^\(.*\)$|^[ymd./-]+$/i.test(text))

/** "Weight log, Anna Berg" begins above the days or names, which belong to no group. */
function isTitle(above: string[], headers: string[]): boolean {
  const first = headers.findIndex(Boolean)
  const isOther = above[first] !== headers[first] && !above.some((text) => IS_VALUE.test(text))
  return Boolean(above[first]) && isOther && isHeadingOf(headers[first]!, [...WHOLE_ROLES])
}

/** "Exercise" stands beside the weeks, and "Sets" and "Reps" below each of them, with what else the coach notes there. */
const isAboveSets = (upper: string[], lower: string[]) => {
  const { exercise } = columnsByRole(upper)
  const isBelow = exercise !== undefined && ['', upper[exercise]].includes(lower[exercise] ?? '')
  return isBelow && lower.some((text) => isHeadingOf(text, ['sets', 'reps']))
}

function headingOfSets(upper: string[], lower: string[], width: number, at: number): Heading {
  let group = ''
  const columns = Array.from({ length: width }, (_, column) => column)
  const above = columns.map((column) => (group = upper[column] || group))
  const groups = columns.map((column) => (lower[column] ? above[column]! : ''))
  return { headers: columns.map((column) => lower[column] || upper[column] || ''), groups, at, below: at + 2 }
}

/** The headers, which may take two rows: groups above them, or units below. */
export function headingOf(rows: Cell[][]): Heading | null {
  const first = headRow(rows)
  const top = rows[first]
  if (!top) return null
  const next = rows.slice(first + 1).find((row) => row.some(isFilled))
  // Where a day stands in the first row as it does below, there are no headings.
  if (top.some((cell, column) => isDay(cell) && isDay(next?.[column])))
    return { headers: top.map(() => ''), groups: [], at: -1, below: first }
  const [upper, lower] = [textsOf(top), textsOf(rows[first + 1])]
  const width = rows.reduce((most, row) => Math.max(most, row.length), 0)
  if (isAboveSets(upper, lower)) return headingOfSets(upper, lower, width, first)
  const isWords = lower.every((text) => !/^[\d+-]/.test(text))
  const date = columnsByRole(upper).date
  // "Date" may stand above, below, or in a merged cell in both.
  const isHeadedBelow =
    date === undefined
      ? columnsByRole(lower).date !== undefined
      : !isUnits(lower) && lower.filter(Boolean).length > 1 && ['', upper[date]].includes(lower[date] ?? '')
  const at = isWords && isHeadedBelow ? first + 1 : first

  const names = at > first ? lower : upper
  const above = textsOf(rows[at - 1])
  // "Client: Anna Berg" and "Week of 7/12/2026" stand above the table, and head no columns.
  const isBeside = above.some((text) => IS_VALUE.test(text)) || isTitle(above, names)
  const isGrouped = above.filter(Boolean).length > 1 && !isBeside
  let group = ''
  const groups = Array.from({ length: isGrouped ? width : 0 }, (_, column) => (group = above[column] || group))

  const units = textsOf(rows[at + 1])
  const hasUnits = isUnits(units)
  const headers = Array.from({ length: width }, (_, column) => {
    const unit = hasUnits ? units[column]?.replace(/[()[\]]/g, '') : ''
    return unit ? `${names[column] ?? ''} (${unit})` : (names[column] ?? '')
  })
  return { headers, groups, at, below: hasUnits ? at + 2 : at + 1 }
}

export interface Row {
  cells: Cell[]
  /** As the spreadsheet counts, from 1. */
  number: number
}

/** The text that stands alone in the last filled row above another. */
export function titleAbove(rows: Cell[][], at: number): string {
  return aloneIn(rows.findLast((row, index) => index < at && row.some(isFilled)) ?? [])
}

/** Whose the rows below a row are; an empty name for nobody. */
interface Named {
  name: string
  number: number
}

/** "Petra Lind" alone in a row, and below it her days. */
function namesBetween(body: Row[]): Named[] {
  const isName = ({ cells }: Row) => isPersonName(aloneIn(cells))
  const named = body.filter(isName)
  const first = body.find(({ cells }) => cells.some(isFilled))
  if (named.length < 2 || named[0] !== first) return []
  // In a list the others have their names in the same column.
  const column = first!.cells.findIndex(isFilled)
  const isList = body.some((row) => !isName(row) && isPersonName(String(row.cells[column] ?? '')))
  return isList ? [] : named.map(({ cells, number }) => ({ name: asText(cells), number }))
}

/** What stands above each heading that comes again: "December" below "Anna Berg" is hers, a block without a title nobody's. */
function namesAbove(rows: Row[], isHead: (row: Row) => boolean): Named[] {
  const names: Named[] = []
  let between: Cell[][] = []
  for (const row of rows) {
    if (isHead(row)) {
      const title = clientAbove(between) ?? titleAbove(between, between.length)
      const name = saysNobody(title) && title ? (names.at(-1)?.name ?? '') : title
      // What stands below "Target" was measured of nobody.
      names.push({ name: PLANNED.test(title) ? 'n/a' : name, number: row.number })
      between = []
    } else between.push(row.cells)
  }
  return names
}

/** Whether rows hold exercises or foods, and no day on which they were done or eaten. */
export function isPlanned(headers: string[], body: Row[]): boolean {
  const { exercise, food, date = -1 } = columnsByRole(headers)
  const isNamed = body.some(({ cells }) => /\p{L}{3}/u.test(String(cells[exercise ?? food ?? -1] ?? '')))
  return isNamed && ![...headers, ...body.map(({ cells }) => cells[date])].some((cell) => isDay(cell))
}

/** The rows below a heading, which may come again, and whose they are where a name stands above them. */
export function rowsBelow(sheet: SheetCells, { at, below }: Heading) {
  const rows = rowsOf(sheet)
  const isHead = ({ cells }: Row) => sheet.rows[at]?.every((cell, column) => cells[column] === cell) ?? false
  const body = rows.slice(below)
  // What stands alone between exercises or foods names a workout, a day or a meal, and nobody.
  if (isPlanned(textsOf(sheet.rows[at]), body)) return { body: body.filter((row) => !isHead(row)) }
  const names = body.some(isHead) ? namesAbove(rows, isHead) : namesBetween(body)
  if (!names.some(({ name }) => name))
    return { body: body.filter((row) => !isHead(row)), nameAt: sheet.client ? () => sheet.client! : undefined }
  const isTitle = (row: Row) =>
    isHead(row) || (aloneIn(row.cells) ? !isDay(aloneIn(row.cells)) : clientAbove([row.cells]))
  return {
    body: body.filter((row) => !isTitle(row)),
    nameAt: (row: Row) => names.findLast(({ number }) => number < row.number)!.name,
  }
}

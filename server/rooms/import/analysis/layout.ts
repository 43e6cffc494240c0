import { type Cell, headerRowOf } from '@/lib/import/cells'
import { isPersonName } from '../people'
import { unitToken } from './values'
import { columnsByRole } from './words'

export const isFilled = (cell: Cell | undefined) => cell !== null && cell !== undefined && cell !== ''

export const letterOf = (column: number): string =>
  (column >= 26 ? letterOf(Math.floor(column / 26) - 1) : '') + String.fromCharCode(65 + (column % 26))

/** With a value in a column, also behind the last filled cell. */
export function withCell(cells: Cell[], column: number, value: Cell): Cell[] {
  const longer = Array.from({ length: Math.max(cells.length, column + 1) }, (_, at) => cells[at] ?? null)
  longer[column] = value
  return longer
}

/** The first and last columns of what stands side by side, with an empty column between. */
export function columnsApart(rows: Cell[][]): [first: number, last: number][] {
  const used: boolean[] = []
  for (const row of rows.slice(Math.max(0, headerRowOf(rows)))) {
    for (let column = 0; column < row.length; column++) if (isFilled(row[column])) used[column] = true
  }
  const places: [number, number][] = []
  for (let column = 0; column < used.length; column++) {
    if (!used[column]) continue
    // One column is no table yet: the days may stand a little apart from their values.
    const isAlone = places.length === 1 && places[0]![0] === places[0]![1]
    if (used[column - 1] || isAlone) places.at(-1)![1] = column
    else places.push([column, column])
  }
  return places
}

export interface Heading {
  headers: string[]
  /** What stands above several headers: "Arm" above "L" and "R". */
  groups: string[]
  /** The row of the headers, and the first one below them. */
  at: number
  below: number
}

const UNITS = new Set('kg lb g mg cm mm m in km l ml h min kcal kj % bpm steps'.split(' '))
const textsOf = (row: Cell[] = []) => row.map((cell) => String(cell ?? '').trim())

const isUnits = (texts: string[]) =>
  texts.some(Boolean) && texts.every((text) => !text || UNITS.has(unitToken(text.replace(/[()[\]]/g, ''))))

/** The headers, which may take two rows: groups above them, or units below. */
export function headingOf(rows: Cell[][]): Heading | null {
  const first = headerRowOf(rows)
  if (!rows[first]) return null
  const [upper, lower] = [textsOf(rows[first]), textsOf(rows[first + 1])]
  const isWords = lower.every((text) => !/^[\d+-]/.test(text))
  const date = columnsByRole(upper).date
  // "Date" may stand above, below, or in a merged cell in both.
  const isHeadedBelow =
    date === undefined
      ? columnsByRole(lower).date !== undefined
      : !isUnits(lower) && lower.filter(Boolean).length > 1 && ['', upper[date]].includes(lower[date] ?? '')
  const at = isWords && isHeadedBelow ? first + 1 : first

  const width = rows.reduce((most, row, index) => (index < at ? most : Math.max(most, row.length)), 0)
  const above = textsOf(rows[at - 1])
  const isGrouped = above.filter(Boolean).length > 1
  let group = ''
  const groups = Array.from({ length: isGrouped ? width : 0 }, (_, column) => (group = above[column] || group))

  const units = textsOf(rows[at + 1])
  const hasUnits = isUnits(units)
  const names = at > first ? lower.map((text, column) => text || (column === date && upper[column]) || '') : upper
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
function titleAbove(rows: Cell[][], at: number): string {
  const above = rows.slice(0, at).findLast((row) => row.some(isFilled)) ?? []
  const filled = above.filter(isFilled)
  return filled.length === 1 ? String(filled[0]).trim() : ''
}

/**
 * The rows below a heading that names its date. The same headers may come again, below the name of another client. Other
 * headers begin another table.
 */
export function rowsBelow(rows: Cell[][], { at, below }: Heading, date: number | undefined) {
  const body = rows.map((cells, index): Row => ({ cells, number: index + 1 })).slice(below)
  const head = textsOf(rows[at])
  const isHead = ({ cells }: Row) =>
    date !== undefined && head[date] !== '' && String(cells[date] ?? '').trim() === head[date]
  const again = body.filter(isHead)
  if (again.length === 0) return { body }

  const other = again.find(({ cells }) => textsOf(cells).join('\n') !== head.join('\n'))
  const own = other ? body.slice(0, body.indexOf(other)) : body
  const heads = [at, ...own.filter(isHead).map(({ number }) => number - 1)]
  const titles = heads.map((row) => titleAbove(rows, row))
  const hasNames = heads.length > 1 && titles.every(isPersonName)
  return {
    body: own.filter((row) => !isHead(row) && !(hasNames && row.cells.filter(isFilled).length === 1)),
    nextRow: other?.number,
    /** Whose each row is, as the titles say. */
    nameAt: hasNames ? (row: Row) => titles[heads.findLastIndex((start) => start < row.number)]! : undefined,
  }
}

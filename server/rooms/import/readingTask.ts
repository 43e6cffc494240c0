import { type Cell, isFilled, readCells } from '@/lib/import/cells'
import { withDaysDown } from './analysis/across'
import { rowsOf, type SheetCells, tablesApart, withRows } from './analysis/layout'
import { mealsDown } from './analysis/plans'
import { programsApart } from './analysis/program'

const MOST_CELLS = 2_000_000
/** A hundred clients for four years. What looks through all rows at once takes half a second for so many. */
const MOST_ROWS = 150_000
/** As many as a coach can confirm. */
const MOST_SHEETS = 500
const MOST_COLUMNS = 2000
/** As long as spreadsheet programs allow. */
const LONGEST_CELL = 32_767

/** Runs in a thread of its own. */
export default async function readSheets({ bytes, name }: { bytes: Uint8Array; name: string }): Promise<SheetCells[]> {
  const sheets = (await readCells(bytes, name))
    .flatMap(tablesApart)
    .flatMap(programsApart)
    .map(mealsDown)
    .map(withoutFarRows)
    .map(withDaysDown)
  const count = sheets.reduce((sum, { rows }) => sum + rows.reduce((cells, row) => cells + row.length, 0), 0)
  const rows = sheets.reduce((sum, one) => sum + one.rows.length, 0)
  if (rows > MOST_ROWS) throw new Error(`This file has more than ${MOST_ROWS.toLocaleString('en')} rows. Split it up.`)
  if (count > MOST_CELLS) throw new Error('This file has too many cells. Split it up.')
  if (sheets.length > MOST_SHEETS) throw new Error(`This file has more than ${MOST_SHEETS} tables. Split it up.`)
  return sheets.map(withinBounds)
}

/** A cell that strayed to the last row makes no long table. */
function withoutFarRows(sheet: SheetCells): SheetCells {
  return sheet.rows.length > MOST_ROWS
    ? withRows(
        sheet,
        rowsOf(sheet).filter(({ cells }) => cells.some(isFilled)),
      )
    : sheet
}

/** A cell that strayed to the far right makes no wide table. */
function withinBounds(sheet: SheetCells): SheetCells {
  const { name, rows } = sheet
  const used = new Set(rows.flatMap((row) => row.flatMap((cell, column) => (isFilled(cell) ? [column] : []))))
  if (used.size > MOST_COLUMNS) throw new Error(`"${name}" has more than ${MOST_COLUMNS} columns. Split it up.`)
  const cut = (cell: Cell) => (typeof cell === 'string' ? cell.slice(0, LONGEST_CELL) : cell)
  return { ...sheet, rows: rows.map((row) => row.slice(0, MOST_COLUMNS).map(cut)) }
}

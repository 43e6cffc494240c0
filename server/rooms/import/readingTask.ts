import { readCells } from '@/lib/import/cells'
import { type SheetCells, tablesApart } from './analysis/layout'

const MOST_CELLS = 2_000_000

/** Runs in a thread of its own. */
export default async function readSheets({ bytes, name }: { bytes: Uint8Array; name: string }): Promise<SheetCells[]> {
  const sheets = (await readCells(bytes, name)).flatMap(tablesApart)
  const count = sheets.reduce((sum, { rows }) => sum + rows.reduce((cells, row) => cells + row.length, 0), 0)
  if (count > MOST_CELLS) throw new Error('This file has too many cells. Split it up.')
  return sheets
}

import { readFile } from 'node:fs/promises'
import { inThread } from '../../inThread'
import type { Store } from '../../store'
import type { SheetCells } from './analysis/tables'
import { type ImportRow, readFiles } from './records'
import type { Steps } from './steps'

/** The cells of an uploaded file. */
export const readUpload = async (path: string, name: string) =>
  inThread<unknown, SheetCells[]>(
    new URL('./readingTask.ts', import.meta.url),
    { bytes: await readFile(path), name },
    { seconds: 30, megabytes: 512, letters: 50_000_000 },
  )

/** About a megabyte, which is written within a hundredth of a second. */
const CELLS_IN_A_PART = 50_000

/** Keeps the cells of a file for its previews. */
export function* keepCells(store: Store, { id, org_id }: ImportRow, sheets: SheetCells[]): Steps<void> {
  const emptied = (): SheetCells[] => sheets.map(({ name }) => ({ name, rows: [] }))
  const parts: SheetCells[][] = [sheets.map((sheet) => ({ ...sheet, rows: [] }))]
  let room = CELLS_IN_A_PART
  for (const [at, { rows }] of sheets.entries()) {
    for (const row of rows) {
      if (room <= 0) {
        parts.push(emptied())
        room = CELLS_IN_A_PART
      }
      parts.at(-1)![at]!.rows.push(row)
      room -= row.length + 1
    }
  }
  const more = parts.slice(1).map((_, at) => `${id}-${at + 1}`)
  for (const [at, part] of more.entries()) {
    store.put(readFiles, { id: part, org_id, sheets: parts[at + 1]! })
    yield
  }
  store.put(readFiles, { id, org_id, sheets: parts[0]!, more })
}

/** The cells as they were kept; none of a file that isn't read yet. */
export function* keptCells(store: Store, id: string): Steps<SheetCells[] | null> {
  const first = store.get(readFiles, id)
  if (!first) return null
  for (const part of first.more ?? []) {
    yield
    for (const [at, { rows }] of store.must(readFiles, part).sheets.entries())
      for (const row of rows) first.sheets[at]!.rows.push(row)
  }
  return first.sheets
}

export function removeCells(store: Store, id: string) {
  for (const part of store.get(readFiles, id)?.more ?? []) store.remove(readFiles, part)
  store.remove(readFiles, id)
}

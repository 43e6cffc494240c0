import { readFile } from 'node:fs/promises'
import { inThread } from '../../inThread'
import type { SheetCells } from './analysis/tables'

/** The cells of an uploaded file. */
export const readUpload = async (path: string, name: string) =>
  inThread<unknown, SheetCells[]>(
    new URL('./readingTask.ts', import.meta.url),
    { bytes: await readFile(path), name },
    { seconds: 30, megabytes: 512, letters: 50_000_000 },
  )

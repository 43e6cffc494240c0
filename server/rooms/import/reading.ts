import { readFile } from 'node:fs/promises'
import { Worker } from 'node:worker_threads'
import { Refusal } from '../../errors'
import type { SheetCells } from './analysis/tables'

const PATIENCE_MS = 30_000
/** A small file can unpack to gigabytes. */
const MEMORY_MB = 512
const MOST_CELLS = 2_000_000

/** The cells of an uploaded file, read in a thread of its own, so that no file stalls the server. */
export async function readUpload(path: string, name: string): Promise<SheetCells[]> {
  const worker = new Worker(new URL('./readingThread.mjs', import.meta.url), {
    workerData: { bytes: await readFile(path), name, most: MOST_CELLS },
    resourceLimits: { maxOldGenerationSizeMb: MEMORY_MB },
    execArgv: [],
  })
  try {
    return await new Promise<SheetCells[]>((resolve, reject) => {
      const timer = setTimeout(() => reject(new Refusal(422, 'This file takes too long to read.')), PATIENCE_MS)
      worker.once('message', ({ sheets, problem }: { sheets?: SheetCells[]; problem?: string }) => {
        clearTimeout(timer)
        if (sheets) resolve(sheets)
        else reject(new Refusal(422, problem ?? 'This file can’t be read.'))
      })
      worker.once('error', () => {
        clearTimeout(timer)
        reject(new Refusal(422, 'This file is too large to read, or damaged.'))
      })
    })
  } finally {
    await worker.terminate()
  }
}

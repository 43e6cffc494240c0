/*
 * Parses one file's bytes in a worker thread and answers the parent with a message holding either
 * the sheets or a problem.
 */
import { parentPort, workerData } from 'node:worker_threads'
import { readCells } from '@/lib/import/cells'

const { bytes, name, most } = workerData as { bytes: Uint8Array; name: string; most: number }

try {
  const sheets = await readCells(bytes, name)
  const count = sheets.reduce((sum, { rows }) => sum + rows.reduce((cells, row) => cells + row.length, 0), 0)
  parentPort!.postMessage(count > most ? { problem: 'This file has too many cells. Split it up.' } : { sheets })
} catch (error) {
  // A thrown value that is no Error still gets a reply, its problem undefined.
  parentPort!.postMessage({ problem: error instanceof Error ? error.message : undefined })
}

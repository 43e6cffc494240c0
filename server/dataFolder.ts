import { readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import Database from 'libsql'
import { writeIfRoom } from './errors'

/** A server that is just being stopped, as after a change to its source files, gets this long to end. */
const PATIENCE_MS = 3000

const locks: Database.Database[] = []

/**
 * Claims a data folder for this process: each server shows what it has cached, and would miss what another one writes.
 * Returns the name of the process that has it, or null. The lock is the system's, so it ends with the process however
 * that ends.
 */
export function claimFolder(folder: string, name: string): string | null {
  const lock = new Database(join(folder, 'in-use'))
  const holder = join(folder, 'in-use-by')
  try {
    lock.exec(`PRAGMA busy_timeout = ${PATIENCE_MS}; PRAGMA journal_mode = OFF; BEGIN EXCLUSIVE`)
  } catch (error) {
    lock.close()
    if ((error as { code?: string }).code !== 'SQLITE_BUSY') throw error
    return readFileSync(holder, 'utf8') || 'process unknown'
  }
  // Collected as garbage, it would let go of the folder.
  locks.push(lock)
  writeIfRoom(() => writeFileSync(holder, name))
  return null
}

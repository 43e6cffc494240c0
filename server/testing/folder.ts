import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

/** One folder for the uploads of all test servers. Once the last test is done, it goes. */
export default function makeTestFolder() {
  if (process.env.TEST_FOLDER) return
  const folder = mkdtempSync(join(tmpdir(), 'kalvoro-test-'))
  process.env.TEST_FOLDER = folder
  return () => rmSync(folder, { recursive: true, force: true })
}

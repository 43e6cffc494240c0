import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { startServer } from './server'

/** Makes the demonstration practice once; every journey then works on its own copy. */
export default async function prepare() {
  const template = mkdtempSync(join(tmpdir(), 'kalvoro-practice-'))
  process.env.PRACTICE_TEMPLATE = template
  const server = await startServer(template)
  await server.stop()
  return () => rmSync(template, { recursive: true, force: true })
}

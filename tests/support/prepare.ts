import { execFileSync } from 'node:child_process'
import { mkdtempSync, readdirSync, rmSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { startServer } from './server'

const DAY = 86_400_000

/**
 * Builds the site, unless BUILD_DIR names a finished build, and the server, and makes the demonstration practice once.
 * All belong to this run alone; every journey then works on its own copy of the practice.
 */
export default async function prepare() {
  const folder = mkdtempSync(join(tmpdir(), 'kalvoro-journeys-'))
  removeOldResults(statSync(folder).mtimeMs)
  if (!process.env.BUILD_DIR) {
    process.env.BUILD_DIR = join(folder, 'site')
    // Vite refuses a second build of a project, also one into another folder.
    const build = ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn', '--bypass-lock']
    execFileSync(process.execPath, build, { stdio: 'inherit' })
  }
  // From its source files each of the many servers would take a second or two to start.
  const bundle = join(process.env.RESULTS_DIR!, 'server')
  execFileSync(process.execPath, ['scripts/bundleServer.mjs', bundle], { stdio: 'inherit' })
  process.env.SERVER_FILE = join(bundle, 'main.js')
  process.env.PRACTICE_TEMPLATE = join(folder, 'practice')
  const server = await startServer(process.env.PRACTICE_TEMPLATE)
  await server.stop()
  return () => rmSync(folder, { recursive: true, force: true })
}

/**
 * Younger results may belong to a run that is still going, or that somebody is still looking into. `now` is the file
 * system's time: under faketime, this run's own files would be old.
 */
function removeOldResults(now: number) {
  if (!statSync('test-results', { throwIfNoEntry: false })) return
  for (const name of readdirSync('test-results')) {
    const path = join('test-results', name)
    const changed = statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0
    if (now - changed > DAY) rmSync(path, { recursive: true, force: true })
  }
}

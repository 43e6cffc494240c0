/*
 * Starts the built application, and first rebuilds whatever is missing or older than its sources.
 * The site and the bundled server are checked separately, by comparing modification times. The
 * server then runs as a child process whose exit ends this script.
 */
import { spawn } from 'node:child_process'
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { bin, installPackages, onceForAll, run } from './prepare.mjs'

installPackages()

const SERVER = 'node_modules/.cache/server'
const SHARED = ['src', 'package-lock.json']
const SITE = process.env.BUILD_DIR || 'dist'
// A build by hand, as for another server, or one that was stopped half-way leaves this file empty.
const BUILT_WITH = `${SITE}/.settings`
const settings = JSON.stringify(Object.entries(process.env).filter(([name]) => name.startsWith('VITE_')))
const isBuiltWithThese = existsSync(BUILT_WITH) && readFileSync(BUILT_WITH, 'utf8') === settings
if (!isBuiltWithThese || isOlder(`${SITE}/index.html`, [...SHARED, 'public', 'index.html', 'vite.config.ts'])) {
  // Another build at the same time has a folder of its own.
  run(bin('vite'), ['build', '--logLevel', 'warn', '--bypass-lock'])
  // Reached only after a build that succeeded, since run ends the process on failure. The next
  // start compares these settings with its own.
  writeFileSync(BUILT_WITH, settings)
}
onceForAll(
  () => isOlder(`${SERVER}/main.js`, [...SHARED, 'server', 'scripts/bundleServer.mjs']),
  () => run('scripts/bundleServer.mjs', [SERVER]),
)

const server = spawn(process.execPath, [`${SERVER}/main.js`], { stdio: 'inherit' })
// Signals are passed on, and the script stays until the server has exited by itself.
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => server.kill(signal))
server.on('exit', (code) => process.exit(code ?? 0))

function isOlder(built, sources) {
  return !existsSync(built) || statSync(built).mtimeMs < newest(sources)
}

function newest(paths) {
  return Math.max(
    ...paths.map((path) => {
      const entry = statSync(path)
      // A folder's own time counts too, because deleting a file changes that and no other file's.
      return entry.isDirectory()
        ? Math.max(entry.mtimeMs, newest(readdirSync(path).map((name) => join(path, name))))
        : entry.mtimeMs
    }),
    0,
  )
}

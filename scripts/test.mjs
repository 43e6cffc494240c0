import { spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs'
import { bin, installPackages } from './prepare.mjs'

// `npm test` checks everything; `npm test -- chat groups` runs only the tests and journeys of these rooms.
const rooms = process.argv.slice(2)
const isEverything = rooms.length === 0
const began = new Date()
const unitFolders = rooms.flatMap(unitFoldersOf)
const journeyFolders = rooms.map((room) => `tests/${room}/`).filter(existsSync)

installPackages()
installChromium()
const lacksWebkit = (isEverything || rooms.includes('core')) && !installWebkit()

// Reports and the build go into a folder of this run's own, so that several runs can go on at once.
const results = `test-results/${process.pid}`
rmSync(results, { recursive: true, force: true })
mkdirSync(results, { recursive: true })
process.env.RESULTS_DIR = results
process.env.BUILD_DIR = `${results}/site`

// Every step runs, so that one run shows everything that is wrong. Steps without tests of their own count as one.
let passed = 0
let failed = 0
const seconds = (since) => `${((Date.now() - since) / 1000).toFixed(1)} s`

if (isEverything) {
  step('Type check', bin('tsc'), ['--noEmit'])
  step('Lint', bin('biome'), ['check', '--diagnostic-level=error'])
}
const unitOptions = ['--reporter=dot', '--reporter=json', `--outputFile.json=${results}/unit.json`]
if (!isEverything) unitOptions.push('--passWithNoTests')
step('Unit and server tests', bin('vitest'), ['run', ...unitOptions, ...unitFolders], {
  file: `${results}/unit.json`,
  read: (report) => [report.numPassedTests, report.numFailedTests + report.testResults.filter(brokeAsAWhole).length],
  // It colours every dot, also on the way into a log.
  env: process.stdout.isTTY ? {} : { NO_COLOR: '1' },
})
if (isEverything || journeyFolders.length > 0) step('Build', bin('tsx'), ['scripts/checkBuild.ts'])
if (existsSync(`${process.env.BUILD_DIR}/index.html`)) {
  step('Journeys in the browser', bin('playwright'), ['test', ...journeyFolders], {
    file: `${results}/journeys.json`,
    read: ({ stats }) => [stats.expected + stats.flaky, stats.unexpected],
  })
}

// Only the screenshots and traces of a failed run are worth keeping.
rmSync(failed > 0 ? process.env.BUILD_DIR : results, { recursive: true, force: true })
if (lacksWebkit) console.log("\nLeft out: the journeys in Safari's engine. They need WebKitWebDriver and Xvfb.")
console.log(`\n${passed} passed, ${failed} failed`)
if (failed > 0) {
  const [day, time] = began.toISOString().split('T')
  const weekday = began.toLocaleDateString('en', { weekday: 'long', timeZone: 'UTC' })
  console.log(
    `It began on ${weekday}, ${day} ${time.slice(0, 5)} UTC. The README says how to repeat a test at that hour.`,
  )
}
process.exit(failed > 0 ? 1 : 0)

/** A room's folder in every layer, and on the server. */
function unitFoldersOf(room) {
  const layers = ['src/pages', 'src/components', 'src/hooks', 'src/lib', 'src/data', 'server/rooms', 'server/seed']
  const folders = layers.map((layer) => `${layer}/${room}/`).filter(existsSync)
  if (folders.length > 0) return folders
  console.error(`There is no room "${room}". The rooms are listed in docs/architecture.md.`)
  process.exit(1)
}

function step(name, script, args, report) {
  console.log(`\n── ${name}`)
  const start = Date.now()
  const { status } = spawnSync(process.execPath, [script, ...args], {
    stdio: 'inherit',
    env: { ...process.env, ...report?.env },
  })
  const ok = status === 0
  const counts =
    report && existsSync(report.file)
      ? report.read(JSON.parse(readFileSync(report.file, 'utf8')))
      : [ok ? 1 : 0, ok ? 0 : 1]
  passed += counts[0]
  failed += counts[1]
  // A runner that failed without naming a test has failed all the same.
  if (!ok && counts[1] === 0) failed += 1
  console.log(`${ok ? 'done' : 'FAILED'} in ${seconds(start)}`)
  return ok
}

/** A test file that failed without one of its tests failing, as when it can't be loaded. */
function brokeAsAWhole({ status, assertionResults }) {
  return status === 'failed' && assertionResults.every((test) => test.status !== 'failed')
}

/**
 * Best is the Chromium without windows, which needs a third less processor time. Where Debian's packages can't be had,
 * any Chromium on PATH does.
 */
function installChromium() {
  if (process.env.CHROMIUM_PATH || isOnPath('chromium-headless-shell') || aptInstall('chromium-headless-shell')) return
  if (['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'].some(isOnPath)) return
  console.log('Installing Chromium for the tests…')
  spawnSync(process.execPath, [bin('playwright'), 'install', '--only-shell', 'chromium'], { stdio: 'inherit' })
}

/** The engine of Safari, with its driver and a screen to draw on. Says whether it is there. */
function installWebkit() {
  const isInstalled = () => ['WebKitWebDriver', 'Xvfb'].every(isOnPath)
  return isInstalled() || (aptInstall('webkit2gtk-driver', 'xvfb') && isInstalled())
}

function isOnPath(name) {
  return spawnSync('which', [name]).status === 0
}

function aptInstall(...packages) {
  if (process.getuid?.() !== 0 || !isOnPath('apt-get')) return false
  console.log(`Installing ${packages.join(' and ')}…`)
  const quiet = { stdio: ['ignore', 'ignore', 'inherit'], env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
  spawnSync('apt-get', ['update', '-qq'], quiet)
  return spawnSync('apt-get', ['install', '-y', '-qq', ...packages], quiet).status === 0
}

import { spawnSync } from 'node:child_process'
import { readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { uptime } from 'node:os'

/** Runs a script in the foreground and ends with its exit code when it fails. */
export function run(script, args) {
  endIfFailed(spawnSync(process.execPath, [script, ...args], { stdio: 'inherit' }), script)
}

/** A shell gives the number in place of the signal. */
const KILLED = 128 + 9

/** Ends with the exit code of a step that failed. One that was killed could not say so itself. */
function endIfFailed({ status, signal }, step) {
  if (signal === 'SIGKILL' || status === KILLED)
    console.error(`${step} was killed, as the system does when memory runs out. A build needs up to 800 MB of it.`)
  if (status !== 0) process.exit(status ?? 1)
}

const PACKAGES = { tsc: 'typescript', biome: '@biomejs/biome' }

/** The script of an installed tool, to be given to Node: Windows can't start what lies in node_modules/.bin. */
export function bin(name) {
  const folder = `node_modules/${PACKAGES[name] ?? name}`
  const { bin } = JSON.parse(readFileSync(`${folder}/package.json`, 'utf8'))
  return `${folder}/${bin[name] ?? bin}`
}

/** Installs the packages when they are missing or the lock file has changed since. */
export function installPackages() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) {
    console.error(`Node.js 20.19 or later is needed; this is ${process.version}.`)
    process.exit(1)
  }
  onceForAll(
    () => !areInstalled(),
    () => {
      console.log('Installing packages…')
      // The build needs the development packages too, whatever NODE_ENV says.
      const install = 'npm ci --include=dev --no-audit --no-fund --loglevel=error'
      endIfFailed(spawnSync(install, { shell: true, stdio: 'inherit' }), 'npm ci')
    },
  )
}

const LOCK = '.preparing'
/** Longer than it takes to write the number into it. */
const EMPTY_MS = 10_000

/** For what begins by emptying a folder that all commands share: those that start meanwhile wait, and find it done. */
export function onceForAll(isNeeded, work) {
  if (!isNeeded()) return
  if (!takeLock()) {
    console.log(`Waiting for another command that installs packages or builds (its process is named in ${LOCK})…`)
    while (!takeLock()) Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 200)
  }
  if (isNeeded()) work()
  rmSync(LOCK)
}

function takeLock() {
  try {
    writeFileSync(LOCK, String(process.pid), { flag: 'wx' })
    return true
  } catch (error) {
    if (error.code !== 'EEXIST') {
      // On a full disk the file is there, without the number.
      rmSync(LOCK, { force: true })
      throw error
    }
  }
  if (isHeld()) return false
  rmSync(LOCK, { force: true })
  return takeLock()
}

/** Whether the one who took the lock is still at work. A full disk or a power cut leaves it behind. */
function isHeld() {
  try {
    const takenAt = statSync(LOCK).mtimeMs
    const holder = holderOfLock()
    if (!holder) return Date.now() - takenAt < EMPTY_MS
    // Since the machine was started, the number may be another program's; in a restarted container even this one's.
    if (holder === process.pid || takenAt < Date.now() - uptime() * 1000) return false
    process.kill(holder, 0)
    return true
  } catch (error) {
    // It runs for somebody else, or has just given the lock back.
    return error.code !== 'ESRCH'
  }
}

function holderOfLock() {
  try {
    return Number(readFileSync(LOCK, 'utf8'))
  } catch {
    return 0
  }
}

/** npm lists what it has installed, whoever called it. Packages for other systems are missing there. */
function areInstalled() {
  const packagesOf = (file) => JSON.parse(readFileSync(file, 'utf8')).packages
  let installed
  try {
    installed = packagesOf('node_modules/.package-lock.json')
  } catch {
    // There is no list yet, or half of one.
    return false
  }
  return Object.entries(packagesOf('package-lock.json')).every(([place, { integrity, optional }]) => {
    if (place === '') return true
    return installed[place] ? installed[place].integrity === integrity : optional
  })
}

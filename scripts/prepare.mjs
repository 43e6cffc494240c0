import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'

/** Runs a script in the foreground and ends with its exit code when it fails. */
export function run(script, args) {
  const { status } = spawnSync(process.execPath, [script, ...args], { stdio: 'inherit' })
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
      if (spawnSync(install, { shell: true, stdio: 'inherit' }).status !== 0) process.exit(1)
    },
  )
}

const LOCK = '.preparing'
/** No process has this number. */
const GONE = 2 ** 31 - 1

/** For what begins by emptying a folder that all commands share: those that start meanwhile wait, and find it done. */
export function onceForAll(isNeeded, work) {
  if (!isNeeded()) return
  while (!takeLock()) Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 200)
  if (isNeeded()) work()
  rmSync(LOCK)
}

function takeLock() {
  try {
    writeFileSync(LOCK, String(process.pid), { flag: 'wx' })
    return true
  } catch (error) {
    if (error.code !== 'EEXIST') throw error
  }
  try {
    const holder = Number(readFileSync(LOCK, 'utf8'))
    // In a restarted container this process may have the number of the one that was stopped.
    process.kill(holder === process.pid ? GONE : holder, 0)
  } catch (error) {
    if (error.code === 'ESRCH') rmSync(LOCK, { force: true })
  }
  return false
}

/** npm lists what it has installed, whoever called it. Packages for other systems are missing there. */
function areInstalled() {
  const list = 'node_modules/.package-lock.json'
  if (!existsSync(list)) return false
  const packagesOf = (file) => JSON.parse(readFileSync(file, 'utf8')).packages
  const installed = packagesOf(list)
  return Object.entries(packagesOf('package-lock.json')).every(([place, { integrity, optional }]) => {
    if (place === '') return true
    return installed[place] ? installed[place].integrity === integrity : optional
  })
}

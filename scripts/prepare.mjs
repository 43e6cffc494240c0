import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'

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
  if (areInstalled()) return
  console.log('Installing packages…')
  // The build needs the development packages too, whatever NODE_ENV says.
  const install = 'npm ci --include=dev --no-audit --no-fund --loglevel=error'
  if (spawnSync(install, { shell: true, stdio: 'inherit' }).status !== 0) process.exit(1)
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

import { spawn } from 'node:child_process'
import { existsSync, readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { bin, installPackages, run } from './prepare.mjs'

installPackages()

const built = existsSync('dist/index.html') ? statSync('dist/index.html').mtimeMs : 0
if (newest(['src', 'public', 'index.html', 'package-lock.json', 'vite.config.ts']) > built) {
  run(bin('vite'), ['build', '--logLevel', 'warn'])
}

const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], { stdio: 'inherit' })
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => server.kill(signal))
server.on('exit', (code) => process.exit(code ?? 0))

function newest(paths) {
  return Math.max(
    ...paths.map((path) => {
      const entry = statSync(path)
      return entry.isDirectory()
        ? Math.max(entry.mtimeMs, newest(readdirSync(path).map((name) => join(path, name))))
        : entry.mtimeMs
    }),
    0,
  )
}

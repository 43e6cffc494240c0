import { spawn } from 'node:child_process'
import { createServer } from 'node:net'
import { bin, installPackages } from './prepare.mjs'

installPackages()

// The server restarts when one of its files changes; the page reloads by itself.
const API_PORT = process.env.API_PORT || '4100'
const PORT = process.env.PORT || '4000'
// The URL that the server prints and puts into links: its own has no pages while developing.
const PUBLIC_URL = process.env.PUBLIC_URL || `http://127.0.0.1:${PORT}`
await refuseTakenPort()
const children = [
  spawn(process.execPath, [bin('tsx'), 'watch', '--clear-screen=false', 'server/main.ts'], {
    stdio: 'inherit',
    env: { ...process.env, PORT: API_PORT, PUBLIC_URL },
  }),
  spawn(
    process.execPath,
    [bin('vite'), '--port', PORT, '--strictPort', '--logLevel', 'warn', '--clearScreen', 'false'],
    {
      stdio: 'inherit',
      env: { ...process.env, API_PORT },
    },
  ),
]
const stop = () => children.forEach((child) => child.kill())
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, stop)
for (const child of children) child.on('exit', stop)

/** What watches the files outlives a server that can't start, and the page would ask whatever runs on its port. */
function refuseTakenPort() {
  const probe = createServer()
  probe.on('error', () => {
    console.error(`Port ${API_PORT} is in use. Stop what runs there, or choose another API_PORT (README, "Settings").`)
    process.exit(1)
  })
  return new Promise((free) => probe.listen(API_PORT, '127.0.0.1', () => probe.close(free)))
}

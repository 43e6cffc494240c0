import { spawn } from 'node:child_process'
import { bin, installPackages } from './prepare.mjs'

installPackages()

// The server restarts when one of its files changes; the page reloads by itself.
const API_PORT = process.env.API_PORT || '4100'
const PORT = process.env.PORT || '4000'
// The URL that the server prints and puts into links: its own has no pages while developing.
const PUBLIC_URL = process.env.PUBLIC_URL || `http://127.0.0.1:${PORT}`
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

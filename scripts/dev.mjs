import { spawn } from 'node:child_process'
import { bin, installPackages } from './prepare.mjs'

installPackages()

// The server restarts when one of its files changes; the page reloads by itself.
const API_PORT = process.env.API_PORT ?? '4100'
const children = [
  spawn(bin('tsx'), ['watch', '--clear-screen=false', 'server/main.ts'], {
    stdio: 'inherit',
    env: { ...process.env, PORT: API_PORT },
  }),
  spawn(bin('vite'), ['--port', process.env.PORT ?? '4000'], { stdio: 'inherit', env: { ...process.env, API_PORT } }),
]
const stop = () => children.forEach((child) => child.kill())
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, stop)
for (const child of children) child.on('exit', stop)

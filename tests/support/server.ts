import { spawn } from 'node:child_process'

export const COACH = { email: 'maria@northside.example', password: 'journeys-only' }

export interface RunningServer {
  url: string
  pid: number
  stop: () => Promise<void>
  /** Ends it without any warning, as a power cut would. */
  kill: () => Promise<void>
}

/** Starts the real server on a data folder and a free port (or the given one, to come back after a stop). */
export function startServer(dataDir: string, settings: Record<string, string> = {}): Promise<RunningServer> {
  const { SERVER_FILE } = process.env
  const child = spawn(process.execPath, SERVER_FILE ? [SERVER_FILE] : ['--import', 'tsx', 'server/main.ts'], {
    env: {
      ...process.env,
      PORT: '0',
      HOST: '127.0.0.1',
      DEMO_PASSWORD: COACH.password,
      ...settings,
      DATA_DIR: dataDir,
    },
    stdio: ['ignore', 'pipe', 'pipe'],
  })
  const ended = new Promise<void>((resolve) => child.once('exit', () => resolve()))
  // Whoever started it may end without a word.
  const endAlong = () => child.kill()
  process.once('exit', endAlong)
  child.once('exit', () => process.off('exit', endAlong))
  const end = async (signal: NodeJS.Signals) => {
    child.kill(signal)
    await ended
  }
  return new Promise((resolve, reject) => {
    let output = ''
    const listen = (chunk: Buffer) => {
      output += chunk
      const url = /ready at (http:\S+)/.exec(output)?.[1]
      if (url) resolve({ url, pid: child.pid!, stop: () => end('SIGTERM'), kill: () => end('SIGKILL') })
    }
    child.stdout.on('data', listen)
    child.stderr.on('data', (chunk) => {
      output += chunk
      if (process.env.SHOW_SERVER) process.stderr.write(chunk)
    })
    child.once('exit', (code) => reject(new Error(`The server ended with ${code}:\n${output}`)))
  })
}

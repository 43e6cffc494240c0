/*
 * Measures how long the server takes for the requests in CALLS, how much memory it uses then and
 * how large its data is. "measurePractice" does this for one size of practice, starting a server
 * of its own and passing each path to "measureCall". "measureServer" runs it for a tenth of the
 * clients and then for all of them, so that each figure can also tell how it grows with ten times
 * the clients. The results are matched by position, so they must keep the order of CALLS.
 */
import { execFileSync } from 'node:child_process'
import { readdirSync, statSync } from 'node:fs'
import { Agent, get } from 'node:http'
import { join } from 'node:path'
import { type RunningServer, startServer } from '../tests/support/server'
import { signIn } from './browser'
import { yearOf } from './practice'
import { type Figure, median, ms, percentile, times } from './table'

/**
 * A tenth of this is the size of the small practice, so it should stay divisible by ten.
 */
const CLIENTS = 300
const SIDE_BY_SIDE = 50
const ROUNDS = 6
const AT_MOST = 50

/**
 * A label and a path, whose placeholders "measurePractice" fills in. A path may hold the same
 * placeholder only once, because "replace" with a string changes just the first match.
 */
const CALLS: [string, string][] = [
  ['Dashboard: who needs you', '/dashboard/needs-you'],
  ['Dashboard: your day', '/dashboard/your-day?week_starts_on=1&tz=UTC'],
  ['Dashboard: consistency', '/dashboard/consistency'],
  ['Dashboard: plans ending', '/org/{org}/plans-renewal'],
  ['Dashboard: coach performance', '/dashboard/performance?week_starts_on=1&tz=UTC'],
  ['Dashboard: layout', '/dashboard/layout'],
  ['Clients list', '/clients?org_id={org}'],
  ['Check-ins that wait, for the badge', '/form-submissions?org_id={org}&awaiting=true'],
  ['One check-in with its answers', '/form-submissions/{checkIn}'],
  ['Check-ins that are done, for the tab', '/check-ins/done-count?org_id={org}'],
  ['How often exercises are used', '/exercises/usage?org_id={org}'],
  ['Conversations', '/conversations?org_id={org}'],
  ['Messaging sync, first', '/messaging/sync?org_id={org}'],
  ['Messaging sync, nothing new', '/messaging/sync?org_id={org}&since={now}'],
]

interface Answered {
  first: number
  usual: number
  /**
   * The 95th percentile of the answers, not the very longest.
   */
  slowest: number
  /** Alone, after a change of a client: no cached response holds any more. */
  anew: number
}

/** How the server answers a practice with a year of data when many ask at once. */
export async function measureServer(): Promise<Figure[]> {
  const small = await measurePractice(CLIENTS / 10)
  const large = await measurePractice(CLIENTS)
  return [
    ...CALLS.map(([what], index): Figure => {
      const { first, usual, slowest, anew } = large.calls[index]!
      return {
        what,
        figure: `${ms(usual)}, 95 % below ${ms(slowest)}, after a change ${ms(anew)}, first ${ms(first)}`,
        target: `95 % below ${AT_MOST} ms`,
        missed: slowest > AT_MOST,
        tenfold: times(slowest, small.calls[index]!.slowest),
      }
    }),
    {
      what: 'Memory of the server after that',
      figure: megabytes(large.memory),
      tenfold: times(large.memory, small.memory),
    },
    { what: 'Size on disk', figure: megabytes(large.disk), tenfold: times(large.disk, small.disk) },
  ]
}

const megabytes = (bytes: number) => `${Math.round(bytes / 1e6)} MB`

async function measurePractice(count: number) {
  const folder = await yearOf(count)
  const server = await startServer(folder)
  const token = await signIn(server)
  const send = async (path: string, init?: RequestInit) => {
    const response = await fetch(`${server.url}/api${path}`, { ...init, headers: { authorization: `Bearer ${token}` } })
    if (!response.ok) throw new Error(`${path} answered ${response.status}`)
    return (await response.json()).data
  }
  const [{ id: orgId }] = await send('/organizations')
  const [{ id, full_name }] = await send(`/clients?org_id=${orgId}`)
  // Sends the client's present name back. That is a write for the server, yet the data stays the
  // same for the calls that follow.
  const change = () => send(`/clients/${id}`, { method: 'PATCH', body: JSON.stringify({ full_name }) })
  const [checkIn] = await send(`/form-submissions?org_id=${orgId}&awaiting=true`)
  // The time is in microseconds, hence the factor of 1000. It is taken once, before the first call
  // is measured.
  const given = { '{org}': orgId, '{checkIn}': checkIn.id, '{now}': String(Date.now() * 1000) }
  const calls: Answered[] = []
  for (const [, path] of CALLS) {
    const wanted = Object.entries(given).reduce((url, [name, value]) => url.replace(name, value), path)
    calls.push(await measureCall(server, token, wanted, change))
  }
  // "ps" gives the resident memory in units of 1024 bytes. It has to be read while the server
  // still runs.
  const memory = 1024 * Number(execFileSync('ps', ['-o', 'rss=', '-p', String(server.pid)]))
  await server.stop()
  return { calls, memory, disk: sizeOf(folder) }
}

async function measureCall(
  server: RunningServer,
  token: string,
  path: string,
  change: () => Promise<unknown>,
): Promise<Answered> {
  // As many sockets as requests in a round, so none waits for a free connection, and later rounds
  // can reuse the open ones.
  const agent = new Agent({ keepAlive: true, maxSockets: SIDE_BY_SIDE })
  const ask = () =>
    new Promise<number>((resolve, reject) => {
      const asked = performance.now()
      get(`${server.url}/api${path}`, { agent, headers: { authorization: `Bearer ${token}` } }, (response) => {
        if (response.statusCode !== 200) reject(new Error(`${path} answered ${response.statusCode}`))
        // The body must be consumed, or "end" would not come. The time therefore runs until the
        // last byte.
        response.resume().once('end', () => resolve(performance.now() - asked))
      }).once('error', reject)
    })
  const first = await ask()
  const answers: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    // A round starts only when the one before has been answered in full. Six rounds of 50 give 300
    // times, and one failed request ends the measurement.
    answers.push(...(await Promise.all(Array.from({ length: SIDE_BY_SIDE }, ask))))
  }
  const afterChanges: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    await change()
    afterChanges.push(await ask())
  }
  // Closes the connections that were kept open, since the next call makes an agent of its own.
  agent.destroy()
  return { first, usual: median(answers), slowest: percentile(answers, 0.95), anew: median(afterChanges) }
}

const sizeOf = (folder: string): number =>
  readdirSync(folder, { withFileTypes: true }).reduce((sum, entry) => {
    const path = join(folder, entry.name)
    return sum + (entry.isDirectory() ? sizeOf(path) : statSync(path).size)
  }, 0)

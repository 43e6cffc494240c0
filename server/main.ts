import { createHash, randomBytes } from 'node:crypto'
import { accessSync, constants, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join, resolve } from 'node:path'
import { getRequestListener } from '@hono/node-server'
import { users } from './accounts'
import { prepareAi } from './ai/check'
import { createApp } from './app'
import { claimFolder } from './dataFolder'
import { isOurHost, remoteAddressOf } from './edge/hosts'
import { allowOrigins } from './edge/otherOrigins'
import { isPublicForm, publicFormPage } from './edge/publicForms'
import { Files } from './files'
import { turnOf } from './inTurn'
import { startJobs } from './jobs'
import { migrate } from './migrations'
import { readImportsAnew } from './migrations/waitingImports'
import './rooms'
import { createSite } from './edge/static'
import { isPassword } from './passwords'
import { DEMO_EMAIL, seedIfEmpty } from './seed'
import { readSettings } from './settings'
import { Store } from './store'

const WRONG_HOST = 'This server does not answer under this name. To reach it by this name, set PUBLIC_URL.'

const faults = readSettings(process.env)
if (faults.length > 0) {
  console.error(`${faults.join('\n')}\nSee "Settings" in the README.`)
  process.exit(1)
}
const settings = {
  host: process.env.HOST ?? '127.0.0.1',
  port: Number(process.env.PORT ?? 4000),
  dataDir: resolve(process.env.DATA_DIR ?? 'data'),
  site: resolve(process.env.BUILD_DIR ?? 'dist'),
  publicUrl: process.env.PUBLIC_URL,
  apiUrl: process.env.API_URL,
  demo: process.env.DEMO !== 'off',
}

try {
  // Health records and password hashes: not for the other users of this machine.
  mkdirSync(settings.dataDir, { recursive: true, mode: 0o700 })
  accessSync(settings.dataDir, constants.W_OK)
} catch (error) {
  console.error(`DATA_DIR has to be a folder that this account may write to. ${(error as Error).message}`)
  process.exit(1)
}
const holder = claimFolder(settings.dataDir, `process ${process.pid}, port ${settings.port}`)
if (holder) {
  console.error(`The data folder ${settings.dataDir} is in use by another server (${holder}).`)
  console.error('Stop that one first, or choose another folder (README, "Settings").')
  process.exit(1)
}
const store = new Store(join(settings.dataDir, 'practice.db'))
const files = new Files(join(settings.dataDir, 'files'), Buffer.from(storedSecret('signing-key'), 'base64url'))
files.clearIncoming()
// Where nobody gives a key for the stored secrets, it lies beside them, readable by the owner of this folder only.
process.env.SECRETS_KEY ||= storedSecret('secrets-key')

migrate(store, files)
// They stay: whoever goes back to the version that made them has them again.
const undeclared = store.undeclaredKinds()
if (undeclared.length > 0) console.warn(`This version doesn't read these records: ${undeclared.join(', ')}`)
// The built file is another one after each update.
readImportsAnew(store, createHash('sha256').update(readFileSync(process.argv[1]!)).digest('hex'))
if (settings.demo)
  await seedIfEmpty({ store, files, password: process.env.DEMO_PASSWORD ?? storedSecret('demo-password', 9) })

const answer = createApp({ store, files, publicUrl: settings.publicUrl })
const site = createSite(settings.site)
const withOrigins = allowOrigins(process.env.SITE_ORIGINS)
const listener = getRequestListener(
  async (request, { incoming }) => {
    const address = remoteAddressOf(request, incoming.socket.remoteAddress)
    await turnOf(address)
    const { hostname, pathname } = new URL(request.url)
    if (!isOurHost(store, settings, hostname)) return new Response(WRONG_HOST, { status: 421 })
    if (isPublicForm(pathname)) return publicFormPage(request)
    if (!pathname.startsWith('/api/')) return site(request)
    return withOrigins(request, () => answer(request, address))
  },
  // Otherwise "instanceof Response" is false for what Response.json makes.
  { overrideGlobalObjects: false },
)
const server = createServer(
  {
    // Some lists name hundreds of ids in their URL, which is longer than the usual limit for headers.
    maxHeaderSize: 256 * 1024,
    // A few minutes of video take an hour to arrive over a slow line. Usually a request is cut off after five minutes.
    requestTimeout: 2 * 3600_000,
  },
  listener,
)
const stopJobs = startJobs(store, files)

server.on('error', (error: NodeJS.ErrnoException) => {
  const why =
    error.code === 'EADDRINUSE'
      ? `Port ${settings.port} is in use. Stop what runs there, or choose another port`
      : error.code === 'EACCES'
        ? `This account may not listen on port ${settings.port}: choose one above 1023`
        : `This machine can't listen on ${settings.host}: choose another HOST`
  console.error(`${why} (README, "Settings").`)
  process.exit(1)
})
server.listen(settings.port, settings.host, async () => {
  const { port } = server.address() as AddressInfo
  const name = ['0.0.0.0', '::'].includes(settings.host) ? 'localhost' : settings.host
  const url = `http://${name.includes(':') ? `[${name}]` : name}:${port}`
  console.log(`Kalvoro is ready at ${settings.publicUrl ?? url}`)
  void prepareAi(store)
  // A folder that was begun without the demonstration never gets one.
  const demo = settings.demo && store.first(users, { email: DEMO_EMAIL })
  if (demo) console.log(`Sign in as ${DEMO_EMAIL} with ${await demoPassword(demo.password_hash)}`)
})

// What failed beside a request, where nobody waits for it, must not end everybody's work.
process.on('unhandledRejection', (error) => console.error(error))

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => {
    stopJobs()
    server.close(() => {
      store.close()
      process.exit(0)
    })
    server.closeAllConnections()
  })
}

/** The demonstration keeps the password that it was made with, whatever the settings say since. */
async function demoPassword(hash: string) {
  const { DEMO_PASSWORD } = process.env
  if (DEMO_PASSWORD && (await isPassword(DEMO_PASSWORD, hash))) return 'the password of DEMO_PASSWORD'
  const made = storedSecret('demo-password', 9)
  return (await isPassword(made, hash)) ? made : 'the password that it was made with, or given since'
}

/** A secret made at first start and stored in the data folder, readable by its owner only. */
function storedSecret(name: string, bytes = 32) {
  const file = join(settings.dataDir, name)
  if (!existsSync(file)) writeFileSync(file, randomBytes(bytes).toString('base64url'), { mode: 0o600 })
  return readFileSync(file, 'utf8').trim()
}

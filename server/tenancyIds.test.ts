import { randomUUID } from 'node:crypto'
import type Database from 'libsql'
import { beforeAll, expect, test, vi } from 'vitest'
import { clients, memberships, organizations, PLATFORM_ORG_ID, users } from './accounts'
import { routes } from './app'
import { DEMO_EMAIL, seedIfEmpty } from './seed'
import { type Person, TestServer } from './testing'

/**
 * The demonstration's coach turns on a twin of her own practice, which has other ids and a mark in every name. The
 * sweep finds by itself which routes create a record under the id that is sent, and what body they accept.
 */
vi.setConfig({ testTimeout: 180_000, hookTimeout: 180_000 })
const server = new TestServer()
server.allowsUndeclared = true
const { store } = server
const { db } = store as unknown as { db: Database.Database }

const UUIDS = /[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}/g
const MARK = 'OF THE TWIN'

type Body = Record<string, unknown>
interface Creation {
  route: string
  path: string
  body: Body
}

let coach: Person
let twins: Map<string, string>
let creations: Creation[]
/** The id of one foreign record of each kind, and every word that stands where ids stand. */
let foreignIds: string[]

const column = (sql: string, ...values: unknown[]) => db.prepare(sql).pluck().all(values) as string[]

beforeAll(async () => {
  store.remove(organizations, PLATFORM_ORG_ID)
  await seedIfEmpty({ store, files: server.files, password: 'not needed' })
  const maria = store.first(users, { email: DEMO_EMAIL })
  // Ours are the rows up to here; the rest of the table must never change.
  const [lastOwn] = column('SELECT max(rowid) FROM records')
  const bodies = column('SELECT body FROM records GROUP BY kind, client IS NULL, parent IS NULL, length(id) = 36')
  twins = makeTwin()
  db.exec(`CREATE TEMP TABLE untouchable AS SELECT kind, id, revision FROM records
    WHERE rowid > ${lastOwn} OR org = '${PLATFORM_ORG_ID}'`)
  foreignIds = [
    ...column('SELECT min(id) FROM untouchable GROUP BY kind'),
    ...column('SELECT min(parent) FROM records WHERE length(parent) <> 36 GROUP BY kind, length(parent) > 7'),
    ...['library', 'removed', PLATFORM_ORG_ID],
  ]
  coach = server.person(maria)
  creations = await findCreations(bodies.map((text) => JSON.parse(text)))
})

/** Copies every record of the practice under new ids. Returns the twin of each id. */
function makeTwin() {
  const ids = column('SELECT id FROM records WHERE org IS NOT ?1 AND id <> ?1 AND length(id) = 36', PLATFORM_ORG_ID)
  const twins = new Map(ids.map((id) => [id, randomUUID() as string]))
  const twinOf = (text: string | null) => text?.replace(UUIDS, (id) => twins.get(id) ?? id) ?? null
  const insert = db.prepare('INSERT OR IGNORE INTO records VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)')
  // A few hundred of a kind are as good as all of them, except for what others point at.
  const some = `SELECT * FROM records WHERE kind NOT IN ('metric_entries', 'food_logs', 'habit_entries') OR rowid % 50 = 0`
  store.transaction(() => {
    for (const row of db.prepare(some).raw().all() as (string | null)[][]) {
      const copy = row.map((value) => (typeof value === 'string' ? twinOf(value) : value))
      const body = copy.pop()?.replace(/"(name|full_name|title)":"/g, `$&${MARK} `)
      insert.run([...copy, body])
    }
  })
  return twins
}

/** Tries every POST with every sample as its body, and with the sample's ids in the path. */
async function findCreations(samples: Body[]) {
  const found: Creation[] = []
  for (const { segments } of routes.filter(({ method }) => method === 'POST')) {
    const route = `/${segments.join('/')}`
    if (['/login', '/register'].includes(route)) continue
    const candidates = samples.flatMap((sample) => {
      const owners = Object.entries(sample).filter(([field, value]) => field.endsWith('_id') && value)
      const paths = new Set([route, ...owners.map(([, id]) => route.replace(/:\w+/g, String(id)))])
      return [...paths].flatMap((path) => bodiesLike(sample).map((body) => ({ route, path, body })))
    })
    const unknownPaths = new Set(route.includes(':') ? [route] : [])
    let accepted = 0
    for (const candidate of candidates) {
      if (unknownPaths.has(candidate.path)) continue
      const id = randomUUID()
      const { status, data } = await withoutTrace(() => coach.post(candidate.path, { ...candidate.body, id }))
      if (data?.id === id) found.push(candidate)
      // A route that makes its own ids, or creates nothing, need not be tried with every sample.
      if (data?.id === id || (status === 200 && ++accepted === 5)) break
      if ([403, 404].includes(status) && candidate.path !== route) unknownPaths.add(candidate.path)
    }
  }
  return found
}

/** The sample, and the sample without what only one record may have or what requests spell otherwise. */
function bodiesLike(sample: Body): Body[] {
  const renamed = { ...sample, ...(typeof sample.name === 'string' && { name: `${sample.name} again` }) }
  const isPlain = ([field, value]: [string, unknown]) =>
    typeof value !== 'object' && (!field.endsWith('_id') || ['client_id', 'org_id', 'conversation_id'].includes(field))
  return [renamed, Object.fromEntries(Object.entries(renamed).filter(isPlain))]
}

/** Sends requests and takes back all that they wrote. */
async function withoutTrace<T>(requests: () => Promise<T>): Promise<T> {
  const inner = store as unknown as { depth: number }
  db.exec('BEGIN')
  inner.depth = 1
  try {
    return await requests()
  } finally {
    inner.depth = 0
    db.exec('ROLLBACK')
  }
}

const harmDone = () =>
  column(`SELECT DISTINCT kind FROM untouchable AS was WHERE NOT EXISTS
    (SELECT 1 FROM records WHERE kind = was.kind AND id = was.id AND revision = was.revision)`)

/** Deletes a record where routes allow it, and then its client. Returns the kinds of foreign records that suffered. */
async function harmOfDeleting({ path, body }: Creation, id: string) {
  await coach.delete(`${path}/${encodeURIComponent(id)}`)
  if (body.client_id) await coach.delete(`/clients/${body.client_id}`)
  return harmDone()
}

test('the sweep has found the routes that take an id from the browser', () => {
  const found = creations.map(({ route }) => route)
  expect(found).toEqual(expect.arrayContaining(['/groups', '/workout-logs', '/chat-messages', '/conversations']))
  expect(found.length).toBeGreaterThan(25)
})

test('no route creates a record under a foreign id or a fixed word, so deleting it harms nobody', async () => {
  const faults: string[] = []
  for (const creation of creations) {
    for (const id of foreignIds) {
      const harm = await withoutTrace(async () => {
        const { status, data } = await coach.post(creation.path, { ...creation.body, id })
        if (status >= 500) return ['a failure of the server']
        return data?.id === id ? harmOfDeleting(creation, id) : null
      })
      if (harm) faults.push(`POST ${creation.route} took the id ${id}; harmed: ${harm.join(', ') || 'nothing yet'}`)
    }
  }
  expect(faults).toEqual([])
})

test('a record that got a foreign id in an older version takes nothing foreign with it', async () => {
  const { org_id } = store.first(memberships, { user_id: coach.user!.id })!
  const [client] = store.list(clients, { id: [...twins.keys()], org_id })
  const plant = db.prepare("REPLACE INTO records VALUES ('client_notes', ?, ?, ?, NULL, NULL, NULL, 1, '{}')")
  const owners = column(`SELECT min(parent) FROM records JOIN untouchable USING (kind, id) GROUP BY kind
    UNION SELECT min(client) FROM records JOIN untouchable USING (kind, id) GROUP BY kind`)
  await withoutTrace(async () => {
    for (const id of owners.filter(Boolean)) plant.run(id, client?.org_id, client?.id)
    expect((await coach.delete(`/clients/${client?.id}`)).status).toBe(200)
    expect(harmDone()).toEqual([])
  })
})

test('a foreign id in any field of a new record brings nothing foreign back, and hangs nothing on it', async () => {
  const exercise_id = (await server.coach('Stefan').post('/exercises', { name: MARK })).data.id
  const foreign = new Set<unknown>(twins.values())
  const owners = db.prepare('SELECT org, client, parent FROM records WHERE id = ?').raw()
  const ownersOf = (id: string) => owners.all(id).flat()
  const faults: string[] = []
  for (const { route, path, body } of creations) {
    const text = JSON.stringify(body)
    const swapped = [...new Set(text.match(UUIDS))].slice(0, 20).map((id) => text.replaceAll(id, twins.get(id) ?? id))
    const logged = { ...body, exercise_id, set_logs: [{ id: 'set', exercise_id }] }
    for (const sent of [...swapped.map((one) => JSON.parse(one)), logged]) {
      const id = randomUUID()
      await withoutTrace(async () => {
        const reply = await coach.post(path, { ...sent, id })
        if (reply.status >= 500 || JSON.stringify(reply.body).includes(MARK)) faults.push(`POST ${route} tells`)
        if (ownersOf(id).some((owner) => foreign.has(owner))) faults.push(`POST ${route} takes a foreign owner`)
      })
    }
  }
  expect([...new Set(faults)]).toEqual([])
})

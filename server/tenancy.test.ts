import { beforeAll, expect, test, vi } from 'vitest'
import { clients, memberships, organizations, PLATFORM_ORG_ID, users } from './accounts'
import { routes } from './app'
import { DEMO_EMAIL, seedIfEmpty } from './seed'
import { type Person, TestServer } from './testing'

/**
 * The demonstration practice has records of nearly every kind. Whatever address is added to the server, these tests
 * try it with all of them, in the hands of people who must get nothing.
 */
vi.setConfig({ testTimeout: 300_000, hookTimeout: 180_000 })
const server = new TestServer()
server.allowsUndeclared = true
const { store } = server
let orgId: string
/** One record of every shape that occurs in the practice. */
let samples: Sample[]

interface Sample {
  id: string
  client_id?: string | null
  [field: string]: unknown
}

beforeAll(async () => {
  store.remove(organizations, PLATFORM_ORG_ID)
  await seedIfEmpty({ store, files: server.files, password: 'not needed' })
  const coach = store.first(users, { email: DEMO_EMAIL })!
  orgId = store.first(memberships, { user_id: coach.id })!.org_id
  const records = everythingOf(orgId).map((text): Sample => JSON.parse(text))
  samples = [...new Map(records.map((record) => [Object.keys(record).sort().join(), record])).values()].filter(
    ({ id }) => id !== orgId,
  )
  expect(samples.length).toBeGreaterThan(40)
})

const everythingOf = (owner: string) => store.textsLike(`*${owner}*`).sort()

interface Attempt {
  address: string
  status: number
  text: string
}
type Ids = Pick<Sample, 'id' | 'client_id'>

/** Sends every request that takes an id, with each of these ids in the place of it. */
async function tryEverywhere(person: Person, tried: Ids[], body = {}) {
  const clientsOnly = [...new Set(tried.flatMap(({ client_id }) => client_id ?? []))].map((id) => ({
    id,
    client_id: id,
  }))
  const attempts: Attempt[] = []
  for (const { method, segments } of routes.filter(({ segments }) => segments.some(isParameter))) {
    const [room, ...rest] = segments
    const isClients = room === 'clients' && isParameter(rest[0]!)
    for (const { id, client_id } of isClients && !rest.slice(1).some(isParameter) ? clientsOnly : tried) {
      const path = segments.map((segment, index) =>
        isParameter(segment) ? encodeURIComponent(isClients && index === 1 ? (client_id ?? id) : id) : segment,
      )
      const reply = await send(person, method, `/${path.join('/')}`, body)
      attempts.push({
        address: `${method} /${segments.join('/')}`,
        status: reply.status,
        text: JSON.stringify(reply.body),
      })
    }
  }
  return attempts
}

const isParameter = (segment: string) => segment.startsWith(':')

function send(person: Person, method: string, path: string, body: unknown) {
  const verbs = { GET: person.get, DELETE: person.delete, POST: person.post, PUT: person.put, PATCH: person.patch }
  return verbs[method as keyof typeof verbs](path, body)
}

/** Sends every request without an id, with the records named in the body, or in the query, as if they were one's own. */
async function nameEverywhere(person: Person, records: Sample[], ownOrgId: string) {
  const attempts: Attempt[] = []
  const note = async (method: string, path: string, body?: unknown) => {
    const reply = await send(person, method, path, body)
    attempts.push({ address: `${method} ${path}`, status: reply.status, text: JSON.stringify(reply.body) })
  }
  const client = records.find(({ client_id }) => client_id)!.client_id
  for (const { method, segments } of routes) {
    const path = `/${segments.join('/')}`
    if (segments.some(isParameter) || ['/login', '/register', '/logout'].includes(path)) continue
    if (method === 'GET') {
      for (const query of [`org_id=${orgId}`, `client_id=${client}`, `client_ids=${client}`])
        await note(method, `${path}?${query}`)
    } else {
      for (const { created_by: _, ...record } of records)
        await note(method, path, { ...record, ids: [record.id], org_id: ownOrgId })
    }
  }
  return attempts
}

const isFault = ({ status }: Attempt) => status === 401 || status >= 500

test('no address gives a coach anything of another practice, or changes it', async () => {
  const before = everythingOf(orgId)
  const stranger = server.coach('Stefan')
  const attempts = [
    ...(await tryEverywhere(stranger, samples, { org_id: stranger.orgId })),
    ...(await nameEverywhere(stranger, samples, stranger.orgId)),
  ]
  expect(attempts.filter(({ text }) => text.includes(orgId))).toEqual([])
  expect(attempts.filter(isFault)).toEqual([])
  expect(everythingOf(orgId)).toEqual(before)
})

test('a member who sees only some clients reaches nothing about the others', async () => {
  const hidden = samples.filter(({ client_id }) => client_id)
  const hiddenIds = [...new Set(hidden.map(({ client_id }) => client_id!))]
  const everyone = store.list(clients, { org_id: orgId }).map(({ id }) => id)
  const member = server.member('Rita', orgId, 'coach', {
    permissions: { restrict_to_assigned_clients: true },
    assigned_client_ids: everyone.filter((id) => !hiddenIds.includes(id)),
  })
  const before = hiddenIds.map(everythingOf)
  const attempts = [...(await tryEverywhere(member, hidden)), ...(await nameEverywhere(member, hidden, orgId))]
  const names = hiddenIds.map((id) => store.must(clients, id).full_name)
  const tells = ({ text, status }: Attempt) =>
    status < 400 && [...hiddenIds, ...names].some((word) => text.includes(word))
  expect(attempts.filter(tells)).toEqual([])
  expect(attempts.filter(isFault)).toEqual([])
  expect(hiddenIds.map(everythingOf)).toEqual(before)
})

test('without a session, or as a client of the practice, the addresses of coaches stay closed', async () => {
  const attempts = await tryEverywhere(server.person(), samples.slice(0, 1))
  const open = attempts.filter(({ status }) => status !== 401).map(({ address }) => address)
  expect(open.sort()).toEqual([
    'DELETE /onboard/:token/avatar',
    'GET /exercise-pictures/:muscles',
    'GET /files/:key/:name',
    'GET /onboard/:token',
    'POST /onboard/:token',
    'POST /onboard/:token/avatar',
  ])
  const asClient = await tryEverywhere(server.member('Clara', orgId, 'client'), samples)
  expect(asClient.filter(({ text }) => text.includes(orgId))).toEqual([])
})

import { beforeAll, expect, test, vi } from 'vitest'
import { ZodError } from 'zod'
import { groupBy } from '@/lib/base/objects'
import { memberships, organizations, PLATFORM_ORG_ID, type User, users } from './accounts'
import { type Route, routes } from './app'
import { Refusal } from './errors'
import { DEMO_EMAIL, seedIfEmpty } from './seed'
import { type Collection, collections, type Row } from './store/collection'
import { TestServer } from './testing'
import { type Example, exampleFor, type Path, type Probe, type Sample, valueAt, withValue } from './testing/requests'

/*
 * Puts wrong values into every field of every route, those of later rooms included: each must be refused, or be stored
 * without breaking anything that reads it. Handlers are called directly, so that what they write can be taken back.
 */
vi.setConfig({ testTimeout: 180_000, hookTimeout: 180_000 })
const server = new TestServer()
const { store } = server
let user: User
const examples: Example[] = []

const nested = (levels: number) => `${'['.repeat(levels)}${']'.repeat(levels)}`
const WRONG_TYPES = [null, 1e9, 'constructor', { toString: 1 }, [null], JSON.parse(nested(25))]
const ODD_NUMBERS = [-1e9]
const ODD_DAYS = ['1900-01-01', '9999-12-31']
/** More than this from a single small request means that a number without a maximum drives a loop. */
const MOST_WRITES = 5000

function isWorthTrying(wrong: unknown, usual: unknown) {
  if (ODD_NUMBERS.some((one) => one === wrong)) return typeof usual === 'number'
  return !ODD_DAYS.some((one) => one === wrong) || usual === undefined || /^\d{4}-/.test(String(usual))
}

const mayWait = ({ kind }: Route) => kind === 'async'
const hasBody = ({ method }: Route) => method !== 'GET' && method !== 'DELETE'
const nameOf = ({ method, segments }: Route) => `${method} /${segments.join('/')}`
const isStoring = (route: Route) => hasBody(route) && !mayWait(route) && !/delete|clear/.test(nameOf(route))
const isRefusal = (error: unknown) => error instanceof Refusal || error instanceof ZodError
const requests = new Map(routes.map(({ method }) => [method, new Request('http://test.local/api', { method })]))

function handle({ route, params, input }: Probe) {
  const asQuery = new Proxy(input, {
    get: (query, key: string) => (query[key] === undefined ? undefined : textOf(query[key])),
  })
  const before = store.changeCount
  const result = route.handler({
    store,
    files: server.files,
    user,
    token: null,
    remoteAddress: '',
    request: requests.get(route.method) as Request,
    now: new Date(),
    origin: 'http://test.local',
    undeclared: new Set(),
    params,
    query: hasBody(route) ? {} : (asQuery as Record<string, string>),
    body: hasBody(route) ? input : {},
  })
  if (store.changeCount - before > MOST_WRITES) throw new Error(`wrote ${store.changeCount - before} records`)
  return result
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value))

/** Returns what the work threw; what it wrote stays only when it threw nothing. */
function errorOf(work: () => unknown): unknown {
  try {
    store.transaction(() => void work())
  } catch (error) {
    return error
  }
}

const TAKEN_BACK = new Error('taken back')
function withoutTrace(work: () => unknown): unknown {
  const error = errorOf(() => {
    work()
    throw TAKEN_BACK
  })
  return error === TAKEN_BACK ? undefined : error
}

async function attempt(probe: Probe): Promise<unknown> {
  if (!mayWait(probe.route)) return withoutTrace(() => handle(probe))
  try {
    await handle(probe)
  } catch (error) {
    return error
  }
}

/** A few records of every kind, as far as possible of one client, so that they fit together. */
function samplesOf(orgId: string): Sample[] {
  const all = [...collections.values()].flatMap((of) =>
    store.list(of, of.org ? { [of.org]: [orgId, PLATFORM_ORG_ID] } : {}).map((record) => ({ kind: of.name, record })),
  )
  const kindsOf = (own: Sample[]) => new Set(own.map(({ kind }) => kind)).size
  const byClient = [...groupBy(all, ({ record }) => record.client_id)].filter(([id]) => id)
  const clientId = byClient.sort(([, a], [, b]) => kindsOf(b) - kindsOf(a))[0]?.[0]
  const samples = [...groupBy(all, ({ kind }) => kind)].flatMap(([kind, found]) => {
    const ofClient = found.findLast(({ record }) => record.client_id === clientId || record.id === clientId)
    const shared = found.find(({ record }) => !record.client_id && record.org_id === orgId) ?? found[0]
    const ofPlatform = found.find(({ record }) => record.org_id === PLATFORM_ORG_ID)
    return (kind === 'clients' ? [ofClient] : [...new Set([ofClient, shared, ofPlatform])]).flatMap((one) => one ?? [])
  })
  return samples.toSorted((a, b) => Number(b.record.org_id === orgId) - Number(a.record.org_id === orgId))
}

/** Kinds that the demonstration practice lacks get their record from the route that creates them. */
function keepIfOfNewKind(example: Example, samples: Sample[]) {
  const isMissing = (of: Collection<Row>) => !samples.some(({ kind }) => kind === of.name)
  const count = () => [...collections.values()].filter(isMissing).filter((of) => store.count(of) > 0).length
  const before = count()
  errorOf(() => {
    handle(example)
    if (count() === before) throw TAKEN_BACK
  })
}

beforeAll(async () => {
  store.remove(organizations, PLATFORM_ORG_ID)
  await seedIfEmpty({ store, files: server.files, password: 'not needed' })
  const coach = store.first(users, { email: DEMO_EMAIL }) as User
  user = { ...coach, is_super_admin: true }
  const orgId = store.first(memberships, { user_id: coach.id })?.org_id ?? ''
  // PUT and PATCH of a resource are one handler. What waits can't be taken back, so it deletes nothing here.
  const swept = [...new Map(routes.map((one) => [one.handler, one])).values()].filter(
    (one) => one.method !== 'DELETE' || !mayWait(one),
  )
  const isCreating = ({ method }: Route) => method === 'POST'
  let samples = samplesOf(orgId)
  for (const route of swept.filter(isCreating)) examples.push(await exampleFor(route, samples, attempt))
  for (const example of examples.filter(({ route }) => isStoring(route))) keepIfOfNewKind(example, samples)
  samples = samplesOf(orgId)
  for (const route of swept.filter((one) => !isCreating(one))) examples.push(await exampleFor(route, samples, attempt))
})

test('the sweep gets past the checks of nearly all routes', () => {
  const refused = examples
    .filter(({ route, isAccepted }) => !isAccepted && !mayWait(route))
    .map(({ route }) => nameOf(route))
  expect(refused.length, `Do these lack demonstration data?\n${refused.join('\n')}`).toBeLessThan(examples.length / 5)
})

/** The example with the wrong value in all these fields at once; of nested ones, the outermost or else the innermost. */
function spoiled(example: Example, wrong: unknown, paths: Path[], { innermost = false }): Probe {
  const isInside = (inner: Path, outer: Path) => inner !== outer && outer.every((key, index) => inner[index] === key)
  const chosen = paths.filter(
    (path) => !paths.some((other) => (innermost ? isInside(other, path) : isInside(path, other))),
  )
  return { ...example, input: chosen.reduce((input, path) => withValue(input, path, wrong), example.input) }
}

test.for([...WRONG_TYPES, ...ODD_NUMBERS, ...ODD_DAYS].map((wrong) => ({ wrong, text: textOf(wrong) })))(
  '$text in any field is refused, or stored without breaking any route',
  async ({ wrong }) => {
    const faults: string[] = []
    const note = (what: string, error: unknown) => {
      if (error && !isRefusal(error)) faults.push(`${what}: ${(error as Error).stack?.split('\n', 3).join()}`)
    }
    const taken = new Map<Example, Path[]>()
    for (const example of examples) {
      for (const path of example.paths.filter((one) => isWorthTrying(wrong, valueAt(example.input, one)))) {
        const error = await attempt({ ...example, input: withValue(example.input, path, wrong) })
        note(`${nameOf(example.route)} ${path.join('.')}`, error)
        if (!error && isStoring(example.route)) taken.set(example, [...(taken.get(example) ?? []), path])
      }
    }
    // A null or an object is often right for a whole document, and would hide the fields inside it.
    for (const innermost of wrong === null || wrong.constructor === Object ? [false, true] : [false]) {
      const failure = withoutTrace(() => {
        for (const [example, paths] of taken) {
          const write = (some: Path[]) => errorOf(() => handle(spoiled(example, wrong, some, { innermost })))
          if (write(paths)) for (const path of paths) write([path])
        }
        for (const example of examples.filter(({ route, isAccepted }) => isAccepted && !mayWait(route))) {
          const error = withoutTrace(() => handle(example))
          // A list that now refuses its own data is as broken as one that fails.
          const isSelfRefusal = example.route.method === 'GET' && error instanceof Refusal && error.status === 422
          note(`${nameOf(example.route)} afterwards`, isSelfRefusal ? new Error(error.message) : error)
        }
      })
      note('the sweep', failure)
    }
    expect(faults).toEqual([])
  },
)

/** Far beyond what anybody types. Only documents may hold such, up to their own size. */
const WITHOUT_MEASURE = ['x'.repeat(100_001), 1e300, Array(20_001).fill('x')]

test('every text, number and list outside a document has a limit', () => {
  const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : typeof value)
  const isInDocument = ([, ...inner]: Path) => inner.some((key) => typeof key === 'string')
  const unlimited = examples
    .filter(({ route, isAccepted }) => isAccepted && isStoring(route))
    .flatMap((example) =>
      example.paths
        .filter((path) => !isInDocument(path))
        .flatMap((path) => WITHOUT_MEASURE.map((value) => ({ path, value })))
        .filter(({ path, value }) => kindOf(value) === kindOf(valueAt(example.input, path) ?? value))
        .filter(({ path, value }) => {
          let answer: unknown
          withoutTrace(() => {
            answer = handle({ ...example, input: withValue(example.input, path, value) })
          })
          return JSON.stringify(answer ?? null).includes(JSON.stringify(value))
        })
        .map(({ path, value }) => `${nameOf(example.route)} ${path.join('.')}: ${kindOf(value)}`),
    )
  expect(unlimited).toEqual([])
})

test('no route gets to see a body that is nested without end', async () => {
  const owner = server.person(user)
  for (const levels of [41, 100_000]) {
    const reply = await owner.post('/workout-sessions', `{"name":"Deep","content_json":{"any":${nested(levels)}}}`)
    expect([reply.status, reply.body.message]).toEqual([422, 'This is nested too deeply to be saved.'])
  }
})

import { groupBy } from '@/lib/base/objects'
import { memberships, organizations, PLATFORM_ORG_ID, type User, users } from '../accounts'
import { type Route, routes } from '../app'
import { DEMO_EMAIL, seedIfEmpty } from '../seed'
import { type Collection, collections, type Row } from '../store/collection'
import { TestServer } from '../testing'
import { type Example, exampleFor, type Probe, type Sample } from './requests'

/** More than this from a single small request means that a number without a maximum drives a loop. */
const MOST_WRITES = 5000

export const mayWait = ({ kind }: Route) => kind === 'async'
const hasBody = ({ method }: Route) => method !== 'GET' && method !== 'DELETE'
export const nameOf = ({ method, segments }: Route) => `${method} /${segments.join('/')}`
export const isStoring = (route: Route) => hasBody(route) && !mayWait(route) && !/delete|clear/.test(nameOf(route))

export const textOf = (value: unknown) => (typeof value === 'string' ? value : JSON.stringify(value))

const TAKEN_BACK = new Error('taken back')

/**
 * The demonstration practice with a request for every route, those of later rooms included, that the route accepts.
 * Handlers are called directly, so that what they write can be taken back.
 */
export class Sweep {
  readonly server = new TestServer()
  readonly store = this.server.store
  readonly examples: Example[] = []
  user!: User
  private readonly requests = new Map(
    routes.map(({ method }) => [method, new Request('http://test.local/api', { method })]),
  )

  async prepare(isWanted: (route: Route) => boolean = () => true) {
    const { store, examples, attempt } = this
    store.remove(organizations, PLATFORM_ORG_ID)
    await seedIfEmpty({ store, files: this.server.files, password: 'not needed' })
    const coach = store.first(users, { email: DEMO_EMAIL }) as User
    this.user = { ...coach, is_super_admin: true }
    const orgId = store.first(memberships, { user_id: coach.id })?.org_id ?? ''
    // PUT and PATCH of a resource are one handler. What waits can't be taken back, so it deletes nothing here.
    const swept = [...new Map(routes.map((one) => [one.handler, one])).values()].filter(
      (one) => isWanted(one) && (one.method !== 'DELETE' || !mayWait(one)),
    )
    const isCreating = ({ method }: Route) => method === 'POST'
    let samples = this.samplesOf(orgId)
    for (const route of swept.filter(isCreating)) examples.push(await exampleFor(route, samples, attempt))
    for (const example of examples.filter(({ route }) => isStoring(route))) this.keepIfOfNewKind(example, samples)
    samples = this.samplesOf(orgId)
    for (const route of swept.filter((one) => !isCreating(one)))
      examples.push(await exampleFor(route, samples, attempt))
  }

  handle = ({ route, params, input }: Probe) => {
    const { store, server, user } = this
    const asQuery = new Proxy(input, {
      get: (query, key: string) => (query[key] === undefined ? undefined : textOf(query[key])),
    })
    const before = store.changeCount
    const result = route.handler({
      store,
      files: server.files,
      user,
      remoteAddress: '',
      request: this.requests.get(route.method) as Request,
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

  /** Returns what the work threw; what it wrote stays only when it threw nothing. */
  errorOf = (work: () => unknown): unknown => {
    try {
      this.store.transaction(() => void work())
    } catch (error) {
      return error
    }
  }

  withoutTrace = (work: () => unknown): unknown => {
    const error = this.errorOf(() => {
      work()
      throw TAKEN_BACK
    })
    return error === TAKEN_BACK ? undefined : error
  }

  attempt = async (probe: Probe): Promise<unknown> => {
    if (!mayWait(probe.route)) return this.withoutTrace(() => this.handle(probe))
    try {
      await this.handle(probe)
    } catch (error) {
      return error
    }
  }

  /** A few records of every kind, as far as possible of one client, so that they fit together. */
  private samplesOf(orgId: string): Sample[] {
    const all = [...collections.values()].flatMap((of) =>
      this.store
        .list(of, of.org ? { [of.org]: [orgId, PLATFORM_ORG_ID] } : {})
        .map((record) => ({ kind: of.name, record })),
    )
    const kindsOf = (own: Sample[]) => new Set(own.map(({ kind }) => kind)).size
    const byClient = [...groupBy(all, ({ record }) => record.client_id)].filter(([id]) => id)
    const clientId = byClient.sort(([, a], [, b]) => kindsOf(b) - kindsOf(a))[0]?.[0]
    const samples = [...groupBy(all, ({ kind }) => kind)].flatMap(([kind, found]) => {
      const ofClient = found.findLast(({ record }) => record.client_id === clientId || record.id === clientId)
      const shared = found.find(({ record }) => !record.client_id && record.org_id === orgId) ?? found[0]
      const ofPlatform = found.find(({ record }) => record.org_id === PLATFORM_ORG_ID)
      return (kind === 'clients' ? [ofClient] : [...new Set([ofClient, shared, ofPlatform])]).flatMap(
        (one) => one ?? [],
      )
    })
    return samples.toSorted((a, b) => Number(b.record.org_id === orgId) - Number(a.record.org_id === orgId))
  }

  /** Kinds that the demonstration practice lacks get their record from the route that creates them. */
  private keepIfOfNewKind(example: Example, samples: Sample[]) {
    const isMissing = (of: Collection<Row>) => !samples.some(({ kind }) => kind === of.name)
    const count = () => [...collections.values()].filter(isMissing).filter((of) => this.store.count(of) > 0).length
    const before = count()
    this.errorOf(() => {
      this.handle(example)
      if (count() === before) throw TAKEN_BACK
    })
  }
}

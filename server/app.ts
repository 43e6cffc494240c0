import { createHash } from 'node:crypto'
import { types } from 'node:util'
import { type Caller, guardFor, type Need, signedIn } from './access'
import { type Session, sessions, type User, users } from './accounts'
import { type AuditDetails, describeRequest, recordEvent } from './auditLog'
import { droppedKeys, readBody, watchKeys } from './body'
import { cachedResponse, cacheResponse } from './cache'
import { errorResponse, Refusal, writeIfRoom } from './errors'
import type { Files } from './files'
import { keepAnswer, onlyOnce } from './idempotency'
import { jsonInParts, sentInParts, withTurns } from './longAnswers'
import { Overwriting } from './overwriting'
import { endSession, findSession, hasRunOut, refuseLockedOut } from './sessions'
import type { Immediate, Store } from './store'
import { traces } from './store/changes'

/** One request as a handler sees it. */
export interface Call extends Caller {
  params: Record<string, string>
  query: Record<string, string | undefined>
  /** The parsed JSON body; an empty object when there is none. */
  body: Record<string, unknown>
  request: Request
  remoteAddress: string
  files: Files
  /** The URL under which this server is reached, for links that must be absolute. */
  origin: string
  now: Date
  /** As it was when the request came. */
  session?: Session
  /** The operator who is logged in as `user`. */
  operator?: User
  /** Another endpoint asks: what is deleted for it is no click of the person's. See `within`. */
  isWithin?: boolean
  /** What the audit log says in place of the words made from the route. */
  event?: AuditDetails
  /** Keys of the body that a resource had no field for. The reply names them, so that nothing is lost unseen. */
  undeclared: Set<string>
}

/** A reply with fields beside `data`, or with a message or status of its own. */
export class Reply {
  readonly data: unknown
  readonly beside: Record<string, unknown>
  readonly status: number

  constructor(data: unknown, beside: Record<string, unknown> = {}, status = 200) {
    this.data = data
    this.beside = beside
    this.status = status
  }
}

type Handler = (call: Call) => unknown
type ImmediateHandler<Result> = (call: Call) => Result & Immediate<Result>
export interface Route {
  method: string
  segments: string[]
  handler: Handler
  who: Who
  /** Declared with `route`, `cachedRoute` or `asyncRoute`. */
  kind: 'plain' | 'cached' | 'async'
}

/**
 * Who may use a route: "anyone" without a session, "self" for a signed-in person's own things, or those who meet a
 * `Need` in the organisation of whatever the handler reaches through `access.ts`. A GET that doesn't say is "self"; any
 * other stops the start. One that writes without an access check fails, and is rolled back unless it is an `asyncRoute`.
 */
export type Who = 'anyone' | 'self' | Need

export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'
type Declaration<H> = [method: 'GET', path: string, handler: H] | [method: Method, path: string, who: Who, handler: H]

export const routes: Route[] = []

/** Handles a path. A handler that writes runs as one transaction, so it must be synchronous. */
export function route<Result>(...declared: Declaration<ImmediateHandler<Result>>) {
  add('plain', declared)
}

/**
 * For questions that are asked often and take long: the response is sent again until a record behind it changes. It may
 * be made from nothing but records, the URL and who asks. A response whose handler wrote something isn't cached.
 */
export function cachedRoute<Result>(path: string, handler: ImmediateHandler<Result>) {
  add('cached', ['GET', path, handler])
}

/** For the few endpoints that wait for something: uploads, other services. They call `store.transaction` themselves. */
export function asyncRoute(...declared: Declaration<(call: Call) => Promise<unknown>>) {
  add('async', declared)
}

function add(kind: Route['kind'], declared: Declaration<Handler>) {
  const [method, path] = declared
  const [who, handler] = declared.length === 4 ? [declared[2], declared[3]] : [undefined, declared[2]]
  if (!who && method !== 'GET') throw new Error(`${method} ${path} must say who may use it`)
  if (kind !== 'async' && types.isAsyncFunction(handler))
    throw new Error(`${method} ${path} waits: declare it with asyncRoute`)
  const segments = path.split('/').slice(1)
  const same = routes.findIndex((one) => one.method === method && shapeOf(one.segments) === shapeOf(segments))
  if (same >= 0) throw new Error(`${method} ${path} is answered twice`)
  routes.push({ method, segments, handler, who: who ?? 'self', kind })
}

const shapeOf = (segments: string[]) => segments.map((segment) => (segment.startsWith(':') ? ':' : segment)).join('/')

/** Fixed words win over parameters, from left to right, whatever the order of declaration. */
export function findRoute(
  method: string,
  path: string[],
): { route: Route; params: Record<string, string> } | undefined {
  let best: Route | undefined
  for (const candidate of routes) {
    if (candidate.method !== method || candidate.segments.length !== path.length) continue
    const fits = candidate.segments.every((segment, index) => segment.startsWith(':') || segment === path[index])
    if (fits && (!best || moreFixed(candidate.segments, best.segments))) best = candidate
  }
  if (!best) return undefined
  const params: Record<string, string> = {}
  best.segments.forEach((segment, index) => {
    if (segment.startsWith(':')) params[segment.slice(1)] = path[index]!
  })
  return { route: best, params }
}

function moreFixed(a: string[], b: string[]) {
  for (let index = 0; index < a.length; index++) {
    const fixedA = !a[index]!.startsWith(':')
    const fixedB = !b[index]!.startsWith(':')
    if (fixedA !== fixedB) return fixedA
  }
  return false
}

export const hashToken = (token: string) => createHash('sha256').update(token).digest('hex')

export interface AppSettings {
  store: Store
  files: Files
  /** Absolute URL of the site when it is not the one that requests name, as behind a proxy. */
  publicUrl?: string
  now?: () => Date
}

/** Handles every request below /api: finds the route and the session, runs the handler, wraps what it gives. */
export function createApp({ store, files, publicUrl, now = () => new Date() }: AppSettings) {
  return async function answer(request: Request, remoteAddress = ''): Promise<Response> {
    try {
      const url = new URL(request.url)
      const path = url.pathname
        .replace(/^\/api/, '')
        .split('/')
        .slice(1)
        .map(decodeSegment)
      const found = findRoute(request.method, path)
      if (!found) throw new Refusal(404, 'There is nothing at this address.')

      const token = /^Bearer (.+)$/.exec(request.headers.get('authorization') ?? '')?.[1] ?? null
      const moment = now()
      const { user = null, operator, session } = (token && sessionOf(store, token, moment)) || {}
      const call: Call = {
        store,
        files,
        user,
        operator,
        session,
        request,
        remoteAddress,
        now: moment,
        params: found.params,
        query: Object.fromEntries(url.searchParams),
        workingIn: url.searchParams.get('working_in') ?? undefined,
        body: {},
        undeclared: new Set(),
        ...(request.method !== 'GET' && { change: {} }),
        origin: publicUrl ?? url.origin,
      }
      const { who } = found.route
      if (who === 'self') signedIn(call)
      else if (who !== 'anyone') call.guard = guardFor(call, who)
      return await onlyOnce(
        call,
        () => respond(found.route, call),
        (text, status) => json([text], status),
      )
    } catch (error) {
      return errorResponse(error)
    }
  }
}

async function respond(route: Route, call: Call): Promise<Response> {
  const { method, kind } = route
  const { store } = call
  if (method === 'GET' && kind !== 'async') return respondToQuestion(route, call)
  const { was, ...sent } = await readBody(call, `/${route.segments.join('/')}`, route.who === 'anyone')
  const { body, read } = watchKeys(sent)
  call.body = body
  let before = store.changeCount
  const hasWritten = () => store.changeCount !== before
  const checked = (result: unknown) => checkedAndNoted(route, call, result, hasWritten())
  const overwriting = new Overwriting(call.params, sent, was)
  const handle = () => {
    refuseLockedOut(call)
    return route.handler(call)
  }
  const answered = (result: unknown) => {
    if (result instanceof Response) return result
    const reply = enveloped(result)
    const dropped = new Set([...call.undeclared, ...(hasWritten() ? droppedKeys(sent, read, reply.data) : [])])
    const faults = {
      ...(dropped.size > 0 && { undeclared_fields: [...dropped] }),
      ...(overwriting.unseen.size > 0 && { unseen_fields: [...overwriting.unseen] }),
    }
    const text = JSON.stringify({ ...reply, ...faults })
    keepAnswer(call, text, statusOf(result))
    return json([text], statusOf(result))
  }
  if (kind === 'async') return answered(checked(await handle()))
  const write = () => {
    before = store.changeCount
    // Those of an attempt that was broken off.
    traces.getStore()?.splice(0)
    return store.shortTransaction(() => answered(store.watchReplaced(overwriting.check, () => checked(handle()))))
  }
  return withTurns(call, write)
}

/** Answers what only reads; where the route says so, with what was answered before. */
function respondToQuestion(route: Route, call: Call): Promise<Response> {
  const { store, now, request, user } = call
  const cacheKey = route.kind === 'cached' ? JSON.stringify([user, request.url]) : null
  const read = () => {
    const known = cacheKey && cachedResponse(store, cacheKey, now)
    if (known) return { known }
    const before = store.changeCount
    return store.changes.watchReads(() =>
      checkedAndNoted(route, call, route.handler(call), store.changeCount !== before),
    )
  }
  return withTurns(call, read, async (found, turn) => {
    if ('known' in found) return json(found.known)
    const { result, isUnchanged } = found
    if (result instanceof Response) return result
    const reply = enveloped(result)
    const parts = turn ? await jsonInParts(reply, turn) : [encoder.encode(JSON.stringify(reply))]
    if (cacheKey) cacheResponse(store, cacheKey, now, parts, isUnchanged)
    return json(parts, statusOf(result))
  })
}

const encoder = new TextEncoder()

/**
 * A handler that wrote without asking `access.ts` has let anybody write. Only a transaction can take that back; a route
 * that waits fails afterwards, which its first test shows.
 */
function checkedAndNoted(route: Route, call: Call, result: unknown, hasWritten: boolean) {
  if (hasWritten && call.guard?.hasPassed === false)
    throw new Error(`${route.method} ${call.request.url} wrote without memberOf, clientOf or reachable`)
  if (call.event || (route.method !== 'GET' && hasWritten)) record(route, call, result)
  return result
}

function decodeSegment(segment: string) {
  try {
    return decodeURIComponent(segment)
  } catch {
    throw new Refusal(400, 'This address cannot be read.')
  }
}

/** Tells the audit log, once for each request and as a part of its transaction. */
function record(route: Route, call: Call, result: unknown) {
  const { store, user, operator, params, now } = call
  if (!user) return
  const data = result instanceof Reply ? result.data : result
  const details = call.event ?? describeRequest(route, params, data, Boolean(operator))
  if (!details) return
  const actor = operator ? { user: operator, as: user } : { user }
  recordEvent(store, actor, { ...details, org_id: details.org_id ?? call.change?.orgId }, now)
}

function sessionOf(store: Store, token: string, now: Date): Pick<Call, 'user' | 'operator' | 'session'> | null {
  const session = findSession(store, hashToken(token))
  if (!session) return null
  if (hasRunOut(session, now)) {
    endSession(store, session)
    return null
  }
  // Once an hour is exact enough for a life of two months, and spares a write for every request.
  const idleMs = now.getTime() - Date.parse(session.last_used_at)
  if (idleMs > 3600_000) writeIfRoom(() => store.put(sessions, { ...session, last_used_at: now.toISOString() }))
  const user = store.get(users, session.user_id) ?? null
  if (!user || !session.operator_id) return { user, session }
  // Taking the rights from an operator ends what they do as others, too.
  const operator = store.get(users, session.operator_id)
  return operator?.is_super_admin ? { user: { ...user, is_super_admin: false }, operator, session } : null
}

function enveloped(result: unknown) {
  const reply = result instanceof Reply ? result : new Reply(result)
  return { success: true, message: 'OK', ...reply.beside, data: reply.data ?? null }
}

const statusOf = (result: unknown) => (result instanceof Reply ? result.status : 200)

/** What is long comes in parts of bytes. */
const json = (parts: (string | Uint8Array<ArrayBuffer>)[], status = 200) =>
  new Response(parts.length === 1 ? parts[0] : (sentInParts(parts as Uint8Array[]) as BodyInit), {
    status,
    headers: { 'content-type': 'application/json', 'cache-control': 'no-store' },
  })

import { createHash } from 'node:crypto'
import { types } from 'node:util'
import { ZodError } from 'zod'
import { type Caller, guardFor, type Need, signedIn } from './access'
import { sessions, type User, users } from './accounts'
import { cachedResponse } from './cache'
import { Refusal } from './errors'
import { type Files, withoutFileOrigins } from './files'
import type { Immediate, Store } from './store'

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
  token: string | null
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
  inTransaction: boolean
  cached: boolean
  mayWait: boolean
}

/**
 * Who may use a route: "anyone" without a session, "self" for a signed-in person's own things, or those who meet a
 * `Need` in the organisation of whatever the handler reaches through `access.ts`. A GET that doesn't say is "self".
 */
export type Who = 'anyone' | 'self' | Need

export type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'
type Declaration<H> = [method: 'GET', path: string, handler: H] | [method: Method, path: string, who: Who, handler: H]

export const routes: Route[] = []

/** Handles a path. A handler that writes runs as one transaction, so it must be synchronous. */
export function route<Result>(...declared: Declaration<ImmediateHandler<Result>>) {
  add(declared, { inTransaction: declared[0] !== 'GET' })
}

/**
 * For questions that are asked often and take long: the answer is given again until a record behind it changes. It may
 * be made from nothing but records, the URL and who asks. A response whose handler wrote something isn't cached.
 */
export function cachedRoute<Result>(path: string, handler: ImmediateHandler<Result>) {
  add(['GET', path, handler], { cached: true })
}

/** For the few endpoints that wait for something: uploads, other services. They call `store.transaction` themselves. */
export function asyncRoute(...declared: Declaration<(call: Call) => Promise<unknown>>) {
  add(declared, { mayWait: true })
}

function add(declared: Declaration<Handler>, { inTransaction = false, cached = false, mayWait = false }) {
  const [method, path] = declared
  const [who, handler] = declared.length === 4 ? [declared[2], declared[3]] : [undefined, declared[2]]
  if (!who && method !== 'GET') throw new Error(`${method} ${path} must say who may use it`)
  if (!mayWait && types.isAsyncFunction(handler)) throw new Error(`${method} ${path} waits: declare it with asyncRoute`)
  const segments = path.split('/').slice(1)
  const same = routes.findIndex((one) => one.method === method && shapeOf(one.segments) === shapeOf(segments))
  if (same >= 0) throw new Error(`${method} ${path} is answered twice`)
  routes.push({ method, segments, handler, who: who ?? 'self', cached, inTransaction, mayWait })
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

const MAX_JSON_BYTES = 5 * 1024 * 1024
/** A workout, the deepest of our documents, has about a dozen levels. */
const MAX_JSON_DEPTH = 40
const SESSION_DAYS = 60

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
      const user = token ? userOf(store, token, moment) : null
      const call: Call = {
        store,
        files,
        user,
        token,
        request,
        remoteAddress,
        now: moment,
        params: found.params,
        query: Object.fromEntries(url.searchParams),
        body: {},
        undeclared: new Set(),
        origin: publicUrl ?? url.origin,
      }
      const { who } = found.route
      if (who === 'self') signedIn(call)
      else if (who !== 'anyone') call.guard = guardFor(call, who)
      call.body = await readBody(request, store)

      const { handler, inTransaction, cached } = found.route
      if (cached) {
        const cacheKey = JSON.stringify([user, request.url])
        return json(cachedResponse(store, cacheKey, moment, () => JSON.stringify(enveloped(handler(call)))))
      }
      const result = await (inTransaction ? store.transaction(() => guarded(handler, call)) : handler(call))
      return result instanceof Response ? result : envelope(result, call)
    } catch (error) {
      return refusal(error)
    }
  }
}

/** A handler that wrote without asking `access.ts` has let anybody write: its transaction fails. */
function guarded(handler: Handler, call: Call) {
  const before = call.store.changeCount
  const result = handler(call)
  if (call.guard?.hasPassed === false && call.store.changeCount !== before) {
    throw new Error(`${call.request.method} ${call.request.url} wrote without memberOf, clientOf or reachable`)
  }
  return result
}

function decodeSegment(segment: string) {
  try {
    return decodeURIComponent(segment)
  } catch {
    throw new Refusal(400, 'This address cannot be read.')
  }
}

function userOf(store: Store, token: string, now: Date): User | null {
  const session = store.first(sessions, { token_hash: hashToken(token) })
  if (!session) return null
  const idleDays = (now.getTime() - Date.parse(session.last_used_at)) / 86_400_000
  if (idleDays > SESSION_DAYS) {
    store.remove(sessions, session.id)
    return null
  }
  // Once an hour is exact enough for a life of two months, and spares a write for every request.
  if (idleDays > 1 / 24) store.update(sessions, session.id, { last_used_at: now.toISOString() })
  return store.get(users, session.user_id) ?? null
}

async function readBody(request: Request, store: Store): Promise<Record<string, unknown>> {
  if (request.method === 'GET' || request.headers.get('content-type')?.startsWith('multipart/')) return {}
  const tooLarge = () => new Refusal(413, 'This is too large to be saved.')
  if (Number(request.headers.get('content-length') ?? 0) > MAX_JSON_BYTES) throw tooLarge()
  const decoder = new TextDecoder()
  let bytes = 0
  let text = ''
  // Piece by piece, since a body that does not tell its length may never end.
  for await (const piece of (request.body ?? []) as AsyncIterable<Uint8Array>) {
    bytes += piece.length
    if (bytes > MAX_JSON_BYTES) throw tooLarge()
    text += decoder.decode(piece, { stream: true })
  }
  text += decoder.decode()
  if (!text.trim()) return {}
  let parsed: unknown
  try {
    parsed = JSON.parse(withoutFileOrigins(store, text))
  } catch {
    throw new Refusal(400, 'The request is not valid JSON.')
  }
  if (typeof parsed !== 'object' || parsed === null || Array.isArray(parsed)) {
    throw new Refusal(422, 'The request must be a JSON object.')
  }
  if (isDeeperThan(MAX_JSON_DEPTH, parsed)) throw new Refusal(422, 'This is nested too deeply to be saved.')
  return parsed as Record<string, unknown>
}

function isDeeperThan(levels: number, value: unknown): boolean {
  if (typeof value !== 'object' || value === null) return false
  return levels === 0 || Object.values(value).some((part) => isDeeperThan(levels - 1, part))
}

function envelope(result: unknown, { undeclared }: Call): Response {
  const status = result instanceof Reply ? result.status : 200
  const notSaved = undeclared.size > 0 && { undeclared_fields: [...undeclared] }
  return json(JSON.stringify({ ...enveloped(result), ...notSaved }), status)
}

function enveloped(result: unknown) {
  const reply = result instanceof Reply ? result : new Reply(result)
  return { success: true, message: 'OK', ...reply.beside, data: reply.data ?? null }
}

const json = (text: string | Uint8Array<ArrayBuffer>, status = 200) =>
  new Response(text, { status, headers: { 'content-type': 'application/json', 'cache-control': 'no-store' } })

function refusal(error: unknown): Response {
  const known = error instanceof ZodError ? badInput(error) : error
  if (known instanceof Refusal) {
    const body = { success: false, message: known.message, errors: known.errors ?? {}, ...known.extra, data: null }
    return Response.json(body, { status: known.status, headers: { 'cache-control': 'no-store' } })
  }
  console.error(error)
  const body = {
    success: false,
    message: 'Something went wrong on the server. Please try again.',
    errors: {},
    data: null,
  }
  return Response.json(body, { status: 500 })
}

function badInput(error: ZodError): Refusal {
  const errors: Record<string, string[]> = {}
  for (const issue of error.issues) {
    const field = issue.path.join('.') || 'body'
    // Our own messages are sentences for people; the library's need to say what they are about.
    const text = issue.message.endsWith('.') ? issue.message : `${field}: ${issue.message}`
    errors[field] = [...(errors[field] ?? []), text]
  }
  return new Refusal(422, 'Validation failed', { errors })
}

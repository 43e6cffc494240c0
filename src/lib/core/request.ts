import type { Seen } from '@/lib/base/objects'
import { type ApiEnvelope, ApiError, isNotFound, isUnanswered } from './apiError'
import { changeToSend, isDecided } from './changedElsewhere'
import { attemptOf, noteAnswer } from './idempotency'
import { getNativeConfig } from './native'
import { getAuthToken, handleUnauthorized, isSessionNew, refuseOthers } from './session'

/** The one road to the server: URL, headers, and what counts as an answer. */
export const API_BASE_URL = getNativeConfig()?.apiBaseUrl || import.meta.env.VITE_API_BASE_URL || '/api'

/** There every header of ours would first have to be allowed; what a URL holds besides can be ignored. */
const IS_API_ELSEWHERE = API_BASE_URL.includes('://')

/** Set for whoever belongs to several practices: the one on the screen, which requests that name none are about. */
let workingIn: string | null = null

export const workIn = (orgId: string | null) => {
  workingIn = orgId
}

function addressOf(endpoint: string, more: Record<string, string> = {}) {
  const isUnnamed = workingIn && !endpoint.includes(workingIn)
  const fields = new URLSearchParams({ ...(isUnnamed && { working_in: workingIn! }), ...more })
  if (fields.size === 0) return API_BASE_URL + endpoint
  return `${API_BASE_URL}${endpoint}${endpoint.includes('?') ? '&' : '?'}${fields}`
}

/**
 * Asks once more when no answer came. For several things given or copied at once: one that arrived would be told as
 * missing, be given again, and be there twice.
 */
export const surely = <T>(request: () => Promise<T>): Promise<T> =>
  request().catch((error) => {
    if (!isUnanswered(error)) throw error
    return request()
  })

/** By the failure, the method of each writing request that got no answer. */
const lostWrites = new WeakMap<object, string>()

/** Whether what failed may have been done all the same. */
export const mayBeDone = (error: unknown) => lostWrites.has(Object(error))

/**
 * Whether it was a change or deletion: what is on screen may not be so any more. What was to be made isn't meant: a second
 * try with its key finds it.
 */
export const isLostChange = (error: object) => mayBeDone(error) && lostWrites.get(error) !== 'POST'

// biome-ignore lint/suspicious/noExplicitAny: `unknown` would refuse every interface
type Change = Seen & { [field: string]: any }

async function sendChange<T>(method: string, url: string, change?: Change): Promise<T> {
  const { body, noteStored } = changeToSend(url, change)
  const reply = await apiRequest<T>(url, { method, body: jsonBody(body) })
  noteStored?.()
  return reply
}

export interface GetOptions {
  headers?: Record<string, string>
  /** The query's cancel signal: leaving a page stops its requests. */
  signal?: AbortSignal
}

/** `Extra` names what an endpoint returns beside `data`. */
type Reply<T, Extra extends object> = Promise<ApiEnvelope<T> & Extra>

export const apiGet = <T = unknown, Extra extends object = object>(
  url: string,
  query?: object,
  options?: GetOptions,
): Reply<T, Extra> => apiRequest(query ? `${url}?${queryString(query)}` : url, { ...options, method: 'GET' })

/** What takes the place of a record names in `replaces` the one that the person saw, as a change does in `was`. */
export const apiPost = <T = unknown, Extra extends object = object>(url: string, body?: unknown): Reply<T, Extra> => {
  const { replaces } = Object(body) as { replaces?: unknown }
  const isReplacing = replaces !== undefined && isDecided(url)
  return apiRequest(url, {
    method: 'POST',
    body: jsonBody(isReplacing ? { ...Object(body), replaces: undefined } : body),
  })
}

export const apiPut = <T = unknown, Extra extends object = object>(url: string, body?: Change): Reply<T, Extra> =>
  sendChange('PUT', url, body)

export const apiPatch = <T = unknown, Extra extends object = object>(url: string, body?: Change): Reply<T, Extra> =>
  sendChange('PATCH', url, body)

/** Where a deletion got no answer: it had worked when the next try finds nothing there. */
const unanswered = new Set<string>()

/** A deletion also goes through when the page is closed right after. */
export async function apiDelete<T = unknown, Extra extends object = object>(url: string): Reply<T, Extra> {
  try {
    return await apiRequest(url, { method: 'DELETE', keepalive: true })
  } catch (error) {
    if (isNotFound(error) && unanswered.delete(url)) return { success: true, data: null } as ApiEnvelope<T> & Extra
    if (isUnanswered(error)) unanswered.add(url)
    throw error
  }
}

/**
 * Until it has arrived, the browser asks before the page is closed: its file would be lost without a word. An empty
 * `replaces` says, as in `apiPost`, that the person saw nothing there.
 */
export async function apiPostForm<T = unknown, Extra extends object = object>(
  url: string,
  form: FormData,
  onProgress?: OnProgress,
): Reply<T, Extra> {
  if (form.has('replaces') && isDecided(url)) form.delete('replaces')
  const upload = new AbortController()
  const askFirst = (event: BeforeUnloadEvent) => {
    event.preventDefault()
    event.returnValue = ''
  }
  window.addEventListener('beforeunload', askFirst)
  uploads.add(upload)
  try {
    const options = { method: 'POST', body: form, signal: upload.signal }
    return await apiRequest(url, options, onProgress ? sendWithProgress(onProgress) : undefined)
  } finally {
    uploads.delete(upload)
    window.removeEventListener('beforeunload', askFirst)
  }
}

const uploads = new Set<AbortController>()

export const isUploading = () => uploads.size > 0

/** For signing out: whoever signs in next would be asked about them. */
export function stopUploads() {
  for (const upload of uploads) upload.abort()
}

/** A download. The caller saves it, or shows it through an object URL that it releases itself. */
export async function apiGetBlob(url: string, signal?: AbortSignal): Promise<Blob> {
  const endpoint = withSlash(url)
  if (isSessionNew(endpoint)) await refuseOthers()
  const token = getAuthToken()
  const reply = await fetch(addressOf(endpoint), {
    headers: token ? { Authorization: `Bearer ${token}` } : {},
    signal,
  })
  if (reply.status === 401) handleUnauthorized(endpoint, token)
  if (!reply.ok) throw new ApiError(`HTTP ${reply.status} error`, reply.status)
  return reply.blob()
}

/** The verbs above and signing in stand on this; everything else calls a verb. */
export async function apiRequest<T>(url: string, options: RequestInit = {}, send?: Send): Promise<T> {
  const { method = 'GET' } = options
  try {
    return await sendRequest(url, options, send)
  } catch (error) {
    if (method !== 'GET' && isUnanswered(error)) lostWrites.set(error as object, method)
    throw error
  }
}

async function sendRequest<T>(url: string, options: RequestInit, send: Send = fetch): Promise<T> {
  const endpoint = withSlash(url)
  if (isSessionNew(endpoint)) await refuseOthers()
  const token = getAuthToken()
  const headers = new Headers({ Accept: 'application/json' })
  // The browser itself writes a form's content type, with the boundary between its parts.
  if (!(options.body instanceof FormData)) headers.set('Content-Type', 'application/json')
  new Headers(options.headers).forEach((value, name) => {
    headers.set(name, value)
  })
  if (token) headers.set('Authorization', `Bearer ${token}`)

  const attempt = token && options.method === 'POST' ? attemptOf(endpoint, options.body) : null
  const keyInUrl = attempt && IS_API_ELSEWHERE ? { idempotency_key: attempt.key } : undefined
  if (attempt && !IS_API_ELSEWHERE) headers.set('Idempotency-Key', attempt.key)

  const reply = await send(addressOf(endpoint, keyInUrl), { ...options, headers })
  const body = await readReply(reply)
  // What a proxy says of a server that it can't reach is no answer.
  if (attempt && reply.status < 500 && !isForeign(reply, body)) noteAnswer(attempt, reply.ok)
  if (reply.status === 401) handleUnauthorized(endpoint, token)
  if (reply.ok && isForeign(reply, body)) {
    throw new ApiError('This answer did not come from the server.', reply.status, body ?? undefined)
  }
  if (!reply.ok) {
    const message = typeof body?.message === 'string' && body.message ? body.message : `HTTP ${reply.status} error`
    throw new ApiError(message, reply.status, body ?? undefined, url)
  }
  if (body && 'undeclared_fields' in body) console.error(`Not saved by ${endpoint}: ${body.undeclared_fields}`)
  if (body && 'unseen_fields' in body)
    console.error(`${endpoint} wrote over ${body.unseen_fields} unseen: send it with changesSince()`)
  return body as T
}

/** Ask before loading the page anew: without a connection that would end on the browser's own error page. */
export const isSiteReachable = () =>
  fetch('/', { method: 'HEAD', cache: 'no-store' }).then(
    () => true,
    () => false,
  )

type Send = (endpoint: string, options: RequestInit) => Promise<Response>

/** Hears how much of an upload has gone out, in percent. */
export type OnProgress = (percent: number) => void

/** Sends as `fetch` does, which itself cannot tell how far it is. */
const sendWithProgress =
  (onProgress: OnProgress): Send =>
  (endpoint, { method = 'GET', headers, body, signal }) =>
    new Promise((resolve, reject) => {
      const request = new XMLHttpRequest()
      request.open(method, endpoint)
      new Headers(headers).forEach((value, name) => {
        request.setRequestHeader(name, value)
      })
      request.upload.onprogress = ({ loaded, total }) => onProgress(Math.round((loaded / total) * 100))
      request.onerror = () => reject(new TypeError('Failed to fetch'))
      request.onabort = () => reject(signal?.reason)
      signal?.addEventListener('abort', () => request.abort())
      request.onload = () => {
        const type = request.getResponseHeader('content-type') ?? ''
        resolve(new Response(request.responseText, { status: request.status, headers: { 'content-type': type } }))
      }
      request.send(body as FormData)
    })

const isJson = (reply: Response) => Boolean(reply.headers.get('content-type')?.includes('application/json'))

// After a quote: a whole value, or an attribute in formatted text.
const FILE_PATH = /"\/api\/(?=files\/[\w-]{32}\/|signed-file\?)/g

/** The server names its files without an origin. They lie with the API, which need not be where this page came from. */
const withFileOrigins = (json: string) =>
  json.replace(FILE_PATH, () => `"${new URL(API_BASE_URL, window.location.href)}/`)

async function readReply(reply: Response): Promise<ApiEnvelope | null> {
  if (isJson(reply))
    return reply
      .text()
      .then((json) => JSON.parse(withFileOrigins(json)))
      .catch(() => null)
  return { success: false, message: await reply.text(), data: undefined }
}

/**
 * The page of a login portal, or a JSON response cut off half way, also comes with status 200. Taken for a response of
 * the server it would read as an empty list, or as saved.
 */
const isForeign = (reply: Response, body: ApiEnvelope | null) => (isJson(reply) ? body === null : body?.message !== '')

const withSlash = (url: string) => (url.startsWith('/') ? url : `/${url}`)

/** Nothing is left out: callers put in only what they mean to send. */
function queryString(query: object) {
  const fields = new URLSearchParams()
  for (const [key, value] of Object.entries(query)) fields.append(key, String(value ?? ''))
  return fields.toString()
}

const jsonBody = (body: unknown) => (body ? JSON.stringify(body) : undefined)

/**
 * Writes a request path in which every value is one segment: path`/clients/${id}/notes`.
 * So an id taken from a link can't lead the request to another endpoint.
 */
export function path(parts: TemplateStringsArray, ...values: (string | number)[]) {
  return String.raw({ raw: parts }, ...values.map((value) => segment(String(value))))
}

/** A stored file's path for use in a request path: its slashes stay, each part is encoded. */
export const storagePath = (value: string) => value.split('/').filter(Boolean).map(segment).join('/')

function segment(value: string) {
  if (value === '' || value === '.' || value === '..') throw new Error(`Not an id: "${value}"`)
  return encodeURIComponent(value)
}

import { File as NodeFile } from 'node:buffer'
import { vi } from 'vitest'

/** A method and a path, as the server declares them: 'PATCH /clients/:id'. */
type RoutePattern = `${'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'} /${string}`

interface SentRequest {
  method: string
  /** Below /api, without the query. */
  path: string
  body: unknown
}

/** Returns a response in place of the server's, or nothing to let the request through. */
type Interceptor = (request: SentRequest) => Promise<Response | undefined>

const interceptors = new Set<Interceptor>()
const lostAnswers = new Set<(request: SentRequest) => boolean>()
let sent: SentRequest[] = []
let serverFaults: string[] = []

/** What lies between a rendered screen and its server. All but `sent` return the function that ends them. */
export const network = {
  /** These requests get a 500 and never reach the server. */
  fail: (pattern: RoutePattern, message = 'Out of order') =>
    intercept(async (request) => {
      if (!matches(pattern, request)) return
      return Response.json({ success: false, message, errors: {}, data: null }, { status: 500 })
    }),

  /** These requests wait, for a look at the screen while it loads or saves. */
  hold(pattern: RoutePattern) {
    let release = () => {}
    const released = new Promise<undefined>((resolve) => {
      release = () => resolve(undefined)
    })
    const end = intercept(async (request) => (matches(pattern, request) ? released : undefined))
    return () => {
      end()
      release()
    }
  },

  /** The server does what these requests ask for, but the browser hears nothing of it. `about` is in those that are meant. */
  loseAnswer(pattern: RoutePattern, about = '') {
    const isMeant = (request: SentRequest) => matches(pattern, request) && JSON.stringify(request).includes(about)
    lostAnswers.add(isMeant)
    return () => void lostAnswers.delete(isMeant)
  },

  /** Every request fails as it does without a connection. */
  offline: () => intercept(() => Promise.reject(new TypeError('Failed to fetch'))),

  /** The bodies of these requests so far. Where the outcome matters more than the way, ask the server instead. */
  sent: (pattern: RoutePattern) => sent.filter((request) => matches(pattern, request)).map(({ body }) => body),
}

function intercept(interceptor: Interceptor) {
  interceptors.add(interceptor)
  return () => void interceptors.delete(interceptor)
}

function matches(pattern: RoutePattern, { method, path }: SentRequest) {
  const wanted = pattern.split('/')
  const actual = `${method} ${path}`.split('/')
  return wanted.length === actual.length && wanted.every((part, at) => part.startsWith(':') || part === actual[at])
}

/** Puts a server in memory behind `fetch`, and behind the XMLHttpRequest of uploads. */
export function connect(server: (request: Request) => Promise<Response>) {
  // A request that ends after its test belongs to that test's lists, not to the next one's.
  const [log, faults] = [sent, serverFaults]
  vi.stubGlobal('fetch', async (target: string | URL, { signal, ...init }: RequestInit = {}) => {
    const url = new URL(target, 'http://localhost')
    const body = typeof init.body === 'string' ? JSON.parse(init.body) : init.body
    const request = { method: init.method ?? 'GET', path: url.pathname.replace(/^\/api/, ''), body }
    log.push(request)
    for (const interceptor of [...interceptors]) {
      const response = await interceptor(request)
      if (response) return response
    }
    signal?.throwIfAborted()
    const encoded = init.body instanceof FormData ? await toNodeForm(init.body) : init.body
    const response = await server(new Request(url, { ...init, body: encoded }))
    if (response.status >= 500) faults.push(`${request.method} ${request.path} returned ${response.status}`)
    const unseen = request.method !== 'GET' && /"unseen_fields":(\[.*?\])/.exec(await response.clone().text())?.[1]
    if (unseen) faults.push(`${request.method} ${request.path} wrote over ${unseen} unseen: see changesSince()`)
    if ([...lostAnswers].some((isMeant) => isMeant(request))) throw new TypeError('Failed to fetch')
    return response
  })
  vi.stubGlobal('XMLHttpRequest', UploadRequest)
}

/** Ends all interceptions, and returns the requests on which the server itself broke. */
export function resetNetwork() {
  const faults = serverFaults
  interceptors.clear()
  lostAnswers.clear()
  sent = []
  serverFaults = []
  return faults
}

/** Node's Request can't read jsdom's files, and the test runner's own conversion loses their names. */
async function toNodeForm(form: FormData) {
  const copy = await new Response('', { headers: { 'content-type': 'application/x-www-form-urlencoded' } }).formData()
  for (const [name, value] of form) {
    if (typeof value === 'string') copy.append(name, value)
    else copy.append(name, new NodeFile([await bytesOf(value)], value.name, { type: value.type }) as File)
  }
  return copy
}

const bytesOf = (file: File) =>
  new Promise<Uint8Array<ArrayBuffer>>((resolve) => {
    const reader = new FileReader()
    reader.onload = () => resolve(new Uint8Array(reader.result as ArrayBuffer))
    reader.readAsArrayBuffer(file)
  })

/** As much of XMLHttpRequest as `request.ts` uses. */
class UploadRequest {
  upload: { onprogress?: (progress: { loaded: number; total: number }) => void } = {}
  onload?: () => void
  onerror?: () => void
  status = 0
  responseText = ''
  private method = ''
  private url = ''
  private requestHeaders = new Headers()
  private responseHeaders = new Headers()

  open(method: string, url: string) {
    this.method = method
    this.url = url
  }

  setRequestHeader = (name: string, value: string) => this.requestHeaders.set(name, value)

  getResponseHeader = (name: string) => this.responseHeaders.get(name)

  async send(body: FormData) {
    const response = await fetch(this.url, { method: this.method, headers: this.requestHeaders, body }).catch(() => {})
    if (!response) return this.onerror?.()
    this.upload.onprogress?.({ loaded: 1, total: 1 })
    this.status = response.status
    this.responseHeaders = response.headers
    this.responseText = await response.text()
    this.onload?.()
  }
}

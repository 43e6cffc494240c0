import { isDeepStrictEqual } from 'node:util'
import { Refusal, tooLarge } from './errors'
import { withoutFileOrigins } from './files'
import type { Store } from './store'

const MAX_JSON_BYTES = 5 * 1024 * 1024

/** For the few requests that bring pictures inside their JSON. */
const largerBodies = new Map<string, number>()
export const allowBody = (path: string, megabytes: number) =>
  void largerBodies.set(`/api${path}`, megabytes * 1024 * 1024)

/** A workout, the deepest of our documents, has about a dozen levels. */
const MAX_JSON_DEPTH = 40

/** The JSON object that a request brings; an empty one when it has none, or is a form. */
export async function readBody(request: Request, store: Store): Promise<Record<string, unknown>> {
  if (request.method === 'GET' || request.headers.get('content-type')?.startsWith('multipart/')) return {}
  const most = largerBodies.get(new URL(request.url).pathname) ?? MAX_JSON_BYTES
  if (Number(request.headers.get('content-length') ?? 0) > most) throw tooLarge()
  const decoder = new TextDecoder()
  let bytes = 0
  let text = ''
  // Piece by piece, since a body that does not tell its length may never end.
  for await (const piece of (request.body ?? []) as AsyncIterable<Uint8Array>) {
    bytes += piece.length
    if (bytes > most) throw tooLarge()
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

const OWNED_BY_SERVER = ['id', 'org_id', 'created_at', 'updated_at', 'created_by']

/** The keys whose values are lost. One is not missed when the record has its value anyway, as when it is sent back. */
export const droppedKeys = (sent: Record<string, unknown>, known: string[], saved: unknown) =>
  Object.keys(sent).filter(
    (key) =>
      !OWNED_BY_SERVER.includes(key) &&
      !known.includes(key) &&
      !isDeepStrictEqual(sent[key], Object(saved)[key] ?? null),
  )

/** The same body, which notes the keys that are read from it. A schema reads those that it declares. */
export function watchKeys(sent: Record<string, unknown>) {
  const read = new Set<string>()
  const body = new Proxy(sent, {
    get(target, key) {
      read.add(String(key))
      return Reflect.get(target, key)
    },
  })
  return { body, read }
}

import { isDeepStrictEqual } from 'node:util'
import type { Call } from './app'
import { Refusal, tooLarge } from './errors'
import { withoutFileOrigins } from './files'
import { turnOf } from './inTurn'

const MAX_JSON_MEGABYTES = 5

/** What comes without a session is a short form. */
const MAX_STRANGERS_MEGABYTES = 0.1

/** Items and fields, on all levels. What a request costs grows with them; our largest plans have some 4,000. */
const MAX_JSON_VALUES = 50_000

/** Different ones. A name that is new takes twenty times as long to read as a known one; our largest plans have 450. */
const MAX_JSON_NAMES = 5000

/** A workout, the deepest of our documents, has about a dozen levels. */
const MAX_JSON_DEPTH = 40

interface BodyLimits {
  megabytes?: number
  values?: number
  names?: number
}

const ownLimits = new Map<string, BodyLimits>()

/** For the few routes that take more, such as pictures inside their JSON. The path is that of their declaration. */
export const allowBody = (path: string, limits: BodyLimits) => void ownLimits.set(path, limits)

/** From so many bytes on it takes a moment to read. */
const LONG_BODY = 200_000

/**
 * The JSON object that a request to this path brings; an empty one when it has none, or is a form. `isOpen` says that
 * anybody may use the path.
 */
export async function readBody(
  { request, store, remoteAddress }: Pick<Call, 'request' | 'store' | 'remoteAddress'>,
  path: string,
  isOpen = false,
): Promise<Record<string, unknown>> {
  if (request.method === 'GET' || request.headers.get('content-type')?.startsWith('multipart/')) return {}
  const usual = {
    megabytes: isOpen ? MAX_STRANGERS_MEGABYTES : MAX_JSON_MEGABYTES,
    values: MAX_JSON_VALUES,
    names: MAX_JSON_NAMES,
  }
  const { megabytes, ...limits } = { ...usual, ...ownLimits.get(path) }
  const most = megabytes * 1024 * 1024
  if (Number(request.headers.get('content-length') ?? 0) > most) throw tooLarge()
  const pieces: Uint8Array[] = []
  for await (const piece of piecesOf(request, most)) pieces.push(piece)
  if (pieces.reduce((sum, { length }) => sum + length, 0) > LONG_BODY) await turnOf(remoteAddress)
  const text = new TextDecoder().decode(Buffer.concat(pieces))
  if (!text.trim()) return {}
  refuseEndless(text, limits)
  let parsed: unknown
  try {
    parsed = JSON.parse(withoutFileOrigins(store, text))
  } catch {
    throw new Refusal(400, 'The request is not valid JSON.')
  }
  if (typeof parsed !== 'object' || parsed === null || Array.isArray(parsed)) {
    throw new Refusal(422, 'The request must be a JSON object.')
  }
  return parsed as Record<string, unknown>
}

/** A body that does not tell its length may never end. One that breaks off, as when a page is left, is no fault of ours. */
export async function* piecesOf({ body }: Request, maxBytes: number): AsyncGenerator<Uint8Array> {
  let bytes = 0
  try {
    for await (const piece of (body ?? []) as AsyncIterable<Uint8Array>) {
      bytes += piece.length
      if (bytes > maxBytes) throw tooLarge()
      yield piece
    }
  } catch (error) {
    throw error instanceof Refusal ? error : new Refusal(400, 'The request broke off.')
  }
}

/** Before the text is parsed: millions of values take seconds to make. */
function refuseEndless(text: string, most: { values: number; names: number }) {
  let values = 0
  let depth = 0
  let isInString = false
  let lastString = 0
  const names = new Set<string>()
  for (let at = 0; at < text.length; at++) {
    const char = text[at]
    if (char === '"') {
      isInString = !isInString
      if (isInString) lastString = at
    } else if (isInString) at += char === '\\' ? 1 : 0
    else if (char === '[' || char === '{') {
      // Each value but the first of its list follows a comma.
      values += 1
      depth += 1
      // The body itself is the outermost level.
      if (depth > MAX_JSON_DEPTH) throw new Refusal(422, 'This is nested too deeply to be saved.')
    } else if (char === ']' || char === '}') depth -= 1
    else if (char === ',') values += 1
    else if (char === ':') names.add(text.slice(lastString, at))
    if (values > most.values || names.size > most.names) throw tooLarge()
  }
}

const OWNED_BY_SERVER = ['id', 'org_id', 'created_at', 'updated_at', 'created_by']

/** The keys whose values are lost. One is not missed when the record has its value anyway, as when it is sent back. */
export function droppedKeys(sent: Record<string, unknown>, known: Iterable<string>, saved: unknown) {
  const expected = new Set([...OWNED_BY_SERVER, ...known])
  return Object.keys(sent).filter(
    (key) => !expected.has(key) && !isDeepStrictEqual(sent[key], Object(saved)[key] ?? null),
  )
}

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

import { createHash } from 'node:crypto'
import { deflateRawSync, inflateRawSync } from 'node:zlib'
import { memberOf } from './access'
import type { Call } from './app'
import { forEachStore } from './cache'
import { decryptBytes, encryptBytes } from './secrets'
import { collection, type Row, type Store } from './store'
import { type Made, madeHere } from './store/changes'
import { collections } from './store/collection'

/*
 * A POST that is tried again after its answer was lost brings the same `Idempotency-Key`. When the first try has made
 * something that is still there, its answer is given again and nothing is made twice.
 */

interface StoredAnswer extends Row {
  org_id: string | null
  made: Made
  status: number
  /** Only the key opens it: it may hold a password or a link. */
  sealed: string
}
const answers = collection<StoredAnswer>('request_answers', { org: 'org_id', day: 'created_at', isLog: true })

/** Nobody tries again later: the keys go with the page. */
const KEPT_MS = 86_400_000

const MAX_KEY_LENGTH = 100

const underWay = forEachStore(() => new Map<string, Promise<unknown>>())

/** Gives the request's first answer, or else has it handled. */
export async function onlyOnce(
  call: Call,
  handle: () => Promise<Response>,
  answer: (text: string, status: number) => Response,
): Promise<Response> {
  const id = answerId(call)
  if (!id) return handle()
  const running = underWay(call.store)
  while (running.has(id)) await running.get(id)
  const known = firstAnswer(call, id)
  if (known) return answer(known.text, known.status)
  const handled = madeHere.run([], handle)
  const settled = handled.then(
    () => running.delete(id),
    () => running.delete(id),
  )
  running.set(id, settled)
  return handled
}

/** Pages of another origin send it in the URL. */
const keyOf = ({ request, query }: Call) => request.headers.get('idempotency-key') ?? query.idempotency_key

function answerId(call: Call): string | null {
  const key = keyOf(call)
  if (!key || key.length > MAX_KEY_LENGTH || !call.user || call.request.method !== 'POST') return null
  return createHash('sha256').update(`${call.user.id} ${key}`).digest('base64url')
}

function firstAnswer(call: Call, id: string) {
  const known = call.store.get(answers, id)
  if (!known || !isThere(call.store, known.made)) return null
  const text = decryptBytes(Buffer.from(known.sealed, 'base64'), keyOf(call)!)
  if (!text) return null
  // Whoever has left the organisation since, or lost the right, is told so.
  if (known.org_id) memberOf(call, known.org_id)
  return { text: inflateRawSync(text).toString(), status: known.status }
}

function isThere(store: Store, { kind, id }: Made) {
  const of = collections.get(kind)
  return Boolean(of && store.get(of, id))
}

/** Keeps the answer of a request that has made something, as a part of its transaction. */
export function keepAnswer(call: Call, text: string, status: number) {
  const { store, now, change } = call
  const made = madeHere.getStore()?.find((one) => !collections.get(one.kind)?.isLog && isThere(store, one))
  const id = made && answerId(call)
  if (!id) return
  store.removeWhere(answers, { created_at: { to: new Date(now.getTime() - KEPT_MS).toISOString() } })
  const sealed = encryptBytes(deflateRawSync(text), keyOf(call)!).toString('base64')
  store.put(answers, { id, org_id: change?.orgId ?? null, made, status, sealed, created_at: now.toISOString() })
}

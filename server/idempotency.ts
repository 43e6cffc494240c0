import { createHash } from 'node:crypto'
import { deflateRawSync, inflateRawSync } from 'node:zlib'
import { memberOf, passes, reach } from './access'
import type { Call } from './app'
import { forEachStore } from './cache'
import { decryptBytes, encryptBytes } from './secrets'
import { type Collection, collection, type Row, type Store } from './store'
import { type Trace, traces } from './store/changes'
import { collections, columnsOf } from './store/collection'

/*
 * A POST that is tried again after its answer was lost brings the same `Idempotency-Key`. As long as what the first try
 * has made is there, or what it has removed is gone, its answer is given again and nothing is done twice: so nothing random
 * or timed may stand in its body. Where more was typed before the next try, its key names the earlier ones too
 * ("third,second,first"): what they have made gets the new content, unless somebody has worked with it since. The key holds
 * for its sender and address alone, and gives them nothing that they could not reach without it.
 *
 * A `resource` does all this by itself, also for several records of one form, sent as `items`. A route of your own that
 * makes records calls `takeBackEarlier` before it makes them. One that changes others as well does its work in `doneAnew`.
 *
 * `idempotency.test.ts` tries every route.
 */

interface StoredAnswer extends Row {
  org_id: string | null
  trace: Trace
  /** All that was made. Missing on answers from before it was noted. */
  made?: Trace[]
  /** The last write of the request. Missing on answers from before it was noted. */
  revision?: number
  status: number
  /** Only the key opens it: it may hold a password or a link. */
  sealed: string
}
const answers = collection<StoredAnswer>('request_answers', { org: 'org_id', day: 'created_at', isLog: true })

/** Nobody tries again later: the keys go with the page. */
const KEPT_MS = 86_400_000

const MAX_KEY_LENGTH = 1000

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
  const handled = traces.run([], handle)
  const settled = handled.then(
    () => running.delete(id),
    () => running.delete(id),
  )
  running.set(id, settled)
  return handled
}

/** Pages of another origin send it in the URL. */
const keyOf = ({ request, query }: Call) => request.headers.get('idempotency-key') ?? query.idempotency_key

function answerId(call: Call, key = keyOf(call)): string | null {
  if (!key || key.length > MAX_KEY_LENGTH || !call.user || call.request.method !== 'POST') return null
  // Whoever works in several practices may write the same in two of them.
  const { pathname } = new URL(call.request.url)
  return createHash('sha256')
    .update(`${call.user.id} ${call.workingIn ?? ''} ${pathname} ${key}`)
    .digest('base64url')
}

function firstAnswer(call: Call, id: string) {
  const known = call.store.get(answers, id)
  if (!known || !holds(call.store, known.trace)) return null
  const text = decryptBytes(Buffer.from(known.sealed, 'base64'), keyOf(call)!)
  if (!text) return null
  // Whoever has left the organisation since, or lost the right, is told so.
  if (known.org_id) memberOf(call, known.org_id)
  return { text: inflateRawSync(text).toString(), status: known.status }
}

/** What an earlier try with other content has made, unless somebody has worked on it since. It counts as made by this one. */
export function madeBefore<T extends Row>(call: Call, of: Collection<T>): T | undefined {
  const made = allMadeBefore(call, of).find(({ id }) => (call.body.id ?? id) === id)
  if (made) traces.getStore()?.push({ kind: of.name, id: made.id })
  return made
}

/** The ids of this try and of those before it with other content, the last first. */
export function triesOf(call: Call): string[] {
  const keys = (keyOf(call) ?? '').split(',')
  return keys.flatMap((_, at) => answerId(call, keys.slice(at).join()) ?? [])
}

/** For what makes several at once: those of an earlier try with other content go, and this one makes them anew. */
export function takeBackEarlier<T extends Row>(call: Call, of: Collection<T>): T[] {
  const earlier = toTakeBack(call, of)
  for (const { id } of earlier) call.store.remove(of, id)
  return earlier
}

/** The same for a whole workspace. One in which somebody works by now stays. */
export function takeBackAllEarlier(call: Call) {
  const made = [...collections.values()].map((of) => ({ of, records: toTakeBack(call, of) }))
  if (made.some(({ of, records }) => records.length < madeEarlier(call, of).length)) return
  for (const { of, records } of made) for (const { id } of records) call.store.remove(of, id)
}

/** What earlier tries with other content have made, unless somebody has worked on it since. */
export const allMadeBefore = <T extends Row>(call: Call, of: Collection<T>): T[] =>
  madeEarlier(call, of).flatMap((one) => (isAsMade(one) ? one.record : []))

/** What of that may go, for what takes more than a removal: nobody has put anything into it since. */
export const toTakeBack = <T extends Row>(call: Call, of: Collection<T>): T[] =>
  madeEarlier(call, of).flatMap((one) => (isUsed(call.store, of, one) ? [] : one.record))

interface Earlier<T> {
  record: T
  answeredAt: string
  /** The moment can lie ahead of the clock: no two new records share one. */
  revision: number
}

function madeEarlier<T extends Row>(call: Call, of: Collection<T>): Earlier<T>[] {
  const [, ...earlier] = triesOf(call)
  return earlier.flatMap((id) => {
    const known = call.store.get(answers, id)
    const ofKind = known?.made?.filter(({ kind }) => kind === of.name) ?? []
    const made = ofKind.flatMap(({ id }) => call.store.get(of, id) ?? []).filter((one) => isStillReached(call, of, one))
    const answeredAt = known?.created_at ?? ''
    const revision = known?.revision ?? call.store.revisionAt(new Date(Date.parse(answeredAt) + 1))
    return made.map((record) => ({ record, answeredAt, revision }))
  })
}

/** Whoever made it may have left the practice since, given the client away or lost the right. */
function isStillReached<T extends Row>(call: Call, of: Collection<T>, record: T) {
  const { org, client } = columnsOf(of, record)
  return !(org || client || of.parentOf) || passes(call, (caller) => reach(caller, of, record))
}

/** A record that is as it was made can bear a later moment than its answer: no two new ones share one. */
const isAsMade = ({ record: { created_at, updated_at }, answeredAt }: Earlier<Row>) =>
  updated_at === created_at || updated_at! <= answeredAt

function isUsed<T extends Row>(store: Store, of: Collection<T>, { record, revision }: Earlier<T>) {
  const { id } = record
  const org_id = columnsOf(of, record).org ?? id
  const used = store.usedSince(revision, org_id)
  return used.size > 0 && [{ id }, ...store.allOf({ id, org_id })].some((one) => used.has(one.id))
}

function holds(store: Store, { kind, id, isGone = false }: Trace) {
  const of = collections.get(kind)
  return of !== undefined && isGone === !store.get(of, id)
}

/** Keeps the answer of a request that has made or removed something, as a part of its transaction. */
export function keepAnswer(call: Call, text: string, status: number) {
  const { store, now, change } = call
  const left = traces.getStore()?.filter(({ kind }) => !collections.get(kind)?.isLog) ?? []
  const isMade = (one: Trace) => !one.isGone && holds(store, one)
  const trace = left.find(isMade) ?? left.find((one) => holds(store, one))
  const id = trace && answerId(call)
  if (!id) return
  store.removeWhere(answers, { created_at: { to: new Date(now.getTime() - KEPT_MS).toISOString() } })
  const sealed = encryptBytes(deflateRawSync(text), keyOf(call)!).toString('base64')
  const made = left.filter(({ isGone }) => !isGone)
  store.put(answers, { id, org_id: change?.orgId ?? null, trace, made, revision: store.revision, status, sealed })
}

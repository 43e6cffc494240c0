import { z } from 'zod'
import { newId } from '@/lib/base/ids'
import { groupBy } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'
import { clientOf, guardFor, memberOf, type Need, passes } from './access'
import { type Call, type Method, route } from './app'
import { conflict, Refusal } from './errors'
import { idList } from './fields'
import { triesOf } from './idempotency'
import { job } from './jobs'
import { type Collection, collection, type Row } from './store'
import { collections, columnsOf } from './store/collection'
import { within } from './within'

/*
 * What one click deletes can be put back by the same person for a day, with all that went along. Each record that the
 * deletion removed, changed or made is kept here as it was before and after.
 */

interface Kept extends Row {
  org_id: string
  /** Whom it tells of: it goes with them. */
  client_id: string | null
  user_id: string
  /** What the person deleted. The other records of this deletion name it too. */
  deleted_id: string
  record_id: string
  /** The store's revision after it: grows from deletion to deletion. */
  turn: number
  need: Need | null
  /** The request that deleted it. */
  request: { method: Method; path: string; body: Record<string, unknown> }
  kind: string
  /** Of a record that was only changed, these have the changed fields. */
  before: Row | null
  after: Row | null
}
/** Exported for tests. */
export const kept = collection<Kept>('deleted_records', {
  org: 'org_id',
  client: 'client_id',
  key: 'deleted_id',
  day: 'created_at',
  // Whoever has only these has nothing.
  comesByItself: true,
})

/** As long as an editor may stay open in which the deletion can be reverted. */
const KEPT_MS = 86_400_000

function forget({ store, files }: Pick<Call, 'store' | 'files'>, records: Kept[]) {
  for (const { id } of records) store.remove(kept, id)
  for (const record of records) files.removeUnused(store, record.org_id, [JSON.stringify(record)])
}

type Deleted = { id: string; org_id: string; client_id?: string | null }

/** Deletes a record in such a way that it can be put back. */
export function deleteUndoably(call: Call, record: Deleted, remove: () => void) {
  if (call.isWithin) return remove()
  // It has been deleted before, and made anew since.
  forget(call, call.store.list(kept, { deleted_id: record.id }))
  const { request, body, guard } = call
  const { pathname, search } = new URL(request.url)
  const path = pathname.replace(/^\/api/, '') + search
  keepDeleted(call, record, remove, {
    need: guard?.need ?? null,
    request: { method: request.method as Method, path, body },
  })
}

type Worker = Pick<Call, 'store' | 'now' | 'user'>

function keepDeleted(call: Worker, record: Deleted, remove: () => void, how: Pick<Kept, 'need' | 'request'>) {
  const { store, user, now } = call
  const changes = store.changesBy(remove)
  const about = { ...how, org_id: record.org_id, user_id: user?.id ?? '', deleted_id: record.id, turn: store.revision }
  for (const { of, before = null, after = null } of changes) {
    // How other work is taken back, which was done within this one.
    if (of.name === kept.name) continue
    const one = (before ?? after)!
    const client_id = columnsOf(of, one).client ?? record.client_id ?? null
    const change = before && after ? changedFields(before, after) : { before, after }
    const id = `${record.id}:${of.name}:${one.id}`
    const created_at = now.toISOString()
    store.put(kept, { ...about, id, client_id, record_id: one.id, kind: of.name, ...change, created_at })
  }
}

function changedFields(before: Row, after: Row) {
  const fields = Object.keys({ ...before, ...after }) as (keyof Row)[]
  const changed = fields.filter((field) => field === 'id' || !isSameValue(before[field], after[field]))
  const only = (record: Row) => Object.fromEntries(changed.map((field) => [field, record[field]])) as unknown as Row
  return { before: only(before), after: only(after) }
}

type Rule = (record: Row, call: Call) => Row
const rules = new Map<string, Rule>()

/** What must hold when a deleted record comes back to others that have changed meanwhile. It may refuse. */
export function whenPutBack<T extends Row>(of: Collection<T>, rule: (record: T, call: Call) => T) {
  rules.set(of.name, rule as unknown as Rule)
}

/** Puts back what the caller has deleted, the last first: all of it, or nothing. */
route('POST', '/deletions/undo', 'member', (call) => {
  const { ids } = z.object({ ids: idList.min(1) }).parse(call.body)
  for (const deletedId of ids.toReversed()) {
    const later = laterDeletions(call, deletedId).toReversed()
    const undone = later.filter(({ deleted_id }) => isUndone(call, deleted_id))
    undo(call, deletedId)
    for (const { deleted_id, org_id, client_id, need, request } of undone.toReversed()) {
      const { method, path, body } = request
      const again = () => void within(call, method, path, body)
      keepDeleted(call, { id: deleted_id, org_id, client_id }, again, { need, request })
    }
  }
  return null
})

/**
 * What the caller has deleted since and what has changed the same records, the first first. A client's days went to the
 * other workouts of the phase, for one, and then to those that were still left: only in turn does each step fit.
 */
function laterDeletions({ store, user }: Call, deletedId: string) {
  const by = { user_id: user!.id }
  const own = store.list(kept, { ...by, deleted_id: deletedId }, { without: ['before', 'after'] })
  const placeOf = ({ kind, record_id }: (typeof own)[number]) => `${kind} ${record_id}`
  const touched = new Set(own.map(placeOf))
  const later = new Map<string, typeof own>()
  for (const { org_id, created_at, turn } of own.slice(0, 1)) {
    const since = { ...by, org_id, created_at: { from: created_at! } }
    for (const one of store.list(kept, since, { order: 'turn', without: ['before', 'after'] })) {
      if (one.turn > turn) later.set(one.deleted_id, [...(later.get(one.deleted_id) ?? []), one])
    }
  }
  return [...later.values()].flatMap((records) => {
    if (!records.some((one) => touched.has(placeOf(one)))) return []
    for (const one of records) touched.add(placeOf(one))
    return records.find((one) => one.record_id === one.deleted_id) ?? []
  })
}

/** Undoes it, or leaves it alone where that is refused: another phase may have begun in its place. */
function isUndone(call: Call, deletedId: string): boolean {
  try {
    call.store.transaction(() => undo(call, deletedId))
    return true
  } catch (error) {
    if (error instanceof Refusal) return false
    throw error
  }
}

function undo(call: Call, deleted_id: string) {
  const { store } = call
  const records = keptBy(call, deleted_id)
  const main = records.find(({ record_id }) => record_id === deleted_id)
  if (!main) throw new Refusal(410, 'This can no longer be brought back.')
  // Operators delete in accounts of which they are no members.
  if (main.need === 'operator') call.guard = guardFor(call, main.need)
  else memberOf(call, main.org_id, main.need ?? undefined)
  if (main.client_id) clientOf(call, main.client_id)
  putAllBack(call, records)
  forget(call, records)
  if (!store.isTaken(deleted_id)) throw conflict('What this belonged to has been deleted since.')
}

const keptBy = ({ store, user }: Call, deleted_id: string) => store.list(kept, { deleted_id, user_id: user!.id })

function putAllBack(call: Call, records: Kept[]) {
  const ownIds = new Set(records.flatMap(({ before }) => before?.id ?? []))
  // Those that were only changed first: a plan is the main one again once no other is.
  for (const record of records.toSorted((a, b) => Number(!a.after) - Number(!b.after))) putBack(call, record, ownIds)
}

/**
 * For a POST that changes more than the record that it makes. Where it was sent before with other content, and its answer
 * got lost, all that the earlier try came to is taken back first: what was typed last holds, and only that.
 */
export function doneAnew<T>(call: Call, about: Omit<Deleted, 'id'>, work: () => T): T {
  takeBackTries(call)
  return retractably(call, about, work)
}

/**
 * The first half of `doneAnew`, for what is done in several transactions. What was made for a client stays as a whole once
 * somebody has worked with it: a corrected name must not take away the workouts that a phase has got since.
 */
export function takeBackTries(call: Call) {
  for (const id of call.isWithin ? [] : triesOf(call)) {
    const all = keptBy(call, id)
    if (!all[0]) continue
    const isInUse = usesSince(call, all)
    for (const records of groupBy(all, ({ client_id }) => client_id).values()) {
      const { org_id, client_id } = records[0]!
      const isReached = passes(call, (caller) => (client_id ? clientOf(caller, client_id) : memberOf(caller, org_id)))
      if (isReached && !records.some(isInUse)) putAllBack(call, records)
      forget(call, records)
    }
  }
}

/** Tells of what some work has made whether somebody has worked with it since. */
function usesSince({ store }: Call, all: Kept[]) {
  const begun = all.reduce((first, { turn }) => Math.min(first, turn), all[0]!.turn)
  const used = store.usedSince(begun, all[0]!.org_id)
  return ({ record_id, before, turn }: Kept) => !before && (used.get(record_id) ?? 0) > turn
}

/** The second half: does a part of it. */
export function retractably<T>(call: Call, { org_id, client_id }: Omit<Deleted, 'id'>, work: () => T): T {
  const [id] = call.isWithin ? [] : triesOf(call)
  if (!id) return work()
  const results: T[] = []
  const request = { method: 'POST' as const, path: new URL(call.request.url).pathname, body: {} }
  keepDeleted(call, { id, org_id, client_id }, () => results.push(work()), { need: null, request })
  return results[0]!
}

/** Does some work that can be taken back for a day, by whoever may do so. Returns the id under which it is kept. */
export function keepWork(call: Worker, about: Omit<Deleted, 'id'>, work: () => void): string {
  const id = newId()
  const { org_id, client_id } = about
  const request = { method: 'POST' as const, path: '', body: {} }
  keepDeleted(call, { id, org_id, client_id }, work, { need: null, request })
  return id
}

/** Takes it back, but for what somebody has changed since. It stays known, in case that this is undone as well. */
export const takeBackWork = (call: Call, id: string) => putAllBack(call, workOf(call, id))

const workOf = ({ store }: Call, id: string) => store.list(kept, { deleted_id: id })

/** What it made of one kind, as far as that is still there. */
export const madeByWork = <T extends Row>(call: Call, id: string, of: Collection<T>): T[] =>
  workOf(call, id).flatMap((one) =>
    one.kind === of.name && !one.before ? (call.store.get(of, one.record_id) ?? []) : [],
  )

/** Whether somebody has worked with what it made. */
export function isWorkInUse(call: Call, id: string) {
  const all = workOf(call, id)
  return all.length > 0 && all.some(usesSince(call, all))
}

/** What somebody has done to the record since the deletion stays. */
function putBack(call: Call, { kind, before, after }: Kept, ownIds: Set<string>) {
  const { store } = call
  const of = collections.get(kind) as Collection<Row>
  const current = store.get(of, (before ?? after)!.id)
  if (!before) {
    if (isSameValue(current, after)) store.remove(of, after!.id)
  } else if (!after) {
    const { parent } = columnsOf(of, before)
    const hasOwner = !parent || ownIds.has(parent) || store.isTaken(parent)
    if (!current && hasOwner) store.put(of, rules.get(kind)?.(before, call) ?? before)
  } else if (current) {
    const [old, left, now] = [before, after, current].map((record) => Object(record) as Record<string, unknown>)
    const fields = Object.keys({ ...old, ...left }).filter(
      (field) => !isSameValue(old![field], left![field]) && isSameValue(now![field], left![field]),
    )
    store.put(of, { ...current, ...Object.fromEntries(fields.map((field) => [field, old![field]])) })
  }
}

export const forgetDeletions = job({
  name: 'Deletions that can no longer be undone',
  everySeconds: 3600,
  due: ({ store, now }) => store.idsOf(kept, { created_at: { to: new Date(now.getTime() - KEPT_MS).toISOString() } }),
  each: (context, id) => {
    const record = context.store.get(kept, id)
    if (record) forget(context, [record])
  },
})

import { z } from 'zod'
import { isSameValue } from '@/lib/base/sameValue'
import { clientOf, memberOf, type Need } from './access'
import { type Call, route } from './app'
import { conflict, Refusal } from './errors'
import { idList } from './fields'
import { job } from './jobs'
import { type Collection, collection, type Row } from './store'
import { collections, columnsOf } from './store/collection'

/*
 * What one click deletes can be put back by the same person for a day, with all that went along. Each record that the
 * deletion removed, changed or made is kept here as it was before and after.
 */

interface Kept extends Row {
  org_id: string
  client_id: string | null
  user_id: string
  /** What the person deleted. The other records of this deletion name it too. */
  deleted_id: string
  need: Need | null
  kind: string
  before: Row | null
  after: Row | null
}
/** Exported for tests. */
export const kept = collection<Kept>('deleted_records', {
  org: 'org_id',
  client: 'client_id',
  key: 'deleted_id',
  day: 'created_at',
})

/** As long as an editor may stay open in which the deletion can be reverted. */
const KEPT_MS = 86_400_000

function forget({ store, files }: Pick<Call, 'store' | 'files'>, records: Kept[]) {
  for (const { id } of records) store.remove(kept, id)
  for (const record of records) files.removeUnused(store, record.org_id, [JSON.stringify(record)])
}

/** Deletes a record in such a way that it can be put back. */
export function deleteUndoably(call: Call, record: { id: string; org_id: string }, remove: () => void) {
  const { store, files, user, guard, now } = call
  if (call.isWithin) return remove()
  // It has been deleted before, and made anew since.
  forget({ store, files }, store.list(kept, { deleted_id: record.id }))
  const created_at = now.toISOString()
  const about = { org_id: record.org_id, user_id: user!.id, deleted_id: record.id, need: guard?.need ?? null }
  for (const { of, before = null, after = null } of store.changesBy(remove)) {
    const { client } = columnsOf(of, (before ?? after)!)
    const id = `${record.id}:${of.name}:${(before ?? after)!.id}`
    store.put(kept, { ...about, id, client_id: client, kind: of.name, before, after, created_at })
  }
}

type Rule = (record: Row, call: Call) => Row
const rules = new Map<string, Rule>()

/** What must hold when a deleted record comes back to others that have changed meanwhile. It may refuse. */
export function whenPutBack<T extends Row>(of: Collection<T>, rule: (record: T, call: Call) => T) {
  rules.set(of.name, rule as unknown as Rule)
}

/** Puts back what the caller has deleted, the last first: all of it, or nothing. */
route('POST', '/deletions/undo', 'member', (call) => {
  const { store, user } = call
  const { ids } = z.object({ ids: idList.min(1) }).parse(call.body)
  for (const deleted_id of ids.toReversed()) {
    const records = store.list(kept, { deleted_id, user_id: user!.id })
    if (records.length === 0) throw new Refusal(410, 'This can no longer be brought back.')
    for (const { org_id, client_id, need } of records) {
      memberOf(call, org_id, need ?? undefined)
      if (client_id) clientOf(call, client_id)
    }
    const ownIds = new Set(records.flatMap(({ before }) => before?.id ?? []))
    // Those that were only changed first: a plan is the main one again once no other is.
    for (const record of records.toSorted((a, b) => Number(!a.after) - Number(!b.after))) putBack(call, record, ownIds)
    if (!store.isTaken(deleted_id)) throw conflict('What this belonged to has been deleted since.')
    forget(call, records)
  }
  return null
})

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
  due: ({ store, now }) => store.list(kept, { created_at: { to: new Date(now.getTime() - KEPT_MS).toISOString() } }),
  each: (context, record) => forget(context, [record]),
})

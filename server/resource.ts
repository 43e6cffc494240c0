import { z } from 'zod'
import {
  clientOf,
  clientsSeen,
  coachMemberships,
  defaultOrganisation,
  memberOf,
  type Need,
  reachable,
  signedIn,
} from './access'
import { PLATFORM_ORG_ID } from './accounts'
import { type Call, cachedRoute, Reply, route } from './app'
import { droppedKeys } from './body'
import { invalid, notFound } from './errors'
import { idList, isOpen } from './fields'
import { madeBefore, takeBackEarlier } from './idempotency'
import { newRecordId } from './ids'
import type { Collection, LeftOut, Order, Row, Where } from './store'
import { followRevision, revisionFields } from './store/revisions'
import { deleteUndoably } from './undo'

export type Action = 'list' | 'create' | 'read' | 'update' | 'remove'

/**
 * A plain resource as data. Parameters of the path that are no `id` are fields of the record:
 * `/clients/:client_id/notes` lists the notes of that client and gives new ones to them.
 *
 * Only its `fields` are stored. Any other top-level key fails the test that sent it: declare it, or list it in `notStored`.
 * Every text, number, list and record has a limit, the lower the more work follows from it, or the server doesn't start;
 * `wrongTypes.test.ts` tries them all. A whole request has one to its values (`body.ts`).
 */
export interface Resource<T extends Row> {
  path: string
  /** Where one record is reached when it is not `path/:id`. */
  itemPath?: string
  of: Collection<T>
  /** All that a request may set. Other keys are dropped, and named in the reply as `undeclared_fields`. */
  fields?: z.ZodObject
  /** Keys that browsers send and that are dropped on purpose, such as what replies join to the record. */
  notStored?: string[]
  defaults?: (call: Call) => Partial<T>
  /** Query fields that narrow the list; a comma separates several values. */
  filters?: Extract<keyof T, string>[]
  order?: Order<T> | Order<T>[]
  /** Who may read (every member, unless it says otherwise), and who may write. */
  read?: Need
  write: Need
  /** Fields whose value may occur once among the records of one organisation (and one parent). */
  unique?: Extract<keyof T, string>[]
  /** The list also holds the platform's own records. */
  withPlatform?: boolean
  only?: Action[]
  /** Long fields that the list comes without. A record that is asked for by its id has them. */
  without?: LeftOut<T>[]
  /** For long lists of large records: the reply is kept as `cachedRoute` does. */
  keepsList?: boolean
  /** For a record with an editor: the content that two editors must not overwrite unseen. See `revisions.ts`. */
  revisions?: (record: Partial<T>) => unknown
  /** Adds what a reply joins to its records. */
  present?: (records: T[], call: Call) => unknown[]
  /** Rules of the room: they may change what is written, refuse, or write further records in the same transaction. */
  beforeWrite?: (changes: Partial<T>, call: Call, before?: T) => Partial<T> | undefined
  afterWrite?: (record: T, call: Call, before?: T) => void
  beforeRemove?: (record: T, call: Call) => void
  /** Screens delete it at one click, and offer to put it back. */
  undoable?: boolean
}

const NO_FIELDS = z.object({})

export function resource<T extends Row>(declared: Resource<T>) {
  const { path, of, write } = declared
  const itemPath = declared.itemPath ?? `${path}/:id`
  const offers = (action: Action) => !declared.only || declared.only.includes(action)

  checkFields(declared)
  const list = (call: Call) => present(declared, listRecords(declared, call), call)
  if (offers('list')) declared.keepsList ? cachedRoute(path, list) : route('GET', path, list)
  if (offers('create')) {
    route('POST', path, write, (call) => present(declared, [createOrCorrect(declared, call)], call)[0])
  }
  if (offers('read')) {
    route('GET', itemPath, (call) => {
      const record = reachable(call, of, call.params.id!, declared.read, true)
      return present(declared, [record], call)[0]
    })
  }
  if (offers('update')) {
    const update = (call: Call) => present(declared, [updateRecord(declared, call)], call)[0]
    route('PATCH', itemPath, write, update)
    route('PUT', itemPath, write, update)
  }
  if (offers('remove')) {
    route('DELETE', itemPath, write, (call) => {
      const record = reachable(call, of, call.params.id!)
      const remove = () => {
        declared.beforeRemove?.(record, call)
        call.store.remove(of, record.id)
      }
      if (declared.undoable) deleteUndoably(call, record as T & { org_id: string }, remove)
      else remove()
      if (of.org) call.files.removeUnused(call.store, String(record[of.org]), [JSON.stringify(record)])
      return null
    })
  }
}

const present = <T extends Row>({ present }: Resource<T>, records: T[], call: Call) =>
  present ? present(records, call) : records

/** The records of the client or organisation that the request names, as far as the caller may see them. */
function listRecords<T extends Row>(declared: Resource<T>, call: Call): T[] {
  const { of, read, filters = [], withPlatform } = declared
  const { id: _, ...owner } = call.params
  const where: Record<string, unknown> = { ...owner }
  for (const filter of filters) {
    const wanted = call.query[filter]
    if (wanted !== undefined && wanted !== '') where[filter] = wanted.includes(',') ? wanted.split(',') : wanted
  }
  const options = { order: declared.order, without: where.id ? [] : declared.without }
  const clientId = of.client && (where[of.client] as string | string[] | undefined)
  const parentId = of.parent && (owner[of.parent] as string | undefined)
  if (typeof clientId === 'string') {
    clientOf(call, clientId, read)
  } else if (parentId && of.parentOf) {
    reachable(call, of.parentOf(), parentId, read, true)
  } else if (of.org) {
    const orgId = organisationAsked(call, read)
    where[of.org] = withPlatform ? [orgId, PLATFORM_ORG_ID] : orgId
    const seen = of.client && orgId !== PLATFORM_ORG_ID ? clientsSeen(call, orgId) : null
    const records = call.store.list(of, where as Where<T>, options)
    return seen ? records.filter((record) => isSeen(record[of.client as keyof T] as string | null, seen)) : records
  } else {
    // Without an owner to ask for, these would be the records of everybody.
    throw notFound(of.label)
  }
  return call.store.list(of, where as Where<T>, options)
}

const isSeen = (clientId: string | null | undefined, seen: Set<string>) => !clientId || seen.has(clientId)

/** The organisation that a list asks for, checked. The platform's own may be read by every coach. */
export function organisationAsked(call: Call, need?: Need): string {
  const asked =
    call.query.org_id || (typeof call.body.org_id === 'string' ? call.body.org_id : '') || defaultOrganisation(call)
  if (asked === PLATFORM_ORG_ID && call.request.method === 'GET') {
    signedIn(call)
    return asked
  }
  memberOf(call, asked, need)
  return asked
}

export function createRecord<T extends Row>(
  declared: Resource<T>,
  call: Call,
  body: Record<string, unknown> = call.body,
): T {
  const { of, write } = declared
  const { id: _, ...owner } = call.params
  const sent = { ...changesFrom(declared, body, false), ...owner } as Partial<T>
  const record: Record<string, unknown> = { ...declared.defaults?.(call), ...sent }
  const clientId = of.client && (record[of.client] as string | null | undefined)
  const parentId = of.parentOf && of.parent && record[of.parent]
  const parent: { org_id?: string } | null = parentId ? reachable(call, of.parentOf!(), String(parentId), write) : null
  if (clientId) {
    record.org_id = clientOf(call, clientId, write).org_id
    if (parent && parent.org_id !== record.org_id) throw notFound('Client')
  } else if (parent) {
    if (of.org) record.org_id = parent.org_id
  } else if (of.org) {
    record.org_id = organisationAsked(call, write)
  }
  if (of.client && !clientId && !of.org) throw invalid(of.client, 'A client is needed.')
  record.created_by = call.user?.id ?? null
  const changed = applyRules(declared, record as Partial<T>, call) as T
  refuseDoubles(declared, changed, call)
  changed.id = newRecordId(call.store, body.id)
  const made = call.store.insert(of, changed)
  noteUndeclared(declared, body, made, call)
  declared.afterWrite?.(made, call)
  return made
}

/** Makes the record that a form asks for. Where an earlier try has made it, that one gets what was typed since. */
export function createOrCorrect<T extends Row>(declared: Resource<T>, call: Call): T {
  const made = madeBefore(call, declared.of)
  return made ? correctRecord(declared, call, made) : createRecord(declared, call)
}

/** Makes all of `items`, in place of those of an earlier try with other content. */
export function createSeveral<T extends Row>(declared: Resource<T>, call: Call): T[] {
  takeBackEarlier(call, declared.of)
  const { items } = z.object({ items: z.array(z.record(z.string(), z.unknown())).min(1).max(1000) }).parse(call.body)
  return items.map((item) => createRecord(declared, call, item))
}

/** Gives what an earlier try has made the content of this one. A field that is no longer sent was emptied. */
function correctRecord<T extends Row>(declared: Resource<T>, call: Call, made: T): T {
  const emptied = Object.entries(declared.fields?.shape ?? {})
    .filter(([key]) => !(key in call.body) && key in made)
    .map(([key, field]) => [key, z.safeParse(field, undefined).data ?? z.safeParse(field, null).data])
  const body = { ...Object.fromEntries(emptied), ...call.body }
  return call.store.watchReplaced(
    () => {},
    () => updateRecord(declared, call, made.id, body),
  )
}

export function updateRecord<T extends Row>(
  declared: Resource<T>,
  call: Call,
  id = call.params.id!,
  body = call.body,
): T {
  const { of } = declared
  const before = reachable(call, of, id, declared.write)
  const sent = changesFrom(declared, body, true) as Partial<T>
  refuseForeignOwner(declared, before, sent, call)
  const changes = applyRules(declared, sent, call, before)
  refuseDoubles(declared, { ...before, ...changes }, call)
  const after = call.store.update(of, id, changes)
  if (of.org) call.files.removeReplaced(call.store, String(after[of.org]), before, after)
  noteUndeclared(declared, body, after, call)
  declared.afterWrite?.(after, call, before)
  return after
}

function applyRules<T extends Row>({ beforeWrite, revisions }: Resource<T>, sent: Partial<T>, call: Call, before?: T) {
  const changes = beforeWrite?.(sent, call, before) ?? sent
  return revisions ? followRevision(changes, before, revisions) : changes
}

/** A record moves to another client or parent only inside its organisation, and only to one that the caller may reach. */
function refuseForeignOwner<T extends Row>({ of, write }: Resource<T>, before: T, sent: Partial<T>, call: Call) {
  const orgId = of.org && before[of.org]
  const movedTo = (field: keyof T | undefined) =>
    field && sent[field] && sent[field] !== before[field] ? String(sent[field]) : undefined
  const clientId = movedTo(of.client)
  if (
    clientId &&
    clientOf(call, clientId, write).org_id !== (orgId ?? clientOf(call, String(before[of.client!])).org_id)
  )
    throw notFound('Client')
  const parentId = movedTo(of.parent)
  if (parentId && of.parentOf) {
    const parent = reachable(call, of.parentOf(), parentId, write) as Row & { org_id?: string }
    if (orgId && parent.org_id !== orgId) throw notFound(of.parentOf().label)
  }
}

function changesFrom<T extends Row>(declared: Resource<T>, body: Record<string, unknown>, partial: boolean) {
  const own = checkFields(declared)
  const fields = declared.revisions ? own.extend(revisionFields) : own
  if (!partial) return fields.parse(body)
  // A change must not bring back the defaults of fields that it does not name.
  return Object.fromEntries(Object.entries(fields.partial().parse(body)).filter(([key]) => key in body))
}

const checkedFields = new WeakSet<z.ZodObject>()

/** Returns the fields, unless one of them would store whatever comes without a limit. */
function checkFields<T extends Row>({ path, fields = NO_FIELDS }: Resource<T>) {
  const open = checkedFields.has(fields) ? [] : Object.keys(fields.shape).filter((key) => isOpen(fields.shape[key]))
  if (open.length > 0) throw new Error(`${path}: ${open} needs a limit to its size: max(), keyed() or freeForm()`)
  checkedFields.add(fields)
  return fields
}

function noteUndeclared<T extends Row>(declared: Resource<T>, body: Record<string, unknown>, saved: T, call: Call) {
  const known = [...Object.keys(declared.fields?.shape ?? {}), ...(declared.notStored ?? [])]
  if (declared.revisions) known.push(...Object.keys(revisionFields))
  // The copy reads every key, so that `app.ts` doesn't report those in `notStored` as unread.
  for (const key of droppedKeys({ ...body }, known, saved)) call.undeclared.add(key)
}

function refuseDoubles<T extends Row>({ of, unique = [] }: Resource<T>, record: T, call: Call) {
  for (const field of unique) {
    const value = record[field]
    if (typeof value !== 'string') continue
    const among: Record<string, unknown> = {}
    for (const owner of [of.org, of.client, of.parent])
      if (owner && owner !== field) among[owner] = record[owner] ?? null
    const same = value.trim().toLowerCase()
    const other = call.store
      .list(of, among as Where<T>)
      .find(
        (one) =>
          one.id !== record.id &&
          typeof one[field] === 'string' &&
          (one[field] as string).trim().toLowerCase() === same,
      )
    if (other) throw invalid(field, `There is already one called "${value.trim()}".`)
  }
}

/** The records that a request brings: a list under this key, or else the body itself. */
export function oneOrMany({ body }: Call, key: string) {
  const records = z.array(z.record(z.string(), z.unknown())).max(5000)
  return Array.isArray(body[key]) ? records.parse(body[key]) : [body]
}

/** Removes several records at once. Ids that are gone already, or that belong to others, are left alone. */
export function bulkRemove<T extends Row & { org_id: string }, Out extends LeftOut<T>>(
  call: Call,
  of: Collection<T>,
  without: Out[],
  remove: (record: Omit<T, Out>) => void,
  among: Where<T> = {},
): Reply {
  const { ids } = z.object({ ids: idList }).parse(call.body)
  const own = coachMemberships(call).map((member) => member.org_id)
  type Found = Omit<T, Out> & { id: string; org_id: string }
  const found = call.store.list(of, { ...among, id: ids, org_id: own } as Where<T>, { without }) as unknown as Found[]
  for (const orgId of new Set(found.map((record) => record.org_id))) memberOf(call, orgId)
  found.forEach(remove)
  return new Reply(null, { deleted: found.length, ids: found.map((record) => record.id) })
}

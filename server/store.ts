import { randomUUID } from 'node:crypto'
import { isSameValue } from '@/lib/base/sameValue'
import { conflict, tooLarge, tooMuchAtOnce } from './errors'
import { traces } from './store/changes'
import { type Collection, collections, columnsOf, type Row } from './store/collection'
import type { Immediate, Place } from './store/connection'
import { searchFor, type Where } from './store/query'
import { allKinds, LISTED, Reader } from './store/reader'
import { withTimeLimit } from './store/timeLimit'

export { type Collection, collection, type Field, type Row, type Stored } from './store/collection'
export type { Immediate } from './store/connection'
export { beginning, comparison, holding, ifGiven, type LeftOut, type Order, type Where } from './store/query'
export type { Mention } from './store/reader'

/** Twice what one request can bring, for records that requests add to. */
const MAX_RECORD_LENGTH = 10 * 1024 * 1024

type ReplacementWatcher = (before: Row, after: Row) => void

/** So much can one request make of long records: copies, or the same for many clients. The others wait a second for it. */
const MOST_MADE_AT_ONCE = 32 * 1024 * 1024
/** What is shorter comes in thousands when a large practice does something for all its clients. */
const SHORT_RECORD = 4096

/** What some work did to one record. Without `before` it made it, without `after` it removed it. */
export interface Change {
  of: Collection<Row>
  before?: Row
  after?: Row
}

const ANY_ID = /[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}/g

/**
 * The columns in which records name what they belong to, each with the kinds that have it: to look through all others takes
 * most of the time. Only what the search starts from can be a client.
 */
const ownerColumns = (isStart: boolean) =>
  (['client', 'parent'] as const).slice(isStart ? 0 : 1).map((column) => ({
    column,
    kinds: JSON.stringify([...collections.values()].flatMap((of) => (of[column] ? of.name : []))),
  }))

interface Belonging {
  kind: string
  id: string
  revision: number
}

/** All records of the server in one table of an embedded database. Calls are synchronous and atomic. */
export class Store extends Reader {
  private lastRevision: number
  private lastMoment = 0
  private replacementWatcher?: ReplacementWatcher
  /** For how much more there is time in the transaction under way. */
  private room = Number.POSITIVE_INFINITY
  /** By kind and id, how the records looked that the work under `changesBy` has written so far. */
  private touched?: Map<string, Pick<Change, 'of' | 'before'> & { id: string }>

  constructor(file = ':memory:') {
    super(file)
    const { newest } = this.statement('SELECT max(revision) AS newest FROM records').get() as { newest: number | null }
    this.lastRevision = newest ?? 0
  }

  /** A number that grows with every write, also over restarts. */
  get revision() {
    return this.lastRevision
  }

  /** How many records were written or removed since the start. */
  get changeCount() {
    return this.changes.count
  }

  /** The revision that a write at this moment would at least have had. */
  revisionAt(moment: Date) {
    return moment.getTime() * 1000
  }

  /** Adds a record. An id that comes from a request goes through `newRecordId` first. */
  insert<T extends Row>(of: Collection<T>, record: Omit<T, 'id'> & { id?: string }): T {
    const now = record.created_at ? new Date().toISOString() : this.nextMoment()
    const row = { created_at: now, updated_at: now, ...record, id: record.id ? String(record.id) : randomUUID() } as T
    if (record.id) this.refuseForeignId(of, row)
    this.room -= Math.max(0, this.write('INSERT', of, row) - SHORT_RECORD)
    if (this.room < 0) throw tooMuchAtOnce()
    traces.getStore()?.push({ kind: of.name, id: row.id })
    return row
  }

  /** Changes the given fields; `undefined` leaves a field as it is. */
  update<T extends Row>(of: Collection<T>, id: string, changes: Partial<T>): T {
    const before = this.must(of, id)
    const row = { ...before, updated_at: new Date().toISOString(), ...withoutUndefined(changes), id: before.id }
    this.replacementWatcher?.(before, row)
    // It may move from one client to another.
    this.noteChange(of.name, { id: before.id, ...columnsOf(of, before) })
    this.write('REPLACE', of, row)
    return row
  }

  /** A transaction for which everybody else waits, so that it can't make too much or take too long. */
  shortTransaction<T>(work: () => T & Immediate<T>): T {
    const outer = this.room
    this.room = Math.min(outer, MOST_MADE_AT_ONCE)
    try {
      return withTimeLimit('writing', () => this.transaction<T>(work))
    } finally {
      this.room = outer
    }
  }

  /** Does some writing, and shows each record that it replaces, before and after. */
  watchReplaced<T>(watcher: ReplacementWatcher, work: () => T): T {
    const outer = this.replacementWatcher
    this.replacementWatcher = watcher
    try {
      return work()
    } finally {
      this.replacementWatcher = outer
    }
  }

  /** Does some writing, and tells all that it came to. What only tells of other records is left out. */
  changesBy(work: () => void): Change[] {
    const outer = this.touched
    const touched: typeof outer = new Map()
    this.touched = touched
    try {
      work()
    } finally {
      this.touched = outer
      for (const [key, one] of outer ? touched : []) if (!outer!.has(key)) outer!.set(key, one)
    }
    return [...touched.values()].flatMap(({ of, id, before }) => {
      this.touch(of.name, id, () => before)
      const after = this.get(of, id)
      return isSameValue(before, after) ? [] : { of, before, after }
    })
  }

  /** Whether the work under way may be taken back, so that nothing may go which the database doesn't hold. */
  get isReversible() {
    return this.touched !== undefined
  }

  private touch(kind: string, id: string, before: () => Row | undefined) {
    const of = collections.get(kind)
    const key = `${kind} ${id}`
    if (this.touched && of && !of.isLog && !this.touched.has(key)) this.touched.set(key, { of, id, before: before() })
  }

  /** Inserts the record, or replaces the one with the same id and organisation. */
  put<T extends Row>(of: Collection<T>, record: T): T {
    const row = { created_at: new Date().toISOString(), ...record }
    const sql = 'SELECT id, org, client, parent, key FROM records WHERE kind = ? AND id = ?'
    const before = this.statement(sql).get(of.name, row.id) as Place | undefined
    if (!before) this.refuseForeignId(of, row)
    else if (before.org !== null && before.org !== columnsOf(of, row).org) throw idInUse()
    else {
      this.replacementWatcher?.(this.must(of, row.id), row)
      this.noteChange(of.name, before)
    }
    this.write('REPLACE', of, row)
    return row
  }

  remove<T extends Row>(of: Collection<T>, id: string): boolean {
    return this.delete(of.name, 'records WHERE kind = ? AND id = ?', [of.name, String(id)]) > 0
  }

  removeWhere<T extends Row>(of: Collection<T>, where: Where<T>): number {
    const { source, values } = searchFor(of, where)
    return this.delete(of.name, source, values)
  }

  /** What `removeAllOf` would remove, each with the number of its last write. */
  allOf(owner: { id: string; org_id: string }): Belonging[] {
    const found = new Map<string, Belonging>()
    let owners = [owner.id]
    while (owners.length > 0) {
      const rows = ownerColumns(found.size === 0).flatMap(({ column, kinds }) => {
        const sql = `SELECT kind, id, revision FROM records
          WHERE kind ${LISTED} AND ${column} ${LISTED} AND (+org = ? OR +org IS NULL)`
        return this.statement(sql).all(kinds, JSON.stringify(owners), owner.org_id) as Belonging[]
      })
      const added = rows.filter(({ kind, id }) => !found.has(`${kind} ${id}`))
      for (const row of added) found.set(`${row.kind} ${row.id}`, row)
      owners = added.map(({ id }) => id)
    }
    return [...found.values()]
  }

  /** The kinds of records that nobody declares: of a later version, or renamed without a migration. */
  undeclaredKinds(): string[] {
    const sql = `SELECT kind FROM records GROUP BY kind HAVING NOT kind ${LISTED}`
    return (this.statement(sql).all(allKinds()) as { kind: string }[]).map(({ kind }) => kind)
  }

  /** By id, the last write since of that record or one that names it, other than what the server makes by itself. */
  usedSince(revision: number, org_id: string): Map<string, number> {
    const kinds = [...collections.values()].filter((of) => !of.comesByItself && !of.isLog).map(({ name }) => name)
    const sql = `SELECT id, revision, body FROM records
      WHERE kind ${LISTED} AND revision > ? AND (+org = ? OR +org IS NULL) ORDER BY revision`
    const written = this.statement(sql).all(JSON.stringify(kinds), revision, org_id)
    const used = new Map<string, number>()
    for (const one of written as { id: string; revision: number; body: string }[])
      for (const id of [one.id, ...(one.body.match(ANY_ID) ?? [])]) used.set(id, one.revision)
    return used
  }

  /**
   * Removes what belongs to a client or to another record, of whatever kind, and in turn what belongs to that, inside
   * the owner's organisation. Returns the JSON texts of the removed records.
   */
  removeAllOf(owner: { id: string; org_id: string }): string[] {
    const texts: string[] = []
    let owners = [owner.id]
    while (owners.length > 0) {
      const rows = ownerColumns(texts.length === 0).flatMap(({ column, kinds }) =>
        this.removeNaming(column, kinds, owners, owner.org_id),
      )
      for (const row of rows) {
        this.noteRemoval(row.kind, row)
        this.touch(row.kind, row.id, () => JSON.parse(row.body))
        texts.push(row.body)
      }
      owners = rows.map((row) => row.id)
    }
    return texts
  }

  /** A record without an organisation, such as a session, stays when the id it names is also that of an outsider. */
  private removeNaming(column: string, kinds: string, owners: string[], orgId: string) {
    const outsider = `SELECT 1 FROM records AS other WHERE other.kind IN (SELECT value FROM json_each(?1))
      AND other.id = records.${column} AND other.org IS NOT ?3`
    const sql = `DELETE FROM records
      WHERE kind IN (SELECT value FROM json_each(?4)) AND ${column} IN (SELECT value FROM json_each(?2))
        AND (+org = ?3 OR (+org IS NULL AND NOT EXISTS (${outsider})))
      RETURNING kind, id, org, client, parent, key, body`
    return this.statement(sql).all(allKinds(), JSON.stringify(owners), orgId, kinds) as (Place & {
      kind: string
      body: string
    })[]
  }

  private delete(kind: string, source: string, values: string[]): number {
    const returned = `id, org, client, parent, key${this.isReversible ? ', body' : ''}`
    const removed = this.statement(`DELETE FROM ${source} RETURNING ${returned}`).all(...values)
    for (const { body, ...place } of removed as (Place & { body: string })[]) {
      this.noteRemoval(kind, place)
      this.touch(kind, place.id, () => JSON.parse(body))
    }
    return removed.length
  }

  private noteRemoval(kind: string, place: Place) {
    this.noteChange(kind, place)
    traces.getStore()?.push({ kind, id: place.id, isGone: true })
  }

  /**
   * What belongs to a record knows it by the id alone, so no organisation gets an id that is in use outside it, also
   * when a route forgets `newRecordId`. Keys that the server joins from ids ("<plan>:<day>") are nobody's owner.
   */
  private refuseForeignId<T extends Row>(of: Collection<T>, row: T) {
    const { org } = columnsOf(of, row)
    if (org === null || org === row.id || row.id.includes(':')) return
    const sql = `SELECT 1 FROM records WHERE kind ${LISTED} AND id = ? AND org IS NOT ? LIMIT 1`
    if (this.statement(sql).get(allKinds(), row.id, org)) throw idInUse()
  }

  /** Returns how long the record is. */
  private write<T extends Row>(verb: 'INSERT' | 'REPLACE', of: Collection<T>, row: T): number {
    const body = JSON.stringify(row)
    if (body.length > MAX_RECORD_LENGTH) throw tooLarge()
    this.touch(of.name, row.id, () => this.get(of, row.id))
    this.lastRevision = Math.max(this.lastRevision + 1, Date.now() * 1000)
    const { org, client, parent, day, key } = columnsOf(of, row)
    this.statement(
      `${verb} INTO records (kind, id, org, client, parent, day, key, revision, body) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)`,
    ).run(of.name, row.id, org, client, parent, day, key, this.lastRevision, body)
    this.noteChange(of.name, { id: row.id, org, client, parent, key })
    return body.length
  }

  /** No two new records share a moment, so sorting by `created_at` gives them in the order they were made. */
  private nextMoment(): string {
    this.lastMoment = Math.max(Date.now(), this.lastMoment + 1)
    return new Date(this.lastMoment).toISOString()
  }
}

const idInUse = () => conflict('This id is in use already.')

const withoutUndefined = <T extends object>(changes: T) =>
  Object.fromEntries(Object.entries(changes).filter(([, value]) => value !== undefined)) as Partial<T>

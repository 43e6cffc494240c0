import { randomUUID } from 'node:crypto'
import { types } from 'node:util'
import type Database from 'libsql'
import { conflict, notFound, tooLarge } from './errors'
import { Changes } from './store/changes'
import { type Collection, type Columns, collections, columnsOf, type Field, type Row } from './store/collection'
import { NAMES_A_FILE, openDatabase, refillColumns } from './store/database'
import {
  bodySql,
  comparison,
  fieldSql,
  type ListOptions,
  orderOf,
  orderSql,
  pathOf,
  searchFor,
  type Where,
} from './store/query'

export { type Collection, collection, type Field, type Row, type Stored } from './store/collection'
export { beginning, comparison, holding, ifGiven, type Order, type Where } from './store/query'

/** What a function may return when it must have finished by then: anything but a promise. */
export type Immediate<T> = T extends PromiseLike<unknown> ? never : T

/** A record's place in the table. */
type Place = Omit<Columns, 'day'> & { id: string }

export type Mention = Pick<Columns, 'client' | 'parent'> & { kind: string; id: string; body: string }

/** Twice what one request can bring, for records that requests add to. */
const MAX_RECORD_LENGTH = 10 * 1024 * 1024

const LISTED = 'IN (SELECT value FROM json_each(?))'

/** All records of the server in one table of an embedded database. Calls are synchronous and atomic. */
export class Store {
  readonly changes = new Changes()
  private readonly db: Database.Database
  private readonly statements = new Map<string, Database.Statement>()
  private depth = 0
  private lastRevision: number
  private lastMoment = 0
  /** What the running transaction has changed: it changes back when that fails. */
  private readonly written: { kind: string; owners: string[] }[] = []
  private readonly whenCommitted: (() => void)[] = []

  constructor(file = ':memory:') {
    this.db = openDatabase(file)
    const { newest } = this.statement('SELECT max(revision) AS newest FROM records').get() as { newest: number | null }
    this.lastRevision = newest ?? 0
  }

  close() {
    this.db.exec('PRAGMA wal_checkpoint(TRUNCATE)')
    this.db.close()
  }

  /** Brings the indexed columns in line with the declarations of their kinds. */
  refillColumns() {
    this.transaction(() => refillColumns(this.db))
  }

  /** Everything written inside succeeds or fails together. Inside another transaction, it is taken back by itself. */
  transaction<T>(work: () => T & Immediate<T>): T {
    if (types.isAsyncFunction(work)) throw new Error(CANNOT_WAIT)
    const isNested = this.depth > 0
    const before = { written: this.written.length, whenCommitted: this.whenCommitted.length }
    this.db.exec(isNested ? 'SAVEPOINT nested' : 'BEGIN IMMEDIATE')
    this.depth += 1
    let result: T
    try {
      result = immediate(work())
      this.db.exec(isNested ? 'RELEASE nested' : 'COMMIT')
    } catch (error) {
      this.whenCommitted.length = before.whenCommitted
      for (const { kind, owners } of this.written.splice(before.written)) this.changes.noteChange(kind, owners)
      // After a full disk the database has rolled back already.
      if (this.db.inTransaction) this.db.exec(isNested ? 'ROLLBACK TO nested; RELEASE nested' : 'ROLLBACK')
      throw error
    } finally {
      this.depth -= 1
    }
    if (!isNested) {
      this.written.length = 0
      for (const effect of this.whenCommitted.splice(0)) effect()
    }
    return result
  }

  /** For what can't be taken back, such as deleting a file: done once the running transaction is committed. */
  afterCommit(effect: () => void) {
    if (this.depth > 0) this.whenCommitted.push(effect)
    else effect()
  }

  get<T extends Row>(of: Collection<T>, id: string): T | undefined {
    this.changes.noteRead(of.name, [id])
    const found = this.statement('SELECT body FROM records WHERE kind = ? AND id = ?').get(of.name, String(id))
    return found ? JSON.parse((found as { body: string }).body) : undefined
  }

  /** The record, or a 404 that names its kind. */
  must<T extends Row>(of: Collection<T>, id: string): T {
    const found = this.get(of, id)
    if (!found) throw notFound(of.label)
    return found
  }

  /** Whether a record of any kind has this id, or names it as its client or parent. */
  isTaken(id: string): boolean {
    return ['id', 'client', 'parent'].some((column) =>
      this.statement(`SELECT 1 FROM records WHERE kind ${LISTED} AND ${column} = ? LIMIT 1`).get(allKinds(), id),
    )
  }

  /** One field of each of these records, for lists that need no more of large ones. */
  fieldOf<T extends Row, F extends Field<T>>(of: Collection<T>, ids: string[], field: F): Map<string, T[F]> {
    const { source, values } = this.search(of, { id: ids } as Where<T>)
    const found = this.statement(`SELECT id, ${fieldSql(field)} AS value FROM ${source}`).all(...values)
    return new Map((found as { id: string; value: T[F] }[]).map(({ id, value }) => [id, value]))
  }

  /** Which records there are, without reading them. */
  idsOf<T extends Row>(of: Collection<T>, where: Where<T>): string[] {
    const { source, values } = this.search(of, where)
    return (this.statement(`SELECT id FROM ${source}`).all(...values) as { id: string }[]).map(({ id }) => id)
  }

  first<T extends Row>(of: Collection<T>, where: Where<T>): T | undefined {
    return this.list(of, where, { limit: 1 })[0]
  }

  list<T extends Row>(of: Collection<T>, where: Where<T> = {}, options: ListOptions<T> = {}): T[] {
    const { source, values } = this.search(of, where)
    const { limit = -1, offset = 0, without } = options
    const order = orderOf(options)
    const page = () => `SELECT rowid FROM ${source} ORDER BY ${orderSql(of, order)} LIMIT ? OFFSET ?`
    const isWhole = limit < 0 && offset === 0
    const from = isWhole ? source : `records WHERE rowid IN (${page()})`
    const bodies = this.statement(`SELECT ${bodySql(without)} FROM ${from}`).raw()
    const found = bodies.all(...values, ...(isWhole ? [] : [limit, offset])) as [string][]
    return found.map(([body]): T => JSON.parse(body)).sort(comparison(order))
  }

  count<T extends Row>(of: Collection<T>, where: Where<T> = {}): number {
    const { source, values } = this.search(of, where)
    return (this.statement(`SELECT count(*) AS total FROM ${source}`).get(...values) as { total: number }).total
  }

  /** Some fields of every record, in no order: several times quicker than whole records, for sums over long logs. */
  pick<T extends Row, F extends Field<T>>(of: Collection<T>, where: Where<T>, fields: F[]): Pick<T, F>[] {
    const { source, values } = this.search(of, where)
    // With a single path the database would give the value itself and no list.
    const paths = ['id', ...fields].map(pathOf).join(', ')
    const sql = `SELECT group_concat(iif(json_valid(body), json_extract(body, ${paths}), '[]')) AS rows FROM ${source}`
    const { rows } = this.statement(sql).get(...values) as { rows: string | null }
    const found: T[F][][] = JSON.parse(`[${rows ?? ''}]`)
    return found.map((row) =>
      Object.fromEntries(fields.map((field, index) => [field, row[index + 1] ?? null])),
    ) as Pick<T, F>[]
  }

  /**
   * What a number inside a client's records comes to on each of their days, from a day on. The database adds up, so
   * nothing but the sums is read: ten times quicker than whole records.
   */
  dailySums<T extends Row>(of: Collection<T>, clientIds: string[], from: string, path: `${Field<T>}.${string}`) {
    this.changes.noteRead(of.name, clientIds)
    const source = `records INDEXED BY by_client WHERE kind = ? AND client ${LISTED} AND day >= ?`
    const sql = `SELECT client, day, total(${fieldSql(path)}) AS sum FROM ${source} GROUP BY client, day`
    const found = this.statement(sql).all(of.name, JSON.stringify(clientIds), from)
    return found as { client: string; day: string; sum: number }[]
  }

  /** How many records there are for each first word of the kind's `key`, the most frequent first. */
  countFirstWords<T extends Row>(of: Collection<T>, where: Where<T> = {}): { word: string; total: number }[] {
    const { source, values } = this.search(of, where)
    const word = "substr(key, 1, instr(key || ' ', ' ') - 1)"
    const index = source.includes('INDEXED BY') ? source : source.replace('records', 'records INDEXED BY by_key')
    const sql = `SELECT ${word} AS word, count(*) AS total FROM ${index} GROUP BY word ORDER BY total DESC, word`
    return this.statement(sql).all(...values) as { word: string; total: number }[]
  }

  /**
   * On which days, or at which moments, clients have records of a kind: from a day on, each client's in one list.
   * Reads the index alone, so it stays quick over years of logs.
   */
  daysOfClients<T extends Row>(
    of: Collection<T>,
    clientIds: string[],
    from: string,
  ): { client: string; days: string[] }[] {
    this.changes.noteRead(of.name, clientIds)
    const source = `records INDEXED BY by_client WHERE kind = ? AND client ${LISTED} AND day >= ?`
    const sql = `SELECT client, group_concat(day) AS days FROM ${source} GROUP BY client`
    const found = this.statement(sql).all(of.name, JSON.stringify(clientIds), from)
    return (found as { client: string; days: string }[]).map(({ client, days }) => ({ client, days: days.split(',') }))
  }

  /** A client's oldest record for each value of the kind's `key`, such as the first entry of every metric. */
  oldestOfEachKey<T extends Row>(of: Collection<T>, clientId: string): T[] {
    this.changes.noteRead(of.name, [clientId])
    // Beside min() the other columns come from the row that has it.
    const sql = 'SELECT min(day), body FROM records INDEXED BY by_client WHERE kind = ? AND client = ? GROUP BY key'
    const found = this.statement(sql).all(of.name, clientId) as { body: string }[]
    return found.map(({ body }) => JSON.parse(body))
  }

  /** The newest day or moment of each of these clients' records of a kind; clients without any are left out. */
  latestDays<T extends Row>(of: Collection<T>, clientIds: string[]): { client: string; day: string }[] {
    this.changes.noteRead(of.name, clientIds)
    const newest = 'SELECT max(day) FROM records INDEXED BY by_client WHERE kind = ? AND client = asked.value'
    const sql = `SELECT value AS client, (${newest}) AS day FROM json_each(?) AS asked`
    const found = this.statement(sql).all(of.name, JSON.stringify(clientIds)) as {
      client: string
      day: string | null
    }[]
    return found.filter((one): one is { client: string; day: string } => one.day !== null)
  }

  /** Records written after the given revision, oldest change first. For feeds that ask "what is new?". */
  changedSince<T extends Row>(of: Collection<T>, revision: number, where: Where<T> = {}): T[] {
    const { source, values } = this.search(of, where)
    const sql = `SELECT body FROM ${source} AND revision > ? ORDER BY revision`
    return (this.statement(sql).all(...values, revision) as { body: string }[]).map((row) => JSON.parse(row.body))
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

  /** How large the database is, and what it holds: for the operator. */
  statistics() {
    const size = 'SELECT page_count * page_size AS bytes FROM pragma_page_count(), pragma_page_size()'
    const kinds = 'SELECT kind, count(*) AS rows, sum(octet_length(body)) AS bytes FROM records GROUP BY kind'
    const { version } = this.statement('SELECT sqlite_version() AS version').get() as { version: string }
    return {
      version,
      ...(this.statement(size).get() as { bytes: number }),
      kinds: this.statement(kinds).all() as { kind: string; rows: number; bytes: number }[],
    }
  }

  /** The JSON texts that match a GLOB pattern. Reads the whole table: for migrations and tests. */
  textsLike(glob: string): string[] {
    const rows = this.statement('SELECT body FROM records WHERE body GLOB ?').all(glob) as { body: string }[]
    return rows.map((row) => row.body)
  }

  /** The organisation's records, of whatever kind, that name a stored file; of those, the ones that hold this text. */
  namingFiles(orgId: string, text = ''): Mention[] {
    const source = `records INDEXED BY naming_files WHERE org = ? AND ${NAMES_A_FILE} AND instr(body, ?)`
    const found = this.statement(`SELECT kind, id, client, parent, body FROM ${source}`).all(orgId, text) as Mention[]
    return found.filter(({ kind }) => !collections.get(kind)?.isLog)
  }

  /** Adds a record. An id that comes from a request goes through `newRecordId` first. */
  insert<T extends Row>(of: Collection<T>, record: Omit<T, 'id'> & { id?: string }): T {
    const now = record.created_at ? new Date().toISOString() : this.nextMoment()
    const row = { created_at: now, updated_at: now, ...record, id: record.id ? String(record.id) : randomUUID() } as T
    if (record.id) this.refuseForeignId(of, row)
    this.write('INSERT', of, row)
    return row
  }

  /** Changes the given fields; `undefined` leaves a field as it is. */
  update<T extends Row>(of: Collection<T>, id: string, changes: Partial<T>): T {
    const before = this.must(of, id)
    const row = { ...before, updated_at: new Date().toISOString(), ...withoutUndefined(changes), id: before.id }
    // It may move from one client to another.
    this.noteChange(of.name, { id: before.id, ...columnsOf(of, before) })
    this.write('REPLACE', of, row)
    return row
  }

  /** Inserts the record, or replaces the one with the same id and organisation. */
  put<T extends Row>(of: Collection<T>, record: T): T {
    const row = { created_at: new Date().toISOString(), ...record }
    const sql = 'SELECT id, org, client, parent, key FROM records WHERE kind = ? AND id = ?'
    const before = this.statement(sql).get(of.name, row.id) as Place | undefined
    if (!before) this.refuseForeignId(of, row)
    else if (before.org !== null && before.org !== columnsOf(of, row).org) throw idInUse()
    else this.noteChange(of.name, before)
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

  /**
   * Removes what belongs to a client or to another record, of whatever kind, and in turn what belongs to that, inside
   * the owner's organisation. Returns the JSON texts of the removed records.
   */
  removeAllOf(owner: { id: string; org_id: string }): string[] {
    const texts: string[] = []
    let owners = [owner.id]
    while (owners.length > 0) {
      const rows = ['client', 'parent'].flatMap((column) => this.removeNaming(column, owners, owner.org_id))
      for (const row of rows) {
        this.noteChange(row.kind, row)
        texts.push(row.body)
      }
      owners = rows.map((row) => row.id)
    }
    return texts
  }

  /** A record without an organisation, such as a session, stays when the id it names is also that of an outsider. */
  private removeNaming(column: string, owners: string[], orgId: string) {
    const outsider = `SELECT 1 FROM records AS other WHERE other.kind IN (SELECT value FROM json_each(?1))
      AND other.id = records.${column} AND other.org IS NOT ?3`
    const sql = `DELETE FROM records
      WHERE kind IN (SELECT value FROM json_each(?1)) AND ${column} IN (SELECT value FROM json_each(?2))
        AND (+org = ?3 OR (+org IS NULL AND NOT EXISTS (${outsider})))
      RETURNING kind, id, org, client, parent, key, body`
    return this.statement(sql).all(allKinds(), JSON.stringify(owners), orgId) as (Place & {
      kind: string
      body: string
    })[]
  }

  private delete(kind: string, source: string, values: string[]): number {
    const removed = this.statement(`DELETE FROM ${source} RETURNING id, org, client, parent, key`).all(...values)
    for (const place of removed as Place[]) this.noteChange(kind, place)
    return removed.length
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

  private write<T extends Row>(verb: 'INSERT' | 'REPLACE', of: Collection<T>, row: T) {
    const body = JSON.stringify(row)
    if (body.length > MAX_RECORD_LENGTH) throw tooLarge()
    this.lastRevision = Math.max(this.lastRevision + 1, Date.now() * 1000)
    const { org, client, parent, day, key } = columnsOf(of, row)
    this.statement(
      `${verb} INTO records (kind, id, org, client, parent, day, key, revision, body) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)`,
    ).run(of.name, row.id, org, client, parent, day, key, this.lastRevision, body)
    this.noteChange(of.name, { id: row.id, org, client, parent, key })
  }

  private search<T extends Row>(of: Collection<T>, where: Where<T>) {
    const search = searchFor(of, where)
    this.changes.noteRead(of.name, search.owners)
    return search
  }

  private noteChange(kind: string, { id, client, parent, key }: Place) {
    const owners = [id, client, parent, key].filter((owner) => owner !== null)
    if (this.depth > 0) this.written.push({ kind, owners })
    this.changes.noteChange(kind, owners)
  }

  /** No two new records share a moment, so sorting by `created_at` gives them in the order they were made. */
  private nextMoment(): string {
    this.lastMoment = Math.max(Date.now(), this.lastMoment + 1)
    return new Date(this.lastMoment).toISOString()
  }

  private statement(sql: string) {
    let statement = this.statements.get(sql)
    if (!statement) {
      statement = this.db.prepare(sql)
      this.statements.set(sql, statement)
    }
    return statement
  }
}

const CANNOT_WAIT = 'A transaction cannot wait: await first, then write'

function immediate<T>(result: T): T {
  if (!(result instanceof Promise)) return result
  // Left alone, its failure would end the process.
  result.catch(console.error)
  throw new Error(CANNOT_WAIT)
}

const allKinds = () => JSON.stringify([...collections.keys()])

const idInUse = () => conflict('This id is in use already.')

const withoutUndefined = <T extends object>(changes: T) =>
  Object.fromEntries(Object.entries(changes).filter(([, value]) => value !== undefined)) as Partial<T>

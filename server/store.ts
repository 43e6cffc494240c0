import { randomUUID } from 'node:crypto'
import Database from 'libsql'
import { notFound } from './errors'

export interface Row {
  id: string
  created_at?: string
  updated_at?: string
}

/** A record of the application as it is stored: the store itself dates it. */
export type Stored<T extends { id: string }> = Omit<T, keyof Row> & Row

/**
 * A kind of record and the fields it is found by. These fields are kept in indexed columns beside the JSON text;
 * every other field can be asked for too, but is compared after reading.
 */
export interface Collection<T extends Row> {
  name: string
  label: string
  org?: Field<T>
  client?: Field<T>
  /** The field that names the record this one belongs to. */
  parent?: Field<T>
  /** A calendar day or moment that ranges are asked for. */
  day?: Field<T>
  /** One more field to look records up by, such as an e-mail address or a token. */
  key?: Field<T>
  /** Where access is decided when the record itself names neither a client nor an organisation. */
  parentOf?: () => Collection<any>
}

type Field<T> = Extract<keyof T, string>

const kinds = new Set<string>()

export function collection<T extends Row>(
  name: string,
  found: Omit<Collection<T>, 'name' | 'label'> & { label?: string },
): Collection<T> {
  kinds.add(name)
  return { name, label: 'Record', ...found }
}

type Range = { from?: string; to?: string }
export type Where<T> = { [K in keyof T]?: T[K] | readonly T[K][] | (K extends string ? Range : never) }
export interface ListOptions<T> {
  /** Field to sort by, with "-" in front for descending; several are applied in turn. Default: oldest first. */
  order?: Order<T> | Order<T>[]
  limit?: number
}
export type Order<T> = Field<T> | `-${Field<T>}`

/** A record and those it belongs to. */
type Owners = Record<'id' | 'client' | 'parent' | 'key', string | null>

const COLUMNS = ['org', 'client', 'parent', 'day', 'key'] as const

/** All records of the server in one table of an embedded database. Calls are synchronous and atomic. */
export class Store {
  private readonly db: Database.Database
  private readonly statements = new Map<string, Database.Statement>()
  private depth = 0
  private lastRevision: number
  private lastMoment = 0
  private changes = 0
  private readonly lastChanges = new Map<string, number>()
  private readonly listeners = new Map<string, ((id: string) => void)[]>()
  /** The kinds that a watched piece of work reads. */
  private reads: Set<string> | null = null
  /** Whose records of each kind the running transaction has changed: they change back when it fails. */
  private readonly changed = new Map<string, Set<string>>()

  constructor(file = ':memory:') {
    this.db = new Database(file)
    // A large write, such as a first start, leaves a log as long as itself behind unless it is limited.
    const settings = 'PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA journal_size_limit = 16000000;'
    if (file !== ':memory:') this.db.exec(settings)
    this.db.exec(`
      CREATE TABLE IF NOT EXISTS records (
        kind TEXT NOT NULL, id TEXT NOT NULL, org TEXT, client TEXT, parent TEXT, day TEXT, key TEXT,
        revision INTEGER NOT NULL, body TEXT NOT NULL, PRIMARY KEY (kind, id));
      CREATE INDEX IF NOT EXISTS by_org ON records (kind, org, day);
      CREATE INDEX IF NOT EXISTS by_client ON records (kind, client, day);
      CREATE INDEX IF NOT EXISTS by_parent ON records (kind, parent, day);
      CREATE INDEX IF NOT EXISTS by_key ON records (kind, key);
      CREATE INDEX IF NOT EXISTS by_revision ON records (kind, revision);
    `)
    const { newest } = this.statement('SELECT max(revision) AS newest FROM records').get() as { newest: number | null }
    this.lastRevision = newest ?? 0
  }

  close() {
    this.db.exec('PRAGMA wal_checkpoint(TRUNCATE)')
    this.db.close()
  }

  /** Everything written inside succeeds or fails together. Must not be given an asynchronous function. */
  transaction<T>(work: () => T): T {
    if (this.depth > 0) return work()
    this.db.exec('BEGIN IMMEDIATE')
    this.depth = 1
    this.changed.clear()
    try {
      const result = work()
      this.db.exec('COMMIT')
      return result
    } catch (error) {
      this.db.exec('ROLLBACK')
      for (const [kind, owners] of this.changed) this.tellChange(kind, owners)
      throw error
    } finally {
      this.depth = 0
    }
  }

  get<T extends Row>(of: Collection<T>, id: string): T | undefined {
    this.reads?.add(of.name)
    const found = this.statement('SELECT body FROM records WHERE kind = ? AND id = ?').get(of.name, String(id))
    return found ? JSON.parse((found as { body: string }).body) : undefined
  }

  /** Whether a record of any kind has this id. What belongs to a record, such as its tags, knows it by the id alone. */
  isTaken(id: string): boolean {
    const sql = 'SELECT 1 FROM records WHERE id = ? AND kind IN (SELECT value FROM json_each(?)) LIMIT 1'
    return this.statement(sql).get(id, JSON.stringify([...kinds])) !== undefined
  }

  /** The record, or a 404 that names its kind. */
  must<T extends Row>(of: Collection<T>, id: string): T {
    const found = this.get(of, id)
    if (!found) throw notFound(of.label)
    return found
  }

  /** One field of each of these records, for lists that need no more of large ones. */
  fieldOf<T extends Row, F extends Field<T>>(of: Collection<T>, ids: string[], field: F): Map<string, T[F]> {
    this.reads?.add(of.name)
    const sql =
      'SELECT id, json_extract(body, ?) AS value FROM records WHERE kind = ? AND id IN (SELECT value FROM json_each(?))'
    const found = this.statement(sql).all(`$.${field}`, of.name, JSON.stringify(ids)) as { id: string; value: T[F] }[]
    return new Map(found.map(({ id, value }) => [id, value]))
  }

  first<T extends Row>(of: Collection<T>, where: Where<T>): T | undefined {
    return this.list(of, where, { limit: 1 })[0]
  }

  list<T extends Row>(of: Collection<T>, where: Where<T> = {}, options: ListOptions<T> = {}): T[] {
    this.reads?.add(of.name)
    const { condition, values, rest } = this.condition(of, where)
    const sql = `SELECT group_concat(body, ',') AS rows FROM records WHERE ${condition}`
    const { rows } = this.statement(sql).get(...values) as { rows: string | null }
    let found: T[] = rows ? JSON.parse(`[${rows}]`) : []
    if (rest.length > 0)
      found = found.filter((row) => rest.every(([field, wanted]) => matches(row[field as keyof T], wanted)))
    found.sort(comparison(orderOf(options)))
    return options.limit === undefined ? found : found.slice(0, options.limit)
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
    this.reads?.add(of.name)
    const sql =
      'SELECT client, group_concat(day) AS days FROM records INDEXED BY by_client WHERE kind = ? AND client IN (SELECT value FROM json_each(?)) AND day >= ? GROUP BY client'
    const found = this.statement(sql).all(of.name, JSON.stringify(clientIds), from) as {
      client: string
      days: string
    }[]
    return found.map(({ client, days }) => ({ client, days: days.split(',') }))
  }

  /** The newest day or moment of each of these clients' records of a kind; clients without any are left out. */
  latestDays<T extends Row>(of: Collection<T>, clientIds: string[]): { client: string; day: string }[] {
    this.reads?.add(of.name)
    const newest = 'SELECT max(day) FROM records WHERE kind = ? AND client = asked.value'
    const sql = `SELECT value AS client, (${newest}) AS day FROM json_each(?) AS asked`
    const found = this.statement(sql).all(of.name, JSON.stringify(clientIds)) as {
      client: string
      day: string | null
    }[]
    return found.filter((one): one is { client: string; day: string } => one.day !== null)
  }

  count<T extends Row>(of: Collection<T>, where: Where<T> = {}): number {
    this.reads?.add(of.name)
    const { condition, values, rest } = this.condition(of, where)
    if (rest.length > 0) return this.list(of, where).length
    const row = this.statement(`SELECT count(*) AS total FROM records WHERE ${condition}`).get(...values)
    return (row as { total: number }).total
  }

  /** A number that is another one after any change to records of this kind: tells whether something kept still holds. */
  changeOf(of: { name: string }): number {
    this.reads?.add(of.name)
    return this.lastChanges.get(of.name) ?? 0
  }

  /** Does some reading, and tells what it was made from: when none of it has changed, neither has the result. */
  watchReads<T>(work: () => T): { result: T; isUnchanged: () => boolean } {
    const reads = new Set<string>()
    this.reads = reads
    const before = this.changes
    try {
      const result = work()
      const [after, kinds] = [this.changes, [...reads]]
      const isUnchanged = () => before === after && kinds.every((kind) => this.changeOf({ name: kind }) <= after)
      return { result, isUnchanged }
    } finally {
      this.reads = null
    }
  }

  /** Says which records of a kind are written or removed, by their own id and by the client, parent and key they name. */
  onChange<T extends Row>(of: Collection<T>, listener: (id: string) => void) {
    this.listeners.set(of.name, [...(this.listeners.get(of.name) ?? []), listener])
  }

  /** Adds a record. An id that the browser made is kept; one that is taken already is an error of the caller. */
  insert<T extends Row>(of: Collection<T>, record: Omit<T, 'id'> & { id?: string }): T {
    const now = record.created_at ? new Date().toISOString() : this.nextMoment()
    const row = { created_at: now, updated_at: now, ...record, id: record.id ? String(record.id) : randomUUID() } as T
    this.write('INSERT', of, row)
    return row
  }

  /** Changes the given fields; `undefined` leaves a field as it is. */
  update<T extends Row>(of: Collection<T>, id: string, changes: Partial<T>): T {
    const row = {
      ...this.must(of, id),
      updated_at: new Date().toISOString(),
      ...withoutUndefined(changes),
      id: String(id),
    } as T
    this.write('REPLACE', of, row)
    return row
  }

  /** Inserts the record or replaces the one with the same id. */
  put<T extends Row>(of: Collection<T>, record: T): T {
    const row = { created_at: new Date().toISOString(), ...record }
    this.write('REPLACE', of, row)
    return row
  }

  remove<T extends Row>(of: Collection<T>, id: string): boolean {
    return this.delete(of.name, 'kind = ? AND id = ?', [of.name, String(id)]) > 0
  }

  removeWhere<T extends Row>(of: Collection<T>, where: Where<T>): number {
    const { condition, values, rest } = this.condition(of, where)
    if (rest.length > 0) return this.list(of, where).filter((row) => this.remove(of, row.id)).length
    return this.delete(of.name, condition, values)
  }

  private delete(kind: string, condition: string, values: string[]): number {
    const removed = this.statement(`DELETE FROM records WHERE ${condition} RETURNING id, client, parent, key`).all(
      ...values,
    )
    for (const owners of removed as Owners[]) this.noteChange(kind, owners)
    return removed.length
  }

  /**
   * Removes what belongs to a client or to another record, of whatever kind, and in turn what belongs to that.
   * Answers the JSON texts of the removed records. Reads the whole table: for rare clean-ups.
   */
  removeAllOf(ownerId: string): string[] {
    const texts: string[] = []
    let owners = [ownerId]
    while (owners.length > 0) {
      const belongs = 'client IN (SELECT value FROM json_each(?1)) OR parent IN (SELECT value FROM json_each(?1))'
      const found = this.statement(`SELECT kind, id, body FROM records WHERE ${belongs}`).all(JSON.stringify(owners))
      const rows = found as { kind: string; id: string; body: string }[]
      for (const { kind, id, body } of rows) {
        this.delete(kind, 'kind = ? AND id = ?', [kind, id])
        texts.push(body)
      }
      owners = rows.map((row) => row.id)
    }
    return texts
  }

  /** The JSON texts that match a GLOB pattern. Reads the whole table: for rare clean-ups. */
  textsLike(glob: string): string[] {
    const rows = this.statement('SELECT body FROM records WHERE body GLOB ?').all(glob) as { body: string }[]
    return rows.map((row) => row.body)
  }

  /** Records written after the given revision, oldest change first. For feeds that ask "what is new?". */
  changedSince<T extends Row>(of: Collection<T>, revision: number, where: Where<T> = {}): T[] {
    this.reads?.add(of.name)
    const { condition, values, rest } = this.condition(of, where)
    const sql = `SELECT body FROM records WHERE ${condition} AND revision > ? ORDER BY revision`
    const rows = this.statement(sql).all(...values, revision) as { body: string }[]
    const found: T[] = rows.map((row) => JSON.parse(row.body))
    return found.filter((row) => rest.every(([field, wanted]) => matches(row[field as keyof T], wanted)))
  }

  /** How many records were written or removed since the start. */
  get changeCount() {
    return this.changes
  }

  /** A number that grows with every write, also over restarts. */
  get revision() {
    return this.lastRevision
  }

  /** The revision that a write at this moment would at least have had. */
  revisionAt(moment: Date) {
    return moment.getTime() * 1000
  }

  /** No two new records share a moment, so sorting by `created_at` gives them in the order they were made. */
  private nextMoment(): string {
    this.lastMoment = Math.max(Date.now(), this.lastMoment + 1)
    return new Date(this.lastMoment).toISOString()
  }

  private noteChange(kind: string, { id, client, parent, key }: Owners) {
    const owners = [id, client, parent, key].filter((owner) => owner !== null)
    if (this.depth > 0) {
      const before = this.changed.get(kind)
      if (before) for (const owner of owners) before.add(owner)
      else this.changed.set(kind, new Set(owners))
    }
    this.tellChange(kind, owners)
  }

  private tellChange(kind: string, owners: Iterable<string>) {
    this.lastChanges.set(kind, ++this.changes)
    for (const listener of this.listeners.get(kind) ?? []) for (const owner of owners) listener(owner)
  }

  private write<T extends Row>(verb: 'INSERT' | 'REPLACE', of: Collection<T>, row: T) {
    if (verb === 'REPLACE' && this.listeners.has(of.name)) {
      const before = this.statement('SELECT id, client, parent, key FROM records WHERE kind = ? AND id = ?')
      const owners = before.get(of.name, row.id) as Owners | undefined
      // It may move from one client to another.
      if (owners) this.noteChange(of.name, owners)
    }
    this.lastRevision = Math.max(this.lastRevision + 1, Date.now() * 1000)
    const columns = COLUMNS.map((column) => {
      const field = of[column]
      const value = field && row[field as keyof T]
      return value === undefined || value === null ? null : String(value)
    })
    this.statement(
      `${verb} INTO records (kind, id, org, client, parent, day, key, revision, body) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)`,
    ).run(of.name, row.id, ...columns, this.lastRevision, JSON.stringify(row))
    const [, client = null, parent = null, , key = null] = columns
    this.noteChange(of.name, { id: row.id, client, parent, key })
  }

  private condition<T extends Row>(of: Collection<T>, where: Where<T>) {
    const parts = ['kind = ?']
    const values: string[] = [of.name]
    const rest: [string, unknown][] = []
    for (const [field, wanted] of Object.entries(where)) {
      if (wanted === undefined) continue
      const indexed = field === 'id' ? 'id' : COLUMNS.find((name) => of[name] === field)
      // Ids find their records at once; the "+" keeps the database from going through a whole organisation instead.
      const column = where.id !== undefined && indexed && indexed !== 'id' ? `+${indexed}` : indexed
      if (!column || wanted === null) {
        rest.push([field, wanted])
      } else if (Array.isArray(wanted)) {
        // One text parameter for the whole list, so that the statement is the same for any number of ids.
        parts.push(`${column} IN (SELECT value FROM json_each(?))`)
        values.push(JSON.stringify(wanted.map(String)))
      } else if (isRange(wanted)) {
        if (wanted.from !== undefined) {
          parts.push(`${column} >= ?`)
          values.push(wanted.from)
        }
        if (wanted.to !== undefined) {
          parts.push(`${column} <= ?`)
          values.push(wanted.to)
        }
      } else {
        parts.push(`${column} = ?`)
        values.push(String(wanted))
      }
    }
    return { condition: parts.join(' AND '), values, rest }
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

function orderOf<T>({ order }: ListOptions<T>): Order<T>[] {
  if (order === undefined) return ['created_at' as Order<T>]
  return Array.isArray(order) ? order : [order]
}

const isRange = (wanted: unknown): wanted is Range =>
  typeof wanted === 'object' && wanted !== null && !Array.isArray(wanted) && ('from' in wanted || 'to' in wanted)

function matches(value: unknown, wanted: unknown): boolean {
  if (Array.isArray(wanted)) return wanted.some((one) => matches(value, one))
  if (isRange(wanted)) {
    return typeof value === 'string' && value >= (wanted.from ?? '') && (wanted.to === undefined || value <= wanted.to)
  }
  if (wanted === null) return value === null || value === undefined
  return (
    value === wanted ||
    (value !== null && value !== undefined && typeof value !== 'object' && String(value) === String(wanted))
  )
}

/** Sorts by fields in turn; texts by their code units, missing values last, equal records by id so that pages are stable. */
export function comparison<T extends Row>(order: Order<T>[]) {
  const fields = [...order, 'id'].map((entry) => {
    const text = String(entry)
    return text.startsWith('-') ? { field: text.slice(1) as keyof T, sign: -1 } : { field: text as keyof T, sign: 1 }
  })
  return (a: T, b: T) => {
    for (const { field, sign } of fields) {
      const left = a[field]
      const right = b[field]
      if (left === right) continue
      if (left === undefined || left === null) return 1
      if (right === undefined || right === null) return -1
      return left < right ? -sign : sign
    }
    return 0
  }
}

const withoutUndefined = <T extends object>(changes: T) =>
  Object.fromEntries(Object.entries(changes).filter(([, value]) => value !== undefined)) as Partial<T>

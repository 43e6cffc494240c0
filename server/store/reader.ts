import { notFound } from '../errors'
import { type Collection, type Columns, collections, type Field, type Row } from './collection'
import { Connection } from './connection'
import { NAMES_A_FILE } from './database'
import {
  LONG_RECORD,
  LongLists,
  MANY_RECORDS,
  ReadFirst,
  SHORT_BYTES,
  SHORT_BYTES_OF_PARTS,
  type Wanted,
} from './longLists'
import {
  bodySql,
  comparison,
  fieldSql,
  isField,
  type LeftOut,
  type ListOptions,
  orderOf,
  orderSql,
  pathOf,
  searchFor,
  type Where,
} from './query'
import { withTimeLimit } from './timeLimit'

export type Mention = Pick<Columns, 'client' | 'parent'> & { kind: string; id: string; body: string }

export interface KindSize {
  kind: string
  rows: number
  bytes: number
}
/** Takes a few milliseconds. */
const SIZED_AT_ONCE = 5000

export const LISTED = 'IN (SELECT value FROM json_each(?))'

export const allKinds = () => JSON.stringify([...collections.keys()])

const IS_LONG = `octet_length(body) > ${LONG_RECORD}`

/** Finds records, and sums over many of them. What is read is noted for the caches. */
export abstract class Reader extends Connection {
  /** What `readingFirst` does at the moment, and where everything stood when it began. */
  private begun?: { lists: LongLists; revision: number; commits: number }

  /** Grows with every write. */
  abstract get revision(): number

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

  list<T extends Row, Out extends LeftOut<T>>(
    of: Collection<T>,
    where: Where<T>,
    options: ListOptions<T> & { without: Out[] },
  ): Omit<T, Out>[]
  list<T extends Row>(of: Collection<T>, where?: Where<T>, options?: ListOptions<T>): T[]
  list<T extends Row>(of: Collection<T>, where: Where<T> = {}, options: ListOptions<T> = {}): T[] {
    const search = this.search(of, where)
    const { limit = -1, offset = 0, without } = options
    const order = orderOf(options)
    const body = bodySql(without)
    let { rough, test } = search
    if (limit >= 0 || offset > 0) {
      const page = `SELECT rowid FROM ${search.source} ORDER BY ${orderSql(of, order)} LIMIT ? OFFSET ?`
      rough = { source: `records WHERE rowid IN (${page})`, values: [...search.values, String(limit), String(offset)] }
      test = null
    }
    const hasAllFields = !without?.some(isField)
    const wanted = { ...rough, test, body, hasAllFields, isOfSome: search.isOfSome }
    // One record is never a long list.
    const texts =
      limit === 1
        ? (this.rowsOf(`SELECT ${body} FROM ${rough.source}`, rough.values) as [string][])
        : this.shortList(wanted)
    const found = texts ? texts.map(([text]): T => JSON.parse(text)) : (this.longList(wanted) as T[])
    return found.sort(comparison(order))
  }

  /** The JSON of a list's records, unless it is too long. Adding up its length takes time too, so that comes second. */
  private shortList({ source, values, test, body, hasAllFields }: Wanted): [string][] | null {
    const from = test ? `${source} AND (${IS_LONG} OR ${test.source})` : source
    const all = test ? [...values, ...test.values] : values
    const first = this.rowsOf(`SELECT iif(${IS_LONG}, NULL, ${body}) FROM ${from} LIMIT ${MANY_RECORDS}`, all)
    const hasLong = first.some(([text]) => text === null)
    if (!hasLong && first.length < MANY_RECORDS) {
      const texts = first as [string][]
      return texts.reduce((sum, [text]) => sum + text.length, 0) > SHORT_BYTES ? null : texts
    }
    const [[bytes]] = this.rowsOf(`SELECT total(octet_length(body)) FROM ${source}`, values) as [[number]]
    if (bytes > (hasAllFields ? SHORT_BYTES : SHORT_BYTES_OF_PARTS)) return null
    const known = hasLong ? [] : first
    const where = test ? `${source} AND ${test.source}` : source
    return [...known, ...this.rowsOf(`SELECT ${body} FROM ${where} LIMIT -1 OFFSET ${known.length}`, all)] as [string][]
  }

  /**
   * Does some work that may be broken off by a `ReadFirst`. With the same `lists` it can be begun anew once what that
   * names has been read.
   */
  readingFirst<Result>(lists: LongLists, work: () => Result): Result {
    const outer = this.begun
    this.begun = { lists, revision: this.revision, commits: this.commits }
    try {
      return withTimeLimit('reading', work)
    } finally {
      this.begun = outer
    }
  }

  private longList(wanted: Wanted): Row[] {
    const { begun } = this
    // What is committed can't be taken back, and would be done again.
    if (begun && begun.commits === this.commits && begun.lists.isUnread(wanted, begun.revision))
      throw new ReadFirst(begun.lists.parts(wanted))
    return (begun?.lists ?? new LongLists(this)).list(wanted)
  }

  rowsOf(sql: string, values: unknown[]) {
    return this.listStatement(sql).all(...values) as unknown[][]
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
   * On which days, or at which moments, clients have such records of a kind: from a day on, each client's in one list.
   * Where all of them count, it reads the index alone, so it stays quick over years of logs.
   */
  daysOfClients<T extends Row>(
    of: Collection<T>,
    clientIds: string[],
    from: string,
    where: Where<T> = {},
  ): { client: string; days: string[] }[] {
    const { source, values } = this.search(of, { ...where, [of.client!]: clientIds, [of.day!]: { from } })
    const sql = `SELECT client, group_concat(DISTINCT day) AS days FROM ${source} GROUP BY client`
    const found = this.statement(sql).all(...values)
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

  /** The newest day or moment of each of these clients' records of a kind that are such; clients without any are left out. */
  latestDays<T extends Row>(
    of: Collection<T>,
    clientIds: string[],
    where: Where<T> = {},
  ): { client: string; day: string }[] {
    return clientIds.flatMap((client) => {
      const { source, values } = this.search(of, { ...where, [of.client!]: client })
      const found = this.statement(`SELECT day FROM ${source} ORDER BY day DESC LIMIT 1`).get(...values)
      const { day } = (found ?? { day: null }) as { day: string | null }
      return day === null ? [] : { client, day }
    })
  }

  /** Which records were written after the given revision, oldest change first. For feeds that ask "what is new?". */
  changedSince<T extends Row>(of: Collection<T>, revision: number, where: Where<T> = {}) {
    const { source, values } = this.search(of, where)
    const sql = `SELECT id, revision FROM ${source} AND revision > ? ORDER BY revision`
    return this.statement(sql).all(...values, revision) as { id: string; revision: number }[]
  }

  /** The database itself, for the operator. */
  about() {
    const size = 'SELECT page_count * page_size AS bytes FROM pragma_page_count(), pragma_page_size()'
    const version = this.statement('SELECT sqlite_version() AS version')
    return { ...(version.get() as { version: string }), ...(this.statement(size).get() as { bytes: number }) }
  }

  /** How many records there are of each kind, and how long they are. Reads everything, and gives others their turn. */
  async sizes(): Promise<KindSize[]> {
    const kinds = new Map<string, KindSize>()
    const part = `SELECT kind, count(*) AS rows, sum(octet_length(body)) AS bytes FROM records NOT INDEXED
      WHERE rowid > ? AND rowid <= ? GROUP BY kind`
    const { last } = this.statement('SELECT max(rowid) AS last FROM records').get() as { last: number | null }
    for (let from = 0; from < (last ?? 0); from += SIZED_AT_ONCE) {
      for (const { kind, rows, bytes } of this.statement(part).all(from, from + SIZED_AT_ONCE) as KindSize[]) {
        const sum = kinds.get(kind) ?? { rows: 0, bytes: 0 }
        kinds.set(kind, { kind, rows: sum.rows + rows, bytes: sum.bytes + bytes })
      }
      await new Promise(setImmediate)
    }
    return [...kinds.values()]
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

  protected search<T extends Row>(of: Collection<T>, where: Where<T>) {
    const search = searchFor(of, where)
    this.changes.noteRead(of.name, search.owners)
    return search
  }
}

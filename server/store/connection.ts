import { types } from 'node:util'
import type Database from 'libsql'
import { Changes } from './changes'
import type { Columns } from './collection'
import { openDatabase, refillColumns } from './database'
import { checkTime, withoutTimeLimit } from './timeLimit'

/** What a function may return when it must have finished by then: anything but a promise. */
export type Immediate<T> = T extends PromiseLike<unknown> ? never : T

/** A record's place in the table. */
export type Place = Omit<Columns, 'day'> & { id: string }

/** The open database: its transactions, its prepared statements, and what the caches are told of changes. */
export class Connection {
  readonly changes = new Changes()
  private readonly db: Database.Database
  private readonly statements = new Map<string, Database.Statement>()
  private depth = 0
  /** What the running transaction has changed: it changes back when that fails. */
  private readonly written: { kind: string; owners: string[] }[] = []
  private readonly whenCommitted: (() => void)[] = []
  /** Grows with whatever can't be taken back any more. */
  protected commits = 0

  constructor(file: string) {
    this.db = openDatabase(file)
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
      checkTime()
      this.db.exec(isNested ? 'RELEASE nested' : 'COMMIT')
    } catch (error) {
      this.whenCommitted.length = before.whenCommitted
      // After a full disk the database has rolled back already.
      if (this.db.inTransaction) this.db.exec(isNested ? 'ROLLBACK TO nested; RELEASE nested' : 'ROLLBACK')
      const takenBack = this.written.splice(before.written)
      withoutTimeLimit(() => {
        for (const { kind, owners } of takenBack) this.changes.noteChange(kind, owners)
      })
      throw error
    } finally {
      this.depth -= 1
    }
    if (!isNested) {
      if (this.written.length > 0) this.commits += 1
      this.written.length = 0
      withoutTimeLimit(() => {
        for (const effect of this.whenCommitted.splice(0)) effect()
      })
    }
    return result
  }

  /** For what can't be taken back, such as deleting a file: done once the running transaction is committed. */
  afterCommit(effect: () => void) {
    if (this.depth > 0) this.whenCommitted.push(effect)
    else effect()
  }

  protected noteChange(kind: string, { id, client, parent, key }: Place) {
    const owners = [id, client, parent, key].filter((owner) => owner !== null)
    if (this.depth > 0) this.written.push({ kind, owners })
    else this.commits += 1
    this.changes.noteChange(kind, owners)
  }

  protected statement(sql: string) {
    return this.prepared(sql, () => this.db.prepare(sql))
  }

  /** Gives rows as lists of values. One of its own: the same SQL is also asked for rows with names. */
  protected listStatement(sql: string) {
    return this.prepared(`lists: ${sql}`, () => this.db.prepare(sql).raw())
  }

  private prepared(key: string, prepare: () => Database.Statement) {
    checkTime()
    const statement = this.statements.get(key) ?? prepare()
    this.statements.set(key, statement)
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

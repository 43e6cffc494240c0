import Database from 'libsql'
import { COLUMNS, type Collection, type Columns, collections, columnsOf, type Row } from './collection'

/** Holds for records with a file's public URL or storage path in them. A changed condition needs a new index name. */
export const NAMES_A_FILE = `(body GLOB '*/api/files/*' OR body GLOB '*/${'[0-9a-f]'.repeat(24)}*')`

/** Opens the database file, and adds the tables and indexes that it lacks. */
export function openDatabase(file: string) {
  const db = new Database(file)
  // A large write, such as a first start, leaves a log as long as itself behind unless it is limited.
  const settings = 'PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA journal_size_limit = 16000000;'
  if (file !== ':memory:') db.exec(settings)
  db.exec(`
    CREATE TABLE IF NOT EXISTS records (
      kind TEXT NOT NULL, id TEXT NOT NULL, org TEXT, client TEXT, parent TEXT, day TEXT, key TEXT,
      revision INTEGER NOT NULL, body TEXT NOT NULL, PRIMARY KEY (kind, id));
    CREATE INDEX IF NOT EXISTS by_org ON records (kind, org, day);
    CREATE INDEX IF NOT EXISTS by_client ON records (kind, client, day);
    CREATE INDEX IF NOT EXISTS by_parent ON records (kind, parent, day);
    CREATE INDEX IF NOT EXISTS by_key ON records (kind, key);
    CREATE INDEX IF NOT EXISTS by_day ON records (kind, day);
    CREATE INDEX IF NOT EXISTS by_revision ON records (kind, revision);
    CREATE INDEX IF NOT EXISTS naming_files ON records (org) WHERE ${NAMES_A_FILE};
    CREATE TABLE IF NOT EXISTS declarations (kind TEXT PRIMARY KEY, fields TEXT NOT NULL);
  `)
  return db
}

/** Fills the indexed columns anew for every kind that is declared otherwise than at the last start. */
export function refillColumns(db: Database.Database) {
  const before = new Map(db.prepare('SELECT kind, fields FROM declarations').raw().all() as [string, string][])
  const remember = db.prepare('REPLACE INTO declarations (kind, fields) VALUES (?, ?)')
  for (const of of collections.values()) {
    const fields = COLUMNS.map((column) => of[column] ?? '').join()
    if (before.get(of.name) === fields) continue
    refillKind(db, of)
    remember.run(of.name, fields)
  }
}

function refillKind(db: Database.Database, of: Collection<Row>) {
  const batch = db.prepare('SELECT * FROM records WHERE kind = ? AND id > ? ORDER BY id LIMIT 1000')
  const settings = COLUMNS.map((column) => `${column} = ?`).join(', ')
  const refill = db.prepare(`UPDATE records SET ${settings} WHERE kind = ? AND id = ?`)
  let after: string | undefined = ''
  while (after !== undefined) {
    const rows = batch.all(of.name, after) as (Columns & { id: string; body: string })[]
    for (const row of rows) {
      const columns = columnsOf(of, JSON.parse(row.body))
      if (COLUMNS.every((column) => columns[column] === row[column])) continue
      refill.run(...COLUMNS.map((column) => columns[column]), of.name, row.id)
    }
    after = rows.at(-1)?.id
  }
}

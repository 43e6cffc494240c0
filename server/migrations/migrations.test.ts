/*
 * Replays the migrations on a database in the first version's format and checks that its records
 * keep their fields, can be looked up, open in the lists and go with their client. Two text files
 * name the kinds and fields that data folders hold, so that a rename doesn't pass unnoticed. The
 * last two tests drive `migrate` and the refilling of columns with steps and kinds of their own.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import Database from 'libsql'
import { afterAll, expect, test } from 'vitest'
import { clients, memberships, PLATFORM_ORG_ID, users } from '../accounts'
import { createApp, routes } from '../app'
import { Files } from '../files'
import { startSession } from '../rooms/core/session'
import { exercises } from '../rooms/exercises/records'
import { DEMO_EMAIL } from '../seed'
import { collection, type Row, Store } from '../store'
import { COLUMNS, collections } from '../store/collection'
import { storedFields } from '../testing/storedFields'
import { MIGRATIONS, type Migration, migrate } from '.'
import './waitingImports'

const folder = mkdtempSync(join(tmpdir(), 'kalvoro-migrations-'))
afterAll(() => rmSync(folder, { recursive: true, force: true }))
const files = new Files(join(folder, 'files'), Buffer.from('for tests'))

/** Rows of the table as the first version wrote them: a few of each kind, with what they point at. Never edit them. */
const FIRST_VERSION = readFileSync(new URL('firstVersion.jsonl', import.meta.url), 'utf8')
  .trim()
  .split('\n')
  .map((line) => JSON.parse(line))
  .map((row) => ({ kind: row[0] as string, columns: row.slice(0, -1), record: row.at(-1) as Row }))

/** The fields, at any depth, that migrations have changed on purpose. A migration that changes another adds it here. */
const MIGRATED = ['kept_in', 'secondaryPatterns', 'secondary_patterns_json']

/**
 * Builds the table with plain SQL instead of through `Store`, so that it has the columns of the
 * first version. Each caller needs another file name, as `CREATE TABLE` fails where the table
 * exists already.
 */
function openFirstVersion(name: string) {
  const db = new Database(join(folder, name))
  db.exec(`CREATE TABLE records (
    kind TEXT NOT NULL, id TEXT NOT NULL, org TEXT, client TEXT, parent TEXT, day TEXT, key TEXT,
    revision INTEGER NOT NULL, body TEXT NOT NULL, PRIMARY KEY (kind, id)); BEGIN`)
  // A line of the fixture brings the first eight values; the ninth is the record itself as JSON.
  const insert = db.prepare('INSERT INTO records VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)')
  for (const { columns, record } of FIRST_VERSION) insert.run([...columns, JSON.stringify(record)])
  // The rows must be committed and the connection closed before `Store` opens the same file.
  db.exec('COMMIT')
  db.close()
  const store = new Store(join(folder, name))
  migrate(store, files)
  return store
}

test('every record of the first version is there with all its fields, and is found by each of its columns', () => {
  const store = openFirstVersion('records.db')
  for (const { kind, record } of FIRST_VERSION) {
    const of = collections.get(kind)
    if (!of) throw new Error(`Nothing reads ${kind} any more: move its records with a migration`)
    const now = store.must(of, record.id)
    // The replacer drops the migrated fields at every depth, and `toMatchObject` puts up with
    // fields that were added. What remains must be there with its old value.
    const unchanged = JSON.stringify(record, (field, value) => (MIGRATED.includes(field) ? undefined : value))
    expect(now, kind).toMatchObject(JSON.parse(unchanged))
    // `of[column]` is the field that a kind keeps in that column, if it has one. A count of 1
    // shows that the column was filled; a field that the record lacks is looked up as null.
    for (const field of COLUMNS.flatMap((column) => of[column] ?? [])) {
      expect(store.count(of, { id: record.id, [field]: now[field] ?? null }), `${kind}.${field}`).toBe(1)
    }
  }
})

const linesOf = (file: string) =>
  readFileSync(new URL(file, import.meta.url), 'utf8')
    .trim()
    .split('\n')

test('the records of every kind that data folders hold are still read, each by one kind', () => {
  const held = linesOf('heldKinds.txt')
  const unread = held.filter((kind) => !collections.has(kind))
  expect(unread, 'Whoever renames a kind moves its records with a migration, and then changes its line').toEqual([])
  const unheld = [...collections.keys()].filter((kind) => !held.includes(kind))
  expect(unheld, 'A new kind gets a line in heldKinds.txt, so that it can’t be renamed unnoticed either').toEqual([])
  // Declaring a kind a second time has to throw: that is what keeps each name to one kind.
  expect(() => collection(held[0]!, {})).toThrow(held[0])

  const store = new Store()
  const renamed = collection<Row>('test_renamed', {})
  store.insert(renamed, {})
  // Taking the kind out of the registry acts out a rename: its row is still stored, but nothing
  // declares it.
  expect(store.undeclaredKinds()).toEqual([])
  ;(collections as Map<string, unknown>).delete('test_renamed')
  expect(store.undeclaredKinds()).toEqual(['test_renamed'])
})

test('every field that these records hold is still read, at any depth', async () => {
  const declared = storedFields().sort()
  const unread = linesOf('heldFields.txt').filter((field) => !declared.includes(field))
  // Stands before the snapshot on purpose: `-u` would rewrite the file without the lost field, but
  // this fails first and leaves the line in place.
  expect(unread, 'Whoever renames a field moves what it holds with a migration, and then deletes its line').toEqual([])
  const lines = `${declared.join('\n')}\n`
  await expect(lines, 'New fields get their lines with `npm run unit -- migrations.test -u`').toMatchFileSnapshot(
    'heldFields.txt',
  )
})

test('a coach of the first version finds her library, every list opens, and a deleted client leaves nothing', async () => {
  const store = openFirstVersion('lists.db')
  const maria = store.must(users, store.first(users, { email: DEMO_EMAIL })?.id ?? '')
  const orgId = store.first(memberships, { user_id: maria.id, role: 'owner' })?.org_id ?? ''
  const app = createApp({ store, files })
  const headers = { authorization: `Bearer ${startSession(store, maria).token}` }
  const send = (path: string, method = 'GET') => app(new Request(`http://localhost/api${path}`, { method, headers }))

  // The fifth column is `parent`, which holds the word library for workouts that belong to no
  // program phase.
  const library = FIRST_VERSION.filter(({ columns }) => columns[4] === 'library').map(({ record }) => record.id)
  const listed: Row[] = (await (await send('/workout-sessions?program_phase_id=null')).json()).data
  expect(library).not.toEqual([])
  expect(listed.map(({ id }) => id).sort()).toEqual(library.sort())

  const ids = store.list(clients, { org_id: orgId }).map(({ id }) => id)
  // Only a client id at the start of a path is filled in. Other parameters stay as they are
  // written, so a route may well answer that it found nothing; just a 500 counts as a failure. The
  // set keeps routes without a client from being asked once per client.
  for (const { segments } of routes.filter(({ method }) => method === 'GET')) {
    const paths = ids.map((id) => `/${segments.join('/')}`.replace(/^\/clients\/:\w+/, `/clients/${id}`))
    for (const path of new Set(paths)) expect((await send(`${path}?org_id=${orgId}`)).status, path).not.toBe(500)
  }

  for (const id of ids) expect((await send(`/clients/${id}`, 'DELETE')).status).toBe(200)
  // Goes through all declared kinds, so that a new one with a client column is covered without
  // being added here.
  for (const of of collections.values()) {
    if (of.client) expect(store.count(of, { [of.client]: ids }), of.name).toBe(0)
  }
})

test('a later step reaches an older folder once, and one that fails leaves nothing and is tried again', () => {
  const store = openFirstVersion('steps.db')
  const platform = () => store.count(exercises, { org_id: PLATFORM_ORG_ID })
  const before = platform()
  let isBroken = true
  const share: Migration = {
    name: 'one-more-exercise',
    // Throws after its insert, so that there is something to take back.
    run: () => {
      store.insert(exercises, { org_id: PLATFORM_ORG_ID, name: 'New' } as never)
      if (isBroken) throw new Error('power cut')
    },
  }
  const start = () => migrate(store, files, [...MIGRATIONS, share])
  expect(start).toThrow('power cut')
  // The exercise is gone again, and so is the step's name, or the next start would skip it.
  expect(platform()).toBe(before)
  isBroken = false
  start()
  // Finds the name recorded and adds no second exercise.
  start()
  expect(platform()).toBe(before + 1)
})

test('older records are found, and removed with their client, once their kind declares the field', () => {
  type Note = Row & { org_id: string; client_id: string }
  const store = new Store()
  const before = collection<Note>('test_notes', { org: 'org_id' })
  store.refillColumns()
  store.insert(before, { org_id: 'gym', client_id: 'anna' })

  ;(collections as Map<string, unknown>).delete('test_notes')
  // The same kind declared anew, now with a client column. The first declaration had to leave the
  // registry, as a name can't be declared twice.
  const after = collection<Note>('test_notes', { org: 'org_id', client: 'client_id' })
  // The note was written without a client column; this fills it from the stored record. Both the
  // count by client and the removal below depend on it.
  store.refillColumns()
  expect(store.count(after, { client_id: 'anna' })).toBe(1)
  store.removeAllOf({ id: 'anna', org_id: 'gym' })
  expect(store.count(after)).toBe(0)
})

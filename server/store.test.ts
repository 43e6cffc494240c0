import type Database from 'libsql'
import { expect, test } from 'vitest'
import { collection, ifGiven, type Row, Store, type Where } from './store'
import { type ListOptions, orderOf, orderSql, searchFor } from './store/query'

interface Log extends Row {
  org_id: string
  client_id?: string | null
  day?: string
  sets?: number
  is_done?: boolean
  more?: unknown
}
const logs = collection<Log>('test_logs', { org: 'org_id', client: 'client_id', day: 'day' })
const tags = collection<Row & { org_id: string }>('test_tags', { org: 'org_id' })

/** How the database looks for the records of a page. */
function planOf(where: Where<Log>, options: ListOptions<Log> = {}): string {
  const { db } = new Store() as unknown as { db: Database.Database }
  const { source, values } = searchFor(logs, where)
  const sql = `EXPLAIN QUERY PLAN SELECT rowid FROM ${source} ORDER BY ${orderSql(logs, orderOf(options))} LIMIT 10`
  return (db.prepare(sql).all(values) as { detail: string }[]).map(({ detail }) => detail).join('\n')
}

test.each<[Where<Log>, string]>([
  [{ client_id: 'c' }, 'by_client (kind=? AND client=?)'],
  [
    { client_id: 'c', day: { from: '2025-01-01', to: '2025-02-01' } },
    'by_client (kind=? AND client=? AND day>? AND day<?)',
  ],
  [{ org_id: 'o', client_id: ['c', 'd'] }, 'by_client (kind=? AND client=?)'],
  [{ org_id: 'o', client_id: null }, 'by_org (kind=? AND org=?)'],
  [{ id: ['a', 'b'], org_id: 'o' }, '(kind=? AND id=?)'],
])('%j is found by an index, not by reading every record of its kind', (where, index) => {
  expect(planOf(where)).toContain(index)
})

test.each<Where<Log>>([{}, { org_id: 'o' }, { is_done: true }])('a page of %j by day sorts no whole list', (where) => {
  expect(planOf(where, { order: '-day' })).not.toContain('TEMP B-TREE FOR ORDER BY')
})

function filled() {
  const store = new Store()
  const records: Omit<Log, 'org_id'>[] = [
    { id: 'a', client_id: 'anna', day: '2025-01-02', sets: 10, is_done: true },
    { id: 'b', client_id: 'anna', day: '2025-01-01', sets: 9, is_done: false },
    { id: 'c', client_id: null, day: '2025-01-02' },
    { id: 'd', client_id: 'boris', sets: 9 },
  ]
  for (const record of records) store.insert(logs, { org_id: 'gym', ...record })
  const ids = (where: Where<Log>, options?: ListOptions<Log>) =>
    store
      .list(logs, where, options)
      .map(({ id }) => id)
      .join('')
  return { store, ids }
}

test.each<[Where<Log>, string]>([
  [{ client_id: null }, 'c'],
  [{ client_id: ['boris', null] }, 'cd'],
  [{ client_id: [] }, ''],
  [{ client_id: ifGiven(undefined), day: { from: undefined, to: '' } }, 'abcd'],
  [{ client_id: ifGiven('boris') }, 'd'],
  [{ day: { to: '2025-01-01' } }, 'b'],
  [{ is_done: false }, 'b'],
  [{ sets: 9 }, 'bd'],
  [{ sets: '10', is_done: 'true' } as never, 'a'],
])('%j finds and counts "%s"', (where, found) => {
  const { store, ids } = filled()
  expect([ids(where), store.count(logs, where)]).toEqual([found, found.length])
})

test('a record is found by its id before and after a list that asks the same', () => {
  const { store, ids } = filled()
  expect([store.get(logs, 'a')?.sets, ids({ id: 'a' }), store.get(logs, 'a')?.sets]).toEqual([10, 'a', 10])
})

test('undefined is no filter: it neither finds the first record nor removes all', () => {
  const { store } = filled()
  expect(() => store.first(logs, { client_id: undefined })).toThrow('ifGiven')
  expect(() => store.removeWhere(logs, { client_id: undefined })).toThrow('ifGiven')
})

test.each<[ListOptions<Log>['order'], string]>([
  [undefined, 'abcd'],
  ['day', 'bacd'],
  ['-day', 'acbd'],
  ['sets', 'bdac'],
  [['-sets', '-day'], 'abdc'],
])('pages ordered by %j add up to the whole list "%s"', (order, whole) => {
  const { ids } = filled()
  const pages = [0, 1, 2, 3, 4].map((offset) => ids({}, { order, limit: 1, offset }))
  expect([ids({}, { order }), pages.join('')]).toEqual([whole, whole])
})

test('a record too deeply nested for the database fails no list', () => {
  const { store, ids } = filled()
  store.insert(logs, { id: 'e', org_id: 'gym', more: JSON.parse('['.repeat(2100) + ']'.repeat(2100)) })
  expect([ids({ sets: 9 }, { limit: 5 }), store.fieldOf(logs, ['a', 'e'], 'sets').get('a')]).toEqual(['bd', 10])
})

test('a nested transaction is taken back by itself, with what was to follow its commit', () => {
  const { store, ids } = filled()
  const done: string[] = []
  const remove = (id: string) => {
    store.remove(logs, id)
    store.afterCommit(() => done.push(id))
  }
  const removeAndFail = (id: string) => () =>
    store.transaction(() => {
      store.transaction(() => remove(id))
      throw new Error('refused')
    })
  store.transaction(() => {
    remove('a')
    expect(removeAndFail('b')).toThrow('refused')
    store.transaction(() => remove('c'))
    expect(done).toEqual([])
  })
  expect(removeAndFail('d')).toThrow('refused')
  expect([ids({}), done]).toEqual(['bd', ['a', 'c']])
})

test('a transaction that waits is refused, and keeps nothing', () => {
  const { store, ids } = filled()
  // @ts-expect-error: the type refuses it too
  expect(() => store.transaction(async () => store.remove(logs, 'a'))).toThrow('cannot wait')
  // @ts-expect-error: the type refuses it too
  expect(() => store.transaction(() => Promise.resolve(store.remove(logs, 'a')))).toThrow('cannot wait')
  expect(ids({})).toBe('abcd')
})

test("an organisation gets no other one's id, of whatever kind, even from a route that doesn't check", () => {
  const { store } = filled()
  expect(() => store.put(logs, { id: 'a', org_id: 'other' })).toThrow('in use')
  expect(() => store.put(tags, { id: 'a', org_id: 'other' })).toThrow('in use')
  expect(() => store.insert(tags, { id: 'a', org_id: 'other' })).toThrow('in use')
  expect(store.put(tags, { id: 'a', org_id: 'gym' }).id).toBe('a')
})

test('a record that requests add to stops growing', () => {
  const store = new Store()
  const part = 'x'.repeat(4_000_000)
  const { id } = store.insert(logs, { org_id: 'o', more: [part, part] })
  expect(() => store.update(logs, id, { more: [part, part, part] })).toThrow('too large')
})

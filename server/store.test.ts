import { expect, test } from 'vitest'
import { collection, type Row, Store, type Where } from './store'

interface Log extends Row {
  org_id: string
  client_id: string
  day: string
}
const logs = collection<Log>('test_logs', { org: 'org_id', client: 'client_id', day: 'day' })

/** How the database looks for the records of a list. */
function searchFor(where: Where<Log>): string {
  const store = new Store()
  const reached = store as unknown as { statement: (sql: string) => { all: (...values: string[]) => unknown[] } }
  const statement = reached.statement.bind(store)
  let plan = ''
  reached.statement = (sql) => {
    const search = statement(`EXPLAIN QUERY PLAN ${sql}`)
    const answer = statement(sql)
    return Object.assign(Object.create(answer), {
      get: (...values: string[]) => {
        plan = (search.all(...values)[0] as { detail: string }).detail
        return { rows: null }
      },
    })
  }
  store.list(logs, where)
  return plan
}

test.each([
  [{ client_id: 'c' }, 'by_client (kind=? AND client=?)'],
  [
    { client_id: 'c', day: { from: '2025-01-01', to: '2025-02-01' } },
    'by_client (kind=? AND client=? AND day>? AND day<?)',
  ],
  [{ client_id: ['c', 'd'] }, 'by_client (kind=? AND client=?)'],
  [{ org_id: 'o' }, 'by_org (kind=? AND org=?)'],
  [{ id: ['a', 'b'], org_id: 'o' }, '(kind=? AND id=?)'],
])('%j is found by an index, not by reading every record of its kind', (where, index) => {
  expect(searchFor(where as Where<Log>)).toContain(index)
})

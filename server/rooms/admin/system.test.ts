/*
 * Checks that the System page counts clients afresh on each request, while rows and bytes per
 * table stay as measured until an hour has passed.
 */
import { expect, test } from 'vitest'
import { clients } from '../../accounts'
import { practice } from '../../testing'

test('the System page counts what there is at this moment; how large it is, once an hour', async () => {
  const { server, store, orgId } = practice()
  const operator = server.operator()
  const add = (full_name: string) => store.insert(clients, { org_id: orgId, full_name })
  const read = async () => {
    const { counts, database } = (await operator.get('/admin/system')).data
    const { rows, bytes } = database.tables.find(({ table }: { table: string }) => table === 'clients')
    return [counts.clients, rows, bytes]
  }
  const bytes = store.list(clients).reduce((sum, client) => sum + JSON.stringify(client).length, 0)
  // The practice data starts with two clients.
  expect(await read()).toEqual([2, 2, bytes])
  add('Carla')
  expect(await read()).toEqual([3, 2, bytes])
  // The kept sizes are used while they are younger than an hour, so a full hour is enough for a
  // new measurement. The bytes are left out below, as they were added up before Carla.
  server.now = () => new Date(Date.now() + 3_600_000)
  expect((await read()).slice(0, 2)).toEqual([3, 3])
})

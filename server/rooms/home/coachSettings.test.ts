/*
 * Checks through requests which time zone clients end up with, where a coach's zone becomes known
 * from the `tz` of a dashboard visit. The order of visits matters in each test, since a later one
 * is expected to change what new clients get but not what existing clients have.
 */
import { expect, test } from 'vitest'
import { clients, users } from '../../accounts'
import { MIGRATIONS } from '../../migrations'
import { practice } from '../../testing'
import { importer } from '../../testing/imports'
import { clientSessions } from '../client-training/records'
import { startSession } from '../core/session'

const visitFrom = (zone: string) => `/dashboard/your-day?tz=${zone}`

test('a new client lives where the coach does who adds or imports them, else where the owner does', async () => {
  const here = practice()
  const { server, owner, orgId, store } = here
  const colleague = server.member('Sam', orgId, 'coach')
  // Gives back just the zone of the new client; `more` is spread last, so a zone named there goes
  // into the request.
  const add = async (person: typeof owner | typeof colleague, more = {}) =>
    (await person.post('/clients', { org_id: orgId, full_name: 'New', ...more })).data.timezone

  await owner.get(visitFrom('Australia/Sydney'))
  expect(await add(owner)).toBe('Australia/Sydney')
  expect(await add(owner, { timezone: 'Europe/Rome' })).toBe('Europe/Rome')
  // Sam has not opened the dashboard yet, so the owner's zone is expected.
  expect(await add(colleague)).toBe('Australia/Sydney')
  await colleague.get(visitFrom('America/Los_Angeles'))
  expect(await add(colleague)).toBe('America/Los_Angeles')

  // Los Angeles was the latest visit, yet the import is expected to take the owner's Sydney.
  const { review, confirm } = importer(here)
  await confirm(await review('list.csv', 'Name,Email\nIda Import,ida@test.example'))
  expect(store.first(clients, { full_name: 'Ida Import' })?.timezone).toBe('Australia/Sydney')
})

test('a client without a time zone gets one as soon as a coach’s is known, and until then all agree on Athens', async () => {
  const { server, owner, orgId, store, anna } = practice()
  // In Athens this is already 01:30 on Monday 20 April, so the two zones disagree about the day.
  server.now = () => new Date('2026-04-19T22:30:00Z')
  const { id, timezone } = (await owner.post('/clients', { org_id: orgId, full_name: 'Early' })).data
  expect(timezone).toBe('Europe/Athens')
  const listed = (await owner.get(`/clients?org_id=${orgId}`)).data
  expect(listed.find((client: { id: string }) => client.id === id).timezone).toBe('Europe/Athens')
  // In Greenwich it is still Sunday: the hour and the day of Sunday's log must be worked out in one zone.
  const sunday = { org_id: orgId, client_id: id, scheduled_date: '2026-04-19', status: 'scheduled' }
  const session = store.insert(clientSessions, sunday as never)
  const named = await owner.get(`/clients/${id}/client-sessions?with_names=1`)
  expect(named.data).toMatchObject([{ id: session.id, timezone: 'Europe/Athens' }])
  const logged = await owner.post('/workout-logs', { client_id: id, client_session_id: session.id })
  expect(logged.data.log_date).toBe('2026-04-19')

  const before = store.must(clients, id)
  await owner.get(visitFrom('America/New_York'))
  // Comparing the whole row shows that the visit filled in the zone and changed nothing else.
  expect(store.must(clients, id)).toEqual({ ...before, timezone: 'America/New_York' })
  expect(store.must(clients, anna.id).timezone).toBe(anna.timezone)
  // Who travels takes no client along.
  await owner.get(visitFrom('Asia/Tokyo'))
  expect(store.must(clients, id).timezone).toBe('America/New_York')

  // Inserted straight into the store without a zone, so that the migration has one to fill in; it
  // is expected to take Tokyo, from the latest visit.
  const older = store.insert(clients, { org_id: orgId, full_name: 'Older' })
  MIGRATIONS.find(({ name }) => name === 'client-time-zones')!.run(store, server.files)
  expect(store.must(clients, older.id).timezone).toBe('Asia/Tokyo')
})

test('an operator who works as a coach leaves them where they are', async () => {
  const { server, owner, orgId, store } = practice()
  await owner.get(visitFrom('America/New_York'))
  const { user } = server.operator()
  // The session is the owner's but carries the operator's id, which sets the Tokyo visit apart
  // from one by the owner.
  const { token } = startSession(store, store.must(users, owner.user!.id), { operator_id: user!.id })
  const headers = { authorization: `Bearer ${token}` }
  await owner.fetch(new Request(`http://test.local/api${visitFrom('Asia/Tokyo')}`, { headers }))
  expect((await owner.post('/clients', { org_id: orgId, full_name: 'New' })).data.timezone).toBe('America/New_York')
})

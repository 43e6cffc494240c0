/*
 * Tests the operator's console through requests to the server, then looks at the answers and at
 * what the store holds. The tests set themselves up with practice(), mostly by way of platform(),
 * which adds an operator and helpers that act with a given token. Time is moved by replacing
 * server.now, or by giving a job a context with another now. Steps within a test build on each
 * other: later counts include the records and events that earlier requests left, so moving or
 * adding a request can change them.
 */
import { expect, test } from 'vitest'
import { clients, sessions, users } from '../../accounts'
import { routes } from '../../app'
import { auditEvents } from '../../auditLog'
import { devices } from '../../push'
import { practice } from '../../testing'
import { showAsNewest } from '../chat/deliver'
import { chatMessages } from '../chat/records'
import { deliverDueMessages } from '../client-training/activities'
import { scheduledActivities } from '../client-training/records'
import { workTimes } from '../core/workTime'
import { removeOldEvents } from './audit'

/**
 * Taken from the routes themselves, so a new one under /admin is tested for access without being
 * listed here.
 */
const consoleRoutes = routes.filter(({ segments }) => segments[0] === 'admin')

/**
 * Holders made here answer with status and the whole body, so their data is under body.data, while
 * people from practice() also offer data directly.
 */
function platform() {
  const people = practice()
  const operator = people.server.operator()
  /** Somebody who has signed in with a token of their own. */
  const holderOf = (token: string) => {
    const send = async (method: string, path: string, body?: object) => {
      const headers = { authorization: `Bearer ${token}`, 'content-type': 'application/json' }
      // Without a body, JSON.stringify gives undefined and the request has none. That matters for
      // GET, where Request throws if it is given one.
      const request = new Request(`http://test.local/api${path}`, { method, headers, body: JSON.stringify(body) })
      const response = await people.nobody.fetch(request)
      return { status: response.status, body: await response.json() }
    }
    return {
      get: (path: string) => send('GET', path),
      post: (path: string, body = {}) => send('POST', path, body),
      put: (path: string, body = {}) => send('PUT', path, body),
    }
  }
  // Takes only the token from the answer, so each call gives a separate session, and the
  // operator's own stays usable beside it.
  const logInAs = async (orgId: string, body = {}) =>
    holderOf((await operator.post(`/admin/accounts/${orgId}/impersonate`, body)).data.token)
  return { ...people, operator, holderOf, logInAs }
}

test('the console is closed to coaches, and to an operator who works as one', async () => {
  const { owner, operator, orgId } = platform()
  const { token } = (await operator.post(`/admin/accounts/${orgId}/impersonate`)).data
  // An empty list would let the loop below pass without testing anything.
  expect(consoleRoutes.length).toBeGreaterThan(40)
  for (const { method, segments } of consoleRoutes) {
    // Each parameter is filled with the account's id, even where another kind of id belongs. The
    // refusal has to come before the record is looked for, or some routes would answer otherwise
    // than with 403.
    const path = `/${segments.map((one) => (one.startsWith(':') ? orgId : one)).join('/')}`
    for (const one of [owner.token, token]) {
      const headers = { authorization: `Bearer ${one}`, 'content-type': 'application/json' }
      const init = { method, headers, body: method === 'GET' ? undefined : '{}' }
      const { status } = await owner.fetch(new Request(`http://test.local/api${path}`, init))
      // Method and path are compared along with the status so that a failure names its route.
      expect([method, path, status]).toEqual([method, path, 403])
    }
  }
})

test('an opened account: its owner signs in with the password shown once, and a known address keeps its own', async () => {
  const { operator, nobody, owner } = platform()
  const form = { name: "Nora's Studio", email: 'Nora@test.example', country: 'gr', note: 'From the fair' }
  const opened = (await operator.post('/admin/accounts', form)).data
  expect(opened).toMatchObject({ owner: { name: "Nora's Studio", email: 'nora@test.example' }, welcome_sent: false })
  const signIn = { email: 'nora@test.example', password: opened.temp_password }
  expect((await nobody.post('/login', signIn)).status).toBe(200)

  // The address belongs to the owner from practice(), so no password is made for them, and the new
  // account becomes their second organization.
  const second = (await operator.post('/admin/accounts', { name: 'Noras Studio', email: owner.user!.email })).data
  expect(second).not.toHaveProperty('temp_password')
  expect((await owner.get('/organizations')).data).toHaveLength(2)

  const { data: rows } = await operator.get('/admin/accounts?q=nora&sort=name&dir=asc')
  // Both names shorten to noras-studio, as the apostrophe is dropped. The account opened later
  // gets the number.
  expect(rows.map((row: { slug: string }) => row.slug)).toEqual(['noras-studio', 'noras-studio-2'])
  const view = (await operator.get(`/admin/accounts/${opened.org.id}`)).data
  expect(view).toMatchObject({ org: { country: 'GR', account_source: 'admin' }, notes: [{ body: 'From the fair' }] })
  expect((await operator.get('/admin/overview')).data.accounts.active).toBe(4)
  // The view includes notes and audit events, so this also shows that the password was written
  // into neither of them.
  expect(JSON.stringify(view)).not.toContain(opened.temp_password)
})

test('a suspended account can be read and not changed, and nothing goes out for it', async () => {
  const { operator, owner, server, store, orgId, anna, nobody } = platform()
  const invite = (await owner.post(`/clients/${anna.id}/onboarding-invite`)).data
  const task = (await owner.post('/coach-tasks', { org_id: orgId, title: 'Call Anna' })).data
  // Put straight into the store with a day that has passed, so that the delivery below finds it
  // due and has to decide about it.
  const planned = store.insert(scheduledActivities, {
    org_id: orgId,
    client_id: anna.id,
    activity_type: 'auto_message',
    scheduled_date: '2026-01-02',
    status: 'pending',
    config_json: { body: 'Happy new year' },
  } as never)
  await operator.post(`/admin/accounts/${orgId}/suspend`, { reason: 'No payment' })

  expect((await owner.get('/clients')).data).toHaveLength(2)
  const refused = await owner.post('/clients', { org_id: orgId, full_name: 'New' })
  expect([refused.status, refused.body.message]).toEqual([403, expect.stringContaining('suspended')])
  expect((await owner.post(`/ai/clients/${anna.id}/brief`)).status).toBe(403)
  // A new organization would not be suspended itself, so the refusal here must depend on the
  // person who asks.
  expect((await owner.post('/organizations', { name: 'A way round' })).status).toBe(403)
  // The request names tasks and no account. The server has to get from the task to its account to
  // know that it is suspended.
  expect((await owner.post('/coach-tasks/reorder', { task_ids: [task.id] })).status).toBe(403)
  // Found by its shape in the whole answer, whichever field holds it.
  const link = /onboard\/[\w-]+/.exec(JSON.stringify(invite))?.[0]
  expect((await nobody.get(`/${link}`)).status).toBe(410)
  await deliverDueMessages(server.jobContext())
  // The message is marked as skipped and doesn't stay pending, and no chat message was written.
  expect([store.count(chatMessages), store.get(scheduledActivities, planned.id)?.status]).toEqual([0, 'skipped'])

  await operator.post(`/admin/accounts/${orgId}/reactivate`)
  // The same request that was refused above, now accepted: reactivating is enough to lift the
  // block.
  expect((await owner.post('/clients', { org_id: orgId, full_name: 'New' })).status).toBe(200)
})

test('an operator works as a member for two hours: in their own name, without their rights and traces', async () => {
  const { operator, server, store, orgId, owner, anna, logInAs } = platform()
  const member = await logInAs(orgId, { reason: 'Ticket 7' })
  expect((await member.get('/me')).body.data.user).toMatchObject({ name: 'Olga', is_super_admin: false })
  await member.post('/clients', { org_id: orgId, full_name: 'Added for Olga' })
  const [event] = store.list(auditEvents, { entity_type: 'clients' })
  // The session's user is Olga, but the event carries the operator's name, and meta tells as whom
  // they worked.
  expect(event).toMatchObject({ action: 'clients.create', actor_name: 'Operator', org_id: orgId })
  expect(event?.meta).toEqual({ logged_in_as: 'Olga' })
  // Her own arranging isn't worth telling; somebody else's is.
  for (const who of [owner, member]) await who.put('/dashboard/layout', { widgets: [] })
  expect(store.list(auditEvents, { action: 'dashboard.layout.update' })).toMatchObject([{ actor_name: 'Operator' }])

  // Two pings a minute apart still leave no work time for Olga, as the count below shows.
  for (const minute of [0, 1]) {
    server.now = () => new Date(Date.now() + minute * 60_000)
    await member.post('/work-ping')
  }
  const device = { endpoint: 'https://push.example.com/1', keys: { p256dh: 'a', auth: 'b' } }
  expect((await member.post('/push/devices', device)).status).toBe(403)
  expect([store.count(workTimes), store.count(devices)]).toEqual([0, 0])

  // What the operator has looked at is still new to the coach.
  const talk = (await owner.post('/conversations', { type: 'direct', client_id: anna.id })).data
  const written = { org_id: orgId, sender_type: 'client', from_client_id: anna.id, body: 'Help!' }
  // The message is inserted without the route that would send it, so the conversation is told of
  // its newest message by hand.
  showAsNewest(store, store.insert(chatMessages, { ...written, conversation_id: talk.id } as never))
  expect((await member.post(`/conversations/${talk.id}/read`)).status).toBe(200)
  // Reading was answered with 200 in the operator's session, yet the coach still has one unread
  // message.
  expect((await owner.get('/messaging/sync')).data.unread_total).toBe(1)

  const { impersonations } = (await operator.get(`/admin/accounts/${orgId}`)).data
  expect(impersonations).toMatchObject([{ admin_name: 'Operator', target_name: 'Olga', reason: 'Ticket 7' }])
  // Three hours are past the two that the login lasts. The owner's own session goes on, so it is
  // the operator's limit that ends the other.
  server.now = () => new Date(Date.now() + 3 * 3_600_000)
  expect((await member.get('/me')).status).toBe(401)
  expect((await owner.get('/me')).status).toBe(200)

  const another = await logInAs(orgId)
  // Logging out ends such a session before its time.
  await another.post('/logout')
  expect((await another.get('/me')).status).toBe(401)
  const other = server.operator()
  expect((await operator.post(`/admin/accounts/${orgId}/impersonate`, { user_id: other.user!.id })).status).toBe(422)
})

test('nobody changes their own flag or another operator’s password; a reset ends the other sessions, and their notices', async () => {
  const { operator, owner, server, store, orgId, logInAs } = platform()
  const colleague = server.person(
    store.insert(users, { name: 'Second', email: 'second@test.example', password_hash: '', is_super_admin: true }),
  )
  const reset = (id: string) => operator.post(`/admin/users/${id}/reset-password`)
  const flag = (id: string, is_super_admin: boolean) => operator.patch(`/admin/users/${id}`, { is_super_admin })
  // The two refusals differ: one is about the operator's own flag, the other about the password of
  // a colleague with the same flag.
  expect([(await flag(operator.user!.id, false)).status, (await reset(colleague.user!.id)).status]).toEqual([403, 403])
  const phone = { keys: { p256dh: 'key', auth: 'secret' } }
  // Three devices for two people: the operator has one in the session used here and one in a
  // second session, which the resets below must tell apart.
  for (const [who, endpoint] of [
    [owner, 'https://push.example/lost'],
    [operator, 'https://push.example/here'],
    [server.person(operator.user), 'https://push.example/elsewhere'],
  ] as const) {
    await who.post('/push/devices', { ...phone, endpoint })
  }
  expect((await reset(owner.user!.id)).data.temp_password).toHaveLength(12)
  expect([(await owner.get('/me')).status, store.count(devices, { user_id: owner.user!.id })]).toEqual([401, 0])

  const asOwner = await logInAs(orgId)
  // Resetting their own password leaves the operator the session that asked for it. Their second
  // session ends with its device, and so does the login as the owner, since it was the operator's.
  await reset(operator.user!.id)
  expect((await asOwner.get('/me')).status).toBe(401)
  expect(store.count(sessions, { user_id: operator.user!.id })).toBe(1)
  expect(store.list(devices).map(({ endpoint }) => endpoint)).toEqual(['https://push.example/here'])
  expect((await flag(colleague.user!.id, false)).status).toBe(200)
  // The colleague's session was open before the flag was taken away, so the right is not kept from
  // the time of signing in.
  expect((await colleague.get('/admin/overview')).status).toBe(403)
  await operator.post('/logout')
  expect(store.count(devices)).toBe(0)
})

test('what people call themselves can be no formula in the operator’s spreadsheet', async () => {
  const { operator, owner } = platform()
  await owner.post('/organizations', { name: '=HYPERLINK("http://x")' })
  const csv = String((await operator.get('/admin/accounts?format=csv&all=1')).data)
  // A name that begins with = gets an apostrophe before it, which makes a spreadsheet take it as
  // text. The quotes within are doubled and the field is quoted, as CSV asks.
  expect(csv).toContain(`"'=HYPERLINK(""http://x"")"`)
})

test('the log forgets what coaches did long ago, not what operators did', async () => {
  const { operator, owner, server, orgId, anna, logInAs } = platform()
  await owner.patch(`/clients/${anna.id}`, { full_name: 'Anna B' })
  const asOwner = await logInAs(orgId)
  await asOwner.post('/clients', { org_id: orgId, full_name: 'Added for Olga' })
  // Origins are sorted, so the comparison doesn't depend on the order in which the log lists its
  // events.
  const listed = async () => {
    const { data, meta } = (await operator.get('/admin/audit')).body
    return [meta.total, data.map(({ origin }: { origin: string }) => origin).sort()]
  }
  // The owner's change and the client added as Olga come from the app, the login itself from the
  // console.
  expect(await listed()).toEqual([3, ['admin', 'app', 'app']])
  // Only the job's clock is moved. The server's stays, so the operator's session is still good for
  // reading the log afterwards.
  const after = (days: number) => ({ ...server.jobContext(), now: new Date(Date.now() + days * 86_400_000) })
  await removeOldEvents(after(390))
  expect((await listed())[0]).toBe(3)
  await removeOldEvents(after(410))
  // The limit lies between 390 and 410 days. One event of the app is gone and one is left: the
  // client that the operator added while working as Olga.
  expect(await listed()).toEqual([2, ['admin', 'app']])
})

test('the log: one event for a run of autosaves, found by words of the action, person and account', async () => {
  const { operator, owner, server, store, anna } = platform()
  for (const full_name of ['Anna B', 'Anna Be', 'Anna Ber']) await owner.patch(`/clients/${anna.id}`, { full_name })
  await owner.post('/work-ping')
  // Three changes in a row make one event, and the ping makes none.
  expect(store.list(auditEvents).map(({ action }) => action)).toEqual(['clients.update'])
  // An hour later the run is over, so the next change gets an event of its own.
  server.now = () => new Date(Date.now() + 3_600_000)
  await owner.patch(`/clients/${anna.id}`, { full_name: 'Anna Berg' })
  // "Anna Berg" contains these letters too, so the events hold neither the passing names nor the
  // final one.
  expect(JSON.stringify(store.list(auditEvents))).not.toContain('Anna Ber')

  const find = async (query: string) => (await operator.get(`/admin/audit?${query}`)).body
  // One word is from the person's name and the other from the action: both must fit, but they
  // needn't stand in one field.
  expect((await find('q=olga update')).meta).toMatchObject({
    total: 2,
    actions: [{ action: 'clients.update', n: 2 }],
    origins: [{ origin: 'app', n: 2 }],
  })
  const today = new Date().toISOString().slice(0, 10)
  // %25 arrives as a percent sign, which would match everything if it were taken as a wildcard.
  // Very long queries must still be answered, whether of one word or of one repeated 20,000 times.
  // An action has to match in full, so "clients" finds nothing, and the total counts both events
  // even when a page holds one.
  for (const [query, total] of [
    ['q=nobody', 0],
    ['q=%25', 0],
    [`q=${'x'.repeat(60_000)}`, 0],
    [`q=${'clients+'.repeat(20_000)}`, 2],
    ['origin=admin', 0],
    ['origin=app&action=clients.update', 2],
    ['action=clients', 0],
    [`from=${today}`, 2],
    [`q=${anna.id.slice(0, 8)}&per_page=1&page=2`, 2],
  ] as const)
    expect([query, (await find(query)).meta.total]).toEqual([query, total])
  expect(store.count(clients)).toBe(2)
})

test('the day filters of the audit log mean the days that its list shows', async () => {
  const { server, owner, anna } = practice()
  const operator = server.operator()
  // Where it is 05:02 of the 28th in Tokyo.
  server.now = () => new Date('2026-12-27T20:02:00Z')
  await owner.patch(`/clients/${anna.id}`, { full_name: 'Anna B' })
  const found = async (query: string) => (await operator.get(`/admin/audit?${query}`)).body.meta.total
  // The same moment is 12:02 of the 27th in Los Angeles, so one event falls on different days by
  // the zone asked for. Without a zone the 28th hasn't begun, as in UTC.
  expect(await found('from=2026-12-28&time_zone=Asia/Tokyo')).toBe(1)
  expect(await found('to=2026-12-27&time_zone=Asia/Tokyo')).toBe(0)
  expect(await found('from=2026-12-27&to=2026-12-27&time_zone=America/Los_Angeles')).toBe(1)
  expect(await found('from=2026-12-28')).toBe(0)
})

test('a one-time password is one: its owner is asked for their own, which ends it and every other session', async () => {
  const { server, operator, owner, nobody, orgId, holderOf } = platform()
  const email = owner.user!.email
  const signIn = async (password: string) => (await nobody.post('/login', { email, password })).data
  const { temp_password } = (await operator.post(`/admin/users/${owner.user!.id}/reset-password`)).data

  // Two sessions from the same password: it goes on working until its owner has chosen another.
  const [here, elsewhere] = [await signIn(temp_password), await signIn(temp_password)]
  expect(here.has_one_time_password).toBe(true)
  // A refused request has no data, so it gives undefined as well. Where that matters, the status
  // is looked at instead.
  const me = async (token: string) => (await holderOf(token).get('/me')).body.data?.user?.has_one_time_password
  expect(await me(here.token)).toBe(true)
  // Whoever doesn't read that goes on.
  expect((await holderOf(elsewhere.token).get('/clients')).status).toBe(200)

  // The operator who works in the account is not asked, and may not choose.
  const { token } = (await operator.post(`/admin/accounts/${orgId}/impersonate`)).data
  expect(await me(token)).toBeUndefined()
  expect((await holderOf(token).put('/me/password', { password: 'from the operator' })).status).toBe(409)

  const choose = async (password: string, by = here.token) =>
    (await holderOf(by).put('/me/password', { password })).status
  // One is too short, the other is the one-time password itself, which can't be kept as one's own.
  expect([await choose('short'), await choose(temp_password)]).toEqual([422, 422])
  expect(await choose('my own secret')).toBe(200)
  // That answer may have been lost, and another one typed.
  expect(await choose('my own secret 2')).toBe(200)
  // Neither the one-time password nor the first choice opens a session any more. A failed sign-in
  // has null as its data.
  expect([await signIn(temp_password), await signIn('my own secret')]).toEqual([null, null])
  expect((await signIn('my own secret 2')).has_one_time_password).toBeUndefined()
  // The session that chose the password stays and is no longer asked. The other one from the same
  // sign-in is ended.
  expect([await me(here.token), (await holderOf(elsewhere.token).get('/me')).status]).toEqual([undefined, 401])
  // Choosing again without the old password works for a while only: an hour later the same session
  // gets 409.
  server.now = () => new Date(Date.now() + 3_600_000)
  expect(await choose('somebody at my desk')).toBe(409)
})

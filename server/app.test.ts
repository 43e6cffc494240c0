/*
 * Sends requests through a test server as people with different rights, and checks both the reply
 * and what the store holds afterwards. `findRoute`, `route` and `store.transaction` are also
 * called directly where no request is needed. Routes declared here join the one `routes` list of
 * the module and stay there for the rest of the run, so each needs a method and path of its own.
 * Those in the body of a `describe` are declared before its tests run.
 */
import { describe, expect, test, vi } from 'vitest'
import { z } from 'zod'
import { clientOf } from './access'
import { clients } from './accounts'
import { asyncRoute, findRoute, route } from './app'
import { notStored } from './fields'
import { practice, TestServer } from './testing'

describe('the session', () => {
  test('signing up makes an organisation of which the new coach is owner', async () => {
    const visitor = new TestServer().person()
    const signUp = { name: 'Ada', email: 'Ada@Test.example', password: 'long enough' }
    expect((await visitor.post('/register', { ...signUp, password: 'short' })).body.message).toMatch(/8 characters/)
    expect((await visitor.post('/register', signUp)).status).toBe(200)
    // The refused short password left no account behind, or the sign-up before this would have
    // failed. This address differs from the stored one only in its capitals.
    expect((await visitor.post('/register', { ...signUp, email: 'ada@test.example' })).body.message).toMatch(
      /already in use/,
    )

    const wrong = await visitor.post('/login', { email: 'ada@test.example', password: 'guess' })
    expect([wrong.status, wrong.body.success, wrong.body.message]).toEqual([401, false, 'Invalid email or password.'])
    expect(
      (await visitor.post('/login', { email: 'ADA@test.example', password: 'long enough' })).data.token,
    ).toBeTruthy()
  })

  test('a token ends at sign-out and after two idle months', async () => {
    const server = new TestServer()
    const coach = server.coach('Ada')
    expect((await coach.get('/organizations')).data).toMatchObject([{ id: coach.orgId, role: 'owner' }])
    await coach.post('/logout')
    expect((await coach.get('/me')).status).toBe(401)

    // Somebody else is needed, since the first session has ended already and would give 401 at any
    // hour. Ben's begins by the usual clock, which then jumps 61 days ahead.
    const other = server.coach('Ben')
    server.now = () => new Date(Date.now() + 61 * 86_400_000)
    expect((await other.get('/me')).status).toBe(401)
  })
})

test('bad input is refused clearly and changes nothing', async () => {
  const { owner, nobody, store } = practice()
  // Taken once and compared at the end, so a write by any of the refused requests would show.
  const before = store.revision
  // Text that is no JSON gives 400, while JSON that is no object gives 422.
  expect((await owner.post('/organizations', '{"name": ')).status).toBe(400)
  expect((await owner.post('/organizations', '[1]')).status).toBe(422)
  expect((await owner.post('/organizations', { name: 7 })).body.errors.name).toHaveLength(1)
  expect((await owner.post('/organizations', { name: 'x'.repeat(20 * 1024 * 1024) })).status).toBe(413)
  // These keys come to some 65 KB, far less than the text of 20 MB above, and are refused all the
  // same.
  const names = Object.fromEntries(Array.from({ length: 5001 }, (_, index) => [`key ${index}`, 0]))
  expect((await owner.post('/organizations', { name: 'Mine', names })).status).toBe(413)
  // A route open to anyone passes that on to `readBody`, and here 110,000 characters are too many.
  expect((await nobody.post('/login', { email: 'ada@test.example', password: 'x'.repeat(110_000) })).status).toBe(413)
  // The path is split before its segments are decoded, so "../../me" stays one segment and is
  // taken as the id of an organisation. It can't lead to another route.
  expect((await owner.get('/organizations/..%2F..%2Fme/permissions')).status).toBe(403)
  // The last escape is cut short, so `decodeURIComponent` throws and `decodeSegment` turns that
  // into a 400.
  expect((await owner.get('/organizations/%E0%A4%A/permissions')).status).toBe(400)
  expect((await nobody.post('/organizations', { name: 'Mine' })).status).toBe(401)
  // Fails at the first read, as when a client goes away in the middle of sending. A request with a
  // stream as its body needs `duplex: 'half'`.
  const brokenOff = new ReadableStream({ pull: (stream) => stream.error(new Error('aborted')) })
  const headers = { authorization: `Bearer ${owner.token}` }
  const left = { method: 'POST', headers, body: brokenOff, duplex: 'half' } as RequestInit
  expect((await owner.fetch(new Request('http://test.local/api/organizations', left))).status).toBe(400)
  expect(store.revision).toBe(before)
})

test('permissions are the stored ones over those of the role, and only for members', async () => {
  const { owner, restricted, stranger, orgId, anna } = practice()
  expect((await owner.get(`/organizations/${orgId}/permissions`)).data.permissions.can_view_billing).toBe(true)
  expect((await restricted.get(`/organizations/${orgId}/permissions`)).data.permissions).toMatchObject({
    can_view_billing: false,
    can_edit_training: true,
    restrict_to_assigned_clients: true,
  })
  expect((await restricted.get(`/organizations/${orgId}/assigned-clients`)).data.client_ids).toEqual([anna.id])
  expect((await stranger.get(`/organizations/${orgId}/permissions`)).status).toBe(403)
})

test('fixed words in a path win over parameters', () => {
  // ":id" takes "x" under its name without the colon. "other" below fits neither a fixed word nor
  // a parameter in third place.
  expect(findRoute('GET', ['organizations', 'x', 'permissions'])?.params).toEqual({ id: 'x' })
  expect(findRoute('GET', ['organizations', 'x', 'other'])).toBeUndefined()
})

test('a write that fails half way leaves nothing behind', () => {
  const { store, orgId } = practice()
  const count = store.count(clients)
  expect(() =>
    store.transaction(() => {
      // The insert has to come before the throw: only then does the unchanged count show that it
      // was rolled back.
      store.insert(clients, { org_id: orgId, full_name: 'Half' })
      throw new Error('power cut')
    }),
  ).toThrow('power cut')
  expect(store.count(clients)).toBe(count)
})

describe('who may write', () => {
  // `clientOf` is the access check here: it meets the guard that `who` set up. The two routes
  // after this one remove a client without asking, which leaves `hasPassed` false.
  route('POST', '/test-rename/:id', 'can_edit_training', (call) =>
    call.store.update(clients, clientOf(call, String(call.params.id)).id, { full_name: 'Renamed' }),
  )
  route('POST', '/test-careless/:id', 'member', ({ store, params }) => store.remove(clients, String(params.id)))
  asyncRoute('POST', '/test-careless-later/:id', 'member', async ({ store, params }) =>
    store.remove(clients, String(params.id)),
  )

  // With three arguments `add` finds no `who`, and for anything but a GET it throws before the
  // route is added.
  test('a route that doesn’t say stops the start', () => {
    // @ts-expect-error The types refuse it too.
    expect(() => route('POST', '/test-silent', () => null)).toThrow('must say who may use it')
  })

  test('what it says is demanded in the organisation of the record, not in any of the caller’s', async () => {
    const { assistant, restricted, anna } = practice()
    // Makes the assistant an owner somewhere, so a check against any organisation of the caller's
    // would pass. The client belongs to another one, where the assistant may not edit training.
    await assistant.post('/organizations', { name: 'Where I am the owner' })
    expect((await assistant.post(`/test-rename/${anna.id}`)).status).toBe(403)
    expect((await restricted.post(`/test-rename/${anna.id}`)).status).toBe(200)
  })

  test('a handler that asks no access check keeps nothing of what it wrote', async () => {
    const { stranger, store, anna } = practice()
    const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
    // The removal does run, then `checkedAndNoted` throws inside the transaction and takes it
    // back. The 500 alone wouldn't prove that, so the client is looked up as well.
    expect((await stranger.post(`/test-careless/${anna.id}`)).status).toBe(500)
    logged.mockRestore()
    expect(store.get(clients, anna.id)).toBeDefined()
  })

  test('one that waits can’t be taken back, but fails for whoever tries it first', async () => {
    const { owner, anna } = practice()
    const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
    // Even the owner, who belongs to the organisation, gets the 500, so whoever writes such a
    // route meets it at the first try. The check comes after the handler has finished, outside any
    // transaction.
    expect((await owner.post(`/test-careless-later/${anna.id}`)).status).toBe(500)
    logged.mockRestore()
  })
})

test('a handler that waits is no transaction, so `route` refuses it', () => {
  // @ts-expect-error: the type refuses it too
  expect(() => route('POST', '/test-waiting', 'self', async () => null)).toThrow('asyncRoute')
})

test('a hand-written route names the keys that it lost', async () => {
  const fields = z.object({ full_name: z.string(), ...notStored('tags') })
  route('PUT', '/test-name/:id', 'member', (call) =>
    call.store.update(clients, clientOf(call, String(call.params.id)).id, fields.parse(call.body)),
  )
  const { server, owner, anna } = practice()
  server.allowsUndeclared = true
  // Sends the whole record back with a new name, as a form would. The name must differ, because
  // dropped keys are looked for only when the handler has written something. `tags` is named by
  // `notStored` and goes unreported, while `phone` is unknown to the fields and is reported.
  const reply = await owner.put(`/test-name/${anna.id}`, { ...anna, full_name: 'Anne', tags: [1], phone: '123' })
  expect(reply.body.undeclared_fields).toEqual(['phone'])
  expect(reply.data).not.toHaveProperty('tags')
})

/*
 * Caps the page count of the SQLite database so that its writes fail as on a full disk, and checks
 * what the server still does then and once there is room again. Each test does its own setup
 * first, since that has to be written, then calls fill() and later the function it returns. The
 * job declared at the top level gives the first test a background write to watch beside the
 * requests.
 */
import { readdirSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { organizations, sessions } from './accounts'
import { hashToken } from './app'
import { job, startJobs } from './jobs'
import { collection, type Row, type Store } from './store'
import { practice } from './testing'

const marks = collection<Row & { text: string }>('test_marks', {})

job({
  name: 'Marks',
  everySeconds: 1,
  due: ({ store }) => store.idsOf(organizations, {}),
  // The organization's id serves as the id of its mark, so a test can look up by orgId whether the
  // job got its write through.
  each: ({ store }, id) => void store.put(marks, { id, text: 'x'.repeat(5000) }),
})

/** Leaves the database no room, as a full disk does. Returns what makes room again. */
function fill(store: Store) {
  const limit = (pages: number) => Reflect.get(store, 'db').exec(`PRAGMA max_page_count = ${pages}`)
  // SQLite never sets this limit below the present size, so 1 means that the file may not grow at
  // all.
  limit(1)
  // Pages already in the file can still take rows. Only the error from SQLite ends this loop, and
  // by then that space is used up too.
  const writeUntilFull = () => {
    for (;;) store.insert(marks, { text: '' })
  }
  expect(writeUntilFull).toThrow('full')
  return () => limit(1_000_000)
}

test('on a full disk people read on, and requests and jobs write again once there is room', async () => {
  const { owner, server, store, orgId, anna } = practice()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const session = store.first(sessions, { token_hash: hashToken(owner.token!) })!
  // Has to come before fill(), being a write itself.
  store.update(sessions, session.id, { last_used_at: new Date(Date.now() - 86_400_000).toISOString() })
  const makeRoom = fill(store)
  // Faked before startJobs(), so that advancing the clock below drives the timers of the jobs.
  vi.useFakeTimers()
  const stop = startJobs(store, server.files)
  const rename = () => owner.patch(`/clients/${anna.id}`, { notes: 'x'.repeat(20_000) })

  // The job is due every second, so after 70 seconds a missing mark means failed writes, not a job
  // still waiting for its turn.
  await vi.advanceTimersByTimeAsync(70_000)
  expect((await owner.get(`/clients/${anna.id}`)).data.full_name).toBe('Anna Berg')
  expect(await rename()).toMatchObject({ status: 507, body: { message: expect.stringContaining('disk is full') } })
  expect(store.get(marks, orgId)).toBeUndefined()

  makeRoom()
  await vi.advanceTimersByTimeAsync(1000)
  expect(store.get(marks, orgId)).toBeDefined()
  expect((await rename()).status).toBe(200)
  stop()
  vi.useRealTimers()
})

test('on a full disk people sign in, stay signed in once there is room, and can be signed out', async () => {
  const { server, store } = practice()
  const visitor = server.person()
  const account = { name: 'Ada', email: 'ada@test.example', password: 'long enough' }
  await visitor.post('/register', account)
  const makeRoom = fill(store)
  const { token } = (await visitor.post('/login', account)).data
  const ask = async (path: string, method = 'GET') => {
    const headers = { authorization: `Bearer ${token}` }
    return (await visitor.fetch(new Request(`http://test.local/api${path}`, { method, headers }))).status
  }
  expect(await ask('/me')).toBe(200)
  makeRoom()
  // For the server a day passes, and the token from the full disk must still hold, with exactly
  // one session stored for it.
  server.now = () => new Date(Date.now() + 86_400_000)
  expect(await ask('/me')).toBe(200)
  expect(store.count(sessions, { token_hash: hashToken(token) })).toBe(1)
  await ask('/logout', 'POST')
  expect(await ask('/me')).toBe(401)
})

test('an upload that cannot be kept gets an answer, and leaves nothing behind', { timeout: 5000 }, async () => {
  const { owner, server, store, orgId } = practice()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const form = new FormData()
  form.set('org_id', orgId)
  form.set('file', new File([new Uint8Array(1_000_000)], 'clip.mp4', { type: 'video/mp4' }))
  const filesLeft = () => readdirSync(server.files.folder, { recursive: true })

  // There was room for the file, and none for its record.
  const makeRoom = fill(store)
  expect((await owner.post('/media/upload', form)).status).toBe(507)
  expect(filesLeft()).toEqual(['incoming'])
  makeRoom()

  // Now the database has room but the file has nowhere to go: a 500 instead of the 507, and the
  // folder is not made again.
  rmSync(join(server.files.folder, 'incoming'), { recursive: true })
  expect((await owner.post('/media/upload', form)).status).toBe(500)
  expect(filesLeft()).toEqual([])
})

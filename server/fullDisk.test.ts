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
  due: ({ store }) => store.list(organizations),
  each: ({ store }, { id }) => void store.put(marks, { id, text: 'x'.repeat(5000) }),
})

/** Leaves the database no room, as a full disk does. Returns what makes room again. */
function fill(store: Store) {
  const limit = (pages: number) => Reflect.get(store, 'db').exec(`PRAGMA max_page_count = ${pages}`)
  limit(1)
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
  store.update(sessions, session.id, { last_used_at: new Date(Date.now() - 86_400_000).toISOString() })
  const makeRoom = fill(store)
  vi.useFakeTimers()
  const stop = startJobs(store, server.files)
  const rename = () => owner.patch(`/clients/${anna.id}`, { notes: 'x'.repeat(20_000) })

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

  rmSync(join(server.files.folder, 'incoming'), { recursive: true })
  expect((await owner.post('/media/upload', form)).status).toBe(500)
  expect(filesLeft()).toEqual([])
})

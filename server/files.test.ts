/*
 * Follows uploaded files through a practice server, from the multipart form to the bytes on disk
 * and the row in `uploads`. The first tests cover receiving and sending: limits, ranges, headers
 * and signed links. The later ones delete or change the records that name a file, and count
 * `uploads` after each step to see when the file goes. Each test calls `practice()` for itself;
 * what they share is the `/test-files` route, registered while the module loads, and the `form`
 * helper.
 */
import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { PLATFORM_ORG_ID } from './accounts'
import { asyncRoute } from './app'
import { uploads } from './files'
import { practice } from './testing'
import { forgetDeletions } from './undo'

// The limit of 2000 bytes lets tests reach it with tiny forms. Without `keep`, `receive` would
// delete the file as soon as this callback is done, and there would be no row to test with.
asyncRoute('POST', '/test-files', 'self', (call) =>
  call.files.receive(call, 2000, ({ fields, file }) => {
    if (fields.refuse) return null
    return call.files.keep(call.store, file!, { org_id: fields.org_id!, uploaded_by: call.user!.id })
  }),
)

/**
 * The name has Greek letters and quotation marks, which a form carries as "%22", so that uploads
 * made with it also go through `withQuotes`.
 */
const form = (bytes: number, more: Record<string, string> = {}) => {
  const data = new FormData()
  for (const [name, value] of Object.entries(more)) data.set(name, value)
  data.set('file', new File([new Uint8Array(bytes)], 'Ελένη "1".mp4', { type: 'video/mp4' }))
  return data
}

test('a file is streamed to disk, served in ranges, and never runs as a page', async () => {
  const { owner, server, store, orgId } = practice()
  const upload = (await owner.post('/test-files', form(1500, { org_id: orgId }))).data
  expect(upload).toMatchObject({ original_name: 'Ελένη "1".mp4', mime_type: 'video/mp4', size: 1500 })

  // An open range runs to the last byte: with 1500 bytes that is 1499, so 1499 - 1000 + 1 = 500
  // bytes are sent.
  const part = server.files.send(new Request('http://x', { headers: { range: 'bytes=1000-' } }), upload)
  expect([part.status, part.headers.get('content-range')]).toEqual([206, 'bytes 1000-1499/1500'])
  expect((await part.arrayBuffer()).byteLength).toBe(500)
  // The type in the row decides, not the bytes, so a changed copy of the row is enough to turn the
  // same file into a download.
  const page = server.files.send(new Request('http://x'), { ...upload, mime_type: 'text/html' })
  expect([page.headers.get('content-type'), page.headers.get('content-disposition')?.slice(0, 10)]).toEqual([
    'application/octet-stream',
    'attachment',
  ])

  // Exactly the limit fits. The parser's own limit is one byte higher, so of 2001 bytes all are
  // counted, and the check against 2000 refuses them. Refused uploads leave no row, which is why
  // two remain at the end.
  expect((await owner.post('/test-files', form(2000, { org_id: orgId }))).data.size).toBe(2000)
  expect((await owner.post('/test-files', form(2001, { org_id: orgId }))).status).toBe(413)
  expect((await owner.post('/test-files', { not: 'a form' })).status).toBe(400)
  expect(store.count(uploads)).toBe(2)
})

// Subtypes of audio and video may hold letters, digits, dots and hyphens but no "+", and those of
// images come from a fixed list. So types ending in "+xml" fall through to a download.
test.each([
  ['image/png', true],
  ['audio/x-m4a', true],
  ['application/pdf', true],
  ['image/png+xml', false],
  ['video/x+xml', false],
  ['image/svg+xml', false],
])('%s is shown in place: %s', (type, isShown) => {
  const { server, store, orgId } = practice()
  const upload = server.files.save(store, { name: 'a', type, bytes: new Uint8Array(1) }, { org_id: orgId })
  const { headers } = server.files.send(new Request('http://x'), upload)
  expect(headers.get('content-disposition')?.startsWith('inline')).toBe(isShown)
  // A browser's viewer of PDFs would stay empty.
  expect(headers.get('content-security-policy')?.includes('sandbox')).toBe(type !== 'application/pdf')
})

test('a signed link is cached no longer than it lasts', async () => {
  const { owner, nobody, server, orgId } = practice()
  server.now = () => new Date('2026-03-05T10:00:00Z')
  const upload = (await owner.post('/test-files', form(10, { org_id: orgId }))).data
  const { url } = (await owner.get(`/media/url/${upload.id}?expires=5`)).data
  // Two of the link's five minutes have passed, so 300 - 120 = 180 seconds are left for the cache.
  server.now = () => new Date('2026-03-05T10:02:00Z')
  const { headers } = await nobody.fetch(new Request(new URL(url, 'http://x')))
  expect(headers.get('cache-control')).toContain('max-age=180,')
})

test('bytes go when their removal is committed, and what a kill cut off goes at the next start', async () => {
  const { owner, server, store, orgId } = practice()
  const upload = (await owner.post('/test-files', form(10, { org_id: orgId }))).data
  // The bytes are only removed after a commit, which a transaction that throws never reaches. The
  // check further down finds this upload still on disk.
  const removeAndFail = () =>
    store.transaction(() => {
      server.files.remove(store, upload)
      throw new Error('refused')
    })
  expect(removeAndFail).toThrow('refused')

  const request = new Request('http://x', { method: 'POST', body: form(10) })
  // Called directly, because a received file lies in the incoming folder only until `receive`
  // ends. The kept upload was moved out of that folder by `hold`, so clearing it leaves that one
  // alone.
  await server.files.receive({ request, store, user: null }, 2000, ({ file }) => {
    const isThere = () => [file, upload].map((one) => existsSync(server.files.pathOf(one)))
    expect(isThere()).toEqual([true, true])
    server.files.clearIncoming()
    expect(isThere()).toEqual([false, true])
  })
})

test('the file of a message to many goes with the last of its messages', async () => {
  const { owner, server, store, orgId, anna, boris } = practice()
  const upload = (await owner.post('/test-files', form(10, { org_id: orgId }))).data
  const attachment_url = server.files.publicUrl(upload)
  await owner.post('/messaging/bulk-message', { org_id: orgId, client_ids: [anna.id, boris.id], attachment_url })
  const left = []
  // Looked at after each deletion: the first leaves a message that still names the file, the
  // second leaves none, and only then do row and bytes go.
  for (const { id } of [anna, boris]) {
    await owner.delete(`/clients/${id}`)
    left.push([store.count(uploads), existsSync(server.files.pathOf(upload))])
  }
  expect(left).toEqual([
    [1, true],
    [0, false],
  ])
})

test('a file goes with the record that names it, unless another one does too', async () => {
  const { owner, server, store, orgId, anna } = practice()
  const group_id = (await owner.post('/groups', { org_id: orgId, name: 'Runners' })).data.id
  // Each kind keeps the URL under another key or depth. That makes no difference to the search,
  // which looks for file names in the record's JSON text.
  const records: [path: string, one: string, body: (url: string) => object][] = [
    ['/group-posts', '/group-posts', (url) => ({ group_id, attachments_json: [{ id: 'a', type: 'image', url }] })],
    ['/coach-tasks', '/coach-tasks', (url) => ({ title: 'Read', attachments: [{ name: 'a', type: 'a', url }] })],
    [
      `/clients/${anna.id}/nutrition-plans`,
      '/client-nutrition-plans',
      (url) => ({ name: 'Plan', plan_type: 'pdf', content_json: { attachments: [{ url }] } }),
    ],
  ]
  for (const [path, one, body] of records) {
    const upload = (await owner.post('/test-files', form(10, { org_id: orgId }))).data
    const made = [1, 2].map(() => owner.post(path, body(server.files.publicUrl(upload))))
    const left = []
    // Both records must exist before the first one is deleted, or the file would already be unused
    // at that point.
    for (const { data } of await Promise.all(made)) {
      await owner.delete(`${one}/${data.id}`)
      // A deletion can be undone for a while, and `remove` leaves the file alone as long as it
      // can. The clock is set a day ahead so that the deletion becomes final.
      await forgetDeletions(server.jobContext(new Date(Date.now() + 86_400_000)))
      left.push(store.count(uploads))
    }
    expect(left, path).toEqual([1, 0])
  }
  const upload = (await owner.post('/test-files', form(10, { org_id: orgId }))).data
  const attachments = [{ name: 'a', type: 'a', url: server.files.publicUrl(upload) }]
  const task = (await owner.post('/coach-tasks', { org_id: orgId, title: 'Read', attachments })).data
  // The task still names its file after this change, so `removeReplaced` finds nothing to remove.
  // Setting the attachments to null is what drops the name.
  await owner.patch(`/coach-tasks/${task.id}`, { completed: true })
  expect(store.count(uploads)).toBe(1)
  await owner.patch(`/coach-tasks/${task.id}`, { attachments: null })
  expect(store.count(uploads)).toBe(0)
})

test('a record with one very long word is changed as quickly as any other', async () => {
  const { owner, orgId } = practice()
  // The word is made of letters that a storage path may begin with. A search starting anew at each
  // of them would take about 200,000² / 2, or 20 billion steps; the lookbehind in `FILE_NAME`
  // allows one start per word.
  const plan = { org_id: orgId, name: 'P', plan_type: 'text', content_json: { notes: 'a'.repeat(200_000) } }
  const { id } = (await owner.post('/nutrition-plans', plan)).data
  const start = performance.now()
  expect((await owner.patch(`/nutrition-plans/${id}`, { name: 'Q' })).status).toBe(200)
  expect(performance.now() - start).toBeLessThan(2000)
})

test('a file that a record no longer names stays as long as an earlier version does', async () => {
  const { owner, server, store, orgId, anna } = practice()
  const upload = (await owner.post('/test-files', form(10, { org_id: orgId }))).data
  const content_json = { attachments: [{ url: server.files.publicUrl(upload) }] }
  const plan = { name: 'Plan', plan_type: 'pdf', content_json }
  const { id } = (await owner.post(`/clients/${anna.id}/nutrition-plans`, plan)).data
  const version = (await owner.post('/nutrition-plan-snapshots', { plan_id: id, content_json })).data
  // The plan lets go of the file here, but the snapshot's own `content_json` still holds the URL
  // and counts as another record that names it.
  await owner.patch(`/client-nutrition-plans/${id}`, { content_json: { attachments: [] } })
  expect(store.count(uploads)).toBe(1)
  await owner.delete(`/nutrition-plan-snapshots/${version.id}`)
  expect(store.count(uploads)).toBe(0)
})

test('a file of the platform stays for the copies that practices made of its plan', async () => {
  const { server, store, owner } = practice()
  const operator = server.operator()
  const upload = (await operator.post('/test-files', form(10, { org_id: PLATFORM_ORG_ID }))).data
  const plan = {
    name: 'Plan',
    plan_type: 'pdf',
    content_json: { attachments: [{ url: server.files.publicUrl(upload) }] },
  }
  const { id } = (await operator.post('/nutrition-plans', { ...plan, org_id: PLATFORM_ORG_ID })).data
  // The copy belongs to another organisation than the file. A search among the platform's own
  // records would miss it, so `removeUnused` returns early for the platform.
  await owner.post('/nutrition-plans', { ...plan, org_id: owner.orgId })
  expect((await operator.delete(`/nutrition-plans/${id}`)).status).toBe(200)
  expect(store.count(uploads)).toBe(1)
})

test('a name that no header could hold is cut, and keeps its extension', async () => {
  const { owner } = practice()
  const data = new FormData()
  // Of 3004 characters the last 255 are kept: 251 letters and the four of ".png". Encoded for a
  // header, each of these letters takes six characters.
  data.set('file', new File(['x'], `${'α'.repeat(3000)}.png`))
  expect((await owner.post('/media/upload', data)).data.original_name).toBe(`${'α'.repeat(251)}.png`)
})

import { expect, test } from 'vitest'
import { asyncRoute } from './app'
import { uploads } from './files'
import { practice } from './testing'

asyncRoute('POST', '/test-files', 'self', ({ files, request, store, user }) =>
  files.receive(request, 2000, ({ fields, file }) => {
    if (fields.refuse) return null
    return files.keep(store, file!, { org_id: fields.org_id!, uploaded_by: user!.id })
  }),
)

const form = (bytes: number, more: Record<string, string> = {}) => {
  const data = new FormData()
  for (const [name, value] of Object.entries(more)) data.set(name, value)
  data.set('file', new File([new Uint8Array(bytes)], 'Ελένη.mp4', { type: 'video/mp4' }))
  return data
}

test('a file is streamed to disk, served in ranges, and never runs as a page', async () => {
  const { owner, server, store, orgId } = practice()
  const upload = (await owner.post('/test-files', form(1500, { org_id: orgId }))).data
  expect(upload).toMatchObject({ original_name: 'Ελένη.mp4', mime_type: 'video/mp4', size: 1500 })

  const part = server.files.send(new Request('http://x', { headers: { range: 'bytes=1000-' } }), upload)
  expect([part.status, part.headers.get('content-range')]).toEqual([206, 'bytes 1000-1499/1500'])
  expect((await part.arrayBuffer()).byteLength).toBe(500)
  const page = server.files.send(new Request('http://x'), { ...upload, mime_type: 'text/html' })
  expect([page.headers.get('content-type'), page.headers.get('content-disposition')?.slice(0, 10)]).toEqual([
    'application/octet-stream',
    'attachment',
  ])

  expect((await owner.post('/test-files', form(2000, { org_id: orgId }))).data.size).toBe(2000)
  expect((await owner.post('/test-files', form(2001, { org_id: orgId }))).status).toBe(413)
  expect((await owner.post('/test-files', { not: 'a form' })).status).toBe(400)
  expect(store.count(uploads)).toBe(2)
})

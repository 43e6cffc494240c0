import { expect, test } from 'vitest'
import { practice } from '../../testing'

const form = (organization_id: string, type = 'chat') => {
  const data = new FormData()
  data.set('file', new File(['hello'], 'hello.txt', { type: 'text/plain' }))
  data.set('type', type)
  data.set('organization_id', organization_id)
  return data
}

test('a file is uploaded, linked, read and deleted by members of its organisation only', async () => {
  const { owner, assistant, stranger, clientRole, nobody, orgId } = practice()
  const upload = (await owner.post('/media/upload', form(orgId))).data
  expect(upload).toMatchObject({ original_name: 'hello.txt', mime_type: 'text/plain', size: 5 })
  expect(upload.path).toMatch(/^chat\/[0-9a-f]{24}\.txt$/)
  expect(upload.url).toMatch(/^\/api\/files\//)
  expect((await nobody.get(upload.url.replace('/api', ''))).data).toBe('hello')

  const { url } = (await assistant.get(`/media/url/${upload.path}?expires=60`)).data
  expect((await nobody.get(url.replace('/api', ''))).data).toBe('hello')
  expect((await owner.get(`/media/raw/${upload.path}`)).data).toBe('hello')

  for (const other of [stranger, clientRole]) {
    expect((await other.get(`/media/url/${upload.path}`)).status).toBe(404)
    expect((await other.delete(`/media/${upload.path}`)).status).toBe(404)
    expect((await other.post('/media/upload', form(orgId))).status).toBe(403)
  }
  expect((await assistant.delete(`/media/${upload.path}`)).status).toBe(403)
  expect((await owner.delete(`/media/${upload.path}`)).status).toBe(200)
  expect((await owner.get(`/media/raw/${upload.path}`)).status).toBe(404)
})

test('a path never leaves the table of uploads, and an unknown kind is "other"', async () => {
  const { owner, anna, orgId } = practice()
  expect((await owner.delete(`/media/..%2Fclients/${anna.id}`)).status).toBe(404)
  expect((await owner.post('/media/upload', form(orgId, '../../etc'))).data.path).toMatch(/^other\//)
})

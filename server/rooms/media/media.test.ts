/*
 * Sends requests as different people to check who can upload, link, read and delete a file. It
 * covers the limits between organisations, between a coach and clients that the coach doesn't see,
 * and between a file and the records that name it. Files are named both by path and by lasting
 * URL, since either one counts as a use.
 */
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
  // The path is the kind, then 24 hexadecimal digits and the extension; the original name isn't
  // part of it.
  expect(upload.path).toMatch(/^chat\/[0-9a-f]{24}\.txt$/)
  expect(upload.url).toMatch(/^\/api\/files\//)
  // The lasting URL works without signing in.
  expect((await nobody.get(upload.url.replace('/api', ''))).data).toBe('hello')

  const { url } = (await assistant.get(`/media/url/${upload.path}?expires=60`)).data
  expect((await nobody.get(url.replace('/api', ''))).data).toBe('hello')
  expect((await owner.get(`/media/raw/${upload.path}`)).data).toBe('hello')
  expect((await owner.get(`/media/raw${upload.url}`)).data).toBe('hello')
  // Under /media/raw the same URL is looked up by its public key and then passes the access check,
  // so a stranger gets 404 although the bare URL would open.
  expect((await stranger.get(`/media/raw${upload.url}`)).status).toBe(404)

  for (const other of [stranger, clientRole]) {
    // Reading and deleting answer 404, which doesn't tell whether the file exists. An upload names
    // the organisation itself, so there the answer is 403.
    expect((await other.get(`/media/url/${upload.path}`)).status).toBe(404)
    expect((await other.delete(`/media/${upload.path}`)).status).toBe(404)
    expect((await other.post('/media/upload', form(orgId))).status).toBe(403)
  }
  // The assistant can read the file, but neither uploaded it nor has the rank of a coach.
  expect((await assistant.delete(`/media/${upload.path}`)).status).toBe(403)
  expect((await owner.delete(`/media/${upload.path}`)).status).toBe(200)
  expect((await owner.get(`/media/raw/${upload.path}`)).status).toBe(404)
})

test('a file that a record names stays, also while that record can come back', async () => {
  const { owner, anna, orgId } = practice()
  const { path, url } = (await owner.post('/media/upload', form(orgId))).data
  const message = { client_id: anna.id, activity_type: 'auto_message', scheduled_date: '2126-03-05' }
  const { data: planned } = await owner.post('/scheduled-activities', {
    ...message,
    config_json: { attachment_url: url },
  })
  expect((await owner.delete(`/media/${path}`)).status).toBe(409)
  await owner.delete(`/scheduled-activities/${planned.id}`)
  // The deleted activity still counts as naming the file, or bringing it back would leave it with
  // a missing attachment.
  expect((await owner.delete(`/media/${path}`)).status).toBe(409)
  expect((await owner.get(`/media/raw/${path}`)).data).toBe('hello')
})

test('a path never leaves the table of uploads, and an unknown kind is "other"', async () => {
  const { owner, anna, orgId } = practice()
  // The encoded slash keeps this at two segments, so it matches the delete route; the path joined
  // from them is then looked up among uploads only, and no client is touched.
  expect((await owner.delete(`/media/..%2Fclients/${anna.id}`)).status).toBe(404)
  expect((await owner.post('/media/upload', form(orgId, '../../etc'))).data.path).toMatch(/^other\//)
})

test('a file that a client’s records name is out of reach of a member who doesn’t see that client', async () => {
  const { owner, restricted, orgId, anna, boris } = practice()
  const upload = async () => (await owner.post('/media/upload', form(orgId))).data
  // The message holds only the conversation's id, so the client has to be found through that
  // conversation.
  const sendTo = async (client_id: string) => {
    const file = await upload()
    const chat = (await owner.post('/conversations', { type: 'direct', client_id })).data
    await owner.post('/chat-messages', { conversation_id: chat.id, attachment_url: file.url })
    return file
  }
  // One file is named by its URL in a client's own record, the other by its path in a note.
  const [portrait, noted] = [await upload(), await upload()]
  await owner.patch(`/clients/${boris.id}`, { avatar_url: portrait.url })
  await owner.post(`/clients/${boris.id}/notes`, { content: noted.path })

  for (const { path } of [portrait, noted, await sendTo(boris.id)]) {
    // Naming the file in a record of her own client doesn't bring it into reach.
    await restricted.post(`/clients/${anna.id}/notes`, { content: path })
    expect((await restricted.get(`/media/raw/${path}`)).status).toBe(404)
    expect((await restricted.get(`/media/url/${path}`)).status).toBe(404)
    expect((await restricted.delete(`/media/${path}`)).status).toBe(404)
    expect((await owner.get(`/media/raw/${path}`)).data).toBe('hello')
  }
  // The same kind of message to a client she does see leaves the file readable, so the refusals
  // above come from the client and not from the attachment.
  expect((await restricted.get(`/media/raw/${(await sendTo(anna.id)).path}`)).data).toBe('hello')
})

test('a library file takes no colleague’s upload, and leaves bytes that something else shows', async () => {
  const { owner, restricted, orgId, anna } = practice()
  const { path, url } = (await owner.post('/media/upload', form(orgId))).data
  const file = { org_id: orgId, name: 'Mine', storage_path: path }
  // The owner uploaded this file, so another member can't claim its path for a library entry.
  expect((await restricted.post('/content-files', file)).status).toBe(422)

  await owner.patch(`/clients/${anna.id}`, { avatar_url: url })
  const { id } = (await owner.post('/content-files', file)).data
  // Removing the library entry succeeds, but the client's avatar still names the file, so the
  // bytes have to stay.
  expect((await owner.delete(`/content-files/${id}`)).status).toBe(200)
  expect((await owner.get(`/media/raw/${path}`)).data).toBe('hello')
})

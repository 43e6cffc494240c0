/*
 * Checks that URLs of files this server stores lose their host and port, in records that exist
 * already as well as in what a client patch sends. Both tests get a saved picture from
 * `withPicture` and compare its full URL with the bare path, while an address on another host has
 * to come through untouched.
 */
import { expect, test } from 'vitest'
import { clients } from '../accounts'
import { clientNotes } from '../rooms/client/records'
import { practice } from '../testing'
import { dropFileOrigins } from './fileUrls'

/**
 * A path under `/api/files/` on a foreign host: stripping by the shape of the path alone would
 * change this one too.
 */
const ELSEWHERE = `https://other.example/api/files/${'k'.repeat(32)}/photo.png`

function withPicture() {
  const people = practice()
  const { server, store, orgId } = people
  const picture = { name: 'photo.png', type: 'image/png', bytes: new Uint8Array(1) }
  const path = server.files.publicUrl(server.files.save(store, picture, { org_id: orgId }))
  return { ...people, path, url: `http://127.0.0.1:4000${path}` }
}

test('stored URLs of our own files lose their origin, also inside formatted text', () => {
  const { store, orgId, anna, path, url } = withPicture()
  store.update(clients, anna.id, { avatar_url: url })
  const content = `<img src="${url}"><img src="${ELSEWHERE}">`
  const note = store.insert(clientNotes, { org_id: orgId, client_id: anna.id, category: 'general', content })
  dropFileOrigins(store)
  expect(store.must(clients, anna.id).avatar_url).toBe(path)
  // Comparing the whole note shows that its other fields survive being written back.
  expect(store.must(clientNotes, note.id)).toEqual({ ...note, content: `<img src="${path}"><img src="${ELSEWHERE}">` })
})

test('a URL that the browser sends back is stored without its origin', async () => {
  const { owner, anna, path, url } = withPicture()
  const stored = async (avatar_url: string) =>
    (await owner.patch(`/clients/${anna.id}`, { avatar_url })).data.avatar_url
  expect([await stored(url), await stored(ELSEWHERE)]).toEqual([path, ELSEWHERE])
})

/*
 * Declares small resources on collections of their own and sends requests to them in various
 * roles, which tests the rules of `resource` apart from the real records. Their owners differ on
 * purpose: a shelf has an organisation, a note has a client and an organisation, a book has only
 * its shelf, and a letter has a client but no organisation. The shared declarations run when the
 * module loads, so their routes exist before a test calls `practice()`. The last test turns to
 * real routes and repeats a creation under a second key.
 */
import { expect, test } from 'vitest'
import { z } from 'zod'
import { clients } from './accounts'
import { freeForm, keyed, typedNumber } from './fields'
import { resource } from './resource'
import { collection, type Row } from './store'
import { practice } from './testing'

interface Shelf extends Row {
  org_id: string
  name: string
  rank?: number
}
/**
 * A request never decides `org_id`: on creation it is copied from the client.
 */
interface Note extends Row {
  org_id: string
  client_id: string
  text: string
  pinned?: boolean
}
/**
 * Has no organisation of its own; who may reach a book follows from its shelf.
 */
interface Book extends Row {
  shelf_id: string
  title: string
}

const shelves = collection<Shelf>('test_shelves', { org: 'org_id', label: 'Shelf' })
const notes = collection<Note>('test_notes', { org: 'org_id', client: 'client_id', label: 'Note' })
const books = collection<Book>('test_books', { parent: 'shelf_id', parentOf: () => shelves, label: 'Book' })

/**
 * The limit is required: `resource` throws on a text field without one.
 */
const text = z.string().max(200)

// The assistant lacks the permission named in `write` but may still read, since `read` is left
// out.
resource<Shelf>({
  path: '/test-shelves',
  of: shelves,
  fields: z.object({ name: text.trim().min(1), rank: typedNumber.default(1) }),
  unique: ['name'],
  order: 'name',
  withPlatform: true,
  write: 'can_edit_training',
})
// On creation the `client_id` of the path wins over the body. It is a field all the same, so that
// a PATCH can try to move a note to another client.
resource<Note>({
  path: '/clients/:client_id/test-notes',
  of: notes,
  fields: z.object({ text, client_id: text.optional() }),
  filters: ['pinned'],
  write: 'member',
})
// The same notes without a client in the path, so the list is found by organisation and then
// narrowed to the clients whom the caller may see.
resource<Note>({ path: '/test-notes', of: notes, only: ['list'], write: 'member' })
resource<Book>({
  path: '/test-shelves/:shelf_id/books',
  of: books,
  fields: z.object({ title: text, shelf_id: text.optional() }),
  write: 'member',
})
/** Belongs to a client and, if it likes, lies on a shelf; names no organisation. */
interface Letter extends Row {
  client_id: string
  shelf_id?: string
}
const letters = collection<Letter>('test_letters', {
  client: 'client_id',
  parent: 'shelf_id',
  // Without `org` here, a list of letters has to name one client, or there is no owner to check.
  parentOf: () => shelves,
  label: 'Letter',
})
resource<Letter>({
  path: '/test-letters',
  of: letters,
  fields: z.object({ client_id: text, shelf_id: text.optional() }),
  filters: ['client_id'],
  write: 'member',
})

test('a declared resource is created, read, changed and removed by those who may', async () => {
  const { owner, assistant, stranger, clientRole, nobody, orgId } = practice()
  const made = (await owner.post('/test-shelves', { org_id: orgId, name: 'Legs' })).data
  expect(made).toMatchObject({ org_id: orgId, name: 'Legs', rank: 1 })
  // Doubles are compared trimmed and in lower case, so ` legs ` equals `Legs`.
  expect((await owner.post('/test-shelves', { org_id: orgId, name: ' legs ' })).status).toBe(422)
  expect((await owner.post('/test-shelves', { org_id: orgId, name: 5 })).status).toBe(422)

  await owner.patch(`/test-shelves/${made.id}`, { rank: 7 })
  // Names no `rank`: the 7 has to survive, though the field has a default of 1. The foreign
  // `org_id` and `id` must change nothing.
  const renamed = await owner.patch(`/test-shelves/${made.id}`, { name: 'Arms', org_id: stranger.orgId, id: 'other' })
  expect(renamed.data).toMatchObject({ id: made.id, org_id: orgId, name: 'Arms', rank: 7 })

  expect((await assistant.get(`/test-shelves/${made.id}`)).status).toBe(200)
  const refused = await assistant.patch(`/test-shelves/${made.id}`, { name: 'X' })
  expect([refused.status, refused.body.message]).toEqual([403, expect.stringContaining('"Edit Training"')])
  // A hidden record answers 404, an organisation one doesn't belong to 403, and a caller who isn't
  // signed in gets 401.
  expect((await stranger.get(`/test-shelves/${made.id}`)).status).toBe(404)
  expect((await stranger.get(`/test-shelves?org_id=${orgId}`)).status).toBe(403)
  expect((await stranger.post('/test-shelves', { org_id: orgId, name: 'Intruder' })).status).toBe(403)
  expect((await clientRole.get(`/test-shelves?org_id=${orgId}`)).status).toBe(403)
  expect((await nobody.get(`/test-shelves/${made.id}`)).status).toBe(401)

  expect((await owner.delete(`/test-shelves/${made.id}`)).body).toMatchObject({ success: true, data: null })
  expect((await owner.get(`/test-shelves/${made.id}`)).status).toBe(404)
})

test('records of clients follow the client, also for members who see only some', async () => {
  const { owner, restricted, stranger, anna, boris, orgId } = practice()
  const ofAnna = (await owner.post(`/clients/${anna.id}/test-notes`, { text: 'a', org_id: 'forged' })).data
  const ofBoris = (await owner.post(`/clients/${boris.id}/test-notes`, { text: 'b' })).data
  expect(ofAnna).toMatchObject({ client_id: anna.id, org_id: orgId })

  expect((await restricted.get('/test-notes')).data.map((note: Note) => note.id)).toEqual([ofAnna.id])
  expect((await restricted.get(`/clients/${boris.id}/test-notes`)).status).toBe(404)
  // Anna's path with the id of Boris's note: being allowed to see Anna must not open it.
  expect((await restricted.patch(`/clients/${anna.id}/test-notes/${ofBoris.id}`, { text: 'x' })).status).toBe(404)
  // The note itself is within reach, but the client it would move to is not.
  expect((await restricted.patch(`/clients/${anna.id}/test-notes/${ofAnna.id}`, { client_id: boris.id })).status).toBe(
    404,
  )
  expect((await stranger.post(`/clients/${anna.id}/test-notes`, { text: 'x' })).status).toBe(404)
})

test('records below a record are reached through it; platform records are for reading', async () => {
  const { owner, stranger, server, orgId, store } = practice()
  const operator = server.operator()
  const shared = (
    await operator.post('/test-shelves', { org_id: '22222222-2222-2222-2222-222222222222', name: 'Shared' })
  ).data
  // The owner has no shelf yet, so the single entry is the operator's, which `withPlatform` adds
  // to the list.
  expect((await owner.get(`/test-shelves?org_id=${orgId}`)).data).toMatchObject([{ name: 'Shared' }])
  expect((await owner.get(`/test-shelves/${shared.id}/books`)).status).toBe(200)
  // 403 and not 404, as the owner may see this shelf and only writing is refused.
  expect((await owner.post(`/test-shelves/${shared.id}/books`, { title: 'x' })).status).toBe(403)
  expect((await owner.delete(`/test-shelves/${shared.id}`)).status).toBe(403)

  // Names no organisation, so the owner's default one is taken.
  const own = (await owner.post('/test-shelves', { name: 'Own' })).data
  const book = (await owner.post(`/test-shelves/${own.id}/books`, { title: 'Squat' })).data
  expect((await stranger.get(`/test-shelves/${own.id}/books`)).status).toBe(404)
  expect((await stranger.delete(`/test-shelves/${own.id}/books/${book.id}`)).status).toBe(404)
  expect(store.count(clients)).toBe(2)
})

test('a record stays in its organisation, and its id is nobody else’s', async () => {
  const { owner, stranger, store, anna } = practice()
  const mine = (await owner.post('/test-shelves', { name: 'Legs' })).data
  const theirs = (await stranger.post('/test-shelves', { name: 'Arms' })).data
  const book = (await stranger.post(`/test-shelves/${theirs.id}/books`, { title: 'Anatomy' })).data
  // The stranger may change the book, but the shelf it would move to belongs to the owner's
  // organisation.
  const moved = await stranger.patch(`/test-shelves/${theirs.id}/books/${book.id}`, { shelf_id: mine.id })
  expect(moved.status).toBe(404)
  // Read from the store itself, to show that the refused move left nothing behind.
  expect(store.get(books, book.id)?.shelf_id).toBe(theirs.id)
  expect((await stranger.post('/test-letters', { client_id: anna.id })).status).toBe(404)
  // The client is the owner's, the shelf is not; one foreign owner is enough to refuse the letter.
  expect((await owner.post('/test-letters', { client_id: anna.id, shelf_id: theirs.id })).status).toBe(404)
  expect((await owner.post('/test-letters', { client_id: anna.id, shelf_id: mine.id })).status).toBe(200)
  expect((await owner.get(`/test-letters?client_id=${anna.id}`)).data).toHaveLength(1)
  // Neither query names a single client: the first has none, and the comma turns the second into
  // an array, which is not checked as one client. Both therefore end in the 404 for lists without
  // an owner.
  for (const query of ['', `?client_id=${anna.id},${anna.id}`]) {
    expect((await stranger.get(`/test-letters${query}`)).status).toBe(404)
  }
  // Also not the id of another kind of record: its tags and everything else that hangs on the id would follow.
  expect((await stranger.post('/test-shelves', { name: 'Back', id: anna.id })).status).toBe(422)
})

test('a key without a field is dropped and named, unless the record has that value anyway', async () => {
  const { owner, server, store } = practice()
  // On the test server a dropped key makes the request itself fail, unless `allowsUndeclared` is
  // set as below.
  await expect(owner.post('/test-shelves', { name: 'Legs', colour: 'red' })).rejects.toThrow('dropped ["colour"]')

  server.allowsUndeclared = true
  const { body, data } = await owner.post('/test-shelves', { name: 'Arms', colour: 'red', empty: null })
  // `empty` isn't named: the record has no such key, and null says the same.
  expect(body.undeclared_fields).toEqual(['colour'])
  expect(store.get(shelves, data.id)).not.toHaveProperty('colour')
  // Sends the whole record back. Keys such as `created_by` are no fields, but they equal what is
  // stored, so nothing was lost.
  expect((await owner.patch(`/test-shelves/${data.id}`, data)).body).not.toHaveProperty('undeclared_fields')
})

test('a field whose values may have any size stops the start', async () => {
  // The fields are checked before a route is added, so the refused declarations can share one
  // path.
  const declare = (path: string, content: z.ZodType) =>
    resource<Shelf>({ path, of: shelves, write: 'member', fields: z.object({ content }) })
  // The limit can be missing at any depth: behind `nullish` or `default`, in one branch of a
  // union, or in the values of a `keyed` that itself limits its keys. `min` and `trim` don't count
  // as limits.
  for (const open of [
    z.unknown(),
    z.looseObject({}).nullish(),
    z.string().trim().min(1).default(''),
    z.email().nullish(),
    z.object({ a: z.union([z.number().min(0), z.null()]) }),
    z.array(text),
    z.record(text, typedNumber),
    keyed(3, text, z.string()),
  ]) {
    expect(() => declare('/test-open', open)).toThrow('content needs a limit')
  }
  // Here each level has a limit: the keys, the length of the arrays and the texts in them.
  declare('/test-keyed', keyed(3, text, z.array(text).max(5).nullable()))
  declare('/test-limited', freeForm(1, z.looseObject({})).nullish())
  const { owner } = practice()
  expect((await owner.post('/test-limited', { content: { any: ['thing'] } })).data.content).toEqual({ any: ['thing'] })
  // The same shape as the accepted content above; only its size is too much.
  expect((await owner.post('/test-limited', { content: { any: 'x'.repeat(1024) } })).status).toBe(422)
})

test.each(['/exercises', '/workout-sessions', '/recipes', '/content-folders'])(
  'what a form sends after a lost answer and more typing corrects what the first try has made: %s',
  async (path) => {
    const { owner, orgId } = practice()
    // Builds the request by hand to set the `idempotency-key` itself.
    const make = async (name: string, key: string) => {
      const headers = {
        authorization: `Bearer ${owner.token}`,
        'content-type': 'application/json',
        'idempotency-key': key,
      }
      const body = JSON.stringify({ org_id: orgId, name })
      const reply = await owner.fetch(new Request(`http://test.local/api${path}`, { method: 'POST', headers, body }))
      return (await reply.json()).data
    }
    const { id } = await make('Squash', 'first')
    // The second try has a key of its own and also names the first. The same `id` with the new
    // name shows that the record was corrected and not made twice.
    expect(await make('Squash soup', 'second,first')).toMatchObject({ id, name: 'Squash soup' })
  },
)

/*
 * Exercises the routes for clients and what hangs on them: notes, check-ins, shared material and
 * documents. Each test sets up its own practice, acts through the signed-in members it gets from
 * there, and looks at the answers or straight into the store. Much of it is about who may do what,
 * so the same request is often repeated by another member. Within a test the steps build on each
 * other and cannot be reordered freely.
 */
import { expect, test } from 'vitest'
import { clients, memberships } from '../../accounts'
import { uploads } from '../../files'
import { practice } from '../../testing'
import { forgetDeletions } from '../../undo'
import { contentAssignments } from '../content/records'
import { clientNotes } from './records'

test('a client is made, read, changed and deleted by those who manage clients', async () => {
  const { owner, assistant, stranger, clientRole, orgId } = practice()
  // The name and the weekday are sent untidy on purpose: spaces are trimmed, and "friday " is
  // stored as "Friday".
  const sent = { org_id: orgId, full_name: ' Cleo Fox ', email: '', check_in_day: 'friday ', setup_json: { step: 2 } }
  const cleo = (await owner.post('/clients', sent)).data
  expect(cleo).toMatchObject({ full_name: 'Cleo Fox', email: null, status: 'active', check_in_day: 'Friday' })
  expect(cleo.setup_json).toEqual({ step: 2 })

  // A client cannot be moved to another organisation, and an unknown field is dropped. Neither
  // makes the request fail: the status beside them is still changed.
  const changed = await owner.patch(`/clients/${cleo.id}`, { status: 'paused', org_id: stranger.orgId, is_quiet: true })
  expect(changed.data).toMatchObject({ status: 'paused', org_id: orgId, full_name: 'Cleo Fox' })
  expect(changed.data).not.toHaveProperty('is_quiet')
  expect((await owner.get(`/clients?org_id=${orgId}&status=paused`)).data).toMatchObject([{ id: cleo.id, tags: [] }])

  // Values of the right form but out of range, and one of the wrong type. Each must give exactly
  // one sentence that a person can read, with no colon in it, which a raw validation message might
  // have.
  const sentences = { date_of_birth: ['0199-05-01', '2999-01-01'], height_cm: [18, 400, 'tall'] }
  for (const [field, values] of Object.entries(sentences)) {
    for (const value of values) {
      const { errors } = (await owner.patch(`/clients/${cleo.id}`, { [field]: value })).body
      expect(errors[field], String(value)).toEqual([expect.stringMatching(/^Please give [^:]*\.$/)])
    }
  }
  for (const bad of [{ full_name: ' ' }, { email: 'nobody' }, { status: 'gone' }, { timezone: 'Nowhere/Land' }]) {
    const refused = await owner.patch(`/clients/${cleo.id}`, bad)
    // The keys are compared as a whole, so an error on any field other than the bad one fails the
    // test too.
    expect([refused.status, Object.keys(refused.body.errors)], JSON.stringify(bad)).toEqual([422, Object.keys(bad)])
  }
  // The assistant may see this client but not change them, hence 403. To a stranger the client
  // does not exist, hence 404, while asking for the whole organisation's list is refused openly.
  expect((await assistant.patch(`/clients/${cleo.id}`, { phone: '1' })).status).toBe(403)
  expect((await stranger.patch(`/clients/${cleo.id}`, { phone: '1' })).status).toBe(404)
  expect((await stranger.get(`/clients?org_id=${orgId}`)).status).toBe(403)
  expect((await clientRole.get(`/clients/${cleo.id}`)).status).toBe(404)

  expect((await owner.delete(`/clients/${cleo.id}`)).status).toBe(200)
  expect((await owner.get(`/clients/${cleo.id}`)).status).toBe(404)
})

// The text given when a client is added stands in the client's own `notes`, and the note with the
// same text is tied to it: an edit is carried over, and deleting it clears the field.
test('what was noted as a client was added goes from their record with the note', async () => {
  const { owner, store, orgId } = practice()
  const { id } = (await owner.post('/clients', { org_id: orgId, full_name: 'Cleo', notes: 'Had an operation' })).data
  const note = (await owner.post(`/clients/${id}/notes`, { content: 'Had an operation' })).data
  const other = (await owner.post(`/clients/${id}/notes`, { content: 'Likes rowing' })).data
  await owner.patch(`/clients/${id}/notes/${note.id}`, { content: 'Knee' })
  // Deleting the unrelated note must leave the field alone, which the next line shows by still
  // finding "Knee".
  await owner.delete(`/clients/${id}/notes/${other.id}`)
  expect(store.get(clients, id)?.notes).toBe('Knee')
  await owner.delete(`/clients/${id}/notes/${note.id}`)
  expect(store.get(clients, id)?.notes).toBeNull()
})

test('who is given a check-in has one until it is taken back, switched off or paused', async () => {
  const { owner, orgId: org_id, anna } = practice()
  // Reads the list and not the single client, as the list is where `has_check_in` is shown.
  const has = async () => (await owner.get(`/clients?org_id=${org_id}`)).data[0].has_check_in
  await owner.patch(`/clients/${anna.id}`, { check_in_day: 'Monday' })
  // A check-in day alone is not enough; a form has to be given as well.
  expect(await has()).toBe(false)
  const fields_json = [{ id: 'energy', type: 'scale', label: 'Energy' }]
  const form = (await owner.post('/forms', { org_id, name: 'Weekly', category: 'check_in', fields_json })).data
  const given = (await owner.post('/form-assignments', { client_id: anna.id, form_id: form.id })).data
  expect(await has()).toBe(true)
  await owner.patch(`/clients/${anna.id}`, { check_in_mode: 'none' })
  expect(await has()).toBe(false)
  // The mode is switched on again in the same request that pauses the client, so the false that
  // follows can come from the pause alone.
  await owner.patch(`/clients/${anna.id}`, { check_in_mode: 'on', status: 'paused' })
  expect(await has()).toBe(false)
  await owner.patch(`/clients/${anna.id}`, { status: 'active' })
  expect(await has()).toBe(true)
  // The pause goes to the form that the assignment names, which is the one that counts for this
  // client.
  await owner.patch(`/forms/${given.form_id}`, { status: 'paused' })
  expect(await has()).toBe(false)
  await owner.patch(`/forms/${given.form_id}`, { status: 'active' })
  expect(await has()).toBe(true)
  // Everything else is still switched on here, so it is the missing assignment that ends the
  // check-in.
  await owner.delete(`/form-assignments/${given.id}`)
  expect(await has()).toBe(false)
})

test('a restricted member sees the clients assigned to them, and those they add', async () => {
  const { owner, restricted, anna, boris, orgId } = practice()
  const seen = async () => (await restricted.get(`/clients?org_id=${orgId}`)).data.map((one: { id: string }) => one.id)
  // Boris belongs to the same practice but is not assigned to this member, so he is missing from
  // the list and not found by his id.
  expect(await seen()).toEqual([anna.id])
  expect((await restricted.get(`/clients/${boris.id}`)).status).toBe(404)
  const added = (await restricted.post('/clients', { org_id: orgId, full_name: 'Dora' })).data
  expect((await restricted.get(`/clients/${added.id}`)).status).toBe(200)

  // Also those that they add while they stand in for a colleague.
  const restrict = (restrict_to_assigned_clients: boolean) =>
    owner.put('/team/permissions', { org_id: orgId, user_id: restricted.user!.id, restrict_to_assigned_clients })
  // Emil is added while the restriction is off. He can be seen after it returns only if the
  // assignment was noted at that time too, and not just for restricted members.
  await restrict(false)
  const emil = (await restricted.post('/clients', { org_id: orgId, full_name: 'Emil' })).data
  await restrict(true)
  expect(await seen()).toEqual([anna.id, added.id, emil.id])
})

// Three files cover the cases: one named in Anna's note, one that is her avatar, and one that
// Boris's notes refer to as well.
test('deleting a client takes along all that is theirs, and only files nobody else needs', async () => {
  const { owner, server, store, orgId, anna, boris } = practice()
  const owned = { org_id: orgId }
  const save = (name: string) => server.files.save(store, { name, type: 'image/png', bytes: new Uint8Array(3) }, owned)
  const [ownFile, avatar, shared] = [await save('own.png'), await save('face.png'), await save('shared.png')]
  const note = { org_id: orgId, category: 'general' } as const
  store.update(clients, anna.id, { avatar_url: server.files.publicUrl(avatar) })
  store.insert(clientNotes, { ...note, client_id: anna.id, content: `see ${ownFile.id} and ${shared.id}` })
  // Boris's notes name the shared file in two ways, by its public address and by its bare id. Both
  // notes must survive, and the file with them.
  store.insert(clientNotes, { ...note, client_id: boris.id, content: server.files.publicUrl(shared) })
  store.insert(clientNotes, { ...note, client_id: boris.id, content: shared.id })

  await owner.delete(`/clients/${anna.id}`)
  expect(store.list(clientNotes).map((one) => one.client_id)).toEqual([boris.id, boris.id])
  expect(store.list(uploads).map((upload) => upload.original_name)).toEqual(['shared.png'])
  // Anna's id has to leave the members' lists of assigned clients too, or they would name a client
  // who is gone.
  expect(store.list(memberships).flatMap((member) => member.assigned_client_ids ?? [])).toEqual([])
})

// The folder is marked before Dora is added, while Anna was there already. One assignment and a
// count of one client show that the mark does not reach back to her.
test('material marked for new clients reaches them', async () => {
  const { owner, store, orgId, anna } = practice()
  const welcome = { org_id: orgId, name: 'Welcome', give_to_new_clients: true }
  const folder = (await owner.post('/content-folders', welcome)).data
  const dora = (await owner.post('/clients', { org_id: orgId, full_name: 'Dora' })).data
  expect(store.list(contentAssignments)).toMatchObject([{ target_id: dora.id, content_folder_id: folder.id }])
  expect((await owner.get(`/content-folders/${folder.id}/usage`)).data).toMatchObject({
    files: 0,
    folders: 0,
    clients: 1,
  })
  expect(anna.id).not.toBe(dora.id)
})

test('notes show who wrote them, pinned ones first, and stay with those who see the client', async () => {
  const { owner, restricted, stranger, anna, boris } = practice()
  // Each note is sent with a made-up author. The answers name Olga all the same, so the author
  // comes from who is signed in.
  const add = async (content: string, more = {}) =>
    (await owner.post(`/clients/${anna.id}/notes`, { content, author_id: 'forged', ...more })).data
  const first = await add('Pinned', { pinned: true })
  const second = await add('Old')
  await add('New')
  const notes = (await restricted.get(`/clients/${anna.id}/notes`)).data
  // "Pinned" is the oldest of the three and still comes first; the others follow from newest to
  // oldest.
  expect(notes.map((note: { content: string }) => note.content)).toEqual(['Pinned', 'New', 'Old'])
  expect(notes[0]).toMatchObject({ author: { name: 'Olga' }, category: 'general' })

  const path = `/clients/${anna.id}/notes/${second.id}`
  // An edit by a colleague leaves the name of the one who wrote the note.
  expect((await restricted.patch(path, { content: 'Changed' })).data).toMatchObject({ author: { name: 'Olga' } })
  expect((await owner.patch(path, { content: ' ' })).status).toBe(422)
  expect((await stranger.patch(path, { content: 'x' })).status).toBe(404)
  expect((await restricted.get(`/clients/${boris.id}/notes`)).status).toBe(404)
  expect((await owner.delete(`/clients/${anna.id}/notes/${first.id}`)).status).toBe(200)
  expect((await owner.get(`/clients/${anna.id}/notes`)).data).toHaveLength(2)
})

test('every member writes their own notes; a colleague’s are changed by those who manage clients', async () => {
  const { owner, assistant, anna } = practice()
  const notes = `/clients/${anna.id}/notes`
  const theirs = (await owner.post(notes, { content: 'Of the owner' })).data
  const own = (await assistant.post(notes, { content: 'Of the assistant' })).data
  // The newest note comes first, so the first entry is the assistant's own, and `can_change`
  // differs between the two for the same reader.
  expect((await assistant.get(notes)).data).toMatchObject([{ can_change: true }, { can_change: false }])
  expect((await assistant.patch(`${notes}/${theirs.id}`, { content: 'Gone' })).status).toBe(403)
  expect((await assistant.delete(`${notes}/${theirs.id}`)).status).toBe(403)
  // The owner may pin the assistant's note, and it goes on naming Arno as its author.
  expect((await owner.patch(`${notes}/${own.id}`, { pinned: true })).data.author).toEqual({ name: 'Arno' })
  expect((await assistant.delete(`${notes}/${own.id}`)).status).toBe(200)
})

test('a client’s documents: only files uploaded for a client, each in one record, and gone with it', async () => {
  const { owner, assistant, restricted, stranger, server, store, orgId, anna, boris } = practice()
  const upload = (folder: string, org_id = orgId) =>
    server.files.save(store, { name: 'scan.png', type: 'image/png', bytes: new Uint8Array(9) }, { org_id, folder }).id
  const files = `/clients/${anna.id}/files`
  const folder = (await owner.post(`/clients/${anna.id}/folders`, { name: 'Scans' })).data
  const scan = { name: 'scan.png', folder_id: folder.id, mime_type: 'image/png', storage_path: upload('client') }
  // Type, size and maker are sent wrongly. The record takes them from the upload and the signed-in
  // member: an image of 9 bytes, not "other" with 1.
  const made = (await owner.post(files, { ...scan, file_type: 'other', file_size: 1, created_by: 'forged' })).data
  expect(made).toMatchObject({ file_type: 'image', file_size: 9, created_by: owner.user!.id })

  // Four paths that must be refused: one that already has a record, one uploaded for a chat, one
  // of another organisation, and one that was never uploaded.
  const foreign = [scan.storage_path, upload('chat'), upload('client', stranger.orgId), 'client/none']
  for (const storage_path of foreign) expect((await owner.post(files, { ...scan, storage_path })).status).toBe(422)
  const other = { ...scan, storage_path: upload('client') }
  // The upload itself is fine here, but the folder is Anna's, so a record of Boris cannot lie in
  // it.
  expect((await owner.post(`/clients/${boris.id}/files`, other)).status).toBe(422)
  expect((await assistant.post(files, other)).status).toBe(403)

  expect((await owner.get(`${files}?folder_id=`)).data).toEqual([])
  expect((await assistant.get(`${files}?folder_id=${folder.id}`)).data).toMatchObject([{ id: made.id }])
  expect((await restricted.get(`/clients/${boris.id}/files`)).status).toBe(404)
  // A folder that still holds a file is not deleted. The same request succeeds at the end, once
  // the file's record is gone.
  expect((await owner.delete(`/client-folders/${folder.id}`)).status).toBe(409)
  expect((await stranger.delete(`/client-files/${made.id}`)).status).toBe(404)
  expect((await owner.delete(`/client-files/${made.id}`)).status).toBe(200)
  // The job is run as if a day had passed (86,400,000 ms). The stored upload is looked for after
  // it, as a deletion is kept for a while before it becomes final.
  await forgetDeletions(server.jobContext(new Date(Date.now() + 86_400_000)))
  expect(store.get(uploads, scan.storage_path)).toBeUndefined()
  expect((await owner.delete(`/client-folders/${folder.id}`)).status).toBe(200)
})

/*
 * Exercises the content library through its routes: listing, search, nesting, deletion, upload
 * checks, replacement, gifts to clients and permissions. Each test builds a practice of its own
 * with `library`, whose helpers create folders, uploads and files as the owner. Results are
 * checked in the answers and, where stored bytes matter, in the upload rows of the store.
 */
import { expect, test } from 'vitest'
import { MAX_CONTENT_BYTES } from '@/lib/content/records'
import { uploads } from '../../files'
import { practice } from '../../testing'

/**
 * Adds helpers to a new practice that return what they created, so that tests can pass the ids on.
 * `file` saves an upload first, because a content file must point at one.
 */
async function library() {
  const people = practice()
  const { owner, orgId, server, store } = people
  const folder = async (name: string, parent_folder_id: string | null = null) =>
    (await owner.post('/content-folders', { org_id: orgId, name, parent_folder_id })).data
  // Goes straight to the server's files rather than through a route. The upload has 7 bytes of CSV
  // whatever its name, and the owner as uploader even when another organisation is given.
  const upload = (name: string, org_id = orgId) =>
    server.files.save(
      store,
      { name, type: 'text/csv', bytes: new Uint8Array(7) },
      { org_id, folder: 'content', uploaded_by: owner.user?.id },
    )
  const file = async (name: string, folder_id: string | null = null) => {
    const { id: storage_path } = await upload(name)
    return (await owner.post('/content-files', { org_id: orgId, name, folder_id, storage_path })).data
  }
  return { ...people, folder, file, upload }
}
const names = (answer: { data: { name: string }[] }) => answer.data.map((one) => one.name)

test('folders and files are listed by place, found by name, and deleted with all that lies inside', async () => {
  const { owner, restricted, stranger, orgId, folder, file, store, anna, boris } = await library()
  const guides = await folder('Guides')
  const inner = await folder('Food', guides.id)
  await file('Menu 10.csv', inner.id)
  await file('Menu 9.csv', inner.id)
  const loose = await file('Loose.csv')
  // The request sends neither type nor size: both are taken from the upload, with text/csv shown
  // as a spreadsheet.
  expect(loose).toMatchObject({ file_type: 'spreadsheet', file_size: 7, allow_download: true })

  // An empty `parent_folder_id` asks for the top level. Counts cover direct children only: the
  // menus lie in Food, so Guides itself has no files.
  expect((await owner.get(`/content-folders?org_id=${orgId}&parent_folder_id=`)).data).toMatchObject([
    { name: 'Guides', file_count: 0, subfolder_count: 1 },
  ])
  // Digits are compared as numbers, so 9 comes before 10; as plain text, "10" would come first.
  expect(names(await owner.get(`/content-files?org_id=${orgId}&folder_id=${inner.id}`))).toEqual([
    'Menu 9.csv',
    'Menu 10.csv',
  ])
  expect(names(await owner.get(`/content-files?org_id=${orgId}&folder_id=`))).toEqual(['Loose.csv'])
  // The search is for "MENU 1", in any case and without naming a folder. "Menu 9.csv" doesn't
  // contain it.
  expect(names(await owner.get(`/content-files?org_id=${orgId}&search=MENU%201`))).toEqual(['Menu 10.csv'])

  // Food lies in Guides, so this move would close a loop of folders.
  expect((await owner.patch(`/content-folders/${guides.id}`, { parent_folder_id: inner.id })).status).toBe(422)
  // To a member of another organisation the rows seem not to exist: the answer is 404, not 403.
  expect((await stranger.patch(`/content-folders/${guides.id}`, { name: 'x' })).status).toBe(404)
  expect((await stranger.delete(`/content-files/${loose.id}`)).status).toBe(404)

  await owner.post('/content-assignments/bulk', {
    org_id: orgId,
    adds: [{ content_folder_id: inner.id, target_id: anna.id }],
  })
  // Others lose it too, whom a restricted colleague doesn't see.
  const [menu] = (await owner.get(`/content-files?org_id=${orgId}&folder_id=${inner.id}`)).data
  const adds = [{ content_file_id: menu.id, target_id: boris.id }]
  await owner.post('/content-assignments/bulk', { org_id: orgId, adds })
  const group_id = (await owner.post('/groups', { org_id: orgId, name: 'Runners' })).data.id
  const shown = await owner.post('/group-resources', { group_id, content_file_id: menu.id, name: 'Menu' })
  expect(shown.status).toBe(200)
  // Both callers get the same numbers: the two menus, the folder Food, Anna through Food and Boris
  // through his own gift, and the one group that shows a menu.
  for (const person of [owner, restricted]) {
    const usage = (await person.get(`/content-folders/${guides.id}/usage`)).data
    expect(usage).toEqual({ files: 2, folders: 1, clients: 2, groups: 1 })
  }
  // Takes Food, both menus, their gifts and their uploads along, so only the upload of the loose
  // file is left.
  await owner.delete(`/content-folders/${guides.id}`)
  expect((await owner.get(`/content-assignments?org_id=${orgId}`)).data).toEqual([])
  expect(store.list(uploads).map((upload) => upload.original_name)).toEqual(['Loose.csv'])
})

test('content must be an upload of the same practice; replacing it frees the old bytes', async () => {
  const { owner, restricted, stranger, orgId, file, upload, store } = await library()
  // The owner is the uploader here too, so only the difference in organisation can get it refused.
  const foreign = await upload('secret.csv', stranger.orgId)
  const record = { org_id: orgId, name: 'x', folder_id: null }
  for (const storage_path of [foreign.id, '../clients/1', 'content/nothing']) {
    expect((await owner.post('/content-files', { ...record, storage_path })).status).toBe(422)
  }
  const plan = await file('Plan.csv')
  const next = await upload('Plan 2.pdf')
  const replaced = await owner.post(`/content-files/${plan.id}/replace`, {
    storage_path: next.id,
    mime_type: 'application/pdf',
  })
  // The record keeps its id and the stem of its name, while the ending follows the new upload:
  // "Plan.csv" becomes "Plan.pdf", not "Plan 2.pdf".
  expect(replaced.data).toMatchObject({ id: plan.id, name: 'Plan.pdf', file_type: 'pdf', storage_path: next.id })
  expect(store.get(uploads, plan.storage_path)).toBeUndefined()

  // Each call brings a new upload; `replaces` names the version that the caller believes to be
  // current.
  const replaceSeen = async (replaces: string) =>
    owner.post(`/content-files/${plan.id}/replace`, { storage_path: (await upload('Plan 3.pdf')).id, replaces })
  // Makes the current version a colleague's. For one's own version `replaces` isn't compared at
  // all.
  store.update(uploads, next.id, { uploaded_by: restricted.user?.id })
  // The first version is no longer current, so the request is refused and the colleague's bytes
  // stay.
  expect((await replaceSeen(plan.storage_path)).body.code).toBe('changed_elsewhere')
  expect(store.get(uploads, next.id)).toBeDefined()
  // Now the current version is named. The new one is the owner's own, so the same request passes
  // again below, although it names an older version by then.
  expect((await replaceSeen(next.id)).status).toBe(200)
  // Its answer may have been lost.
  expect((await replaceSeen(next.id)).status).toBe(200)

  const film = await upload('Film.csv')
  // Only the recorded size goes one byte over the limit; the bytes themselves stay at 7.
  store.update(uploads, film.id, { size: MAX_CONTENT_BYTES + 1 })
  const tooLarge = { ...record, storage_path: film.id }
  expect((await owner.post('/content-files', tooLarge)).status).toBe(422)
  expect((await owner.post(`/content-files/${plan.id}/replace`, tooLarge)).status).toBe(422)
  // The refused replacement changed nothing, not even the name.
  expect((await owner.get(`/content-files/${plan.id}`)).data.name).toBe('Plan.pdf')
})

test('a library file’s bytes stay while a record shows them under their public URL', async () => {
  const { owner, server, store, file, anna } = await library()
  const { id, storage_path } = await file('Menu.csv')
  // The note links to the upload by its public URL, so the bytes are still in use once the
  // library's record is deleted.
  const content = `<a href="${server.files.publicUrl(store.must(uploads, storage_path))}">Menu</a>`
  await owner.post(`/clients/${anna.id}/notes`, { content })
  await owner.delete(`/content-files/${id}`)
  expect(store.get(uploads, storage_path)).toBeDefined()
  // The note goes with the client, and with it the last use of the bytes.
  await owner.delete(`/clients/${anna.id}`)
  expect(store.get(uploads, storage_path)).toBeUndefined()
})

test('a client holds material directly or through a folder; nothing is given twice', async () => {
  const { owner, restricted, orgId, folder, file, anna, boris } = await library()
  const guides = await folder('Guides')
  const menu = await file('Menu.csv', guides.id)
  const give = (adds: object[], removes: string[] = []) => ({ org_id: orgId, adds, removes })
  const gifts = [
    { content_file_id: menu.id, target_id: anna.id },
    { content_folder_id: guides.id, target_id: boris.id },
  ]
  expect((await owner.post('/content-assignments/bulk', give(gifts))).data).toEqual({ created: 2, removed: 0 })
  // The same gifts again are no error; they just aren't counted.
  expect((await owner.post('/content-assignments/bulk', give(gifts))).data).toEqual({ created: 0, removed: 0 })

  const holders = (await owner.get(`/content-assignments/recipients?content_file_id=${menu.id}`)).data
  expect(holders).toEqual([
    { client_id: anna.id, full_name: 'Anna Berg', direct: true, assignment_id: expect.any(String) },
    { client_id: boris.id, full_name: 'Boris Dahl', direct: false, via_folder: 'Guides' },
  ])
  // Who has it in both ways would keep it without the gift of their own.
  await owner.post('/content-assignments/bulk', give([{ content_file_id: menu.id, target_id: boris.id }]))
  expect((await owner.get(`/content-assignments/recipients?content_file_id=${menu.id}`)).data).toEqual(holders)
  const ofAnna = `/content-assignments?org_id=${orgId}&target_type=client&target_id=${anna.id}`
  // A gift of a file carries the file's row and leaves the folder null.
  expect((await owner.get(ofAnna)).data).toMatchObject([{ file: { name: 'Menu.csv' }, folder: null }])

  // Of the two holders, this colleague sees only one.
  expect((await restricted.get(`/content-assignments/recipients?content_file_id=${menu.id}`)).data).toHaveLength(1)
  // This gift is for Boris, the client whom the colleague doesn't see.
  expect((await restricted.post('/content-assignments/bulk', give([gifts[1]!]))).status).toBe(404)
  // An id that matches no assignment is passed over, so one of the two counts.
  const taken = await owner.post('/content-assignments/bulk', give([], [holders[0].assignment_id, 'gone already']))
  expect(taken.data).toEqual({ created: 0, removed: 1 })
})

test('the library is read by every member, and changed by those who manage clients', async () => {
  const { server, orgId, folder, file, anna } = await library()
  // A member of the same organisation who lacks just the permission that these writes ask for.
  const coach = server.member('Cora', orgId, 'coach', { permissions: { can_manage_clients: false } })
  const [shelf, plan] = [await folder('Plans'), await file('Plan.pdf')]
  const refused = [
    await coach.post('/content-folders', { org_id: orgId, name: 'Mine' }),
    await coach.delete(`/content-folders/${shelf.id}`),
    await coach.patch(`/content-files/${plan.id}`, { name: 'Other' }),
    await coach.delete(`/media/${plan.storage_path}`),
    await coach.post('/content-assignments/bulk', {
      org_id: orgId,
      adds: [{ content_file_id: plan.id, target_id: anna.id }],
    }),
  ]
  expect(refused.map(({ status }) => status)).toEqual([403, 403, 403, 403, 403])
  // Reading needs no such permission, and the one file is still there after the refused attempts.
  expect((await coach.get(`/content-files?org_id=${orgId}`)).data).toHaveLength(1)
})

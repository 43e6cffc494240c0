// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { useUploadGroupResource } from '@/hooks/groups/useGroupFiles'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useUploadClientFiles } from './useClientDocuments'

/** What the file chooser gives for the same files a second time. */
const choose = (...names: string[]) =>
  names.map((name) => new File([`Text of ${name}`], name, { type: 'text/plain', lastModified: 1 }))

// Takes one batch through two different failures, a success and a deliberate repeat, counting the
// stored files on the way.
test('files chosen again after a failure are there once, and later as often as they are chosen', async () => {
  const { owner, orgId, anna } = practice()
  const place = { clientId: anna.id, orgId, folderId: null }
  const { result } = await renderHookWithServer(owner, () => useUploadClientFiles(place).mutateAsync)
  // Asks the server rather than the hook, and sorts, so that the order of the answer doesn't
  // matter.
  const names = async () => (await owner.get(`/clients/${anna.id}/files`)).data.map((file: any) => file.name).sort()
  const upload = () => result.current(choose('blood.txt', 'scan.txt', 'diary.txt'))

  const heardAgain = network.loseAnswer('POST /clients/:id/files')
  await expect(upload()).rejects.toThrow()
  // The lost answer makes the upload reject although the first file was stored. The loop ended
  // there, so the other two were not sent.
  expect(await names()).toEqual(['blood.txt'])
  heardAgain()
  // Now the media upload fails, the step that comes before the file's record is made.
  const repair = network.fail('POST /media/upload')
  await expect(upload()).rejects.toThrow()
  repair()
  await upload()
  expect(await names()).toEqual(['blood.txt', 'diary.txt', 'scan.txt'])
  // After a success the same file counts as a new choice, so a second `scan.txt` is right.
  await result.current(choose('scan.txt'))
  expect(await names()).toEqual(['blood.txt', 'diary.txt', 'scan.txt', 'scan.txt'])
})

test('a file that arrived without an answer stays when only the others are chosen next', async () => {
  const { owner, orgId, anna } = practice()
  const { id } = (await owner.post('/groups', { org_id: orgId, name: 'Runners' })).data
  const place = { clientId: anna.id, orgId, folderId: null }
  const { result } = await renderHookWithServer(owner, () => ({
    document: useUploadClientFiles(place).mutateAsync,
    resource: useUploadGroupResource(id).mutateAsync,
  }))
  // Both requests that make a record lose their answers: the one for a client's file and the one
  // for a group's.
  const heardAgain = [network.loseAnswer('POST /clients/:id/files'), network.loseAnswer('POST /group-resources')]
  await expect(result.current.document(choose('blood.txt', 'scan.txt'))).rejects.toThrow()
  await expect(result.current.resource(choose('menu.txt')[0]!)).rejects.toThrow()
  for (const hear of heardAgain) hear()
  // `blood.txt` isn't chosen again, yet it must remain, once.
  await result.current.document(choose('scan.txt'))
  // Another file than before, so it is shared as well and `menu.txt` stays beside it.
  await result.current.resource(choose('plan.txt')[0]!)
  const names = async (path: string) => (await owner.get(path)).data.map((file: any) => file.name).sort()
  expect(await names(`/clients/${anna.id}/files`)).toEqual(['blood.txt', 'scan.txt'])
  expect(await names(`/groups/${id}/resources`)).toEqual(['menu.txt', 'plan.txt'])
})

test("a group's file chosen again after its answer was lost is shared once", async () => {
  const { owner, orgId } = practice()
  const { id } = (await owner.post('/groups', { org_id: orgId, name: 'Runners' })).data
  const { result } = await renderHookWithServer(owner, () => useUploadGroupResource(id).mutateAsync)
  const heardAgain = network.loseAnswer('POST /group-resources')
  await expect(result.current(choose('plan.txt')[0]!)).rejects.toThrow()
  heardAgain()
  // `choose` makes a new `File` each time, so the repeat can't be recognised by object identity. A
  // second record would make the length 2.
  await result.current(choose('plan.txt')[0]!)
  expect((await owner.get(`/groups/${id}/resources`)).data).toHaveLength(1)
})

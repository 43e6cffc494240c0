// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { useUploadGroupResource } from '@/hooks/groups/useGroupFiles'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { useUploadClientFiles } from './useClientDocuments'

/** What the file chooser gives for the same files a second time. */
const choose = (...names: string[]) =>
  names.map((name) => new File([`Text of ${name}`], name, { type: 'text/plain', lastModified: 1 }))

test('files chosen again after a failure are there once, and later as often as they are chosen', async () => {
  const { owner, orgId, anna } = practice()
  const place = { clientId: anna.id, orgId, folderId: null }
  const { result } = await renderHookWithServer(owner, () => useUploadClientFiles(place).mutateAsync)
  const names = async () => (await owner.get(`/clients/${anna.id}/files`)).data.map((file: any) => file.name).sort()
  const upload = () => result.current(choose('blood.txt', 'scan.txt', 'diary.txt'))

  const heardAgain = network.loseAnswer('POST /clients/:id/files')
  await expect(upload()).rejects.toThrow()
  expect(await names()).toEqual(['blood.txt'])
  heardAgain()
  const repair = network.fail('POST /media/upload')
  await expect(upload()).rejects.toThrow()
  repair()
  await upload()
  expect(await names()).toEqual(['blood.txt', 'diary.txt', 'scan.txt'])
  await result.current(choose('scan.txt'))
  expect(await names()).toEqual(['blood.txt', 'diary.txt', 'scan.txt', 'scan.txt'])
})

test("a group's file chosen again after its answer was lost is shared once", async () => {
  const { owner, orgId } = practice()
  const { id } = (await owner.post('/groups', { org_id: orgId, name: 'Runners' })).data
  const { result } = await renderHookWithServer(owner, () => useUploadGroupResource(id).mutateAsync)
  const heardAgain = network.loseAnswer('POST /group-resources')
  await expect(result.current(choose('plan.txt')[0]!)).rejects.toThrow()
  heardAgain()
  await result.current(choose('plan.txt')[0]!)
  expect((await owner.get(`/groups/${id}/resources`)).data).toHaveLength(1)
})

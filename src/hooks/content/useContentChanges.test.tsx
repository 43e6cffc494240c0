// @vitest-environment jsdom
import { screen, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { network, practice, renderHookWithServer } from '@/testing/renderWithServer'
import { uploads } from '../../../server/files'
import { useDeleteContentItem, useUploadContentFiles } from './useContentChanges'
import { useContentFiles } from './useContentLibrary'

/**
 * Puts the list and both mutations into one hook, so that the tests see the list refresh after a
 * change.
 */
const useLibrary = () => ({
  files: useContentFiles().data,
  upload: useUploadContentFiles().mutateAsync,
  remove: useDeleteContentItem().mutateAsync,
})

const textFile = (name: string) => new File([`Text of ${name}`], name, { type: 'text/plain' })

test('a file whose deletion fails keeps its bytes; a deleted one takes them along', async () => {
  const { owner } = practice()
  const { result } = await renderHookWithServer(owner, useLibrary)
  const [file] = await result.current.upload({ files: [textFile('guide.txt')], folderId: null })
  const item = { type: 'file' as const, id: file!.id, storagePath: file!.storage_path, seen: undefined }
  const download = () => owner.get(`/media/raw/${item.storagePath}`)

  // Makes the deletion of the record fail until `repair` is called.
  const repair = network.fail('DELETE /content-files/:id')
  await expect(result.current.remove(item)).rejects.toThrow()
  await screen.findByText('Out of order')
  // The bytes go after the record, so a failed deletion must not have touched them.
  expect((await download()).data).toBe('Text of guide.txt')

  repair()
  await result.current.remove(item)
  expect((await download()).status).toBe(404)
  await waitFor(() => expect(result.current.files).toEqual([]))
})

test('when the second of three files fails, the first stays and shows, and the third is not sent', async () => {
  const { owner } = practice()
  const { result } = await renderHookWithServer(owner, useLibrary)
  await waitFor(() => expect(result.current.files).toEqual([]))
  const progress: string[] = []
  const onProgress = (index: number, percent: number) => {
    progress.push(`${index}: ${percent}`)
    // Progress 0 of the second file is reported just before its upload starts. Failing from here
    // on lets the first file through completely.
    if (index === 1) network.fail('POST /media/upload')
  }

  const files = ['a.txt', 'b.txt', 'c.txt'].map(textFile)
  await expect(result.current.upload({ files, folderId: null, onProgress })).rejects.toThrow()
  // The second file never gets to 80, because its upload throws first.
  expect(progress).toEqual(['0: 0', '0: 80', '0: 100', '1: 0'])
  // One request for the first file and the failed one for the second; the loop ends before the
  // third.
  expect(network.sent('POST /media/upload')).toHaveLength(2)
  // The list refreshes after a failure too, or the stored file would stay hidden.
  await waitFor(() => expect(result.current.files).toMatchObject([{ name: 'a.txt' }]))
})

test('a file whose answer was lost is there once after the next try, where that one puts it, with one set of bytes', async () => {
  const { owner, orgId, store } = practice()
  const folder = (await owner.post('/content-folders', { org_id: orgId, name: 'Guides' })).data
  const { result } = await renderHookWithServer(owner, useLibrary)
  const files = [textFile('guide.txt')]
  // The request fails for the caller although the record was stored, so the next try meets an id
  // that is taken.
  const heardAgain = network.loseAnswer('POST /content-files')
  await expect(result.current.upload({ files, folderId: null })).rejects.toThrow()
  heardAgain()
  // The same `File` object as before, which is how the second try finds the id of the first. The
  // folder differs, to show that the later try decides the place.
  await result.current.upload({ files, folderId: folder.id })
  const stored = async () => (await owner.get(`/content-files?org_id=${orgId}&search=guide`)).data
  expect(await stored()).toMatchObject([{ folder_id: folder.id }])
  // Both tries call the upload, yet one set of bytes may remain.
  expect(store.count(uploads)).toBe(1)
  // After a success the id is forgotten, so sending the same `File` again makes a second record.
  await result.current.upload({ files, folderId: null })
  expect(await stored()).toHaveLength(2)
})

/*
 * Checks the media calls by the requests they would send, and a few plain helpers by their
 * results. Tests that send something put their own `fetch` in place, which records the URL or the
 * form and answers at once. The globals stubbed below serve the whole file and are put back after
 * the last test.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { deleteMediaQuietly, fetchMediaUrl, uploadMedia } from './api'
import { formatFileSize, isStorageUrl } from './files'

vi.stubGlobal('localStorage', { getItem: () => null })
vi.stubGlobal('window', new EventTarget())
afterAll(() => void vi.unstubAllGlobals())

test('stored paths stay below the media URL', async () => {
  const sent: string[] = []
  vi.stubGlobal('fetch', async (url: string) => {
    sent.push(url)
    return Response.json({ data: { url: 'https://x' } })
  })
  await fetchMediaUrl('content/my file#1.pdf')
  // This call swallows its errors, so a refused path shows only by its absence from `sent`. The
  // one URL expected below proves that neither path with '..' reached `fetch`.
  await deleteMediaQuietly('../clients/42')
  await expect(fetchMediaUrl('a/../../clients/42')).rejects.toThrow()
  expect(sent).toEqual(['/api/media/url/content/my%20file%231.pdf?expires=60'])
})

test('an upload sends its kind, and an organisation only when there is one', async () => {
  const forms: FormData[] = []
  vi.stubGlobal('fetch', async (_url: string, options: RequestInit) => {
    forms.push(options.body as FormData)
    return Response.json({ data: {} })
  })
  const file = new File(['x'], 'x.txt')
  await uploadMedia(file)
  await uploadMedia(file, 'chat', 'org')
  // The keys are compared in the order they were appended; without an organisation the key is left
  // out altogether, not sent empty.
  expect(forms.map((form) => [...form.keys()])).toEqual([
    ['file', 'type'],
    ['file', 'type', 'organization_id'],
  ])
  expect(forms[0]!.get('type')).toBe('other')
})

test("a client's day is the one where the client lives", () => {
  // At 23:30 UTC it is 01:30 on 2 March in Athens but 18:30 on 1 March in New York. An unknown,
  // empty or null zone has to give 2 March as well.
  const lateEvening = new Date('2026-03-01T23:30:00Z')
  for (const [zone, day] of [
    ['Europe/Athens', '2026-03-02'],
    ['America/New_York', '2026-03-01'],
    ['Nowhere/Land', '2026-03-02'],
    ['', '2026-03-02'],
    [null, '2026-03-02'],
  ] as const)
    expect(clientLocalDate(zone, lateEvening), String(zone)).toBe(day)
})

test('file sizes', () => {
  // 1023 stays in bytes because the unit changes at 1024. The last size is 5 × 1024 GB, and with
  // no unit above GB it reads 5120 GB.
  const sizes = [0, 500, 1023, 1024, 1536, 1048576, 5 * 1024 ** 4]
  expect(sizes.map(formatFileSize)).toEqual(['0 B', '500 B', '1023 B', '1 KB', '1.5 KB', '1 MB', '5120 GB'])
})

test('only URLs of the retired storage count as such', () => {
  expect(isStorageUrl('')).toBe(false)
  expect(isStorageUrl('https://videos.example/watch?v=1')).toBe(false)
  expect(isStorageUrl('https://abc.file-storage.invalid/storage/v1/object/public/avatars/1.png')).toBe(true)
})

/*
 * Drives the review endpoints as the operator, and as others where access matters, against a
 * practice server and real files. review() sets up a store with three exercises; withCatalogue()
 * points the environment at a local fake of the outside catalogue. Servers started by a test
 * register their stop function in a shared list, which is worked off after each test together with
 * the changed environment variables.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { dirname } from 'node:path'
import { afterEach, expect, test, vi } from 'vitest'
import type { CatalogueReview } from '@/lib/exercises/review/records'
import { VIDEO_PIECE_BYTES } from '@/lib/exercises/review/records'
import { PLATFORM_ORG_ID } from '../../../accounts'
import { uploads } from '../../../files'
import { SAMPLE_NAMES, sampleFile } from '../../../seed/exercises/catalogue'
import { practice } from '../../../testing'
import { exercises } from '../records'
import { startFakeCatalogue } from './fakeCatalogue'
import { catalogueNames, NAMES_ID } from './records'
import { removeOldUploads, videoUploads } from './videoUpload'

const REVIEW = '/admin/musclewiki'

/** Three shared exercises, the names of the catalogue, and the operator who brings them together. */
function review() {
  const people = practice()
  const { store, server } = people
  const platformExercise = (name: string) =>
    store.insert(exercises, { org_id: PLATFORM_ORG_ID, name, is_platform: true, is_archived: false } as never).id
  // Stored directly, so that tests that start no catalogue still have names to match against.
  store.insert(catalogueNames, { id: NAMES_ID, address: null, read_at: '2026-01-01', names: SAMPLE_NAMES })
  const operator = server.operator()
  const read = async (query = ''): Promise<CatalogueReview> => (await operator.get(`${REVIEW}/review?${query}`)).body
  // The first two have a close name in the catalogue and the third has none. They are also in
  // alphabetical order, which the expected lists below rely on.
  const [squat, swing, pose] = ['Barbell Back Squat', 'Kettlebell Swings', 'Warrior'].map(platformExercise)
  return { ...people, operator, read, squat: squat!, swing: swing!, pose: pose! }
}

async function withCatalogue() {
  const catalogue = await startFakeCatalogue()
  vi.stubEnv('EXERCISE_CATALOGUE_URL', catalogue.url)
  vi.stubEnv('EXERCISE_CATALOGUE_KEY', catalogue.key)
  stops.push(catalogue.stop)
  return catalogue
}

const stops: (() => unknown)[] = []
afterEach(async () => {
  vi.unstubAllEnvs()
  // splice empties the list while handing it over, so no server is stopped a second time after the
  // next test.
  for (const stop of stops.splice(0)) await stop()
})

test('the review is the operator’s alone', async () => {
  const { owner, nobody, squat } = review()
  // One request for each route. K1 was never pulled and no video is linked, so a 403 throughout
  // also shows that the role is checked before the handler looks anything up.
  const requests = [
    owner.get(`${REVIEW}/review`),
    owner.get(`${REVIEW}/names?q=squat`),
    owner.get(`${REVIEW}/reference/K1`),
    owner.post(`${REVIEW}/pull/K1`),
    owner.post(`${REVIEW}/K1/decision`, { exercise_id: squat, status: 'approved' }),
    owner.delete(`${REVIEW}/K1/decision/${squat}`),
    owner.post(`${REVIEW}/youtube`, { exercise_id: squat, url: 'https://youtu.be/abcdefghijk' }),
    owner.delete(`${REVIEW}/youtube/${squat}/abcdefghijk`),
    owner.post(`${REVIEW}/youtube/${squat}/abcdefghijk/file`, new FormData()),
    owner.delete(`${REVIEW}/youtube/${squat}/abcdefghijk/file`),
  ]
  expect((await Promise.all(requests)).map(({ status }) => status)).toEqual(requests.map(() => 403))
  expect((await nobody.get(`${REVIEW}/review`)).status).toBe(401)
})

test('an entry is pulled once for two callers, approved, shown in the library, and taken back', async () => {
  const catalogue = await withCatalogue()
  const { operator, owner, read, store, squat, swing } = review()
  const before = await read('filter=matched')
  expect(before.exercises.map(({ id }) => id)).toEqual([squat, swing])
  expect(before).toMatchObject({ total: 2, catalog_size: SAMPLE_NAMES.length, counts: { all: 3, unmatched: 1 } })
  expect(before.exercises[0]!.suggestions[0]).toMatchObject({ id: 'K1', confidence: 'exact', pulled: false })

  const approve = () => operator.post(`${REVIEW}/K1/decision`, { exercise_id: squat, status: 'approved' })
  // The entry is known by name only, and approval needs its steps and clips.
  expect((await approve()).status).toBe(422)
  // Forgets what was asked while reading the review, so that only the requests of the pulls are
  // counted.
  catalogue.asked.length = 0
  const pulls = await Promise.all([operator.post(`${REVIEW}/pull/K1`), operator.post(`${REVIEW}/pull/K1`)])
  // One call for the entry and one for each of its two clips make three; posters are not counted.
  // The second caller joins the first pull and so reports none.
  expect(pulls.map(({ body }) => body)).toEqual([
    { already: false, name: 'Barbell Back Squat', videos: 2, api_calls: 3 },
    { already: true, name: 'Barbell Back Squat', videos: 2, api_calls: 0 },
  ])
  // Both callers together caused just these three requests.
  expect(catalogue.asked.filter((url) => !url.endsWith('.webp'))).toHaveLength(3)
  expect((await operator.get(`${REVIEW}/names?q= back squat `)).body).toEqual([
    { id: 'K1', name: 'Barbell Back Squat', pulled: true },
  ])

  await approve()
  const [approved] = (await read('filter=approved')).exercises
  expect(approved).toMatchObject({ id: squat, state: 'approved', decisions: [{ mw_id: 'K1', status: 'approved' }] })
  expect(approved!.references[0]!.steps).toHaveLength(3)
  const [shown] = (await owner.get('/exercises/platform-videos')).body[squat]
  // Stored URLs begin with "/api", which the test client's paths do without.
  const clip = await owner.get(shown.videos[0].url.replace('/api', ''))
  expect(shown.source_name).toBe('Barbell Back Squat')
  expect(clip.status).toBe(200)

  // Rejecting after approval must also remove the reference that the library shows.
  await operator.post(`${REVIEW}/K1/decision`, { exercise_id: squat, status: 'rejected' })
  expect((await owner.get('/exercises/platform-videos')).body).toEqual({})
  // The rejected exercise leaves the pending ones, so two of the three remain there.
  expect((await read()).counts).toMatchObject({ rejected: 1, approved: 0, pending: 2 })
  await operator.delete(`${REVIEW}/K1/decision/${squat}`)
  expect((await read()).counts.pending).toBe(3)
  // Two clips and two posters. Taking back the decision does not delete what was pulled.
  expect(store.count(uploads)).toBe(4)
})

test('a page past the end is the last one', async () => {
  const { read, pose } = review()
  // Three exercises at two per page make two pages, so page 9 becomes page 2, which holds only the
  // third.
  const { exercises, total } = await read('filter=all&per_page=2&page=9')
  expect([exercises.map(({ id }) => id), total]).toEqual([[pose], 3])
  // The search knows "kb" as a short form of kettlebell.
  expect((await read('filter=all&q=kb swing')).exercises).toHaveLength(1)
})

test('a pull that fails says why and stores nothing', async () => {
  const { operator, store } = review()
  const pull = async (id: string) => (await operator.post(`${REVIEW}/pull/${id}`)).body.message
  // No catalogue is set up yet, so the key is missing.
  expect(await pull('K1')).toContain('λείπει το κλειδί')
  const catalogue = await withCatalogue()
  // The fake has no entry K9 and answers 404.
  expect(await pull('K9')).toContain('δεν έχει πια')
  // Our key must not travel to whatever URL an entry names.
  catalogue.moveClipsTo('http://elsewhere.example/')
  expect(await pull('K1')).toContain('έξω από τον κατάλογο')
  // The fake answers 401 to any other key.
  vi.stubEnv('EXERCISE_CATALOGUE_KEY', 'wrong')
  expect(await pull('K2')).toContain('κλειδί')
  expect(store.count(uploads)).toBe(0)
})

test('a linked video is titled by its id, updated when linked again, and counts as approved', async () => {
  const asked: string[] = []
  const titles = createServer((request, response) => {
    // Records which video the title was asked for, to show below that the short link was rewritten
    // to the full address.
    asked.push(new URL(request.url!, 'http://x').searchParams.get('url')!)
    response.end(JSON.stringify({ title: 'How to swing' }))
  })
  await new Promise<void>((resolve) => titles.listen(0, '127.0.0.1', resolve))
  stops.push(() => titles.close())
  vi.stubEnv('VIDEO_TITLES_URL', `http://127.0.0.1:${(titles.address() as AddressInfo).port}`)

  const { operator, read, swing } = review()
  const link = async (url: string, note: string | null = null) =>
    (await operator.post(`${REVIEW}/youtube`, { exercise_id: swing, url, note })).body
  expect(await link('https://youtu.be/abcdefghijk?t=1m30s', 'side')).toEqual({
    title_found: true,
    updated: false,
    title: 'How to swing',
  })
  // Nothing is expected to listen on this port, so the title lookup fails from here on.
  vi.stubEnv('VIDEO_TITLES_URL', 'http://127.0.0.1:1')
  // The host does not matter as long as a video id can be found in the text. The title found
  // earlier survives the failed lookup, and the new start time replaces the old one.
  expect(await link('https://elsewhere.example/?x=youtu.be/abcdefghijk&t=125')).toMatchObject({
    title_found: false,
    updated: true,
    title: 'How to swing',
  })
  expect(asked).toEqual(['https://www.youtube.com/watch?v=abcdefghijk'])
  const { exercises, counts } = await read('filter=approved')
  // The link alone makes the exercise approved, without any decision.
  expect(counts).toMatchObject({ approved: 1, youtube: 1 })
  expect(exercises[0]!.youtube).toEqual([
    {
      id: 'abcdefghijk',
      url: 'https://www.youtube.com/watch?v=abcdefghijk&t=125',
      title: 'How to swing',
      start: 125,
      file: false,
    },
  ])
  expect((await link('https://example.com/video')).errors.url[0]).toContain('YouTube')
})

test('a video arrives in pieces, whole or not at all', async () => {
  vi.stubEnv('VIDEO_TITLES_URL', 'http://127.0.0.1:1')
  const { operator, read, server, store, swing } = review()
  await operator.post(`${REVIEW}/youtube`, { exercise_id: swing, url: 'https://youtu.be/abcdefghijk' })
  const path = `${REVIEW}/youtube/${swing}/abcdefghijk`
  // The sample file gives the first piece a real video header, and two pieces' length of filler
  // brings the whole to three pieces, the last one shorter.
  const video = Buffer.concat([sampleFile('squat-side.mp4'), Buffer.alloc(2 * VIDEO_PIECE_BYTES, 7)])
  const send = async (chunk: number, bytes: Buffer = video, chunks = 3) => {
    const start = chunk * VIDEO_PIECE_BYTES
    const form = new FormData()
    // The file name tries to climb out of the folder; the listing at the end of the test shows
    // that no such file came about.
    form.append('video', new Blob([new Uint8Array(bytes.subarray(start, start + VIDEO_PIECE_BYTES))]), '../a.mp4')
    form.append('chunk', String(chunk))
    form.append('chunks', String(chunks))
    form.append('name', '../a.mp4')
    return (await operator.post(`${path}/file`, form)).status
  }
  // Any disk name will do here, since only the folder around it is wanted.
  const folder = dirname(server.files.pathOf({ disk_name: 'x' }))
  const shown = async () => (await read('filter=approved')).exercises[0]!.youtube[0]!

  // The content is judged by its bytes: HTML is refused, and so is an empty file.
  expect(await send(0, Buffer.from('<html>'), 1)).toBe(422)
  expect(await send(0, Buffer.alloc(0), 1)).toBe(422)
  // A later piece cannot open an upload.
  expect(await send(1)).toBe(409)
  // Piece 2 is refused while piece 1 is missing, but sending piece 1 twice does no harm.
  expect([await send(0), await send(2), await send(1), await send(1)]).toEqual([200, 409, 200, 200])
  // All but the last piece have arrived, so there is no copy to show yet.
  expect((await shown()).file).toBe(false)
  // The response to the last piece may be lost on its way, so it can come again, even at the same time.
  expect(await Promise.all([send(2), send(2)])).toEqual([200, 200])
  expect(await send(2)).toBe(200)
  const { file, file_url } = await shown()
  expect(file && file_url).toContain('/api/files/')
  // The repeated last piece must not have stored a second copy.
  const [copy, ...others] = store.list(uploads)
  expect(others).toEqual([])
  expect(readFileSync(server.files.pathOf(copy!)).equals(video)).toBe(true)
  expect(copy).toMatchObject({ size: video.length, mime_type: 'video/mp4' })

  // Starting again leaves the old copy in place until the new one is whole.
  await send(0)
  expect((await shown()).file).toBe(true)
  // The job runs with a clock two days ahead, which makes the upload just begun old enough to be
  // dropped.
  await removeOldUploads(server.jobContext(new Date(Date.now() + 2 * 86_400_000)))
  expect(store.count(videoUploads)).toBe(0)
  // Besides the finished copy only the folder for arriving pieces is left, and the recursive
  // listing shows that it is empty.
  expect(readdirSync(folder, { recursive: true }).sort()).toEqual([copy!.disk_name, 'incoming'])

  // Deleting the link takes its file along, and with it the exercise's only reason to count as
  // approved.
  await operator.delete(path)
  expect(existsSync(server.files.pathOf(copy!))).toBe(false)
  expect((await read()).counts.approved).toBe(0)
})

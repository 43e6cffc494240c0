/*
 * Uploads photos through the routes and checks what is told about them afterwards: weight and
 * phase of their day, marks, the stored analysis and the order of the list. Weigh-ins go through
 * their own route, while phases are put straight into the store. The expected figures follow from
 * the dates chosen, so moving one date can change the week or phase of several entries.
 */
import { expect, test } from 'vitest'
import { noBody } from '@/lib/progress/photos/bodyAnalysis'
import { practice } from '../../testing'
import { coachingPhases } from '../goals/phases'
import { mediaEntries } from './mediaEntries'

/**
 * `more` comes last, so a test can replace any default, such as the path.
 */
const photoOn = (client: { id: string }, recorded_date: string, more = {}) => ({
  client_id: client.id,
  media_type: 'photo',
  storage_path: 'https://photos.example/front.jpg',
  recorded_date,
  ...more,
})

test('each day with photos has its weight, the average of its week or of the closest one, and its phase', async () => {
  const { owner, restricted, store, anna, boris, orgId } = practice()
  // The first day has weigh-ins in its own week; the other two have none and must borrow an
  // average.
  for (const day of ['2026-03-03', '2026-03-25', '2026-04-20']) {
    await owner.post('/client-media-entries', photoOn(anna, day))
  }
  const weigh = (recorded_date: string, value: number, unit = 'kg') => {
    const entries = [{ metric_key: 'sys-weight', recorded_date, value, unit, source_type: 'manual' }]
    return owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries })
  }
  // Both fall in the week of March 2, so its average is (80 + 79) / 2 = 79.5, while March 3 itself
  // keeps 80.
  await weigh('2026-03-03', 80)
  await weigh('2026-03-06', 79)
  // 78 kilograms, in the week of April 6.
  await weigh('2026-04-07', 171.96, 'lbs')
  const phase = { org_id: orgId, client_id: anna.id, planned_weeks: null, notes: null, goal: null, target_json: null }
  const cut = { ...phase, phase_type: 'fat_loss', custom_label: null, status: 'completed', start_date: '2026-03-01' }
  const bulk = { ...phase, phase_type: 'gaining', custom_label: 'Build', status: 'active', start_date: '2026-03-24' }
  // The phases overlap on March 24 and 25. For the photo of March 25 the one that started later is
  // expected.
  store.insert(coachingPhases, { ...cut, end_date: '2026-03-25' } as never)
  store.insert(coachingPhases, { ...bulk, end_date: null } as never)

  const { data } = await owner.get(`/clients/${anna.id}/progress-photos/context`)
  // March 25 lies in the week of March 23, 21 days after that of March 2 and 14 before that of
  // April 6, so the later average is used. April 20 is 27 days after the start of Build, three
  // full weeks and a part, hence week 4. Neither day has a day_weight, as nobody weighed in on it.
  expect(data.sets).toEqual({
    '2026-03-03': {
      day_weight: 80,
      week_avg: { value: 79.5, nearest: false, week_start: '2026-03-02' },
      phase: { label: 'Fat Loss', week: 1 },
    },
    '2026-03-25': {
      week_avg: { value: expect.closeTo(78, 2), nearest: true, week_start: '2026-04-06' },
      phase: { label: 'Build', week: 1 },
    },
    '2026-04-20': {
      week_avg: { value: expect.closeTo(78, 2), nearest: true, week_start: '2026-04-06' },
      phase: { label: 'Build', week: 4 },
    },
  })
  expect((await restricted.get(`/clients/${boris.id}/progress-photos/context`)).status).toBe(404)
})

test('a client has any number of favourite days and one pinned day', async () => {
  const { owner, stranger, anna } = practice()
  const url = `/clients/${anna.id}/progress-photos/marks`
  // Gives the marks left after the request as "kind day", so a replaced or doubled one is easy to
  // see.
  const mark = async (recorded_date: string, kind: string, on = true) =>
    (await owner.put(url, { recorded_date, kind, on })).data.marks.map(
      (one: { recorded_date: string; kind: string }) => `${one.kind} ${one.recorded_date}`,
    )
  await mark('2026-03-03', 'favourite')
  await mark('2026-03-10', 'favourite')
  await mark('2026-03-10', 'favourite')
  await mark('2026-03-03', 'pin')
  // The favourite sent twice is there once, and the pin of March 3 has given way to that of March
  // 17.
  expect((await mark('2026-03-17', 'pin')).sort()).toEqual([
    'favourite 2026-03-03',
    'favourite 2026-03-10',
    'pin 2026-03-17',
  ])
  // Switching off takes one kind on one day; the other favourite and the pin remain, in order of
  // their days.
  expect(await mark('2026-03-10', 'favourite', false)).toEqual(['favourite 2026-03-03', 'pin 2026-03-17'])
  expect((await stranger.put(url, { recorded_date: '2026-03-03', kind: 'pin', on: true })).status).toBe(404)
})

test('an analysis is kept with its photo, and only a harmless one', async () => {
  const { owner, stranger, restricted, store, anna, boris } = practice()
  const { data: entry } = await owner.post('/client-media-entries', photoOn(boris, '2026-03-03'))
  const body = { ...noBody('test', 30, 40), mask: 'data:image/png;base64,iVBORw0KGgo=', maskW: 120, maskH: 160 }
  const url = `/client-media-entries/${entry.id}/body-analysis`
  expect((await owner.put(url, { body })).data.ai_meta_json).toEqual({ body })

  // Each entry spoils a single field of a body that was just accepted, so the 422 is due to that
  // field: a mask of another image type, one that is a link, one that is too long, and figures
  // that don't fit.
  const refused = [
    { mask: 'data:image/svg+xml;base64,PHN2Zz4=' },
    { mask: 'https://elsewhere.example/mask.png' },
    { mask: `data:image/png;base64,${'A'.repeat(100_000)}` },
    { sh: 1e9 },
    { vis: Array(7).fill(1) },
  ]
  for (const wrong of refused) expect((await owner.put(url, { body: { ...body, ...wrong } })).status).toBe(422)
  for (const other of [stranger, restricted]) expect((await other.put(url, { body })).status).toBe(404)

  // Saving an analysis again must replace `body` alone and leave the tags beside it.
  store.update(mediaEntries, entry.id, { ai_meta_json: { tags: ['front'], body } })
  await owner.put(url, { body: { ...body, ok: true } })
  expect((await owner.get(`/clients/${boris.id}/media-entries`)).data[0].ai_meta_json).toEqual({
    tags: ['front'],
    body: { ...body, ok: true },
  })
  expect((await owner.get(`/clients/${anna.id}/media-entries`)).data).toEqual([])
})

test('within a day the latest upload comes last, and a deleted pose leaves its photos without one', async () => {
  const { owner, orgId, anna } = practice()
  const pose = (await owner.post('/pose-library', { org_id: orgId, name: 'Most muscular' })).data
  // Uploaded one after the other, so `first` is created before `second` on the same day.
  for (const [name, day] of [
    ['first', '2026-03-03'],
    ['second', '2026-03-03'],
    ['later', '2026-03-10'],
  ]) {
    const storage_path = `https://photos.example/${name}.jpg`
    await owner.post('/client-media-entries', photoOn(anna, day!, { pose_id: pose.id, storage_path }))
  }
  await owner.delete(`/pose-library/${pose.id}`)
  const { data } = await owner.get(`/clients/${anna.id}/media-entries?media_type=photo`)
  // The newest day leads, but within March 3 the order is that of upload. The photos outlive the
  // pose and have null in its place.
  expect(data.map((one: { storage_path: string; pose_id: string | null }) => [one.storage_path, one.pose_id])).toEqual([
    ['https://photos.example/later.jpg', null],
    ['https://photos.example/first.jpg', null],
    ['https://photos.example/second.jpg', null],
  ])
})

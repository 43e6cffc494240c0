/*
 * Drives the routes for metric entries and effective metrics, with a fresh practice for each test.
 * Entries go in through the upsert route, workouts through their own route, and food straight into
 * the store; the reads then show which value wins and in what order. Ids for deletion come from
 * earlier replies, so the steps within a test depend on one another. The expected numbers rest on
 * two rules: one entry for each metric, day and source, and recorded values ahead of those worked
 * out from logs.
 */
import { expect, test } from 'vitest'
import { practice } from '../../testing'
import { foodLogs } from '../nutrition-center'

/**
 * `value` is unknown so that a test can also send text or null.
 */
const weight = (recorded_date: string, value: unknown, source_type = 'manual') => ({
  metric_key: 'sys-weight',
  recorded_date,
  value,
  unit: 'kg',
  source_type,
})

test('a source has one value a day; lists begin with the newest value that counts', async () => {
  const { owner, anna, orgId } = practice()
  const entries = `/clients/${anna.id}/metric-entries`
  const save = (...list: unknown[]) => owner.post(`${entries}/upsert`, { entries: list })

  // Both are counted although they share a day, because their sources differ. A number written as
  // text is accepted too.
  expect((await save(weight('2026-03-02', 81, 'daily_log'), weight('2026-03-02', '80.5'))).body.count).toBe(2)
  // The 80.2 has the day and source of the earlier 80.5 and so replaces it. An entry without a
  // value is stored as well.
  await save(weight('2026-03-01', 82), weight('2026-03-02', 80.2), { ...weight('2026-03-03', null), text_value: '' })
  const { data } = await owner.get(`${entries}?metric_key=sys-weight`)
  // Within 2 March the manual 80.2 stands above the 81 of the daily log.
  expect(data.map((entry: any) => [entry.recorded_date, entry.value, entry.source_type])).toEqual([
    ['2026-03-03', null, 'manual'],
    ['2026-03-02', 80.2, 'manual'],
    ['2026-03-02', 81, 'daily_log'],
    ['2026-03-01', 82, 'manual'],
  ])
  expect(data[0]).toMatchObject({ org_id: orgId, client_id: anna.id, left_value: null })

  // One entry is expected for each metric, so the later weights stay out. Sorting keeps the order
  // of the metrics out of the check.
  await save({ ...weight('2026-03-02', 9000), metric_key: 'sys-steps' })
  const oldest = (await owner.get(`${entries}?oldest=1`)).data
  expect(oldest.map((entry: any) => [entry.metric_key, entry.recorded_date]).sort()).toEqual([
    ['sys-steps', '2026-03-02'],
    ['sys-weight', '2026-03-01'],
  ])
  // Without this the count for 2 March at the end of the test would be two.
  await owner.delete(`${entries}/${oldest.find((entry: any) => entry.metric_key === 'sys-steps').id}`)

  const latest = async (query: string) =>
    (await owner.get(`${entries}/latest?keys=sys-weight,sys-steps${query}`)).data['sys-weight']?.value
  // 3 March is newer but holds null, so the search goes on to 2 March.
  expect(await latest('&date=2026-03-05')).toBe(80.2)
  // Two days back from 5 March reaches 3 March, where there is only the null; 80.2 is a day too
  // old.
  expect(await latest('&date=2026-03-05&window_days=2')).toBeUndefined()
  expect(await latest('&date=2026-03-01&window_days=0')).toBe(82)

  // data[1] is the manual 80.2. Once it is gone, the 81 from the daily log on the same day takes
  // over.
  await owner.delete(`${entries}/${data[1].id}`)
  expect(await latest('&date=2026-03-05')).toBe(81)
  expect((await owner.get(`${entries}?from=2026-03-02&to=2026-03-02`)).data).toHaveLength(1)
})

test('a batch with one bad value stores nothing, and others see or change nothing', async () => {
  const { owner, restricted, stranger, anna, boris } = practice()
  const ofAnna = `/clients/${anna.id}/metric-entries`
  const ofBoris = `/clients/${boris.id}/metric-entries`
  // A day that does not exist, a word for a number, and an object without metric or day. Each
  // follows a good entry, which must not be stored either.
  for (const wrong of [weight('2026-02-30', 80), weight('2026-03-01', 'heavy'), { value: 1 }]) {
    expect((await owner.post(`${ofBoris}/upsert`, { entries: [weight('2026-03-01', 80), wrong] })).status).toBe(422)
  }
  expect((await owner.get(ofBoris)).data).toEqual([])

  await owner.post(`${ofBoris}/upsert`, { entries: [weight('2026-03-01', 80)] })
  const [entry] = (await owner.get(ofBoris)).data
  expect((await restricted.get(ofBoris)).status).toBe(404)
  // The entry is Boris's but the path names Anna, whom this person may see. The id alone must not
  // be enough to delete it.
  expect((await restricted.delete(`${ofAnna}/${entry.id}`)).status).toBe(404)
  expect((await stranger.post(`${ofAnna}/upsert`, { entries: [] })).status).toBe(404)
  expect((await owner.get(ofBoris)).data).toHaveLength(1)
})

test('the value in force comes from the food log where nobody recorded one', async () => {
  const { owner, store, anna, orgId } = practice()
  const food = {
    client_id: anna.id,
    org_id: orgId,
    food_name: 'Rice',
    nutrients_snapshot_json: { kcal: 700, carbs: 150 },
  }
  for (const logged_date of ['2026-03-02', '2026-03-03']) store.insert(foodLogs, { ...food, logged_date } as any)
  // Calories are recorded for the second day alone, so the first falls back on the food. The
  // weight sent along is not among the keys asked for and must not appear.
  const calories = { ...weight('2026-03-03', 1900, 'daily_log'), metric_key: 'sys-calories' }
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries: [calories, weight('2026-03-02', 80)] })

  const query = 'from=2026-03-02&to=2026-03-03&keys=sys-calories'
  const { days, weeks } = (await owner.get(`/clients/${anna.id}/effective-metrics?${query}`)).data
  expect(days).toEqual([
    { date: '2026-03-02', values: { 'sys-calories': { value: 700, source: 'food_log' } } },
    { date: '2026-03-03', values: { 'sys-calories': { value: 1900, source: 'daily_log' } } },
  ])
  // 700 + 1900 = 2600, and the average is over the two days that have a value, not over seven.
  expect(weeks).toMatchObject([{ week_start: '2026-03-02', metrics: { 'sys-calories': { avg: 1300, sum: 2600 } } }])
})

test('a metric that follows from logs is listed day by day, below what somebody recorded', async () => {
  const { owner, restricted, store, anna, orgId } = practice()
  const own = { client_id: anna.id, org_id: orgId }
  const entries = `/clients/${anna.id}/metric-entries`
  const rice = { ...own, food_name: 'Rice', nutrients_snapshot_json: { kcal: 700, carbs: 150, fiber: 5 } }
  for (const logged_date of ['2026-03-01', '2026-03-02', '2026-03-02']) {
    store.insert(foodLogs, { ...rice, logged_date } as any)
  }
  const squat = { exercise_id: 'squat', reps_numeric: 5, load_numeric: 100 }
  const workout = { ...own, completed_at: '2026-03-02T08:00:00Z', duration_minutes: 40 }
  // Two sets of 5 × 100 make the training volume of 1000 expected below.
  await owner.post('/workout-logs', {
    ...workout,
    set_logs: [0, 1].map((set_index) => ({ ...squat, id: `s${set_index}`, set_index })),
  })
  await owner.post('/workout-logs', { ...workout, activity_type: 'run', distance_m: 7500 })
  await owner.post(`${entries}/upsert`, {
    entries: [
      { metric_key: 'sys-calories', recorded_date: '2026-03-02', value: 1900, source_type: 'client_correction' },
    ],
  })

  const list = async (query: string) =>
    (await owner.get(`${entries}?${query}`)).data.map((one: any) => [one.recorded_date, one.value, one.source_type])
  // The correction does not hide what the food adds up to, 2 × 700 = 1400; it is listed above it.
  expect(await list('metric_key=sys-calories')).toEqual([
    ['2026-03-02', 1900, 'client_correction'],
    ['2026-03-02', 1400, 'food_log'],
    ['2026-03-01', 700, 'food_log'],
  ])
  expect(await list('metric_key=sys-calories&to=2026-03-01')).toEqual([['2026-03-01', 700, 'food_log']])
  // 150 of carbohydrate plus 5 of fibre.
  expect(await list('metric_key=sys-carbs&to=2026-03-01'), 'with its fibre, as the goal').toEqual([
    ['2026-03-01', 155, 'food_log'],
  ])
  // Both workouts carry 40 minutes, yet the day has a single entry of 40.
  expect(await list('metric_key=sys-workout-duration')).toEqual([['2026-03-02', 40, 'workout_log']])
  expect(await list('metric_key=sys-training-volume')).toEqual([['2026-03-02', 1000, 'workout_log']])
  expect(await list('metric_key=sys-distance')).toEqual([['2026-03-02', 7.5, 'workout_log']])
  // The food of 1 March is older than the correction of 2 March, so the oldest entry is one that
  // nobody recorded.
  expect((await owner.get(`${entries}?oldest=1`)).data).toContainEqual(
    expect.objectContaining({ metric_key: 'sys-calories', recorded_date: '2026-03-01', unit: 'kcal' }),
  )
  // Without a metric key only recorded entries are listed, here the correction.
  expect(await list('')).toHaveLength(1)

  // The values from logs are cached for each client, so food added after the first read has to
  // renew them.
  store.insert(foodLogs, { ...rice, logged_date: '2026-03-05' } as any)
  expect((await list('metric_key=sys-calories'))[0]).toEqual(['2026-03-05', 700, 'food_log'])
  // Three days with food and the correction.
  expect((await restricted.get(`${entries}?metric_key=sys-calories`)).data).toHaveLength(4)
})

test('a coach may not speak for a log, nor delete what a client answered', async () => {
  const { owner, assistant, anna, orgId } = practice()
  const entries = `/clients/${anna.id}/metric-entries`
  const save = (entry: object, who: Pick<typeof owner, 'post'> = owner) =>
    who.post(`${entries}/upsert`, { entries: [entry] })

  expect((await save(weight('2026-03-01', 80), assistant)).status).toBe(403)
  // Refused as long as the organisation has no metric with this key; the same entry passes once it
  // is created below.
  expect((await save({ ...weight('2026-03-01', 80), metric_key: 'grip' })).status).toBe(422)
  // This source is kept for values that follow from logs.
  expect((await save(weight('2026-03-01', 80, 'food_log'))).status).toBe(422)
  const { key } = (await owner.post('/org-metrics', { org_id: orgId, key: 'grip', name: 'Grip' })).data
  expect((await save({ ...weight('2026-03-01', 80), metric_key: key })).status).toBe(200)

  await save(weight('2026-03-01', 81, 'daily_log'))
  const [answered] = (await owner.get(`${entries}?metric_key=sys-weight`)).data
  // The source decides here: the owner may delete the manual grip entry below, but not an answer
  // from the daily log.
  expect((await owner.delete(`${entries}/${answered.id}`)).status).toBe(403)
  const [entered] = (await owner.get(`${entries}?metric_key=grip`)).data
  expect((await assistant.delete(`${entries}/${entered.id}`)).status).toBe(403)
  expect((await owner.delete(`${entries}/${entered.id}`)).status).toBe(200)
})

test('a day that the coach unmarks is no period day, whoever had marked it', async () => {
  const { owner, anna } = practice()
  const entries = `/clients/${anna.id}/metric-entries`
  const mark = (value: number, source_type: string) => {
    const day = { metric_key: 'sys-period-start', recorded_date: '2026-03-01' }
    const text_value = value ? 'period' : 'no_period'
    return owner.post(`${entries}/upsert`, { entries: [{ ...day, value, text_value, source_type }] })
  }
  await mark(1, 'manual')
  // Saving the 0 under another source also turns the manual 1 into 0. Otherwise the earlier mark
  // would still make it a period day.
  await mark(0, 'daily_log')
  expect((await owner.get(entries)).data.map((entry: any) => [entry.source_type, entry.value]).sort()).toEqual([
    ['daily_log', 0],
    ['manual', 0],
  ])
})

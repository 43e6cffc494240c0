import { expect, test } from 'vitest'
import { practice } from '../../testing'
import { foodLogs } from '../nutrition-center'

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

  expect((await save(weight('2026-03-02', 81, 'daily_log'), weight('2026-03-02', '80.5'))).body.count).toBe(2)
  await save(weight('2026-03-01', 82), weight('2026-03-02', 80.2), { ...weight('2026-03-03', null), text_value: '' })
  const { data } = await owner.get(`${entries}?metric_key=sys-weight`)
  expect(data.map((entry: any) => [entry.recorded_date, entry.value, entry.source_type])).toEqual([
    ['2026-03-03', null, 'manual'],
    ['2026-03-02', 80.2, 'manual'],
    ['2026-03-02', 81, 'daily_log'],
    ['2026-03-01', 82, 'manual'],
  ])
  expect(data[0]).toMatchObject({ org_id: orgId, client_id: anna.id, left_value: null })

  await save({ ...weight('2026-03-02', 9000), metric_key: 'sys-steps' })
  const oldest = (await owner.get(`${entries}?oldest=1`)).data
  expect(oldest.map((entry: any) => [entry.metric_key, entry.recorded_date]).sort()).toEqual([
    ['sys-steps', '2026-03-02'],
    ['sys-weight', '2026-03-01'],
  ])
  await owner.delete(`${entries}/${oldest.find((entry: any) => entry.metric_key === 'sys-steps').id}`)

  const latest = async (query: string) =>
    (await owner.get(`${entries}/latest?keys=sys-weight,sys-steps${query}`)).data['sys-weight']?.value
  expect(await latest('&date=2026-03-05')).toBe(80.2)
  expect(await latest('&date=2026-03-05&window_days=2')).toBeUndefined()
  expect(await latest('&date=2026-03-01&window_days=0')).toBe(82)

  await owner.delete(`${entries}/${data[1].id}`)
  expect(await latest('&date=2026-03-05')).toBe(81)
  expect((await owner.get(`${entries}?from=2026-03-02&to=2026-03-02`)).data).toHaveLength(1)
})

test('a batch with one bad value stores nothing, and others see or change nothing', async () => {
  const { owner, restricted, stranger, anna, boris } = practice()
  const ofAnna = `/clients/${anna.id}/metric-entries`
  const ofBoris = `/clients/${boris.id}/metric-entries`
  for (const wrong of [weight('2026-02-30', 80), weight('2026-03-01', 'heavy'), { value: 1 }]) {
    expect((await owner.post(`${ofBoris}/upsert`, { entries: [weight('2026-03-01', 80), wrong] })).status).toBe(422)
  }
  expect((await owner.get(ofBoris)).data).toEqual([])

  await owner.post(`${ofBoris}/upsert`, { entries: [weight('2026-03-01', 80)] })
  const [entry] = (await owner.get(ofBoris)).data
  expect((await restricted.get(ofBoris)).status).toBe(404)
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
  const calories = { ...weight('2026-03-03', 1900, 'daily_log'), metric_key: 'sys-calories' }
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries: [calories, weight('2026-03-02', 80)] })

  const query = 'from=2026-03-02&to=2026-03-03&keys=sys-calories'
  const { days, weeks } = (await owner.get(`/clients/${anna.id}/effective-metrics?${query}`)).data
  expect(days).toEqual([
    { date: '2026-03-02', values: { 'sys-calories': { value: 700, source: 'food_log' } } },
    { date: '2026-03-03', values: { 'sys-calories': { value: 1900, source: 'daily_log' } } },
  ])
  expect(weeks).toMatchObject([{ week_start: '2026-03-02', metrics: { 'sys-calories': { avg: 1300, sum: 2600 } } }])
})

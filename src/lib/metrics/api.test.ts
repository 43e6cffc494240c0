// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest'
import { fetchClientFoodLogs } from '@/lib/nutrition-center/api'
import { fetchClientMetricEntries, fetchLatestMetricEntries, upsertClientMetricEntries } from './api'

const request = vi.fn<(url: string) => Promise<Response>>()
/**
 * The URLs asked for so far, from what follows '/clients'.
 */
const asked = () => request.mock.calls.map(([url]) => url.replace(/^.*\/clients/, ''))
/**
 * Makes a new Response for each call, since a body can be read only once.
 */
const answer = (data: unknown) => request.mockImplementation(async () => Response.json({ success: true, data }))

// The reset drops the answer along with the calls, so a test that expects a reply has to call
// `answer` first.
beforeEach(() => {
  request.mockReset()
  vi.stubGlobal('fetch', request)
})

// No answer is set: empty lists must return before any request.
it('asks nothing when there is nothing to ask or to save', async () => {
  expect(await fetchLatestMetricEntries('c', [])).toEqual({})
  expect(await upsertClientMetricEntries('c', [])).toBe(0)
  expect(request).not.toHaveBeenCalled()
})

it('sends the filters that are given, a window of no days included', async () => {
  answer(null)
  await fetchClientMetricEntries('c', { metric_key: '', from: '2026-03-01' })
  // 0 is a real window and is sent although it is falsy, while the empty date is left out. The
  // comma between the keys arrives encoded as %2C.
  await fetchLatestMetricEntries('c', ['a', 'b'], { window_days: 0, date: '' })
  expect(asked()).toEqual(['/c/metric-entries?from=2026-03-01', '/c/metric-entries/latest?keys=a%2Cb&window_days=0'])
})

it('reads numbers sent as text, and no value as none', async () => {
  // An empty text must become null and not 0, which is what `Number('')` would give; '0' stays a
  // real zero.
  answer([{ value: '12.5', left_value: '', right_value: '0' }])
  expect(await fetchClientMetricEntries('c')).toEqual([{ value: 12.5, left_value: null, right_value: 0 }])
})

it('asks for food a day around the range and keeps what lies inside', async () => {
  // The reply covers the widened range, 28 February to 8 March. The outer two days are dropped
  // again, and both ends of the range asked for are kept.
  answer(['2026-02-28', '2026-03-01', '2026-03-07', '2026-03-08'].map((logged_date) => ({ logged_date })))
  const food = await fetchClientFoodLogs('c', '2026-03-01', '2026-03-07')
  expect(asked()).toEqual(['/c/food-logs?from=2026-02-28&to=2026-03-08'])
  expect(food.map((entry) => entry.logged_date)).toEqual(['2026-03-01', '2026-03-07'])
})

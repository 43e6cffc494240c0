import { expect, test } from 'vitest'
import { practice } from '../../../testing'
import type { Clock } from './clock'
import { type CoachWork, coachFigures } from './figures'
import { percentages } from './numbers'

// A Wednesday.
const clock: Clock = { now: new Date('2026-06-10T12:00:00Z'), timeZone: 'Europe/Berlin', weekStart: 1 }
const nothing: CoachWork = { clients: 0, targetHours: 24, checkIns: [], planned: [], replies: [], worked: [] }

test('a coach’s figures, from four weeks and the four before', () => {
  const figures = coachFigures(
    {
      clients: 2,
      targetHours: 24,
      checkIns: [
        { sentAt: '2026-05-01T08:00:00Z', handledAt: '2026-05-03T08:00:00Z' },
        { sentAt: '2026-06-01T08:00:00Z', handledAt: '2026-06-01T18:00:00Z' },
        { sentAt: '2026-06-02T08:00:00Z', handledAt: '2026-06-03T14:00:00Z' },
        { sentAt: '2026-06-03T08:00:00Z', handledAt: '2026-06-06T08:00:00Z' },
        // Already Monday in Berlin.
        { sentAt: '2026-06-07T22:30:00Z', handledAt: null },
      ],
      planned: [
        { day: '2026-06-01', isSent: true },
        { day: '2026-06-08', isSent: false },
        { day: '2026-06-10', isSent: false },
        { day: '2026-06-12', isSent: false },
        { day: '2026-06-17', isSent: false },
      ],
      replies: [{ askedAt: '2026-06-09T08:00:00Z', answeredAt: '2026-06-09T10:00:00Z' }],
      worked: [
        { hour: '2026-05-27T08:00:00.000Z', seconds: 3600 },
        { hour: '2026-06-02T08:00:00.000Z', seconds: 3600 },
        { hour: '2026-06-03T08:00:00.000Z', seconds: 1800 },
        // After midnight in Berlin: the next day.
        { hour: '2026-06-09T22:00:00.000Z', seconds: 900 },
      ],
    },
    clock,
  )
  expect(figures.kpis).toEqual({
    review_time: { hours: 30, previous_hours: 48, target_hours: 24, status: 'watch' },
    reply_time: { hours: 2, previous_hours: null, status: 'good' },
    waiting: { count: 1, oldest_hours: 61.5, status: 'behind' },
    on_time: { percent: 50, previous_percent: null, sent: 1, due: 2, status: 'behind' },
    work_hours: {
      this_week_hours: 0.25,
      last_week_hours: 1.5,
      avg_week_hours: 1.5,
      avg_weeks: 1,
      tracking_since: '2026-05-27',
    },
  })
  expect(figures.review_split).toMatchObject({ reviewed: 3, within: 34, between: 33, over: 33, this_week_sent: 1 })
  expect(figures.weeks.slice(-2)).toEqual([
    { start: '2026-06-01', label: 'Jun 1', due: 1, sent: 3, reviewed: 3 },
    { start: '2026-06-08', label: 'Jun 8', due: 2, sent: 1, reviewed: 0 },
  ])
  expect(figures.next_seven_days.map(({ count }) => count)).toEqual([1, 0, 1, 0, 0, 0, 0])
  expect(figures.work_time.weeks.map(({ tracked }) => tracked)).toEqual([
    'none',
    'none',
    'none',
    'partial',
    'full',
    'full',
  ])
  expect(figures.work_time.days.map(({ hours }) => hours)).toEqual([0, 0, 0.25, null, null, null, null])
})

test('a coach who has just begun has no figures instead of zeros', () => {
  const { kpis, review_split, insights } = coachFigures(nothing, clock)
  expect(kpis.review_time).toMatchObject({ hours: null, status: 'none' })
  expect(kpis.waiting).toEqual({ count: 0, oldest_hours: null, status: 'good' })
  expect(kpis.work_hours).toMatchObject({ this_week_hours: null, avg_week_hours: null, tracking_since: null })
  expect(review_split).toMatchObject({ reviewed: 0, within: 0, between: 0, over: 0 })
  expect(insights).toHaveLength(1)
})

test('a coach who has always been slow is not told that all is within the targets', () => {
  const reviewedOn = (day: string) =>
    coachFigures({ ...nothing, checkIns: [{ sentAt: '2026-06-01T08:00:00Z', handledAt: `${day}T09:00:00Z` }] }, clock)
  expect(reviewedOn('2026-06-01').insights).toEqual([expect.stringContaining('within your targets')])
  expect(reviewedOn('2026-06-04').insights).toEqual([expect.stringContaining('after 3 days')])
})

test('whole percentages add up to 100', () => {
  for (const parts of [
    [1, 1, 1],
    [1, 2, 4],
    [0, 0, 7],
    [5, 5, 197],
  ]) {
    expect(percentages(parts).reduce((sum, part) => sum + part)).toBe(100)
  }
})

test('only owners and admins look at colleagues; a review target is a whole number of hours', async () => {
  const { owner, restricted, stranger } = practice()
  const { data: mine } = await owner.get('/dashboard/performance')
  expect(mine.team.map((row: { name: string }) => row.name)).toEqual(['Olga', 'Rita', 'Arno'])
  const ritas = await owner.get(`/dashboard/performance?coach=${restricted.user!.id}`)
  expect(ritas.data).toMatchObject({ coach: { name: 'Rita' }, me: { clients: 1 } })
  expect((await restricted.get('/dashboard/performance')).data.team).toBeUndefined()
  expect((await restricted.get(`/dashboard/performance?coach=${owner.user!.id}`)).status).toBe(403)
  expect((await owner.get(`/dashboard/performance?coach=${stranger.user!.id}`)).status).toBe(403)

  const save = (review_target_hours: unknown) => owner.put('/dashboard/performance/settings', { review_target_hours })
  for (const refused of [0, 169, 2.5, '24', null]) expect((await save(refused)).status).toBe(422)
  expect((await save(168)).data).toEqual({ review_target_hours: 168 })
  expect((await owner.get('/dashboard/performance')).data.me.kpis.review_time.target_hours).toBe(168)
})

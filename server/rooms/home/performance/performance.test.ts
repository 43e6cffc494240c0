/*
 * Checks a coach's performance figures on two levels. The first tests hand made-up work to
 * coachFigures under a fixed clock, so that each expected number can be worked out by hand. The
 * later ones set up a practice, act through its routes and store as the owner, a restricted coach
 * or a client, and read the result back from the dashboard route. One test between them checks the
 * rounding of percentages by itself.
 */
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import type { TeamPerformanceRow } from '@/lib/home/performance'
import { practice } from '../../../testing'
import { directConversation, postMessage } from '../../chat/deliver'
import { deliverDueMessages } from '../../client-training/activities'
import { formSubmissions } from '../../forms/records'
import type { Clock } from './clock'
import { type CoachWork, coachFigures } from './figures'
import { percentages } from './numbers'

// A Wednesday.
const clock: Clock = { now: new Date('2026-06-10T12:00:00Z'), timeZone: 'Europe/Berlin', weekStart: 1 }
/**
 * Each test spreads this and fills in only the work it is about, so whatever it leaves out counts
 * as nothing done.
 */
const nothing: CoachWork = {
  clients: 0,
  targetHours: 24,
  checkIns: [],
  reviews: [],
  planned: [],
  replies: [],
  worked: [],
}

test('an answer counts when it is given, however long the client waited', () => {
  // The question is 35 days old and so older than the last four weeks, but the answer falls within
  // them. The reply is counted by its answer, with the whole wait of 840 hours.
  const replies = [{ askedAt: '2026-05-05T08:00:00Z', answeredAt: '2026-06-09T08:00:00Z' }]
  const { reply_time } = coachFigures({ ...nothing, replies }, clock).kpis
  expect(reply_time).toEqual({ hours: 35 * 24, previous_hours: null, status: 'behind' })
})

test('a coach’s figures, from four weeks and the four before', () => {
  // The waits are 48, 10, 30 and 72 hours. The first was handled in the earlier four weeks and
  // becomes the previous figure. Of the other three the middle one, 30, is expected; their mean
  // would be about 37.
  const reviews = [
    { sentAt: '2026-05-01T08:00:00Z', handledAt: '2026-05-03T08:00:00Z' },
    { sentAt: '2026-06-01T08:00:00Z', handledAt: '2026-06-01T18:00:00Z' },
    { sentAt: '2026-06-02T08:00:00Z', handledAt: '2026-06-03T14:00:00Z' },
    { sentAt: '2026-06-03T08:00:00Z', handledAt: '2026-06-06T08:00:00Z' },
  ]
  const figures = coachFigures(
    {
      clients: 2,
      targetHours: 24,
      reviews,
      checkIns: [
        ...reviews,
        // Already Monday in Berlin.
        { sentAt: '2026-06-07T22:30:00Z', handledAt: null },
      ],
      planned: [
        { day: '2026-06-01', isSent: true, isOnTime: true },
        { day: '2026-06-02', isSent: true, isOnTime: false },
        { day: '2026-06-08', isSent: false, isOnTime: false },
        { day: '2026-06-10', isSent: false, isOnTime: false },
        { day: '2026-06-12', isSent: false, isOnTime: false },
        { day: '2026-06-17', isSent: false, isOnTime: false },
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
  // The open check-in was sent 61.5 hours before the clock's noon. Three planned days lie before
  // today and one of them was met on time, which gives 33%; today's is not yet held against
  // anybody. The average covers a single week, because counting began on a Wednesday and the week
  // of May 25 is incomplete.
  expect(figures.kpis).toEqual({
    review_time: { hours: 30, previous_hours: 48, target_hours: 24, status: 'watch' },
    reply_time: { hours: 2, previous_hours: null, status: 'good' },
    waiting: { count: 1, oldest_hours: 61.5, status: 'behind' },
    on_time: { percent: 33, previous_percent: null, sent: 2, due: 3, status: 'behind' },
    work_hours: {
      this_week_hours: 0.25,
      last_week_hours: 1.5,
      avg_week_hours: 1.5,
      avg_weeks: 1,
      tracking_since: '2026-05-27',
    },
  })
  expect(figures.insights).toContainEqual(expect.stringContaining('Only 33% of the check-ins due'))
  // One review each lies within 24 hours, between 24 and 48, and over 48. Each third is rounded
  // down to 33, and the one point left goes to the first of the equal fractions.
  expect(figures.review_split).toMatchObject({ reviewed: 3, within: 34, between: 33, over: 33, this_week_sent: 1 })
  expect(figures.weeks.slice(-2)).toEqual([
    { start: '2026-06-01', label: 'Jun 1', due: 2, sent: 3, reviewed: 3 },
    { start: '2026-06-08', label: 'Jun 8', due: 2, sent: 1, reviewed: 0 },
  ])
  // The seven days start with today, June 10, so the check-in planned for June 17 is the eighth
  // day and falls out.
  expect(figures.next_seven_days.map(({ count }) => count)).toEqual([1, 0, 1, 0, 0, 0, 0])
  expect(figures.work_time.weeks.map(({ tracked }) => tracked)).toEqual([
    'none',
    'none',
    'none',
    'partial',
    'full',
    'full',
  ])
  // Monday and Tuesday are over without any work and show zero. The days after today are null,
  // since nothing can be said of them yet.
  expect(figures.work_time.days.map(({ hours }) => hours)).toEqual([0, 0, 0.25, null, null, null, null])
})

test('a coach who has just begun has no figures instead of zeros', () => {
  const { kpis, review_split, insights } = coachFigures(nothing, clock)
  expect(kpis.review_time).toMatchObject({ hours: null, status: 'none' })
  expect(kpis.waiting).toEqual({ count: 0, oldest_hours: null, status: 'good' })
  expect(kpis.work_hours).toMatchObject({ this_week_hours: null, avg_week_hours: null, tracking_since: null })
  expect(review_split).toMatchObject({ reviewed: 0, within: 0, between: 0, over: 0 })
  // This is the sentence that fills an otherwise empty list, so even a new coach gets one.
  expect(insights).toHaveLength(1)
})

test('who may not see check-ins is told neither that none wait nor how many came late', () => {
  const planned = [{ day: '2026-06-01', isSent: false, isOnTime: false }]
  // Null stands for check-ins that may not be seen, while an empty list means that there are none.
  // Mixing the two up would tell such a coach that nobody waits.
  const { kpis, insights } = coachFigures({ ...nothing, checkIns: null, planned }, clock)
  expect(kpis.waiting).toEqual({ count: null, oldest_hours: null, status: 'none' })
  expect([kpis.on_time, insights.join()]).toEqual([undefined, expect.not.stringContaining('on time')])
})

test('a coach who has always been slow is not told that all is within the targets', () => {
  // A single review leaves nothing to compare with four weeks ago, so only the status can bring a
  // sentence. The first date gives a wait of one hour, the second one of 73 hours, told as 3 days.
  const reviewedOn = (day: string) =>
    coachFigures({ ...nothing, reviews: [{ sentAt: '2026-06-01T08:00:00Z', handledAt: `${day}T09:00:00Z` }] }, clock)
  expect(reviewedOn('2026-06-01').insights).toEqual([expect.stringContaining('within your targets')])
  expect(reviewedOn('2026-06-04').insights).toEqual([expect.stringContaining('after 3 days')])
})

test('whole percentages add up to 100', () => {
  // Rounded down, three of these rows fall short by one: 5, 5 and 197 give 2, 2 and 95, which is
  // 99. The row with two zeros is exact from the start and must stay so.
  for (const parts of [
    [1, 1, 1],
    [1, 2, 4],
    [0, 0, 7],
    [5, 5, 197],
  ]) {
    expect(percentages(parts).reduce((sum, part) => sum + part)).toBe(100)
  }
})

/**
 * Counts back from the real time, not from the fixed clock above, because these tests go through
 * the running server.
 */
const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3_600_000).toISOString()

/** One column of the Team table, in whole hours by name. */
async function teamColumn({ owner }: ReturnType<typeof practice>, column: 'review_hours' | 'reply_hours') {
  const team: TeamPerformanceRow[] = (await owner.get('/dashboard/performance')).data.team
  // A coach without figures keeps null instead of becoming 0. Rounding to whole hours also absorbs
  // the moments that pass while a test runs.
  return Object.fromEntries(team.map(({ name, [column]: hours }) => [name, hours && Math.round(hours)]))
}

test('a review counts for whoever first ticked the check-in off or answered it', async () => {
  const team = practice()
  const { store, orgId, owner, restricted, anna } = team
  const checkIn = (hours: number) =>
    store.insert(formSubmissions, {
      org_id: orgId,
      client_id: anna.id,
      form_id: 'weekly',
      form_name: 'Weekly',
      form_category: 'check_in',
      responses_json: {},
      submitted_at: hoursAgo(hours),
      reviewed_at: null,
    }).id
  // The first is ticked off now by the owner, 10 hours after it came in; the restricted coach's
  // later tick changes nothing. The second got its answer 26 hours ago, 4 hours after it was sent,
  // so the owner's tick afterwards comes too late to count.
  const [ticked, answered] = [checkIn(10), checkIn(30)]
  await owner.patch(`/form-submissions/${ticked}/review`, {})
  await restricted.patch(`/form-submissions/${ticked}/review`, {})
  const more = { form_submission_id: answered, sent_at: hoursAgo(26) }
  postMessage(store, directConversation(store, anna), restricted.user ?? null, { body: 'Well done', more })
  await owner.patch(`/form-submissions/${answered}/review`, {})
  expect(await teamColumn(team, 'review_hours')).toEqual({ Olga: 10, Rita: 4, Arno: null })
})

test('a planned message, a reminder and a message to many are no replies', async () => {
  const team = practice()
  const { store, orgId, owner, restricted, anna } = team
  const thread = directConversation(store, anna)
  const more = { sender_type: 'client', from_client_id: anna.id, created_at: hoursAgo(5) } as const
  postMessage(store, thread, anna, { body: 'Can I swap the squats?', more })
  await owner.post('/messaging/bulk-message', { org_id: orgId, client_ids: [anna.id], body: 'Closed on Monday' })
  await owner.post('/dashboard/your-day/remind', { items: [{ client_id: anna.id, body: 'Your check-in is due' }] })
  await owner.post('/scheduled-activities', {
    org_id: orgId,
    client_id: anna.id,
    activity_type: 'auto_message',
    scheduled_date: shiftIsoDate(clientLocalDate(anna.timezone), -1),
    config_json: { body: 'How was the week?' },
  })
  // The planned message is dated yesterday in the client's own time zone, so it is due whatever
  // the hour, and goes out only when this job runs.
  await deliverDueMessages(team.server.jobContext())
  // Shows that all three messages really arrived beside the question. Without this the owner's
  // missing reply time could simply mean that nothing was sent.
  expect((await owner.get(`/conversations/${thread.id}/messages`)).data).toHaveLength(4)
  await restricted.post('/chat-messages', { conversation_id: thread.id, body: 'Yes, take split squats' })
  // The wait runs from the question 5 hours ago to the restricted coach's own words, past the
  // three messages in between.
  expect(await teamColumn(team, 'reply_hours')).toEqual({ Olga: null, Rita: 5, Arno: null })
})

test('only owners and admins look at colleagues; a review target is a whole number of hours', async () => {
  const { owner, restricted, stranger } = practice()
  const { data: mine } = await owner.get('/dashboard/performance')
  expect(mine.team.map((row: { name: string }) => row.name)).toEqual(['Olga', 'Rita', 'Arno'])
  const ritas = await owner.get(`/dashboard/performance?coach=${restricted.user!.id}`)
  expect(ritas.data).toMatchObject({ coach: { name: 'Rita' }, me: { clients: 1 } })
  expect((await restricted.get('/dashboard/performance')).data.team).toBeUndefined()
  expect((await restricted.get(`/dashboard/performance?coach=${owner.user!.id}`)).status).toBe(403)
  // Being an owner opens only the figures of one's own team: a coach from outside is refused as
  // well.
  expect((await owner.get(`/dashboard/performance?coach=${stranger.user!.id}`)).status).toBe(403)

  const save = (review_target_hours: unknown) => owner.put('/dashboard/performance/settings', { review_target_hours })
  // The refused values are one below and one above the range of 1 to 168 hours, a fraction, a
  // number given as text, and null.
  for (const refused of [0, 169, 2.5, '24', null]) expect((await save(refused)).status).toBe(422)
  expect((await save(168)).data).toEqual({ review_target_hours: 168 })
  expect((await owner.get('/dashboard/performance')).data.me.kpis.review_time.target_hours).toBe(168)
})

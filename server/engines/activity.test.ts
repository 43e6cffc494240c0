/*
 * Checks how active days become a length of silence and a verdict of quiet. activityOf is tried on
 * bare lists of days, counted back from a fixed 30 June 2026. The later tests put records into the
 * store that practice() gives and ask activityOfClients, which gathers them, caches per client and
 * applies time zones and pauses. Some entries go through the API as a coach's, to tell them from
 * what the client did.
 */
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { clients } from '../accounts'
import { chatMessages } from '../rooms/chat/records'
import { pauses } from '../rooms/client/pauses'
import { habitEntries } from '../rooms/daily-data/records'
import { groupPosts } from '../rooms/groups/records'
import { entryId, metricEntries } from '../rooms/metrics/entries'
import { mediaEntries } from '../rooms/progress/mediaEntries'
import { workoutLogs } from '../rooms/training-log/records'
import type { Collection, Row } from '../store'
import { practice } from '../testing'
import { activityOf, activityOfClients } from './activity'

/** The days that lie so many days before 30 June. */
const ago = (...days: number[]) => days.map((day) => new Date(Date.UTC(2026, 5, 30 - day)).toISOString().slice(0, 10))

// Fewer than four different days within the last 90 give no usual gap, and then seven days of
// silence are quiet. Otherwise the silence must exceed twice the gap and last at least four days:
// for daily training 3 exceeds 2 × 1 but falls short of four, and for weekly visits 14 does not
// exceed 2 × 7 but 15 does. Of the days 80 to 103 only the first lies in the window.
test.each([
  ['never did anything', [], {}],
  ['was here today', [0], { days_since_activity: 0, is_quiet: false }],
  ['is new and silent for six days', [6, 8], { days_since_activity: 6, is_quiet: false }],
  ['is new and silent for a week', [7, 8], { days_since_activity: 7, is_quiet: true }],
  ['trains daily, silent for 3 days', [3, 4, 5, 6], { days_since_activity: 3, is_quiet: false, quiet_days_typical: 1 }],
  ['trains daily, silent for 4 days', [4, 5, 6, 7], { days_since_activity: 4, is_quiet: true, quiet_days_typical: 1 }],
  ['comes weekly, silent for 14 days', [14, 21, 28, 35], { is_quiet: false, quiet_days_typical: 7 }],
  ['comes weekly, silent for 15 days', [15, 22, 29, 36], { is_quiet: true, quiet_days_typical: 7 }],
  ['did much on one day', [5, 5, 5, 5, 5], { days_since_activity: 5, is_quiet: false }],
  ['has no habits of these months', [80, 100, 101, 102, 103], { days_since_activity: 80, is_quiet: true }],
  ['is a day ahead of us', [-1], { days_since_activity: 0 }],
])('a client who %s', (_name, days, expected) => {
  const activity = activityOf(ago(...days), '2026-06-30')
  expect(activity).toMatchObject(expected)
  // toMatchObject passes over extra fields, so a usual gap that should be absent needs a check of
  // its own.
  expect('quiet_days_typical' in activity).toBe('quiet_days_typical' in expected)
})

test.each([
  ['today', 0, false],
  ['six days ago', 6, false],
  ['a week ago', 7, true],
])('a client who joined %s and brought old check-ins along', (_when, joined, is_quiet) => {
  // Quiet is measured from the day of joining, min(300, 7) = 7 in the last case, while
  // days_since_activity keeps the full 300.
  const activity = activityOf(ago(300, 307), '2026-06-30', ago(joined)[0])
  expect(activity).toEqual({ days_since_activity: 300, is_quiet })
})

test('the last sign of life counts however long ago, habits only from the last months', () => {
  const { store, boris, orgId, ...people } = practice()
  // Silence before the coaching began makes nobody quiet, so she must have joined long ago for the
  // 544 days to count.
  const anna = store.update(clients, people.anna.id, { created_at: '2025-01-01T08:00:00.000Z' })
  const now = new Date('2026-06-30T10:00:00Z')
  const log = (client_id: string, log_date: string) =>
    store.insert(workoutLogs, { org_id: orgId, client_id, log_date, set_logs: [] } as never)
  for (const day of ['2025-01-01', '2025-01-02']) log(anna.id, day)
  // With the message, which falls on 29 June in Athens, these make the four days that a usual gap
  // needs: gaps of 7, 7 and 5, median 7.
  for (const day of ['2026-06-10', '2026-06-17', '2026-06-24']) log(boris.id, day)
  const message = { org_id: orgId, conversation_id: 'c', from_client_id: boris.id, sender_type: 'client' }
  // Past midnight in Athens.
  store.insert(chatMessages, { ...message, created_at: '2026-06-28T21:30:00.000Z' } as never)

  const activity = activityOfClients(store, [anna, boris], now)
  expect(activity.get(anna.id)).toEqual({
    days_since_activity: 544,
    last_activity_at: '2025-01-02',
    is_quiet: true,
  })
  expect(activity.get(boris.id)).toMatchObject({
    days_since_activity: 1,
    last_activity_at: '2026-06-28T21:30:00.000Z',
    quiet_days_typical: 7,
  })

  // What is cached between requests follows every change, also one that is taken back.
  const silentDays = (at = now) => activityOfClients(store, [anna], at).get(anna.id)?.days_since_activity
  expect(silentDays(new Date('2026-07-01T10:00:00Z'))).toBe(545)
  const added = log(anna.id, '2026-06-30')
  expect(silentDays()).toBe(0)
  store.remove(workoutLogs, added.id)
  expect(silentDays()).toBe(544)
  const broken = () =>
    store.transaction(() => {
      log(anna.id, '2026-06-29')
      // Asking inside the transaction caches the answer 1, which the rollback has to undo as well.
      expect(silentDays()).toBe(1)
      throw new Error('taken back')
    })
  expect(broken).toThrow('taken back')
  expect(silentDays()).toBe(544)

  // Whoever comes back from a pause has not been quiet in it.
  const isQuiet = () => activityOfClients(store, [anna], now).get(anna.id)?.is_quiet
  // Ending on 24 June, the pause leaves 6 days to count, one short of quiet; ending a day earlier,
  // it leaves 7.
  const pause = store.insert(pauses, { org_id: orgId, client_id: anna.id, from: '2026-01-01', until: ago(6)[0]! })
  expect([silentDays(), isQuiet()]).toEqual([544, false])
  store.update(pauses, pause.id, { until: ago(7)[0]! })
  expect(isQuiet()).toBe(true)
  // Nor who is still in one.
  store.update(pauses, pause.id, { until: null })
  // The 544 days since her last log would make her quiet; the open pause turns that off.
  expect(isQuiet()).toBe(false)
})

test('whatever a client sends is a sign of life, and nothing that a coach enters or an import brings', async () => {
  const { store, owner, anna, orgId } = practice()
  const day = clientLocalDate(anna.timezone)
  const own = { org_id: orgId, client_id: anna.id }
  const value = (source_type: string) => ({
    ...own,
    metric_key: 'sys-steps',
    recorded_date: day,
    value: 1,
    source_type,
  })
  const photo = { ...own, media_type: 'photo', storage_path: 'https://example.com/a.jpg', recorded_date: day }
  const words = { org_id: orgId, group_id: 'g', author_member_id: 'm', body: 'Done!' }
  const isHeardFrom = () => activityOfClients(store, [anna], new Date()).get(anna.id)!.days_since_activity === 0

  // A coach's entry is no sign of life even when it names daily_log as its source.
  const entries = ['manual', 'daily_log'].map((source) => ({ ...value(source), unit: null }))
  expect((await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries })).status).toBe(200)
  expect((await owner.post('/client-media-entries', photo)).status).toBe(200)
  store.insert(metricEntries, value('import') as never)
  store.insert(groupPosts, { ...words, author_client_id: null } as never)
  expect(isHeardFrom()).toBe(false)

  const sent: [Collection<Row>, object][] = [
    [metricEntries as never, value('daily_log')],
    [habitEntries as never, { ...own, habit_key: 'h', recorded_date: day, completed: true }],
    [mediaEntries as never, photo],
    [groupPosts as never, { ...words, author_client_id: anna.id }],
  ]
  // Each record is taken out again before the next, so no collection can pass on the strength of
  // another.
  for (const [of, record] of sent) {
    const { id } = store.insert(of, record)
    expect(isHeardFrom(), of.name).toBe(true)
    store.remove(of, id)
    expect(isHeardFrom(), of.name).toBe(false)
  }

  // One dated ahead is none, and hides none from long ago.
  const on = (recorded_date: string) => store.insert(metricEntries, { ...value('daily_log'), recorded_date } as never)
  on(shiftIsoDate(day, 30))
  expect(isHeardFrom()).toBe(false)
  // A moment beyond tomorrow leaves her among the silent, whose last day is looked up without the
  // window's limit but no later than tomorrow, so this one is found.
  on(shiftIsoDate(day, -200))
  expect(activityOfClients(store, [anna], new Date()).get(anna.id)!.days_since_activity).toBe(200)
})

test('what a client logged stays their sign of life when the coach corrects it', async () => {
  const { store, owner, anna, orgId } = practice()
  const place = { metric_key: 'sys-weight', recorded_date: clientLocalDate(anna.timezone), source_type: 'daily_log' }
  // The id is made from metric, day, source and client, and the coach's entry below repeats them,
  // so it corrects this record instead of adding a second.
  const id = entryId({ ...place, client_id: anna.id })
  store.insert(metricEntries, { ...place, id, org_id: orgId, client_id: anna.id, value: 810, unit: 'kg' } as never)
  const entries = [{ ...place, value: 81, unit: 'kg' }]
  expect((await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries })).status).toBe(200)
  expect((await owner.get(`/clients/${anna.id}`)).data.days_since_activity).toBe(0)
})

import { expect, test } from 'vitest'
import { clients } from '../accounts'
import { chatMessages } from '../rooms/chat/records'
import { pauses } from '../rooms/client/pauses'
import { workoutLogs } from '../rooms/training-log/records'
import { practice } from '../testing'
import { activityOf, activityOfClients } from './activity'

/** The days that lie so many days before 30 June. */
const ago = (...days: number[]) => days.map((day) => new Date(Date.UTC(2026, 5, 30 - day)).toISOString().slice(0, 10))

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
  expect('quiet_days_typical' in activity).toBe('quiet_days_typical' in expected)
})

test.each([
  ['today', 0, false],
  ['six days ago', 6, false],
  ['a week ago', 7, true],
])('a client who joined %s and brought old check-ins along', (_when, joined, is_quiet) => {
  const activity = activityOf(ago(300, 307), '2026-06-30', ago(joined)[0])
  expect(activity).toEqual({ days_since_activity: 300, is_quiet })
})

test('the last sign of life counts however long ago, habits only from the last months', () => {
  const { store, boris, orgId, ...people } = practice()
  const anna = store.update(clients, people.anna.id, { created_at: '2025-01-01T08:00:00.000Z' })
  const now = new Date('2026-06-30T10:00:00Z')
  const log = (client_id: string, log_date: string) =>
    store.insert(workoutLogs, { org_id: orgId, client_id, log_date, set_logs: [] } as never)
  for (const day of ['2025-01-01', '2025-01-02']) log(anna.id, day)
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
      expect(silentDays()).toBe(1)
      throw new Error('taken back')
    })
  expect(broken).toThrow('taken back')
  expect(silentDays()).toBe(544)

  // Whoever comes back from a pause has not been quiet in it.
  const isQuiet = () => activityOfClients(store, [anna], now).get(anna.id)?.is_quiet
  const pause = store.insert(pauses, { org_id: orgId, client_id: anna.id, from: '2026-01-01', until: ago(6)[0]! })
  expect([silentDays(), isQuiet()]).toEqual([544, false])
  store.update(pauses, pause.id, { until: ago(7)[0]! })
  expect(isQuiet()).toBe(true)
})

/*
 * Seeds an empty server at a fixed moment and then checks that its rooms agree with each other.
 * Most checks go through the API as the practice's owner, the way the coach's own screens would
 * see the data, while checks on dates and references read the store directly. The clock of the
 * server and the date given to the seed are the same value, so ages and due dates can be compared
 * exactly. All checks share one seeded practice per moment, so they only read after the setup.
 */
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import type { Client } from '@/lib/client/records'
import type { OrgActivity } from '@/lib/client-training/activities/records'
import { isAwaitingReply } from '@/lib/forms/checkInReply'
import type { FormSubmission } from '@/lib/forms/records'
import { clientHealth } from '@/lib/home/clients/health'
import type { NeedsYouData } from '@/lib/home/needsYou'
import type { PlansRenewal } from '@/lib/home/plansRenewal'
import { FOOD_LOG_MODES, groupFoodDiary } from '@/lib/nutrition-center/diary'
import { memberships, organizations, users } from '../accounts'
import { foods } from '../rooms/foods/records'
import { metricEntries } from '../rooms/metrics/entries'
import { foodLogs } from '../rooms/nutrition-center'
import { mediaEntries } from '../rooms/progress/mediaEntries'
import { workoutLogs } from '../rooms/training-log/records'
import { TestServer } from '../testing'
import { DEMO_EMAIL, seedIfEmpty } from './index'
import { PEOPLE } from './people'

// The second moment is a boundary for day, week and month at once: at 02:30 UTC on Monday 1 June
// it is still Sunday 31 May in the Americas. The longer timeout leaves room for building the whole
// practice.
test.each([
  ['in the middle of a week', '2026-06-10T15:00:00Z'],
  ['before dawn on a Monday that begins a month', '2026-06-01T02:30:00Z'],
])('the demonstration practice tells one story in every room, %s', { timeout: 60_000 }, async (_, moment) => {
  const today = new Date(moment)
  const server = new TestServer()
  server.now = () => today
  // Has to come before the seed, which is meant to find no organisation.
  server.store.removeWhere(organizations, {})
  await seedIfEmpty({ store: server.store, files: server.files, password: 'secret', today })

  const owner = server.store.first(users, { email: DEMO_EMAIL })!
  const org_id = server.store.first(memberships, { user_id: owner.id })!.org_id
  const maria = server.person(owner)
  // Adds org_id as the first query parameter, so a path given here must not have a query of its
  // own. The request for activities below needs a second parameter and is therefore written out.
  const read = async <T>(path: string): Promise<T> => (await maria.get(`${path}?org_id=${org_id}`)).data

  // Clients are matched by full name, so names in PEOPLE have to be unique. A name not found there
  // gives undefined, and the three checks by story are then skipped for that client.
  const storyOf = new Map(PEOPLE.map((person) => [person.name, person.story]))
  const clients = await read<Client[]>('/clients')
  for (const client of clients) {
    const story = storyOf.get(client.full_name)!
    // A negative number would mean activity in the future. Leads lack the field altogether, so 0
    // stands in for them here.
    expect(client.days_since_activity ?? 0, client.full_name).toBeGreaterThanOrEqual(0)
    if (story === 'thriving') expect(client.is_quiet, client.full_name).toBe(false)
    if (story === 'quiet') expect(client.is_quiet, client.full_name).toBe(true)
    if (story === 'lead') expect(client, client.full_name).not.toHaveProperty('days_since_activity')
  }
  for (const { id, full_name, timezone } of clients) {
    // An open range from tomorrow on, by the client's own calendar. For a client in New York at
    // the second moment, today is 31 May, so a record dated 1 June counts as too early although
    // UTC has reached that day.
    const tomorrow = { from: shiftIsoDate(clientLocalDate(timezone, today), 1) }
    const ahead = [
      ...server.store.list(metricEntries, { client_id: id, recorded_date: tomorrow }),
      ...server.store.list(mediaEntries, { client_id: id, recorded_date: tomorrow }),
      ...server.store.list(foodLogs, { client_id: id, logged_date: tomorrow }),
      ...server.store.list(workoutLogs, { client_id: id, log_date: tomorrow }),
    ]
    expect(ahead, `${full_name} has done nothing tomorrow`).toEqual([])
  }
  const submissions = await read<FormSubmission[]>('/form-submissions')
  const waiting = submissions.filter(isAwaitingReply)
  expect(submissions[0]!.submitted_at < today.toISOString()).toBe(true)
  // More than two waiting and fewer than a tenth of all: with the minimum of three, there have to
  // be at least 31 submissions.
  expect(waiting.length).toBeGreaterThan(2)
  expect(waiting.length).toBeLessThan(submissions.length / 10)
  expect((await read<{ unread_total: number }>('/messaging/sync')).unread_total).toBeGreaterThan(0)
  expect((await read<unknown[]>('/groups')).length).toBeGreaterThan(1)

  // No filter and no counter of the coach's home leads to an empty list.
  expect(new Set(clients.map((client) => clientHealth(client).level)).size).toBe(4)
  expect(new Set(clients.map((client) => client.client_type))).toEqual(new Set(['coaching', 'program']))
  const { counts } = await read<NeedsYouData>('/dashboard/needs-you')
  for (const [category, count] of Object.entries(counts)) expect(count, category).toBeGreaterThan(0)
  const { expiring, expired } = await read<PlansRenewal>(`/org/${org_id}/plans-renewal`)
  // Each list must contain both kinds of plan, which also rules out an empty one.
  for (const plans of [expiring, expired]) {
    expect(new Set(plans.map((plan) => plan.plan_type))).toEqual(new Set(['training', 'nutrition']))
  }
  // Logs without a food id drop out through the empty list; each id that remains must lead to a
  // stored food.
  const eaten = new Set(server.store.list(foodLogs).flatMap((log) => log.food_id ?? []))
  expect([...eaten].filter((id) => !server.store.get(foods, id))).toEqual([])
  const modes = clients.flatMap(({ id }) => {
    const diary = groupFoodDiary(server.store.list(foodLogs, { client_id: id }))
    return [...diary.values()].flatMap(({ meals }) => meals.map(({ mode }) => mode))
  })
  // Equality in both directions: each mode occurs in some client's diary, and none occurs that the
  // app does not define.
  expect(new Set(modes)).toEqual(new Set(Object.keys(FOOD_LOG_MODES)))
  // Starts one day early because a log may carry the client's local date, which can still be
  // yesterday. A log without completed_at passes, as comparing null with a string is false.
  const logs = server.store.list(workoutLogs, { log_date: { from: shiftIsoDate(toIsoDate(today), -1) } })
  expect(logs.filter((log) => log.completed_at! > today.toISOString())).toEqual([])
  const activities = (await maria.get(`/scheduled-activities?org_id=${org_id}&from=${moment.slice(0, 10)}`)).data
  const types = new Set(activities.map((activity: OrgActivity) => activity.activity_type))
  // Sorted because a set keeps the order of arrival. The list is exact, so a rest day from that
  // date on would fail as surely as a missing type.
  expect([...types].sort()).toEqual(['auto_message', 'body_stats', 'cardio', 'checkin', 'photos', 'workout'])
})

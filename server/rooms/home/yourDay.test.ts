/*
 * Tests the dashboard's day summary through the routes, with the server's clock held at a fixed
 * moment so that ages and days late come out as exact numbers. The first test compares the summary
 * with the inbox and the performance page while check-ins are answered, reviewed and corrected.
 * The second follows late check-ins through breaks and reminders, and the third counts tasks in
 * two time zones. Steps within a test share one store, so their order matters.
 */
import { expect, test } from 'vitest'
import { isAwaitingReply } from '@/lib/forms/checkInReply'
import type { FormSubmission } from '@/lib/forms/records'
import type { DashboardPerformance } from '@/lib/home/performance'
import type { YourDaySummary } from '@/lib/home/yourDay'
import { clients } from '../../accounts'
import { type Person, practice } from '../../testing'
import { pauses } from '../client/pauses'
import { scheduledActivities } from '../client-training/records'
import { formSubmissions, forms } from '../forms/records'

/**
 * A Wednesday, so the check-ins of the 8th and 9th fall in this week and those of the 1st and 2nd
 * before it.
 */
const NOW = new Date('2026-06-10T11:00:00Z')

/** Two clients, five check-ins and an intake form. */
function checkedIn() {
  const people = practice()
  const { server, store, orgId, anna, boris } = people
  server.now = () => NOW
  const form = (category: 'check_in' | 'intake') =>
    store.insert(forms, {
      org_id: orgId,
      name: 'Weekly',
      category,
      status: 'active',
      fields_json: [],
      settings_json: {},
    })
  const weekly = form('check_in')
  // The metric id ties the answer to body weight; the question names no unit, so kilograms are
  // assumed.
  const fields = [{ id: 'w', type: 'number', label: 'Weight', metricId: 'sys-weight' }]
  const send = (client_id: string, submitted_at: string, weight: number, of = weekly) =>
    store.insert(formSubmissions, {
      org_id: orgId,
      form_id: of.id,
      client_id,
      submitted_at,
      reviewed_at: null,
      responses_json: { w: weight },
      form_fields_json: fields,
      form_name: of.name,
      form_category: of.category,
    })
  // Named for what the first test does with them. Each client has one from last week and one from
  // this week, so a later weight has an earlier one to be compared with.
  const checkIns = {
    answered: send(anna.id, '2026-06-01T08:00:00Z', 70.4),
    waiting: send(anna.id, '2026-06-08T08:00:00Z', 70),
    drafted: send(boris.id, '2026-06-02T08:00:00Z', 90),
    ticked: send(boris.id, '2026-06-09T08:00:00Z', 90),
  }
  // It holds a weight and is as recent as the last check-in, but must not show up among those that
  // wait.
  send(anna.id, '2026-06-09T08:00:00Z', 70, form('intake'))
  return { ...people, checkIns }
}

test('inbox, your day and performance agree on what waits, for everybody', async () => {
  const { owner, restricted, assistant, stranger, anna, boris, checkIns, orgId, store } = checkedIn()
  // Answers a check-in in the client's conversation; the message carries the id of the submission
  // it is about.
  const write = async (client_id: string, form_submission_id: string) => {
    const conversation = (await owner.post('/conversations', { type: 'direct', client_id })).data
    const message = { conversation_id: conversation.id, body: 'Well done', form_submission_id }
    expect((await owner.post('/chat-messages', message)).status).toBe(200)
  }
  // Reads the three places as one person and checks that they agree, then returns the ids, so
  // every call below tests all three.
  const waitingFor = async (person: Person) => {
    const submissions: FormSubmission[] = (await person.get(`/form-submissions?org_id=${orgId}`)).data ?? []
    const inbox = submissions.filter((one) => one.form?.category === 'check_in' && isAwaitingReply(one))
    const day: YourDaySummary = (await person.get('/dashboard/your-day?tz=UTC')).data
    const performance: DashboardPerformance = (await person.get('/dashboard/performance?tz=UTC')).data
    // The inbox has the newest first, while your day starts with the one that has waited longest.
    const ids = inbox.map(({ id }) => id).reverse()
    expect(day.checkins.pending.map(({ id }) => id)).toEqual(ids)
    expect(performance.me.kpis.waiting.count).toBe(ids.length)
    return ids
  }
  const { answered, waiting, drafted, ticked } = checkIns
  expect(await waitingFor(owner)).toEqual([answered.id, drafted.id, waiting.id, ticked.id])

  await write(anna.id, answered.id)
  await write(boris.id, drafted.id)
  // Both check-ins got a message, but only this one is also marked done. The other goes on
  // waiting, so a message alone doesn't settle a check-in.
  await owner.post(`/check-ins/${answered.id}/done`)
  // Reviewed without a word to the client, which settles it as well.
  await owner.patch(`/form-submissions/${ticked.id}/review`, {})
  expect(await waitingFor(owner)).toEqual([drafted.id, waiting.id])
  expect(await waitingFor(assistant)).toEqual([drafted.id, waiting.id])
  // Rita sees only Anna's check-ins, so the one from Boris is missing here.
  expect(await waitingFor(restricted)).toEqual([waiting.id])
  expect(await waitingFor(stranger)).toEqual([])

  const { checkins }: YourDaySummary = (await owner.get('/dashboard/your-day?tz=UTC')).data
  // Since the start of the week two came in, on the 8th and the 9th, and only the one of the 9th
  // has been dealt with.
  expect(checkins.week).toEqual({ reviewed: 1, received: 2 })
  // From 8 June 08:00 to 10 June 11:00 is 51 hours. The weight is compared with the check-in of 1
  // June, although that one no longer waits: 70 - 70.4 = -0.4.
  expect(checkins.pending[1]).toMatchObject({ age_hours: 51, weight: { value: 70, unit: 'kg', delta: -0.4 } })

  // A mistyped weight, put right in Metrics, is told as it is now, and compared so.
  const weigh = (recorded_date: string, value: number) =>
    owner.post(`/clients/${anna.id}/metric-entries/upsert`, {
      entries: [{ metric_key: 'sys-weight', recorded_date, value, unit: 'kg', source_type: 'manual' }],
    })
  // Both days are corrected, so both sides of the comparison change: 71.5 - 72 = -0.5, where the
  // answers in the forms would still give -0.4.
  await weigh('2026-06-01', 72)
  await weigh('2026-06-08', 71.5)
  const corrected: YourDaySummary = (await owner.get('/dashboard/your-day?tz=UTC')).data
  expect(corrected.checkins.pending[1]!.weight).toEqual({ value: 71.5, unit: 'kg', delta: -0.5 })

  // A field that had to be filled in got a 0.
  store.update(formSubmissions, drafted.id, { responses_json: { w: 0 } })
  // Zero is taken as no weight at all, not as a loss of 90 kg.
  expect((await owner.get('/dashboard/your-day?tz=UTC')).data.checkins.pending[0].weight).toBeNull()
})

test('a reminder reaches the client’s conversation, and the list remembers it', async () => {
  const { owner, restricted, server, store, orgId, anna, boris } = checkedIn()
  const plan = (client_id: string, scheduled_date: string, status: 'pending' | 'completed') =>
    store.insert(scheduledActivities, {
      org_id: orgId,
      client_id,
      scheduled_date,
      status,
      activity_type: 'checkin',
      config_json: { form_name: 'Weekly' },
      recurrence_json: null,
    })
  // Reads the late check-ins afresh on each call, so it shows the effect of whatever was changed
  // just before.
  const missed = async (person: Person = owner) =>
    ((await person.get('/dashboard/your-day?tz=UTC')).data as YourDaySummary).checkins.missed
  plan(anna.id, '2026-05-20', 'pending')
  plan(anna.id, '2026-05-27', 'completed')
  plan(anna.id, '2026-06-03', 'pending')
  plan(anna.id, '2026-06-10', 'pending')
  plan(boris.id, '2026-06-08', 'pending')
  // Anna missed 20 May and 3 June. The completed one doesn't count and today's isn't late yet, so
  // the newest missed one is told, 7 days late, with a count of 2.
  expect(await missed()).toMatchObject([
    { client_name: 'Anna Berg', due_date: '2026-06-03', days_late: 7, missed_count: 2, reminded_at: null },
    { client_name: 'Boris Dahl', due_date: '2026-06-08', days_late: 2, missed_count: 1 },
  ])

  for (const [day, check_in_mode] of [
    ['05', 'none'],
    ['09', 'on'],
  ]) {
    // The clock is moved so that check-ins are switched off on the 5th and on again on the 9th.
    server.now = () => new Date(`2026-06-${day}T11:00:00Z`)
    await owner.patch(`/clients/${anna.id}`, { check_in_mode })
  }
  server.now = () => NOW
  // The four days without check-ins are taken off: 7 - 4 = 3.
  expect((await missed())[0]).toMatchObject({ client_name: 'Anna Berg', days_late: 3 })
  // The pause covers six days, both ends included, and overlaps the four above. Days in both count
  // once, so 7 - 6 = 1 is left; adding them up would take off ten.
  const away = store.insert(pauses, { org_id: orgId, client_id: anna.id, from: '2026-06-04', until: '2026-06-09' })
  expect((await missed())[0]).toMatchObject({ client_name: 'Anna Berg', days_late: 1 })
  const activities = (await owner.get(`/clients/${anna.id}/scheduled-activities`)).data
  expect(activities.map((one: { paused_days?: number }) => one.paused_days)).toContain(6)
  store.remove(pauses, away.id)

  const items = [
    { client_id: anna.id, body: 'Hi Anna!' },
    { client_id: boris.id, body: 'Hi Boris!' },
  ]
  // Boris is not Rita's client: she reaches only Anna.
  expect((await restricted.post('/dashboard/your-day/remind', { items })).data).toEqual({ sent: 1 })
  const { data: talks } = await owner.get(`/conversations?org_id=${orgId}`)
  // The reminder has opened a conversation with Anna that the owner sees too, and there is none
  // with Boris.
  expect(talks).toMatchObject([{ client_id: anna.id, last_message: { body: 'Hi Anna!' } }])
  expect((await missed())[0]!.reminded_at).toBe(NOW.toISOString())
  // The text is trimmed before its length is checked, so a lone space is refused as empty.
  expect((await owner.post('/dashboard/your-day/remind', { items: [{ client_id: anna.id, body: ' ' }] })).status).toBe(
    422,
  )

  // Either is enough to take a client off the list: not being active, or having check-ins switched
  // off.
  store.update(clients, anna.id, { status: 'paused' })
  store.update(clients, boris.id, { check_in_mode: 'none' })
  expect(await missed()).toEqual([])
})

test('tasks count by the coach’s own day', async () => {
  const { owner, server, orgId } = practice()
  await owner.post('/coach-tasks', { org_id: orgId, title: 'Call', due_date: '2026-06-10' })
  server.now = () => new Date('2026-06-10T23:30:00Z')
  const tasks = async (tz: string) => (await owner.get(`/dashboard/your-day?tz=${tz}`)).data.tasks
  // At 23:30 UTC it is 19:30 on the 10th in New York, but already 02:30 on the 11th in Athens.
  expect(await tasks('America/New_York')).toEqual({ due_today: 1, overdue: 0 })
  expect(await tasks('Europe/Athens')).toEqual({ due_today: 0, overdue: 1 })
})

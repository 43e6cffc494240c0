/*
 * Drives planned activities through the routes as people with different rights, then checks the
 * replies and, where a reply would not show it, the store. Each test starts from its own
 * practice() call, and its steps build on one another, so their order matters. Message delivery is
 * called by hand: deliverDueMessages gets a job context for a chosen moment, and what is due
 * follows from that moment, the client's timezone and the send_time. Rows that the routes would
 * refuse or not create in the wanted state are inserted into the store directly.
 */
import { expect, test, vi } from 'vitest'
import type { ScheduledActivity } from '@/lib/client-training/activities/records'
import type { TeamMember } from '@/lib/settings/team/permissions'
import { clients } from '../../accounts'
import { practice } from '../../testing'
import { chatMessages } from '../chat/records'
import { formAssignments } from '../forms/records'
import { planCheckIns } from '../forms/schedule'
import { mediaEntries } from '../progress/mediaEntries'
import { workoutLogs } from '../training-log/records'
import { workouts } from '../workout/records'
import { deliverDueMessages } from './activities'
import { clientSessions, scheduledActivities } from './records'

const photos = (client_id: string, scheduled_date: string) => ({ client_id, scheduled_date, activity_type: 'photos' })

test('the photos of an entry go with it only when asked, and come back with “Undo”', async () => {
  const { owner, anna, store } = practice()
  const { data: entry } = await owner.post('/scheduled-activities', photos(anna.id, '2026-03-05'))
  const photo = { client_id: anna.id, media_type: 'photo', recorded_date: '2026-03-05' }
  const urls = ['of this day', 'of another'].map((name) => `https://pictures.example/${encodeURIComponent(name)}`)
  await owner.post('/client-media-entries', { ...photo, storage_path: urls[0], source_id: entry.id })
  // This photo shares the client and the day with the first and differs only in source_id, so the
  // test shows that the link decides what is deleted, not the date.
  await owner.post('/client-media-entries', { ...photo, storage_path: urls[1], source_id: 'another' })
  const left = () => store.list(mediaEntries).map(({ storage_path }) => storage_path)
  // Without the query both photos outlive the entry; with photos=1 only the linked one goes. The
  // undo at the end of each round brings the entry back under the same id, which the next round
  // deletes again.
  for (const [query, expected] of [
    ['', urls],
    ['?photos=1', urls.slice(1)],
  ] as const) {
    await owner.delete(`/scheduled-activities/${entry.id}${query}`)
    expect(left()).toEqual(expected)
    await owner.post('/deletions/undo', { ids: [entry.id] })
    // Both sides are sorted because a restored photo may come back at another place in the list.
    expect(left().toSorted()).toEqual(urls.toSorted())
  }
})

test('activities are planned one by one or in runs, and what is done stays on its day', async () => {
  const { owner, anna, boris, orgId } = practice()
  const one = (await owner.post('/scheduled-activities', photos(anna.id, '2026-03-05'))).data
  expect(one).toMatchObject({ org_id: orgId, status: 'pending', recurrence_json: null })
  // A body with items plans several activities at once, for different clients too, and is answered
  // with a list instead of a single record.
  const run = await owner.post('/scheduled-activities', {
    items: [photos(boris.id, '2026-03-03'), photos(anna.id, '2026-03-01')],
  })
  expect(run.data).toHaveLength(2)
  const day = async (query: string) =>
    (await owner.get(`/scheduled-activities?org_id=${orgId}${query}`)).data.map((activity: any) => [
      activity.client_name,
      activity.scheduled_date,
    ])
  // The entry of 1 March falls before the range. The other two come by date and not by creation,
  // since the one of 5 March was posted first.
  expect(await day('&from=2026-03-02')).toEqual([
    ['Boris Dahl', '2026-03-03'],
    ['Anna Berg', '2026-03-05'],
  ])

  // The same move is tried before and after completion: while pending it passes, once completed it
  // is a conflict. The entry therefore still stands on the 6th below, not on the 7th.
  await owner.patch(`/scheduled-activities/${one.id}`, { scheduled_date: '2026-03-06' })
  await owner.patch(`/scheduled-activities/${one.id}`, { status: 'completed' })
  const refused = await owner.patch(`/scheduled-activities/${one.id}`, { scheduled_date: '2026-03-07' })
  expect([refused.status, refused.body.message]).toEqual([409, expect.stringMatching(/^Already done: ./)])
  expect(await day('&status=completed')).toEqual([['Anna Berg', '2026-03-06']])
  // Being done blocks a move but not a deletion.
  await owner.delete(`/scheduled-activities/${one.id}`)
  expect(await day('&status=completed')).toEqual([])
})

test("the organisation's list also holds workouts, a client's own list does not", async () => {
  const { owner, restricted, store, anna, boris, orgId } = practice()
  const session = { org_id: orgId, client_plan_id: null, scheduled_date: '2026-03-05' }
  // Sessions go straight into the store, so one can start out as completed without a workout
  // having been logged for it.
  const plan = (client_id: string, source_workout_session_id: string, status: 'scheduled' | 'completed') =>
    store.insert(clientSessions, { ...session, client_id, source_workout_session_id, status })
  const workout = (workout_type: string) =>
    store.insert(workouts, { org_id: orgId, name: 'Run', workout_type, content_json: { sections: [] } } as never).id
  plan(anna.id, workout('cardio'), 'completed')
  plan(boris.id, workout('strength'), 'scheduled')
  const seen = async (person: typeof restricted, query = '') =>
    (await person.get(`/scheduled-activities?org_id=${orgId}&from=2026-03-01&to=2026-03-31${query}`)).data.map(
      (one: any) => [one.client_name, one.activity_type, one.status],
    )
  // The range holds a session of each client, but the restricted coach reaches only one of them. A
  // cardio workout is listed under its own kind, with its status unchanged.
  expect(await seen(restricted)).toEqual([['Anna Berg', 'cardio', 'completed']])
  // A strength workout is listed as “workout”, and its session status “scheduled” reads as
  // “pending”, the word that activities use. The filter works on the listed kind, so the cardio
  // session drops out.
  expect(await seen(owner, '&activity_type=workout')).toEqual([['Boris Dahl', 'workout', 'pending']])
  expect((await owner.get(`/clients/${anna.id}/scheduled-activities`)).data).toEqual([])
})

test('a run with one bad or foreign item plans nothing; others are refused', async () => {
  const { owner, restricted, stranger, assistant, anna, boris } = practice()
  // The good item comes first, so a route that stored items one after another would leave it
  // behind when the last one fails.
  const items = (last: object) => ({ items: [photos(anna.id, '2026-03-05'), last] })
  expect((await owner.post('/scheduled-activities', items(photos(anna.id, 'soon')))).status).toBe(422)
  // A client out of reach is answered with 404, as if there were none, while the assistant below,
  // who may not plan, gets 403.
  expect((await restricted.post('/scheduled-activities', items(photos(boris.id, '2026-03-05')))).status).toBe(404)
  expect((await assistant.post('/scheduled-activities', photos(anna.id, '2026-03-05'))).status).toBe(403)
  // Proves that none of the three refused requests left the valid entry behind.
  expect((await owner.get(`/clients/${anna.id}/scheduled-activities`)).data).toEqual([])

  const ofBoris = (await owner.post('/scheduled-activities', photos(boris.id, '2026-03-05'))).data
  // A list without a named client leaves out what is out of reach instead of refusing; only naming
  // the entry itself gives 404.
  expect((await restricted.get('/scheduled-activities')).data).toEqual([])
  expect((await restricted.patch(`/scheduled-activities/${ofBoris.id}`, { status: 'skipped' })).status).toBe(404)
  expect((await stranger.delete(`/scheduled-activities/${ofBoris.id}`)).status).toBe(404)
})

test("a planned message goes out once, at its hour on the client's clock", async () => {
  const { server, owner, store, anna } = practice()
  // New York is five hours behind UTC on this date, as summer time starts later in March, so 09:00
  // there is 14:00Z.
  store.update(clients, anna.id, { timezone: 'America/New_York' })
  // The sent sender_id must not count: the message is expected to carry the id of the person who
  // planned it.
  const config_json = { body: 'Hi {first name}!', send_time: '09:00', sender_id: 'somebody else' }
  const planned = { client_id: anna.id, activity_type: 'auto_message', scheduled_date: '2026-03-05', config_json }
  const broken = { ...planned, config_json: { body: 5 } }
  expect((await owner.post('/scheduled-activities', broken)).status).toBe(422)
  // An older version may have stored one like it; it holds up no other.
  store.insert(scheduledActivities, { ...broken, org_id: anna.org_id, status: 'pending' } as never)
  // Delivery reports the broken entry through console.error. The spy keeps that out of the test
  // output and lets the test check that the failure was not swallowed.
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  await owner.post('/scheduled-activities', planned)
  const sent = () => store.list(chatMessages).map((message) => [message.body, message.sender_id])

  // One minute early nothing goes out, at 14:00Z the message does, and the run at 14:01Z must not
  // send it again.
  await deliverDueMessages(server.jobContext(new Date('2026-03-05T13:59:00Z')))
  expect(sent()).toEqual([])
  await deliverDueMessages(server.jobContext(new Date('2026-03-05T14:00:00Z')))
  await deliverDueMessages(server.jobContext(new Date('2026-03-05T14:01:00Z')))
  expect(sent()).toEqual([['Hi Anna!', owner.user!.id]])
  const activities = (await owner.get(`/clients/${anna.id}/scheduled-activities`)).data
  // The broken entry stays pending, and the sound one behind it was still delivered.
  expect(activities).toMatchObject([{ status: 'pending' }, { status: 'completed' }])
  expect(logged).toHaveBeenCalled()
  logged.mockRestore()
})

test('after a time without the server the planned messages of two days come in their order, and the same question once', async () => {
  const { server, owner, store, anna, boris } = practice()
  const plan = (client_id: string, scheduled_date: string, body: string, send_time = '09:00') =>
    owner.post('/scheduled-activities', {
      client_id,
      activity_type: 'auto_message',
      scheduled_date,
      config_json: { body, send_time },
    })
  // The entries are created out of order on purpose, so that the delivery has to sort them by day
  // and hour. Equal hours keep the order in which they were planned.
  await plan(anna.id, '2026-01-25', 'How did the week feel?')
  await plan(anna.id, '2026-01-24', 'Deload starts', '18:00')
  const { data: first } = await plan(anna.id, '2026-01-24', 'New plan')
  await plan(anna.id, '2026-01-24', 'Any questions?')
  await owner.patch(`/scheduled-activities/${first.id}`, { config_json: { body: 'New plan today' } })
  // The same question is due again for this client on the 25th at 09:00, so this earlier one is
  // dropped as repeated and only the later one goes out.
  await plan(anna.id, '2026-01-24', 'How did the week feel?', '07:00')
  await plan(anna.id, '2026-02-01', 'How did the week feel?')
  // The same words to another client are no repetition, so this one is sent as well.
  await plan(boris.id, '2026-01-24', 'How did the week feel?')
  // At noon on the 25th, what was due on the 23rd or before is too old to send and ends as late;
  // the messages of the 24th still go out.
  await plan(anna.id, '2026-01-23', 'Day 5')
  await plan(anna.id, '2026-01-02', 'Day 1')

  await deliverDueMessages(server.jobContext(new Date('2026-01-25T12:00:00Z')))
  const texts = store.list(chatMessages, {}, { order: 'created_at' }).map(({ body }) => body)
  const [question, ...others] = ['How did the week feel?', 'New plan today', 'Any questions?']
  // The first question is the other client's, due on the 24th at 09:00. Next come the 18:00
  // message of that day and this client's own question of the 25th.
  expect(texts).toEqual([...others, question, 'Deload starts', question])
  const { data } = await owner.get(`/clients/${anna.id}/scheduled-activities`)
  const outcomes = data.map((one: ScheduledActivity) => one.unsent_because ?? one.status)
  const completed = Array(4).fill('completed')
  // Eight entries of one client: four sent, two late, one still to come on 1 February and one
  // repeated. Sorting makes the comparison independent of their dates.
  expect(outcomes.sort()).toEqual([...completed, 'late', 'late', 'pending', 'repeated'])
})

test.each(['archived', 'paused'])('a client who was %s gets what is due from their return on', async (status) => {
  const { server, owner, store, anna } = practice()
  store.update(clients, anna.id, { timezone: 'America/New_York' })
  for (const day of ['12', '15', '20', '21'])
    await owner.post('/scheduled-activities', {
      client_id: anna.id,
      activity_type: 'auto_message',
      scheduled_date: `2026-01-${day}`,
      config_json: { body: `For January ${day}`, send_time: '18:00' },
    })
  // Moves the server's clock and not only the job's, because the routes called between the runs
  // judge by today's date too.
  const at = (moment: string) => {
    server.now = () => new Date(moment)
    return deliverDueMessages(server.jobContext())
  }
  const planned = async () => (await owner.get(`/clients/${anna.id}/scheduled-activities`)).data
  const statuses = async () => (await planned()).map((one: { status: string }) => one.status)
  const sent = () => store.list(chatMessages, {}, { order: 'created_at' }).map(({ body }) => body)

  await owner.patch(`/clients/${anna.id}`, { status })
  // In New York it is 20:00 on the 12th, two hours after the message was due. It stays pending
  // while its day lasts, since the client could still return.
  await at('2026-01-13T01:00:00Z')
  expect(new Set(await statuses())).toEqual(new Set(['pending']))
  // Now it is 07:00 on the 13th there. The day is over, so the entry is skipped with the client's
  // status as the reason; the empty objects accept whatever the later entries hold.
  await at('2026-01-13T12:00:00Z')
  expect(await planned()).toMatchObject([{ status: 'skipped', unsent_because: status }, {}, {}, {}])
  // The server was off since, and has only just started.
  server.now = () => new Date('2026-01-20T23:30:00Z')
  // The client returns at 18:30 local time, after the hour of that day's message. It is sent all
  // the same, so the day of return counts as a whole, while the 15th, which lies before it, is
  // skipped.
  await owner.patch(`/clients/${anna.id}`, { status: 'active' })
  await at('2026-01-20T23:40:00Z')
  expect([await statuses(), sent()]).toEqual([['skipped', 'skipped', 'completed', 'pending'], ['For January 20']])

  const [missed] = await planned()
  const move = (scheduled_date: string) => owner.patch(`/scheduled-activities/${missed.id}`, { scheduled_date })
  // A skipped entry may be planned again, but not for a day that is over on the 20th. A move to a
  // coming day makes it pending and clears the reason.
  expect((await move('2026-01-14')).status).toBe(409)
  expect((await move('2026-01-22')).data).toMatchObject({ status: 'pending', unsent_because: null })
  await at('2026-01-22T23:40:00Z')
  // No run took place on the 21st, so that day's message is sent a day late, ahead of the one
  // moved to the 22nd.
  expect(sent()).toEqual(['For January 20', 'For January 21', 'For January 12'])
})

test('what a coach planned who has given the client away since, or left the team, goes out in nobody’s name', async () => {
  const { server, owner, restricted, store, anna, orgId } = practice()
  const planned = { client_id: anna.id, activity_type: 'auto_message' }
  for (const [scheduled_date, body] of [
    ['2026-01-12', 'Ready?'],
    ['2026-01-13', 'Half way!'],
    ['2026-01-14', 'Done!'],
  ])
    await restricted.post('/scheduled-activities', { ...planned, scheduled_date, config_json: { body } })
  const user_id = restricted.user!.id
  const deliver = (day: string) => deliverDueMessages(server.jobContext(new Date(`${day}T12:00:00Z`)))
  await deliver('2026-01-12')
  // An empty list takes all clients from the coach, who remains in the team. The next delivery
  // covers that state, and the one after the removal from the team covers the other.
  await owner.put('/team/client-assignments', { org_id: orgId, team_user_id: user_id, client_ids: [] })
  await deliver('2026-01-13')
  const team: TeamMember[] = (await owner.get(`/team/memberships?org_id=${orgId}`)).data
  await owner.delete(`/team/memberships/${team.find((member) => member.user_id === user_id)!.id}`)
  await deliver('2026-01-14')
  // Losing access changes only the sender: each message is still delivered, with null in place of
  // the coach's id.
  expect(store.list(chatMessages).map(({ body, sender_id }) => [body, sender_id])).toEqual([
    ['Ready?', user_id],
    ['Half way!', null],
    ['Done!', null],
  ])
})

test('clearing a calendar takes what is open, of the chosen kinds and days only', async () => {
  const { owner, assistant, stranger, store, anna, orgId } = practice()
  const mine = { client_id: anna.id, org_id: orgId }
  const session = (scheduled_date: string, status: 'scheduled' | 'completed' = 'scheduled') =>
    store.insert(clientSessions, {
      ...mine,
      scheduled_date,
      status,
      source_workout_session_id: 'w',
      client_plan_id: null,
    })
  // Only the session of the 2nd is open. The 3rd is completed, and the 4th is still marked
  // scheduled but gets a workout log below, which protects it as well.
  const [, , logged] = [session('2026-03-02'), session('2026-03-03', 'completed'), session('2026-03-04')]
  session('2026-03-20')
  store.insert(workoutLogs, { ...mine, client_session_id: logged!.id, set_logs: [] } as any)
  await owner.post('/scheduled-activities', { items: [photos(anna.id, '2026-03-02'), photos(anna.id, '2026-03-20')] })
  // The preview names cardio entries by the first line of their note, so the goal on the second
  // line must not appear.
  const race = { activity_type: 'cardio', config_json: { note_text: 'RACE 10k\nGoal 45:00' } }
  await owner.post('/scheduled-activities', { ...race, client_id: anna.id, scheduled_date: '2026-03-07' })
  // Two check-ins on the same day differ only in their assignment: the single form counts under
  // forms, the recurring one is reported apart as weekly_checkin.
  for (const one_off of [true, false]) {
    const assignment = store.insert(formAssignments, { ...mine, form_id: 'f', one_off } as any)
    const item = { ...mine, activity_type: 'checkin', status: 'pending', scheduled_date: '2026-03-05' }
    store.insert(scheduledActivities, { ...item, source_assignment_id: assignment.id } as any)
  }

  const address = `/clients/${anna.id}/calendar/clear`
  const week = { from: '2026-03-01', to: '2026-03-07' }
  const preview = () => owner.post(address, { ...week, preview: true }).then((reply) => reply.data)
  // The last day belongs to the range, as the race on the 7th is counted. The entries of the 20th
  // are not.
  const counts = { workouts: 1, cardio: 1, body_stats: 0, photos: 1, messages: 0, forms: 1 }
  expect(await preview()).toEqual({ counts, cardio_names: ['RACE 10k'], weekly_checkin: 1 })
  expect((await owner.post(address, { ...week, kinds: [] })).status).toBe(422)
  expect((await assistant.post(address, { ...week, kinds: ['photos'] })).status).toBe(403)
  expect((await stranger.post(address, { ...week, preview: true })).status).toBe(404)

  const cleared = await owner.post(address, { ...week, kinds: ['workouts', 'forms', 'cardio'] })
  expect(cleared.data).toEqual({ total: 3, cleared: { workouts: 1, forms: 1, cardio: 1 } })
  // Photos were not among the chosen kinds, so their count is unchanged.
  expect((await preview()).counts).toEqual({ ...counts, workouts: 0, forms: 0, cardio: 0 })
  // With null as its end the range is open, which takes the session of the 20th.
  expect((await owner.post(address, { from: '2026-03-08', to: null, kinds: ['workouts'] })).data.total).toBe(1)
  // The completed session and the logged one are left. Of the assignments only the recurring one
  // remains, as the single form's was removed together with its entry.
  expect(store.count(clientSessions)).toBe(2)
  expect(store.count(formAssignments)).toBe(1)
})

test('a check-in that the coach takes off stays away, and a single form goes where its day goes', async () => {
  const { server, store, owner, anna, orgId } = practice()
  // This is a Wednesday, so the first Monday to be planned is 10 March, and three fall before the
  // end of the month's 30th day.
  server.now = () => new Date('2025-03-05T10:00:00Z')
  const question = { id: 'q', type: 'text', label: 'How was it?', required: true }
  const form = { org_id: orgId, name: 'Weekly', category: 'check_in', fields_json: [question] }
  const { id: form_id } = (await owner.post('/forms', form)).data
  const given = { client_id: anna.id, form_id, check_in_day: 'Monday', check_in_frequency: 'weekly' }
  await owner.post('/form-assignments', given)
  const days = async () =>
    (await owner.get(`/clients/${anna.id}/scheduled-activities?to=2025-03-30`)).data.map(
      ({ id, scheduled_date }: { id: string; scheduled_date: string }) => ({ id, day: scheduled_date.slice(5) }),
    )
  const before = await days()
  expect(before.map(({ day }: { day: string }) => day)).toEqual(['03-10', '03-17', '03-24'])
  await owner.delete(`/scheduled-activities/${before[1].id}`)
  // Planning runs again to show that it does not fill the gap on the 17th: a deleted check-in is
  // remembered, not just missing.
  planCheckIns(store, store.must(clients, anna.id), server.now())
  expect((await days()).map(({ day }: { day: string }) => day)).toEqual(['03-10', '03-24'])

  const once = { client_id: anna.id, form_id, one_off: true, due_date: '2025-03-12', scheduled_date: '2025-03-12' }
  const { id } = (await owner.post('/form-assignments', once)).data
  const assignment = async () =>
    (await owner.get(`/form-assignments?client_id=${anna.id}`)).data.find((one: { id: string }) => one.id === id)
  const [item] = (await days()).filter(({ day }: { day: string }) => day === '03-12')
  // For a single form the calendar entry and the assignment are tied: moving one shifts the due
  // date of the other, and deleting the entry removes the assignment, so the form is no longer
  // asked for.
  await owner.patch(`/scheduled-activities/${item.id}`, { scheduled_date: '2025-03-14' })
  expect(await assignment()).toMatchObject({ due_date: '2025-03-14' })
  await owner.delete(`/scheduled-activities/${item.id}`)
  expect(await assignment()).toBeUndefined()
})

test('a planned message is not moved to an hour that has passed for the client', async () => {
  const { server, owner, anna } = practice()
  server.now = () => new Date('2025-03-05T10:00:00Z')
  const planned = { client_id: anna.id, activity_type: 'auto_message', scheduled_date: '2025-03-07' }
  const { id } = (await owner.post('/scheduled-activities', { ...planned, config_json: { send_time: '09:00' } })).data
  // On the 5th the hour of 09:00 is already over for this client at 10:00Z, so moving there is
  // refused although the day itself is today. The 6th is still ahead and is accepted.
  const refused = await owner.patch(`/scheduled-activities/${id}`, { scheduled_date: '2025-03-05' })
  expect([refused.status, refused.body.message]).toEqual([409, expect.stringContaining('09:00 has passed')])
  expect((await owner.patch(`/scheduled-activities/${id}`, { scheduled_date: '2025-03-06' })).status).toBe(200)
})

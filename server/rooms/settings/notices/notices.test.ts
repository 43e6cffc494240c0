/*
 * These tests run the notice jobs by hand at chosen moments, against a practice with a push
 * service and a mail server of its own, and compare what each person's browser or mailbox has
 * received. Most write rows straight into the store, as an import or the clients' application
 * would, and then call round. The first round in a test only sets the starting point: what is in
 * the store by then counts as history, and the clients' days are noted without being judged. Later
 * rounds therefore depend on the ones before them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { clients } from '../../../accounts'
import { deliverNotices } from '../../../push'
import { practice } from '../../../testing'
import { mailServer } from '../../../testing/mailServer'
import { pushService } from '../../../testing/push'
import { chatMessages, conversationMembers, conversations } from '../../chat/records'
import { clientPlanPhases, clientPlans, clientSessions } from '../../client-training/records'
import { formSubmissions, forms } from '../../forms/records'
import { targetVersions } from '../../goals/targets'
import { foodLogs } from '../../nutrition-center'
import { workoutLogs } from '../../training-log/records'
import { workouts } from '../../workout/records'
import { notifyArrivals } from './arrivals'
import { notifyClosings } from './closings'
import { sendFormMails } from './formMails'

/**
 * Made anew for each test, so that no browser starts with the messages of an earlier one.
 */
let service: Awaited<ReturnType<typeof pushService>>
beforeEach(async () => {
  vi.stubEnv('ALLOW_LOCAL_SERVICES', 'yes')
  vi.stubEnv('PUSH_CONTACT', 'mailto:ops@coach.example')
  service = await pushService()
})
// This also takes back the mail settings that a single test has stubbed.
afterEach(() => {
  vi.unstubAllEnvs()
  service.close()
})

/** The practice with a browser for the owner, for a colleague who sees only Anna and for an assistant. */
async function office() {
  const people = practice()
  const { server, owner, restricted, assistant } = people
  // The letters matter later: the test about lost rights makes a browser unreachable under "/a" or
  // "/r".
  const browsers = { owner: service.browser('o'), restricted: service.browser('r'), assistant: service.browser('a') }
  for (const [name, person] of Object.entries({ owner, restricted, assistant }))
    await person.post('/push/devices', browsers[name as keyof typeof browsers].registration)
  /** A round of all jobs at this moment; returns what each browser has shown since the last one. */
  const seen: Record<string, number> = {}
  // Delivery comes last, so that what the two other jobs have just found is shown in the same
  // round. Mails are not part of it; their test runs sendFormMails itself.
  async function round(moment = new Date()) {
    const context = server.jobContext(moment)
    await notifyArrivals(context)
    await notifyClosings(context)
    await deliverNotices(context)
    return Object.fromEntries(
      Object.entries(browsers).map(([name, browser]) => {
        // The service keeps all messages of a browser, so the count from the last round says where
        // the new ones begin: after two seen, slice(2) leaves the third and later.
        const all = browser.messages()
        const fresh = all.slice(seen[name] ?? 0)
        seen[name] = all.length
        return [name, fresh]
      }),
    )
  }
  return { ...people, round }
}

const nothing = { owner: [], restricted: [], assistant: [] }

test('what clients do is told once, to those who may see it, and never what was there before', async () => {
  const { store, orgId, owner, anna, boris, round } = await office()
  // Each call opens a direct conversation of its own. The fields in more come last and win, which
  // is how a message gets into a group, gets an old date or becomes the coach's.
  const say = (client: typeof anna, body: string, more = {}) => {
    const talk = store.insert(conversations, { org_id: orgId, client_id: client.id, type: 'direct' })
    return store.insert(chatMessages, {
      conversation_id: talk.id,
      org_id: orgId,
      sender_type: 'client',
      sender_id: client.id,
      from_client_id: client.id,
      delivery_status: 'sent',
      body,
      ...more,
    } as never)
  }
  const checkIn = store.insert(forms, { org_id: orgId, name: 'Weekly', category: 'check_in', fields_json: [] } as never)
  // completed_at is now, which makes the log news, while log_date decides which logs count as
  // earlier when records are compared.
  const lift = (kg: number, day: string) => ({
    org_id: orgId,
    client_id: anna.id,
    status: 'completed',
    log_date: day,
    completed_at: new Date().toISOString(),
    set_logs: [
      {
        exercise_id: 'squat',
        exercise_name: 'Squat',
        set_index: 1,
        load_numeric: kg,
        reps_numeric: 5,
        load_unit: 'kg',
      },
    ],
  })
  // Both rows are there before the first round and are never told themselves, but the 90 kg remain
  // the record that the 100 kg below have to beat.
  say(anna, 'From the demonstration')
  store.insert(workoutLogs, lift(90, '2026-01-05') as never)
  expect(await round()).toEqual(nothing)

  const message = say(anna, 'My knee hurts')
  say(boris, 'Hello')
  // Its own date counts and not the moment of the insert: more than 24 hours old is no news.
  say(anna, 'Imported', { created_at: '2024-01-01T10:00:00.000Z' })
  const first = await round()
  expect(first.owner!.map(({ title, body }: { title: string; body: string }) => [title, body])).toEqual([
    ['Anna Berg', 'My knee hurts'],
    ['Boris Dahl', 'Hello'],
  ])
  expect(first.restricted).toEqual([
    {
      title: 'Anna Berg',
      body: 'My knee hurts',
      url: `/messages?c=${message.conversation_id}`,
      tag: `msg-${message.conversation_id}`,
    },
  ])
  // A message changes when it is transcribed or reacted to.
  store.update(chatMessages, message.id, { transcript: 'x' } as never)
  // The update gives the message a new revision, so it is read again; its id among the told
  // notices keeps it quiet.
  expect(await round()).toEqual(nothing)

  // Written by the owner, so a reaction to it is for the owner alone.
  const answer = say(anna, 'Rest it', { sender_type: 'coach', sender_id: owner.user!.id, from_client_id: null })
  const reaction = { id: 'r1', emoji: '👍', reactor_type: 'client', reactor_id: anna.id, reactor_name: 'Anna' }
  store.update(chatMessages, answer.id, { reactions: [{ ...reaction, created_at: new Date().toISOString() }] } as never)
  store.insert(formSubmissions, {
    org_id: orgId,
    client_id: anna.id,
    form_id: checkIn.id,
    submitted_at: new Date().toISOString(),
    responses_json: {},
  } as never)
  store.insert(workoutLogs, lift(100, '2026-02-05') as never)
  const bodies = (await round()).owner!.map(({ body }: { body: string }) => body)
  // Sorted on both sides, because the test does not depend on the order in which the three arrive.
  expect(bodies.sort()).toEqual(['Reacted 👍 to "Rest it"', 'Sent their check-in: Weekly', 'Squat 100 kg × 5'].sort())
  expect(await round()).toEqual(nothing)

  // An import brings today's check-in too.
  const moment = new Date().toISOString()
  // Recent enough to be news, so it is only reviewed_at that keeps it from being told.
  const imported = { org_id: orgId, client_id: anna.id, form_id: checkIn.id, submitted_at: moment, reviewed_at: moment }
  store.insert(formSubmissions, { ...imported, responses_json: {} } as never)
  // A colleague who may not see Boris can't open a chat that he is in.
  const group = store.insert(conversations, { org_id: orgId, type: 'group', name: 'Runners' })
  for (const { id } of [anna, boris])
    store.insert(conversationMembers, { org_id: orgId, conversation_id: group.id, client_id: id })
  const asked = say(anna, 'Who runs today?', { conversation_id: group.id, reactions: [] })
  const wave = { ...reaction, id: 'r2', created_at: moment }
  // Without a sender_id nobody in particular wrote it, so the reaction goes to each reader who may
  // open the chat. The owner hears of it, the restricted colleague does not.
  say(anna, 'Me', {
    conversation_id: group.id,
    sender_type: 'coach',
    sender_id: null,
    from_client_id: null,
    reactions: [wave],
  })
  const inGroup = await round()
  expect(inGroup.owner!.map(({ body }: { body: string }) => body).sort()).toEqual(['Reacted 👍 to "Me"', asked.body])
  expect(inGroup.restricted).toEqual([])

  // Whoever works in two practices may have the other one on the screen.
  await owner.post('/organizations', { name: 'Second' })
  // The owner now belongs to two practices, so the address has to name the one that the message is
  // from.
  const { conversation_id } = say(anna, 'Hello again')
  expect((await round()).owner).toMatchObject([{ url: `/messages?c=${conversation_id}&working_in=${orgId}` }])
})

// New York is four hours behind Greenwich on these days, so Anna's day ends at 04:00 UTC. The
// rounds go from Friday noon to Monday, each placed just before or after a moment at which
// something becomes due.
test("a client's day is judged when it ends where they live, and each coach is told when they like", async () => {
  const { store, orgId, owner, restricted, anna, round } = await office()
  store.update(clients, anna.id, { timezone: 'America/New_York' })
  // The night to 29 March is an hour shorter in Athens.
  await restricted.put('/push/settings', { missed_workout: { timing: 'morning', hour: 8, timezone: 'Europe/Athens' } })
  const own = { org_id: orgId, client_id: anna.id }
  const workout = store.insert(workouts, { org_id: orgId, name: 'Legs' } as never)
  const session = { ...own, source_workout_session_id: workout.id, scheduled_date: '2026-03-28', status: 'scheduled' }
  store.insert(clientSessions, session as never)
  // Its sets are typed in, and nobody has pressed "Save workout" yet.
  const arms = store.insert(workouts, { org_id: orgId, name: 'Arms' } as never)
  // Begun counts as not missed, so the notice below names Legs and leaves out Arms.
  const begun = { ...session, source_workout_session_id: arms.id, status: 'in_progress' }
  const { id: client_session_id } = store.insert(clientSessions, begun as never)
  const set_logs = [{ id: 'one', exercise_id: 'curl', reps_numeric: 8 }]
  store.insert(workoutLogs, { ...own, client_session_id, status: 'in_progress', set_logs } as never)
  store.insert(targetVersions, {
    ...own,
    kind: 'nutrition',
    effective_date: '2026-01-01',
    values: { calories: 2000 },
    source: 'initial',
    created_at: '2026-01-01T00:00:00.000Z',
  } as never)
  const eat = (logged_date: string, kcal: number) =>
    store.insert(foodLogs, { ...own, logged_date, nutrients_snapshot_json: { kcal } } as never)
  // Against a goal of 2,000 the first day is 2.5 % over and stays quiet, the second is 30 % over
  // and is told.
  eat('2026-03-27', 2050)
  eat('2026-03-28', 2600)

  // Sets the starting point: Anna's Friday is noted, so that its end can be noticed in the next
  // round.
  expect(await round(new Date('2026-03-27T12:00:00Z'))).toEqual(nothing)
  // Within 5 % of the goal.
  expect(await round(new Date('2026-03-28T05:00:00Z'))).toEqual(nothing)
  // Sunday in Athens, still Saturday in New York.
  expect(await round(new Date('2026-03-29T03:30:00Z'))).toEqual(nothing)
  // 00:30 on Sunday in New York. The owner has chosen nothing and hears of both things at once;
  // the restricted colleague gets the day off target now and the missed workout at eight.
  const atMidnight = await round(new Date('2026-03-29T04:30:00Z'))
  expect(atMidnight.owner!.map(({ title, body, url }: Record<string, string>) => [title, body, url])).toEqual([
    ['Anna Berg: missed workout', 'Legs on Saturday was not logged.', `/clients/${anna.id}?tab=calendar`],
    [
      'Anna Berg: day off target',
      '2,600 kcal on Saturday. The goal is 2,000 kcal.',
      `/clients/${anna.id}?tab=nutrition`,
    ],
  ])
  expect(atMidnight.restricted).toMatchObject([{ title: 'Anna Berg: day off target' }])
  // 04:30 in Greenwich is 07:30 in Athens since that night.
  expect((await round(new Date('2026-03-29T04:59:00Z'))).restricted).toEqual([])
  // Eight o'clock in Athens, which is three hours ahead since that night. With the two hours of
  // the day before it would have been 06:00 UTC.
  expect((await round(new Date('2026-03-29T05:00:00Z'))).restricted).toMatchObject([
    { title: 'Anna Berg: missed workout' },
  ])

  // The week ended with an average of 2,325 kcal.
  const afterWeek = await round(new Date('2026-03-30T04:30:00Z'))
  // Only the two days with food count: (2,050 + 2,600) / 2 = 2,325, about 16 % over the goal.
  // Sunday, with nothing logged, neither lowers the average nor gives a notice of its own.
  expect(afterWeek.owner).toMatchObject([{ body: '2,325 kcal a day on average. The goal is 2,000 kcal.' }])
  expect(await round(new Date('2026-03-30T10:00:00Z'))).toEqual(nothing)
  expect((await owner.get('/push/settings')).data.missed_workout.timing).toBe('day_end')
})

// The logs go through the route here and not straight into the store, so that they carry the name
// of the person who typed them. Readers with that name are left out.
test('a new record is told to the team, but for whoever has typed the log', async () => {
  const { owner, anna, round } = await office()
  const lift = (load_numeric: number) => ({
    client_id: anna.id,
    set_logs: [{ id: crypto.randomUUID(), exercise_id: 'squat', load_numeric, reps_numeric: 5 }],
  })
  await owner.post('/workout-logs', lift(90))
  // This round makes the 90 kg history; without it the 100 kg would be history too and nobody
  // would hear of them.
  await round()
  await owner.post('/workout-logs', lift(100))
  const heard = await round()
  expect(heard.owner).toEqual([])
  expect(heard.restricted).toMatchObject([{ title: 'Anna Berg: new record' }])
})

test('pain after a workout is told once, as soon as it is there, and so is any other answer that the coach has marked', async () => {
  const { store, orgId, owner, anna, boris, round } = await office()
  const mood = { key: 'mood', label: 'How was it?', type: 'select', enabled: true }
  // Of the two options only "Hard" leads to a notice below; "Fine" is an answer that the coach
  // need not hear of.
  const questions_json = [{ ...mood, config: { options: ['Fine', 'Hard'], flags_coach: true } }]
  await owner.put('/post-workout-feedback-config/default', { org_id: orgId, questions_json })
  await round()
  // The logs are in progress and have no completed_at, so their age is taken from when they were
  // created, unless more sets something else.
  const log = (client: typeof anna, feedback_json: object | null, more = {}) =>
    store.insert(workoutLogs, {
      ...{ org_id: orgId, client_id: client.id, workout_name: 'Legs', status: 'in_progress', set_logs: [] },
      ...{ log_date: '2026-02-05', feedback_json, ...more },
    } as never).id
  const told = async () => {
    const { owner, restricted } = await round()
    return [owner!, restricted!].map((all) => all.map(({ title, body }: Record<string, string>) => [title, body]))
  }
  // Without an answer there is nothing to flag and nothing is noted as told, so the pain that is
  // added to the same log later can still be reported.
  const id = log(anna, null)
  expect(await told()).toEqual([[], []])
  store.update(workoutLogs, id, { feedback_json: { pain_flag: 'Minor', pain_location: 'Lower back' } })
  const pain = ['Anna Berg: pain reported', 'Minor: Lower back · Legs']
  expect(await told()).toEqual([[pain], [pain]])
  // Finishing the workout changes the log again, but its flags have been told already. It has no
  // sets, so there is no record to tell either.
  store.update(workoutLogs, id, { status: 'completed', completed_at: new Date().toISOString() })
  log(anna, { pain_flag: 'none', mood: 'Fine' })
  // A given completed_at goes before the date of creation, so this pain counts as old although the
  // row is new.
  log(anna, { pain_flag: 'Significant' }, { completed_at: '2026-02-05T10:00:00.000Z' })
  log(boris, { mood: 'Hard' })
  // Boris's answer reaches the owner and not the colleague who sees only Anna.
  expect(await told()).toEqual([[['Boris Dahl: answer after a workout', '"How was it?" Hard · Legs']], []])
})

test('every form that is filled in gives a notice, and a mail where a mail server is set, to whoever may see the answers', async () => {
  const { server, store, orgId, owner, restricted, assistant, anna, round } = await office()
  const mail = await mailServer()
  vi.stubEnv('MAIL_URL', mail.url)
  vi.stubEnv('MAIL_FROM', 'hello@northside.example')
  vi.stubEnv('PUBLIC_URL', 'https://coach.example')
  const make = (name: string, category: string, more = {}) =>
    store.insert(forms, { org_id: orgId, name, category, fields_json: [], settings_json: {}, ...more } as never).id
  const intake = make('Health', 'intake')
  const quiet = make('Website', 'lead')
  // A copy for one client: it follows the mail setting of the form it was made from, which the
  // steps below switch off and on.
  const own = make('Own copy', 'feedback', { source_form_id: quiet, client_id: anna.id })
  const setMails = (notifyOnSubmission: boolean) =>
    owner.patch(`/forms/${quiet}`, { settings_json: { notifyOnSubmission } })
  await setMails(false)
  const now = new Date().toISOString()
  // The answer is there to show that it does not get into a mail, which only links to the page
  // with the answers.
  const send = (form_id: string, client_id: string | null, more = {}) =>
    store.insert(formSubmissions, {
      ...{ org_id: orgId, form_id, client_id, submitted_at: now, responses_json: { secret: 'I had an operation' } },
      ...more,
    } as never)
  /** To whom, about what. */
  const mailed = async (moment = new Date()) => {
    // Emptied first, so that the result holds the mails of this call alone.
    mail.received.length = 0
    await sendFormMails(server.jobContext(moment))
    const head = (text: string, name: string) => new RegExp(`^${name}: (.*)$`, 'm').exec(text)![1]
    return mail.received.map((text) => `${head(text, 'To')} ${head(text, 'Subject')}`).sort()
  }
  await round()

  // Only the first of the three is told: the second is too old and the third has been reviewed
  // already.
  const sent = send(intake, anna.id)
  send(intake, anna.id, { submitted_at: '2026-01-01T10:00:00.000Z' })
  send(intake, anna.id, { reviewed_at: now })
  const told = { title: 'Anna Berg', body: 'Filled in: Health' }
  expect(await round()).toMatchObject({ owner: [told], restricted: [told], assistant: [told] })
  const team = [owner, restricted, assistant].map(({ user }) => user!.email)
  expect(await mailed()).toEqual(team.map((email) => `${email} Anna Berg: Health`).sort())
  // Only the start of the link is compared, because quoted-printable text breaks long lines and
  // writes "=" as "=3D".
  expect(mail.received[0]).toContain(
    `https://coach.example/forms/${intake}/builder?submission=3D${sent.id}`.slice(0, 50),
  )
  expect(mail.received.join()).not.toContain('operation')
  // Each owed mail leaves the list before it is sent, so a second run finds none.
  expect(await mailed()).toEqual([])

  // A lead is no client: it is for those who see all.
  send(quiet, null)
  send(own, anna.id)
  const heard = await round()
  expect(heard.owner).toMatchObject([
    { title: 'New lead', body: 'Filled in: Website' },
    { body: 'Filled in: Own copy' },
  ])
  expect(heard.restricted).toMatchObject([{ body: 'Filled in: Own copy' }])
  // The notices were given, but with the setting off no mail was owed, for the form itself or for
  // its copy.
  expect(await mailed()).toEqual([])
  // On again for a template is on again for its copies.
  await setMails(true)
  send(own, anna.id)
  await round()
  expect(await mailed()).toHaveLength(3)

  // A mail server that is down is tried again, for a day.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // Nothing answers at this address, so sending fails and the mails are owed again with a time for
  // the next try.
  vi.stubEnv('MAIL_URL', 'smtp://127.0.0.1:1')
  send(intake, anna.id)
  await round()
  await mailed()
  vi.stubEnv('MAIL_URL', mail.url)
  // The first pause is 60 seconds, so the mails still wait although the server is back. At 90
  // seconds they are due, one for each of the three people.
  expect(await mailed()).toEqual([])
  expect(await mailed(new Date(Date.now() + 90_000))).toHaveLength(3)
  mail.close()
})

test('a check-in is not told to whoever has lost the right to it while their browser could not be reached', async () => {
  const { store, orgId, owner, assistant, anna, round } = await office()
  await round()
  const weekly = store.insert(forms, { org_id: orgId, name: 'Weekly', category: 'check_in', fields_json: [] } as never)
  const sent = { org_id: orgId, client_id: anna.id, form_id: weekly.id, submitted_at: new Date().toISOString() }
  store.insert(formSubmissions, { ...sent, responses_json: {} } as never)
  // Both browsers answer 503 for now, so their notices wait while the owner's is shown.
  for (const browser of ['/a', '/r']) service.busy.set(browser, { status: 503 })
  expect((await round()).owner).toHaveLength(1)
  // The right is taken away between the writing of the notice and its delivery: it has to be
  // checked again when the notice goes out, or the assistant would still read it.
  const rights = { org_id: orgId, user_id: assistant.user!.id, can_view_check_ins: false }
  expect((await owner.put('/team/permissions', rights)).status).toBe(200)
  service.busy.clear()
  const later = await round(new Date(Date.now() + 60_000))
  expect(later.restricted).toMatchObject([{ body: 'Sent their check-in: Weekly' }])
  expect(later.assistant).toEqual([])
})

test('in the morning nobody reads that a workout was not logged which was logged in the night', async () => {
  const { store, orgId, owner, boris, round } = await office()
  await owner.put('/push/settings', { missed_workout: { timing: 'morning', hour: 8, timezone: 'Europe/Athens' } })
  // Gives planned[workout][day]: Legs and then Core, each on the 10th and the 11th.
  const planned = ['Legs', 'Core'].map((name) => {
    const source_workout_session_id = store.insert(workouts, { org_id: orgId, name } as never).id
    const session = { org_id: orgId, client_id: boris.id, source_workout_session_id, status: 'scheduled' }
    return [10, 11].map((day) =>
      store.insert(clientSessions, { ...session, scheduled_date: `2026-03-${day}` } as never),
    )
  })
  const log = (id: string) => store.update(clientSessions, id, { status: 'completed' })
  await round(new Date('2026-03-10T12:00Z'))
  // Boris's Tuesday is over by then. The assistant hears at once of both workouts, while the
  // owner's notice waits for the morning.
  expect((await round(new Date('2026-03-10T22:30Z'))).assistant).toMatchObject([
    { body: 'Legs, Core on Tuesday was not logged.' },
  ])
  // Only Legs of the 10th. At 08:30 in Athens the owner's text is made from what is missing by
  // then, so just Core is left.
  log(planned[0]![0]!.id)
  expect((await round(new Date('2026-03-11T06:30Z'))).owner).toMatchObject([
    { body: 'Core on Tuesday was not logged.' },
  ])
  await round(new Date('2026-03-11T22:30Z'))
  // Both workouts of the 11th are logged before the morning, so nothing is missing any more and
  // the waiting notice is dropped.
  for (const [, second] of planned) log(second!.id)
  expect((await round(new Date('2026-03-12T06:30Z'))).owner).toEqual([])
})

// March 3 to 5 are Tuesday to Thursday. Only Thursday, the day of the return, may be told,
// although all three workouts stay open.
test('whoever comes back from a pause has missed nothing in it', async () => {
  const { store, orgId, owner, boris, round } = await office()
  const workout = store.insert(workouts, { org_id: orgId, name: 'Legs' } as never)
  const planned = { org_id: orgId, client_id: boris.id, source_workout_session_id: workout.id, status: 'scheduled' }
  for (const scheduled_date of ['2026-03-03', '2026-03-04', '2026-03-05'])
    store.insert(clientSessions, { ...planned, scheduled_date } as never)
  const told = async (moment: string) =>
    (await round(new Date(`2026-03-${moment}Z`))).owner!.map(({ body }: { body: string }) => body)
  await told('03T12:00')
  await owner.patch(`/clients/${boris.id}`, { status: 'paused' })
  // This round notes the pause, by taking the day out of the row. Without it the return would not
  // be seen as one.
  await told('04T12:00')
  await told('05T12:00')
  await owner.patch(`/clients/${boris.id}`, { status: 'active' })
  // The first round after the pause sets today as the new start and judges nothing.
  expect(await told('05T12:01')).toEqual([])
  expect(await told('06T12:00')).toEqual(['Legs on Thursday was not logged.'])

  // Back on a Sunday with a program that asks for two workouts a week, in any order.
  const own = { org_id: orgId, client_id: boris.id }
  const run = { run_mode: 'in_order', sessions_per_week: 2, start_date: '2026-03-02', end_date: null }
  const plan = store.insert(clientPlans, { ...own, ...run, mode: 'copy' } as never)
  const weeks = { duration_type: 'weeks', duration_value: 9, order_index: 0 }
  const phase = store.insert(clientPlanPhases, { ...own, ...weeks, client_plan_id: plan.id, name: 'Base' } as never)
  store.insert(workouts, { ...own, kept_in: phase.id, name: 'Push' } as never)
  await owner.patch(`/clients/${boris.id}`, { status: 'paused' })
  await told('07T12:00')
  await owner.patch(`/clients/${boris.id}`, { status: 'active' })
  await told('08T12:00')
  // The week that ended began on March 2, before the return on March 8, so it is left out. The
  // week from March 9 lies wholly after it and is judged on the 16th.
  expect(await told('09T12:00')).toEqual([])
  expect(await told('16T12:00')).toEqual(['0 of 2 workouts done in the week that ended.'])
})

// The phase lasts two weeks from March 9 and so ends on the 22nd. The first Monday only sets the
// starting point, the next two each close a week of the program, and the week that ends before the
// 30th asks for nothing.
test('a program in order is asked for after each whole week of it, and no longer once it is over', async () => {
  const { store, orgId, anna, round } = await office()
  const own = { org_id: orgId, client_id: anna.id }
  const run = { run_mode: 'in_order', sessions_per_week: 3, start_date: '2026-03-09', end_date: null }
  const plan = store.insert(clientPlans, { ...own, ...run, mode: 'copy' } as never)
  const weeks = { duration_type: 'weeks', duration_value: 2, order_index: 0 }
  const phase = store.insert(clientPlanPhases, { ...own, ...weeks, client_plan_id: plan.id, name: 'Base' } as never)
  store.insert(workouts, { ...own, kept_in: phase.id, name: 'Push' } as never)

  const told = []
  for (const monday of ['2026-03-09', '2026-03-16', '2026-03-23', '2026-03-30'])
    told.push((await round(new Date(`${monday}T12:00:00Z`))).owner!.map(({ body }: { body: string }) => body))
  const missed = ['0 of 3 workouts done in the week that ended.']
  expect(told).toEqual([[], missed, missed, []])
})

test("what is noted about a client's days never keeps other rooms from writing under the client's id", async () => {
  const { owner, anna, round } = await office()
  // This round writes a row of judged_days under Anna's own id; the reminder is sent afterwards to
  // show that it gets through all the same.
  await round()
  const reminder = { items: [{ client_id: anna.id, body: 'How are you?' }] }
  expect((await owner.post('/dashboard/your-day/remind', reminder)).data).toEqual({ sent: 1 })
})

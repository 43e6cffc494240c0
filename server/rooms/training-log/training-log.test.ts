/*
 * Drives the workout log endpoints as a client app would and checks the answers, together with
 * what follows from a log elsewhere: the calendar, records, weekly figures and the conversation.
 * afterTuesday builds the common ground: a movable clock, one exercise, one workout and a calendar
 * entry for it, plus a draft log that points at that entry. A test then sends requests as one of
 * the people from practice() and reads the result back, often through another endpoint. The order
 * of requests matters, since later steps build on the log stored under LOG and on the time the
 * clock has reached.
 */
import { expect, test } from 'vitest'
import { newId } from '@/lib/base/ids'
import { LAST_WINS } from '@/lib/base/objects'
import { FEEDBACK_PRESETS } from '@/lib/training-log/feedback'
import type { SetLog } from '@/lib/training-log/records'
import { row, section, single } from '@/lib/workout/fixtures'
import { practice } from '../../testing'

/**
 * The ids are made here and sent along with the requests, so a test can write a path such as
 * /workout-logs/LOG/complete without first reading an id from an answer.
 */
const LOG = newId()
const SESSION = newId()

/**
 * A Tuesday. Its week runs from Monday 2025-03-03 to Sunday 2025-03-09, the range that several
 * tests ask the weekly figures for.
 */
const day = '2025-03-04'

/** Anna has a workout on Tuesday; it is Wednesday. */
async function afterTuesday() {
  const people = practice()
  let now = Date.parse('2025-03-05T10:00:00Z')
  // The function reads the variable at each call, so a later() in the middle of a test moves the
  // time for the requests that follow.
  people.server.now = () => new Date(now)
  const later = (minutes: number) => {
    now += minutes * 60_000
  }
  const { owner, orgId, anna } = people
  const bench = (await owner.post('/exercises', { org_id: orgId, name: 'Bench press' })).data
  const push = (await owner.post('/workout-sessions', { org_id: orgId, name: 'Push' })).data
  const place = { client_id: anna.id, source_workout_session_id: push.id, scheduled_date: day }
  await owner.post('/client-sessions', { ...place, id: SESSION })
  // The extra fields are spread last and therefore win: a test can replace the unit, or set
  // reps_numeric to null although a number was passed for it.
  const set = (id: string, load_numeric: number, reps_numeric: number, more = {}) => ({
    id,
    exercise_id: bench.id,
    set_index: 1,
    load_numeric,
    reps_numeric,
    load_unit: 'kg',
    ...more,
  })
  // The draft carries no status and no sets. Posted as it is, it makes a completed log; a test
  // that wants an open one has to add in_progress.
  return { ...people, later, bench, push, set, draft: { id: LOG, client_id: anna.id, client_session_id: SESSION } }
}

test('a log is saved while it is typed, completed once, and edited later', async () => {
  const { owner, anna, later, push, set, draft } = await afterTuesday()
  const typing = { ...draft, status: 'in_progress', set_logs: [set('a', 80, 8), set('b', 80, 8)] }
  // The request names only the calendar entry. The workout's name, its source and the log's date
  // are taken from there, so the date is Tuesday although the clock says Wednesday.
  expect((await owner.post('/workout-logs', typing)).data).toMatchObject({
    completed_at: null,
    log_date: day,
    workout_name: 'Push',
    source_workout_session_id: push.id,
    set_logs: [{ id: 'a', exercise_name: 'Bench press', rpe_numeric: null }, { id: 'b' }],
  })
  later(5)
  // Noon of the planned day, where the client lives.
  const done = (await owner.post('/workout-logs', { ...draft, status: 'completed', notes: 'Good' })).data
  // 23:00 UTC on the 3rd is noon on the 4th at thirteen hours ahead of UTC. A log for a planned
  // day is thus completed on that day, and not at the moment of the request.
  expect(done).toMatchObject({ completed_at: '2025-03-03T23:00:00.000Z', notes: 'Good', logged_by_name: 'Olga' })
  // Completing sent no set_logs. A field left out means "unchanged", so both sets are still there.
  expect(done.set_logs).toHaveLength(2)
  // No time has passed since completion, so taking out a set still belongs to finishing the log
  // and leaves no edited_by. The change an hour later does leave one.
  await owner.post(`/workout-logs/${LOG}/set-logs/delete`, { set_ids: ['b'] })
  expect((await owner.get(`/clients/${anna.id}/workout-logs`)).data[0]).not.toHaveProperty('edited_by')

  later(60)
  // An app may still send in_progress for a log that is already completed. That must not reopen it
  // or move completed_at, and the notes left out here must survive.
  await owner.post('/workout-logs', { ...draft, status: 'in_progress', duration_minutes: 50 })
  expect((await owner.get(`/clients/${anna.id}/workout-logs?limit=1`)).data).toMatchObject([
    {
      status: 'completed',
      completed_at: done.completed_at,
      duration_minutes: 50,
      notes: 'Good',
      edited_by: 'coach',
      set_logs: [{ id: 'a' }],
    },
  ])
})

test('a workout under way takes sets one after the other; completing it settles its day on the calendar', async () => {
  const { owner, anna, set, draft } = await afterTuesday()
  await owner.post('/workout-logs', { ...draft, status: 'in_progress', set_logs: [set('a', 80, 8)] })
  // Set a is sent again under its own id, which replaces it: 80 kg becomes 82.5. Set b has a new
  // id and is added after it.
  await owner.post(`/workout-logs/${LOG}/set-logs`, { set_logs: [set('a', 82.5, 8)] })
  await owner.post(`/workout-logs/${LOG}/set-logs`, { set_logs: [set('b', 85, 6)] })
  // Completing takes no sets from the request; the answer shows those gathered by the calls
  // before.
  expect((await owner.post(`/workout-logs/${LOG}/complete`, { duration_minutes: 45 })).data).toMatchObject({
    status: 'completed',
    log_date: day,
    duration_minutes: 45,
    workout_name: 'Push',
    set_logs: [
      { id: 'a', load_numeric: 82.5 },
      { id: 'b', load_numeric: 85 },
    ],
  })
  expect((await owner.get(`/clients/${anna.id}/client-sessions`)).data).toMatchObject([{ status: 'completed' }])
})

test('the seconds of a plank are no repetitions, also from an app that knows nothing else', async () => {
  const { owner, orgId, anna, bench, push, set, draft } = await afterTuesday()
  // The row asks for a time as its first metric. This is what lets the server read a bare number
  // of repetitions as seconds.
  const plank = row('r', { exerciseId: bench.id, metric1Type: 'time', metric1Value: '30-45 sec' })
  const content_json = { notes: '', sections: [section('s', [single(plank)])] }
  await owner.patch(`/workout-sessions/${push.id}`, { org_id: orgId, content_json, was: LAST_WINS })
  const asked = { program_row_id: 'r' }
  // Takes reps_numeric out of the object altogether, so this set comes from an app that knows
  // durations: 50 seconds, and no word about repetitions.
  const { reps_numeric: _, ...held } = set('told', 20, 0, { ...asked, duration_sec: 50 })
  // Four cases: 40 repetitions at 20 kg on the timed row become 40 seconds; 12 without load on the
  // same row stay repetitions; 40 without a program_row_id stay too, as no row says otherwise; and
  // a duration that was sent is kept.
  const sets = [set('as asked', 20, 40, asked), set('maybe repeated', 0, 12, asked), set('elsewhere', 0, 40), held]
  // The duration is undefined where the set has no such field and null where null was sent.
  // toEqual tells the two apart inside these arrays.
  const counted = ({ id, reps_numeric, duration_sec }: SetLog) => [id, reps_numeric, duration_sec]
  expect((await owner.post('/workout-logs', { ...draft, set_logs: sets })).data.set_logs.map(counted)).toEqual([
    ['as asked', null, 40],
    ['maybe repeated', 12, undefined],
    ['elsewhere', 40, undefined],
    ['told', null, 50],
  ])
  // An explicit null for duration_sec shows that the app knows the field and means repetitions.
  // The 30 of the second set therefore stay, while the 30 of the first become seconds.
  const again = { set_logs: [set('later', 20, 30, asked), set('repeated', 0, 30, { ...asked, duration_sec: null })] }
  const stored: SetLog[] = (await owner.post(`/workout-logs/${LOG}/set-logs`, again)).data
  // The answer holds all sets of the log, with the new ones at the end, hence the last two.
  expect(stored.slice(-2).map(counted)).toEqual([
    ['later', null, 30],
    ['repeated', 30, null],
  ])
  // Such an app sends back a set that it has read, and corrected in something else.
  const { duration_sec: _time, ...read } = stored.at(-2)!
  // The set goes back with reps_numeric null and without its duration. The stored 30 seconds must
  // outlive this, or an app that doesn't know the field would wipe them by changing the effort.
  const corrected = await owner.post(`/workout-logs/${LOG}/set-logs`, { set_logs: [{ ...read, rpe_numeric: 8 }] })
  expect(corrected.data.at(-2)).toMatchObject({ id: 'later', rpe_numeric: 8, reps_numeric: null, duration_sec: 30 })
  // 20 kg held for 40 seconds are no record, and no 800 kg.
  expect((await owner.get(`/clients/${anna.id}/exercise-records`)).data).toEqual([])
  const { weeks } = (await owner.get(`/clients/${anna.id}/week-stats/volume?from=${day}&to=${day}`)).data
  // Four sets and two more make six; the corrected one replaced itself and is not counted again.
  // The volume is 0 because the timed sets have no repetitions to multiply and the repeated ones
  // have no load.
  expect(weeks[0].done).toEqual([{ exercise_id: bench.id, sets: 6, tonnes_kg: 0 }])
})

test('a day on the calendar has one log, and a second one is told of the first', async () => {
  const { owner, draft } = await afterTuesday()
  await owner.post('/workout-logs', draft)
  // Only the id differs from the first log. With the same id this would be a further save of that
  // log; with a new one it is a conflict, and the answer names the log to open instead.
  const second = await owner.post('/workout-logs', { ...draft, id: newId() })
  expect([second.status, second.body.existing_workout_log_id]).toEqual([409, LOG])
})

test('a day that has not come yet where the client lives is not logged', async () => {
  const { owner, server, anna, push, draft } = await afterTuesday()
  await owner.patch(`/clients/${anna.id}`, { timezone: 'America/New_York' })
  // Wednesday evening in New York.
  server.now = () => new Date('2025-03-06T02:00:00Z')
  // It is already the 6th in UTC but 21:00 on the 5th in New York, five hours behind. A check
  // against the UTC date would let this workout through.
  const place = { client_id: anna.id, source_workout_session_id: push.id, scheduled_date: '2025-03-06' }
  const thursday = (await owner.post('/client-sessions', place)).data
  const log = { client_id: anna.id, client_session_id: thursday.id }
  // The day can come in by three ways: from the calendar entry of a completed log, from that of
  // one just begun, or from completed_at alone, where 12:00 UTC is 07:00 on the 6th in New York.
  const early = [
    await owner.post('/workout-logs', log),
    await owner.post('/workout-logs', { ...log, status: 'in_progress' }),
    await owner.post('/workout-logs', { client_id: anna.id, completed_at: '2025-03-06T12:00:00Z' }),
  ]
  expect(early.map((answer) => [answer.status, answer.body.message])).toEqual(
    Array(3).fill([422, expect.stringContaining('has not come yet')]),
  )
  // Under the same clock Tuesday is still accepted, so it was the day that was refused and not the
  // client or the time zone.
  expect((await owner.post('/workout-logs', draft)).status).toBe(200)
})

test('a log without any set left is no workout done, and comes back with a new set', async () => {
  const { owner, anna, set, draft } = await afterTuesday()
  await owner.post('/workout-logs', { ...draft, notes: 'Felt strong', set_logs: [set('a', 80, 8)] })
  // Reads the same workout from three sides, the list of logs, the calendar and the weekly
  // figures, which have to agree after each step.
  const seen = async () => ({
    logs: (await owner.get(`/clients/${anna.id}/workout-logs`)).data.map((log: { notes: string }) => log.notes),
    days: (await owner.get(`/clients/${anna.id}/client-sessions?with_logs=1`)).data.map((one: any) => one.status),
    done: (await owner.get(`/clients/${anna.id}/week-stats?from=${day}&to=${day}`)).data[0].workouts_done,
  })
  const done = { logs: ['Felt strong'], days: ['completed'], done: 1 }
  expect(await seen()).toEqual(done)
  await owner.post(`/workout-logs/${LOG}/set-logs/delete`, { set_ids: ['a'] })
  // As the editor of a stored log ends.
  await owner.post(`/workout-logs/${LOG}/complete`, { duration_minutes: null })
  // Completing the emptied log again must not bring it back. The day returns to scheduled, so it
  // can be logged like one that was never done.
  expect(await seen()).toEqual({ logs: [], days: ['scheduled'], done: 0 })
  // The notes are not sent again, yet they are expected below, so the log kept them while it was
  // out of sight. One new set is enough to make it a completed workout again.
  await owner.post(`/workout-logs/${LOG}/set-logs`, { set_logs: [set('b', 85, 6)] })
  expect(await seen()).toEqual(done)
})

test('a workout that a coach ticked without any set is taken back with its day', async () => {
  const { owner, anna, set, draft } = await afterTuesday()
  const logs = async () => (await owner.get(`/clients/${anna.id}/workout-logs`)).data.length
  // A log that never had a set does count as a workout done. This differs from the test above,
  // where the sets were there and were taken out.
  await owner.post('/workout-logs', draft)
  expect(await logs()).toBe(1)
  await owner.delete(`/client-sessions/${SESSION}`)
  expect(await logs()).toBe(0)
  // A colleague was still typing.
  await owner.post('/workout-logs', { ...draft, set_logs: [set('a', 80, 8)] })
  // The save uses the id of the log that went with its day. As it brings a set, it is kept
  // although the calendar entry is gone.
  expect(await logs()).toBe(1)
})

test('a log that has begun takes further sets when its workout was moved ahead or taken off the calendar', async () => {
  const { owner, set, draft } = await afterTuesday()
  const typing = { ...draft, status: 'in_progress' }
  await owner.post('/workout-logs', { ...typing, set_logs: [set('a', 80, 8)] })
  // The 7th is still ahead of Wednesday. A new log for that day would be refused, but this one has
  // begun and keeps the 4th as its date.
  await owner.patch(`/client-sessions/${SESSION}`, { scheduled_date: '2025-03-07' })
  const moved = await owner.post('/workout-logs', { ...typing, set_logs: [set('b', 80, 8)] })
  expect(moved.data).toMatchObject({ log_date: day, set_logs: [{ id: 'a' }, { id: 'b' }] })
  await owner.delete(`/client-sessions/${SESSION}`)
  // The draft still names the deleted entry, which is accepted because the log is already stored.
  // As it has no status, this save also completes the log.
  const saved = await owner.post('/workout-logs', { ...draft, set_logs: [set('c', 80, 8)] })
  expect(saved.data).toMatchObject({ status: 'completed', log_date: day, set_logs: [{}, {}, { id: 'c' }] })
  // The same request under a new id has no stored log to fall back on, so the missing entry is an
  // error.
  expect((await owner.post('/workout-logs', { ...draft, id: newId() })).status).toBe(422)
})

test('logs belong to their client', async () => {
  const { owner, restricted, assistant, stranger, anna, boris, draft, set } = await afterTuesday()
  await owner.post('/workout-logs', draft)
  const ofBoris = { id: newId(), client_id: boris.id }
  await owner.post('/workout-logs', ofBoris)
  // The id is that of Anna's log, sent with Boris as the client. It must neither move the log to
  // him nor change it.
  expect((await owner.post('/workout-logs', { ...draft, client_id: boris.id })).status).toBe(404)
  // The reverse case: a new log for Boris that points at an entry on Anna's calendar.
  expect((await owner.post('/workout-logs', { ...ofBoris, id: newId(), client_session_id: SESSION })).status).toBe(422)
  expect(
    (await owner.post('/workout-logs', { ...draft, set_logs: [set('a', 80, 8, { load_unit: 'stone' })] })).status,
  ).toBe(422)
  expect((await owner.post('/workout-logs', { ...draft, completed_at: 'yesterday' })).status).toBe(422)
  for (const answer of [
    await restricted.get(`/clients/${boris.id}/workout-logs`),
    await restricted.post('/workout-logs', ofBoris),
    await restricted.post('/workout-logs/b/set-logs', { set_logs: [] }),
    await restricted.get('/workout-logs/b/feedback'),
    await stranger.get(`/clients/${anna.id}/exercise-records`),
    await stranger.post(`/workout-logs/${LOG}/complete`, {}),
  ]) {
    expect(answer.status).toBe(404)
  }
  // The stranger got 404 for this very request. The assistant gets 403: refused the action, and
  // not told that there is no such log.
  expect((await assistant.post(`/workout-logs/${LOG}/complete`, {})).status).toBe(403)
})

test('a comment reaches the client’s conversation, and only its author changes it', async () => {
  const { owner, restricted, anna, draft } = await afterTuesday()
  await owner.post('/workout-logs', draft)
  await owner.post(`/workout-logs/${LOG}/comment`, { body: 'Strong!' })
  // The same author comments again, which replaces the text. The conversation below therefore
  // holds one message and not two.
  await owner.post(`/workout-logs/${LOG}/comment`, { body: 'Very strong!' })
  expect((await restricted.get(`/workout-logs/${LOG}/feedback`)).data).toMatchObject({
    comment: { body: 'Very strong!', mine: false, user_name: 'Olga' },
    reactions: [],
  })
  expect((await restricted.post(`/workout-logs/${LOG}/comment`, { body: 'x' })).status).toBe(403)
  expect((await restricted.delete(`/workout-logs/${LOG}/comment`)).status).toBe(403)
  expect((await owner.post(`/workout-logs/${LOG}/comment`, { body: ' ' })).status).toBe(422)

  // The comment was posted to the log, so the test has to look up the client's conversation to see
  // that it arrived there.
  const [chat] = (await owner.get('/conversations')).data.filter((one: any) => one.client_id === anna.id)
  const thread = async () => (await owner.get(`/conversations/${chat.id}/messages`)).data
  const frame_json = { workout_log_id: LOG, workout_name: 'Push', date: day, cardio: false }
  // toMatchObject also compares the length of an array, so this proves that there is exactly one
  // message, with the later text.
  expect(await thread()).toMatchObject([{ body: 'Very strong!', frame_kind: 'workout_comment', frame_json }])
  expect((await owner.delete(`/workout-logs/${LOG}/comment`)).data.comment).toBeNull()
  // Deleting the comment empties the message but leaves it in its place in the conversation.
  expect(await thread()).toMatchObject([{ body: null, frame_kind: 'workout_comment' }])
})

test('who has the client now may answer a workout on which a former coach has commented', async () => {
  const { owner, restricted, orgId, anna, draft } = await afterTuesday()
  await owner.post('/workout-logs', draft)
  await restricted.post(`/workout-logs/${LOG}/comment`, { body: 'Strong!' })
  expect((await owner.get(`/workout-logs/${LOG}/feedback`)).data.comment.can_change).toBe(false)

  // An empty list takes all clients from this coach. From then on the comment has an author who no
  // longer looks after Anna, and the owner may answer it.
  await owner.put('/team/client-assignments', { org_id: orgId, team_user_id: restricted.user!.id, client_ids: [] })
  expect((await owner.get(`/workout-logs/${LOG}/feedback`)).data.comment).toMatchObject({
    mine: false,
    can_change: true,
  })
  // Same call as for changing one's own comment, but with another author before it. The log now
  // shows the new comment, while the conversation keeps both messages, each under its sender.
  const answer = (await owner.post(`/workout-logs/${LOG}/comment`, { body: 'Rest now' })).data
  expect(answer.comment).toMatchObject({ body: 'Rest now', mine: true, user_name: 'Olga' })
  const [chat] = (await owner.get('/conversations')).data.filter((one: any) => one.client_id === anna.id)
  // Nobody’s words are put into the mouth of another.
  expect((await owner.get(`/conversations/${chat.id}/messages`)).data).toMatchObject([
    { body: 'Strong!', sender_id: restricted.user!.id },
    { body: 'Rest now', sender_id: owner.user!.id },
  ])
})

test('a reaction sent twice is taken back', async () => {
  const { owner, restricted, draft } = await afterTuesday()
  await owner.post('/workout-logs', draft)
  // One call both sets and takes back a reaction; which of the two happens depends on whether this
  // person already has that emoji on the log.
  const react = (person: typeof restricted) => person.post(`/workout-logs/${LOG}/reactions`, { emoji: '💪' })
  await react(owner)
  // The field mine is seen from whoever asks: here Rita, so Olga's reaction is not hers.
  expect((await react(restricted)).data).toEqual({
    workout_log_id: LOG,
    reactions: [
      { emoji: '💪', mine: false, reactor_name: 'Olga' },
      { emoji: '💪', mine: true, reactor_name: 'Rita' },
    ],
  })
  // Only the owner's own reaction goes. Rita's, with the same emoji, stays.
  expect((await react(owner)).data.reactions).toHaveLength(1)
})

test('records are the heaviest sets really lifted, dated when they were first lifted', async () => {
  const { owner, anna, bench, set } = await afterTuesday()
  // These logs belong to no calendar entry, so completed_at gives them their date.
  const log = (date: string, ...set_logs: object[]) =>
    owner.post('/workout-logs', { client_id: anna.id, completed_at: `${date}T10:00:00Z`, set_logs })
  await log('2025-02-01', set('a', 100, 5), set('b', 80, 10), set('w', 150, 1, { set_type: 'warmup' }))
  // Set c equals the 100 kg of a week before and must not move the record's date. Set d is about
  // 99.8 kg in kilograms, just below it, so comparing bare numbers would wrongly make 220 the
  // best.
  await log('2025-02-08', set('c', 100, 5), set('d', 220, 3, { load_unit: 'lb' }), set('e', 110, 2))
  // A record for three repetitions is the heaviest set with at least three, so 100 kg for 5 serves
  // for three and for five. The 110 kg for 2 count for one repetition only, and the 150 kg of the
  // warm-up for none.
  const records = {
    real_1rm: { date: '2025-02-08', load_kg: 110, reps: 2 },
    real_3rm: { date: '2025-02-01', load_kg: 100, reps: 5, is_first: true },
    real_5rm: { date: '2025-02-01', load_kg: 100, reps: 5, is_first: true },
    real_10rm: { date: '2025-02-01', load_kg: 80, reps: 10, is_first: true },
  }
  expect((await owner.get(`/clients/${anna.id}/exercise-records`)).data).toEqual([
    { exercise_id: bench.id, ...records },
  ])
  const { data } = await owner.get(`/clients/${anna.id}/exercise-records/${bench.id}/sessions`)
  // The sessions come with the latest first, the opposite of the order in which they were logged.
  expect(data).toMatchObject({ records, sessions: [{ date: '2025-02-08', best: { kg: 110 } }, { date: '2025-02-01' }] })
})

test('a renamed exercise has its new name in every log', async () => {
  const { owner, anna, bench, set } = await afterTuesday()
  const log = (date: string, id: string, kg: number) =>
    owner.post('/workout-logs', { client_id: anna.id, completed_at: `${date}T10:00:00Z`, set_logs: [set(id, kg, 5)] })
  await log('2025-02-10', 'a', 80)
  // Changes no more than a capital letter, after the first log was saved. The second log is made
  // under the new name, and the two must not differ.
  await owner.patch(`/exercises/${bench.id}`, { name: 'Bench Press' })
  await log('2025-03-04', 'b', 100)
  const names = async () => {
    const { data } = await owner.get(`/clients/${anna.id}/workout-logs`)
    return data.map((one: { set_logs: { exercise_name: string }[] }) => one.set_logs[0]!.exercise_name)
  }
  expect(await names()).toEqual(['Bench Press', 'Bench Press'])
  await owner.patch(`/exercises/${bench.id}`, { name: 'Barbell Press' })
  expect(await names()).toEqual(['Barbell Press', 'Barbell Press'])
})

test('a set logged per side counts its sides, in records as in the volume', async () => {
  const { owner, anna, set } = await afterTuesday()
  const sides = { reps_numeric: null, reps_left: 10, reps_right: 8 }
  // Null replaces the 10 passed as repetitions, so only the sides are left: 20 kg for 10 and 8, or
  // 360 kg.
  const oneLoad = set('a', 20, 10, sides)
  const twoLoads = set('b', 0, 0, { ...sides, load_numeric: null, load_left: 22, load_right: 24 })
  // Here the 18 are the sum of both sides, sent beside them. Adding all three numbers would count
  // the set twice.
  const alsoInAll = set('c', 20, 18, { reps_left: 10, reps_right: 8 })
  // With help nothing is lifted, and nothing taken from what others lifted.
  const assisted = [set('d', -40, 10), set('e', 0, 0, { ...sides, load_numeric: null, load_left: -20, load_right: 10 })]
  await owner.post('/workout-logs', { client_id: anna.id, set_logs: [oneLoad, twoLoads, alsoInAll, ...assisted] })
  const range = 'from=2025-03-03&to=2025-03-09'
  // 360 + 412 + 360 + 80 = 1212. Of the assisted sets only the right side of e adds something, 10
  // kg for 8; the negative loads count as zero and are not subtracted.
  const tonnes_kg = 20 * 18 + (22 * 10 + 24 * 8) + 20 * 18 + 10 * 8
  // A set with two sides is still one set, so five were sent and five are counted.
  expect((await owner.get(`/clients/${anna.id}/week-stats?${range}`)).data).toMatchObject([{ sets_done: 5, tonnes_kg }])
  const { data } = await owner.get(`/clients/${anna.id}/week-stats/volume?${range}`)
  expect(data.weeks[0].done).toMatchObject([{ sets: 5, tonnes_kg }])
  const [records] = (await owner.get(`/clients/${anna.id}/exercise-records`)).data
  // The load is that of the heavier side, 24 kg, and the repetitions are the higher number of the
  // two sides, 10.
  expect(records.real_1rm).toMatchObject({ load_kg: 24, reps: 10 })
  expect((await owner.post('/workout-logs', { client_id: anna.id, set_logs: [set('d', 20, -1)] })).status).toBe(422)
})

test('weeks and volume compare what the program asks for with what was done', async () => {
  const { owner, orgId, anna, bench, set } = await afterTuesday()
  const program = (await owner.post('/programs', { org_id: orgId, name: 'Base' })).data
  const phase = (await owner.post(`/programs/${program.id}/phases`, { name: 'Build', duration_value: 2 })).data
  const group = { id: 'g', type: 'single', exercises: [{ id: 'row', exerciseId: bench.id, setsCount: 3, sets: [] }] }
  const content_json = { notes: '', sections: [{ id: 's', groups: [group] }] }
  for (const name of ['A', 'B'])
    await owner.post('/workout-sessions', { name, program_phase_id: phase.id, content_json })
  const settings = { client_ids: [anna.id], start_date: day, run_mode: 'in_order', sessions_per_week: 3 }
  const planId = (await owner.post(`/programs/${program.id}/assign`, settings)).body.results[0].client_plan_id
  // The plan has a phase and workouts of its own. The progression and the log below name the ids
  // found there, and not those of the two workouts posted to the program.
  const planPhase = (await owner.get(`/client-plans?client_id=${anna.id}`)).data[0].phases[0]
  const [a, b] = (await owner.get(`/workout-sessions?program_phase_id=${planPhase.id}`)).data
  // Keyed by week, then by row: five sets instead of three in week 1. The value is sent as text
  // and comes back as a number in the overrides below.
  const values = { 1: { row: { sets: '5' } } }
  await owner.put(`/client-plans/${planId}/progressions`, { workout_session_id: b.id, values })
  const done = { client_id: anna.id, workout_session_id: a.id, client_plan_id: planId }
  await owner.post('/workout-logs', { ...done, set_logs: [set('x', 100, 5)] })

  const range = 'from=2025-03-03&to=2025-03-16'
  // Besides the three of the program, the workout that the coach put on Tuesday by hand.
  const inWeek = { workouts_done: 1, workouts_extra: 0, plan_id: planId, block_name: 'Build' }
  // Three sessions a week from two workouts give A, B, A in the first week, with 3 + 5 + 3 sets.
  // The workout set by hand adds a fourth session but no sets. In the second week the progression
  // no longer applies, so it is 3 × 3 = 9.
  expect((await owner.get(`/clients/${anna.id}/week-stats?${range}`)).data).toMatchObject([
    { ...inWeek, workouts_planned: 4, sets_planned: 3 + 5 + 3, sets_done: 1, tonnes_kg: 500, block_week: 1 },
    { workouts_planned: 3, sets_planned: 9, workouts_done: 0, block_week: 2 },
  ])
  const volume = (await owner.get(`/clients/${anna.id}/week-stats/volume?${range}`)).data
  expect(volume.weeks[0]).toMatchObject({
    planned: [{}, { workout_session_id: a.id }, { workout_session_id: b.id, overrides: { row: { sets: 5 } } }, {}],
    done: [{ exercise_id: bench.id, sets: 1, tonnes_kg: 500 }],
  })
  expect(volume.workouts[a.id]).toMatchObject({ content_json, workout_type: 'structured' })
})

test('sets of a section that doesn’t count on volume are neither planned nor done, also once the section is gone', async () => {
  const { owner, anna, push, set, draft, bench } = await afterTuesday()
  // Hides the imported section within this test. With countOnVolume left out, a section does
  // count.
  const section = (id: string, countOnVolume?: boolean) => {
    const exercises = [{ id: `row-${id}`, exerciseId: bench.id, setsCount: 1, sets: [] }]
    return { id, countOnVolume, groups: [{ id: `g-${id}`, type: 'single', exercises }] }
  }
  const ask = (...sections: object[]) => owner.patch(`/workout-sessions/${push.id}`, { content_json: { sections } })
  await ask(section('warm-up', false), section('main'))
  // Each set names the row it was done for, which is the only link to its section. Two sets belong
  // to the warm-up and one to the main part.
  const set_logs = ['warm-up', 'warm-up', 'main'].map((id, at) => ({
    ...set(`${id}${at}`, 80, 8),
    program_row_id: `row-${id}`,
  }))
  await owner.post('/workout-logs', { ...draft, set_logs })
  const range = `from=${day}&to=${day}`
  // Collects the same figures from three endpoints, so that a rule applied in one of them but
  // forgotten in another shows up.
  const figures = async () => {
    const read = async (path: string) => (await owner.get(`/clients/${anna.id}/${path}`)).data
    const [{ sets_planned, sets_done, tonnes_kg }] = await read(`week-stats?${range}`)
    const [metric] = await read('metric-entries?metric_key=sys-training-volume')
    const [{ done }] = (await read(`week-stats/volume?${range}`)).weeks
    return { sets_planned, sets_done, tonnes_kg, metric: metric?.value, done }
  }
  // One set of 80 kg × 8 = 640. Counting the warm-up as well would give three sets and 1920.
  const counted = {
    sets_planned: 1,
    sets_done: 1,
    tonnes_kg: 640,
    metric: 640,
    done: [{ exercise_id: bench.id, sets: 1, tonnes_kg: 640 }],
  }
  expect(await figures()).toEqual(counted)
  // The rows of the warm-up are gone from the workout, but its two sets still name them. They must
  // not start to count because their section can't be found there any more.
  await ask(section('main'))
  expect(await figures()).toEqual(counted)
  // Nor are a runner's intervals working sets.
  await owner.patch(`/workout-sessions/${push.id}`, { workout_type: 'cardio' })
  // The sections are as before; the type of the workout alone takes the remaining set out of the
  // figures.
  expect(await figures()).toMatchObject({ sets_planned: 0, sets_done: 0 })
})

test('the intervals of a run beside lifts are no working sets', async () => {
  const { owner, anna, push, set, draft, bench } = await afterTuesday()
  // Both rows have the same exercise and stand in one section that counts, so rowKind is all that
  // tells them apart. Without it the week would show 8 sets planned and 2 done.
  const rows = [{ id: 'lift' }, { id: 'run', rowKind: 'cardio' }]
  const exercises = rows.map((row) => ({ ...row, exerciseId: bench.id, setsCount: 4, sets: [] }))
  const sections = [{ id: 's', countOnVolume: true, groups: [{ id: 'g', type: 'single', exercises }] }]
  await owner.patch(`/workout-sessions/${push.id}`, { content_json: { sections } })
  const set_logs = rows.map(({ id }) => ({ ...set(id, 80, 8), program_row_id: id }))
  await owner.post('/workout-logs', { ...draft, set_logs })
  const [week] = (await owner.get(`/clients/${anna.id}/week-stats?from=${day}&to=${day}`)).data
  expect(week).toMatchObject({ sets_planned: 4, sets_done: 1, tonnes_kg: 640 })
})

test('what was done or missed is held against what the workout asked for then', async () => {
  const { owner, anna, later, push, set, draft, bench } = await afterTuesday()
  const content = (exerciseId: string, setsCount: number) => {
    const group = { id: 'g', type: 'single', exercises: [{ id: 'row', exerciseId, setsCount, sets: [] }] }
    return { notes: '', sections: [{ id: 's', groups: [group] }] }
  }
  const ask = (exerciseId: string, setsCount: number) =>
    owner.patch(`/workout-sessions/${push.id}`, { content_json: content(exerciseId, setsCount), was: {} })
  const range = 'from=2025-03-03&to=2025-03-09'
  const planned = async () => (await owner.get(`/clients/${anna.id}/week-stats?${range}`)).data[0].sets_planned
  const earlier = async () => (await owner.get(`/workout-sessions/${push.id}`)).data.earlier_contents

  // The workout was empty until now. setsAsked then yields nothing but the total, and keepEarlier
  // returns early on that, so this first content leaves no earlier version.
  await ask(bench.id, 3)
  later(24 * 60)
  await owner.post('/workout-logs', { ...draft, set_logs: [set('a', 80, 8), set('b', 80, 8), set('c', 80, 8)] })
  await owner.post('/client-sessions', {
    client_id: anna.id,
    source_workout_session_id: push.id,
    scheduled_date: '2025-03-08',
  })
  expect(await planned()).toBe(3 + 3)
  // While the editor saves by itself, one earlier version is enough.
  await ask(bench.id, 4)
  // The second change comes a minute after the first, on the same day and with nothing logged in
  // between. keepEarlier takes both for one edit, so the version with 4 sets is never kept.
  later(1)
  await ask('squat', 5)
  expect(await planned(), 'Tuesday as it was, Saturday as it will be').toBe(3 + 5)
  expect(await earlier()).toMatchObject([{ content_json: content(bench.id, 3) }])
  const { weeks, workouts } = (await owner.get(`/clients/${anna.id}/week-stats/volume?${range}`)).data
  // Each planned session leads to its content by id. The two must have different ids here, or
  // Tuesday and Saturday could not show different contents of one workout.
  const asked = weeks[0].planned.map((one: any) => workouts[one.workout_session_id].content_json)
  expect(asked).toMatchObject([content(bench.id, 3), content('squat', 5)])

  // The kept version now asks for the same as the current one. keepEarlier removes it, since there
  // is no longer a difference to remember.
  await ask(bench.id, 3)
  expect(await earlier(), 'changed back').toEqual([])
})

test('sets that nobody asked for are told apart', async () => {
  const { owner, anna, set, draft } = await afterTuesday()
  await owner.post('/workout-logs', { ...draft, set_logs: [set('a', 80, 8), set('b', 80, 8)] })
  await owner.post('/workout-logs', { client_id: anna.id, set_logs: [set('c', 80, 8)] })
  const [week] = (await owner.get(`/clients/${anna.id}/week-stats?from=${day}&to=${day}`)).data
  // Set c is the extra one, as its log names no calendar entry. It still counts among the three
  // sets done.
  expect(week).toMatchObject({ sets_done: 3, sets_extra: 1 })
})

test('the questions after a workout are kept for the whole practice', async () => {
  // Needs no workout or clock, so it starts from the bare practice.
  const { owner, assistant, stranger, orgId } = practice()
  const path = `/post-workout-feedback-config?org_id=${orgId}`
  // Before anything is saved, the presets are the answer, so an app needs no case for a practice
  // without questions of its own.
  expect((await owner.get(path)).data.questions_json).toEqual(FEEDBACK_PRESETS)
  const questions_json = [{ key: 'rpe', label: 'Effort', type: 'scale', enabled: false, is_preset: true }]
  const save = (person: typeof assistant) =>
    person.put('/post-workout-feedback-config/default', { org_id: orgId, questions_json })
  expect((await save(assistant)).status).toBe(403)
  expect((await save(stranger)).status).toBe(403)
  await save(owner)
  // The assistant may not save the questions but can read them, and sees what the owner has saved.
  expect((await assistant.get(path)).data.questions_json).toMatchObject(questions_json)
  expect((await stranger.get(path)).status).toBe(403)
})

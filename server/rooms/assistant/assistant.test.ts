/*
 * Drives the assistant's endpoints the way coaches, clients' data and the operator would: each
 * test sets up a small practice, fills its store, sends requests as one of its members and checks
 * both the replies and what was left in the store. Most data goes in through requests; rows whose
 * time or state matters are inserted directly. Tests that never call `withAi` run without a
 * provider, so their answers come from fixed rules; the others script the provider's replies or
 * refusals. The clock stands still unless a test replaces `server.now`, so dates in the data are
 * chosen against that moment.
 */
import { expect, test } from 'vitest'
import { shiftIsoDate } from '@/lib/base/dates'
import { formatWeight } from '@/lib/training-log/loads'
import { clients } from '../../accounts'
import { aiCalls } from '../../ai'
import { practice } from '../../testing'
import { withAi } from '../../testing/ai'
import { directConversation, showAsNewest } from '../chat/deliver'
import { chatMessages } from '../chat/records'
import { clientLimitations, clientNotes } from '../client/records'
import { formSubmissions } from '../forms/records'
import { type CoachingPhaseRow, coachingPhases } from '../goals/phases'
import { type FoodLogRow, foodLogs } from '../nutrition-center'
import { type Judged, stateOf } from './features'
import { materialOf, materialText } from './material'
import type { ProgramDocument } from './programReading'
import { suggestions } from './records'
import { propose } from './suggestions'

/**
 * Noon leaves room on both sides within the same day: a check-in at 10:00 on 10 June is already
 * past, one at 12:30 is still to come.
 */
const NOW = new Date('2026-06-10T12:00:00Z')

/**
 * Gives a test its own practice with a fixed clock and two helpers that write straight to the
 * store. Going past the endpoints lets a test choose when a message or a check-in was made.
 */
function office() {
  const people = practice()
  const { server, store, orgId } = people
  // The clock is a function, so a test can move it mid-way by assigning another one.
  server.now = () => NOW
  // Without a time of their own, messages share one moment on 8 June, two days before the clock,
  // so tests with several of them can't rely on their times for order.
  const clientWrites = (client: typeof people.anna, body: string, created_at = '2026-06-08T05:30:00.000Z') => {
    const conversation = directConversation(store, client)
    const by = { sender_type: 'client' as const, sender_id: client.id, from_client_id: client.id }
    const about = { conversation_id: conversation.id, org_id: orgId, attachment_url: null, attachment_type: null }
    showAsNewest(store, store.insert(chatMessages, { ...about, ...by, body, created_at }))
    return conversation
  }
  // The energy answer is tied to a metric, which lets two check-ins be compared as numbers, while
  // the words are free text to be searched. These check-ins are Anna's, sent at 10:00 UTC on the
  // given day.
  const checkIn = (day: string, energy: number, text: string) =>
    store.insert(formSubmissions, {
      org_id: orgId,
      form_id: 'weekly',
      client_id: people.anna.id,
      form_name: 'Weekly',
      form_category: 'check_in',
      submitted_at: `${day}T10:00:00.000Z`,
      reviewed_at: null,
      responses_json: { energy, words: text },
      form_fields_json: [
        { id: 'energy', type: 'scale', label: 'Energy', metricId: 'sys-energy' },
        { id: 'words', type: 'textarea', label: 'How was it' },
      ],
    })
  return { ...people, clientWrites, checkIn }
}

test('without an AI the records speak: brief, pre-read and chat summary are written by rules', async () => {
  const { owner, restricted, clientWrites, checkIn, anna, boris, orgId } = office()
  const chat = ['I am allergic to nuts!', 'The run was fine.', 'My knee hurts a bit. Can I still squat?', 'See you.']
  // All four texts land in the same direct conversation, so the first returned one is enough for
  // the summary below, which counts 4 messages.
  const [conversation] = chat.map((text) => clientWrites(anna, text))
  const before = checkIn('2026-06-02', 8, 'Fine')
  const latest = checkIn('2026-06-09', 5, 'My knee was painful after the run, so I skipped one session.')
  // Reading a brief does not write one: until the first POST the answer is a success with null. A
  // pre-read, in contrast, is made by the GET itself.
  expect((await owner.get(`/ai/clients/${anna.id}/brief`)).body).toMatchObject({ success: true, data: null })

  const brief = (await owner.post(`/ai/clients/${anna.id}/brief`)).data
  expect(brief.content.headline).toMatch(/^Anna: no finished workouts/)
  expect(brief.content.not_working).toContain('Energy 8 → 5')
  expect((await owner.get(`/ai/clients/${anna.id}/brief`)).data.stale).toBe(false)
  // A client outside this coach's reach is answered with 404, not 403, so the reply does not
  // confirm that the client exists.
  expect((await restricted.post(`/ai/clients/${boris.id}/brief`)).status).toBe(404)

  const { preread, suggestion_id } = (await owner.get(`/ai/checkins/${latest.id}/preread`)).data
  expect(preread).toMatchObject({ urgency: 'attention', watch_for: ['Energy 8 → 5'] })
  expect(preread.missing_data).toEqual(['weight', 'calories', 'steps', 'sleep'])
  // Opening the same pre-read again returns the stored suggestion instead of adding a second one.
  expect((await owner.get(`/ai/checkins/${latest.id}/preread`)).data.suggestion_id).toBe(suggestion_id)
  // The earlier check-in has nothing before it to compare with and no complaint in its words, so
  // it stays routine even though a worse one followed.
  expect((await owner.get(`/ai/checkins/${before.id}/preread`)).data.preread.urgency).toBe('routine')
  const radar = async () => (await owner.get(`/ai/clients/${anna.id}/injury-radar`)).data
  // The two mentions of the knee come from different sources, one chat message and one check-in.
  // Mentions alone, without a loss of load, keep the level low.
  expect(await radar()).toEqual({ level: 'low', regions: { knee: 2 }, load_drops: [] })
  // The id joins exercise and load, as in `bench60` and `bench55`, so sets of one exercise stay
  // distinct only while their loads differ.
  const lift = (exercise_id: string, load_numeric: number, reps_numeric: number) => ({
    id: exercise_id + load_numeric,
    exercise_id,
    load_numeric,
    reps_numeric,
  })
  const train = (day: string, ...set_logs: object[]) =>
    owner.post('/workout-logs', { client_id: anna.id, completed_at: `${day}T10:00:00Z`, set_logs })
  const squat = (await owner.post('/exercises', { org_id: orgId, name: 'Squat' })).data.id
  // The squat goes from 100 to 80 with 5 repetitions both times, which counts as a loss. Together
  // with the knee mentions it lifts the level from low to high.
  await train('2026-06-01', lift(squat, 100, 5), lift('bench', 60, 5))
  // Bench press is lighter too, but with more repetitions: nothing was lost.
  await train('2026-06-08', lift(squat, 80, 5), lift('bench', 55, 9))
  expect(await radar()).toMatchObject({
    level: 'high',
    load_drops: [{ exercise: 'Squat', from: 100, to: 80, date: '2026-06-08' }],
  })
  const plan = `/client-plans/${(await owner.post('/client-plans', { client_id: anna.id, start_date: '2026-06-01' })).data.id}`
  await owner.post(`${plan}/phases`, { name: 'Base', duration_value: 4 })
  // The deload starts on 8 June, the day of the lighter squat. A planned reduction is no warning
  // sign, so the same logs now give no load drop and the level falls back to low.
  await owner.post(`${plan}/fatigue`, { type: 'deload', duration: 1, start_date: '2026-06-08' })
  expect(await radar()).toMatchObject({ level: 'low', load_drops: [] })

  const summary = (await owner.post(`/ai/conversations/${conversation!.id}/summary`, { days: 30 })).data
  expect(summary.summary).toContain('Can I still squat?')
  // The closing line break matters: it shows that the health list ends after these two, without
  // the run or the goodbye. The knee message is listed here although it is a question as well.
  expect(summary.summary).toContain(
    'of their health:\n• 8 Jun 2026: I am allergic to nuts!\n• 8 Jun 2026: My knee hurts a bit. Can I still squat?\n',
  )
  expect(summary.messages).toBe(4)
  // None of the messages carries an attachment, so a summary of voice messages has nothing to work
  // on and is refused rather than returned empty.
  const voice = await owner.post(`/ai/conversations/${conversation!.id}/summary`, { days: 0, voice_only: true })
  expect([voice.status, voice.body.code]).toEqual([422, 'nothing_to_summarize'])
})

test('rides are told apart from workouts, and the headline weighs the four weeks that it names', async () => {
  const { owner, anna } = office()
  // 10 kg lost in the weeks before, and 0.78 kg gained since.
  const entries = Array.from({ length: 56 }, (_, daysAgo) => ({
    metric_key: 'sys-weight',
    recorded_date: shiftIsoDate('2026-06-10', -daysAgo),
    value: daysAgo < 7 ? 70.84 : daysAgo < 35 ? 70.06 : 80,
  }))
  // Counted back from today, days 0–6 weigh 70.84, days 7–34 weigh 70.06 and days 35–55 weigh 80.
  // A comparison reaching beyond the four weeks would meet the 80s and report a loss instead of a
  // gain.
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries })
  const train = (day: string, more = {}) =>
    owner.post('/workout-logs', { client_id: anna.id, completed_at: `${day}T10:00:00Z`, set_logs: [], ...more })
  await train('2026-06-01')
  // The activity type is what makes a log a cardio session; the log of 1 June has none and counts
  // as a workout.
  for (const day of ['2026-06-03', '2026-06-09']) await train(day, { activity_type: 'bike' })

  // The change is taken between the rounded weights: 70.8 − 70.1 = 0.7. Rounding the raw
  // difference, 70.84 − 70.06 = 0.78, would give 0.8 and contradict the two figures a coach can
  // see.
  const { content } = (await owner.post(`/ai/clients/${anna.id}/brief`)).data
  // 70.1 kg became 70.8 kg, as every screen shows them.
  expect(content.headline).toBe('Anna: 1 workout and 2 cardio sessions in the last four weeks, 0.7 kg heavier.')
  // The chat must give the same counts as the brief, so both are asked about the same logs.
  const thread = `/ai/assistant/threads/${(await owner.post('/ai/assistant/threads', { client_id: anna.id })).data.id}`
  await owner.post(`${thread}/send`, { message: 'Summary of the last month' })
  expect((await owner.get(thread)).data.messages.at(-1).content).toContain(
    '1 workout and 2 cardio sessions, the last one on 9 Jun (Bike)',
  )
})

test('the brief and the weeks of the roadmap give one change of weight', async () => {
  const { owner, anna } = office()
  const entries = Array.from({ length: 56 }, (_, daysAgo) => ({
    metric_key: 'sys-weight',
    recorded_date: shiftIsoDate('2026-06-10', -daysAgo),
    value: 80 + daysAgo / 10,
  }))
  // The weight falls by 0.1 a day, from 85.5 on the oldest day to 80 today. With a steady slope,
  // averaging over other days than the roadmap does would shift the figures and show up.
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries })
  const weeks = (await owner.get(`/clients/${anna.id}/week-stats?from=2026-04-20&to=2026-06-10`)).data
  // The expected figures are taken from the roadmap's own answer, not written out, so the test
  // holds the two features to each other. From the week of 20 April to that of 8 June is 7 weeks,
  // the span named in the brief.
  const [first, last] = [weeks[0], weeks.at(-1)].map(({ weight_avg }) => formatWeight(weight_avg, 'metric'))
  const { content } = (await owner.post(`/ai/clients/${anna.id}/brief`)).data
  expect(content.trajectory).toContain(`${first} kg became ${last} kg in 7 weeks.`)
})

test('an older check-in is read against the weeks before it, and against nothing that came later', async () => {
  const { owner, store, anna, checkIn, clientWrites } = office()
  checkIn('2026-01-04', 4, 'Tired')
  // This check-in has one neighbour on each side. Only the earlier one may be compared, hence 4 →
  // 7; the 2 that followed a week later must leave no trace.
  const asked = checkIn('2026-01-11', 7, 'Better')
  checkIn('2026-01-18', 2, 'Ill')
  clientWrites(anna, 'I am in June', '2026-06-08T05:30:00.000Z')
  // The first two workouts fall within the week before the check-in of 11 January, the third after
  // it, so the pre-read must count 2.
  for (const day of ['2026-01-06', '2026-01-08', '2026-01-14'])
    await owner.post('/workout-logs', { client_id: anna.id, completed_at: `${day}T10:00:00Z`, set_logs: [] })
  const { preread } = (await owner.get(`/ai/checkins/${asked.id}/preread`)).data
  expect(preread).toMatchObject({
    summary: '2 workouts this week. Energy 4 → 7.\nHow was it: “Better”',
    confidence: 0.7,
  })

  // Gathers the material as of the moment of submission, although the store already holds later
  // rows. This checks the cut-off at its source, where the rule-written summary might simply not
  // mention a leak.
  const read = materialText(materialOf({ store, now: new Date(asked.submitted_at) }, anna))
  // Finding an earlier workout proves that the text is not empty; otherwise the absences checked
  // next would mean nothing.
  expect(read).toContain('2026-01-08: Workout')
  for (const unknown of ['2026-01-14', '2026-01-18', 'I am in June']) expect(read).not.toContain(unknown)
})

test('the brief names all limitations, those pinned as active first, and the phase, and is stale once the same day brings something new', async () => {
  const { owner, server, store, orgId, checkIn, anna } = office()
  const brief = `/ai/clients/${anna.id}/brief`
  const past = { created_at: '2026-06-01T08:00:00.000Z', updated_at: '2026-06-01T08:00:00.000Z' }
  const limitation = (title: string, pinned: boolean) =>
    store.insert(clientLimitations, {
      org_id: orgId,
      client_id: anna.id,
      title,
      content: 'No jumping',
      pinned,
      ...past,
    })
  // The unpinned limitation goes in first and both carry the same times, so the expected order can
  // come from the pin alone.
  const ankle = limitation('Ankle', false)
  limitation('Left knee', true)
  const phase = { phase_type: 'fat_loss', status: 'active' as const, start_date: '2026-06-01' }
  store.insert(coachingPhases, { ...phase, org_id: orgId, client_id: anna.id } as CoachingPhaseRow)
  checkIn('2026-06-10', 5, 'Before the brief was written')
  const weigh = (value: number) =>
    owner.post(`/clients/${anna.id}/metric-entries/upsert`, {
      entries: [{ metric_key: 'sys-weight', recorded_date: '2026-06-08', value, unit: 'kg', source_type: 'manual' }],
    })
  // A mistyped 187 for 8 June, corrected to 87 further down. The correction keeps the recorded
  // date, which lies before the brief, so that date can't reveal that something changed.
  await weigh(187)
  const { content } = (await owner.post(brief)).data
  expect(content).toMatchObject({ sensitivities: ['Left knee: No jumping', 'Ankle: No jumping'], phase: 'Fat Loss' })

  const isStale = async () => (await owner.get(brief)).data.stale
  // An hour passes with no new data: age by itself must not make a brief stale. The same is
  // checked two days on.
  server.now = () => new Date('2026-06-10T13:00:00Z')
  expect(await isStale()).toBe(false)
  await weigh(87)
  expect(await isStale(), 'a corrected weight').toBe(true)
  await owner.post(brief)
  // A deletion leaves no newer row behind, so looking for recent timestamps would miss it. The
  // brief was rewritten just before, which clears the staleness caused by the weight.
  store.remove(clientLimitations, ankle.id)
  expect(await isStale(), 'a deleted limitation').toBe(true)
  await owner.post(brief)
  server.now = () => new Date('2026-06-12T13:00:00Z')
  expect(await isStale(), 'days later').toBe(false)
  server.now = () => new Date('2026-06-10T13:00:00Z')
  // `checkIn` already inserts a row, and its copy under another id makes a second. They are dated
  // 10:00 and 12:30, earlier than the 13:00 at which the brief was last written, and still have to
  // make it stale.
  store.insert(formSubmissions, {
    ...checkIn('2026-06-10', 5, ''),
    id: 'late',
    submitted_at: '2026-06-10T12:30:00.000Z',
  })
  expect(await isStale()).toBe(true)

  // These answers draw on check-ins, so a coach without the right to view them is refused
  // altogether, for reading and for writing, instead of getting a version with parts left out.
  const blind = server.member('Bo', orgId, 'coach', { permissions: { can_view_check_ins: false } })
  const asked = [blind.get(brief), blind.post(brief), blind.get(`/ai/clients/${anna.id}/injury-radar`)]
  const notes = [
    blind.get(`/ai/clients/${anna.id}/notes/suggestions`),
    blind.post(`/ai/clients/${anna.id}/notes/suggest`),
  ]
  expect((await Promise.all([...asked, ...notes])).map(({ status }) => status)).toEqual([403, 403, 403, 403, 403])
})

test('lasting facts become suggested notes once; accepting twice adds one note', async () => {
  const { owner, clientWrites, store, anna } = office()
  // Only one sentence holds a lasting fact. The others are traps: the surgery is denied, and
  // "cooperation" contains "operation".
  clientWrites(anna, 'Had fun today! By the way, I am allergic to nuts. I had no surgery. Thanks for your cooperation.')
  const [found, ...others] = (await owner.post(`/ai/clients/${anna.id}/notes/suggest`)).data
  expect(others).toEqual([])
  expect(found).toMatchObject({ title: 'Allergy or intolerance', content: 'By the way, I am allergic to nuts.' })
  // The fact has been suggested already, so a second search finds nothing new.
  expect((await owner.post(`/ai/clients/${anna.id}/notes/suggest`)).data).toEqual([])

  await owner.post(`/ai/notes/${found.id}/accept`, { edited_fields: { title: 'Nut allergy' } })
  // Accepting again without edits must not add a second note, while a late edit is refused with
  // 409, since it could no longer reach the note already written.
  await owner.post(`/ai/notes/${found.id}/accept`, {})
  const lateEdit = { edited_fields: { title: 'Nuts', content: 'Carries a pen' } }
  expect((await owner.post(`/ai/notes/${found.id}/accept`, lateEdit)).status).toBe(409)
  expect((await owner.get(`/ai/clients/${anna.id}/notes/suggestions`)).data).toEqual([])
  // Feedback sent after the acceptance is a third way to decide the same suggestion, and must not
  // create another note or bring the suggestion back.
  await owner.post('/ai/feedback', { suggestion_id: found.id, action: 'approved_with_edit' })
  expect(store.list(clientNotes)).toMatchObject([{ client_id: anna.id, title: 'Nut allergy', category: 'medical' }])
  expect((await owner.get(`/ai/clients/${anna.id}/notes/suggestions`)).data).toEqual([])
})

test('a kind that a coach keeps rejecting goes quiet for that coach, until they switch it on again', async () => {
  const { owner, restricted, store, orgId, anna } = office()
  // Ten rejections in a row are enough to silence this kind. The suggestions are kept out of the
  // queue and judged through the feedback endpoint.
  for (let count = 0; count < 10; count++) {
    const note = { org_id: orgId, client_id: anna.id, feature: 'client_notes' as const, payload: {} }
    const { id } = propose(store, { ...note, in_queue: false })!
    await owner.post('/ai/feedback', { suggestion_id: id, action: 'rejected' })
  }
  const refused = await owner.post(`/ai/clients/${anna.id}/notes/suggest`)
  expect([refused.status, refused.body.code]).toEqual([409, 'silenced'])
  // An explicit request with `force` gets through the silence, and another coach never meets it,
  // because the decisions count per coach.
  expect((await owner.post(`/ai/clients/${anna.id}/notes/suggest`, { force: true })).status).toBe(200)
  expect((await restricted.post(`/ai/clients/${anna.id}/notes/suggest`)).status).toBe(200)
  const health = (await owner.get('/ai/health')).data
  const states = health.features.map(({ feature, state }: { feature: string; state: string }) => [feature, state])
  expect(states, 'nothing that never comes').toEqual([
    ['client_notes', 'silenced'],
    ['onboarding_digest', 'active'],
  ])
  // Ten rejections and no approval leave the week's balance below zero. The comparison is
  // approximate because the figure may be a sum of fractions.
  expect(health.time_saved.week.net_minutes).toBeCloseTo(-3)

  // Muting and unmuting is how a coach switches a silenced kind on again. The ten decisions remain
  // in the sample, so the explicit choice outweighs them rather than erasing them.
  for (const muted of [true, false]) await owner.post('/ai/health/client_notes/mute', { muted })
  expect((await owner.get('/ai/health')).data.features[0]).toMatchObject({ state: 'active', sample_size: 10 })
  expect((await owner.post(`/ai/clients/${anna.id}/notes/suggest`)).status).toBe(200)
})

test('whether a kind goes quiet follows from the latest decisions; the share told beside their number is of all', () => {
  const decisions = (count: number, status: Judged['status']) => Array.from({ length: count }, () => ({ status }))
  // The latest decisions come first. The 30 rejections at the head silence the kind, although over
  // the whole list the share is only 30 / 100 = 0.3.
  const judged = [...decisions(30, 'rejected'), ...decisions(70, 'approved')]
  expect(stateOf(judged)).toEqual({ state: 'silenced', sample_size: 100, reject_rate: 0.3 })
})

test('an approved message reaches the client, once, as the coach edited it', async () => {
  const { owner, stranger, restricted, store, orgId, anna, boris } = office()
  // The client's id serves as the source, which allows one welcome per client: a second proposal
  // for Anna returns null and the queue stays at two.
  const welcome = (client_id: string) =>
    propose(store, {
      org_id: orgId,
      client_id,
      feature: 'onboarding_digest',
      payload: { welcome_message: 'Hi' },
      source: client_id,
    })
  const { id } = welcome(anna.id)!
  welcome(boris.id)
  expect(welcome(anna.id)).toBeNull()
  expect((await owner.get('/ai/approvals')).data).toHaveLength(2)
  // Archiving a client hides the waiting message from the queue without anyone deciding on it.
  store.update(clients, boris.id, { status: 'archived' })
  expect((await owner.get('/ai/approvals')).data).toMatchObject([{ client_name: 'Anna Berg' }])
  expect((await restricted.get('/ai/approvals')).data).toMatchObject([{ client_name: 'Anna Berg' }])
  expect((await stranger.post(`/ai/approvals/${id}`, { action: 'approved' })).status).toBe(404)

  // A draft of blanks is refused and the suggestion stays open, so the proper edit that follows
  // still succeeds.
  const emptied = { action: 'approved_with_edit', edited_fields: { draft: ' ' } }
  expect((await owner.post(`/ai/approvals/${id}`, emptied)).status).toBe(422)
  const edited = { action: 'approved_with_edit', edited_fields: { draft: 'Welcome!' } }
  expect((await owner.post(`/ai/approvals/${id}`, edited)).status).toBe(200)
  // The decision has been made, so a colleague who approves the same message later gets 404 and
  // the client is not written to twice.
  expect((await restricted.post(`/ai/approvals/${id}`, edited)).status).toBe(404)
  expect(store.list(chatMessages).map((message) => message.body)).toEqual(['Welcome!'])

  // An idea is only marked as useful.
  propose(store, {
    org_id: orgId,
    client_id: null,
    feature: 'content_suggestions',
    payload: { title: 'Short sessions' },
  })
  expect((await owner.get('/ai/approvals')).data).toMatchObject([{ only_noted: true }])
})

test('nothing is kept of a client who is deleted while the provider answers', async () => {
  const { owner, store, anna, checkIn } = office()
  const submission = checkIn('2026-06-09', 5, 'Fine')
  const thread = (await owner.post('/ai/assistant/threads', { client_id: anna.id })).data
  // One answer carries fields for all three requests, so the provider need not tell them apart.
  const answer = { summary: 'Fine', headline: 'Fine', reply: 'Fine' }
  let asked = 0
  let deleted: Promise<unknown> | undefined
  const provider = await withAi()
  // Holds back each reply until three calls have arrived, so that the deletion falls after every
  // request has passed its first checks and before any can store its result.
  provider.says = async () => {
    asked += 1
    // All three are under way.
    while (asked < 3) await new Promise((later) => setTimeout(later, 5))
    // The first call to get here starts the deletion; `??=` lets the other two wait for the same
    // one instead of sending their own.
    deleted ??= owner.delete(`/clients/${anna.id}`)
    await deleted
    return { json: answer }
  }
  const replies = await Promise.all([
    owner.post(`/ai/clients/${anna.id}/brief`),
    owner.get(`/ai/checkins/${submission.id}/preread`),
    owner.post(`/ai/assistant/threads/${thread.id}/send`, { message: 'How is she?' }),
  ])
  expect(replies.map(({ status }) => status)).toEqual([404, 404, 404])
  // The check-in said "Fine" too, so this covers the client's own data along with anything written
  // from the answers.
  expect(store.textsLike('*"Fine"*')).toEqual([])
})

test('failures of the provider keep their codes, and every call is counted for the operator', async () => {
  const { owner, server, store, orgId, anna } = office()
  const provider = await withAi()
  const write = () => owner.post(`/ai/clients/${anna.id}/brief`)
  provider.refuses = () => ({ status: 429 })
  expect((await write()).body.code).toBe('rate_limited')
  provider.refuses = () => ({ status: 500 })
  expect((await write()).body.code).toBe('upstream')
  // Lifts the refusal, so that the next calls reach the scripted answers.
  provider.refuses = () => null
  provider.says = () => 'no JSON at all'
  // An unreadable answer still gives the coach a brief, marked as degraded, whereas a refusal by
  // the provider ends in an error.
  expect((await write()).data.content.degraded).toBe(true)
  provider.says = () => ({ json: { headline: 'Anna does well' } })
  // Parts that the answer lacks are filled with empty lists, so readers of a brief need not check
  // for them.
  expect((await write()).data.content).toMatchObject({ headline: 'Anna does well', working: [] })
  // The unreadable answer is logged as `provider_error` just like the status 500, though the coach
  // did receive a brief. That is why the operator sees 3 failures in 4 calls.
  expect(store.list(aiCalls).map((one) => one.outcome)).toEqual([
    'rate_limited',
    'provider_error',
    'provider_error',
    'success',
  ])

  const operator = server.operator()
  expect((await operator.get('/admin/ai/usage')).data.orgs).toMatchObject([{ org_id: orgId, calls: 4, failures: 3 }])
  expect((await operator.get(`/admin/ai/orgs/${orgId}`)).data.by_user).toMatchObject([{ user_name: 'Olga', calls: 4 }])
  expect((await owner.get('/admin/ai/usage')).status).toBe(403)
})

test("a program is read into a draft; exercises that the coach's own library lacks stay as text", async () => {
  const { owner, stranger, assistant, orgId } = office()
  const request = { images: ['data:application/pdf;base64,JVBERi0='], write: true }
  // Reading images needs a provider, and none is set up yet at this point; pasted text can be read
  // without one.
  expect((await owner.post('/ai/migrate', request)).body.code).toBe('not_configured')
  const make = async (name: string, ...aliases_json: string[]) =>
    (await owner.post('/exercises', { org_id: orgId, name, aliases_json, equipment_json: ['Barbell'] })).data
  const press = await make('Push-Press')
  // "Legs" is an alias here and of the leg press below, which makes it ambiguous on purpose. The
  // Greek alias is capitalised, while the program writes it in lower case.
  const squat = await make('Back Squat', 'Barbell Back Squat', 'Καθίσματα', 'Legs')
  await make('Leg Press', 'Legs')
  // The exercise exists, but in another organisation's library, so it must be reported as
  // unmatched.
  await stranger.post('/exercises', { org_id: stranger.orgId, name: 'Moon squat' })
  const lines = [
    { name: 'push press', sets: 3, reps: 5, rest: 90, load: null },
    { name: 'Moon squat', sets: '3-4', load: '60 kg' },
    { name: 'καθίσματα', notes: 'slow' },
    { name: 'Legs' },
    { name: 'Barbell back squat' },
  ]
  const provider = await withAi()
  provider.says = () => ({ json: { name: 'Start', workouts: [{ name: 'A', exercises: lines }] } })

  expect((await owner.post('/ai/migrate', {})).status).toBe(422)
  expect((await assistant.post('/ai/migrate', request)).status).toBe(403)
  // Without `write` the program is only returned, and no draft appears among the programs.
  await owner.post('/ai/migrate', { text: 'Only read' })
  expect((await owner.get('/programs')).data).toEqual([])

  const read = (await owner.post('/ai/migrate', request)).data
  expect(read).toMatchObject({ document: { name: 'Start' }, unmatched: ['Moon squat', 'Legs'], unclear: [] })
  const [phase] = (await owner.get(`/programs/${read.template_id}`)).body.phases
  const [workout] = (await owner.get(`/workout-sessions?program_phase_id=${phase.id}`)).data
  // A line without a match keeps an empty exercise id and moves whole into the note that the
  // client sees, sets and load included, so nothing of the program is lost. "push press" finds
  // "Push-Press" despite the hyphen and the capitals.
  expect(workout.content_json.sections[0].groups).toMatchObject([
    { exercises: [{ exerciseId: press.id, setsCount: 3, metric1Value: '5', restTime: '90 sec' }] },
    { exercises: [{ exerciseId: '', coachNotesClientVisible: 'Moon squat · Sets: 3-4 · Load: 60 kg' }] },
    { exercises: [{ exerciseId: squat.id, coachNotesClientVisible: 'καθίσματα · slow' }] },
    // Two exercises are called that.
    { exercises: [{ exerciseId: '', coachNotesClientVisible: 'Legs' }] },
    { exercises: [{ exerciseId: squat.id, coachNotesClientVisible: '' }] },
  ])
})

// Each case gives a title, the pasted text, the exercises expected and the lines reported as
// unclear. In the first, the weight stands before the sets, so reading by position would yield
// 60x4 instead of 4x8.
test.each([
  [
    'a table whose columns have names',
    'Exercise,Weight,Sets,Reps\nBench press,60,4,8',
    ['Workout 1: Bench press 4x8'],
    [],
  ],
  [
    'a table for one day and a list for the other',
    '**Day 1**\n| Exercise | Sets | Reps |\n|---|---|---|\n| Bench press | 4 | 8 |\n\n## Day 2\n- Deadlift 3x5',
    ['Day 1: Bench press 4x8', 'Day 2: Deadlift 3x5'],
    ['Exercise | Sets | Reps |'],
  ],
])('a pasted program: %s', async (_, text, exercises, unread) => {
  // No provider is set up, so the rules alone have to read the text.
  const { document, unclear } = (await office().owner.post('/ai/migrate', { text })).data as {
    document: ProgramDocument
    unclear: string[]
  }
  const lines = document.workouts.flatMap((workout) =>
    workout.exercises.map(({ name, sets, reps }) => `${workout.name}: ${name} ${sets}x${reps}`),
  )
  expect([lines, unclear]).toEqual([exercises, unread])
})

test('settings are checked, kept per organisation or coach, and changed by those who may', async () => {
  const { server, owner, restricted, stranger, orgId, store, anna, clientWrites } = office()
  const change = { org_id: orgId, client_lanes: { voice: false }, food_photo_limit: null }
  expect((await owner.put('/ai/settings', change)).data.settings).toMatchObject({
    tier: 'balanced',
    food_photo_limit: null,
  })
  // Sending one lane must keep the other as it was: `voice` stays off after `food_text` is
  // changed.
  await owner.put('/ai/settings', { org_id: orgId, client_lanes: { food_text: false } })
  const seen = (await restricted.get(`/ai/settings?org_id=${orgId}`)).data
  expect([seen.can_manage, seen.settings.client_lanes]).toEqual([false, { voice: false, food_text: false }])
  expect((await restricted.put('/ai/settings', change)).status).toBe(403)
  expect((await stranger.get(`/ai/settings?org_id=${orgId}`)).status).toBe(403)

  const eat = (food_name: string, meal_slot: string) =>
    store.insert(foodLogs, {
      client_id: anna.id,
      org_id: orgId,
      food_name,
      meal_slot,
      source: 'ai_photo',
      logged_date: '2026-06-10',
    } as FoodLogRow)
  // Three foods of one dinner count as one photo and the breakfast as another, hence a usage of 2
  // from four rows.
  for (const food of ['Rice', 'Chicken', 'Salad']) eat(food, 'dinner')
  eat('Porridge', 'breakfast')
  // For the client it is still the evening of the 10th.
  store.update(clients, anna.id, { timezone: 'America/New_York' })
  // 02:00 UTC on the 11th is 22:00 on the 10th in New York. Counting by the UTC day would find no
  // photos.
  server.now = () => new Date('2026-06-11T02:00:00Z')
  expect((await owner.get(`/ai/settings?org_id=${orgId}`)).data.usage).toEqual({ food_photos_this_period: 2 })
  server.now = () => NOW

  expect((await owner.put('/ai/digest/preferences', { max_items: 0 })).status).toBe(422)
  expect((await owner.put('/ai/digest/preferences', { max_items: 5 })).data).toMatchObject({
    max_items: 5,
    send_at: '08:00',
  })
  // Muting a kind is another choice of the same coach; storing it must not reset the digest
  // preferences saved before.
  await owner.post('/ai/health/client_notes/mute', { muted: true })
  expect((await owner.get('/ai/digest/preferences')).data.max_items).toBe(5)

  clientWrites(anna, 'I sleep badly')
  // Without consent no ideas are sought, and the reply says so, which distinguishes it from having
  // found none.
  expect((await owner.post('/ai/content/ideas')).data).toEqual({ consented: false, ideas: [] })
  await owner.put('/ai/content/consent', { consented: true })
  // One client is no pattern: an idea must not point at a person.
  expect((await owner.post('/ai/content/ideas')).data).toEqual({ consented: true, ideas: [] })
  // Neither attempt may leave a suggestion behind, not even one that was held back from the reply.
  expect(store.count(suggestions)).toBe(0)
})

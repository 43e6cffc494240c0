/*
 * Holds what the assistant tells a coach against records of a client: in answers, briefs,
 * pre-reads of check-ins and summaries of conversations. `office` stops the clock on 10 June 2026
 * and hands out helpers that write records at a distance of so many days, so the dates in expected
 * sentences can be spelled out. Records go partly straight into the store and partly through the
 * routes, while the telling is mostly read through the routes. Within a test the records pile up:
 * later expectations count on what earlier steps left behind, so the steps can't be reordered
 * freely.
 */
import { expect, test } from 'vitest'
import { shiftIsoDate } from '@/lib/base/dates'
import type { FormField } from '@/lib/forms/structure'
import { clients } from '../../accounts'
import type { Call } from '../../app'
import { practice } from '../../testing'
import { directConversation } from '../chat/deliver'
import { chatMessages } from '../chat/records'
import { clientLimitations, clientNotes } from '../client/records'
import { clientSessions } from '../client-training/records'
import { orgMetrics } from '../daily-data/records'
import { formAssignments, formSubmissions, forms } from '../forms/records'
import { targetVersions } from '../goals/targets'
import { groupPosts } from '../groups/records'
import { foodLogs } from '../nutrition-center'
import { workoutLogs } from '../training-log/records'
import { workouts } from '../workout/records'
import { loggedOf } from './lookups/logged'
import { materialOf, materialText } from './material'

/** A Wednesday. */
const TODAY = '2026-06-10'
/**
 * Zero is today and larger numbers lie further back: `daysAgo(40)` is 2026-05-01.
 */
const daysAgo = (days: number) => shiftIsoDate(TODAY, -days)

function office() {
  const people = practice()
  const { server, store, owner, orgId, anna } = people
  // Noon in UTC is 14:00 in Berlin and 05:00 in Los Angeles, so the client's day is 10 June in
  // both time zones used here.
  server.now = () => new Date(`${TODAY}T12:00:00Z`)
  // As old as the oldest record below, which is submitted 200 days back, an hour after this
  // moment.
  store.update(clients, anna.id, { created_at: `${daysAgo(200)}T09:00:00Z`, timezone: 'Europe/Berlin' })
  const own = { org_id: orgId, client_id: anna.id }
  // Written past the form routes, so each submission brings its own questions along and needs no
  // stored form. The shared `form_id` makes them rounds of one form, and `reviewed_at: null`
  // leaves them waiting for the coach.
  const submit = (days: number, fields: FormField[], answers: Record<string, unknown>, category = 'check_in') =>
    store.insert(formSubmissions, {
      ...own,
      form_id: 'weekly',
      form_name: 'Weekly',
      form_category: category,
      submitted_at: `${daysAgo(days)}T10:00:00.000Z`,
      reviewed_at: null,
      responses_json: answers,
      form_fields_json: fields,
    } as any)
  // `more` is spread last, so a test can replace a default such as `set_logs` as well as add to
  // it.
  const log = (days: number, more: object = {}) =>
    store.insert(workoutLogs, { ...own, log_date: daysAgo(days), set_logs: [], ...more } as any)
  // Opens a new thread for each question, so no answer can lean on what was asked before.
  const ask = async (message: string) => {
    const thread = `/ai/assistant/threads/${(await owner.post('/ai/assistant/threads', { client_id: anna.id })).data.id}`
    return (await owner.post(`${thread}/send`, { message })).data.reply as string
  }
  const brief = async () => (await owner.post(`/ai/clients/${anna.id}/brief`)).data.content
  return { ...people, own, submit, log, ask, brief }
}

test('pain reported after workouts is what the client said, as are notes of workouts and days', async () => {
  const { owner, anna, store, own, log, submit, ask } = office()
  const radar = async () => (await owner.get(`/ai/clients/${anna.id}/injury-radar`)).data
  // A flag of "None" is an answer, but no pain. The search below has to come back empty although a
  // workout was logged.
  log(1, { feedback_json: { pain_flag: 'None', rpe: 4 }, notes: 'Hotel gym.' })
  expect(await ask('History of injuries and pain')).toContain('“injuries and pain” and found nothing')

  // One workout is one mention, however often it names the place.
  log(2, {
    feedback_json: { pain_flag: 'Minor', pain_location: 'Right shoulder, better than on Monday' },
    notes: 'My right shoulder hurts.',
  })
  // The flag and the note of this one workout both name the shoulder, and the level still doesn't
  // rise.
  expect((await radar()).level).toBe('none')
  // The second workout to name the shoulder, after the one two days ago. Together they make the
  // `shoulder: 2` expected of the radar further down; the next one hurts without saying where.
  log(5, { feedback_json: { pain_flag: 'Significant', pain_location: 'Right shoulder' } })
  log(9, { feedback_json: { pain_flag: 'Significant' } })
  // At 50, 90 and 91 days these lie well behind the others. A history of injuries has to reach
  // them, whether the client ticked a flag or just wrote a note.
  log(50, { notes: 'My back hurts since the deadlifts' })
  log(90, { notes: 'Sharp pain in my hip' })
  log(91, { feedback_json: { pain_flag: 'Minor', pain_location: 'Left elbow' } })
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, {
    entries: [
      { metric_key: 'sys-daily-note', recorded_date: daysAgo(3), value: null, text_value: 'Stiff neck today' },
      { metric_key: 'sys-period-symptoms', recorded_date: daysAgo(4), value: null, text_value: 'Strong back pain' },
    ],
  })
  submit(
    150,
    [{ id: 'past', type: 'textarea', label: 'Which injuries have you had?' }],
    { past: 'A broken ankle. It is fine now.' },
    'intake',
  )
  // Asked again in each check-in. The three times "No" may appear as one line, the newest, and
  // must not push out the ankle of 100 days ago.
  const weekly = [{ id: 'new', type: 'text', label: 'Any new injuries?' }] as FormField[]
  submit(100, weekly, { new: 'Rolled my ankle' })
  for (const days of [21, 14, 7]) submit(days, weekly, { new: 'No' })
  const answer = await ask('History of injuries and pain')
  // The dot stops at a line break, so each match is one quoted line. Comparing the whole list also
  // proves the order, newest first, and that "No" isn't repeated.
  expect(answer.match(/Any new injuries\? .*”/g)).toEqual([
    'Any new injuries? No”',
    'Any new injuries? Rolled my ankle”',
  ])
  for (const said of [
    'Minor: Right shoulder, better than on Monday',
    'Significant: Right shoulder',
    'Significant pain',
    'My back hurts since the deadlifts',
    'Sharp pain in my hip',
    'Minor: Left elbow',
    'Stiff neck today',
    'Strong back pain',
    'A broken ankle. It is fine now.',
  ]) {
    expect(answer).toContain(`“${said}”`)
  }
  // Asked by the place alone, the answer still carries how bad it was.
  expect(await ask('What did we say about her shoulder?')).toContain('after a workout: “Significant: Right shoulder”')
  expect(await radar()).toMatchObject({ level: 'low', regions: { shoulder: 2 } })

  // Nothing here hurts: notes of workouts are searched for whatever the coach asks about, not just
  // for pain.
  store.insert(workoutLogs, { ...own, log_date: daysAgo(40), set_logs: [], notes: 'Slept in a tent' } as any)
  expect(await ask('What did we say about the tent?')).toContain('Slept in a tent')
})

test('a check-in after workouts that hurt is no routine', async () => {
  const { owner, submit, log } = office()
  const read = async (how: string) => {
    // Each call adds another check-in of today, and the pre-read is asked for by its id, so the
    // earlier ones stay in the store as history.
    const { id } = submit(0, [{ id: 'how', type: 'textarea', label: 'How was it?' }], { how })
    return (await owner.get(`/ai/checkins/${id}/preread`)).data.preread
  }
  // The baseline: without it, the findings below could come from the setup and not from the words.
  expect((await read('All fine')).urgency).toBe('routine')
  const own = { urgency: 'attention', urgency_reason: "This is in the client's own words: please read it yourself." }
  expect(await read('Blacked out in the shower.')).toMatchObject(own)
  for (const text of ['Broke my arm', 'I found out that I am pregnant!', 'Διαγνώστηκα με διαβήτη'])
    expect(await read(text)).toMatchObject({ urgency: 'attention', urgency_reason: `How was it? ${text}` })
  // One step above the attention that an injury or a diagnosis gets.
  expect((await read('I think of suicide')).urgency).toBe('urgent')

  // Turns "Bad = 2" into an option with label and value "Bad" and score 2. The client's answer is
  // the word; the number is known from the option alone.
  const options = ['Bad = 2', 'Fair = 5', 'Very good = 10'].map((one) => {
    const [label = '', score] = one.split(' = ')
    return { label, value: label, score: Number(score) }
  })
  const gut = { id: 'gut', type: 'radio', label: 'How did your gut feel?', metricId: 'sys-gut-health', options }
  const chosen = async (answer: string) =>
    (await owner.get(`/ai/checkins/${submit(0, [gut], { gut: answer }).id}/preread`)).data.preread
  // Neither word is alarming by itself, so the score has to decide: 5 passes and 2 calls for
  // attention.
  expect(await chosen('Fair')).toMatchObject({ urgency: 'routine' })
  expect(await chosen('Bad')).toMatchObject({ urgency: 'attention', urgency_reason: 'How did your gut feel? Bad' })

  // Greek for "My lower back seized up", without a pain flag. The check-in says that all is fine,
  // and the workout three days earlier still takes it out of the routine.
  log(3, { workout_name: 'Squats', notes: 'Μου πιάστηκε η μέση' })
  const noted = 'Pain after Squats: Μου πιάστηκε η μέση'
  expect(await read('All fine')).toMatchObject({ urgency: 'attention', urgency_reason: noted, watch_for: [noted] })
  log(2, {
    workout_name: 'Pull',
    feedback_json: { pain_flag: 'Significant', pain_location: 'Lower back, had to stop' },
  })
  const reported = 'Pain after Pull: Significant: Lower back, had to stop'
  // What the check-in itself says gives the reason once it tells of trouble. The workouts move to
  // `watch_for`, the newer one, of two days ago, in front.
  expect(await read('My neck is stiff')).toMatchObject({
    urgency_reason: 'How was it? My neck is stiff',
    watch_for: [reported, noted],
  })
})

test('a question has one direction everywhere; where nobody has said which, a change is neither good nor bad', async () => {
  const { owner, anna, store, orgId, submit, brief } = office()
  // Returns the key of the new metric, which a question then names as its `metricId`.
  const metric = (name: string, is_inverted: boolean) => {
    const rating = { category: 'wellness', input_type: 'scale', min_value: 1, max_value: 10, is_system: false }
    return store.insert(orgMetrics, { org_id: orgId, key: `custom-${name}`, name, is_inverted, ...rating } as any).key
  }
  const scale = (id: string, more: Partial<FormField> = {}): FormField => ({ id, type: 'scale', label: id, ...more })
  // Each question learns its direction in another way: from a built-in metric, from a smart field,
  // from a metric of the practice, or, for "Turned", from the coach's board. "Own" has a metric
  // that isn't inverted, which is not taken as a word that more is better; "Unknown" has nothing
  // at all.
  const fields = [
    scale('Energy', { metricId: 'sys-energy' }),
    scale('Stress', { metricId: 'sys-stress' }),
    scale('Cravings', { smartFieldSlug: 'cravings-level' }),
    scale('Tired', { smartFieldSlug: 'fatigue' }),
    scale('Bloating', { metricId: metric('Bloating', true) }),
    scale('Own', { metricId: metric('Own', false) }),
    scale('Unknown'),
    scale('Turned'),
  ]
  const board = { widgets: [{ id: 'g', type: 'glance', size: 'M', settings: {} as object }] }
  // The coach's choice on the progress board is the one source for the direction of "Turned". The
  // question itself says nothing of it.
  board.widgets[0]!.settings = { questions: [{ key: 'Turned', higher_is_worse: true }] }
  await owner.put(`/clients/${anna.id}/progress-layout`, board)
  const all = (value: number) => Object.fromEntries(fields.map(({ id }) => [id, value]))
  const change = (from: number, to: number, ...ids: string[]) => ids.map((id) => `${id} ${from} → ${to}`)
  // In the order of `fields`, since the lists below are compared in order.
  const lowIsGood = ['Stress', 'Cravings', 'Tired', 'Bloating', 'Turned']

  // From 2 to 9 throughout: the same rise is good for "Energy", bad for the five in `lowIsGood`
  // and neither for the remaining two.
  submit(13, fields, all(2))
  const worse = submit(6, fields, all(9))
  const read = async (id: string) => (await owner.get(`/ai/checkins/${id}/preread`)).data.preread
  const risen = await read(worse.id)
  expect(risen).toMatchObject({ urgency: 'attention', positives: change(2, 9, 'Energy') })
  // The high values come first and the changes after them. "Own" and "Unknown" are missing from
  // both, though they stand at 9 as well.
  expect(risen.watch_for).toEqual([...lowIsGood.map((id) => `${id}: 9 / 10`), ...change(2, 9, ...lowIsGood)])
  // The brief names four of the five that got worse, and "Turned", the last of them, is not among
  // these. The two without a direction are told as plain changes in the trajectory, without praise
  // or blame.
  expect(await brief()).toMatchObject({
    working: change(2, 9, 'Energy'),
    not_working: change(2, 9, ...lowIsGood.slice(0, 4)),
    trajectory: expect.stringContaining('Changed since the one before: Own 2 → 9, Unknown 2 → 9.'),
  })

  // Leaves the question on energy out: its fall from 9 to 1 would be bad news, and the check-in no
  // routine.
  const better = submit(0, fields.slice(1), all(1))
  expect(await read(better.id)).toMatchObject({
    urgency: 'routine',
    positives: change(9, 1, ...lowIsGood),
    watch_for: [],
  })

  // The week at a glance counts what is known to be good or bad, the same way round.
  const form = store.insert(forms, {
    org_id: orgId,
    client_id: anna.id,
    category: 'check_in',
    status: 'active',
    fields_json: fields,
  } as any)
  store.insert(formAssignments, { org_id: orgId, client_id: anna.id, form_id: form.id, check_in_day: 'Friday' } as any)
  const { questions } = (await owner.get(`/clients/${anna.id}/week-glance`)).data
  // The empty list makes `flatMap` drop what doesn't fit. "Turned" is absent, since here the
  // direction set on the board isn't part of the question.
  const turned = questions.flatMap((one: any) => (one.higher_is_worse ? one.label : []))
  expect(turned).toEqual(['Stress', 'Cravings', 'Tired', 'Bloating'])
  // The three have a metric whose direction is known. "Cravings" and "Tired" have just a smart
  // field, and "Own" a metric without a known direction.
  expect(questions.flatMap((one: any) => (one.selected ? one.label : []))).toEqual(['Energy', 'Stress', 'Bloating'])
})

// The same 3 lies halfway between 1 and 5 but under a quarter of the way from 1 to 10: 2 / 4
// against 2 / 9. Reading the bare number would treat both alike, and would take 15 of a hundred
// for a high mood.
test.each([
  ['the middle of five', { min: 1, max: 5 }, 3, 'routine'],
  ['two of five', { min: 1, max: 5 }, 2, 'attention'],
  ['three of ten', { min: 1, max: 10 }, 3, 'attention'],
  ['fifteen of a hundred', { min: 0, max: 100 }, 15, 'attention'],
])('the scale decides what is low: %s', async (_, validation, mood, urgency) => {
  const { owner, submit } = office()
  const fields = [{ id: 'mood', type: 'scale', label: 'Mood', metricId: 'sys-mood', validation }]
  // The week before had the same mood, so there is no change to report and the level alone
  // decides.
  submit(7, fields, { mood })
  const { id } = submit(0, fields, { mood })
  expect((await owner.get(`/ai/checkins/${id}/preread`)).data.preread.urgency).toBe(urgency)
})

/**
 * Both questions share the id "plan", so one set of answers fits either.
 */
const CLOSELY = { id: 'plan', type: 'scale', label: 'How closely did you follow your plan?' }
const ON_DAYS = { id: 'plan', type: 'number', label: 'On how many days did you eat by the plan?', unit: 'days' }
// The goal is 1,600 kcal: 704 is 44% of it, 2,100 is 131% and 1,250 is 78%, which is near enough.
// The fourth row has too few days: today is logged too but doesn't count, so three remain where
// the first row has four. The last two claim no success with food: one answers 5, the other speaks
// of workouts. The third has no smart field and is known by its label.
test.each<[FormField, unknown, days: number, kcal: number, isRoutine: boolean]>([
  [{ ...CLOSELY, smartFieldSlug: 'plan-adherence' }, 10, 4, 704, false],
  [{ ...ON_DAYS, smartFieldSlug: 'nutrition-adherence' }, 7, 7, 2100, false],
  [{ ...CLOSELY, label: 'How well did you stick to your diet?' }, 9, 7, 704, false],
  [{ ...CLOSELY, smartFieldSlug: 'plan-adherence' }, 10, 3, 704, true],
  [{ ...CLOSELY, smartFieldSlug: 'plan-adherence' }, 10, 7, 1250, true],
  [{ ...CLOSELY, smartFieldSlug: 'plan-adherence' }, 5, 7, 704, true],
  [{ ...CLOSELY, label: 'How closely did you follow your workouts?' }, 10, 7, 704, true],
])(
  'who says to have eaten by the plan, and logged otherwise, is no routine: %o %s, %i days of %i kcal',
  async (question, answer, days, kcal, isRoutine) => {
    const { owner, store, own, submit } = office()
    const goal = { kind: 'nutrition', values: { calories: 1600 }, source: 'initial', effective_date: daysAgo(60) }
    // In force for 60 days, so the goal covers the whole week that is compared.
    store.insert(targetVersions, { ...own, ...goal, created_at: `${daysAgo(60)}T09:00:00Z` } as never)
    // The day of the check-in isn't over, and says nothing yet.
    for (let day = 0; day <= days; day++)
      store.insert(foodLogs, { ...own, logged_date: daysAgo(day), nutrients_snapshot_json: { kcal } } as never)
    const { id } = submit(0, [question], { plan: answer })
    const { preread } = (await owner.get(`/ai/checkins/${id}/preread`)).data
    // The thousands are grouped as the assistant writes them: 2100 becomes "2,100", while 704
    // stays as it is.
    const text = `${question.label} ${answer} / 10 in the check-in, ${kcal.toLocaleString('en-US')} kcal a day logged that week, with a goal of 1,600`
    // A question about days is told as "7 days" and not as "7 / 10". A routine check-in must carry
    // no contradiction at all, hence the empty list.
    const told = isRoutine ? [] : [question.type === 'number' ? text.replace(' / 10', ' days') : text]
    expect([preread.urgency, preread.contradictions]).toEqual([isRoutine ? 'routine' : 'attention', told])
  },
)

// The position in the list is how many weeks ago, the number how many of that week's three
// workouts were done. The first four numbers are therefore the last four weeks: 1 + 2 + 1 + 2
// gives the 6 of 12 in "half of it". With `planned` just the workouts that were done are in the
// plan, so one a week is 4 of 4. `earlier: 6` moves them to 7, 14, 21 and 28 days ago, the weekday
// of today.
test.each([
  // [weeks ago, planned, done], each week's workouts from its first day on
  ['who does what is planned', [1, 1, 1, 1, 1, 1, 1, 1], {}, 'Trains regularly: 12 of 12 planned workouts', null],
  ['a lighter program', [1, 1, 1, 1, 3, 3, 3, 3], { planned: true }, 'Trains regularly: 4 of 4', null],
  ['once a week, and today again', [1, 1, 1, 1], { planned: true, earlier: 6 }, 'Trains regularly: 4 of 4', null],
  ['half of it', [1, 2, 1, 2, 1, 2, 1, 2], {}, null, 'Misses workouts: did 6 of 12 planned workouts'],
  [
    'less than before',
    [1, 1, 1, 1, 3, 3, 3, 3],
    {},
    null,
    'Misses workouts: did 4 of 12 planned workouts in the last four weeks, 100% in the four before',
  ],
  ['paused', [0, 0, 0, 0, 3, 3, 3, 3], { status: 'paused' }, null, null],
  ['nothing planned any more', [0, 0, 0, 0, 3, 3, 3, 3], { planned: true }, null, null],
])(
  'the brief holds the training against what was planned: %s',
  async (_, weeks, { planned, earlier = 0, status }: any, good, bad) => {
    const { store, anna, own, log, brief } = office()
    if (status) store.update(clients, anna.id, { status })
    const workout = store.insert(workouts, { org_id: own.org_id, name: 'Push' } as any)
    // The first row would otherwise mean one workout in three. Without `planned`, a list of ones
    // stands for all three done each week, which gives 12 of 12 in four weeks.
    const isAll = !planned && weeks.every((count) => count === 1)
    weeks.forEach((count, week) => {
      for (const day of [1, 3, 5]) {
        // Fills the week from day 1 on: a count of 2 reaches up to day 3, a count of 3 up to day
        // 5, and a count of 0 gives -1, which no day meets.
        const isDone = isAll || day <= 2 * count - 1
        // Leaves no session behind, so what wasn't done was never planned either. Without
        // `planned` it stays as scheduled in the past, which is a missed workout.
        if (planned && !isDone) continue
        const scheduled_date = daysAgo(7 * week + day + earlier)
        store.insert(clientSessions, {
          ...own,
          source_workout_session_id: workout.id,
          client_plan_id: null,
          scheduled_date,
          status: isDone ? 'completed' : 'scheduled',
        } as any)
        // A finished session gets its log on the same day, as the brief looks at what was logged
        // as well as at the plan.
        if (isDone) log(7 * week + day + earlier)
      }
    })
    const { working, not_working } = await brief()
    expect(working).toEqual(good ? [expect.stringContaining(good)] : [])
    // The line about silence belongs to the next test and would disturb rows whose last weeks are
    // empty.
    expect(not_working.filter((line: string) => !line.startsWith('Has not trained'))).toEqual(
      bad ? [expect.stringContaining(bad)] : [],
    )
  },
)

test('who has gone quiet trains regularly no more, whatever they did before', async () => {
  const { log, brief } = office()
  // Nine workouts, every other day from 26 to 10 days ago. That rhythm would pass for regular if
  // the ten silent days since didn't count for more.
  for (let day = 10; day < 28; day += 2) log(day)
  const { working, not_working } = await brief()
  expect([working, not_working]).toEqual([
    [],
    [expect.stringContaining('Has not trained, checked in, written or logged anything for 10 days')],
  ])
})

test('one morning is no week, and nobody weighs nothing', async () => {
  const { owner, anna, brief } = office()
  const weigh = (value: number, ...days: number[]) =>
    owner.post(`/clients/${anna.id}/metric-entries/upsert`, {
      entries: days.map((day) => ({ metric_key: 'sys-weight', recorded_date: daysAgo(day), value })),
    })
  // Entries of 0 are stored like others but are no weights: the brief must not see a change in
  // them.
  await weigh(0, 20, 21, 30)
  expect((await brief()).trajectory).not.toContain('became')
  // Three mornings on either side make two spans that can be compared, one about 25 days ago and
  // one about 4.
  await weigh(80, 24, 25, 26)
  await weigh(79, 3, 4, 5)
  // Today, a digit short.
  await weigh(8, 0)
  // With the 8 of today, the latest four would average 61.25 kg. The expected 79 shows that it was
  // kept out.
  expect((await brief()).trajectory).toContain('80 kg became 79 kg')
})

test('what lies further back is named, and a goal that begins today', async () => {
  const { server, store, owner, anna } = office()
  // Calls the lookup directly, with the store and the clock as the whole of its call. That holds
  // only while `loggedOf` needs nothing else of it.
  const told = (daily: 'weight' | 'protein') =>
    loggedOf({ store, now: server.now() } as Call, store.must(clients, anna.id), daily).text
  const log = (metric_key: string, days: number, value: number) =>
    owner.post(`/clients/${anna.id}/metric-entries/upsert`, {
      entries: [{ metric_key, recorded_date: daysAgo(days), value }],
    })
  // Forty days back is outside the last 14 days, so the answer has to name it with its date. The 0
  // of today must not pass for the last weight.
  await log('sys-weight', 40, 71.5)
  await log('sys-weight', 0, 0)
  expect(told('weight')).toContain('no body weight in the last 14 days. The last time was 1 May 2026: 71.5 kg.')
  await log('sys-weight', 9, 74)
  await log('sys-weight', 2, 70)
  // The weight of two days ago, not the 0 that was entered for today.
  expect(told('weight')).toContain('70.0 kg the last time')

  await log('sys-protein', 1, 90)
  // Set today, while the protein was logged yesterday. The answer has to name the goal as today's
  // and not hold the day before against it.
  await owner.post(`/clients/${anna.id}/nutrition-goal`, { level: 'full_macros', protein: 120, carbs: 200, fats: 60 })
  expect(told('protein')).toContain("Today's goal is 120 g.")
})

test('an allergy is found wherever it stands, in other words and behind newer talk of allergies', async () => {
  const { owner, anna, submit, ask } = office()
  // Finds nothing yet, so what turns up later comes from the records that follow.
  expect(await ask('What did we say about allergies?')).toContain('“allergies” and found nothing')
  // Four intake forms ask for the same thing in different words, and just the first says
  // "allergies". The others have to be found by their meaning, down to foods that somebody will
  // not eat.
  submit(150, [{ id: 'no', type: 'textarea', label: 'Any food allergies?' }], { no: 'Shellfish' }, 'intake')
  submit(150, [{ id: 'no', type: 'text', label: 'Which foods do you not tolerate?' }], { no: 'Lactose' }, 'intake')
  submit(150, [{ id: 'no', type: 'text', label: 'Any dietary requirements?' }], { no: 'No sesame' }, 'intake')
  submit(150, [{ id: 'no', type: 'text', label: 'Are there foods you will not eat?' }], { no: 'Mussels' }, 'intake')
  // One question spread over several fields: the second merely follows the first, the third is
  // tied to it by a condition. "Latex" means nothing without the "Do you have any allergies?"
  // before it, so the answers are told with that question in front.
  const inTwo = [
    { id: 'any', type: 'radio', label: 'Do you have any allergies?' },
    { id: 'which', type: 'text', label: 'Which ones?' },
    { id: 'since', type: 'text', label: 'Since when?', conditions: { show_if: [{ fieldId: 'any' }] } },
  ] as FormField[]
  submit(150, inTwo, { any: 'Yes', which: 'Latex', since: 'My childhood' }, 'intake')
  // Shares no word with any of the three subjects asked about below.
  await owner.post(`/clients/${anna.id}/notes`, { category: 'nutrition', content: 'She is vegan' })
  await owner.post(`/clients/${anna.id}/notes`, { category: 'general', content: 'Allergic to peanuts' })
  // The way of asking must not matter, nor the client's own name in it: each wording has to bring
  // up the same records.
  for (const subject of ['food allergies', 'dietary restrictions', "Anna's allergies"]) {
    const answer = await ask(`What did we say about ${subject}?`)
    expect(answer).toContain('Allergic to peanuts')
    expect(answer).toContain('Shellfish')
    expect(answer).toContain('Lactose')
    expect(answer).toContain('No sesame')
    expect(answer).toContain('“Are there foods you will not eat? Mussels”')
    expect(answer).toContain('She is vegan')
    expect(answer).toContain('Do you have any allergies? Which ones? Latex')
    expect(answer).toContain('Do you have any allergies? Since when? My childhood')
  }
})

test('what no word to look for tells in a form of the beginning is read by the coach', async () => {
  const { submit, log, ask, brief } = office()
  // The labels serve as ids too, so this object can be handed over as the answers.
  const questions = {
    'Anything that you never order?': 'Shrimp, I swell up',
    'What is your job?': 'Driver',
    Pets: 'No',
  }
  const fields = Object.keys(questions).map((label) => ({ id: label, type: 'text', label })) as FormField[]
  submit(150, fields, questions, 'intake')
  // None of these questions names health, yet the first hides an allergy. The form, of 150 days
  // ago, is therefore quoted whole for the coach to judge.
  const rest =
    'The rest of “Weekly”, 11 Jan 2026, may tell more: Anything that you never order? Shrimp, I swell up · What is your job? Driver · Pets: No'
  expect((await brief()).open_questions).toContain(rest)
  log(5, { notes: 'Rolled my ankle on the stairs. Great session!' })
  expect(await ask('What did we say about allergies?')).toContain(rest)
  const injuries = await ask('History of injuries and pain')
  expect(injuries).toContain(rest)
  // Only the sentence that tells of the ankle is quoted; "Great session!" is left off.
  expect(injuries).toContain('“Rolled my ankle on the stairs.”')
  // Much newer talk of joints hides nothing that hurt.
  log(100, { notes: 'My hip hurts' })
  // 44 notes between the hip and today. Each repeats "again" a different number of times, so no
  // two are the same text.
  for (let day = 6; day < 50; day += 1) log(day, { notes: `Shoulder press, take ${'again '.repeat(day)}` })
  expect(await ask('History of injuries and pain')).toContain('“My hip hurts”')
})

test('the brief says what the client is allergic to, also where only a form or a note on food tells it', async () => {
  const { owner, store, own, anna, submit, ask, brief } = office()
  const asked = [{ id: 'a', type: 'textarea', label: 'What are you allergic to?' }] as FormField[]
  const past = [{ id: 'a', type: 'textarea', label: 'Which injuries have you had?' }] as FormField[]
  submit(180, past, { a: 'A slipped disc' }, 'intake')
  // An old injury counts as something to be careful about, even before there is any word of an
  // allergy.
  expect((await brief()).sensitivities).toEqual(['12 Dec 2025: Which injuries have you had? A slipped disc'])
  submit(180, asked, { a: 'No nuts!' }, 'intake')
  const note = (category: string, content: string) =>
    store.insert(clientNotes, { ...own, category, content, created_at: `${daysAgo(100)}T09:00:00Z` } as any)
  // Four medical notes that are no allergies, to crowd the list.
  for (const content of ['Asthma', 'Takes iron', 'Low blood pressure', 'Migraines']) note('medical', content)
  note('nutrition', 'Lactose intolerant')
  const { sensitivities } = await brief()
  // The two allergies go in front of the other medical notes, wherever they were written: one in a
  // note on nutrition, one in a form.
  expect(sensitivities.slice(0, 2)).toEqual(['Lactose intolerant', '12 Dec 2025: What are you allergic to? No nuts!'])
  expect(sensitivities).toEqual(
    expect.arrayContaining(['Asthma', '12 Dec 2025: Which injuries have you had? A slipped disc']),
  )

  // None of many is left out, nor what was only said in passing, long ago.
  const more = ['Allergic to penicillin', 'Sesame allergy', 'Coeliac disease']
  for (const content of more) note('medical', content)
  const created_at = `${daysAgo(90)}T09:00:00.000Z`
  store.insert(clientLimitations, { ...own, title: 'Torn ACL', pinned: true, created_at } as any)
  const asides = [{ id: 'how', type: 'textarea', label: 'How was it?' }] as FormField[]
  // The question asks nothing about health, so the allergy has to be found in the answer.
  submit(120, asides, { how: 'Good. I got hives: allergic to shrimp!' })
  const { id: conversation_id } = directConversation(store, anna)
  const byAnna = { conversation_id, sender_type: 'client', from_client_id: anna.id }
  // Written 90 days ago, on 12 March, unless another moment is given.
  const write = (body: string, moment = created_at) =>
    store.insert(chatMessages, { ...own, ...byAnna, body, created_at: moment } as any)
  // A list over several lines: quoting only the line with the word "allergies" would lose the bee
  // stings and the latex.
  const list = 'My allergies:\n- bee stings\n- latex'
  write(list)
  // "Tight" and "back" could pass for complaints, but here they are about time. The summary
  // further down must not take this message for one about health.
  write('My schedule is tight this week. I will be back on Monday!')
  // Five newer messages with the same word, which must not push out the list.
  for (const days of [50, 40, 30, 20, 10]) write(`Allergies again, ${days} sneezes`, `${daysAgo(days)}T09:00:00.000Z`)
  const weekly = [{ id: 'new', type: 'text', label: 'Any new allergies?' }] as FormField[]
  submit(110, weekly, { new: 'Kiwi' })
  // Given three times, to be told once with its latest date, 3 June, beside the older "Kiwi".
  for (const days of [21, 14, 7]) submit(days, weekly, { new: 'Still the same' })
  // Puts a very long question before the answer, so that a text cut to a fixed length would end
  // before the mustard.
  const label = `Any allergies${' or other things that we should know of'.repeat(4)}?`
  submit(170, [{ id: 'long', type: 'textarea', label }], { long: 'Mustard, celery and lupin' }, 'intake')
  const told = [
    '10 Feb 2026: How was it? Good. I got hives: allergic to shrimp!',
    `12 Mar 2026: ${list}`,
    '20 Feb 2026: Any new allergies? Kiwi',
    '3 Jun 2026: Any new allergies? Still the same',
    `22 Dec 2025: ${label} Mustard, celery and lupin`,
  ]
  const all = (await brief()).sensitivities
  expect(all).toEqual(expect.arrayContaining([...more, ...told, 'Torn ACL']))
  // `arrayContaining` lets repetitions pass, so the single mention is counted by itself.
  expect(all.filter((text: string) => text.includes('Still the same'))).toHaveLength(1)
  // With `days: 0` the summary still reaches the message of 90 days ago.
  const { summary } = (await owner.post(`/ai/conversations/${conversation_id}/summary`, { days: 0 })).data
  expect(summary).toContain(`• 12 Mar 2026: ${list}`)
  // What follows "Last words" may quote recent messages as they are, so just the part before it is
  // searched.
  expect(summary.split('Last words')[0]).not.toContain('schedule')
  const answer = await ask('What did we say about allergies?')
  for (const allergy of ['latex', 'Kiwi', 'shrimp', 'lupin', 'No nuts!']) expect(answer).toContain(allergy)
})

test('the brief tells all that the library asks of health, and what was told of it in passing, however long ago', async () => {
  const { server, owner, store, own, anna, submit, log, ask, brief } = office()
  const unknown = 'Any allergies, past injuries or medication?'
  // Stays open as long as nothing is known about the client's health. The first answer about pain
  // is enough to close it.
  expect((await brief()).open_questions).toContain(unknown)
  submit(3, [{ id: 'pain', type: 'text', label: 'Any pain?' }], { pain: 'Left shoulder' })
  expect(await brief()).toMatchObject({
    sensitivities: ['7 Jun 2026: Left shoulder'],
    open_questions: expect.not.arrayContaining([unknown]),
  })
  // Taken from the route and not listed here, so a health question added to the library is tested
  // without a change to this file.
  const library = (await owner.get('/smart-field-definitions')).data.filter((one: any) =>
    ['health-history', 'health-screening'].includes(one.category_id),
  )
  const fields: FormField[] = library.map(({ slug, category_id, default_label }: any) => ({
    id: slug,
    type: 'textarea',
    label: default_label,
    smartFieldSlug: slug,
    smartFieldCategorySlug: category_id,
  }))
  const answerAll = (text: string) => Object.fromEntries(fields.map(({ id }) => [id, text]))
  // A "no" may be what matters most, and is no answer of which the assistant could say that nothing was found.
  const cleared = { id: 'cleared', type: 'radio', label: 'Cleared for exercise by a physician?' } as FormField
  submit(200, [...fields, cleared], { ...answerAll('No'), cleared: 'No' }, 'intake')
  // The clearance is the last field of the form and still expected first among the answers of
  // "No", as the one where a "No" weighs most.
  const labels = [cleared, ...fields].map(({ label }) => label)
  // Plain refusals are gathered in one line under their shared date, instead of one line for each
  // question.
  expect((await brief()).sensitivities).toEqual([
    '7 Jun 2026: Left shoulder',
    `22 Nov 2025, answered “No”: ${labels.join(' · ')}`,
  ])
  expect(await ask('History of injuries and pain')).toContain('Which injuries have you had? “No”')
  // A day later the same questions get real answers, which take the place of the earlier "No".
  submit(199, fields, answerAll('Yes, since 2015'), 'intake')
  const asked = (await brief()).sensitivities
  // One line for each question of the library and two besides, so none is dropped for the length
  // of the list.
  expect(asked).toHaveLength(2 + library.length)
  // Questions that a coach wrote, without a smart field to mark them. "No, just a stiff hip"
  // begins like a refusal but must be told like an answer.
  const questions = [
    ['Do you have a condition that we should know of?', 'Diabetes'],
    ['Any dietary requirements?', 'Halal, no nuts'],
    ['Any injuries?', 'No, just a stiff hip'],
    ['Is there anything else that we should know?', 'I am blind in one eye'],
  ] as const
  const fieldsOfOwn = questions.map(([label]) => ({ id: label, type: 'text', label })) as FormField[]
  submit(198, fieldsOfOwn, Object.fromEntries(questions), 'intake')
  // Just the name of a medicine, in a general note: neither the category nor a word like
  // "medication" points to it.
  store.insert(clientNotes, {
    ...own,
    category: 'general',
    content: 'Takes warfarin',
    created_at: `${daysAgo(150)}T09:00:00Z`,
  } as any)

  const { id: conversation_id } = directConversation(store, anna)
  const byAnna = { conversation_id, sender_type: 'client', from_client_id: anna.id }
  const write = (days: number, body: string) =>
    store.insert(chatMessages, { ...own, ...byAnna, body, created_at: `${daysAgo(days)}T09:00:00.000Z` } as any)
  const told = [
    'I am pregnant!',
    'I tore my ACL last winter',
    'im alergic to nuts',
    'Ich habe Zöliakie',
    'Παίρνω χάπια για την πίεση',
  ]
  // From 100 to 104 days ago, behind the twelve newer messages on medication that follow.
  told.forEach((text, index) => write(100 + index, text))
  for (let week = 0; week < 12; week += 1) write(7 * week, `Took my medication ${week + 1} times`)
  log(90, { notes: 'The doctor allows no running' })
  await owner.post('/org-metrics', { org_id: own.org_id, key: 'bp', name: 'Blood pressure', unit: 'mmHg' })
  const measured = [130, 125, 120].map((value, days) => ({ metric_key: 'bp', recorded_date: daysAgo(days), value }))
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries: measured })
  // No body and no transcript: nothing in it can be searched, and the brief has to say so instead
  // of passing over it.
  store.insert(chatMessages, { ...own, ...byAnna, body: '', attachment_type: 'voice' } as any)
  const { sensitivities: all, open_questions } = await brief()
  expect(open_questions).toContain('1 voice note without a transcript could not be searched.')
  for (const text of [
    ...questions.map((one) => one.join(' ')),
    'Takes warfarin',
    ...told,
    'The doctor allows no running',
  ])
    expect(all).toContainEqual(expect.stringContaining(text))
  // Three days were measured, and just the latest, the 130 of today, is told.
  expect(all.filter((text: string) => text.includes('mmHg'))).toEqual(['10 Jun 2026: Blood pressure: 130 mmHg'])
  // What is older than the other records reaches an AI, too.
  expect(materialText(materialOf({ store, now: server.now() }, store.must(clients, anna.id)))).toContain(
    'I am pregnant!',
  )
  const { summary } = (await owner.post(`/ai/conversations/${conversation_id}/summary`, { days: 0 })).data
  for (const text of told) expect(summary.split('Last words')[0]).toContain(text)
  expect(await ask('History of injuries and pain')).toContain('“I tore my ACL last winter”')
  expect(await ask('Brief of Anna')).toContain('Takes warfarin')
  // The thread was opened for Anna, but whoever is named in the question comes first.
  expect(await ask('Brief of Boris')).toMatch(/^Boris:/)
})

test('a number in the daily log is told in the unit in which it was recorded', async () => {
  const { owner, anna, orgId: org_id, ask } = office()
  const metric = (await owner.post('/org-metrics', { org_id, key: 'ketones', name: 'Ketones', unit: 'mg/dL' })).data
  const entry = { metric_key: 'ketones', recorded_date: daysAgo(1), value: 9 }
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries: [entry] })
  // Changes the unit after the entry was made. Telling the 9 in the new unit would give quite
  // another value.
  await owner.patch(`/org-metrics/${metric.id}`, { unit: 'mmol/L' })
  expect(await ask('What did we say about ketones?')).toContain('9 mg/dL')
})

test('who is late with a check-in is told from the first missed one on, with the days of where the client lives', async () => {
  const { server, owner, orgId: org_id, anna, boris, store, submit, ask } = office()
  store.update(clients, anna.id, { timezone: 'America/Los_Angeles' })
  // Without a form to send in, nobody can be late. Anna is still named as one who has sent nothing
  // in 30 days.
  expect(await ask('Who is late with a check-in?')).toMatch(/^Nobody is late with a check-in\.\n.*30 days:\n• \*\*Anna/)
  const today = server.now
  // Goes back to Thursday, 21 May, to assign the form, which makes Friday, 22 May the first day
  // due. By today later Fridays have passed as well, and the first is the one to be told.
  server.now = () => new Date(`${daysAgo(20)}T12:00:00Z`)
  const form = (await owner.post('/forms', { org_id, name: 'Weekly', category: 'check_in', fields_json: [] })).data
  await owner.post('/form-assignments', { form_id: form.id, client_id: anna.id, check_in_day: 'Friday' })
  server.now = today
  const late = '1 client is late with a check-in:\n• **Anna Berg**: '
  expect(await ask('Who is late with a check-in?')).toBe(`${late}none so far, due since 22 May 2026`)
  // Three in the morning of 1 May in UTC is 20:00 on 30 April in Los Angeles. The answer has to
  // count from there: 41 days, not 40.
  store.update(formSubmissions, submit(40, [], {}).id, { submitted_at: `${daysAgo(40)}T03:00:00.000Z` })
  expect(await ask('Who is late with a check-in?')).toBe(
    `${late}last one on 30 Apr 2026, 41 days ago, due since 22 May 2026`,
  )
  // Nothing is due from Boris, and he has sent none either.
  store.update(clients, boris.id, { created_at: `${daysAgo(60)}T10:00:00.000Z` })
  // Greek for "Who has sent no check-in in the last month?". Both belong in the answer, but Boris
  // in a part of his own, since he was never asked for one.
  expect(await ask('Ποιοι δεν έχουν στείλει check-in τον τελευταίο μήνα;')).toMatch(
    new RegExp(`Anna.*\\nNot late, but .* 30 days:\\n• \\*\\*${boris.full_name}\\*\\*: none so far$`),
  )
  await owner.patch(`/clients/${anna.id}`, { status: 'paused', org_id })
  // The check-in sent before the pause was never reviewed, so it still waits although the client
  // is paused now.
  expect(await ask('Who needs me today?')).toContain('1 check-in waits for an answer: Anna Berg.')
})

test('what a client told elsewhere, or without a figure, is not denied', async () => {
  const { anna, store, own, log, submit, ask, brief } = office()
  // `more` comes last, so a message can be moved to another conversation than the client's own.
  const send = (days: number, more: object) =>
    store.insert(chatMessages, {
      org_id: own.org_id,
      from_client_id: anna.id,
      sender_type: 'client',
      conversation_id: directConversation(store, anna).id,
      created_at: `${daysAgo(days)}T10:00:00.000Z`,
      delivery_status: 'sent',
      ...more,
    } as any)
  // The answer to the voice question is an address and no words, so what was said in it can't be
  // searched.
  submit(
    3,
    [
      { id: 'rest', type: 'scale', label: 'How well did you sleep?' },
      { id: 'week', type: 'voice_note', label: 'How was your week?' },
    ],
    { rest: 3, week: 'https://files.example/week.webm' },
  )
  submit(10, [{ id: 'rest', type: 'scale', label: 'How well did you sleep?' }], { rest: 7 })
  // Food with a name but without nutrients. The answers must say that no calories were logged, not
  // that nothing was eaten.
  store.insert(foodLogs, { ...own, food_name: 'A bowl of soup', logged_date: daysAgo(1) } as any)
  send(1, { body: null, attachment_type: 'image' })
  send(2, { body: 'No creatine on this holiday', conversation_id: 'of-a-group' })
  store.insert(groupPosts, {
    org_id: own.org_id,
    group_id: 'runners',
    author_client_id: anna.id,
    body: 'Tore my calf on the trail',
    created_at: `${daysAgo(1)}T10:00:00.000Z`,
  } as any)
  log(2, { status: 'in_progress', notes: 'Stopped: sharp pain in my elbow' })

  // With no other talk of sleep, both figures are told, the newer one first.
  expect((await ask('What did we say about her sleep?')).match(/did you sleep\? \d/g)).toEqual([
    'did you sleep? 3',
    'did you sleep? 7',
  ])
  send(20, { body: 'I sleep in a tent' })
  // Once the client has written about sleep, the older figure makes room and the latest stays.
  expect((await ask('What did we say about her sleep?')).match(/did you sleep\? \d|tent/g)).toEqual([
    'did you sleep? 3',
    'tent',
  ])
  expect(await ask('How is the nutrition against the goal?')).toContain('logged no calories')
  const month = await ask('Summary of the last month')
  expect(month).toContain('Food: no calories logged')
  // The picture without words, the message in the group and the one about the tent.
  expect(month).toContain('Messages from Anna: 3')
  expect(await ask('What did we say about creatine?')).toContain('No creatine on this holiday')
  const injuries = await ask('History of injuries and pain')
  const { sensitivities } = await brief()
  // One was posted in a group and the other noted in a workout that was never finished. Neither
  // place may hide an injury.
  for (const said of ['Tore my calf on the trail', 'Stopped: sharp pain in my elbow']) {
    expect(injuries).toContain(said)
    expect(sensitivities.join()).toContain(said)
  }
  expect(injuries).toContain('1 voice note without a transcript could not be searched.')
})

test('what is asked for is found in other words and in Greek, too', async () => {
  const { store, own, submit, ask } = office()
  // "How many hours do you sleep?", answered with "Five". The coach asks in English, so no word of
  // the question occurs in the record.
  const fields = [{ id: 'hours', type: 'text', label: 'Πόσες ώρες κοιμάσαι;' }] as FormField[]
  submit(3, fields, { hours: 'Πέντε' })
  const created_at = `${daysAgo(150)}T09:00:00Z`
  store.insert(clientNotes, { ...own, category: 'general', content: 'Takes beta blockers', created_at } as any)
  for (const title of ['Torn ACL', 'Herniated disc L5'])
    store.insert(clientLimitations, { ...own, title, pinned: true, created_at } as any)
  // Eleven newer notes that contain the very word asked for, while "Takes beta blockers" is older
  // and doesn't.
  for (let day = 1; day < 12; day += 1)
    store.insert(clientNotes, { ...own, category: 'general', content: `Medication taken on day ${day}` } as any)
  // English and Greek in one note: "the back hurts". It has to be found by a question in either
  // language.
  store.insert(clientNotes, { ...own, category: 'general', content: 'Boss dinner: πονά η πλάτη', created_at } as any)
  // The first question is Greek for "What had we said about her back?". The last two ask for a
  // part of the body that the record names only by its injury: a torn ACL for the knee, a disc for
  // the back. The question is passed to `expect` as its message, so a failure shows which one it
  // was.
  for (const [question, told] of [
    ['Τι είχαμε πει για την πλάτη της;', 'Boss dinner'],
    ['What did we say about the dinner with her boss?', 'Boss dinner'],
    ['What did we say about her sleep?', 'Πέντε'],
    ['What did we say about her medication?', 'Takes beta blockers'],
    ['What did we say about her knee?', 'Torn ACL'],
    ['What did we say about her back?', 'Herniated disc L5'],
  ] as const)
    expect(await ask(question), question).toContain(told)
})

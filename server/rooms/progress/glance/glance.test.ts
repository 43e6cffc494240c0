/*
 * Checks the weekly glance, mostly through its route: a test sets up the same practice with
 * inMarch, adds entries, forms, sessions or goals, and compares the JSON that comes back. The
 * clock stands still at 21:00 UTC on a Friday, so for the client Monday to Friday are over,
 * Saturday is running and Sunday is to come. Zero and negative days of march reach back into
 * February: march(-19), march(-12) and march(-5) are the three Mondays before the shown week. Some
 * tests also read the week statistics or the dashboard, which must agree on the same week.
 */
import { expect, test } from 'vitest'
import type { IsoDay } from '@/lib/base/dates'
import { metricFieldFromCatalog } from '@/lib/daily-data/dailyLog'
import { clients } from '../../../accounts'
import { type Person, practice } from '../../../testing'
import { pauses } from '../../client/pauses'
import { clientSessions, scheduledActivities } from '../../client-training/records'
import { orgMetrics } from '../../daily-data/records'
import { recordSubmission } from '../../forms/answerValues'
import { formAssignments, formSubmissions, forms } from '../../forms/records'
import { targetVersions } from '../../goals/targets'
import { foodLogs } from '../../nutrition-center'
import { workoutLogs } from '../../training-log/records'
import { workouts } from '../../workout/records'
import { clockMean } from './sleep'

/** A Monday; the shown week ends on the 8th, and where Anna lives it is Saturday already. */
const march = (day: number): IsoDay => new Date(Date.UTC(2026, 2, day)).toISOString().slice(0, 10)
const SATURDAY = march(7)

const NIGHT_QUESTION = 'custom-woke-up-rested'

/**
 * The client exists since the 9th of February, so three weeks come before the shown one. That is
 * enough for a trend, which needs at least two usual weeks with something to say.
 */
async function inMarch() {
  const people = practice()
  const { server, store, anna, owner, orgId } = people
  server.now = () => new Date(`${march(6)}T21:00:00Z`)
  store.update(clients, anna.id, { created_at: `${march(-19)}T09:00:00Z` })
  const own = { key: NIGHT_QUESTION, name: 'Woke up rested?', category: 'sleep', input_type: 'boolean' }
  store.insert(orgMetrics, { ...own, org_id: orgId, is_system: false, is_bilateral: false } as any)
  // The organisation's own question borrows the shape of the catalogue's sleep field and replaces
  // what sets it apart. Its key has to equal that of the metric inserted above, or entries and
  // field would not belong together.
  const fields_json = [
    ...['sys-energy', 'sys-stress', 'sys-sleep', 'sys-sleep-bedtime', 'sys-steps'].map((key, index) =>
      metricFieldFromCatalog(key, index),
    ),
    {
      ...metricFieldFromCatalog('sys-sleep', 9),
      key: NIGHT_QUESTION,
      label: own.name,
      input_type: 'boolean',
      category: 'sleep',
    },
  ]
  await owner.put(`/clients/${anna.id}/daily-log-config`, { fields_json })

  // Takes one metric and a value for each day. It goes through the route as the owner, so entries
  // pass the same handling as those of a coach.
  const record = (metric_key: string, ...values: [IsoDay, number][]) =>
    owner.post(`/clients/${anna.id}/metric-entries/upsert`, {
      entries: values.map(([recorded_date, value]) => ({ metric_key, recorded_date, value })),
    })
  // Returns the body without its status, so a refused request shows up as missing fields. Tests
  // about refusals call the route themselves.
  const glance = async (query = '') => (await owner.get(`/clients/${anna.id}/week-glance?${query}`)).data
  return { ...people, record, glance }
}

test('wellness follows the chosen questions, each on its own scale and turned where higher is worse', async () => {
  const { record, glance, store, anna, orgId } = await inMarch()
  // Energy and stress mirror each other: 10 and 1 on Monday, 1 and 10 on Tuesday. With stress
  // turned round, Monday is the best day on both (level 5) and Tuesday the worst (level 1). If
  // Sunday's 10 counted already, energy would average (10 + 1 + 10) / 3 = 7 instead of 5.5.
  await record('sys-energy', [march(2), 10], [march(3), 1], [march(8), 10])
  await record('sys-stress', [march(2), 1], [march(3), 10])
  const { wellness, questions } = await glance()
  expect(wellness).toMatchObject({ level: 3, word: 'Okay', days_answered: 2 })
  expect(
    wellness.days.map(({ level }: any) => level),
    'the 8th is still to come',
  ).toEqual([5, 1, 0, 0, 0, 0, 0])
  expect(wellness.questions).toMatchObject([
    { label: 'Energy Level', avg: 5.5, max: 10, higher_is_worse: false },
    { label: 'Stress Level', avg: 5.5, max: 10, higher_is_worse: true },
  ])
  expect(questions.map((one: any) => [one.key, one.selected, one.source])).toEqual([
    ['sys-energy', true, 'Daily log'],
    ['sys-stress', true, 'Daily log'],
  ])

  // The direction sent with the choice wins over the metric's own, so the same stress values now
  // give 1 for Monday and 5 for Tuesday.
  const onlyStress = JSON.stringify([{ key: 'sys-stress', higher_is_worse: false }])
  const chosen = await glance(`questions=${encodeURIComponent(onlyStress)}`)
  expect(chosen.wellness.days.map(({ level }: any) => level)).toEqual([1, 5, 0, 0, 0, 0, 0])
  // An empty list is a choice of no questions, unlike leaving the parameter out: the part is
  // hidden but could still be switched on.
  expect((await glance('questions=[]')).parts.wellness).toMatchObject({ shown: false, available: true })

  // A check-in asks energy out of five, and something that records no metric.
  const own = { org_id: orgId, client_id: anna.id }
  // The first question shares its metric with the daily log, so both become one entry with two
  // sources. The second has no metric and goes by the id of its field.
  const fields_json = [
    { id: 'q-energy', type: 'scale', label: 'Energy?', metricId: 'sys-energy', validation: { min: 1, max: 5 } },
    { id: 'q-plan', type: 'scale', label: 'How easy was the plan?', validation: { min: 0, max: 4 } },
  ]
  const form = store.insert(forms, {
    ...own,
    name: 'Weekly',
    category: 'check_in',
    status: 'active',
    fields_json,
  } as any)
  store.insert(formAssignments, { ...own, form_id: form.id, check_in_day: 'Friday', created_at: march(1) } as any)
  // 22:30 UTC on the 5th is already the 6th for the client, so the answer belongs to Friday, index
  // 4. A 4 on a scale from 0 to 4 is the top and gives level 5.
  store.insert(formSubmissions, {
    ...own,
    form_id: form.id,
    submitted_at: `${march(5)}T22:30:00.000Z`,
    responses_json: { 'q-plan': 4 },
  } as any)
  const plan = encodeURIComponent(JSON.stringify([{ key: 'q-plan', higher_is_worse: false }]))
  const withCheckIn = await glance(`questions=${plan}`)
  expect(withCheckIn.questions.map((one: any) => [one.key, one.source])).toEqual([
    ['sys-energy', 'Daily log and check-in'],
    ['sys-stress', 'Daily log'],
    ['q-plan', 'Check-in'],
  ])
  expect(withCheckIn.wellness.days[4], 'the next day where she lives').toMatchObject({ date: march(6), level: 5 })
})

test('a choice by a member who isn’t told of check-ins leaves the questions of those counting', async () => {
  const { server, store, anna, orgId, owner, glance } = await inMarch()
  const own = { org_id: orgId, client_id: anna.id }
  const fields_json = [{ id: 'q', type: 'scale', label: 'Sore?', metricId: 'sys-soreness' }]
  const form = store.insert(forms, { ...own, category: 'check_in', status: 'active', fields_json } as any)
  store.insert(formAssignments, { ...own, form_id: form.id, check_in_day: 'Friday', created_at: march(1) } as any)
  const selected = (questions: any[]) => questions.filter((one) => one.selected).map(({ key }) => key)
  expect(selected((await glance()).questions)).toEqual(['sys-energy', 'sys-stress', 'sys-soreness'])

  // Soreness is asked only in the check-in, so this member cannot see that question, let alone
  // untick it.
  const blind = server.member('Bo', orgId, 'coach', { permissions: { can_view_check_ins: false } })
  const chooseBy = async (person: Person, ...keys: string[]) => {
    const questions = keys.map((key) => ({ key, higher_is_worse: false }))
    const widgets = [{ id: 'glance', type: 'glance', size: 'L', settings: { questions } }]
    const { data } = await person.put(`/clients/${anna.id}/progress-layout`, { widgets })
    return data.widgets[0].settings.questions.map(({ key }: { key: string }) => key)
  }
  // Saving adds the chosen question the member cannot see to those they sent. Without that, each
  // of their saves would silently drop it for everybody else.
  expect(await chooseBy(blind, 'sys-energy')).toEqual(['sys-energy', 'sys-soreness'])
  // Their next tick may be sent before they have heard of the first one's result.
  expect(await chooseBy(blind, 'sys-stress')).toEqual(['sys-stress', 'sys-soreness'])
  // Naming the hidden question in the query does not reveal it: the list holds the two questions
  // of the daily log.
  const asked = encodeURIComponent(JSON.stringify([{ key: 'sys-soreness', higher_is_worse: true }]))
  const { data } = await blind.get(`/clients/${anna.id}/week-glance?questions=${asked}`)
  expect(data.questions.map(({ key }: { key: string }) => key)).toEqual(['sys-energy', 'sys-stress'])
  // The owner does see check-ins, so leaving soreness out is a real choice. After it there is
  // nothing hidden to keep, and the member's next save holds just what they sent.
  expect(await chooseBy(owner, 'sys-energy')).toEqual(['sys-energy'])
  expect(await chooseBy(blind, 'sys-stress')).toEqual(['sys-stress'])
})

test('an answer counts on the scale of its time, and on the day of the client who gave it', async () => {
  const { store, anna, orgId, record, glance } = await inMarch()
  store.update(clients, anna.id, { timezone: 'America/New_York' })
  const own = { org_id: orgId, client_id: anna.id }
  // The form as it stands now asks out of ten, while the submission below carries its own copy of
  // the fields, out of five.
  const outOf = (max: number) => [
    { id: 'q-energy', type: 'scale', label: 'Energy?', metricId: 'sys-energy', validation: { min: 1, max } },
    { id: 'q-plan', type: 'scale', label: 'How easy was the plan?', validation: { min: 1, max } },
  ]
  const form = store.insert(forms, {
    ...own,
    name: 'Weekly',
    category: 'check_in',
    status: 'active',
    fields_json: outOf(10),
  } as any)
  store.insert(formAssignments, { ...own, form_id: form.id, check_in_day: 'Sunday', created_at: march(-19) } as any)
  recordSubmission(store, {
    ...own,
    form_id: form.id,
    form_category: 'check_in',
    // Ten in the evening of the 1st, the last day of the week before.
    submitted_at: `${march(2)}T03:00:00.000Z`,
    responses_json: { 'q-energy': 5, 'q-plan': 5 },
    form_fields_json: outOf(5),
  } as any)
  // Shows whether the older answer is rescaled before averaging: 5 out of 5 becomes 10, and (10 +
  // 10) / 2 is 10. Taken as a bare 5 it would pull the average of energy down to 7.5.
  await record('sys-energy', [march(-1), 10])
  for (const key of ['sys-energy', 'q-plan']) {
    const questions = encodeURIComponent(JSON.stringify([{ key, higher_is_worse: false }]))
    // This is the week from the 23rd of February to the 1st of March. Dated by UTC, the answer
    // would fall on Monday the 2nd and be absent here.
    const { wellness } = await glance(`week=${march(-5)}&questions=${questions}`)
    expect(wellness.days[6], key).toMatchObject({ date: march(1), word: 'Great' })
    expect(wellness.questions, key).toMatchObject([{ avg: 10, max: 10 }])
  }
})

test('workouts are missed only once their day is over, and agree with the week statistics', async () => {
  const { owner, store, anna, orgId, glance } = await inMarch()
  const own = { client_id: anna.id, org_id: orgId }
  const push = store.insert(workouts, { org_id: orgId, name: 'Push' } as any)
  const stretch = store.insert(workouts, { org_id: orgId, name: 'Stretch', is_optional: true } as any)
  // Sessions are required ones of the push workout unless told otherwise. The optional stretch on
  // Thursday adds nothing to the planned count, and its day stays one of rest.
  const session = (scheduled_date: IsoDay, status = 'scheduled', workout = push) =>
    store.insert(clientSessions, {
      ...own,
      source_workout_session_id: workout.id,
      client_plan_id: null,
      scheduled_date,
      status,
    } as any)
  session(march(2), 'completed')
  session(march(4))
  session(march(5), 'scheduled', stretch)
  const saturday = session(SATURDAY)
  // A run logged without any session on Friday, which makes it extra rather than done.
  store.insert(workoutLogs, {
    ...own,
    log_date: march(6),
    set_logs: [],
    activity_type: 'run',
    duration_minutes: 30,
  } as any)
  // Earlier weeks: all done.
  for (const day of [-12, -10, -5, -3]) session(march(day), 'completed')

  const { workouts: week, usual, parts } = await glance()
  expect(parts.workouts).toEqual({ shown: true, available: true, reason: null })
  // Planned are Monday, Wednesday and Saturday. Wednesday is over and missed, while Saturday is
  // still running and therefore to go.
  expect(week).toMatchObject({ done: 1, planned: 3, missed: 1, to_go: 1, extra: 1 })
  expect(week.slots).toEqual([
    { date: march(2), workout: 'Push', status: 'done' },
    { date: march(4), workout: 'Push', status: 'missed' },
    { date: SATURDAY, workout: 'Push', status: 'planned' },
  ])
  expect(week.days.map(({ status }: any) => status)).toEqual([
    'done',
    'rest',
    'missed',
    'rest',
    'extra',
    'planned',
    'rest',
  ])
  // Only sessions whose day is over enter the share: Monday done and Wednesday missed make 1 of 2.
  // Including Saturday would give a third. Two of the earlier weeks have sessions, just enough for
  // a trend.
  expect(usual.workouts).toEqual({ trend: 'worse', week_pct: 0.5, usual_pct: 1 })
  const [stats] = (await owner.get(`/clients/${anna.id}/week-stats?from=${march(2)}&to=${march(8)}`)).data
  expect([stats.workouts_done, stats.workouts_planned, stats.workouts_extra]).toEqual([1, 3, 1])

  // What the coach has skipped is not asked for any more.
  await owner.post(`/client-sessions/${saturday.id}/skip`)
  const skipped = await glance()
  expect(skipped.workouts).toMatchObject({ done: 1, planned: 2, missed: 1, to_go: 0 })
  // The skipped session leaves the planned count and turns Saturday into rest. The share stays at
  // a half because that session had not been due yet.
  expect([skipped.workouts.days[5].status, skipped.usual.workouts.week_pct]).toEqual(['rest', 0.5])

  // A ride or race that stands on the calendar as a note of cardio is no day of rest, and following it nothing extra.
  for (const scheduled_date of [march(6), march(8)])
    store.insert(scheduledActivities, { ...own, scheduled_date, activity_type: 'cardio', status: 'pending' } as any)
  const noted = (await glance()).workouts
  // Friday's run now answers the cardio note, so it is no longer extra and the day reads done. The
  // notes colour the days but leave the counts of workouts as they were.
  expect(noted).toMatchObject({ done: 1, planned: 2, extra: 0 })
  expect([4, 6].map((day) => noted.days[day].status)).toEqual(['done', 'planned'])
})

test('days are held against the goals of that day; today counts once it is hit, and the hardest day is named', async () => {
  const { store, anna, orgId, record, glance } = await inMarch()
  // Each version holds from its effective date until the next one, so Monday is judged by 3000
  // calories and Tuesday onwards by 2000.
  const goal = (effective_date: IsoDay, calories: number) =>
    store.insert(targetVersions, {
      client_id: anna.id,
      org_id: orgId,
      kind: 'nutrition',
      effective_date,
      values: { calories, protein: 150, carbs: 200, fats: 60 },
      source: 'target_change',
      created_at: `${effective_date}T08:00:00Z`,
      changed_by_name: null,
    })
  goal(march(-19), 3000)
  goal(march(3), 2000)
  // The same 3000 calories hit the goal on Monday and miss it on Tuesday. Saturday's 700 fall
  // short, but the day is still running.
  await record('sys-calories', [march(2), 3000], [march(3), 3000], [march(4), 2010], [SATURDAY, 700])
  await record('sys-protein', [march(4), 150])
  await record('sys-carbs', [march(4), 200])
  await record('sys-fats', [march(4), 90])
  await record('sys-steps', [march(3), 3000], [march(4), 9000], [march(5), 3000], [SATURDAY, 1000])
  await record('sys-sleep', [SATURDAY, 4])

  const { nutrition, steps, tough_day_v2 } = await glance()
  // The five goal days are Monday to Friday: days without food count against the client too,
  // whereas Saturday stays open and outside the count. Wednesday hits its calories, yet 90 g of
  // fat against 60 g keep it from having its macros on target.
  expect(nutrition).toMatchObject({ on_target: 2, goal_days: 5, macros_on_target: 0 })
  expect(nutrition.days.map(({ status }: any) => status)).toEqual([
    'hit',
    'miss',
    'hit',
    'nodata',
    'nodata',
    'open',
    'nodata',
  ])
  expect(nutrition.days[2].macros).toEqual({ protein: 'on', carbs: 'on', fat: 'off' })
  // The average leaves out the running day: (3000 + 9000 + 3000) / 3 = 5000, which is 3000 short
  // of the bound. Saturday's 1000 would lower it to 4000.
  expect(steps).toMatchObject({
    avg: 5000,
    bound: 8000,
    to_go: 3000,
    reached: false,
    days_reached: 1,
    days_with_goal: 5,
  })
  // Thursday is short of steps as well, but Tuesday misses two goals. Saturday is not named
  // despite its low figures, as it is not over.
  expect(tough_day_v2, 'over the calories and short of the steps').toBe(march(3))

  // Now 1990 of 2000 is close enough to be a hit, so the running day joins both numbers at once: 2
  // of 5 becomes 3 of 6.
  await record('sys-calories', [SATURDAY, 1990])
  expect((await glance()).nutrition).toMatchObject({ on_target: 3, goal_days: 6 })
})

test('food is missing only from the days on which a client was logging it', async () => {
  const { store, anna, owner, orgId, record, glance } = await inMarch()
  const goal = { kind: 'nutrition', values: { calories: 2000, protein: 150 }, source: 'initial' }
  const since = { effective_date: march(-19), created_at: `${march(-19)}T08:00:00Z`, changed_by_name: null }
  store.insert(targetVersions, { client_id: anna.id, org_id: orgId, ...goal, ...since } as any)
  // Sets the glance beside the figure that the dashboard shows for the same client and week. The
  // glance gives a fraction and the dashboard a whole percentage, so 2 / 3 goes with 67.
  const figures = async () => {
    const { nutrition, usual, tough_day_v2 } = await glance()
    const { clients } = (await owner.get('/dashboard/consistency')).data
    const { this_week } = clients.find((one: any) => one.client_id === anna.id).nutrition
    const { on_target, goal_days, macros_on_target, days } = nutrition
    const cells = days.map(({ status }: any) => status).join(' ')
    return { counts: [on_target, goal_days, macros_on_target], cells, this_week, ...usual.nutrition, tough_day_v2 }
  }
  expect(await figures()).toMatchObject({
    counts: [0, 0, 0],
    cells: Array(7).fill('not_logging').join(' '),
    this_week: null,
    week_pct: null,
  })

  // From Wednesday on, first a bare number of calories.
  await record('sys-calories', [march(4), 2000], [march(6), 2000])
  await record('sys-protein', [march(6), 150])
  const { nutrition } = await glance()
  // Protein is judged on Friday alone, the one day with a value for it. A day with just calories
  // has no verdict on macros, which is different from missing them.
  expect(nutrition.days.map(({ macros }: any) => macros.protein)).toEqual([null, null, null, null, 'on', null, null])
  // Logging begins on Wednesday, so Monday and Tuesday do not count against the client. Wednesday
  // to Friday are the three goal days, with Thursday as the gap; Saturday and Sunday show no data
  // but are not due yet.
  expect(await figures()).toMatchObject({
    counts: [2, 3, 1],
    cells: 'not_logging not_logging hit nodata hit nodata nodata',
    this_week: 67,
    week_pct: 2 / 3,
  })

  // In a pause nothing is missed, and what was reached counts.
  store.insert(pauses, { org_id: orgId, client_id: anna.id, from: march(3), until: march(5) })
  // The pause covers Thursday, which drops out of the goal days. Wednesday lies within it too, but
  // was a hit and stays, so 2 of 3 becomes 2 of 2.
  expect(await figures()).toMatchObject({
    counts: [2, 2, 1],
    cells: 'not_logging not_logging hit not_logging hit nodata nodata',
    this_week: 100,
    week_pct: 1,
  })
  // Too little food on a paused day is no miss: the counts stay the same and Thursday does not
  // become the tough day.
  await record('sys-calories', [march(5), 900])
  expect(await figures()).toMatchObject({ counts: [2, 2, 1], this_week: 100, tough_day_v2: null })
})

test('carbohydrate counts as coaches read it, and what a client has now can be switched from any week', async () => {
  const { store, anna, orgId, glance } = await inMarch()
  const own = { client_id: anna.id, org_id: orgId }
  store.insert(targetVersions, {
    ...own,
    kind: 'nutrition',
    effective_date: march(2),
    values: { calories: 2000, protein: null, carbs: 180, fats: null, fiber: 40 } as any,
    source: 'target_change',
    created_at: `${march(2)}T08:00:00Z`,
    changed_by_name: null,
  })
  // The goal of 180 g plus 40 g of fibre and the food of 200 g plus 20 g both come to 220 g.
  // Without the fibre the day would be 20 g over.
  const nutrients_snapshot_json = { kcal: 2000, carbs: 200, fiber: 20 }
  store.insert(foodLogs, { ...own, logged_date: march(3), quantity_g: 100, nutrients_snapshot_json } as any)
  const { nutrition, chart } = await glance('chart=sys-carbs')
  expect(nutrition, '220 g of 220 g with the fibre, not 200 g of 180 g').toMatchObject({ macros_on_target: 1 })
  expect(chart.current).toBe(220)

  // The goal starts on the 2nd, so the week before has nothing to show. The part remains available
  // because that depends on what the client has now, not on the week being viewed.
  const before = await glance(`week=${march(-5)}`)
  expect(before.parts.nutrition).toEqual({ shown: false, available: true, reason: null })
})

test('nights have their hours and their questions, next to those of the weeks before', async () => {
  const { record, glance, owner, anna } = await inMarch()
  await record('sys-sleep', [march(2), 8], [march(3), 7], [march(-5), 6], [march(-12), 6])
  // Clock times are minutes after midnight: half past eleven in the evening is 1410. The next
  // night is sent as the text 00:30, so both ways of entering a time must meet in one average,
  // which is midnight.
  await record('sys-sleep-bedtime', [march(2), 23 * 60 + 30])
  const [recorded_date, metric_key] = [march(3), 'sys-sleep-bedtime']
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, {
    entries: [{ metric_key, recorded_date, text_value: '00:30' }],
  })
  await record(NIGHT_QUESTION, [march(2), 1], [march(3), 0])
  const { sleep, usual, usual_week } = await glance()
  expect(sleep).toMatchObject({
    avg: 7.5,
    nights_logged: 2,
    questions: [
      { kind: 'time', avg: 0 },
      { kind: 'yesno', yes: 1 },
    ],
  })
  // 7.5 hours against 6 is a rise of a quarter, well above the five percent that make a
  // difference.
  expect(usual.sleep).toEqual({ trend: 'better', usual_avg: 6 })
  expect(usual.sleep_questions[NIGHT_QUESTION]).toEqual({ trend: null, week_pct: 0.5, usual_pct: null })
  // Both earlier nights were Mondays, so Monday has a usual value and Tuesday has none. All three
  // weeks since the client began are counted, even the one without entries.
  expect(usual_week).toMatchObject({
    weeks: 3,
    days: [{ weekday: 'Monday', sleep: { avg: 6 } }, { sleep: null }, {}, {}, {}, {}, {}],
  })
})

test('more nights with a yes are neither better nor worse until the coach has said that lower is better', async () => {
  const { record, glance, store } = await inMarch()
  // A yes on the only answered night of this week against none on two earlier ones: the change is
  // large and two usual weeks are there, so just the missing direction can keep the trend null.
  await record(NIGHT_QUESTION, [march(2), 1], [march(-5), 0], [march(-12), 0])
  const trend = async () => (await glance()).usual.sleep_questions[NIGHT_QUESTION].trend
  expect(await trend()).toBeNull()
  const [metric] = store.list(orgMetrics, { key: NIGHT_QUESTION })
  store.update(orgMetrics, metric!.id, { is_inverted: true })
  expect(await trend()).toBe('worse')
})

test('what a check-in asks for the whole week counts where no day has a value, here and in the week statistics', async () => {
  const { owner, store, anna, orgId, record, glance } = await inMarch()
  // These fields ask for a number but are answered as text below: 9,000 has to be read as 9000
  // steps and 6:30 as 6.5 hours.
  const asked = (id: string, metricId: string) => ({ id, metricId, type: 'number', label: id })
  recordSubmission(store, {
    org_id: orgId,
    client_id: anna.id,
    form_id: 'weekly',
    form_category: 'check_in',
    submitted_at: `${SATURDAY}T09:00:00Z`,
    responses_json: { steps: '9,000', sleep: '6:30' },
    form_fields_json: [asked('steps', 'sys-steps'), asked('sleep', 'sys-sleep')],
  } as any)
  const stats = async () => (await owner.get(`/clients/${anna.id}/week-stats?from=${march(2)}&to=${march(8)}`)).data[0]
  // The weekly answer supplies the average but no single day, so no day has reached its goal and
  // no night is logged.
  expect(await glance('chart=sys-steps')).toMatchObject({
    steps: { avg: 9000, reached: true, days_reached: 0 },
    sleep: { avg: 6.5, nights_logged: 0 },
    chart: { current: 9000 },
  })
  expect((await stats()).steps_avg).toBe(9000)
  // So does the morning of a day that has only begun.
  await record('sys-steps', [SATURDAY, 800])
  expect((await glance('chart=sys-steps')).steps.avg).toBe(9000)
  // One value of a day that is over replaces the weekly answer altogether instead of being mixed
  // with it. Saturday's 800 stay out as well, or the average would be 2400.
  await record('sys-steps', [march(3), 4000])
  expect(await glance('chart=sys-steps')).toMatchObject({ steps: { avg: 4000 }, chart: { current: 4000 } })
  expect((await stats()).steps_avg).toBe(4000)
})

// Times are minutes on a clock face, so 23:30 and 00:30 meet at midnight. An ordinary average of
// 1410 and 30 would be 720, which is noon.
test.each([
  [[1410, 30], 0],
  [[1380, 1400], 1390],
  [[420, 440], 430],
  [[], null],
])('the middle of the clock times %j is %j', (times, middle) => expect(clockMean(times)).toBe(middle))

test('the chart has weekly means in the units of the client, whatever was recorded', async () => {
  const { owner, store, anna, orgId, glance } = await inMarch()
  store.update(clients, anna.id, { unit_system: 'imperial' })
  const metric_key = 'sys-weight'
  // In pounds the first entry is about 220.46, and this week averages (220 + 218) / 2 = 219, hence
  // a change of -1.46. The zero is left out; with it the average would fall to 146.
  const entries = [
    { metric_key, recorded_date: march(-5), value: 100, unit: 'kg' },
    { metric_key, recorded_date: march(2), value: 220, unit: 'lb' },
    { metric_key, recorded_date: march(4), value: 218, unit: 'lb' },
    // Somebody who had to fill in the field.
    { metric_key, recorded_date: march(5), value: 0, unit: 'lb' },
  ]
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries })
  const { chart } = await glance('range=4w')
  expect(chart.metric).toEqual({ name: 'Weight', unit: 'lb', decimals: 1 })
  expect(chart.current).toBeCloseTo(219)
  expect(chart.delta).toBeCloseTo(-1.46, 1)
  expect(chart.points.map(({ week_start }: any) => week_start)).toEqual([march(-19), march(-12), march(-5), march(2)])
  // The date is a Tuesday and stands for the week around it, which begins on the 23rd.
  expect((await glance('week=2026-02-24&range=4w')).chart.current, 'a week before').toBeCloseTo(220.46, 1)
  // An unknown metric gives an empty chart rather than an error.
  expect((await glance('chart=gone')).chart).toMatchObject({ has_values: false, current: null })

  // So has what was answered for the week as a whole.
  await owner.post('/org-metrics/seed', { metrics: [{ org_id: orgId, key: 'sys-hips' }] })
  const hips = { id: 'q', type: 'number', label: 'Hips', unit: 'in', metricId: 'sys-hips', metricPeriod: 'week' }
  recordSubmission(store, {
    org_id: orgId,
    client_id: anna.id,
    submitted_at: `${march(6)}T10:00:00Z`,
    responses_json: { q: 40.2 },
    form_fields_json: [hips],
  } as never)
  expect((await glance('chart=sys-hips')).chart).toMatchObject({ metric: { unit: 'in' }, current: 40.2 })
})

test('a client of whom nothing is known gets reasons, weeks end with theirs, and strangers get nothing', async () => {
  const { owner, restricted, stranger, boris, glance } = await inMarch()
  // Just the three parts without anything behind them are asked for. Steps are left out of the
  // request and therefore not shown, though they would be available.
  const empty = (await owner.get(`/clients/${boris.id}/week-glance?show=wellness,workouts,nutrition`)).data
  expect(empty).toMatchObject({
    nothing_to_show: true,
    wellness: null,
    parts: {
      wellness: { available: false, reason: 'This client is asked no scale questions.' },
      workouts: { available: false, reason: 'This client has no program.' },
      nutrition: { available: false, reason: 'This client has no calorie goal.' },
      steps: { shown: false, available: true },
    },
  })
  const now = await glance()
  expect(now).toMatchObject({ week: { start: march(2), end: march(8) }, bounds: { first: march(-19), last: march(2) } })
  // A date beyond the last week falls back to the current one instead of being refused. Dates that
  // cannot be read are refused below.
  expect((await glance('week=2031-01-01')).week.start).toBe(march(2))
  for (const wrong of ['week=soon', 'range=5w', 'show=luck', 'questions={', 'questions=[{"key":1}]', 'chart=']) {
    expect((await owner.get(`/clients/${boris.id}/week-glance?${wrong}`)).status, wrong).toBe(422)
  }
  // Both get the answer for a client that does not exist, so the response does not confirm that
  // there is one.
  expect((await restricted.get(`/clients/${boris.id}/week-glance`)).status).toBe(404)
  expect((await stranger.get(`/clients/${boris.id}/week-glance`)).status).toBe(404)
})

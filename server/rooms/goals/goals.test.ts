/*
 * Runs targets, goals and week statistics through the HTTP routes of a test practice, with some
 * rows put straight into its store. The clock is set by replacing server.now, and since targets
 * depend on the day they were changed, the order of clock and request matters. The longer tests
 * build on their own earlier steps: later expectations include the rows and targets added before
 * them.
 */
import { expect, test } from 'vitest'
import { clients } from '../../accounts'
import { practice } from '../../testing'
import { clientSessions, scheduledActivities } from '../client-training/records'
import { workoutLogs } from '../training-log/records'
import { workouts } from '../workout/records'
import { coachingPhases } from './phases'

/**
 * Pads the day to two digits, so that march(3) is '2026-03-03'.
 */
const march = (day: number) => `2026-03-${String(day).padStart(2, '0')}`

/** A practice whose client has been there since the first of March; it is the tenth. */
function inMarch() {
  const people = practice()
  const { server, store, anna } = people
  server.now = () => new Date(`${march(10)}T10:00:00Z`)
  const since = `${march(1)}T09:00:00Z`
  // The start date is moved back to the first, so that days before the tenth have targets to look
  // back on.
  store.update(clients, anna.id, { created_at: since })
  return people
}

test('past days keep the target they had when a client or the organisation gets another one', async () => {
  const { owner, server, anna, boris, orgId } = inMarch()
  // Gives the minimum of steps for the four days from the 9th to the 12th, with null for a day
  // without a target.
  const steps = async (client = anna) => {
    const { data } = await owner.get(`/clients/${client.id}/targets?from=${march(9)}&to=${march(12)}`)
    return data.days.map((day: { steps: { min: number } | null }) => day.steps?.min ?? null)
  }
  expect(await steps()).toEqual([8000, 8000, 8000, 8000])
  const phase = { phase_type: 'health', status: 'active', start_date: march(10) }
  const changes = { steps: { min: 8000, max: 12000 } }
  // Boris gets a phase with the same minimum of 8000, so the organisation's later change to 6000
  // must not reach him.
  await owner.post(`/clients/${boris.id}/coaching-phases`, { ...phase, changes })

  const vitals = (min: number) => ({ enabled: ['sys-steps'], targets: { 'sys-steps': { min, max: 20000 } } })
  const settings_json = { coreVitals: vitals(6000), nutritionDeviationThreshold: 8 }
  await owner.put('/org-settings', { org_id: orgId, settings_json })
  // The change made on the 10th counts from that day on; the 9th keeps 8000.
  expect(await steps()).toEqual([8000, 6000, 6000, 6000])
  expect(await steps(boris), 'his phase has set the same').toEqual([8000, 8000, 8000, 8000])

  // Half past eleven at night in UTC already counts as the 12th for this client: the 11th keeps
  // 6000, and the history below dates the change to the 12th.
  server.now = () => new Date(`${march(11)}T23:30:00Z`)
  await owner.patch(`/clients/${anna.id}`, { core_vitals_json: JSON.stringify(vitals(9000)) })
  expect(await steps()).toEqual([8000, 6000, 6000, 9000])

  const { history } = (await owner.get(`/clients/${anna.id}/target-history/steps`)).data
  // The newest entry comes first, and each names where its value came from: the client's own
  // change, the organisation's default, or the target at the start.
  expect(history.map((entry: any) => [entry.effective_date, entry.status, entry.source, entry.values.min])).toEqual([
    [march(12), 'in_force', 'target_change', 9000],
    [march(10), 'past', 'org_default', 6000],
    [march(1), 'past', 'initial', 8000],
  ])
  expect(history[0].changed_by_name).toBe('Olga')

  const { weeks, default_tolerance_pct } = (
    await owner.get(`/clients/${anna.id}/targets?from=${march(9)}&to=${march(12)}`)
  ).data
  expect(default_tolerance_pct).toBe(8)
  // An empty object matches any entry, but the length of the list must fit: four changes are
  // expected in the week, of which only the third is looked at.
  expect(weeks).toMatchObject([
    { week_start: march(9), week_end: march(15), changes: [{}, {}, { kind: 'sleep' }, {}], cardio: null },
  ])
})

test('targets are answered for a sound range and to those who see the client', async () => {
  const { owner, restricted, stranger, anna, boris } = practice()
  const range = '?from=2026-01-01&to=2026-01-07'
  expect((await restricted.get(`/clients/${anna.id}/targets${range}`)).status).toBe(200)
  // A client the caller may not see is answered like one that doesn't exist, with 404 rather than
  // 403.
  expect((await restricted.get(`/clients/${boris.id}/targets${range}`)).status).toBe(404)
  expect((await stranger.get(`/clients/${anna.id}/target-history/steps`)).status).toBe(404)
  // In turn: no range at all, an end before its start, a span of six years, and text that is no
  // date.
  for (const wrong of ['', '?from=2026-01-07&to=2026-01-01', '?from=2020-01-01&to=2026-01-01', '?from=x&to=y']) {
    expect((await owner.get(`/clients/${anna.id}/targets${wrong}`)).status).toBe(422)
  }
  expect((await owner.get(`/clients/${anna.id}/target-history/luck`)).status).toBe(404)
})

test('overview goals are kept with their client', async () => {
  const { owner, restricted, assistant, stranger, anna, boris } = practice()
  const goals = `/clients/${anna.id}/overview-goals`
  const goal = (await owner.post(goals, { goal_type: 'text', title: 'Run 10 km' })).data
  expect((await owner.patch(`${goals}/${goal.id}`, { is_completed: true })).data).toMatchObject({ is_completed: true })
  expect((await restricted.get(goals)).data).toMatchObject([{ title: 'Run 10 km', is_completed: true }])
  expect((await restricted.get(`/clients/${boris.id}/overview-goals`)).status).toBe(404)
  expect((await stranger.delete(`${goals}/${goal.id}`)).status).toBe(404)
  // The assistant gets 403 where the stranger gets 404: the client is known to them, but deleting
  // is not allowed. The goal must survive both tries, since the owner deletes it at the end.
  expect((await assistant.delete(`${goals}/${goal.id}`)).status).toBe(403)
  expect((await owner.post(goals, { goal_type: 'wish', title: 'x' })).status).toBe(422)
  await owner.delete(`${goals}/${goal.id}`)
  expect((await owner.get(goals)).data).toEqual([])
})

test('week statistics compare with the targets of the week and with the week before', async () => {
  const { server, owner, restricted, store, anna, boris, orgId } = inMarch()
  const entry = (metric_key: string, recorded_date: string, value: number) => ({ metric_key, recorded_date, value })
  // The first of March is a Sunday and so belongs to the week before. The week of the 2nd averages
  // (79 + 78) / 2 = 78.5, which is 3 less than 81.5, or -3.68 percent.
  const entries = [
    entry('sys-weight', march(1), 81.5),
    entry('sys-weight', march(2), 79),
    entry('sys-weight', march(4), 78),
    entry('sys-steps', march(3), 9000),
    entry('sys-steps', march(9), 4000),
  ]
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries })
  const mine = { client_id: anna.id, org_id: orgId, source_workout_session_id: 'w', client_plan_id: null }
  // Two sessions are planned and the first is completed, which gives one done of two. The run
  // further down belongs to no session and counts as extra.
  const [done] = [march(3), march(5)].map((scheduled_date, index) =>
    store.insert(clientSessions, { ...mine, scheduled_date, status: index ? 'scheduled' : 'completed' }),
  )
  const set = { reps_numeric: 5, load_numeric: 100, load_unit: 'kg' }
  // The warm-up counts neither as a set nor as weight. What remains is 5 × 100 = 500 and, for both
  // sides together, 10 × 20 + 8 × 20 = 360: two sets and 860 kg.
  const set_logs = [
    set,
    { ...set, set_type: 'warmup' },
    { reps_left: 10, load_left: 20, reps_right: 8, load_right: 20 },
  ]
  const log = { ...mine, client_session_id: done!.id, log_date: march(3), set_logs, feedback_json: { rpe: 4 } }
  const run = { ...mine, log_date: march(7), set_logs: [], activity_type: 'run', duration_minutes: 40 }
  for (const one of [log, run]) store.insert(workoutLogs, one as any)

  const { data } = await owner.get(`/clients/${anna.id}/week-stats?from=${march(2)}&to=${march(9)}`)
  expect(data).toMatchObject([
    {
      week_start: march(2),
      weight_avg: 78.5,
      weight_change_kg: -3,
      weight_change_pct: -3.68,
      steps_avg: 9000,
      steps_target_min: 8000,
      cardio_minutes: 40,
      kcal: null,
      workouts_done: 1,
      workouts_planned: 2,
      workouts_extra: 1,
      sets_done: 2,
      tonnes_kg: 860,
    },
    { week_start: march(9), weight_avg: null, weight_change_kg: null, steps_avg: 4000, workouts_planned: 0 },
  ])

  const phase = { ...mine, phase_type: 'fat_loss', status: 'active', start_date: march(2), end_date: null } as any
  store.insert(coachingPhases, phase)
  store.insert(coachingPhases, { ...phase, status: 'projected', start_date: march(20) })
  // The phase covers the weeks of the 2nd and the 9th: steps average (9000 + 4000) / 2 = 6500, and
  // one of two sessions was done. Only one week has a weight, so there is no change to tell. The
  // projected phase hasn't begun and has no figures.
  expect((await owner.get(`/clients/${anna.id}/week-stats/phases`)).data).toMatchObject([
    // The week that still runs has no say in what is counted by the week.
    { weeks: 2, weight_start: 78.5, weight_change_kg: null, steps_avg: 6500, cardio_minutes_avg: 40, adherence: 0.5 },
    { weeks: 0, weight_start: null, steps_avg: null, adherence: null },
  ])

  // The two days fall into two weeks, and the phase starts with the second, so only that one
  // carries its label.
  const labelled = await owner.get(`/clients/${anna.id}/week-stats?from=${march(1)}&to=${march(2)}`)
  expect(labelled.data.map((week: any) => week.phase_label)).toEqual([null, 'Fat Loss'])

  // This phase takes in the week of 23 February, which had no cardio: (0 + 40) / 2 = 20.
  store.insert(coachingPhases, { ...phase, status: 'completed', start_date: '2026-02-23', end_date: march(8) })
  const [withIdleWeek] = (await owner.get(`/clients/${anna.id}/week-stats/phases`)).data
  expect(withIdleWeek, 'a week without cardio counts as one of no minutes').toMatchObject({ cardio_minutes_avg: 20 })

  // Starting a week earlier gives this phase three weeks, by which it is found. Its change runs
  // from 81.5 to 78.5, the two weeks that have a weight.
  store.insert(coachingPhases, { ...phase, start_date: '2026-02-23' })
  const running = (await owner.get(`/clients/${anna.id}/week-stats/phases`)).data.find((one: any) => one.weeks === 3)
  expect(running, 'the running week has no weight yet').toMatchObject({ weight_change_kg: -3, weight_weeks: 1 })

  // The clock is moved first, because a target counts from the day on which it is set. It stays at
  // the last day given, so the calls have to run in order of date.
  const aim = async (day: number, calories: number) => {
    server.now = () => new Date(`${march(day)}T10:00:00Z`)
    await owner.post(`/clients/${anna.id}/nutrition-goal`, { level: 'calories', calories, fiber: null })
  }
  await aim(2, 2000)
  await aim(9, 1600)
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries: [entry('sys-calories', march(3), 2100)] })
  // Food was logged only while the target was 2000, so the 1600 set on the 9th must not pull the
  // average down to 1800.
  const [fed] = (await owner.get(`/clients/${anna.id}/week-stats/phases`)).data
  expect(fed, 'what was eaten beside the target of that week').toMatchObject({ kcal_avg: 2100, kcal_target_avg: 2000 })

  const effort = `/clients/${anna.id}/effective-metrics?from=${march(3)}&to=${march(3)}&keys=sys-training-rpe`
  // The feedback of the workout on the 3rd holds an rpe of 4, which this metric reports as 8.
  expect((await owner.get(effort)).data.days[0].values['sys-training-rpe']).toEqual({
    value: 8,
    source: 'workout_feedback',
  })
  expect((await restricted.get(`/clients/${boris.id}/week-stats?from=${march(2)}&to=${march(9)}`)).status).toBe(404)
})

test('cardio that was only ticked off took nobody knows how long, and its week has no say in the average', async () => {
  const { server, owner, store, anna, orgId } = inMarch()
  // A month later, all the weeks asked for below are over, so none is left out as still running.
  server.now = () => new Date('2026-04-07T10:00:00Z')
  const mine = { client_id: anna.id, org_id: orgId }
  // The text speaks of 45 minutes, but a note is not read as a measured time: its week is expected
  // to have no minutes.
  const note = { ...mine, activity_type: 'cardio', config_json: { note_text: '45 min easy' } }
  const ride = store.insert(workouts, { org_id: orgId, name: 'Ride', workout_type: 'cardio' } as any)
  const run = { ...mine, activity_type: 'run', set_logs: [] }
  // One case for each week follows: a note ticked off, a cardio session completed without a log, a
  // run with a distance but no time, a run of 60 minutes, and a note still pending.
  store.insert(scheduledActivities, { ...note, scheduled_date: march(3), status: 'completed' } as any)
  store.insert(clientSessions, {
    ...{ ...mine, client_plan_id: null, source_workout_session_id: ride.id },
    ...{ scheduled_date: march(10), status: 'completed' },
  } as any)
  store.insert(workoutLogs, { ...run, log_date: march(17), distance_m: 5000 } as any)
  store.insert(workoutLogs, { ...run, log_date: march(24), duration_minutes: 60 } as any)
  store.insert(scheduledActivities, { ...note, scheduled_date: march(31), status: 'pending' } as any)

  const { data } = await owner.get(`/clients/${anna.id}/week-stats?from=${march(2)}&to=${march(31)}`)
  const told = data.map((week: any) => [week.has_cardio, week.cardio_minutes])
  // True with null means that cardio was done for an unknown time. The pending note in the last
  // week doesn't count as cardio at all.
  expect(told).toEqual([
    [true, null],
    [true, null],
    [true, null],
    [true, 60],
    [false, null],
  ])
  store.insert(coachingPhases, { ...mine, phase_type: 'fat_loss', status: 'active', start_date: march(2) } as any)
  const [phase] = (await owner.get(`/clients/${anna.id}/week-stats/phases`)).data
  // The three weeks of unknown length are left out, while the idle last week counts as zero: (60 +
  // 0) / 2 = 30.
  expect(phase.cardio_minutes_avg).toBe(30)
})

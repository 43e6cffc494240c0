/*
 * Drives client plans through the routes of a small test practice and compares the calendar that
 * results, as short entries such as "03-05 A". Each test begins with a fresh inMarch() and mostly
 * goes the same way: build a program, assign it, read the plan's own phases and workouts, change
 * something, read the calendar again. The copies in the plan have ids of their own, so they are
 * read back before they are changed. The clock stands on Wednesday, 5 March 2025, until at() moves
 * it. Weekdays in days count from Sunday as 0, while day_index counts from Monday as 0.
 */
import { randomUUID } from 'node:crypto'
import { expect, test } from 'vitest'
import { shiftIsoDate } from '@/lib/base/dates'
import type { ScheduledActivity } from '@/lib/client-training/activities/records'
import type { ClientSession, RestDay } from '@/lib/client-training/records'
import { section, single } from '@/lib/workout/fixtures'
import { countRunnersPrograms } from '../../migrations/cardioPrograms'
import { noteWhatWasLeftOut } from '../../migrations/leftOut'
import { assigned, inMarch, planOf, program, TODAY } from '../../testing/programs'
import { tags } from '../tags/links'
import { deliverDueMessages } from './activities'
import { followRunningPrograms } from './mainPlan'
import { clientPlans, clientSessions } from './records'

test('a client’s plan is made, read, changed and deleted by those who edit training', async () => {
  const { owner, restricted, assistant, stranger, anna, boris } = inMarch()
  // The plan asks not to be the main one, yet it comes back as main below, because it is the
  // client's first that runs.
  const sent = { client_id: anna.id, start_date: TODAY, is_main: false, org_id: 'forged' }
  const plan = (await owner.post('/client-plans', sent)).data
  const path = `/client-plans/${plan.id}`
  // The phase takes its client from the plan in the path, so Boris's id in the body has no effect.
  // Length and place are not sent and come out as 4 and 0.
  const phase = (await owner.post(`${path}/phases`, { name: 'Phase 1', client_id: boris.id })).data
  expect(phase).toMatchObject({ client_id: anna.id, duration_value: 4, order_index: 0 })
  expect(await planOf(owner, anna.id, plan.id)).toMatchObject({
    is_main: true,
    run_mode: 'calendar',
    phases: [{ id: phase.id }],
  })

  expect((await owner.patch(path, { progression_basis: 'cycle' })).data.progression_basis).toBe('cycle')
  // A plain patch can't move the start. That goes through change-start, which takes the days on
  // the calendar along.
  expect((await owner.patch(path, { start_date: '2025-04-01' })).status).toBe(422)
  expect((await owner.patch(`${path}/phases/${phase.id}`, { duration_value: 0 })).status).toBe(422)
  expect((await owner.delete(`${path}/phases/${phase.id}`)).body.message).toBe('Program must have at least one phase.')
  // The assistant is told that the right is lacking, with 403. The stranger gets 404 for plan and
  // client alike, as if neither existed.
  expect((await assistant.patch(path, { end_date: TODAY })).status).toBe(403)
  expect((await stranger.get(`${path}/run-info`)).status).toBe(404)
  expect((await stranger.get(`/client-plans?client_id=${anna.id}`)).status).toBe(404)

  const ofBoris = (await owner.post('/client-plans', { client_id: boris.id })).data
  // Boris is not among the clients the restricted coach sees, so listing, creating, extending and
  // deleting give the same 404, even though his plan exists.
  for (const answer of [
    await restricted.get(`/client-plans?client_id=${boris.id}`),
    await restricted.post('/client-plans', { client_id: boris.id }),
    await restricted.post(`/client-plans/${ofBoris.id}/phases`, { name: 'X' }),
    await restricted.delete(`/client-plans/${ofBoris.id}`),
  ]) {
    expect(answer.status).toBe(404)
  }
  // Two plans exist by now, Anna's and Boris's. Without a client in the query the list is simply
  // cut down to the one the coach may see.
  expect((await restricted.get('/client-plans')).data).toHaveLength(1)

  await owner.delete(path)
  expect((await owner.get(`/client-plans?client_id=${anna.id}`)).data).toEqual([])
})

test('a client has one main program: the first that runs, until the coach chooses or it ends', async () => {
  const { owner, anna } = inMarch()
  const add = async (more = {}) =>
    (await owner.post('/client-plans', { client_id: anna.id, start_date: TODAY, ...more })).data.id
  // Made before the other two, the cardio plan would be the main one if order alone decided. The
  // check below finds the plan made after it instead.
  await add({ is_cardio: true })
  const [first, second] = [await add(), await add()]
  const main = async () =>
    (await owner.get(`/client-plans?client_id=${anna.id}`)).data
      .filter((plan: { is_main: boolean }) => plan.is_main)
      .map((plan: { id: string }) => plan.id)
  expect(await main()).toEqual([first])
  await owner.post(`/client-plans/${second}/set-main`)
  expect(await main()).toEqual([second])
  // The 4th is yesterday, so the second plan is over and loses the place the coach gave it. It
  // falls back to the first, which still runs.
  await owner.patch(`/client-plans/${second}`, { end_date: '2025-03-04' })
  expect(await main()).toEqual([first])
  await owner.delete(`/client-plans/${first}`)
  // Neither a past program nor a cardio program takes the place by itself.
  expect(await main()).toEqual([])
})

test('cardio runs beside a program; where a client has no other, it is the program, and is renewed like any', async () => {
  const { owner, store, orgId, anna, boris } = inMarch()
  const runs = await program(owner, { Base: [1, 'R'] })
  // The program's single workout becomes cardio, and that makes a cardio program of the whole:
  // Anna's plan from it comes out with is_cardio true.
  await owner.patch(`/workout-sessions/${runs.phases[0]!.workouts[0].id}`, { workout_type: 'cardio' })
  const lifts = await program(owner, { Base: [1, 'S'] })
  const given = async (id: string, clientId: string, start_date = TODAY) =>
    planOf(owner, clientId, await assigned(owner, id, clientId, { start_date, days: [3] }))
  // The order matters: Anna has her lifting program before the cardio one arrives, so the latter
  // runs beside it. Boris gets the same cardio program with nothing else there, and for him it is
  // an ordinary main plan.
  await given(lifts.id, anna.id)
  expect(await given(runs.id, anna.id)).toMatchObject({ is_cardio: true, is_main: false })
  const first = await given(runs.id, boris.id)
  expect(first).toMatchObject({ is_cardio: false, is_main: true })
  // The follow-up starts on the 10th, after the first plan's only week. It counts as an ordinary
  // program too, but doesn't become main while the first still runs.
  const next = await given(runs.id, boris.id, '2025-03-10')
  expect(next).toMatchObject({ is_cardio: false, is_main: false })
  const ending = async () => (await owner.get(`/org/${orgId}/plans-renewal`)).data.expiring
  // One week from Wednesday the 5th ends on Sunday the 9th, which is 4 days away. Four plans
  // exist, but the list has two entries, so the comparison also fails if a further plan turns up
  // as expiring.
  expect(await ending()).toMatchObject([{ id: expect.any(String) }, { id: first.id, days_until: 4 }])

  // As they were stored before.
  for (const { id } of [first, next]) store.update(clientPlans, id, { is_cardio: true, is_main: false })
  // Both of Boris's plans were just marked as cardio, so three carry the mark. The migration has
  // to clear it from his two and leave it on Anna's, which has a lifting program beside it: one
  // remains.
  countRunnersPrograms(store)
  expect(store.list(clientPlans).filter((plan) => plan.is_cardio)).toHaveLength(1)
  expect(await planOf(owner, boris.id, next.id)).toMatchObject({ is_cardio: false })
})

test('the calendar follows the program that runs, once the last week of the one before is over', async () => {
  const { owner, server, store, anna, at } = inMarch()
  const short = await program(owner, { Build: [2, 'A'] })
  const give = (start_date: string) => assigned(owner, short.id, anna.id, { start_date, days: [1] })
  const names = new Map<string, string>()
  const main = () => names.get(store.first(clientPlans, { client_id: anna.id, is_main: true })!.id)
  // The change of main program is made by the job, not by reading, so the clock has to be set
  // first and the job run before main() looks.
  const mainOn = async (day: string) => {
    at(day)
    await followRunningPrograms(server.jobContext())
    return main()
  }
  names.set(await give('2025-03-03'), 'first')
  names.set(await give('2025-03-24'), 'given ahead')
  // Nothing else runs before the 24th; cardio runs beside it.
  const ride = { client_id: anna.id, start_date: '2025-03-17', is_cardio: true }
  await owner.post('/client-plans', ride)
  // The first program's two weeks end on Sunday the 16th. It is still main on the 23rd, a week
  // after its end, since the next one starts on the 24th and the cardio plan from the 17th doesn't
  // take the place.
  expect([await mainOn('2025-03-16'), await mainOn('2025-03-23')]).toEqual(['first', 'first'])
  expect(await mainOn('2025-03-24')).toBe('given ahead')
  // Both run: the coach decides.
  names.set(await give('2025-03-31'), 'last')
  // The program from 24 March lasts until 6 April and the one from 31 March until the 13th, so on
  // 2 April both run and the job leaves the main one as it is.
  expect(await mainOn('2025-04-02')).toBe('given ahead')
  at('2025-04-07')
  // The main program ended yesterday. The one assigned today takes its place at once, without a
  // run of the job, although the one called last still runs until the 13th.
  names.set(await give('2025-04-07'), 'next')
  expect(main()).toBe('next')
})

test('assigning lays the program on the client’s calendar and answers for each client', async () => {
  const { owner, restricted, assistant, anna, boris, calendar } = inMarch()
  const base = await program(owner, { Build: [2, 'AB'], Peak: [1, 'C'] })
  const settings = { start_date: TODAY, run_mode: 'calendar', days: [1, 3, 5] }
  await assigned(owner, base.id, anna.id, settings)
  // The first week begins on a Wednesday and has two training days left, so Build gets five days
  // in all, on which A and B alternate. Peak has a single workout, which takes all three days of
  // its week.
  expect(await calendar()).toEqual([
    ...['03-05 A', '03-07 B', '03-10 A', '03-12 B', '03-14 A'],
    ...['03-17 C', '03-19 C', '03-21 C'],
  ])
  // One request can succeed for one client and fail for another. The restricted coach doesn't see
  // Boris, so his entry carries the error while Anna's plan is made.
  const both = { client_ids: [boris.id, anna.id], run_mode: 'in_order', sessions_per_week: 2 }
  expect((await restricted.post(`/programs/${base.id}/assign`, both)).body.results).toMatchObject([
    { client_id: boris.id, success: false, error: 'Client not found' },
    { client_id: anna.id, success: true },
  ])
  // Anna's second plan runs in order and puts nothing on the calendar, so the eight days of the
  // first are still all there is.
  expect(await calendar()).toHaveLength(8)
  expect((await assistant.post(`/programs/${base.id}/assign`, both)).status).toBe(403)
  // Weekdays end at 6 for Saturday. A 7 makes the whole request invalid, with 422, rather than
  // giving a failed entry per client.
  expect((await owner.post(`/programs/${base.id}/assign`, { ...both, days: [7] })).status).toBe(422)
})

test('a program with a calendar keeps its weekdays; what lies before the start moves forward', async () => {
  const { owner, anna, calendar } = inMarch()
  const base = await program(owner, { Build: [2, 'AB'] })
  const [phase] = base.phases
  // Places in a program's calendar are a week counted from 1 and a day counted from 0 for Monday,
  // so week 1 with day 3 is the first Thursday.
  const entry = (workout: number, week_index: number, day_index: number) => ({
    id: `${workout}${week_index}`,
    phase_id: phase.id,
    workout_id: phase.workouts[workout].id,
    workout_name: '',
    week_index,
    day_index,
  })
  const schedule_json = [entry(0, 1, 0), entry(1, 1, 3), entry(0, 2, 0), entry(1, 2, 3)]
  await owner.patch(`/programs/${base.id}`, { schedule_json })
  const planId = await assigned(owner, base.id, anna.id, { start_date: TODAY })
  // A belongs on Monday the 3rd, two days before the start, and moves forward to the 5th. B keeps
  // its Thursday, the 6th, and the second week is laid as planned, on the 10th and 13th.
  expect(await calendar()).toEqual(['03-05 A', '03-06 B', '03-10 A', '03-13 B'])

  const info = (await owner.get(`/client-plans/${planId}/run-info`)).data
  expect(info).toMatchObject({ client_today: TODAY, calendar_workouts: 4, run_mode: 'calendar', basis_values: false })

  // A copy keeps the places, counted from its own start.
  const copy = await owner.post(`/client-plans/${planId}/duplicate`, { start_date: '2025-04-07', run_mode: 'calendar' })
  // The copy starts on a Monday, so A is back on day 0 of its first week, 7 April, and not on the
  // Wednesday it was pushed to in the plan that is copied.
  expect(copy.data.slots_created).toBe(4)
  expect((await calendar()).slice(4)).toEqual(['04-07 A', '04-10 B', '04-14 A', '04-17 B'])
})

test('what a program’s calendar leaves out is not missed on the client’s, nor laid there with a workout that is added', async () => {
  const { owner, orgId, anna, calendar } = inMarch()
  const base = await program(owner, { Build: [2, 'ABX'] })
  const [phase] = base.phases
  // Just A and B get places, on Wednesday and Sunday of both weeks. X is in the phase but on no
  // day, and the checks below make sure it isn't reported as missing.
  const schedule_json = [1, 2].flatMap((week_index) =>
    [2, 6].map((day_index, at) => {
      const { id: workout_id, name: workout_name } = phase.workouts[at]
      return { id: `${week_index}${at}`, phase_id: phase.id, workout_id, workout_name, week_index, day_index }
    }),
  )
  await owner.patch(`/programs/${base.id}`, { schedule_json })
  const planId = await assigned(owner, base.id, anna.id, { start_date: TODAY })
  const lacking = async (id = planId) =>
    (await owner.get(`/client-plans/${id}/calendar-gaps`)).data.new_workouts.map((one: { name: string }) => one.name)
  expect(await lacking()).toEqual([])
  // The copy has workouts with new ids, so what was left out must be carried over to them.
  // Otherwise X would turn up as a new workout of the copy.
  const again = await owner.post(`/client-plans/${planId}/duplicate`, { start_date: '2025-04-02' })
  expect(await lacking(again.data.client_plan_id)).toEqual([])
  // The calendar helper shows what the client has from any plan, so the copy has to go before the
  // days of the first plan are compared.
  await owner.delete(`/client-plans/${again.data.client_plan_id}`)

  const { id: program_phase_id } = (await planOf(owner, anna.id, planId)).phases[0]
  await owner.post('/workout-sessions', { org_id: orgId, name: 'C', program_phase_id })
  // C was added after the assignment and is missed, while X, which the program itself left out,
  // still isn't.
  expect(await lacking()).toEqual(['C'])
  await owner.post(`/client-plans/${planId}/calendar-fill`, { add_workouts: true })
  // The four days stay where they were and are dealt out anew in turns: A, B, C, A instead of A,
  // B, A, B. X gets none of them.
  expect(await calendar()).toEqual(['03-05 A', '03-09 B', '03-12 C', '03-16 A'])

  // The same phase comes in once more, this time as an import, and brings another copy of X. That
  // copy has to be known as left out as well.
  await owner.post(`/client-plans/${planId}/import-phase`, { program_id: base.id, phase_id: phase.id })
  expect(await lacking()).toEqual([])
})

test('a program whose calendar leaves out a workout and a whole phase fills that phase with all it holds', async () => {
  const { owner, store, anna, calendar } = inMarch()
  const base = await program(owner, { Build: [1, 'ABX'], Peak: [2, 'PQ'] })
  const [{ id: phase_id, workouts }] = base.phases
  // Twice A before B: not in turn.
  const schedule_json = [0, 0, 1].map((at, turn) => {
    const { id: workout_id, name: workout_name } = workouts[at]
    return { id: `${turn}`, phase_id, workout_id, workout_name, week_index: 1, day_index: 2 + turn }
  })
  await owner.patch(`/programs/${base.id}`, { schedule_json })
  const client_plan_id = await assigned(owner, base.id, anna.id, { start_date: TODAY })
  const { phases } = await planOf(owner, anna.id, client_plan_id)
  const workoutsIn = async (phase: { id: string }) =>
    (await owner.get(`/workout-sessions?program_phase_id=${phase.id}`)).data
  // X comes third, as in the program. Its id in the plan is needed here, since the left-out list
  // names the plan's workouts and not the program's.
  const [, , x] = await workoutsIn(phases[0])
  // As it was stored before.
  store.update(clientPlans, client_plan_id, { left_out: undefined })
  noteWhatWasLeftOut(store)
  // P and Q have no day either, but their whole phase is without a calendar, so the migration
  // doesn't note them. Just X was left out of a phase that has one.
  expect(store.must(clientPlans, client_plan_id).left_out).toEqual([x.id])
  // Deleting a workout normally deals its days to the others in turns. X has no days, so nothing
  // may be dealt anew here, or the two A in a row would become A, B, A.
  await owner.delete(`/workout-sessions/${x.id}`)
  const build = ['03-05 A', '03-06 A', '03-07 B']
  expect(await calendar()).toEqual(build)

  const [{ id: source_workout_session_id }] = await workoutsIn(phases[1])
  // A day put in by hand means that Peak's first week is no longer empty, and that P has had its
  // turn.
  const byHand = { client_id: anna.id, client_plan_id, source_workout_session_id, scheduled_date: '2025-03-10' }
  await owner.post('/client-sessions', byHand)
  await owner.post(`/client-plans/${client_plan_id}/calendar-fill`, { fill_weeks: true, days: [1, 3] })
  // The 12th is a Wednesday in the week that already holds the 10th, so it isn't filled. The week
  // from the 17th is empty and gets both days, going on with Q after the P that was put in by
  // hand.
  expect(await calendar()).toEqual([...build, '03-10 P', '03-17 Q', '03-19 P'])
})

test('on whichever day a client checks in, a program brings the same workouts on the same days, with each week’s values', async () => {
  const { owner, anna, store } = inMarch()
  const { id, phases } = await program(owner, { Build: [2, 'ABC'], Peak: [2, 'D'] })
  const schedule_json = phases.flatMap((phase, at) =>
    [1, 2].flatMap((week) =>
      [0, 2, 4].map((day_index, turn) => {
        // Build has a workout for every turn: A on Monday, B on Wednesday, C on Friday. Peak has
        // just one, so each of its three turns falls back to D.
        const { id: workout_id, name: workout_name } = phase.workouts[turn] ?? phase.workouts[0]
        // Weeks are counted through the whole program. Peak is at position 1, so its weeks become
        // 2 * 1 + 1 = 3 and 4, after Build's 1 and 2.
        const week_index = 2 * at + week
        return { id: randomUUID(), phase_id: phase.id, workout_id, workout_name, week_index, day_index }
      }),
    ),
  )
  await owner.patch(`/programs/${id}`, { schedule_json })
  const content_json = { notes: '', sections: [section('s', [single('row')])] }
  // The values are keyed by program week, from 5 sets in week 1 to 8 in week 4, so the sets in an
  // entry tell which week the plan took that day for.
  const values = Object.fromEntries([5, 6, 7, 8].map((sets, at) => [at + 1, { row: { sets: String(sets) } }]))
  // The first comes once a week, the last three times.
  for (const { id: workout_session_id } of [phases[0]!.workouts[0], phases[1]!.workouts[0]]) {
    await owner.patch(`/workout-sessions/${workout_session_id}`, { content_json })
    await owner.put(`/programs/${id}/progressions`, { workout_session_id, values })
  }

  // One run sets the client's way of counting weeks, assigns the program, puts it through each
  // change that lays days, and returns what came out, so that runs with different check-in days
  // can be compared as a whole.
  const given = async (start_date: string, week_display: string, check_in_day: string) => {
    await owner.patch(`/clients/${anna.id}`, { week_display, check_in_day })
    const planId = await assigned(owner, id, anna.id, { start_date })
    const told = async (plan = planId) =>
      (await owner.get(`/clients/${anna.id}/client-sessions?with_names=1&client_plan_id=${plan}`)).data.map(
        ({ scheduled_date, workout_name, metadata_json }: ClientSession) =>
          `${scheduled_date.slice(5)} ${workout_name} ${JSON.stringify(metadata_json?.overrides ?? '')}`,
      )
    const laid = await told()
    // What had no day left before Sunday doesn't come with a later change, either.
    await owner.post('/client-rest-days', { client_plan_id: planId, date: '2025-04-05' })
    expect(await told()).toEqual(laid)
    const gaps = (await owner.get(`/client-plans/${planId}/calendar-gaps`)).data.empty_weeks
    // Seventy days are ten full weeks, so the copy starts on the same weekday as the plan and its
    // weeks are cut in the same way.
    const again = { start_date: shiftIsoDate(start_date, 70) }
    const copy = await told((await owner.post(`/client-plans/${planId}/duplicate`, again)).data.client_plan_id)
    await owner.post(`/client-plans/${planId}/import-phase`, { program_id: id, phase_id: phases[0]!.id })
    const withPhase = await told()
    // The next run uses the same client, so this run's sessions are cleared. The plans themselves
    // stay, which is why told() asks for the sessions of one plan.
    store.removeWhere(clientSessions, { client_id: anna.id })
    return { laid, gaps, copy, withPhase }
  }
  const usual = await given('2025-03-10', 'monday_sunday', 'Monday')
  expect(usual.laid[0]).toBe('03-10 A {"row":{"sets":"5"}}')
  // Four weeks from 10 March end on 6 April, so the imported Build begins on the 7th, right behind
  // the days that were laid before. Its first week has the values of week 1 again.
  expect(usual.withPhase[usual.laid.length]).toBe('04-07 A {"row":{"sets":"5"}}')
  const late = (await given('2025-03-15', 'monday_sunday', 'Monday')).laid
  // A Saturday start leaves two days in the first week: A and B take them and C is dropped. Monday
  // the 17th is already week 2, hence 6 sets. B has no values of its own, which told() shows as an
  // empty text.
  expect(late.slice(0, 3)).toEqual(['03-15 A {"row":{"sets":"5"}}', '03-16 B ""', '03-17 A {"row":{"sets":"6"}}'])
  for (const day of ['Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday']) {
    // The Monday-to-Sunday run is the yardstick. Whatever day the client checks in, the days, the
    // values, the gaps, the copy and the imported phase have to be identical to it.
    expect(await given('2025-03-10', 'checkin_to_checkin', day), day).toEqual(usual)
    expect((await given('2025-03-15', 'checkin_to_checkin', day)).laid, day).toEqual(late)
  }
})

test('rest days and other tasks of a program come along; progressions of the other basis are announced', async () => {
  const { owner, anna } = inMarch()
  const { id, phases } = await program(owner, { Build: [2, 'A'] })
  const [phase] = phases
  const task = (activity_type: string, week_index: number, day_index: number, more = {}) =>
    owner.post(`/programs/${id}/activities`, { phase_id: phase.id, activity_type, week_index, day_index, ...more })
  await task('photos', 1, 0)
  await task('checkin', 1, 1)
  await task('rest_day', 1, 6)
  await task('auto_message', 2, 3, { config_json: { notes: 'Half way!' } })
  // A message without any text is not laid on the calendar: the Friday of week 2 is absent from
  // the list below. The check-in of week 1 isn't listed there either.
  await task('auto_message', 2, 4)
  const values = { 1: { row: { sets: '5' } } }
  await owner.put(`/programs/${id}/progressions`, { workout_session_id: phase.workouts[0].id, values })

  // The values were entered per week and the assignment asks for cycles. It goes through all the
  // same, and the mismatch is reported as a note in the client's result.
  const settings = { start_date: '2025-03-10', run_mode: 'in_order', progression_basis: 'cycle' }
  const { results } = (await owner.post(`/programs/${id}/assign`, { client_ids: [anna.id], ...settings })).body
  expect(results[0].progressions_note).toContain('are set per week')
  // Week 2, day 3 counted from Monday the 10th is Thursday the 20th. The note of the program's
  // task has become the body of the message.
  expect((await owner.get(`/clients/${anna.id}/scheduled-activities`)).data).toMatchObject([
    { activity_type: 'photos', scheduled_date: '2025-03-10' },
    { activity_type: 'auto_message', scheduled_date: '2025-03-20', config_json: { body: 'Half way!' } },
  ])
  // Rest days are kept apart from the other tasks. The one on day 6 of week 1 falls on Sunday the
  // 16th and remembers which plan it came from.
  const { data: rest } = await owner.get(`/client-rest-days?client_id=${anna.id}`)
  expect(rest).toMatchObject([{ date: '2025-03-16', client_plan_id: results[0].client_plan_id }])
})

test('an assignment that is refused half way keeps no half plan', async () => {
  const { owner, store, anna, orgId } = inMarch()
  const base = await program(owner, { Build: [2, 'AB'] })
  const tag = (await owner.post('/tags', { org_id: orgId, name: 'Legs', category: 'workout' })).data
  // The tag sits on B, the second workout, so A has no reason to be refused and the failure comes
  // after the copying has begun.
  await owner.patch(`/workout-sessions/${base.phases[0].workouts[1].id}`, { tags_json: [tag.id] })
  // The second workout's tag is now another practice's, so copying it is refused.
  store.update(tags, tag.id, { org_id: 'elsewhere' })
  const { results } = (await owner.post(`/programs/${base.id}/assign`, { client_ids: [anna.id] })).body
  expect(results).toMatchObject([{ success: false }])
  // The list is empty, so the plan that was begun has been taken back together with what had been
  // copied before the refusal.
  expect((await owner.get(`/client-plans?client_id=${anna.id}`)).data).toEqual([])
})

test('other requests are served while a program is assigned to many', async () => {
  const { owner, anna, boris } = inMarch()
  const base = await program(owner, { Build: [2, 'AB'] })
  // The request is deliberately not awaited here: it has to be under way while the loop below
  // sends its own requests.
  const assigning = owner.post(`/programs/${base.id}/assign`, { client_ids: [anna.id, boris.id] })
  const counts = new Set<number>()
  while (!counts.has(2)) {
    // Giving way to the event loop lets the assignment go on between two looks. The loop ends once
    // both clients' plans are listed.
    await new Promise(setImmediate)
    counts.add((await owner.get('/client-plans')).data.length)
  }
  // Having seen exactly one plan proves that a request was answered between the two clients. If
  // the assignment held the server until its end, the count would go from 0 straight to 2.
  expect(counts).toContain(1)
  expect((await assigning).body.results).toMatchObject([{ success: true }, { success: true }])
})

test('a program of decades is not laid on the calendar', async () => {
  const { owner, anna, calendar } = inMarch()
  // Thirty phases of 52 weeks with a workout on seven days a week would come to about 30 * 52 * 7
  // = 10,920 sessions for one client.
  const years = Array.from({ length: 30 }, (_, year): [string, [number, string]] => [`Year ${year}`, [52, 'A']])
  const { id } = await program(owner, Object.fromEntries(years))
  const { body } = await owner.post(`/programs/${id}/assign`, { client_ids: [anna.id], days: [0, 1, 2, 3, 4, 5, 6] })
  // The length is refused as a failed entry for this client, as with other refusals of an
  // assignment, and the check after it makes sure that no part of the program was laid.
  expect(body.results).toMatchObject([{ success: false, error: expect.stringContaining('too long') }])
  expect(await calendar()).toEqual([])
})

test('changes of a running plan leave what is past, done or logged as it is, and what was missed comes again', async () => {
  const { owner, anna, at, calendar } = inMarch()
  const base = await program(owner, { Build: [2, 'AB'] })
  const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days: [1, 3] })
  const path = `/client-plans/${planId}`
  at('2025-03-10')
  const days: ClientSession[] = (await owner.get(`/clients/${anna.id}/client-sessions`)).data
  await owner.patch(`/client-sessions/${days[2]!.id}`, { status: 'completed' })

  const later = { start_date: '2025-03-17' }
  // The start moves by two weeks. The 12th is still ahead and moves, the 3rd and 5th were missed
  // and return, and the 10th, though it is today, is done and stays.
  expect((await owner.post(`${path}/change-start`, { ...later, preview: true })).data).toEqual({
    slots_to_move: 1,
    slots_to_leave: 0,
    slots_to_return: 2,
    slots_done: 1,
    weeks: 2,
  })
  // With preview set, the same request just counts. The calendar is still the one from before.
  expect(await calendar()).toEqual(['03-03 A', '03-05 B', '03-10 A', '03-12 B'])
  await owner.post(`${path}/change-start`, later)
  // The missed A and B come again on the 17th and 19th, and B of the 12th goes to the 26th. The
  // 24th stays free, because its A was done on the 10th.
  expect(await calendar()).toEqual(['03-03 A', '03-05 B', '03-10 A', '03-17 A', '03-19 B', '03-26 B'])

  const inOrder = { run_mode: 'in_order', sessions_per_week: 2, from_date: '2025-03-10' }
  // A plan that runs in order has no dates, so the three open days from the 17th on would leave
  // and none would be made. What is past or done isn't counted.
  expect((await owner.post(`${path}/run-mode`, { ...inOrder, preview: true })).data).toEqual({ created: 0, removed: 3 })
  await owner.post(`${path}/run-mode`, inOrder)
  expect(await calendar()).toEqual(['03-03 A', '03-05 B', '03-10 A'])
  expect(await planOf(owner, anna.id, planId)).toMatchObject({ run_mode: 'in_order', sessions_per_week: 2 })

  await owner.post(`${path}/run-mode`, { run_mode: 'calendar', days: [2], from_date: '2025-03-10' })
  // The plan now starts on the 17th and lasts two weeks, which have two Tuesdays, the 18th and
  // 25th. A was the last workout done, so the turn goes on with B.
  expect((await calendar()).slice(3)).toEqual(['03-18 B', '03-25 A'])
  expect(
    (await owner.post(`${path}/run-mode`, { run_mode: 'calendar', days: [2], from_date: '2025-03-01' })).status,
  ).toBe(422)

  // Archived: its coming days leave the calendar.
  await owner.patch(path, { end_date: '2025-03-09' })
  // The open days of the 18th and 25th are gone. The 10th lies after the new end as well but was
  // completed, so it stays.
  expect(await calendar()).toEqual(['03-03 A', '03-05 B', '03-10 A'])
})

test('put on other days, a program goes on after the workout that was done last', async () => {
  const { owner, anna, calendar } = inMarch()
  const base = await program(owner, { Build: [2, 'ABC'] })
  const inOrder = { start_date: '2025-03-03', run_mode: 'in_order', sessions_per_week: 3 }
  const planId = await assigned(owner, base.id, anna.id, inOrder)
  const [phase] = (await planOf(owner, anna.id, planId)).phases
  const [a] = (await owner.get(`/workout-sessions?program_phase_id=${phase.id}`)).data
  const log = { client_id: anna.id, client_plan_id: planId, workout_session_id: a.id, set_logs: [] }
  // The workout is logged without a day on the calendar, as is usual for a plan in order. The log
  // alone has to tell that A was done, and that it was done today.
  await owner.post('/workout-logs', { ...log, completed_at: `${TODAY}T08:00:00Z` })
  const onDays = (days: number[]) =>
    owner.post(`/client-plans/${planId}/run-mode`, { run_mode: 'calendar', days, from_date: TODAY })
  await onDays([3, 5])
  // Today is a Wednesday and among the chosen days, but a workout was already logged on it. The
  // first free day is Friday the 7th, and B follows the A that was done.
  expect(await calendar()).toEqual(['03-07 B', '03-12 C', '03-14 A'])

  const [b] = (await owner.get(`/clients/${anna.id}/client-sessions`)).data
  // B is brought forward to today and completed there, so the last workout done is now B and no
  // longer A.
  await owner.patch(`/client-sessions/${b.id}`, { scheduled_date: TODAY })
  await owner.patch(`/client-sessions/${b.id}`, { status: 'completed' })
  await onDays([4, 1])
  // The new days are Thursday and Monday. B stays on the day it was done, and C, A, B go on from
  // the 6th until the end of the second week.
  expect(await calendar()).toEqual(['03-05 B', '03-06 C', '03-10 A', '03-13 B'])
})

test('the calendar says what it lacks, and is filled on request', async () => {
  const { owner, orgId, anna, calendar } = inMarch()
  const base = await program(owner, { Build: [1, 'A'] })
  const planId = await assigned(owner, base.id, anna.id, { start_date: TODAY, days: [3] })
  const path = `/client-plans/${planId}`
  const [phase] = (await planOf(owner, anna.id, planId)).phases
  // The plan began on a Wednesday, yet its single week ends on Sunday the 9th. The guess for the
  // days is read off the calendar, which has just the one Wednesday.
  expect((await owner.get(`${path}/calendar-gaps`)).data).toEqual({
    empty_weeks: [],
    new_workouts: [],
    days_guess: [3],
    program_end: '2025-03-09',
  })

  // A start at the weekend leaves nothing to fill in that week.
  const long = await program(owner, { Long: [2, 'A'] })
  const saturday = await assigned(owner, long.id, anna.id, { start_date: '2025-03-08', days: [1] })
  expect((await owner.get(`/client-plans/${saturday}/calendar-gaps`)).data.empty_weeks).toEqual([])
  // This plan's days would mix with those of the first one in the calendar compared below, so it
  // is removed as soon as its gaps are checked.
  await owner.delete(`/client-plans/${saturday}`)

  // Nor does one that was archived in its first week.
  const ended = await assigned(owner, long.id, anna.id, { start_date: TODAY, days: [5] })
  await owner.patch(`/client-plans/${ended}`, { end_date: '2025-03-04' })
  expect((await owner.get(`/client-plans/${ended}/calendar-gaps`)).data.empty_weeks).toEqual([])
  await owner.delete(`/client-plans/${ended}`)

  await owner.patch(`${path}/phases/${phase.id}`, { duration_value: 3 })
  const b = { org_id: orgId, name: 'B', program_phase_id: phase.id }
  const { id } = (await owner.post('/workout-sessions', b)).data
  const gaps = (await owner.get(`${path}/calendar-gaps`)).data
  const span = { block_name: 'Build', from_week: 2, to_week: 3, from: '2025-03-10', to: '2025-03-23' }
  // Lengthening the phase adds no days by itself: weeks 2 and 3 show up as one span. B has no day
  // yet but isn't listed as new, since filling those weeks brings it in.
  expect(gaps).toMatchObject({ empty_weeks: [span], new_workouts: [], program_end: '2025-03-23' })

  const filled = await owner.post(`${path}/calendar-fill`, { fill_weeks: true, days: [1, 3] })
  expect(filled.data).toMatchObject({
    slots_created: 4,
    slots_replanned: 0,
    gaps: { empty_weeks: [], new_workouts: [] },
  })
  // Four days are made, two in each empty week. The turn goes on from the A of the first week, so
  // the 10th begins with B.
  expect(await calendar()).toEqual(['03-05 A', '03-10 B', '03-12 A', '03-17 B', '03-19 A'])

  await owner.post('/workout-sessions', { ...b, name: 'C' })
  // The four coming days are dealt anew in turns of three after A: B, C, A, B. The 10th had B
  // before and is left as it is, so three days change.
  expect((await owner.post(`${path}/calendar-fill`, { add_workouts: true })).data.slots_replanned).toBe(3)
  expect(await calendar()).toEqual(['03-05 A', '03-10 B', '03-12 C', '03-17 A', '03-19 B'])

  // The days of a deleted workout go to the others.
  await owner.delete(`/workout-sessions/${id}`)
  expect(await calendar()).toEqual(['03-05 A', '03-10 C', '03-12 A', '03-17 C', '03-19 A'])
})

test.each([
  [
    [2, 4, 0],
    ['03-18 A', '03-20 B', '03-23 C'],
  ],
  // Without its Sunday, and on other days, a week begins with its first workout.
  [
    [2, 4],
    ['03-18 A', '03-20 B'],
  ],
  [
    [1, 3, 6],
    ['03-17 A', '03-19 B', '03-22 C'],
  ],
])(
  'a week more goes on like those before, also after one whose last workout gave way: days %j',
  async (days, expected) => {
    const { owner, anna, calendar } = inMarch()
    const base = await program(owner, { Build: [2, 'ABC'] })
    const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days: [2, 4, 0] })
    const sessions: ClientSession[] = (await owner.get(`/clients/${anna.id}/client-sessions`)).data
    // The last C, on the 16th, is taken away, so the calendar now ends with B on the 13th. Just
    // counting on from there would begin the new week with C; the expected days begin with A.
    await owner.delete(`/client-sessions/${sessions.at(-1)!.id}`)
    const [phase] = (await planOf(owner, anna.id, planId)).phases
    await owner.patch(`/client-plans/${planId}/phases/${phase.id}`, { duration_value: 3 })
    await owner.post(`/client-plans/${planId}/calendar-fill`, { fill_weeks: true, days })
    // Entries begin with month and day, so comparing them as text puts them in order of date. An
    // entry such as "03-17 A" sorts after the bare "03-17" and is kept.
    expect((await calendar()).filter((day) => day >= '03-17')).toEqual(expected)
  },
)

test('a week more has two workouts on the day that had two, and begins with the first also after a week that is half over', async () => {
  const { owner, anna, at, calendar } = inMarch()
  const base = await program(owner, { Build: [1, 'ABC'] })
  const { id: phase_id, workouts } = base.phases[0]!
  // Indexed by workout: A and B share Monday, and C has Thursday. The week to be continued thus
  // has three workouts on two days.
  const onDay = [0, 0, 3]
  const schedule_json = workouts.map(({ id, name }: { id: string; name: string }, index: number) => {
    return { id: name, phase_id, workout_id: id, workout_name: name, week_index: 1, day_index: onDay[index] }
  })
  await owner.patch(`/programs/${base.id}`, { schedule_json })
  const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-03' })
  const [phase] = (await planOf(owner, anna.id, planId)).phases
  await owner.patch(`/client-plans/${planId}/phases/${phase.id}`, { duration_value: 3 })
  at('2025-03-12')
  await owner.post(`/client-plans/${planId}/calendar-fill`, { fill_weeks: true, days: [2, 5] })
  // Tuesday the 11th is over, and with it the place of A and B, so the running week gets just C on
  // Friday. The next week starts from the top, with A and B together on Tuesday and C on Friday.
  expect((await calendar()).slice(-4)).toEqual(['03-14 C', '03-18 A', '03-18 B', '03-21 C'])
})

test('a week more leaves out no day where weeks go from check-in to check-in, nor a workout for a day of rest', async () => {
  const { owner, anna, calendar } = inMarch()
  await owner.patch(`/clients/${anna.id}`, { week_display: 'checkin_to_checkin', check_in_day: 'Thursday' })
  const base = await program(owner, { Build: [1, 'ABC'] })
  const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-10', days: [1, 3, 5] })
  const [phase] = (await planOf(owner, anna.id, planId)).phases
  await owner.patch(`/client-plans/${planId}/phases/${phase.id}`, { duration_value: phase.duration_value + 1 })
  // The 24th is a Monday and one of the plan's training days, in the last of the weeks that are
  // filled below.
  await owner.post('/client-rest-days', { client_plan_id: planId, date: '2025-03-24' })
  // No days are sent, so the fill keeps to the weekdays the calendar already shows: Monday,
  // Wednesday and Friday.
  await owner.post(`/client-plans/${planId}/calendar-fill`, { fill_weeks: true })
  const secondWeek = ['03-17 A', '03-19 B', '03-21 C']
  // A gives way to the rest day and moves to Tuesday the 25th instead of being dropped, and B
  // keeps its Wednesday. With a check-in on Thursday a week closes on Wednesday, so nothing is
  // laid on Friday the 28th.
  expect(await calendar()).toEqual(['03-10 A', '03-12 B', '03-14 C', ...secondWeek, '03-25 A', '03-26 B'])
})

test('two workouts on three days go on in turns after a single week', async () => {
  const { owner, anna, calendar } = inMarch()
  const base = await program(owner, { Build: [1, 'AB'] })
  const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-10', days: [1, 3, 5] })
  const [phase] = (await planOf(owner, anna.id, planId)).phases
  await owner.patch(`/client-plans/${planId}/phases/${phase.id}`, { duration_value: 2 })
  await owner.post(`/client-plans/${planId}/calendar-fill`, { fill_weeks: true })
  // The first week is A, B, A. Repeating it as it stands would give ABAABA, with two A in a row;
  // the new week has to begin with B instead.
  expect((await calendar()).map((day) => day.slice(-1)).join('')).toBe('ABABAB')
})

test('later phases follow when one before them becomes longer or goes', async () => {
  const { owner, anna, calendar } = inMarch()
  const base = await program(owner, { Build: [1, 'A'], Peak: [1, 'B'] })
  const planId = await assigned(owner, base.id, anna.id, { start_date: TODAY, days: [3] })
  const path = `/client-plans/${planId}`
  const [build, peak] = (await planOf(owner, anna.id, planId)).phases
  const [b] = (await owner.get(`/workout-sessions?program_phase_id=${peak.id}`)).data
  const progressions = `${path}/progressions`
  // The key is the week within the whole plan. Peak is the second week, so its values are stored
  // under 2 and have to move when a phase before it changes.
  await owner.put(progressions, { workout_session_id: b.id, values: { 2: { row: { sets: '5' } } } })
  await owner.post(`${path}/fatigue`, { type: 'deload', duration: 1, start_date: '2025-03-12' })

  await owner.patch(`${path}/phases/${build.id}`, { duration_value: 2 })
  // Peak moves back by one week, from the 12th to the 19th. Build's new second week stays empty,
  // because a longer phase isn't filled without being asked.
  expect(await calendar()).toEqual(['03-05 A', '03-19 B'])
  // Values and deload were both tied to week 2 and now belong to week 3, so Peak is trained with
  // the same settings as before.
  expect((await owner.get(`${progressions}?workout_session_id=${b.id}`)).data.columns).toMatchObject([
    { label: 'W3', modifier_type: 'deload', overrides: { row: { sets: '5' } } },
  ])
  expect((await owner.get(`/clients/${anna.id}/training-timeline`)).data).toMatchObject({
    main_plan_id: planId,
    plans: [
      {
        program_end_date: '2025-03-23',
        blocks: [
          { name: 'Build', start_date: TODAY, end_date: '2025-03-16' },
          { name: 'Peak', start_date: '2025-03-17', end_date: '2025-03-23' },
        ],
        fatigue: [{ modifier_type: 'deload', start_date: '2025-03-17' }],
      },
    ],
  })
  await owner.delete(`${path}/phases/${build.id}`)
  // Build's A leaves with its phase. Peak becomes the first week, which begins on Wednesday the
  // 5th, and so B lands on that very day.
  expect(await calendar()).toEqual(['03-05 B'])
})

test('without a phase that is over or running, the next one loses nothing', async () => {
  const { owner, anna, at, calendar } = inMarch()
  const base = await program(owner, { Build: [1, 'A'], Peak: [2, 'B'], Test: [1, 'C'] })
  const planId = await assigned(owner, base.id, anna.id, { start_date: TODAY, days: [3] })
  const path = `/client-plans/${planId}`
  // The 19th lies in week 3 of the plan, Peak's second. After Build is removed, the same calendar
  // week must be found under the number 2.
  await owner.post(`${path}/fatigue`, { type: 'deload', duration: 1, start_date: '2025-03-19' })
  const [build, peak] = (await planOf(owner, anna.id, planId)).phases
  const days = ['03-12 B', '03-19 B', '03-26 C']
  at('2025-03-13')
  await owner.delete(`${path}/phases/${build.id}`)
  expect((await calendar()).slice(1)).toEqual(days)
  // Build's week is over, so its removal doesn't pull the later phases forward. The plan's start
  // moves to the 10th instead, and every coming workout keeps its day.
  expect(await planOf(owner, anna.id, planId)).toMatchObject({ start_date: '2025-03-10' })
  expect((await owner.get(`${path}/fatigue`)).data.entries).toMatchObject([{ weeks: [2] }])

  await owner.delete(`${path}/phases/${peak.id}`)
  // Peak is running, and the Wednesday of this week, the 12th, is already past. If Test began in
  // this week, its only C would be lost, so it begins on the 17th and C stands on the 19th.
  expect((await calendar()).slice(1)).toEqual(['03-12 B', '03-19 C'])
})

test('a phase is imported with its workouts; without a calendar of its own it asks for days', async () => {
  const { owner, anna, calendar } = inMarch()
  const base = await program(owner, { Build: [1, 'A'], Peak: [1, 'BC'] })
  const planId = await assigned(owner, base.id, anna.id, { start_date: TODAY, days: [3] })
  // The program was assigned with days given in the request and has no calendar itself, so the
  // import can't know on which weekdays to put B and C.
  const request = { program_id: base.id, phase_id: base.phases[1]!.id }
  const refused = await owner.post(`/client-plans/${planId}/import-phase`, request)
  expect([refused.status, refused.body.code]).toEqual([422, 'days_needed'])
  // The refusal comes without a trace: the plan still has its two phases and no half-imported
  // third.
  expect((await planOf(owner, anna.id, planId)).phases).toHaveLength(2)

  const imported = await owner.post(`/client-plans/${planId}/import-phase`, { ...request, days: [2, 4] })
  // The plan's two weeks end on Sunday the 16th, so the import occupies the week from the 17th,
  // with Tuesday the 18th and Thursday the 20th.
  expect(imported.data).toEqual({ workouts_copied: 2, slots_created: 2 })
  expect(await calendar()).toEqual(['03-05 A', '03-12 B', '03-18 B', '03-20 C'])

  // Behind the last phase, also when one before it is gone.
  const [build, peak] = (await planOf(owner, anna.id, planId)).phases
  await owner.delete(`/client-plans/${planId}/phases/${build.id}`)
  await owner.delete(`/client-plans/${planId}/phases/${peak.id}`)
  await owner.post(`/client-plans/${planId}/import-phase`, { ...request, phase_id: base.phases[0]!.id, days: [0] })
  // The order index is sent by the caller. Two phases are left, so 2 puts Test behind both.
  await owner.post(`/client-plans/${planId}/phases`, { name: 'Test', order_index: 2 })
  const phases: { name: string }[] = (await planOf(owner, anna.id, planId)).phases
  expect(phases.map((phase) => phase.name)).toEqual(['Peak', 'Build', 'Test'])
  // The imported Peak is now the plan's first week and lasts until the 9th. Build therefore gets
  // the week from the 10th, and day 0 means its Sunday, the 16th.
  expect((await calendar()).at(-1)).toBe('03-16 A')
})

test('an imported phase brings the same to a client as the whole program', async () => {
  const { owner, anna, boris } = inMarch()
  const base = await program(owner, { Prep: [1, ''], Build: [3, 'A'] })
  const [prep, build] = base.phases
  // Prep holds no workout; its part is to push Build to weeks 2 to 4. That way places, values and
  // fatigue inside Build carry numbers that don't start at 1.
  const [a] = build!.workouts
  const path = `/programs/${base.id}`
  const entry = (week_index: number) => ({ workout_id: a.id, phase_id: build!.id, week_index, day_index: 0 })
  await owner.patch(path, { schedule_json: [2, 3, 4].map((week) => ({ id: randomUUID(), ...entry(week) })) })
  await owner.put(`${path}/progressions`, { workout_session_id: a.id, values: { 3: { row: { 'metric1:reps': '6' } } } })
  await owner.post(`${path}/fatigue`, { type: 'taper', duration: 1, start_week: 1 })
  await owner.post(`${path}/fatigue`, { type: 'deload', duration: 1, start_week: 4, notes: 'Half of it' })
  const add = (activity_type: string, week_index: number, day_index: number, title: string, notes?: string) => {
    const phase_id = week_index === 1 ? prep!.id : build!.id
    // The title is the coach's short text and the note goes into the settings. What of the two
    // reaches the client depends on the kind of task, as the checks at the end show.
    const activity = { phase_id, activity_type, week_index, day_index, title, config_json: { notes } }
    return owner.post(`${path}/activities`, activity)
  }
  await add('auto_message', 1, 1, 'Only in Prep')
  await add('rest_day', 2, 2, 'Travel')
  await add('cardio', 3, 3, '30 min bike', 'Stop if your knee hurts.')
  await add('cardio', 3, 3, 'Sauna')
  await add('auto_message', 4, 4, 'For the coach', 'Easy week!')

  const start_date = '2025-03-10'
  const ofBoris = await assigned(owner, base.id, boris.id, { start_date })
  const ofAnna = (await owner.post('/client-plans', { client_id: anna.id, start_date })).data.id
  // One week of her own stands in for Prep, so that the imported Build falls on the same dates for
  // Anna as it does for Boris, from the 17th on.
  await owner.post(`/client-plans/${ofAnna}/phases`, { name: 'Own', duration_value: 1 })
  await owner.post(`/client-plans/${ofAnna}/import-phase`, { program_id: base.id, phase_id: build!.id })

  const from = '2025-03-17'
  // Collects all that one client has of Build: phase, tasks, rest days, fatigue, days and values.
  // Ids differ between the two plans, so they are left out or blanked, and fatigue that begins in
  // week 1 is dropped because it belongs to Prep.
  const broughtTo = async (clientId: string, planId: string) => {
    const list = async (query: string) => (await owner.get(query)).data
    const phase = (await planOf(owner, clientId, planId)).phases[1]
    const [workout] = await list(`/workout-sessions?program_phase_id=${phase.id}`)
    const tasks: ScheduledActivity[] = await list(`/clients/${clientId}/scheduled-activities?from=${from}`)
    const rest: RestDay[] = await list(`/client-rest-days?client_id=${clientId}`)
    const { entries } = await list(`/client-plans/${planId}/fatigue`)
    const days: ClientSession[] = await list(`/clients/${clientId}/client-sessions`)
    return {
      phase: [phase.name, phase.duration_value],
      tasks: tasks.map((one) => [one.activity_type, one.scheduled_date, one.status, one.config_json]),
      rest: rest.map(({ date, reason }) => [date, reason]),
      fatigue: entries.flatMap((one: { weeks: number[] }) => (one.weeks[0]! > 1 ? { ...one, id: '' } : [])),
      days: days.map((one) => [one.scheduled_date, one.metadata_json]),
      loads: (await list(`/client-plans/${planId}/progressions?workout_session_id=${workout.id}`)).columns,
    }
  }
  const brought = await broughtTo(anna.id, ofAnna)
  expect(brought).toEqual(await broughtTo(boris.id, ofBoris))
  // For cardio the title comes first and the note on a new line below it; without a note the title
  // stands alone. A message consists of its note, and its title, meant for the coach, isn't part
  // of the body.
  expect(brought.tasks.map(([, , , config]) => config)).toMatchObject([
    { note_text: '30 min bike\nStop if your knee hurts.' },
    { note_text: 'Sauna' },
    { body: 'Easy week!' },
  ])
  // Day 2 of week 2 is Wednesday the 19th, and the title of the rest day has become its reason. Of
  // the fatigue, the deload with its note is left.
  expect([brought.rest, brought.fatigue]).toMatchObject([[['2025-03-19', 'Travel']], [{ notes: 'Half of it' }]])
  // What belongs to another phase stays there.
  expect((await owner.get(`/client-plans/${ofAnna}/fatigue`)).data.entries).toHaveLength(1)
})

test('empty weeks are offered the days on which their phase trains', async () => {
  const { owner, anna } = inMarch()
  const base = await program(owner, { Build: [3, 'A'], Peak: [2, 'B'] })
  const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days: [1, 3, 5] })
  const path = `/client-plans/${planId}`
  const [build] = (await planOf(owner, anna.id, planId)).phases
  const [a] = (await owner.get(`/workout-sessions?program_phase_id=${build.id}`)).data
  // Build's A is moved to Tuesday and Thursday, while Peak goes on training on Monday, Wednesday
  // and Friday. The plan now has two different sets of weekdays.
  const rotation = { phase_id: build.id, workout_ids: [a.id], days: [2, 4], from_week: 1, to_week: 3 }
  await owner.post(`${path}/rotate`, rotation)
  await owner.patch(`${path}/phases/${build.id}`, { duration_value: 4 })
  // The empty week is Build's fourth, so Build's own days are offered and not those of Peak, which
  // come next on the calendar.
  expect((await owner.get(`${path}/calendar-gaps`)).data.days_guess).toEqual([2, 4])
})

test('rotating places workouts as previewed, from today on and around rest days', async () => {
  const { owner, anna, at, calendar } = inMarch()
  const base = await program(owner, { Build: [2, 'ABC'] })
  const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days: [1] })
  const path = `/client-plans/${planId}`
  const [phase] = (await planOf(owner, anna.id, planId)).phases
  const [a, b] = (await owner.get(`/workout-sessions?program_phase_id=${phase.id}`)).data
  at('2025-03-05')
  const rest = { client_plan_id: planId, client_id: anna.id, date: '2025-03-10', reason: null }
  await owner.post('/client-rest-days', rest)
  // Sending the same rest day again must not store it twice; the list below has one entry.
  await owner.post('/client-rest-days', rest)
  expect((await owner.get(`/client-rest-days?client_plan_id=${planId}`)).data).toHaveLength(1)
  // B stood on the rest day, the 10th, and has moved on to the next day.
  expect(await calendar()).toEqual(['03-03 A', '03-11 B'])

  const rotation = { phase_id: phase.id, days: [1, 3], from_week: 1, to_week: 2, replace: true }
  const placed = await owner.post(`${path}/rotate`, { ...rotation, workout_ids: [a.id, b.id] })
  expect(placed.data).toEqual({ slots_created: 2 })
  // The places from Monday the 3rd on are A, B, A, B. The 3rd is past and keeps its A, the 10th is
  // a rest day, so both places for A fall away. Two B are laid, and the earlier B of the 11th is
  // replaced.
  expect(await calendar()).toEqual(['03-03 A', '03-05 B', '03-12 B'])
  expect((await owner.post(`${path}/rotate`, { ...rotation, workout_ids: ['gone'] })).status).toBe(422)
  // A span of 20,000 weeks is turned down by a fixed limit, with an error for to_week.
  const endless = await owner.post(`${path}/rotate`, { ...rotation, workout_ids: [a.id], to_week: 20_000 })
  expect(endless.body.errors).toEqual({ to_week: ['At most 520 weeks.'] })

  await owner.delete(`/client-rest-days/by-date?client_plan_id=${planId}&date=2025-03-10`)
  expect((await owner.get(`/client-rest-days?client_id=${anna.id}`)).data).toEqual([])
})

test('a past plan runs again from a new start, and its earlier days stay', async () => {
  const { owner, anna, at, calendar } = inMarch()
  const base = await program(owner, { Build: [1, 'AB'] })
  const a = base.phases[0]!.workouts[0]
  const row = { id: 'row', exerciseId: 'squat' }
  const groups = [{ id: 'g', type: 'single', exercises: [row] }]
  await owner.patch(`/workout-sessions/${a.id}`, { content_json: { sections: [{ id: 's', name: 'S', groups }] } })
  const values = { 1: { row: { sets: '5' } } }
  // By cycle, the key 1 means the first time through the workouts and not the first week of the
  // plan. The values for A are therefore due again whenever a run begins.
  await owner.patch(`/programs/${base.id}`, { progression_basis: 'cycle' })
  await owner.put(`/programs/${base.id}/progressions`, { workout_session_id: a.id, values })
  const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days: [1, 4] })
  at('2025-04-01')
  await owner.patch(`/client-plans/${planId}`, { end_date: '2025-03-09' })
  const again = await owner.post(`/client-plans/${planId}/reactivate`, {
    start_date: '2025-04-07',
    run_mode: 'calendar',
  })
  expect(again.data.slots_created).toBe(2)
  // The days of March stay as a record of the first run. The new run has the same weekdays, Monday
  // and Thursday, without their being sent again.
  expect(await calendar()).toEqual(['03-03 A', '03-06 B', '04-07 A', '04-10 B'])
  expect(await planOf(owner, anna.id, planId)).toMatchObject({ end_date: null, is_main: true })

  // The first cycle is that of the new run.
  const { data } = await owner.get(`/clients/${anna.id}/client-sessions?from=2025-04-07`)
  // A already stood on the calendar once, in March. If that counted, this would be cycle 2, for
  // which there are no values, and the overrides would be missing.
  expect(data[0].metadata_json.overrides).toEqual({ row: { sets: '5' } })
})

test('asked again after a lost answer, a program is given, copied and reactivated once', async () => {
  const { owner, stranger, anna, boris, at, calendar } = inMarch()
  const base = await program(owner, { Build: [2, 'AB'] })
  const task = { phase_id: base.phases[0]!.id, activity_type: 'auto_message', config_json: { notes: 'Half way!' } }
  await owner.post(`/programs/${base.id}/activities`, { ...task, week_index: 2, day_index: 2 })
  const messages = async () => (await owner.get(`/clients/${anna.id}/scheduled-activities`)).data.length
  // The caller chooses the plan ids before sending. A second try carries the same ids, and by them
  // the server can tell a repetition from a new wish.
  const [annas, boriss] = [randomUUID(), randomUUID()]
  const give = (client_ids: string[], client_plan_ids: string[]) =>
    owner.post(`/programs/${base.id}/assign`, { client_ids, client_plan_ids, start_date: '2025-03-10', days: [1, 4] })
  // This stands for the request whose answer was lost: Anna's plan is made, and Boris isn't in it
  // yet.
  await give([anna.id], [annas])
  // Boris was not reached by the first try.
  expect((await give([anna.id, boris.id], [annas, boriss])).body.results).toEqual([
    { client_id: anna.id, success: true, client_plan_id: annas },
    { client_id: boris.id, success: true, client_plan_id: boriss },
  ])
  // The second request reported success for Anna too, but her four days and one message exist once
  // and not twice.
  expect([await calendar(), await messages()]).toEqual([['03-10 A', '03-13 B', '03-17 A', '03-20 B'], 1])

  // Another organisation's id is refused like any that is taken.
  const theirs = (await stranger.post('/programs', { org_id: stranger.orgId, name: 'Theirs' })).data.id
  expect((await give([anna.id], [theirs])).body.results).toMatchObject([{ success: false }])

  // From a start in the past on: the days before today are there already at the second try.
  await owner.patch(`/client-plans/${annas}`, { end_date: '2025-03-09' })
  at('2025-04-03')
  const again = { start_date: '2025-03-31', run_mode: 'calendar' }
  for (const _ of ['lost', 'heard']) {
    // The answer is the same both times, four days, although 31 March lies before today, 3 April.
    // The calendar checked after it would show doubled days if the second try laid them again.
    expect((await owner.post(`/client-plans/${annas}/reactivate`, again)).data.slots_created).toBe(4)
    expect([await calendar(), await messages()]).toEqual([['03-31 A', '04-03 B', '04-07 A', '04-10 B'], 1])
  }
})

test('an earlier start puts nothing into the past, and a later one nothing before it', async () => {
  const { owner, anna, calendar } = inMarch()
  const base = await program(owner, { Build: [3, 'AB'] })
  const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-10', days: [1, 4] })
  const path = `/client-plans/${planId}/change-start`
  // Moved by hand and back, it is no program that is laid anew as a whole.
  const last = (await owner.get(`/clients/${anna.id}/client-sessions`)).data.at(-1).id
  for (const day of ['28', '27']) await owner.patch(`/client-sessions/${last}`, { scheduled_date: `2025-03-${day}` })
  // The last day went to the 28th and back, so the dates look as they did, but the plan has been
  // touched by hand and its days are moved one by one.
  expect(await calendar()).toEqual(['03-10 A', '03-13 B', '03-17 A', '03-20 B', '03-24 A', '03-27 B'])

  // A Thursday in the same week: Monday's workout moves to the next free day.
  const later = { start_date: '2025-03-13' }
  // The new start is in the same calendar week, so the shift is 0 weeks. Just the 10th lies before
  // it and has to move.
  expect((await owner.post(path, { ...later, preview: true })).data).toEqual({
    slots_to_move: 1,
    slots_to_leave: 0,
    slots_to_return: 0,
    slots_done: 0,
    weeks: 0,
  })
  await owner.post(path, later)
  // The 13th is taken by B, so A goes to the 14th and now comes after B. The other days stay where
  // they are.
  expect(await calendar()).toEqual(['03-13 B', '03-14 A', '03-17 A', '03-20 B', '03-24 A', '03-27 B'])

  // Two weeks earlier than that, most of the first week is over.
  const earlier = { start_date: '2025-02-24' }
  // Moved back by two weeks, the 13th, 14th and 17th would fall on 27 and 28 February and 3 March.
  // All three are before today, the 5th, so they leave instead of being laid into the past.
  expect((await owner.post(path, { ...earlier, preview: true })).data).toEqual({
    slots_to_move: 3,
    slots_to_leave: 3,
    slots_to_return: 0,
    slots_done: 0,
    weeks: -2,
  })
  await owner.post(path, earlier)
  // The three that remain went back by 14 days each: the 20th to the 6th, the 24th to the 10th and
  // the 27th to the 13th.
  expect(await calendar()).toEqual(['03-06 B', '03-10 A', '03-13 B'])
})

test('a later start makes a pause: what was done counts for its week, and a copy has the whole program', async () => {
  const { owner, anna, at, calendar } = inMarch()
  const base = await program(owner, { Build: [3, 'AB'] })
  const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days: [1, 4] })
  const path = `/client-plans/${planId}`
  at('2025-03-08')
  // Marks what lies before the 8th as done, which is A and B of the first week. With that the
  // whole first week is finished when the start is moved.
  for (const { id, scheduled_date } of (await owner.get(`/clients/${anna.id}/client-sessions`)).data as ClientSession[])
    if (scheduled_date < '2025-03-08') await owner.patch(`/client-sessions/${id}`, { status: 'completed' })
  await owner.post(`${path}/change-start`, { start_date: '2025-03-17' })
  // The week from the 17th is week 1 again, and both its workouts are done, so it stays free. Week
  // 2 follows on the 24th and week 3 on the 31st.
  expect(await calendar()).toEqual(['03-03 A', '03-06 B', '03-24 A', '03-27 B', '03-31 A', '04-03 B'])
  // The free week from the 17th must not be offered for filling, since its workouts were done
  // before the pause.
  expect((await owner.get(`${path}/calendar-gaps`)).data.empty_weeks).toEqual([])
  await owner.post(`${path}/duplicate`, { start_date: '2025-05-05', run_mode: 'calendar' })
  // The copy is laid from the whole program, so it has all six days in a row, with the two that
  // were done and without the pause.
  expect((await calendar()).slice(6)).toEqual(['05-05 A', '05-08 B', '05-12 A', '05-15 B', '05-19 A', '05-22 B'])
})

test('a copy, a program that runs again and an imported phase name the workouts for which no day is left', async () => {
  const { owner, anna } = inMarch()
  const base = await program(owner, { Test: [1, 'ABCD'] })
  const path = `/client-plans/${await assigned(owner, base.id, anna.id, { start_date: '2025-03-10', days: [1, 2, 4, 5] })}`
  const missing = async (action: string, settings: object) =>
    (await owner.post(`${path}/${action}`, settings)).data.without_day
  const monday = { start_date: '2025-04-07' }
  // Two days in the only week take A and B. C and D find no place before its end and are named, so
  // the coach can act on it.
  expect(await missing('duplicate', { ...monday, days: [1, 3] })).toEqual(['C', 'D'])
  // A plan in order needs no dates, so there is nothing to report, and the field is absent rather
  // than an empty list.
  expect(await missing('duplicate', { ...monday, run_mode: 'in_order' })).toBeUndefined()
  // Without new days the copy keeps the four places of the plan it is made from, and from a Monday
  // on all of them fit.
  expect(await missing('duplicate', { ...monday, run_mode: 'calendar' })).toBeUndefined()
  // On Friday, Saturday and Sunday.
  expect(await missing('reactivate', { start_date: '2025-04-25', run_mode: 'calendar' })).toHaveLength(1)
  const phase = { program_id: base.id, phase_id: base.phases[0]!.id }
  // The import is held to the same rule: three days for four workouts leave D over.
  expect(await missing('import-phase', { ...phase, days: [1, 2, 3] })).toEqual(['D'])
})

test('an archived program comes back whole, with all that it brought along', async () => {
  const { owner, anna, at, calendar } = inMarch()
  const base = await program(owner, { Build: [3, 'AB'] })
  const say = { phase_id: base.phases[0]!.id, activity_type: 'auto_message', config_json: { notes: 'Half way!' } }
  await owner.post(`/programs/${base.id}/activities`, { ...say, week_index: 2, day_index: 2 })
  await owner.post(`/programs/${base.id}/activities`, {
    phase_id: say.phase_id,
    activity_type: 'rest_day',
    week_index: 3,
    day_index: 0,
  })
  const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days: [1, 4] })
  const path = `/client-plans/${planId}`
  const messages = async () =>
    (await owner.get(`/clients/${anna.id}/scheduled-activities`)).data.map(
      (one: { scheduled_date: string }) => one.scheduled_date,
    )
  // The rest day of week 3 falls on Monday the 17th, so that week has one training day left, the
  // 20th. A takes it and the second workout is dropped, which makes five days and not six.
  expect(await calendar()).toEqual(['03-03 A', '03-06 B', '03-10 A', '03-13 B', '03-20 A'])
  expect(await messages()).toEqual(['2025-03-12'])

  at('2025-03-07')
  await owner.patch(path, { end_date: '2025-03-06' })
  expect([await calendar(), await messages()]).toEqual([['03-03 A', '03-06 B'], []])
  // Two days are left on the calendar, yet the plan still reports the five it was laid with.
  // Copying and reactivating below depend on this memory.
  expect((await owner.get(`${path}/run-info`)).data.calendar_workouts).toBe(5)

  const copy = await owner.post(`${path}/duplicate`, { start_date: '2025-05-05', run_mode: 'calendar' })
  expect(copy.data.slots_created).toBe(5)
  // Week 2, day 2 is nine days after the start: 5 May gives 14 May. The copy has the message
  // although it was already gone from the archived plan.
  expect(await messages()).toEqual(['2025-05-14'])
  await owner.delete(`/client-plans/${copy.data.client_plan_id}`)
  expect(await messages()).toEqual([])

  const again = await owner.post(`${path}/reactivate`, { start_date: '2025-03-31', run_mode: 'calendar' })
  expect(again.data.slots_created).toBe(5)
  // The rest day comes back too: it now falls on Monday, 14 April, which leaves A on the 17th as
  // the single workout of the last week.
  expect((await calendar()).slice(2)).toEqual(['03-31 A', '04-03 B', '04-07 A', '04-10 B', '04-17 A'])
  expect(await messages()).toEqual(['2025-04-09'])

  // All of it follows the start, and leaves with the phase's last weeks.
  await owner.post(`${path}/change-start`, { start_date: '2025-04-07' })
  expect(await messages()).toEqual(['2025-04-16'])
  const [phase] = (await planOf(owner, anna.id, planId)).phases
  await owner.patch(`${path}/phases/${phase.id}`, { duration_value: 1 })
  // Of three weeks one is left. The days of the other two go without being asked, and with them
  // the message, which belonged to week 2.
  expect([(await calendar()).slice(2), await messages()]).toEqual([['04-07 A', '04-10 B'], []])
})

test('cardio that was missed comes again with its week, once, and not after the coach has removed it', async () => {
  const { owner, anna, at } = inMarch()
  const base = await program(owner, { Build: [3, 'A'] })
  // Day 5 is a Saturday, so the rides stand on the 8th, 15th and 22nd of March. Each has its own
  // note and belongs to a certain week.
  const run = { phase_id: base.phases[0]!.id, activity_type: 'cardio', day_index: 5 }
  for (const week_index of [1, 2, 3]) {
    const config_json = { notes: `Ride ${week_index}` }
    await owner.post(`/programs/${base.id}/activities`, { ...run, week_index, config_json })
  }
  const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days: [1] })
  const planned = async () => (await owner.get(`/clients/${anna.id}/scheduled-activities`)).data
  const days = async () => (await planned()).map((one: ScheduledActivity) => one.scheduled_date.slice(5))
  const start = (start_date: string) => owner.post(`/client-plans/${planId}/change-start`, { start_date })
  const [first] = await planned()
  await owner.patch(`/scheduled-activities/${first.id}`, { status: 'completed' })

  // Ill in the second week.
  at('2025-03-17')
  await start('2025-03-10')
  // Week 1 was done on the 8th and isn't laid again on the 15th. The entry there is the missed
  // ride of week 2, which stays as a record and comes again on the 22nd; week 3 goes to the 29th.
  expect(await days()).toEqual(['03-08', '03-15', '03-22', '03-29'])
  await start('2025-03-17')
  // Another week later, the ride of week 2 moves from the 22nd to the 29th. The missed one on the
  // 15th is not taken for a reason to add a third.
  expect(await days()).toEqual(['03-08', '03-15', '03-29', '04-05'])
  // The entry at index 2 is the ride of week 2 on the 29th, the one that had come again. Removing
  // it is a decision the next change has to respect.
  await owner.delete(`/scheduled-activities/${(await planned())[2].id}`)
  await start('2025-03-10')
  // Week 2 would now fall on the 22nd, but it was removed and stays away, even though the missed
  // entry of the 15th is still there. Week 3 moves back to the 29th.
  expect(await days()).toEqual(['03-08', '03-15', '03-29'])
})

test('cardio that was skipped ahead keeps none off its day when its week moves, and stands there once when that is back', async () => {
  const { owner, anna, at } = inMarch()
  const base = await program(owner, { Build: [3, 'A'] })
  const ride = { phase_id: base.phases[0]!.id, activity_type: 'cardio', day_index: 5, config_json: { notes: 'Ride' } }
  for (const week_index of [1, 2, 3]) await owner.post(`/programs/${base.id}/activities`, { ...ride, week_index })
  const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days: [1] })
  const planned = async (): Promise<ScheduledActivity[]> =>
    (await owner.get(`/clients/${anna.id}/scheduled-activities`)).data
  at('2025-03-12')
  // The ride of week 2, on the 15th, is skipped three days ahead, while the 8th was simply missed.
  await owner.patch(`/scheduled-activities/${(await planned())[1]!.id}`, { status: 'skipped' })
  // After the first move the 15th has two entries: the skipped ride of week 2, and that of week 1
  // which comes again there. Week 2 itself comes on the 22nd. Back at the old start the 15th has
  // one, and the round is made twice to show that nothing piles up.
  for (const [start_date, expected] of [
    ['2025-03-10', ['03-08', '03-15', '03-15', '03-22', '03-29']],
    ['2025-03-03', ['03-08', '03-15', '03-22']],
    ['2025-03-17', ['03-08', '03-15', '03-22', '03-29', '04-05']],
    ['2025-03-03', ['03-08', '03-15', '03-22']],
  ] as const) {
    await owner.post(`/client-plans/${planId}/change-start`, { start_date })
    expect((await planned()).map((one) => one.scheduled_date.slice(5))).toEqual(expected)
  }
})

test('a program that is given in its middle brings the messages from today on', async () => {
  const { owner, anna, server, at } = inMarch()
  const base = await program(owner, { Build: [4, 'A'] })
  for (const week_index of [1, 2, 4]) {
    const message = { activity_type: 'auto_message', config_json: { notes: `Week ${week_index}` } }
    await owner.post(`/programs/${base.id}/activities`, {
      ...message,
      phase_id: base.phases[0]!.id,
      week_index,
      day_index: 0,
    })
  }
  const id = await assigned(owner, base.id, anna.id, { start_date: '2025-02-17', days: [1] })
  // Weeks 1 and 2 began before today, the 5th. Their messages are kept as skipped, with the
  // reason, so the client isn't sent old texts on the first day. Week 4 begins on the 10th and is
  // still to come.
  expect((await owner.get(`/clients/${anna.id}/scheduled-activities`)).data).toMatchObject([
    { scheduled_date: '2025-02-17', status: 'skipped', unsent_because: 'before_program' },
    { scheduled_date: '2025-02-24', status: 'skipped' },
    { scheduled_date: '2025-03-10', status: 'pending' },
  ])
  // The start was a slip: all weeks lie ahead again.
  const path = `/client-plans/${id}/change-start`
  // With the new start no week is over any more, so the two skipped messages have to be pending
  // again, on the 10th and 17th.
  await owner.post(path, { start_date: '2025-03-10' })
  const coming = (scheduled_date: string) => ({ scheduled_date, status: 'pending' })
  const planned = async () => (await owner.get(`/clients/${anna.id}/scheduled-activities`)).data
  expect(await planned()).toMatchObject(['2025-03-10', '2025-03-17', '2025-03-31'].map(coming))

  // What a pause kept back comes with its week too, and what the client got stays.
  const onDay = (day: string) => deliverDueMessages(server.jobContext(new Date(`${day}T10:00:00Z`)))
  await onDay('2025-03-10')
  await owner.patch(`/clients/${anna.id}`, { status: 'paused' })
  // The message of the 17th is due, but the client is paused, so it isn't sent. This is the one
  // that has to come again after the start is moved.
  await onDay('2025-03-18')
  at('2025-03-25')
  await owner.patch(`/clients/${anna.id}`, { status: 'active' })
  await owner.post(path, { start_date: '2025-03-24' })
  // Week 1 was delivered on the 10th and stays there. From 24 March on, week 2 falls on the 31st
  // and week 4 on 14 April.
  expect(await planned()).toMatchObject([
    { scheduled_date: '2025-03-10', status: 'completed' },
    ...['2025-03-31', '2025-04-14'].map(coming),
  ])
})

test('a cardio workout with a fixed day stands on it until the program ends, outside the rotation', async () => {
  const { owner, orgId, anna, calendar } = inMarch()
  const base = await program(owner, { Build: [2, 'A'] })
  const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days: [1] })
  const path = `/client-plans/${planId}`
  const ride = { org_id: orgId, name: 'Ride', workout_type: 'cardio', client_plan_id: planId }
  const { id } = (await owner.post('/workout-sessions', ride)).data
  // A cardio workout that belongs to the plan and not to a phase has no place on the calendar
  // until a fixed day is chosen for it.
  expect(await calendar()).toEqual(['03-03 A', '03-10 A'])
  const onDay = (dayOfWeek: number) =>
    owner.patch(`/workout-sessions/${id}`, { content_json: { scheduling: { mode: 'day', dayOfWeek } } })

  // Monday is over this week.
  await onDay(1)
  // The ride may stand on a day that already has a workout, so the 10th now holds both. Monday the
  // 3rd is past and gets none.
  expect(await calendar()).toEqual(['03-03 A', '03-10 A', '03-10 Ride'])
  await onDay(5)
  // A new fixed day replaces the old places. Friday is still ahead in this week, so the 7th is
  // used as well as the 14th.
  expect(await calendar()).toEqual(['03-03 A', '03-07 Ride', '03-10 A', '03-14 Ride'])
  // The rides are counted neither among the plan's workouts nor among its weekdays. Otherwise
  // filling empty weeks would offer Friday for A.
  expect((await owner.get(`${path}/run-info`)).data).toMatchObject({ calendar_workouts: 2, days_guess: [1] })

  const [phase] = (await planOf(owner, anna.id, planId)).phases
  await owner.patch(`${path}/phases/${phase.id}`, { duration_value: 3 })
  // The ride follows a longer program at once, without a request to fill the calendar. A has no
  // day in the third week yet.
  expect((await calendar()).at(-1)).toBe('03-21 Ride')
  const rest = { client_plan_id: planId, date: '2025-03-21', reason: null }
  await owner.post('/client-rest-days', rest)
  // On a rest day the ride is dropped and not pushed to the next day, since it is bound to its
  // weekday.
  expect((await calendar()).at(-1)).toBe('03-14 Ride')
  await owner.delete(`/client-rest-days/by-date?client_plan_id=${planId}&date=${rest.date}`)

  // What the coach removed or moved to another week doesn't come back with the next change of the program.
  const rides = (await owner.get(`/clients/${anna.id}/client-sessions?source_workout_session_id=${id}`)).data
  await owner.delete(`/client-sessions/${rides[1].id}`)
  await owner.patch(`/client-sessions/${rides[0].id}`, { scheduled_date: '2025-03-15' })
  await owner.patch(`${path}/phases/${phase.id}`, { duration_value: 4 })
  // The fourth week adds the 28th. The 14th was removed and the 7th moved to the 15th, and neither
  // comes back on its old Friday. The 21st is there again because its rest day was deleted.
  expect((await calendar()).filter((day) => day.endsWith('Ride'))).toEqual(['03-15 Ride', '03-21 Ride', '03-28 Ride'])
  await owner.patch(`/workout-sessions/${id}`, {
    content_json: { scheduling: { mode: 'frequency', timesPerWeek: 2 } },
  })
  // With a number of times per week in place of a weekday, the ride has no fixed days, so all its
  // dates leave, also the one moved by hand.
  expect(await calendar()).toEqual(['03-03 A', '03-10 A'])
})

test('workouts are rotated inside their phase, and only on a calendar', async () => {
  const { owner, anna } = inMarch()
  const base = await program(owner, { Build: [2, 'A'], Peak: [1, 'B'] })
  const planId = await assigned(owner, base.id, anna.id, { start_date: TODAY, days: [1] })
  const path = `/client-plans/${planId}`
  const [phase] = (await planOf(owner, anna.id, planId)).phases
  const [a] = (await owner.get(`/workout-sessions?program_phase_id=${phase.id}`)).data
  const rotation = { phase_id: phase.id, workout_ids: [a.id], days: [3], from_week: 1 }
  // Build ends with week 2 and week 3 belongs to Peak. A span that reaches into the next phase is
  // refused as a whole, not cut short.
  expect((await owner.post(`${path}/rotate`, { ...rotation, to_week: 3 })).body.errors).toEqual({
    from_week: ['Build has the weeks 1 to 2.'],
  })
  await owner.post(`${path}/run-mode`, { run_mode: 'in_order', sessions_per_week: 2, from_date: TODAY })
  // In order there are no dates to rotate over. The message tells the coach to switch the plan
  // first.
  expect((await owner.post(`${path}/rotate`, { ...rotation, to_week: 2 })).body.message).toContain('Switch it')

  const hasValues = async () => (await owner.get(`${path}/run-info`)).data.basis_values
  expect(await hasValues()).toBe(false)
  await owner.put(`${path}/progressions`, { workout_session_id: a.id, values: { 1: { row: { sets: '5' } } } })
  expect(await hasValues()).toBe(true)
  await owner.delete(`/workout-sessions/${a.id}`)
  // The values belonged to A and go with it, so the plan no longer has anything that depends on
  // its basis.
  expect(await hasValues()).toBe(false)
  await owner.post(`${path}/fatigue`, { type: 'deload', duration: 1, start_date: '2025-03-12' })
  // A deload counts as well: it is tied to weeks, so the plan has something that depends on the
  // basis even without values for a workout.
  expect(await hasValues()).toBe(true)
})

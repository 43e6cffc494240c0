import { expect, test } from 'vitest'
import type { ClientPlanPhase, ClientSession } from '@/lib/client-training/records'
import { assigned, inMarch, planOf, program } from '../../testing/programs'
import { clientSessions } from './records'

/** Anna's program from Monday 3 March, on Mondays and Thursdays, as it stands on another day. */
async function running(today: string, phases: Record<string, [weeks: number, letters: string]>, days = [1, 4]) {
  const people = inMarch()
  const { owner, anna, at, calendar } = people
  const base = await program(owner, phases)
  const message = { activity_type: 'auto_message', config_json: { notes: 'Half way!' }, week_index: 2, day_index: 2 }
  await owner.post(`/programs/${base.id}/activities`, { ...message, phase_id: base.phases[0]!.id })
  at('2025-03-03')
  const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days })
  at(today)
  const path = `/client-plans/${planId}`
  const plan = () => planOf(owner, anna.id, planId)
  const stored: ClientPlanPhase[] = (await plan()).phases
  const phase = (name: string) => `${path}/phases/${stored.find((one) => one.name === name)!.id}`
  return {
    ...people,
    path,
    plan,
    phase,
    last: (name: string, duration_value: number) => owner.patch(phase(name), { duration_value }),
    rest: (date: string) => owner.post('/client-rest-days', { client_plan_id: planId, date }),
    start: (start_date: string) => owner.post(`${path}/change-start`, { start_date }),
    /** Skips the workouts of these days, or takes that back. */
    mark: async (mark: 'skip' | 'unskip', ...days: string[]) => {
      const found: ClientSession[] = (await owner.get(`/clients/${anna.id}/client-sessions`)).data
      for (const { id, scheduled_date } of found)
        if (days.includes(scheduled_date.slice(5))) await owner.post(`/client-sessions/${id}/${mark}`)
    },
    /** The client leaves out what is skipped so far. */
    skippedByClient: () => {
      for (const { id } of people.store.list(clientSessions, { client_id: anna.id, status: 'skipped' }))
        people.store.update(clientSessions, id, { skipped_by: 'client' })
    },
    move: async (from: string, scheduled_date: string) => {
      const found: ClientSession[] = (await owner.get(`/clients/${anna.id}/client-sessions`)).data
      const { id } = found.find((one) => one.scheduled_date === from)!
      await owner.patch(`/client-sessions/${id}`, { scheduled_date })
    },
    coming: async () => (await calendar()).filter((day) => day >= today.slice(5)),
    gaps: async () => (await owner.get(`${path}/calendar-gaps`)).data,
    runMode: (from_date: string, mode: { days: number[] } | { sessions_per_week: number }) =>
      owner.post(`${path}/run-mode`, { run_mode: 'days' in mode ? 'calendar' : 'in_order', from_date, ...mode }),
    rotate: async (name: string, from_week: number, to_week: number, days: number[]) => {
      const phase_id = phase(name).split('/').at(-1)!
      const { data } = await owner.get(`/workout-sessions?program_phase_id=${phase_id}`)
      const workout_ids = data.map((one: { id: string }) => one.id)
      await owner.post(`${path}/rotate`, { phase_id, workout_ids, days, from_week, to_week })
    },
    week: async (from: string, to: string) =>
      (await owner.get(`/clients/${people.anna.id}/week-stats?from=${from}&to=${to}`)).data[0],
  }
}

test('what a phase that is over is said to have lasted changes no coming day, only when the program began', async () => {
  const { last, coming, gaps, plan, owner, path } = await running('2025-03-19', { Learn: [2, 'A'], Build: [3, 'BC'] })
  const days = ['03-20 C', '03-24 B', '03-27 C', '03-31 B', '04-03 C']
  for (const [weeks, start_date] of Object.entries({ 1: '2025-03-10', 4: '2025-02-17', 2: '2025-03-03' })) {
    await last('Learn', Number(weeks))
    expect(await coming(), `${weeks} weeks`).toEqual(days)
    expect(await plan()).toMatchObject({ start_date })
    expect(await gaps()).toMatchObject({ empty_weeks: [], program_end: '2025-04-06' })
  }

  // The same with an end, which the browser works out from the start.
  await owner.patch(path, { end_date: '2025-04-06' })
  await last('Learn', 1)
  expect(await coming()).toEqual(days)
})

test('the running phase lasts at least to the end of the week in which the client is', async () => {
  const { last, coming, gaps } = await running('2025-03-17', { Learn: [4, 'A'], Build: [3, 'B'] })
  const days = ['03-17 A', '03-20 A', '03-24 B', '03-27 B', '03-31 B', '04-03 B', '04-07 B', '04-10 B']
  for (const weeks of [1, 2]) {
    expect((await last('Learn', weeks)).data).toMatchObject({ duration_value: 3 })
    expect([await coming(), (await gaps()).empty_weeks]).toEqual([days, []])
  }
})

test('what a shorter phase takes off the calendar comes back when it is longer again', async () => {
  const { last, coming, owner, anna, path } = await running('2025-03-05', { Learn: [2, 'AB'], Build: [1, 'C'] })
  await owner.post(`${path}/fatigue`, { type: 'deload', duration: 1, start_date: '2025-03-10' })
  const all = async () => ({
    workouts: await coming(),
    messages: (await owner.get(`/clients/${anna.id}/scheduled-activities`)).data.length,
    deload: (await owner.get(`${path}/fatigue`)).data.entries.length,
  })
  const before = await all()
  expect(before).toMatchObject({ messages: 1, deload: 1 })
  await last('Learn', 1)
  expect(await all()).toEqual({ workouts: ['03-06 B', '03-10 C', '03-13 C'], messages: 0, deload: 0 })
  await last('Learn', 2)
  expect(await all()).toEqual(before)
})

test('the deload of a week that was cut never comes back to one that is over', async () => {
  const { last, at, owner, path } = await running('2025-03-05', { Learn: [3, 'A'], Build: [3, 'B'] })
  await owner.post(`${path}/fatigue`, { type: 'deload', duration: 1, start_date: '2025-03-17' })
  await last('Learn', 2)
  at('2025-03-26')
  await last('Learn', 3)
  expect((await owner.get(`${path}/fatigue`)).data.entries).toEqual([])
})

test('weeks that were missed come again when the program starts later, and leave with the old start', async () => {
  const { start, mark, calendar, coming, gaps } = await running('2025-03-20', { Learn: [4, 'AB'] })
  const before = await coming()
  expect(before).toEqual(['03-20 B', '03-24 A', '03-27 B'])
  await mark('skip', '03-13')
  await start('2025-03-17')
  const all = ['03-20 B', '03-24 A', '03-27 B', '03-31 A', '04-03 B', '04-07 A', '04-10 B']
  expect([await coming(), (await gaps()).empty_weeks]).toEqual([all, []])
  await mark('unskip', '03-13')
  expect(await calendar()).toContain('03-13 B')
  await start('2025-03-03')
  expect(await coming()).toEqual(before)
})

test('a workout that is under way stays on its day when the program starts later', async () => {
  const { start, owner, anna, calendar } = await running('2025-03-06', { Learn: [2, 'A'] })
  const { data } = await owner.get(`/clients/${anna.id}/client-sessions?from=2025-03-06&to=2025-03-06`)
  await owner.post('/workout-logs', { client_id: anna.id, client_session_id: data[0].id, status: 'in_progress' })
  await start('2025-03-10')
  expect(await calendar()).toContain('03-06 A')
})

test('a cycle that was missed is not counted when it comes again', async () => {
  const { start, path, phase, owner, anna } = await running('2025-03-08', { Learn: [3, 'A'] }, [1])
  const [a] = (await owner.get(`/workout-sessions?program_phase_id=${phase('Learn').split('/').at(-1)}`)).data
  const groups = [{ id: 'g', type: 'single', exercises: [{ id: 'row', exerciseId: 'squat' }] }]
  await owner.patch(`/workout-sessions/${a.id}`, { content_json: { sections: [{ id: 's', name: 'S', groups }] } })
  await owner.patch(path, { progression_basis: 'cycle' })
  const values = { 1: { row: { sets: '1' } }, 2: { row: { sets: '2' } }, 3: { row: { sets: '3' } } }
  await owner.put(`${path}/progressions`, { workout_session_id: a.id, values })
  await start('2025-03-10')
  const { data } = await owner.get(`/clients/${anna.id}/client-sessions`)
  const sets = data.map((one: ClientSession) => [
    one.scheduled_date.slice(5),
    (one.metadata_json as { overrides: { row: object } }).overrides.row,
  ])
  expect(sets).toEqual([
    ['03-03', { sets: '1' }],
    ['03-10', { sets: '1' }],
    ['03-17', { sets: '2' }],
    ['03-24', { sets: '3' }],
  ])
})

test('what was skipped because of travel comes again when its week moves, and stands there once', async () => {
  const { last, mark, coming, gaps } = await running('2025-03-05', { Learn: [1, 'A'], Build: [2, 'BC'] })
  await mark('skip', '03-10', '03-13')
  expect((await last('Learn', 2)).data).toMatchObject({ skipped_again: 2 })
  const skipped = ['03-10 B', '03-13 C']
  const build = ['03-17 B', '03-20 C', '03-24 B', '03-27 C']
  // No day is free in the week of travel, so nothing is missing there.
  expect([await coming(), (await gaps()).empty_weeks]).toEqual([['03-06 A', ...skipped, ...build], []])
  await mark('unskip', '03-10')
  expect(await coming()).toEqual(['03-06 A', '03-13 C', ...build])
  await last('Learn', 1)
  expect(await coming()).toEqual(['03-06 A', '03-10 B', '03-13 C', '03-17 B', '03-20 C'])
})

test('undoing a skip says where a workout stands that has come again', async () => {
  const { start, mark, calendar, owner, anna } = await running('2025-03-05', { Learn: [2, 'AB'] })
  await mark('skip', '03-06')
  await start('2025-03-10')
  const { data } = await owner.get(`/clients/${anna.id}/client-sessions?to=2025-03-06`)
  const { id } = data.find((one: ClientSession) => one.status === 'skipped')
  expect((await owner.post(`/client-sessions/${id}/unskip`)).data).toMatchObject({ scheduled_date: '2025-03-13' })
  expect(await calendar()).toEqual(['03-03 A', '03-10 A', '03-13 B', '03-17 A', '03-20 B'])
})

test('a missed workout that has come again leaves there when it is logged on its own day, and comes back with that', async () => {
  const { start, calendar, owner, anna } = await running('2025-03-05', { Learn: [2, 'AB'] })
  await start('2025-03-10')
  const before = await calendar()
  expect(before).toEqual(['03-03 A', '03-10 A', '03-13 B', '03-17 A', '03-20 B'])
  const [missed] = (await owner.get(`/clients/${anna.id}/client-sessions`)).data
  const late = { client_id: anna.id, client_session_id: missed.id, completed_at: '2025-03-03T10:00:00Z' }
  const once = before.filter((day) => day !== '03-10 A')
  await owner.patch(`/client-sessions/${missed.id}`, { status: 'completed' })
  expect(await calendar()).toEqual(once)
  await owner.patch(`/client-sessions/${missed.id}`, { status: 'scheduled' })
  expect(await calendar()).toEqual(before)
  await owner.post('/workout-logs', late)
  expect(await calendar()).toEqual(once)
  // Nor does another change of the program bring it.
  await start('2025-03-17')
  await start('2025-03-10')
  expect(await calendar()).toEqual(once)
})

test('after a change of the check-in day, the next change of the program leaves each workout in its week', async () => {
  const ill = await running('2025-03-10', { Learn: [3, 'A'], Build: [3, 'B'] })
  const checkIn = ({ owner, anna }: typeof ill, check_in_day: string) =>
    owner.patch(`/clients/${anna.id}`, { check_in_day, week_display: 'checkin_to_checkin' })
  await checkIn(ill, 'Monday')
  const [, done] = (await ill.owner.get(`/clients/${ill.anna.id}/client-sessions?from=2025-03-06`)).data
  await ill.owner.patch(`/client-sessions/${done.id}`, { status: 'completed' })
  await ill.start('2025-03-10')
  // Monday's missed workout finds that day taken, and comes again on the next.
  const before = await ill.coming()
  expect(before.slice(0, 2)).toEqual(['03-10 A', '03-11 A'])
  await checkIn(ill, 'Tuesday')
  await ill.last('Build', 4)
  const learn = before.filter((day) => day.endsWith('A'))
  expect((await ill.coming()).filter((day) => day.endsWith('A'))).toEqual(learn)

  const moved = await running('2025-03-05', { Learn: [4, 'A'] }, [5])
  await checkIn(moved, 'Sunday')
  await moved.move('2025-03-07', '2025-03-08')
  await moved.start('2025-03-10')
  await checkIn(moved, 'Tuesday')
  await moved.start('2025-03-17')
  expect(await moved.coming()).toEqual(['03-22 A', '03-28 A', '04-04 A', '04-11 A'])
})

test.each([
  // Four weeks from Monday to Sunday lie in five from Tuesday on, and Learn's are the first three of them.
  ['Tuesday', { program_end: '2025-03-31', weeks: [3, 2], deload: 5 }],
  // Only the last Sunday lies in a fifth.
  ['Sunday', { program_end: '2025-04-05', weeks: [2, 3], deload: 4 }],
])('with check-ins on %s a program still ends with its last workout', async (check_in_day, expected) => {
  const { owner, anna, path, calendar, gaps, last, phase, plan } = await running(
    '2025-03-12',
    { Learn: [2, 'A'], Build: [2, 'BCD'] },
    [1, 4, 0],
  )
  const checkIn = (check_in_day: string) =>
    owner.patch(`/clients/${anna.id}`, { check_in_day, week_display: 'checkin_to_checkin' })
  await checkIn('Monday')
  await owner.post(`${path}/fatigue`, { type: 'deload', duration: 1, start_date: '2025-03-24' })
  const { data } = await owner.get(`/workout-sessions?program_phase_id=${phase('Build').split('/').at(-1)}`)
  const { id } = data.find((one: { name: string }) => one.name === 'D')
  const groups = [{ id: 'g', type: 'single', exercises: [{ id: 'row', exerciseId: 'squat' }] }]
  await owner.patch(`/workout-sessions/${id}`, { content_json: { sections: [{ id: 's', name: 'S', groups }] } })
  await owner.put(`${path}/progressions`, { workout_session_id: id, values: { 4: { row: { sets: '9' } } } })
  const told = async () => {
    const sessions: ClientSession[] = (await owner.get(`/clients/${anna.id}/client-sessions`)).data
    return {
      days: await calendar(),
      nine_sets: sessions.flatMap((one) => (one.metadata_json?.overrides ? one.scheduled_date : [])),
      program_end: (await gaps()).program_end,
      weeks: (await plan()).phases.map((one: ClientPlanPhase) => one.duration_value),
      deload: (await owner.get(`${path}/fatigue`)).data.entries[0].weeks[0],
    }
  }
  const before = await told()
  await checkIn(check_in_day)
  expect(await told()).toEqual({ days: before.days, nine_sets: ['2025-03-30'], ...expected })
  await last('Build', expected.weeks[1]! + 1)
  expect(await calendar()).toEqual(before.days)
  await last('Build', expected.weeks[1]!)
  await checkIn('Monday')
  expect(await told()).toEqual(before)
})

type Running = Awaited<ReturnType<typeof running>>
const SUNDAY = { check_in_day: 'Sunday' }
test.each<[string, object, (people: Running) => Promise<unknown>]>([
  [
    'the client’s check-in day',
    { week_display: 'checkin_to_checkin' },
    ({ owner, anna }) => owner.patch(`/clients/${anna.id}`, SUNDAY),
  ],
  [
    'the practice’s setting',
    SUNDAY,
    ({ owner, orgId: org_id }) =>
      owner.put('/org-settings', { org_id, settings_json: { weekDisplayCoachView: 'checkin_to_checkin' } }),
  ],
  [
    'the day of a new check-in',
    { week_display: 'checkin_to_checkin' },
    async ({ owner, orgId: org_id, anna }) => {
      const { id } = (await owner.post('/forms', { org_id, name: 'Weekly', category: 'check_in' })).data
      await owner.post('/form-assignments', { org_id, client_id: anna.id, form_id: id, ...SUNDAY })
    },
  ],
])('workouts that wait for the same day don’t change places once weeks begin with %s', async (_, before, change) => {
  const away = await running('2025-03-05', { Learn: [1, 'C'], Build: [3, 'AB'] }, [3, 0])
  const { owner, anna, rest, coming, last } = away
  await owner.patch(`/clients/${anna.id}`, before)
  // After a holiday only the 28th is free, and in the new weeks B would have waited for it longer.
  for (const day of [17, 18, 19, 20, 21, 22, 23, 24, 25, 26, 27, 29]) await rest(`2025-03-${day}`)
  await change(away)
  expect((await owner.get(`/clients/${anna.id}`)).data).toMatchObject(SUNDAY)
  const planned = await coming()
  expect(planned).toContain('03-28 A')
  for (const weeks of [2, 1]) await last('Learn', weeks)
  expect(await coming()).toEqual(planned)
})

test('skipped workouts go with their deleted phase, and those behind it come again', async () => {
  const phases: Record<string, [number, string]> = { Learn: [1, 'A'], Build: [1, 'B'], Peak: [1, 'C'] }
  const { phase, mark, coming, owner } = await running('2025-03-05', phases)
  await mark('skip', '03-13', '03-17')
  expect((await owner.delete(phase('Build'))).body).toMatchObject({ skipped_again: 1 })
  expect(await coming()).toEqual(['03-06 A', '03-10 C', '03-13 C', '03-17 C'])
})

test('a skipped workout is asked for once after its week has moved', async () => {
  const { start, mark, coming, at, owner, anna } = await running('2025-03-11', { Learn: [3, 'AB'] })
  await mark('skip', '03-13')
  await start('2025-03-10')
  expect((await coming()).slice(0, 3)).toEqual(['03-13 B', '03-13 B', '03-17 A'])
  const sessions: ClientSession[] = (await owner.get(`/clients/${anna.id}/client-sessions`)).data
  const { id } = sessions.find((one) => one.scheduled_date === '2025-03-13' && one.status === 'scheduled')!
  at('2025-03-17')
  await owner.patch(`/client-sessions/${id}`, { status: 'completed' })
  // Monday's was missed.
  const [week] = (await owner.get(`/clients/${anna.id}/week-stats?from=2025-03-10&to=2025-03-16`)).data
  expect(week).toMatchObject({ workouts_planned: 2, workouts_done: 1 })
  const { clients } = (await owner.get('/dashboard/consistency')).data
  const { training } = clients.find((one: { client_id: string }) => one.client_id === anna.id)
  expect(training.history.at(-1)).toBe(50)
})

test('weeks that come again after a change of the training days have the new ones', async () => {
  // On Tuesday 11 March, after a first week that was missed in part and a Monday that was missed.
  const changes = {
    'other days': ({ runMode }: Awaited<ReturnType<typeof running>>) => runMode('2025-03-11', { days: [2, 5] }),
    rotated: ({ rotate }: Awaited<ReturnType<typeof running>>) => rotate('Learn', 1, 3, [2, 5]),
  }
  for (const [name, change] of Object.entries(changes)) {
    const people = await running('2025-03-11', { Learn: [3, 'AB'] })
    const { start, mark, coming, calendar, gaps, owner, anna } = people
    const [first] = (await owner.get(`/clients/${anna.id}/client-sessions`)).data
    await owner.patch(`/client-sessions/${first.id}`, { status: 'completed' })
    await mark('skip', '03-13')
    await change(people)
    const before = await coming()
    expect(
      before.map((day) => day.slice(0, 5)),
      name,
    ).toEqual(['03-11', '03-14', '03-18', '03-21'])
    await start('2025-03-17')
    const days = (await coming()).map((day) => day.slice(0, 5))
    expect(days, name).toEqual(['03-21', '03-25', '03-28', '04-01', '04-04'])
    expect((await gaps()).days_guess, name).toEqual([2, 5])
    await start('2025-03-03')
    expect([await coming(), (await calendar()).length], name).toEqual([before, 7])
  }
})

test('a day that was skipped stays so when others take its place', async () => {
  const { mark, runMode, start, coming, owner, anna } = await running('2025-03-05', { Learn: [2, 'AB'] })
  const skipped = async () =>
    (await owner.get(`/clients/${anna.id}/client-sessions`)).data.flatMap((one: ClientSession) =>
      one.status === 'skipped' ? one.scheduled_date : [],
    )
  await mark('skip', '03-13')
  await runMode('2025-03-05', { sessions_per_week: 2 })
  await runMode('2025-03-05', { days: [2, 4] })
  expect([await coming(), await skipped()]).toEqual([['03-06 B', '03-11 A', '03-13 B'], ['2025-03-13']])
  await start('2025-03-10')
  expect(await coming()).toContain('03-20 B')
})

test('a program that changes to running in order asks for what it asked for before', async () => {
  const { runMode, week, phase, owner } = await running('2025-03-19', { Learn: [4, 'AB'] })
  await runMode('2025-03-19', { sessions_per_week: 3 })
  const planned = [
    await week('2025-03-10', '2025-03-16'),
    await week('2025-03-17', '2025-03-23'),
    await week('2025-03-24', '2025-03-30'),
  ].map((one) => one.workouts_planned)
  expect(planned).toEqual([2, 3, 3])
  // Monday's workout leaves the program.
  const { data } = await owner.get(`/workout-sessions?program_phase_id=${phase('Learn').split('/').at(-1)}`)
  await owner.delete(`/workout-sessions/${data[0].id}`)
  expect(await week('2025-03-17', '2025-03-23')).toMatchObject({ workouts_planned: 3 })
})

test('a week that goes on in order asks for one number: what was missed on a day can be made up', async () => {
  const { runMode, week, at, owner, anna, plan } = await running('2025-03-05', { Learn: [2, 'AB'] }, [1, 2, 4])
  await runMode('2025-03-05', { sessions_per_week: 3 })
  const { id: client_plan_id, phases } = await plan()
  const [a] = (await owner.get(`/workout-sessions?program_phase_id=${phases[0].id}`)).data
  const told = []
  for (const day of ['05', '06', '07', '08']) {
    at(`2025-03-${day}`)
    await owner.post('/workout-logs', { client_id: anna.id, client_plan_id, workout_session_id: a.id })
    const { workouts_done, workouts_planned, workouts_extra } = await week('2025-03-03', '2025-03-03')
    told.push([workouts_done, workouts_planned, workouts_extra])
  }
  expect(told).toEqual([
    [1, 3, 0],
    [2, 3, 0],
    [3, 3, 0],
    [3, 3, 1],
  ])
})

test('in order, a week asks for its share, and nothing is asked for after the end', async () => {
  const { runMode, start, week, at, owner, anna, plan } = await running('2025-03-05', { Learn: [2, 'AB'] })
  await runMode('2025-03-05', { sessions_per_week: 3 })
  await start('2025-03-14')
  const { id: client_plan_id, phases } = await plan()
  const { data } = await owner.get(`/workout-sessions?program_phase_id=${phases[0].id}`)
  const log = (workout: { id: string }) =>
    owner.post('/workout-logs', { client_id: anna.id, client_plan_id, workout_session_id: workout.id })
  for (const day of ['14', '18', '19', '20', '21', '25', '26']) {
    at(`2025-03-${day}`)
    await log(data[0])
  }
  // A run of the cardio program is none of the three.
  at('2025-03-14')
  await log((await owner.post('/workout-sessions', { name: 'Run', workout_type: 'cardio', client_plan_id })).data)
  const told = []
  for (const monday of ['2025-03-10', '2025-03-17', '2025-03-24']) {
    const { workouts_done, workouts_planned, workouts_extra } = await week(monday, monday)
    told.push(`${workouts_done} of ${workouts_planned}, ${workouts_extra} more`)
  }
  expect(told).toEqual(['1 of 1, 1 more', '3 of 3, 1 more', '0 of 0, 2 more'])
})

test('what was trained in order stays as it was asked for, whatever the coach changes afterwards', async () => {
  const { runMode, week, at, owner, anna, path, plan, start } = await running('2025-03-05', { Learn: [8, 'AB'] })
  const { id: client_plan_id, phases } = await plan()
  const { data } = await owner.get(`/workout-sessions?program_phase_id=${phases[0].id}`)
  await runMode('2025-03-10', { sessions_per_week: 3 })
  for (const day of ['10', '12', '14', '17', '19', '21', '26']) {
    at(`2025-03-${day}`)
    const log = { client_id: anna.id, client_plan_id, workout_session_id: data[0].id, status: 'completed' }
    await owner.post('/workout-logs', log)
  }
  const changes = {
    'another number a week': () => runMode('2025-03-26', { sessions_per_week: 5 }),
    'on days': () => runMode('2025-03-31', { days: [1, 4] }),
    'in order again': () => runMode('2025-03-31', { sessions_per_week: 2 }),
    'a later start': () => start('2025-04-07'),
    archived: () => owner.patch(path, { end_date: '2025-03-25' }),
    'started anew': () =>
      owner.post(`${path}/reactivate`, { start_date: '2025-03-31', run_mode: 'calendar', days: [1] }),
  }
  for (const [name, change] of Object.entries(changes)) {
    await change()
    for (const monday of ['2025-03-10', '2025-03-17'])
      expect(await week(monday, monday), name).toMatchObject({
        workouts_planned: 3,
        workouts_done: 3,
        workouts_extra: 0,
      })
    const { clients } = (await owner.get('/dashboard/consistency')).data
    const { training } = clients.find((client: { client_id: string }) => client.client_id === anna.id)
    expect([...training.history.slice(-2), training.this_week], name).toEqual([100, 100, 100])
  }
})

test('a skipped workout leaves with its program, and a deleted one passes its day on', async () => {
  const { mark, coming, week, owner, path, phase } = await running('2025-03-05', { Learn: [3, 'AB'] })
  await mark('skip', '03-13')
  const inThatWeek = async () => (await week('2025-03-10', '2025-03-16')).workouts_planned
  await owner.patch(path, { end_date: '2025-03-09' })
  expect(await inThatWeek()).toBe(0)
  await owner.patch(path, { end_date: null })
  expect(await inThatWeek()).toBe(1)
  const { data } = await owner.get(`/workout-sessions?program_phase_id=${phase('Learn').split('/').at(-1)}`)
  await owner.delete(`/workout-sessions/${data[1].id}`)
  await mark('unskip', '03-13')
  expect(await coming()).toContain('03-13 A')
  await mark('skip', '03-13')
  await owner.delete(path)
  expect(await coming()).toEqual([])
})

test('a week that is over goes on asking for what was skipped in it', async () => {
  const { mark, skippedByClient, last, week, owner, path, phase, at } = await running('2025-03-05', {
    Learn: [2, 'AB'],
    Build: [4, 'C'],
  })
  await mark('skip', '03-13', '03-17', '03-20')
  skippedByClient()
  const asked = async () => [
    (await week('2025-03-10', '2025-03-16')).workouts_planned,
    (await week('2025-03-17', '2025-03-23')).workouts_planned,
  ]
  at('2025-03-26')
  // From here on, what was skipped knows its place in the program.
  await last('Build', 5)
  await owner.delete(phase('Learn'))
  expect(await asked()).toEqual([2, 2])
  await owner.patch(path, { end_date: '2025-03-25' })
  await owner.post(`${path}/reactivate`, { start_date: '2025-04-07', run_mode: 'calendar', days: [1] })
  expect(await asked()).toEqual([2, 2])
})

test('what was skipped in a phase that is over is asked for still, however long the phase is said to have lasted', async () => {
  const { mark, skippedByClient, last, week } = await running('2025-03-19', { Learn: [2, 'AB'], Build: [3, 'C'] })
  await mark('skip', '03-10', '03-13')
  skippedByClient()
  for (const weeks of [4, 1, 3]) {
    await last('Learn', weeks)
    expect((await week('2025-03-10', '2025-03-16')).workouts_planned, `${weeks} weeks`).toBe(2)
  }
})

test('undoing a skip puts nothing on a day of rest or behind the end', async () => {
  const { rest, mark, coming, owner, path } = await running('2025-03-05', { Learn: [2, 'AB'] })
  await mark('skip', '03-06', '03-13')
  await rest('2025-03-06')
  await mark('unskip', '03-06')
  expect(await coming()).toEqual(['03-07 B', '03-10 A', '03-13 B'])
  await owner.patch(path, { end_date: '2025-03-09' })
  await mark('unskip', '03-13')
  expect(await coming()).toEqual(['03-07 B'])
  await owner.patch(path, { end_date: null })
  expect(await coming()).toEqual(['03-07 B', '03-10 A', '03-13 B'])
})

test('a skipped workout keeps no other off its day once its week has moved', async () => {
  const { last, mark, coming } = await running('2025-03-05', { Learn: [2, 'A'], Build: [1, 'B'] }, [1, 0])
  await mark('skip', '03-10', '03-16')
  await last('Learn', 1)
  expect(await coming()).toEqual(['03-09 A', '03-10 A', '03-10 B', '03-16 A', '03-16 B'])
  await mark('unskip', '03-10')
  expect(await coming()).toEqual(['03-09 A', '03-10 B', '03-16 A', '03-16 B'])
})

test('a workout moved to the day before the start goes along with the program, and copies have it', async () => {
  const { start, move, rest, calendar, owner, path } = await running('2025-02-28', { Learn: [1, 'ABC'] }, [1, 3, 5])
  await move('2025-03-03', '2025-03-02')
  await rest('2025-03-07')
  expect(await calendar()).toEqual(['03-02 A', '03-05 B', '03-08 C'])
  await owner.post(`${path}/duplicate`, { start_date: '2025-04-07', run_mode: 'calendar' })
  expect((await calendar()).slice(3)).toEqual(['04-07 A', '04-09 B', '04-11 C'])
  await start('2025-03-10')
  expect((await calendar()).slice(0, 3)).toEqual(['03-10 A', '03-12 B', '03-14 C'])
})

test('a workout that a day of rest moved to today is there again after a change of the start and back', async () => {
  const { start, rest, coming, at } = await running('2025-03-09', { Learn: [3, 'AB'] })
  await rest('2025-03-10')
  at('2025-03-11')
  const before = await coming()
  expect(before).toContain('03-11 A')
  await start('2025-03-10')
  await start('2025-03-03')
  expect(await coming()).toEqual(before)
})

test('each phase is offered its own usual days, whatever was moved lately', async () => {
  const { last, move, gaps, path, owner, phase } = await running(
    '2025-03-10',
    { Learn: [3, 'A'], Build: [2, 'B'] },
    [1, 2, 4, 5],
  )
  const days = async () => (await owner.get(`${path}/run-info`)).data.days_guess
  const phase_id = phase('Build').split('/').at(-1)!
  const [b] = (await owner.get(`/workout-sessions?program_phase_id=${phase_id}`)).data
  await owner.post(`${path}/rotate`, { phase_id, workout_ids: [b.id], days: [1, 3, 5], from_week: 4, to_week: 5 })
  // Onto a day that has a workout, and onto one that has none.
  await move('2025-03-13', '2025-03-14')
  await move('2025-03-18', '2025-03-19')
  // The moved one leaves the calendar and comes back.
  await last('Learn', 2)
  await last('Learn', 4)
  expect([await days(), (await gaps()).days_guess]).toEqual([
    [1, 2, 4, 5],
    [1, 2, 4, 5],
  ])
  await last('Build', 3)
  await owner.post(`${path}/calendar-fill`, { fill_weeks: true, days: [1, 2, 4, 5] })
  await last('Build', 4)
  expect((await gaps()).days_guess).toEqual([1, 3, 5])
})

test('a copy and another run have one workout on a day after a phase that is over was shortened', async () => {
  const { last, owner, path, calendar } = await running('2025-04-02', { Learn: [4, 'A'], Build: [2, 'B'] })
  await last('Learn', 2)
  const start = { start_date: '2025-06-02', run_mode: 'calendar' }
  const days = ['06-02 A', '06-05 A', '06-09 A', '06-12 A', '06-16 B', '06-19 B', '06-23 B', '06-26 B']
  const inJune = async () => (await calendar()).filter((day) => day >= '06')
  const copy = await owner.post(`${path}/duplicate`, start)
  expect([copy.data.slots_created, await inJune()]).toEqual([8, days])
  await owner.delete(`/client-plans/${copy.data.client_plan_id}`)
  await owner.post(`${path}/reactivate`, start)
  expect(await inJune()).toEqual(days)
})

test('a program that was ended goes on as it was when it starts again on its own first day', async () => {
  const { calendar, owner, path, plan, store, anna } = await running('2025-03-12', { Build: [3, 'AB'] })
  for (const { id, scheduled_date } of store.list(clientSessions, { client_id: anna.id }))
    if (scheduled_date < '2025-03-12') store.update(clientSessions, id, { status: 'completed' })
  const before = await calendar()
  await owner.patch(path, { end_date: '2025-03-11' })
  expect(await calendar()).toHaveLength(3)
  const own = { start_date: '2025-03-03', run_mode: 'calendar' }
  for (const _ of ['in this tab', 'and in another']) {
    expect((await owner.post(`${path}/reactivate`, own)).data).toEqual({ slots_created: 6 })
    expect(await calendar()).toEqual(before)
  }
  expect(await plan()).toMatchObject({ start_date: '2025-03-03', end_date: null, is_main: true })
})

test('changed phases put nothing on a day of rest or before the start', async () => {
  const { last, rest, coming, owner, path } = await running('2025-03-05', { Learn: [1, 'A'], Build: [2, 'B'] })
  await rest('2025-03-17')
  expect(await coming()).toEqual(['03-06 A', '03-10 B', '03-13 B', '03-18 B', '03-20 B'])
  await last('Learn', 2)
  expect(await coming()).toEqual(['03-06 A', '03-18 B', '03-20 B', '03-24 B', '03-27 B'])
  await last('Learn', 1)
  expect(await coming()).toEqual(['03-06 A', '03-10 B', '03-13 B', '03-18 B', '03-20 B'])
  await owner.delete(`/client-rest-days/by-date?client_plan_id=${path.split('/')[2]}&date=2025-03-17`)
  expect(await coming()).toContain('03-17 B')
})

test('a week of rest takes its workouts off, leaves the next one as it is, and gives them back', async () => {
  const { rest, coming, gaps, owner, path } = await running('2025-03-05', { Learn: [3, 'ABC'] }, [1, 3, 5])
  const before = await coming()
  const holiday = ['10', '11', '12', '13', '14', '15', '16'].map((day) => `2025-03-${day}`)
  for (const date of holiday) await rest(date)
  expect([await coming(), (await gaps()).empty_weeks]).toEqual([
    ['03-05 B', '03-07 C', '03-17 A', '03-19 B', '03-21 C'],
    [],
  ])
  for (const date of holiday) {
    await owner.delete(`/client-rest-days/by-date?client_plan_id=${path.split('/')[2]}&date=${date}`)
  }
  expect(await coming()).toEqual(before)
})

test('days of rest that were removed come back one by one, the first one first', async () => {
  const { rest, coming, owner, path } = await running('2025-03-05', { Learn: [3, 'ABC'] }, [1, 3, 5])
  const planId = path.split('/')[2]
  const days = ['2025-03-10', '2025-03-11', '2025-03-12']
  for (const date of days) await rest(date)
  const steps = [await coming()]
  for (const date of days) {
    await owner.delete(`/client-rest-days/by-date?client_plan_id=${planId}&date=${date}`)
    steps.push(await coming())
  }
  expect(steps[3]).not.toEqual(steps[0])
  for (const date of days)
    expect((await owner.post('/deletions/undo', { ids: [`${planId}:${date}`] })).status).toBe(200)
  expect(await coming()).toEqual(steps[0])
})

test('workouts that are rotated anew also replace those that a day of rest took off', async () => {
  const { rest, coming, owner, path, phase } = await running('2025-03-10', { Learn: [2, 'AB'] }, [1, 0])
  await rest('2025-03-16')
  const phase_id = phase('Learn').split('/').at(-1)!
  const workout_ids = (await owner.get(`/workout-sessions?program_phase_id=${phase_id}`)).data.map(
    (one: { id: string }) => one.id,
  )
  await owner.post(`${path}/rotate`, { phase_id, workout_ids, days: [2, 4], from_week: 2, to_week: 2 })
  await owner.delete(`/client-rest-days/by-date?client_plan_id=${path.split('/')[2]}&date=2025-03-16`)
  expect(await coming()).toEqual(['03-11 A', '03-13 B'])
})

test('a cleared calendar stays clear when a day of rest on it goes', async () => {
  const { rest, mark, coming, start, owner, anna, path } = await running('2025-03-10', { Learn: [3, 'AB'] }, [1, 0])
  await mark('skip', '03-10')
  await rest('2025-03-16')
  await rest('2025-03-23')
  const clear = { from: '2025-03-10', to: '2025-03-16', kinds: ['workouts'] }
  await owner.post(`/clients/${anna.id}/calendar/clear`, clear)
  for (const date of ['2025-03-16', '2025-03-23'])
    await owner.delete(`/client-rest-days/by-date?client_plan_id=${path.split('/')[2]}&date=${date}`)
  const days = async () => (await coming()).map((day) => day.slice(0, 5))
  expect(await days()).toEqual(['03-17', '03-23'])
  await start('2025-03-17')
  expect(await days()).toEqual(['03-17', '03-23', '03-31', '04-06'])
})

test('what a copy has no room for in its first week comes with another start', async () => {
  const { calendar, owner, path } = await running('2025-03-17', { Learn: [2, 'ABC'] }, [1, 3, 5])
  const copy = await owner.post(`${path}/duplicate`, { start_date: '2025-04-06', run_mode: 'calendar' })
  const inApril = async () => (await calendar()).filter((day) => day >= '04')
  expect(await inApril()).toEqual(['04-06 A', '04-07 A', '04-09 B', '04-11 C'])
  await owner.post(`/client-plans/${copy.data.client_plan_id}/change-start`, { start_date: '2025-04-07' })
  expect(await inApril()).toEqual(['04-07 A', '04-09 B', '04-11 C', '04-14 A', '04-16 B', '04-18 C'])
})

test('without its first phase, a program that starts on a Wednesday begins on that Wednesday', async () => {
  const { phase, coming, owner, path } = await running('2025-03-03', { Learn: [1, 'A'], Build: [1, 'B'] })
  await owner.post(`${path}/change-start`, { start_date: '2025-03-12' })
  await owner.delete(phase('Learn'))
  expect(await coming()).toEqual(['03-12 B', '03-13 B'])
})

test('a new workout is missing only while it can still have its turn', async () => {
  const { gaps, coming, owner, path, phase, orgId } = await running('2025-03-12', { Learn: [2, 'AB'] })
  const program_phase_id = phase('Learn').split('/').at(-1)
  const add = async (name: string) =>
    (await owner.post('/workout-sessions', { org_id: orgId, name, program_phase_id })).data
  // One day is left, and it is the turn of B.
  await add('D')
  expect((await gaps()).new_workouts).toEqual([])
  const filled = (await owner.post(`${path}/calendar-fill`, { add_workouts: true })).data
  expect([filled.slots_replanned, await coming()]).toEqual([0, ['03-13 B']])
})

test('a program that is extended in its last week is offered all of its days', async () => {
  const { last, gaps } = await running('2025-03-14', { Learn: [2, 'A'] }, [1, 4, 6])
  await last('Learn', 4)
  expect((await gaps()).days_guess).toEqual([1, 4, 6])
})

test('the calendar of a program run in order is not filled', async () => {
  const { owner, path, coming } = await running('2025-03-05', { Learn: [2, 'A'] })
  await owner.post(`${path}/run-mode`, { run_mode: 'in_order', sessions_per_week: 2, from_date: '2025-03-05' })
  const refused = await owner.post(`${path}/calendar-fill`, { fill_weeks: true, days: [1] })
  expect([refused.status, refused.body.message, await coming()]).toEqual([
    422,
    expect.stringContaining('Switch it'),
    [],
  ])
})

/*
 * Checks which workouts and check-ins a client is asked for, and which count as missed, around
 * pauses, optional or skipped workouts and programs laid on past days. The first four tests share
 * `training`, whose helpers move the clock, act through the server and read the weeks back as
 * texts such as "1 of 2", done of planned. Results hang on the day last set, so the order of calls
 * is part of each case. Three tests then change rows straight in the store and run a migration
 * over them, and the last one follows check-ins on the client's calendar.
 */
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import type { WeekStats } from '@/lib/training-log/statistics'
import { clients } from '../../accounts'
import { MIGRATIONS, migrate } from '../../migrations'
import { noteLateWorkouts } from '../../migrations/lateWorkouts'
import { noteProgramCheckIns } from '../../migrations/programCheckIns'
import { ANNAS_TIME_ZONE } from '../../testing'
import { assigned, inMarch, program } from '../../testing/programs'
import { pausedDays } from '../client/pauses'
import { formAssignments } from '../forms/records'
import { workoutLogs } from '../training-log/records'
import { clientSessions, scheduledActivities } from './records'

/** Anna trains A on Monday, B on Wednesday and A on Friday, from 3 March on. */
async function training() {
  const people = inMarch()
  const { owner, anna, at } = people
  // The clock must stand on the start before the plan is assigned, since days that are over when
  // they are laid are not asked for: assigned on the 5th, Monday the 3rd would be missing from the
  // first week.
  at('2025-03-03')
  const base = await program(owner, { Build: [8, 'AB'] })
  const plan = await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days: [1, 3, 5] })
  // A range that ends within a week still tells that week in full: up to 10 March the second week
  // has all three of its workouts.
  const weeks = async (from = '2025-03-03', to = '2025-03-30') =>
    (await owner.get(`/clients/${anna.id}/week-stats?from=${from}&to=${to}`)).data.map(
      (week: WeekStats) => `${week.workouts_done} of ${week.workouts_planned}`,
    )
  // The log names the plan but no session, and only such logs count for a week that runs in order.
  const train = (day: string) => {
    at(day)
    return owner.post('/workout-logs', { client_id: anna.id, client_plan_id: plan, log_date: day })
  }
  // The clock moves first, because a pause begins or ends on the day on which the status changes.
  const setStatus = (day: string, status: string) => {
    at(day)
    return owner.patch(`/clients/${anna.id}`, { status })
  }
  return { ...people, base, plan, weeks, train, setStatus }
}

test('nothing is missed in a pause; what was done in one counts', async () => {
  const { owner, anna, at, weeks, setStatus } = await training()
  await setStatus('2025-03-05', 'paused')
  at('2025-03-07')
  // Today's and what is still to come is planned.
  expect(await weeks()).toEqual(['0 of 2', '0 of 3', '0 of 3', '0 of 3'])
  const [friday] = (await owner.get(`/clients/${anna.id}/client-sessions?from=2025-03-07`)).data
  await owner.patch(`/client-sessions/${friday.id}`, { status: 'completed' })
  // From paused to archived she stays away without a gap, so the 14th is not asked for either.
  await setStatus('2025-03-14', 'archived')
  await setStatus('2025-03-19', 'active')
  at('2025-03-31')
  // Week one keeps the missed Monday and the finished Friday, while Wednesday falls in the pause.
  // All of week two does. In week three only the 17th drops out: the 19th, the day of her return,
  // counts again.
  expect(await weeks()).toEqual(['1 of 2', '0 of 0', '0 of 2', '0 of 3'])
  // Whoever comes back on the same day was never away.
  await setStatus('2025-03-31', 'paused')
  await setStatus('2025-03-31', 'active')
  // Read a day later, when Monday is over: a pause takes off past days only, so on the 31st itself
  // the number would be 3 in either case.
  at('2025-04-01')
  expect(await weeks('2025-03-31', '2025-04-01')).toEqual(['0 of 3'])
})

test('in a program run in order, a pause takes its days off the week’s number', async () => {
  const { owner, plan, at, weeks, train, setStatus } = await training()
  await owner.post(`/client-plans/${plan}/run-mode`, {
    run_mode: 'in_order',
    sessions_per_week: 3,
    from_date: '2025-03-03',
  })
  await setStatus('2025-03-13', 'paused')
  await train('2025-03-18')
  await setStatus('2025-03-24', 'active')
  at('2025-03-31')
  // Three days of week two lie before the pause, and 3 workouts * 3 / 7 days rounds to 1. Week
  // three has no such day and asks for nothing, but the workout done on the 18th raises its number
  // to 1.
  expect(await weeks()).toEqual(['0 of 3', '0 of 1', '1 of 1', '0 of 3'])
})

test('what is over was asked for as before when a workout becomes optional, or is so no longer', async () => {
  const { owner, plan, anna, at, weeks } = await training()
  const [a] = (await owner.get(`/clients/${anna.id}/client-sessions?client_plan_id=${plan}`)).data
  const mark = (is_optional: boolean) =>
    owner.patch(`/workout-sessions/${a.source_workout_session_id}`, { is_optional })
  at('2025-03-12')
  expect(await weeks()).toEqual(['0 of 3', '0 of 3', '0 of 3', '0 of 3'])
  await mark(true)
  // A of Monday 10 March was asked for, that of Friday is not.
  const eased = await weeks()
  expect(eased.slice(0, 2)).toEqual(['0 of 3', '0 of 2'])
  at('2025-03-26')
  await mark(false)
  // The fourth week stays out of the comparison: on the 26th a part of it is still to come, and
  // that part follows the new setting.
  expect((await weeks()).slice(0, 3)).toEqual(eased.slice(0, 3))
})

test('nobody has missed what the coach skipped, or a program laid on days that were over', async () => {
  const { owner, anna, base, plan, at, weeks } = await training()
  const sessions = async (id: string) =>
    (await owner.get(`/clients/${anna.id}/client-sessions?client_plan_id=${id}`)).data
  await owner.post(`/client-sessions/${(await sessions(plan))[0].id}/skip`)
  at('2025-03-15')
  expect(await weeks('2025-03-03', '2025-03-10')).toEqual(['0 of 2', '0 of 3'])
  await owner.delete(`/client-plans/${plan}`)
  // Days that outlive the deleted plan would be counted beside those of the next one.
  for (const one of await sessions(plan)) await owner.delete(`/client-sessions/${one.id}`)

  const late = await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days: [1, 3, 5] })
  // Laid on the 15th, the six days from the 3rd to the 14th were over already, so the first two
  // weeks ask for nothing.
  expect(await weeks()).toEqual(['0 of 0', '0 of 0', '0 of 3', '0 of 3'])
  const [first, second] = await sessions(late)
  expect([first.not_asked, second.not_asked]).toEqual([true, true])
  // Trained after all.
  await owner.patch(`/client-sessions/${first.id}`, { status: 'completed' })
  expect(await weeks('2025-03-03', '2025-03-03')).toEqual(['1 of 1'])
  // The 16th is still ahead on the 15th. With its new day the workout is asked for again, and is
  // missed once that day is over.
  await owner.patch(`/client-sessions/${second.id}`, { scheduled_date: '2025-03-16' })
  at('2025-03-17')
  expect(await weeks('2025-03-10', '2025-03-10')).toEqual(['0 of 1'])
})

test('an update tells what a program had laid on days that were over from a history that was written later', async () => {
  const { owner, store, anna, boris } = inMarch()
  const base = await program(owner, { Build: [2, 'A'] })
  const today = new Date().toISOString().slice(0, 10)
  for (const client of [anna, boris]) {
    const settings = { start_date: shiftIsoDate(today, -21), days: [1, 3, 5] }
    const plan_id = await assigned(owner, base.id, client.id, settings)
    const [first] = store.list(clientSessions, { client_plan_id: plan_id }, { order: 'scheduled_date' })
    const log = { client_id: client.id, org_id: owner.orgId, plan_id, client_session_id: first!.id, set_logs: [] }
    // The two clients differ in this alone: the log of Boris is dated to the day of training,
    // while Anna's is given no time of its own.
    const created_at = client === boris ? `${first!.scheduled_date}T10:00:00.000Z` : undefined
    store.insert(workoutLogs, { ...log, log_date: first!.scheduled_date, created_at } as never)
    // Without `laid_on` the migration has to find out from the logs which days were laid late.
    for (const { id } of store.list(clientSessions, { client_plan_id: plan_id }))
      store.update(clientSessions, id, { laid_on: null })
  }
  noteLateWorkouts(store)
  const late = (client_id: string) => store.list(clientSessions, { client_id }).filter((one) => one.laid_on).length
  expect([late(anna.id) > 0, late(boris.id)]).toEqual([true, 0])
})

test('an update takes away check-ins that a program had asked for on days that were over', () => {
  const { store, orgId, anna } = inMarch()
  const ask = (scheduled_date: string, status: string) => {
    const owner = { client_id: anna.id, org_id: orgId }
    const { id } = store.insert(formAssignments, { ...owner, one_off: true, due_date: scheduled_date } as never)
    const item = { ...owner, activity_type: 'checkin', client_plan_id: 'plan', source_assignment_id: id }
    store.insert(scheduledActivities, { ...item, scheduled_date, status } as never)
    return id
  }
  // The first id is passed over, as its assignment should be gone: it was pending on a day that is
  // over. The year 2999 keeps the last one ahead on whatever day the test runs.
  const [, answered, coming] = [
    ask('2025-03-03', 'pending'),
    ask('2025-03-03', 'completed'),
    ask('2999-03-04', 'pending'),
  ]
  noteProgramCheckIns(store)
  // A list must match in length too, so this also proves that the first assignment was removed.
  expect(store.list(formAssignments, { client_id: anna.id })).toMatchObject([
    { id: answered, of_program: true },
    { id: coming, of_program: true },
  ])
})

test('who is paused at the update is paused since then', () => {
  const { store, server, anna, boris } = inMarch()
  // Written straight to the store, so that the route for clients takes no part and the migration
  // alone has to set the start of the pause.
  store.update(clients, anna.id, { status: 'paused' })
  migrate(
    store,
    server.files,
    MIGRATIONS.filter(({ name }) => name === 'client-pauses'),
  )
  const isPaused = pausedDays(store, [anna.id, boris.id])
  const today = clientLocalDate(ANNAS_TIME_ZONE)
  const told = [shiftIsoDate(today, -1), today, shiftIsoDate(today, 30)].map((day) => isPaused(anna.id, day))
  // Here the pause has no end and covers the coming 30 days as well. That days from today on stay
  // planned is decided by those who count workouts, not by `pausedDays`.
  expect([...told, isPaused(boris.id, today)]).toEqual([false, true, true, false])
})

test('a program’s check-ins are asked only of clients who owe any, and those still ahead once they do again', async () => {
  const { owner, anna, at, orgId } = inMarch()
  const { id: form_id } = (await owner.post('/forms', { org_id: orgId, name: 'Weekly', category: 'check_in' })).data
  await owner.post('/form-assignments', { form_id, client_id: anna.id, check_in_day: 'Friday' })
  const base = await program(owner, { Build: [4, 'A'] })
  // Days of a program week count from 0, so 1 is the Tuesday of a program that starts on a Monday.
  const ask = { phase_id: base.phases[0]!.id, activity_type: 'checkin', day_index: 1 }
  for (const week_index of [1, 2, 3, 4]) await owner.post(`/programs/${base.id}/activities`, { ...ask, week_index })
  const asked = async () =>
    (await owner.get(`/clients/${anna.id}/scheduled-activities?activity_type=checkin&to=2025-03-28`)).data.map(
      (one: { scheduled_date: string }) => one.scheduled_date.slice(5),
    )
  const late = async () =>
    (await owner.get(`/form-assignments?client_id=${anna.id}`)).data.filter(
      (one: { status: string }) => one.status === 'overdue',
    ).length
  const set = (changes: object) => owner.patch(`/clients/${anna.id}`, changes)

  await set({ check_in_mode: 'none' })
  // Since Monday: nobody was asked on the Tuesday that is over.
  await assigned(owner, base.id, anna.id, { start_date: '2025-03-03' })
  expect([await asked(), await late()]).toEqual([[], 0])
  await set({ check_in_mode: 'on' })
  // Fridays come from the weekly form and Tuesdays from the program. Turning check-ins on brings
  // back both, but not Tuesday the 4th.
  expect(await asked()).toEqual(['03-07', '03-11', '03-14', '03-18', '03-21', '03-25', '03-28'])

  at('2025-03-12')
  expect(await late()).toBe(1)
  const [friday] = (await owner.get(`/clients/${anna.id}/scheduled-activities?from=2025-03-14&to=2025-03-14`)).data
  await owner.patch(`/scheduled-activities/${friday.id}`, { scheduled_date: '2025-03-15' })
  // A Thursday, so that it can't be mistaken for a check-in of the weekly form or the program.
  const byHand = { form_id, client_id: anna.id, one_off: true, due_date: '2025-03-20', scheduled_date: '2025-03-20' }
  await owner.post('/form-assignments', byHand)
  await set({ status: 'paused' })
  // The pause takes off the coming check-ins, also the one moved by hand to the 15th. The form
  // given for the 20th stays, and so do days that are over.
  expect([await asked(), await late()]).toEqual([['03-07', '03-11', '03-20'], 0])
  at('2025-03-22')
  // A pause doesn't excuse what was assigned by hand: the form due on the 20th is overdue while
  // she is still away.
  expect(await late()).toBe(1)
  await set({ status: 'active' })
  // Back on the 22nd, she gets the 25th and 28th again; the 15th, 18th and 21st are not made up
  // for.
  expect(await asked()).toEqual(['03-07', '03-11', '03-20', '03-25', '03-28'])
})

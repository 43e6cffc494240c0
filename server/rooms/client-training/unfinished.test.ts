/*
 * Checks how a workout that was begun but not finished is counted. The clock is set by hand before
 * each step, and the figures are read through the week's tile, the week's statistics and the
 * adherence share, which have to agree. What makes the difference is whether the log has sets in
 * it.
 */
import { expect, test } from 'vitest'
import { workoutAdherence } from '../../engines/consistency'
import { assigned, inMarch, program } from '../../testing/programs'
import { askedWorkouts } from './asked'

const MARCH = { from: '2025-03-03', to: '2025-03-16' }

test.each([
  { run_mode: 'calendar', days: [1, 3, 5] },
  { run_mode: 'in_order', sessions_per_week: 3 },
])('a workout with sets in it that nobody has saved is neither done nor missed: %o', async (settings) => {
  const { owner, anna, store, orgId, at } = inMarch()
  at('2025-03-03')
  const base = await program(owner, { Build: [2, 'AB'] })
  const client_plan_id = await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', ...settings })
  const bench = (await owner.post('/exercises', { org_id: orgId, name: 'Bench press' })).data
  const sessions = (await owner.get(`/clients/${anna.id}/client-sessions`)).data
  const log = async (day: string, index: number, more: object) => {
    at(day)
    // Where the program lists no sessions to log against, the log names the program itself, and
    // `index` plays no part.
    const place = sessions.length ? { client_session_id: sessions[index].id } : { client_plan_id }
    return (await owner.post('/workout-logs', { client_id: anna.id, ...place, ...more })).data.id
  }
  await log('2025-03-03', 0, {})
  // Opened, and closed again.
  await log('2025-03-05', 1, { status: 'in_progress' })
  const set_logs = [{ id: 'one', exercise_id: bench.id, set_index: 1, reps_numeric: 8 }]
  const id = await log('2025-03-07', 2, { status: 'in_progress', set_logs })

  // Read on the Tuesday after, when all three days of the week have passed and nothing is open
  // merely because its day is still to come.
  const told = async () => {
    at('2025-03-11')
    const { workouts: week } = (await owner.get(`/clients/${anna.id}/week-glance?week=2025-03-03`)).data
    const [stats] = (await owner.get(`/clients/${anna.id}/week-stats?from=2025-03-03&to=2025-03-09`)).data
    const asked = askedWorkouts(store, [anna.id], MARCH).get(anna.id)!
    return {
      tile: [week.done, week.missed, week.to_go],
      week: [stats.workouts_done, stats.workouts_planned, stats.workouts_unfinished],
      share: workoutAdherence(asked, { from: '2025-03-03', to: '2025-03-09' }, '2025-03-11'),
    }
  }
  // The first workout is done, the second was opened without sets and counts as missed, the third
  // has a set and is still to go. The share leaves the third out, hence 2 due and not 3.
  expect(await told()).toEqual({ tile: [1, 1, 1], week: [1, 3, 1], share: { due: 2, done: 1 } })
  // Sending the `id` finishes the log that exists. The third workout moves from to go to done, and
  // now counts as due.
  await owner.post('/workout-logs', { id, client_id: anna.id, completed_at: '2025-03-07T11:00:00.000Z' })
  expect(await told()).toEqual({ tile: [2, 1, 0], week: [2, 3, 0], share: { due: 3, done: 2 } })
})

test('a workout that nobody asked for is one to finish as soon as it has sets', async () => {
  const { owner, anna, orgId, at } = inMarch()
  at('2025-03-05')
  const base = await program(owner, { Build: [2, 'AB'] })
  await assigned(owner, base.id, anna.id, { start_date: '2025-03-03', days: [1, 3, 5] })
  const bench = (await owner.post('/exercises', { org_id: orgId, name: 'Bench press' })).data
  const [monday] = (await owner.get(`/clients/${anna.id}/client-sessions`)).data
  expect(monday.scheduled_date).toBe('2025-03-03')
  const week = async () => (await owner.get(`/clients/${anna.id}/week-glance?week=2025-03-03`)).data.workouts
  // Assigned on Wednesday with a start on Monday: Monday's session exists, but just Wednesday and
  // Friday are asked for.
  expect(await week()).toMatchObject({ planned: 2, to_go: 2 })
  const set_logs = [{ id: 'one', exercise_id: bench.id, set_index: 1, reps_numeric: 8 }]
  const log = { client_id: anna.id, client_session_id: monday.id, status: 'in_progress', set_logs }
  await owner.post('/workout-logs', log)
  // The set brings Monday into the count, as one to finish and not as one missed.
  expect(await week()).toMatchObject({ planned: 3, to_go: 3, missed: 0 })
})

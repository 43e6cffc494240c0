/*
 * Dresses a freshly assigned program up as older data, with `program_week`, `run_from` and places
 * without a phase, then migrates it and checks that later changes of the plan leave its days
 * alone.
 */
import { expect, test } from 'vitest'
import { clientPlans, clientSessions } from '../rooms/client-training/records'
import { assigned, inMarch, planOf, program } from '../testing/programs'
import { keepWorkoutPlaces } from './workoutPlaces'

test('a program of an older data folder stays on its days, and a copy repeats each of its weeks once', async () => {
  const { owner, store, anna, at, calendar } = inMarch()
  const base = await program(owner, { Learn: [1, 'A'], Build: [2, 'B'] })
  const planId = await assigned(owner, base.id, anna.id, { start_date: '2025-03-10', days: [1] })
  // What an earlier run left, and a first week that was over when the start moved a week later.
  const [first] = store.list(clientSessions, { client_plan_id: planId }, { order: 'scheduled_date' })
  store.insert(clientSessions, { ...first!, id: 'earlier', scheduled_date: '2025-01-06' })
  store.update(clientSessions, first!.id, { scheduled_date: '2025-03-03', program_week: 1 } as never)
  const { phases } = await planOf(owner, anna.id, planId)
  const off = { workout_id: first!.source_workout_session_id, week: 1, weekday: 3 }
  // Learn lasts one week, so week 2 of the program is the first week of Build: the phase expected
  // below.
  const cardio = { activity_type: 'cardio', config_json: {}, week: 2, weekday: 5 }
  const taken_off = { workouts: [off], activities: [cardio] }
  store.update(clientPlans, planId, { run_from: '2025-03-03', taken_off } as never)

  keepWorkoutPlaces(store)
  // The second run must change nothing: `program_week` and `run_from` are gone by then, and what
  // was taken off has its phase.
  keepWorkoutPlaces(store)

  const { activities } = store.must(clientPlans, planId).taken_off!
  expect(activities).toMatchObject([{ activity_type: 'cardio', phase_id: phases[1].id, weekday: 5 }])
  const days = ['01-06 A', '03-03 A', '03-17 B', '03-24 B']
  expect(await calendar()).toEqual(days)
  at('2025-03-18')
  await owner.patch(`/client-plans/${planId}/phases/${phases[0].id}`, { duration_value: 2 })
  expect(await calendar()).toEqual(days)
  await owner.post(`/client-plans/${planId}/duplicate`, { start_date: '2025-06-02', run_mode: 'calendar' })
  // Learn has two weeks now, so B starts on 06-16. 06-04 is weekday 3 of week 1, which `off`
  // names. The day of the earlier run isn't copied.
  expect((await calendar()).slice(4)).toEqual(['06-02 A', '06-04 A', '06-16 B', '06-23 B'])
})

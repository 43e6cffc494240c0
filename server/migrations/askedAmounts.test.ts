import { expect, test } from 'vitest'
import { row, section, single } from '@/lib/workout/fixtures'
import { workoutLogs } from '../rooms/training-log/records'
import { workouts } from '../rooms/workout/records'
import { practice } from '../testing'
import { tellAskedAmounts } from './askedAmounts'

test('planks and carries logged as repetitions get their seconds and metres, unless the workout was changed since', () => {
  const { store, orgId: org_id, anna } = practice()
  const plank = row('r', { exerciseId: 'plank', metric1Type: 'time', metric1Value: '30' })
  const carry = row('c', { exerciseId: 'carry', metric1Type: 'distance', metric1Value: '50 yd' })
  const content_json = { notes: '', sections: [section('s', [single(plank), single(carry)])] }
  const workout = store.insert(workouts, { org_id, content_json, updated_at: '2026-03-01T08:00:00.000Z' } as never)
  const log = (completed_at: string, reps_numeric: number) =>
    store.insert(workoutLogs, {
      ...{ org_id, client_id: anna.id, source_workout_session_id: workout.id, completed_at },
      set_logs: [
        { id: 'a', exercise_id: 'plank', program_row_id: 'r', reps_numeric },
        { id: 'b', exercise_id: 'carry', program_row_id: 'c', reps_numeric: reps_numeric + 20 },
      ],
    } as never).id
  const logs = [
    log('2026-03-02T08:00:00.000Z', 30),
    log('2026-03-02T08:00:00.000Z', 20),
    log('2026-02-02T08:00:00.000Z', 30),
  ]
  tellAskedAmounts(store)
  tellAskedAmounts(store)
  expect(logs.map((id) => store.must(workoutLogs, id).set_logs)).toMatchObject([
    [
      { reps_numeric: null, duration_sec: 30 },
      { reps_numeric: null, distance_m: 45.72 },
    ],
    [{ reps_numeric: 20 }, { reps_numeric: 40 }],
    [{ reps_numeric: 30 }, { reps_numeric: 50 }],
  ])
})

/*
 * Runs recentRecords over three logs of one exercise in a practice store, and checks which lift is
 * told, under which name and how many days ago.
 */
import { expect, it } from 'vitest'
import { practice } from '../../testing'
import { exercises } from '../exercises/records'
import { workoutLogs } from '../training-log/records'
import { recentRecords } from './recentRecords'

it('finds the record of a set logged per side, and none in a workout under way', () => {
  const { store, orgId, anna } = practice()
  // Its name was corrected since.
  const lunge = store.insert(exercises, { org_id: orgId, name: 'Lunge' } as never)
  const log = (log_date: string, set: object, status = 'completed') => {
    const set_logs = [{ exercise_id: lunge.id, exercise_name: 'Lung', ...set }]
    store.insert(workoutLogs, { org_id: orgId, client_id: anna.id, log_date, status, set_logs } as never)
  }
  log('2026-03-01', { reps_left: 8, reps_right: 8, load_numeric: 20 })
  log('2026-03-10', { reps_left: 8, reps_right: 8, load_left: 24, load_right: 24 })
  // By far the heaviest set, so it would win if a log that isn't finished counted.
  log('2026-03-12', { reps_numeric: 8, load_numeric: 90 }, 'in_progress')
  const found = recentRecords(store, [anna as never], new Date('2026-03-12T10:00:00Z'))
  // Seen from 12 March, 10 March counts as new and 1 March as earlier: 24 kg against 20 at equal
  // reps.
  expect(found.get(anna.id)).toEqual({ exercise: 'Lunge', set: { kg: 24, reps: 8 }, daysAgo: 2 })
})

import { bestLoggedSet, liftedKg } from '@/lib/training-log/bestSets'
import { toLoggedSet } from '@/lib/training-log/history'
import type { SetLog } from '@/lib/training-log/records'
import { workingSets } from '@/lib/training-log/sets'
import type { ClientVolume, DoneVolume } from '@/lib/training-log/statistics'
import { clientOf } from '../../access'
import { type Call, route } from '../../app'
import { weeksFrom } from '../../engines/days'
import { testedRecords } from '../../engines/exerciseRecords'
import { plannedInWeeks } from '../client-training/planned'
import { rangeAsked, weekStartOfClient } from '../goals/targets'
import { workouts } from '../workout/records'
import { finishedLogs } from './days'
import { isFinished, workoutLogs } from './records'

const allLogs = (call: Call, client_id: string) =>
  call.store.list(workoutLogs, { client_id }, { order: '-log_date' }).filter(isFinished)

route('GET', '/clients/:id/exercise-records', (call) => {
  const client = clientOf(call, call.params.id!)
  const records = testedRecords(allLogs(call, client.id))
  return [...records].map(([exercise_id, tested]) => ({ exercise_id, ...tested }))
})

route('GET', '/clients/:id/exercise-records/:exerciseId/sessions', (call) => {
  const client = clientOf(call, call.params.id!)
  const exerciseId = call.params.exerciseId!
  const logs = allLogs(call, client.id).flatMap((log) => {
    const set_logs = log.set_logs.filter((set) => set.exercise_id === exerciseId)
    return set_logs.length > 0 ? { id: log.id, log_date: log.log_date, set_logs } : []
  })
  return {
    records: testedRecords(logs).get(exerciseId) ?? {},
    sessions: logs.map(({ id, log_date, set_logs }) => ({
      workout_log_id: id,
      date: log_date,
      best: bestLoggedSet(set_logs),
    })),
  }
})

/** Planned and done work of each week, from which the browser counts sets for each muscle. */
route('GET', '/clients/:id/week-stats/volume', (call): ClientVolume => {
  const client = clientOf(call, call.params.id!)
  const { from, to } = rangeAsked(call)
  const weeks = weeksFrom(from, to, weekStartOfClient(call.store, client))
  const planned = plannedInWeeks(call.store, client, weeks)
  const logs = finishedLogs(call.store, client.id, { from: weeks[0]!.week_start, to: weeks.at(-1)!.week_end })
  const ids = [...new Set(planned.flat().map((one) => one.workout_session_id))]
  return {
    weeks: weeks.map(({ week_start, week_end }, index) => ({
      week_start,
      planned: planned[index]!.map(({ workout_session_id, overrides }) => ({ workout_session_id, overrides })),
      done: doneByExercise(
        logs.filter((log) => log.log_date! >= week_start && log.log_date! <= week_end).flatMap((log) => log.set_logs),
      ),
    })),
    workouts: Object.fromEntries(
      call.store
        .list(workouts, { id: ids })
        .map(({ id, content_json, workout_type }) => [id, { content_json, workout_type }]),
    ),
  }
})

function doneByExercise(sets: SetLog[]): DoneVolume[] {
  const done = new Map<string, DoneVolume & { tonnes_kg: number }>()
  for (const set of workingSets(sets)) {
    const { exercise_id } = set
    const sum = done.get(exercise_id) ?? { exercise_id, sets: 0, tonnes_kg: 0 }
    done.set(exercise_id, { exercise_id, sets: sum.sets + 1, tonnes_kg: sum.tonnes_kg + liftedKg(toLoggedSet(set)) })
  }
  return [...done.values()]
}

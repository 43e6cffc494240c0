/*
 * Answers questions about a client's finished training: the records by exercise, the sessions of
 * one exercise, and planned beside done volume week by week. For the volume, the weeks are laid
 * out first, and plan and logs are then read for just those weeks, so `planned` and `weeks` share
 * their positions. Workout contents are sent once, in a table by id to which the planned entries
 * point.
 */
import { clientLocalDate } from '@/lib/base/clientDates'
import { groupBy } from '@/lib/base/objects'
import { bestLoggedSet } from '@/lib/training-log/bestSets'
import type { ClientVolume, DoneVolume } from '@/lib/training-log/statistics'
import { countsTowardVolume } from '@/lib/workout/volume'
import { clientOf } from '../../access'
import { type Call, cachedRoute, route } from '../../app'
import { weeksFrom } from '../../engines/days'
import { plannedInWeeks } from '../client-training/planned'
import { rangeAsked, weekStartOfClient } from '../goals/targets'
import { workouts } from '../workout/records'
import { type LoggedWork, recordsOfClient, workOnVolume } from './loggedWork'
import { isFinished, workoutLogs } from './records'

const allLogs = (call: Call, client_id: string) =>
  call.store.list(workoutLogs, { client_id }, { order: '-log_date' }).filter(isFinished)

route('GET', '/clients/:id/exercise-records', (call) => {
  const client = clientOf(call, call.params.id!)
  return [...recordsOfClient(call.store, client.id)].map(([exercise_id, tested]) => ({ exercise_id, ...tested }))
})

route('GET', '/clients/:id/exercise-records/:exerciseId/sessions', (call) => {
  const client = clientOf(call, call.params.id!)
  const exerciseId = call.params.exerciseId!
  // A log without this exercise yields an empty array, which flatMap drops; the others keep their
  // order, newest day first.
  const logs = allLogs(call, client.id).flatMap((log) => {
    const set_logs = log.set_logs.filter((set) => set.exercise_id === exerciseId)
    return set_logs.length > 0 ? { id: log.id, log_date: log.log_date, set_logs } : []
  })
  return {
    records: recordsOfClient(call.store, client.id).get(exerciseId) ?? {},
    sessions: logs.map(({ id, log_date, set_logs }) => ({
      workout_log_id: id,
      date: log_date,
      best: bestLoggedSet(set_logs),
    })),
  }
})

/** Planned and done work of each week, from which the browser counts sets for each muscle. */
cachedRoute('/clients/:id/week-stats/volume', (call): ClientVolume => {
  const client = clientOf(call, call.params.id!)
  const { from, to } = rangeAsked(call)
  const weeks = weeksFrom(from, to, weekStartOfClient(call.store, client))
  const { planned } = plannedInWeeks(call.store, client, weeks, clientLocalDate(client.timezone, call.now))
  // Reads from the start of the first week to the end of the last, not just the days asked for, so
  // that weeks at the edges are summed whole.
  const logs = workOnVolume(
    call.store,
    client.id,
    { from: weeks[0]!.week_start, to: weeks.at(-1)!.week_end },
    countsTowardVolume,
  )
  const known = call.store.list(workouts, { id: [...new Set(planned.flat().map((one) => one.workout_id))] })
  const typeOf = new Map(known.map(({ id, workout_type }) => [id, workout_type]))
  // A planned entry with earlier content points to the id of that content instead of the
  // workout's. Both kinds therefore go into the table below, the earlier ones with the type that
  // their workout has now, or null if it is gone.
  const earlier = planned.flat().flatMap((one) => one.earlier ?? [])
  return {
    weeks: weeks.map(({ week_start, week_end }, index) => ({
      week_start,
      planned: planned[index]!.map(({ workout_id, overrides, earlier }) => ({
        workout_session_id: earlier?.id ?? workout_id,
        overrides,
      })),
      done: sumByExercise(
        logs.filter((log) => log.log_date >= week_start && log.log_date <= week_end).flatMap((log) => log.done),
      ),
    })),
    workouts: Object.fromEntries([
      ...known.map(({ id, content_json, workout_type }) => [id, { content_json, workout_type }]),
      ...earlier.map(({ id, content_json, workout_id }) => [
        id,
        { content_json, workout_type: typeOf.get(workout_id) ?? null },
      ]),
    ]),
  }
})

/**
 * Work comes split by log and by row: 3 sets in one row and 2 in another become one entry of 5.
 */
const sumByExercise = (done: LoggedWork['done']): DoneVolume[] =>
  [...groupBy(done, (one) => one.exercise_id)].map(([exercise_id, own]) => ({
    exercise_id,
    sets: own.reduce((sum, { sets }) => sum + sets, 0),
    tonnes_kg: own.reduce((sum, { tonnes_kg }) => sum + tonnes_kg, 0),
  }))

/*
 * Reads the client's cached workout logs and reduces them to one entry per day for lookup by date.
 * The reduction runs as the query's `select`, so the cache keeps the full logs for the other hooks
 * that read them.
 */
import { useQuery } from '@tanstack/react-query'
import { memoize } from '@/lib/base/memoize'
import { clientWorkoutLogsQuery } from '@/lib/training-log/cache'
import type { WorkoutLog } from '@/lib/training-log/records'
import { OUTSIDE_PROGRAM_NAME } from '@/lib/training-log/summary'

export interface ClientWorkoutDay {
  workoutName: string
  duration: number | null
  rating: number | null
  feedbackJson: Record<string, unknown> | null
}

/** The latest log of each day, by "yyyy-MM-dd". */
const workoutDaysOf = memoize((logs: WorkoutLog[]): ReadonlyMap<string, ClientWorkoutDay> => {
  const days = new Map<string, ClientWorkoutDay>()
  for (const log of logs) {
    // The logged date wins over the planned one, cut to its first ten characters; a log with
    // neither is skipped.
    const day = (log.log_date || log.scheduled_date)?.slice(0, 10)
    // The first log of a day wins, so the logs must come newest first.
    if (!day || days.has(day)) continue
    days.set(day, {
      workoutName: log.workout_name || (log.source_workout_session_id ? 'Workout' : OUTSIDE_PROGRAM_NAME),
      duration: log.duration_minutes,
      rating: log.rating ?? null,
      feedbackJson: log.feedback_json ?? null,
    })
  }
  return days
})

/** The days on which a client trained. */
export const useClientWorkoutData = (clientId: string) =>
  useQuery({ ...clientWorkoutLogsQuery(clientId), select: workoutDaysOf })

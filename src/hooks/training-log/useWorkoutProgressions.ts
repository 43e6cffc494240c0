import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { memoize } from '@/lib/base/memoize'
import { clientWorkoutLogsQuery, logDetailsQuery, loggedWorkoutQuery } from '@/lib/training-log/cache'
import {
  type HistoryExercise,
  inWorkoutOrder,
  type WorkoutHistoryGroup,
  workoutHistoryOf,
} from '@/lib/training-log/history'
import type { WorkoutLog } from '@/lib/training-log/records'
import { OUTSIDE_PROGRAM_KEY } from '@/lib/training-log/summary'
import { contentAt, type WorkoutSession } from '@/lib/workout/records'

interface LogDetails {
  workouts: WorkoutSession[]
  names: Record<string, string>
}

const NO_LOGS: WorkoutLog[] = []
const NO_DETAILS: LogDetails = { workouts: [], names: {} }

/** Worked out once, although several views ask. */
const historyOf = memoize((logs: WorkoutLog[]) =>
  memoize(({ workouts, names }: LogDetails) => workoutHistoryOf(logs, workouts, names)),
)
const detailsQueryOf = memoize((logs: WorkoutLog[]) => (clientId: string) => logDetailsQuery(clientId, logs))

/** All of a client's logs by workout, newest first, with their sets. What was prescribed follows a moment later. */
export function useWorkoutProgressions(clientId: string) {
  const logs = useQuery(clientWorkoutLogsQuery(clientId))
  const details = useQuery(detailsQueryOf(logs.data ?? NO_LOGS)(clientId))
  return { ...logs, data: logs.data && historyOf(logs.data)(details.data ?? NO_DETAILS) }
}

/**
 * The `content_json` of a logged workout, at a moment what it held then; nothing for one that is gone, or for logs outside
 * the program.
 */
export function useLoggedContent(workoutSessionId: string, moment?: string): unknown {
  const isStored = workoutSessionId !== OUTSIDE_PROGRAM_KEY
  const workout = useQuery({ ...loggedWorkoutQuery(workoutSessionId), enabled: isStored }).data?.session
  return workout && moment ? contentAt(workout, moment) : workout?.content_json
}

/** The exercises of a logged workout in the order of its prescription. */
export function useExercisesInOrder({ workoutSessionId, exercises }: WorkoutHistoryGroup): HistoryExercise[] {
  const content = useLoggedContent(workoutSessionId)
  return useMemo(() => inWorkoutOrder(exercises, content), [exercises, content])
}

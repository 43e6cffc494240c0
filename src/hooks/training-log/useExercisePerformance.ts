import { useQuery } from '@tanstack/react-query'
import { useCallback } from 'react'
import { clientWorkoutLogsQuery, exerciseRecordSessionsQuery } from '@/lib/training-log/cache'
import { performanceSetsOf } from '@/lib/training-log/performance'
import type { WorkoutLog } from '@/lib/training-log/records'

/** Every set that a client has logged of one exercise. */
export const useExercisePerformance = (clientId: string, exerciseId: string) =>
  useQuery({
    ...clientWorkoutLogsQuery(clientId),
    select: useCallback((logs: WorkoutLog[]) => performanceSetsOf(logs, exerciseId), [exerciseId]),
  })

/** The heaviest sets that the client has really lifted. */
export const useExerciseRecordSessions = (clientId: string, exerciseId: string) =>
  useQuery(exerciseRecordSessionsQuery(clientId, exerciseId))

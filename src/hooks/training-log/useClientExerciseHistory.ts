import { useQuery } from '@tanstack/react-query'
import { clientWorkoutLogsQuery } from '@/lib/training-log/cache'
import { listLoggedExercises } from '@/lib/training-log/loggedExercises'

/** Every exercise that a client has done, and when last. */
export const useClientExerciseHistory = (clientId: string) =>
  useQuery({ ...clientWorkoutLogsQuery(clientId), select: listLoggedExercises })

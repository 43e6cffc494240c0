import { useQuery } from '@tanstack/react-query'
import { workoutHistoryQuery } from '@/lib/training-log/cache'

/** All of a client's logs by workout, newest first, with their sets and what the coach had prescribed. */
export const useWorkoutProgressions = (clientId: string) => useQuery(workoutHistoryQuery(clientId))

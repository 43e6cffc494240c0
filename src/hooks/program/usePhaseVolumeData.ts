import { useQuery } from '@tanstack/react-query'
import { phaseContentsQuery } from '@/lib/program/cache'

/** The sections of a phase's structured workouts, in their order; nothing for a phase without any. */
export function usePhaseVolumeData(workouts: { id: string; workout_type?: string | null }[]) {
  const ids = workouts.filter(({ workout_type }) => workout_type === 'structured').map(({ id }) => id)
  return useQuery({ ...phaseContentsQuery(ids), enabled: ids.length > 0 })
}

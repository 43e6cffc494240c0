import { useQueries, useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { phaseWorkoutsQuery, programActivitiesQuery } from '@/lib/program/cache'
import type { Program, ProgramPhase } from '@/lib/program/records'

const NO_PHASES: ProgramPhase[] = []

/** What the preview of a program shows. Its head and its body read the same data. */
export function useProgramPreviewData(program: Pick<Program, 'id' | 'phases'> | null | undefined, enabled = true) {
  const orgId = useOrgId()
  const phases = program?.phases ?? NO_PHASES
  const isWanted = enabled && Boolean(program?.id)
  const workouts = useQueries({
    queries: phases.map((phase) => ({
      ...phaseWorkoutsQuery(orgId, phase.id),
      enabled: isWanted && Boolean(orgId),
    })),
  })
  const activities = useQuery({ ...programActivitiesQuery(program?.id ?? ''), enabled: isWanted })
  return {
    /** One result for each phase. */
    workouts,
    activities,
    workoutCount: workouts.reduce((sum, { data }) => sum + (data?.length ?? 0), 0),
  }
}

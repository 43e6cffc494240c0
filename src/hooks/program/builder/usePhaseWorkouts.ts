/*
 * Loads the workouts of each phase with a query of its own and offers them as a map by phase id
 * and as a lookup with loading state. The other phases wait until the first query has succeeded or
 * failed.
 */
import { type UseQueryResult, useQueries, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { phaseWorkoutsQuery } from '@/lib/program/cache'
import type { EditorPhase, WorkoutsByPhase } from '@/lib/program/editor'
import { type PhaseWorkoutItem, phaseWorkoutOf } from '@/lib/program/phaseWorkouts'
import type { WorkoutSession } from '@/lib/workout/records'

/**
 * Defined outside the hook, as is `listsOf`: a function made anew in each render would make the
 * query library run it again each time.
 */
const toItems = (workouts: WorkoutSession[]): PhaseWorkoutItem[] => workouts.map(phaseWorkoutOf)

/** The same list of the same objects until one of them changes. */
const listsOf = (results: UseQueryResult<PhaseWorkoutItem[]>[]) =>
  results.map(({ data, isPending, isError, isFetching, refetch }) => ({
    items: data,
    isLoading: isPending,
    isError: isError && !data,
    isFetching,
    refetch,
  }))

/** The workouts of all phases as the server holds them. Those of the phase on screen come first. */
export function usePhaseWorkouts(phases: EditorPhase[], shownPhaseId: string | null) {
  const orgId = useOrgId()
  const first = (phases.find(({ id }) => id === shownPhaseId) ?? phases[0])?.id ?? ''
  const isFirstPending = useQuery(phaseWorkoutsQuery(orgId, first)).isPending
  const results = useQueries({
    queries: phases.map(({ id }) => ({
      ...phaseWorkoutsQuery(orgId, id),
      select: toItems,
      enabled: Boolean(orgId) && (id === first || !isFirstPending),
    })),
    combine: listsOf,
  })
  // The joined ids stay equal when a phase is merely edited, so `known` keeps its identity.
  const ids = phases.map((phase) => phase.id).join()
  const known = useMemo<WorkoutsByPhase>(
    () => new Map(ids.split(',').map((id, at) => [id, results[at]?.items])),
    [ids, results],
  )
  // An unknown id gives index -1 and so undefined.
  const of = (phaseId: string | undefined) => results[phases.findIndex(({ id }) => id === phaseId)]
  return { known, of }
}

import { usePrefetchQuery, useQuery } from '@tanstack/react-query'
import { useCallback } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useHoldBack } from '@/hooks/useHoldBack'
import { memoize } from '@/lib/base/memoize'
import {
  exerciseAliasesQuery,
  exerciseFavouritesQuery,
  exerciseLibraryQuery,
  exerciseUsageQuery,
} from '@/lib/exercises/cache'
import {
  type ExerciseListing,
  type ExerciseOverride,
  type MergedExercise,
  mergeExerciseOverrides,
} from '@/lib/exercises/records'

const NO_OVERRIDES: ExerciseOverride[] = []
const NO_EXERCISES: MergedExercise[] = []

// Many pickers read the same listing: it is merged once, and all get the same list.
const mergedListing = memoize(({ exercises, overrides }: ExerciseListing) =>
  mergeExerciseOverrides(exercises, overrides),
)

/**
 * Every exercise of the current organisation, its customisations applied, archived ones included.
 * Pickers pass `enabled: false` while they are closed.
 */
export function useExerciseLibrary({ enabled = true }: { enabled?: boolean } = {}) {
  const orgId = useOrgId()
  const query = exerciseLibraryQuery(orgId)
  const {
    data,
    isLoading,
    isError,
    refetch: refetchListing,
  } = useQuery({ ...query, enabled: query.enabled && enabled })

  /** Resolves to the fresh list, or after a failure to what is still known; it never rejects. */
  const refetch = useCallback(async () => {
    const { data } = await refetchListing()
    return data ? mergedListing(data) : NO_EXERCISES
  }, [refetchListing])

  return {
    exercises: data ? mergedListing(data) : NO_EXERCISES,
    overrides: data?.overrides ?? NO_OVERRIDES,
    isLoading,
    /** Nothing could be loaded; offer to try again. */
    isError: isError && !data,
    refetch,
  }
}

/**
 * For an editor that is still reading its record: what stands beside it is asked for at the same time. Returns whether
 * to hold it back for the exercises, since the volume above its rows would push those down.
 */
export function useExercisesAhead() {
  const orgId = useOrgId()
  usePrefetchQuery(exerciseFavouritesQuery(orgId))
  usePrefetchQuery(exerciseUsageQuery(orgId))
  usePrefetchQuery(exerciseAliasesQuery(orgId))
  return useHoldBack(useQuery(exerciseLibraryQuery(orgId)))
}

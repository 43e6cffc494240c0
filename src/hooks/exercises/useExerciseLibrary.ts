import { useQuery } from '@tanstack/react-query'
import { useCallback } from 'react'
import { useOrg } from '@/hooks/core/useOrg'
import { exerciseLibraryQuery } from '@/lib/exercises/cache'
import {
  type ExerciseListing,
  type ExerciseOverride,
  type MergedExercise,
  mergeExerciseOverrides,
} from '@/lib/exercises/records'

const NO_OVERRIDES: ExerciseOverride[] = []
const NO_EXERCISES: MergedExercise[] = []

// Many pickers read the same listing: it is merged once, and all get the same list.
const mergedListings = new WeakMap<ExerciseListing, MergedExercise[]>()

function mergedListing(listing: ExerciseListing | undefined): MergedExercise[] {
  if (!listing) return NO_EXERCISES
  let merged = mergedListings.get(listing)
  if (!merged) {
    merged = mergeExerciseOverrides(listing.exercises, listing.overrides)
    mergedListings.set(listing, merged)
  }
  return merged
}

/**
 * Every exercise of the current organisation, its customisations applied, archived ones included.
 * Pickers pass `enabled: false` while they are closed.
 */
export function useExerciseLibrary({ enabled = true }: { enabled?: boolean } = {}) {
  const { currentOrg } = useOrg()
  const query = exerciseLibraryQuery(currentOrg?.id)
  const {
    data,
    isLoading,
    isError,
    refetch: refetchListing,
  } = useQuery({ ...query, enabled: query.enabled && enabled })

  /** Resolves to the fresh list, or after a failure to what is still known; it never rejects. */
  const refetch = useCallback(async () => mergedListing((await refetchListing()).data), [refetchListing])

  return {
    exercises: mergedListing(data),
    overrides: data?.overrides ?? NO_OVERRIDES,
    isLoading,
    /** Nothing could be loaded; offer to try again. */
    isError: isError && !data,
    refetch,
  }
}

import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useDebounced } from '@/hooks/useDebounced'
import { exerciseTagLinksQuery } from '@/lib/exercises/cache'
import { type ExerciseFilters, matchesExerciseFilters } from '@/lib/exercises/filters'
import { exerciseAliasList, type MergedExercise, tagIdsByExercise } from '@/lib/exercises/records'
import { searchableList } from '@/lib/exercises/search'
import { useExerciseAliasMap } from './useExerciseAliases'

/** The exercises that pass the filters and the search: the best match first, else in the order of the library. */
export function useFilteredExercises(exercises: MergedExercise[], filters: ExerciseFilters, search: string) {
  const orgId = useOrgId()
  const aliasMap = useExerciseAliasMap()
  const find = useMemo(
    () => searchableList(exercises, (exercise) => ({ aliases: exerciseAliasList(exercise, aliasMap) })),
    [exercises, aliasMap],
  )

  const linksQuery = exerciseTagLinksQuery(orgId, exercises)
  const { data: links, isLoading } = useQuery({
    ...linksQuery,
    enabled: linksQuery.enabled && filters.tagIds.length > 0,
  })
  const tagIds = useMemo(() => tagIdsByExercise(links ?? []), [links])

  // The letter typed appears at once, the list follows.
  const searched = useDebounced(search)
  const found = useMemo(
    () =>
      find(searched).filter((exercise) =>
        matchesExerciseFilters(exercise, filters, '', { tagIds: tagIds.get(exercise.id) }),
      ),
    [find, filters, searched, tagIds],
  )
  return {
    found,
    /** Which exercises have the tags asked for is still being read. */
    isLoading,
  }
}

import { useQuery } from '@tanstack/react-query'
import { useCallback, useMemo } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useExerciseAliasMap } from '@/hooks/exercises/useExerciseAliases'
import { useExerciseFavourites } from '@/hooks/exercises/useExerciseFavourites'
import { useExerciseLibrary } from '@/hooks/exercises/useExerciseLibrary'
import { useHoldBack } from '@/hooks/useHoldBack'
import { exerciseFavouritesQuery, exerciseTagLinksQuery, exerciseUsageQuery } from '@/lib/exercises/cache'
import { tagIdsByExercise } from '@/lib/exercises/records'
import {
  browseLibrary,
  type LibraryQuestion,
  libraryOrder,
  recentExerciseIds,
  searchLibrary,
} from '@/lib/workout/libraryOrder'

/** The exercises beside a workout, in the order in which a builder needs them. */
export function useBuilderLibrary({ readsTags }: { readsTags: boolean }) {
  const orgId = useOrgId()
  const { exercises: everything, isLoading: isListLoading, isError, refetch } = useExerciseLibrary()
  const exercises = useMemo(() => everything.filter((exercise) => !exercise.is_archived), [everything])
  const aliases = useExerciseAliasMap()
  const { favouriteIds, toggleFavourite } = useExerciseFavourites()
  const usageQuery = useQuery(exerciseUsageQuery(orgId))
  const usage = usageQuery.data
  // The order follows from both: late, they would move a row from under the finger.
  const isOrderLoading = useHoldBack(useQuery(exerciseFavouritesQuery(orgId)), usageQuery)
  const tagLinks = exerciseTagLinksQuery(orgId, exercises)
  const { data: links, isLoading: areTagsLoading } = useQuery({
    ...tagLinks,
    enabled: tagLinks.enabled && readsTags,
  })

  const order = useMemo(() => libraryOrder(favouriteIds, usage), [favouriteIds, usage])
  const recents = useMemo(() => recentExerciseIds(usage), [usage])
  const tagIds = useMemo(() => tagIdsByExercise(links ?? []), [links])
  const library = useMemo(() => browseLibrary(exercises, aliases, order), [exercises, aliases, order])
  const find = useCallback(
    (question: LibraryQuestion) => searchLibrary(library, question, order, recents, tagIds),
    [library, order, recents, tagIds],
  )
  return {
    exercises,
    aliases,
    // Until the tags are known, a filter by tag would read as finding nothing.
    isLoading: isListLoading || isOrderLoading || areTagsLoading,
    isError,
    refetch,
    favourites: order.favourites,
    toggleFavourite,
    find,
  }
}

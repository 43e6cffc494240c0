import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import {
  fetchExerciseAliases,
  fetchExerciseFavourites,
  fetchExercises,
  fetchExerciseTags,
  fetchExerciseUsage,
  fetchPlatformVideos,
} from './api'
import type { Exercise, ExerciseListing, ExerciseTagLink } from './records'

export const exerciseKeys = {
  library: (orgId: string) => ['exercise_library', orgId] as const,
  aliases: (orgId: string) => ['exercise_aliases', orgId] as const,
  favourites: (orgId: string) => ['exercise-favourites', orgId] as const,
  usage: (orgId: string) => ['exercise-usage', orgId] as const,
  tagLinks: (orgId: string) => ['exercise_library_tags', orgId] as const,
  platformVideos: ['exercise-platform-videos'] as const,
}

const EMPTY_LISTING: ExerciseListing = { exercises: [], overrides: [] }

export const exerciseLibraryQuery = (orgId: string) =>
  queryOptions({
    queryKey: exerciseKeys.library(orgId),
    queryFn: ({ signal }) => (orgId ? fetchExercises(orgId, signal) : EMPTY_LISTING),
    enabled: Boolean(orgId),
    staleTime: 30_000,
  })

export const exerciseAliasesQuery = (orgId: string) =>
  queryOptions({
    queryKey: exerciseKeys.aliases(orgId),
    queryFn: () => (orgId ? fetchExerciseAliases({ orgId }) : []),
    enabled: Boolean(orgId),
    staleTime: 60_000,
  })

export const exerciseFavouritesQuery = (orgId: string) =>
  queryOptions({
    queryKey: exerciseKeys.favourites(orgId),
    queryFn: () => (orgId ? fetchExerciseFavourites(orgId) : []),
    enabled: Boolean(orgId),
    staleTime: 30_000,
  })

export const exerciseUsageQuery = (orgId: string) =>
  queryOptions({
    queryKey: exerciseKeys.usage(orgId),
    queryFn: () => fetchExerciseUsage(orgId),
    enabled: Boolean(orgId),
    staleTime: 300_000,
  })

/** The tag links of the organisation's own exercises; platform exercises carry none. A failed read counts as no tags. */
export function exerciseTagLinksQuery(orgId: string, exercises: Exercise[]) {
  const ids = exercises.filter((exercise) => !exercise.is_platform).map((exercise) => exercise.id)
  return queryOptions({
    queryKey: [...exerciseKeys.tagLinks(orgId), ids.join(',')],
    queryFn: async () => (await Promise.all(ids.map((id) => fetchExerciseTags(id).catch(noLinks)))).flat(),
    enabled: Boolean(orgId) && exercises.length > 0,
  })
}

const noLinks = (): ExerciseTagLink[] => []

/** The approved clips of platform exercises. The reply itself is the map, without an envelope. */
export const platformVideosQuery = queryOptions({
  queryKey: exerciseKeys.platformVideos,
  queryFn: fetchPlatformVideos,
  staleTime: 60_000,
})

/** An exercise or an override was made, changed or removed. */
export const exercisesChanged = (orgId: string) =>
  queryClient.invalidateQueries({ queryKey: exerciseKeys.library(orgId) })

export const exerciseAliasesChanged = (orgId: string) =>
  queryClient.invalidateQueries({ queryKey: exerciseKeys.aliases(orgId) })

/** An exercise got or lost tags: every list that filters by tags reads the links again. */
export const exerciseTagsChanged = (orgId: string) =>
  queryClient.invalidateQueries({ queryKey: exerciseKeys.tagLinks(orgId) })

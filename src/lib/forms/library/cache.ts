/*
 * Cached queries for poses, favourites and ready-made questions, with the functions that mark them
 * stale after a change. Server rows are converted while fetching, so readers of the question
 * shelves get the converted shape.
 */
import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import type { FormCategory } from '@/lib/forms/records'
import { progressPosesChanged } from '@/lib/progress/cache'
import { fetchFavoritePoses, fetchPoseLibrary, fetchSmartFieldCategories, fetchSmartFieldDefinitions } from './api'
import { type SmartFieldCategory, toSmartFieldCategory, toSmartFieldDefinition } from './smartFields'

type Id = string | null | undefined

/**
 * Shared by the query and its invalidation, so that the two can't drift apart.
 */
const favoritePosesKey = (orgId: Id) => ['favorite-poses', orgId] as const

export const poseLibraryQuery = (orgId: Id) =>
  queryOptions({ queryKey: ['pose-library', orgId] as const, queryFn: () => fetchPoseLibrary(orgId ?? undefined) })

export const favoritePosesQuery = (orgId: Id) =>
  queryOptions({
    queryKey: favoritePosesKey(orgId),
    // The cast relies on the query being disabled without an organisation. The ids become a set
    // for quick lookups.
    queryFn: async () => new Set((await fetchFavoritePoses(orgId as string)).map((mark) => mark.pose_id)),
    enabled: Boolean(orgId),
  })

/** The ready-made questions offered for a kind of form, shelf by shelf; for all kinds without one. */
export const smartFieldsQuery = (formCategory?: FormCategory) =>
  queryOptions({
    queryKey: ['smart-field-categories-with-definitions', formCategory] as const,
    queryFn: async (): Promise<SmartFieldCategory[]> => {
      const all = (await fetchSmartFieldCategories()).map(toSmartFieldCategory)
      const categories = formCategory ? all.filter((one) => one.formTypes.includes(formCategory)) : all
      // With no shelf left to fill, the second request is spared.
      if (!categories.length) return []
      const definitions = (await fetchSmartFieldDefinitions()).map(toSmartFieldDefinition)
      return categories.map((category) => ({
        ...category,
        definitions: definitions.filter((definition) => definition.categoryId === category.id),
      }))
    },
  })

/** A pose was made, changed or deleted. */
export async function posesChanged() {
  // The key has no organisation, so it matches as a prefix and reaches the pose library of each
  // one.
  await queryClient.invalidateQueries({ queryKey: ['pose-library'] })
  await progressPosesChanged()
}

/**
 * Other organisations' favourites stay as they are.
 */
export const favoritePosesChanged = (orgId: string) =>
  queryClient.invalidateQueries({ queryKey: favoritePosesKey(orgId) })

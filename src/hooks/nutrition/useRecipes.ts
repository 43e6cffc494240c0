/*
 * Reads and changes an organisation's recipes through React Query. The list and the tags are both
 * derived from the one query that `recipesQuery` describes. Each mutation calls `recipesChanged`
 * once it is done, so readers follow without being told by the caller.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toast } from '@/hooks/toast'
import { memoize } from '@/lib/base/memoize'
import { readAnew } from '@/lib/core/cache'
import { Refusal } from '@/lib/core/failures'
import { createRecipe, deleteRecipe, favouriteRecipe, unfavouriteRecipe, updateRecipe } from '@/lib/nutrition/api'
import { recipeFavouriteChanging, recipesChanged, recipesQuery } from '@/lib/nutrition/cache'
import {
  copyOfRecipe,
  filterRecipes,
  type Recipe,
  type RecipeFilters,
  type RecipeToSave,
  recipeBody,
  recipeChanges,
  tagsOfRecipes,
} from '@/lib/nutrition/recipes'

/** The recipes that the organisation may use, filtered. `data` is missing until they are loaded. */
export function useRecipes(filters?: RecipeFilters) {
  const query = useQuery(recipesQuery(useOrgId()))
  // Without filters the query's own list is passed on. The memo compares `filters` by identity, so
  // a caller that builds a new object on each render has the list filtered each time.
  const data = useMemo(
    () => (query.data && filters ? filterRecipes(query.data, filters) : query.data),
    [query.data, filters],
  )
  return { ...query, data }
}

/**
 * One shared array: a new `[]` on each render would look like a change to effects and memos that
 * depend on the tags.
 */
const NO_TAGS: string[] = []
/**
 * Made once, outside the hook: with a stable `select` the query needn't run it again while its
 * data is the same.
 */
const allTags = memoize(tagsOfRecipes)

/** Every tag that some recipe has. */
export function useRecipeTags(): string[] {
  return useQuery({ ...recipesQuery(useOrgId()), select: allTags }).data ?? NO_TAGS
}

const SAVING = {
  meta: { failed: 'Failed to save recipe' },
  // Returning the promise keeps the mutation pending until the refresh is over, though the message
  // already shows.
  onSuccess: () => {
    toast.success('Recipe saved successfully')
    return recipesChanged()
  },
}

/** Saves a new recipe, with the macros and allergens that its lines hold. */
export function useCreateRecipe() {
  const orgId = useOrgId()
  return useMutation({
    mutationFn: async (recipe: RecipeToSave) => {
      if (!orgId) throw new Error('No organization selected')
      return createRecipe(recipeBody(orgId, recipe))
    },
    ...SAVING,
  })
}

export const useUpdateRecipe = () =>
  useMutation({
    // `was` is taken out first, so that `recipeChanges` sees only the edited fields, and is then
    // sent beside them.
    mutationFn: ({ id, was, ...changes }: { id: string; was: object } & Partial<RecipeToSave>) =>
      updateRecipe(id, { ...recipeChanges(changes), was }),
    meta: { failed: 'Failed to update recipe' },
    onSuccess: () => {
      toast.success('Recipe updated')
      return recipesChanged()
    },
  })

export const useDeleteRecipe = () =>
  useMutation({
    mutationFn: deleteRecipe,
    meta: { failed: 'Failed to delete recipe' },
    onSuccess: () => {
      toast.success('Recipe deleted')
      return recipesChanged()
    },
  })

/** Saves a copy of a recipe, as it is stored, as the organisation's own. */
export function useDuplicateRecipe() {
  const orgId = useOrgId()
  return useMutation({
    // Only the id is used of the recipe handed in; the content comes from `readAnew`.
    mutationFn: async ({ id }: Recipe) =>
      createRecipe(recipeBody(orgId, copyOfRecipe(await readAnew(recipesQuery(orgId), id)))),
    ...SAVING,
  })
}

/** Stars a recipe for the organisation, or takes the star away. */
export function useToggleRecipeFavourite() {
  const orgId = useOrgId()
  return useMutation({
    // `isFavourite` is the state wanted, not the present one: true adds the star, false removes
    // it.
    mutationFn: async ({ id, isFavourite }: { id: string; isFavourite: boolean }) => {
      if (!orgId) throw new Refusal('No organisation selected')
      await (isFavourite ? favouriteRecipe(id, orgId) : unfavouriteRecipe(id, orgId))
    },
    meta: { failed: 'Failed to update favourite' },
    // Runs before the request. Without an organisation it does nothing, as the mutation is then
    // refused.
    onMutate: ({ id, isFavourite }) => (orgId ? recipeFavouriteChanging(id, isFavourite) : undefined),
    // Also runs after a failure.
    onSettled: () => recipesChanged(),
  })
}

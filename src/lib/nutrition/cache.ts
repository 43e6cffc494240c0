import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchNutritionPlans, fetchRecipes, type NutritionPlanQuery, type PlanScope } from './api'
import type { NutritionPlanFilters } from './plans'
import type { Recipe } from './recipes'

type Id = string | null | undefined

const nutritionPlanKeys = {
  lists: ['nutrition-plans'] as const,
  list: (orgId: Id, asked: NutritionPlanQuery) => ['nutrition-plans', orgId, asked] as const,
}

const SCOPES: Record<string, PlanScope> = { system: 'system', coach: 'org' }

/** All templates of one kind; other filters work on this list. */
export const nutritionPlansQuery = (
  orgId: Id,
  { source, planType, status }: Pick<NutritionPlanFilters, 'source' | 'planType' | 'status'> = {},
) => {
  const asked = { scope: SCOPES[source ?? ''] ?? 'all', planType, status }
  return queryOptions({
    queryKey: nutritionPlanKeys.list(orgId, asked),
    queryFn: () => fetchNutritionPlans(orgId as string, asked),
    enabled: Boolean(orgId),
  })
}

/** A template was made, changed or deleted. */
export const nutritionPlansChanged = () => queryClient.invalidateQueries({ queryKey: nutritionPlanKeys.lists })

const recipeKeys = {
  lists: ['recipes'] as const,
  list: (orgId: Id) => ['recipes', orgId] as const,
}

/** All recipes of an organisation. Filters work on this one list. */
export const recipesQuery = (orgId: Id) =>
  queryOptions({
    queryKey: recipeKeys.list(orgId),
    queryFn: ({ signal }) => fetchRecipes(orgId as string, signal),
    enabled: Boolean(orgId),
    staleTime: 60_000,
  })

/** A recipe was made, changed or deleted, or got another photo. */
export const recipesChanged = () => queryClient.invalidateQueries({ queryKey: recipeKeys.lists })

/** The star changes at once; `recipesChanged` brings back what the server has. */
export async function recipeFavouriteChanging(recipeId: string, isFavourite: boolean) {
  await queryClient.cancelQueries({ queryKey: recipeKeys.lists })
  queryClient.setQueriesData<Recipe[]>({ queryKey: recipeKeys.lists }, (recipes) =>
    recipes?.map((recipe) => (recipe.id === recipeId ? { ...recipe, is_favourite: isFavourite } : recipe)),
  )
}

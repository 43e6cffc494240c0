import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchNutritionPlan, fetchNutritionPlans, fetchRecipes, type PlanScope } from './api'
import { filterNutritionPlans, type NutritionPlanFilters } from './plans'
import type { Recipe } from './recipes'

type Id = string | null | undefined

const nutritionPlanKeys = {
  lists: ['nutrition-plans'] as const,
  list: (orgId: Id, filters?: NutritionPlanFilters) => ['nutrition-plans', orgId, filters] as const,
  detail: (planId: Id) => ['nutrition-plan', planId] as const,
}

const SCOPES: Record<string, PlanScope> = { system: 'system', coach: 'org' }

export const nutritionPlansQuery = (orgId: Id, filters: NutritionPlanFilters = {}) =>
  queryOptions({
    queryKey: nutritionPlanKeys.list(orgId, filters),
    queryFn: async () => {
      const scope = SCOPES[filters.source ?? ''] ?? 'all'
      const { planType, status } = filters
      const plans = await fetchNutritionPlans(orgId as string, { scope, planType, status })
      return filterNutritionPlans(plans ?? [], filters)
    },
    enabled: Boolean(orgId),
  })

export const nutritionPlanQuery = (planId: Id) =>
  queryOptions({
    queryKey: nutritionPlanKeys.detail(planId),
    queryFn: () => fetchNutritionPlan(planId as string),
    enabled: Boolean(planId),
  })

/** A template was made, changed or deleted; its id when its own record may be on screen. */
export const nutritionPlansChanged = (planId?: string) =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: nutritionPlanKeys.lists }),
    planId && queryClient.invalidateQueries({ queryKey: nutritionPlanKeys.detail(planId) }),
  ])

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

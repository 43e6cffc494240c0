import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchNutritionPlan, fetchNutritionPlans, type PlanScope } from './api'
import { filterNutritionPlans, type NutritionPlanFilters } from './plans'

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

import { useMutation, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toast } from '@/hooks/toast'
import { createNutritionPlan, deleteNutritionPlan, fetchNutritionPlan, updateNutritionPlan } from '@/lib/nutrition/api'
import { nutritionPlansChanged, nutritionPlansQuery } from '@/lib/nutrition/cache'
import {
  filterNutritionPlans,
  type NutritionPlan,
  type NutritionPlanFilters,
  type NutritionPlanInput,
  nutritionPlanBody,
  nutritionPlanChanges,
} from '@/lib/nutrition/plans'

/** The plan templates that the organisation may use, filtered. `data` is missing until they are loaded. */
export function useNutritionPlans(filters?: NutritionPlanFilters) {
  const query = useQuery(nutritionPlansQuery(useOrgId(), filters))
  const data = useMemo(
    () => (query.data && filters ? filterNutritionPlans(query.data, filters) : query.data),
    [query.data, filters],
  )
  return { ...query, data }
}

const SAVING = {
  meta: { failed: 'Failed to save nutrition plan' },
  onSuccess: () => {
    toast.success('Nutrition plan saved successfully')
    return nutritionPlansChanged()
  },
}

/** Saves a new template, with the macros and allergens that its content holds. */
export function useCreateNutritionPlan() {
  const orgId = useOrgId()
  return useMutation({
    mutationFn: async (plan: NutritionPlanInput) => {
      if (!orgId) throw new Error('No organization selected')
      return createNutritionPlan(nutritionPlanBody(orgId, plan))
    },
    ...SAVING,
  })
}

export const useUpdateNutritionPlan = () =>
  useMutation({
    mutationFn: ({ id, was, ...changes }: { id: string; was: object } & Partial<NutritionPlanInput>) =>
      updateNutritionPlan(id, { ...nutritionPlanChanges(changes), was }),
    meta: { failed: 'Failed to update nutrition plan' },
    onSuccess: () => {
      toast.success('Nutrition plan updated')
      return nutritionPlansChanged()
    },
  })

export const useDeleteNutritionPlan = () =>
  useMutation({
    mutationFn: deleteNutritionPlan,
    meta: { failed: 'Failed to delete nutrition plan' },
    onSuccess: () => {
      toast.success('Nutrition plan deleted')
      return nutritionPlansChanged()
    },
  })

/** Saves a copy of the template with this id, as it is stored, as a draft. */
export function useDuplicateNutritionPlan() {
  const orgId = useOrgId()
  return useMutation({
    mutationFn: async (id: string) =>
      createNutritionPlan(nutritionPlanBody(orgId, copyOf(await fetchNutritionPlan(id)))),
    ...SAVING,
  })
}

const copyOf = (plan: NutritionPlan): NutritionPlanInput => ({
  name: `${plan.name} (Copy)`,
  plan_type: plan.plan_type,
  status: 'draft',
  description: plan.description,
  image_url: plan.image_url,
  content_json: plan.content_json,
  tags_json: plan.tags_json ?? [],
  macros: {
    calories: plan.calories,
    protein: plan.protein,
    carbs: plan.carbs,
    fats: plan.fats,
    fiber: plan.fiber,
  },
})

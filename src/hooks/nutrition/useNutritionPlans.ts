import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrg } from '@/hooks/core/useOrg'
import { toast } from '@/hooks/toast'
import { createNutritionPlan, deleteNutritionPlan, updateNutritionPlan } from '@/lib/nutrition/api'
import { nutritionPlanQuery, nutritionPlansChanged, nutritionPlansQuery } from '@/lib/nutrition/cache'
import {
  type NutritionPlan,
  type NutritionPlanFilters,
  type NutritionPlanInput,
  nutritionPlanBody,
  nutritionPlanChanges,
} from '@/lib/nutrition/plans'

/** The plan templates that the organisation may use, filtered. */
export function useNutritionPlans(filters?: NutritionPlanFilters) {
  const { currentOrg } = useOrg()
  return useQuery(nutritionPlansQuery(currentOrg?.id, filters))
}

export function useNutritionPlan(planId: string | null | undefined) {
  const { currentOrg } = useOrg()
  const query = nutritionPlanQuery(planId)
  return useQuery({ ...query, enabled: Boolean(planId && currentOrg?.id) })
}

/** Saves a new template, with the macros and allergens that its content holds. */
export function useCreateNutritionPlan() {
  const { currentOrg } = useOrg()
  return useMutation({
    mutationFn: async (plan: NutritionPlanInput) => {
      if (!currentOrg) throw new Error('No organization selected')
      return createNutritionPlan(nutritionPlanBody(currentOrg.id, plan))
    },
    meta: { failed: 'Failed to save nutrition plan' },
    onSuccess: () => {
      toast.success('Nutrition plan saved successfully')
      return nutritionPlansChanged()
    },
  })
}

export const useUpdateNutritionPlan = () =>
  useMutation({
    mutationFn: ({ id, ...changes }: { id: string } & Partial<NutritionPlanInput>) =>
      updateNutritionPlan(id, nutritionPlanChanges(changes)),
    meta: { failed: 'Failed to update nutrition plan' },
    onSuccess: (plan) => {
      toast.success('Nutrition plan updated')
      return nutritionPlansChanged(plan.id)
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

/** Saves a copy of a template as a draft. */
export function useDuplicateNutritionPlan() {
  const { mutate, mutateAsync, ...creation } = useCreateNutritionPlan()
  return {
    ...creation,
    mutate: (plan: NutritionPlan, options?: Parameters<typeof mutate>[1]) => mutate(copyOf(plan), options),
    mutateAsync: (plan: NutritionPlan, options?: Parameters<typeof mutateAsync>[1]) =>
      mutateAsync(copyOf(plan), options),
  }
}

const copyOf = (plan: NutritionPlan): NutritionPlanInput => ({
  name: `${plan.name} (Copy)`,
  plan_type: plan.plan_type,
  status: 'draft',
  description: plan.description,
  image_url: plan.image_url,
  content_json: plan.content_json,
  tags_json: plan.tags_json ?? [],
})

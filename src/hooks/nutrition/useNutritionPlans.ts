import { useMutation, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toast } from '@/hooks/toast'
import { createNutritionPlan, deleteNutritionPlan, fetchNutritionPlan, updateNutritionPlan } from '@/lib/nutrition/api'
import { nutritionPlansChanged, nutritionPlansQuery } from '@/lib/nutrition/cache'
import {
  contentFields,
  copyOfTemplate,
  filterNutritionPlans,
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

/** Told of a copy when the plan on the page has been changed since it was saved. */
export const WITHOUT_EDITS = 'Your unsaved edits are not in the copy.'

const tellSaved = () => toast.success('Nutrition plan saved successfully')

const saving = (tell: () => unknown) => ({
  meta: { failed: 'Failed to save nutrition plan' },
  onSuccess: () => {
    tell()
    return nutritionPlansChanged()
  },
})

/** Saves a new template, with the macros and allergens that its content holds. */
export function useCreateNutritionPlan(tell: () => unknown = tellSaved) {
  const orgId = useOrgId()
  return useMutation({
    mutationFn: async (plan: NutritionPlanInput) => {
      if (!orgId) throw new Error('No organization selected')
      return createNutritionPlan(nutritionPlanBody(orgId, plan))
    },
    ...saving(tell),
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
export function useDuplicateNutritionPlan(tell: () => unknown = tellSaved) {
  const orgId = useOrgId()
  return useMutation({
    mutationFn: async (id: string) => {
      const copy = copyOfTemplate(await fetchNutritionPlan(id), orgId)
      return createNutritionPlan({ ...copy, ...contentFields(copy.content_json) })
    },
    ...saving(tell),
  })
}

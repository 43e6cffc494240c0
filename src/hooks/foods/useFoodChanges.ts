import { useMutation } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toast } from '@/hooks/toast'
import { Refusal } from '@/lib/core/failures'
import { createFood, type FoodBody, favouriteFood, unfavouriteFood, updateFood } from '@/lib/foods/api'
import { foodPreferenceChanged, foodsChanged } from '@/lib/foods/cache'
import { toLibraryFood } from '@/lib/foods/normalizeFood'
import type { FoodMicronutrients, FoodNutrientsPerGram, MacroGroup, ServingUnit } from '@/lib/foods/records'

/** What a coach enters for a food of the organisation. */
export interface FoodInput {
  name: string
  category: string
  macroGroup: MacroGroup
  nutrientsPerGram: FoodNutrientsPerGram
  micronutrients?: FoodMicronutrients
  servingUnits: ServingUnit[]
  tags: string[]
  allergens?: string[]
  defaultServingUnitId?: string | null
}

const bodyOf = (food: FoodInput): FoodBody => ({
  name: food.name,
  category: food.category,
  macro_group: food.macroGroup,
  nutrients_per_gram_json: food.nutrientsPerGram,
  micronutrients_json: food.micronutrients ?? {},
  serving_units_json: food.servingUnits,
  tags_json: food.tags,
  allergens_json: food.allergens ?? [],
  default_serving_unit_id: food.defaultServingUnitId ?? null,
})

/** Entering, changing and archiving the organisation's own foods. */
export function useFoodChanges() {
  const orgId = useOrgId()

  const create = useMutation({
    mutationFn: async (food: FoodInput) => {
      if (!orgId) throw new Refusal('No organization selected')
      return toLibraryFood(await createFood({ org_id: orgId, ...bodyOf(food) }))
    },
    meta: { failed: 'Failed to create food' },
    onSuccess: () => {
      toast.success('Food created successfully')
      return foodsChanged()
    },
  })

  const update = useMutation({
    mutationFn: async ({ id, food }: { id: string; food: FoodInput }) =>
      toLibraryFood(await updateFood(id, bodyOf(food))),
    meta: { failed: 'Failed to update food' },
    onSuccess: () => {
      toast.success('Food updated successfully')
      return foodsChanged()
    },
  })

  const archive = useMutation({
    mutationFn: (foodId: string) => updateFood(foodId, { is_archived: true }),
    meta: { failed: 'Failed to archive food' },
    onSuccess: () => {
      toast.success('Food archived')
      return foodsChanged()
    },
  })

  return { createFood: create, updateFood: update, archiveFood: archive }
}

/** Marks a food as preferred for the whole organisation, or takes the mark away. */
export function useTogglePreferredFood() {
  const orgId = useOrgId()
  return useMutation({
    mutationFn: ({ id, isPreferred }: { id: string; isPreferred: boolean }) => {
      if (!orgId) throw new Refusal('No organisation selected')
      return isPreferred ? favouriteFood(id, orgId) : unfavouriteFood(id, orgId)
    },
    meta: { failed: 'Failed to update preferred status' },
    onSuccess: (_, { id, isPreferred }) => {
      toast.success(isPreferred ? 'Set as preferred' : 'Removed preferred status')
      return foodPreferenceChanged(orgId, id, isPreferred)
    },
  })
}

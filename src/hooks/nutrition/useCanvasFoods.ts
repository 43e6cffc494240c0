import { useCallback, useMemo, useState } from 'react'
import { toast } from '@/hooks/toast'
import { newId } from '@/lib/base/ids'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import type { EditorPlan } from '@/lib/nutrition/editorPlan'
import { collectPlanFoodIds } from '@/lib/nutrition/planConverters'
import { useNutritionBuilderData } from './useNutritionBuilderData'

/** What a food holds that a coach makes by typing its name. */
const NEW_FOOD_PER_GRAM = { caloriesPerG: 1, proteinPerG: 0.05, carbsPerG: 0.1, fatsPerG: 0.03, fiberPerG: 0.01 }

/** Everything that a plan can be built from, and every food that is in it. */
export function useCanvasFoods({ days }: EditorPlan) {
  const requiredFoodIds = useMemo(() => collectPlanFoodIds(days), [days])
  const library = useNutritionBuilderData({ requiredFoodIds })
  const [customFoods, setCustomFoods] = useState<BuilderFood[]>([])
  const allFoods = useMemo(() => [...library.foods, ...customFoods], [library.foods, customFoods])
  const foodById = useMemo(() => new Map(allFoods.map((food) => [food.id, food])), [allFoods])
  const findFood = useCallback((foodId: string) => foodById.get(foodId), [foodById])

  /** A food of this plan alone: the library doesn't get it. */
  const createFood = useCallback((name: string): BuilderFood => {
    const food: BuilderFood = {
      id: newId(),
      name,
      isGeneric: false,
      source: 'COACH_CUSTOM',
      category: 'other',
      tags: [],
      preparationState: 'other',
      nutrientsPerGram: NEW_FOOD_PER_GRAM,
      servingUnits: [{ unitId: 'g', displayName: 'g', gramsPerUnit: 1 }],
      hasOverride: false,
    }
    setCustomFoods((foods) => [...foods, food])
    toast.success(`Custom food "${name}" created`)
    return food
  }, [])

  return { library, allFoods, findFood, createFood }
}

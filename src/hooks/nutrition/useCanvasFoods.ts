import { useCallback, useMemo, useState } from 'react'
import { toast } from '@/hooks/toast'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import type { EditorPlan } from '@/lib/nutrition/editorPlan'
import { placeholderFood } from '@/lib/nutrition/placeholderFood'
import { collectPlanFoodIds } from '@/lib/nutrition/planConverters'
import { useNutritionBuilderData } from './useNutritionBuilderData'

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
    const food = placeholderFood(name)
    setCustomFoods((foods) => [...foods, food])
    toast.success(`Custom food "${name}" created`, {
      description: 'Its 100 kcal per 100 g are a placeholder. Enter its own values below its line.',
    })
    return food
  }, [])

  /** Somebody has given its values: it is a food of the library now. */
  const forgetFood = useCallback((id: string) => setCustomFoods((foods) => foods.filter((food) => food.id !== id)), [])

  return { library, allFoods, findFood, createFood, forgetFood }
}

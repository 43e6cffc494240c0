import { useCallback, useMemo } from 'react'
import { useHydratedFoods } from '@/hooks/foods/useFoods'
import { toBuilderFood } from '@/lib/nutrition/builderFoods'
import type { EditorPlanDay } from '@/lib/nutrition/editorPlan'
import { collectPlanFoodIds } from '@/lib/nutrition/planConverters'

/** Finds the foods that a plan's days name; a loaded line has only their ids. */
export function usePlanFoods(days: EditorPlanDay[]) {
  const ids = useMemo(() => collectPlanFoodIds(days), [days])
  const { foods } = useHydratedFoods(ids)
  const byId = useMemo(() => new Map(foods.map((food) => [food.id, toBuilderFood(food)])), [foods])
  return useCallback((id: string) => byId.get(id), [byId])
}

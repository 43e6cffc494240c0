import { useNutritionBuilderData } from '@/hooks/nutrition/useNutritionBuilderData'
import { SIMPLE_MEAL_FOOD_IDS } from '@/lib/meals/smart/simpleMeals'

/** The recipes and foods that the plan builder chooses from, as `SmartBuilderModal` takes them. */
export function useSmartBuilderLibrary() {
  const data = useNutritionBuilderData({ requiredFoodIds: SIMPLE_MEAL_FOOD_IDS })
  const retry = () => Promise.all([data.refetchRecipes(), data.refetchFoods()])
  return {
    recipes: data.dbRecipes,
    foods: data.foods,
    // Without any recipe there are still the simple meals.
    isLoadingLibrary: data.recipesLoading || data.isHydratingFoods,
    onRetryLibrary: data.recipesError || data.foodsError ? retry : undefined,
  }
}

import { loadFoods } from '@/lib/foods/cache'
import type { EditorPlanDay, OptionLabel } from '@/lib/nutrition/editorPlan'
import { collectPlanFoodIds } from '@/lib/nutrition/planConverters'
import { mealToRecipeDraft } from '@/lib/nutrition/recipeDetails'

/** A meal of a plan as a recipe to save; its foods give the lines their names and categories. */
export async function recipeDraftOf(
  orgId: string,
  day: EditorPlanDay | undefined,
  mealIndex: number,
  optionKey: OptionLabel,
) {
  const foods = day ? await loadFoods(orgId, collectPlanFoodIds([day])).catch(() => []) : []
  return mealToRecipeDraft(day, mealIndex, optionKey, new Map(foods.map((food) => [food.id, food])))
}

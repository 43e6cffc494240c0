import { MEAL_CATEGORY_COLORS } from '@/data/nutrition/mealCategories'
import type { Recipe } from '@/lib/nutrition/recipes'

export const totalMinutes = ({ prep_time_minutes, cook_time_minutes }: Recipe) =>
  (prep_time_minutes ?? 0) + (cook_time_minutes ?? 0)

/** "800 kcal total, 200 per serving" */
export function recipeCaloriesText({ calories, servings }: Pick<Recipe, 'calories' | 'servings'>): string {
  const whole = `${Math.round(calories ?? 0)} kcal`
  return servings > 1 ? `${whole} total, ${Math.round((calories ?? 0) / servings)} per serving` : whole
}

const COLORS = new Map(Object.entries(MEAL_CATEGORY_COLORS).map(([name, color]) => [name.toLowerCase(), color]))

/** Categories are stored in any case. */
export const mealCategoryColor = (category: string): string | undefined => COLORS.get(category.toLowerCase())

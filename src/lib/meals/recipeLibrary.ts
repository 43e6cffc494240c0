/*
 * Derives a recipe's total time and calorie text, counting missing numbers as 0.
 */
import type { Recipe } from '@/lib/nutrition/recipes'

export const totalMinutes = ({ prep_time_minutes, cook_time_minutes }: Recipe) =>
  (prep_time_minutes ?? 0) + (cook_time_minutes ?? 0)

/** "800 kcal total, 200 per serving" */
export function recipeCaloriesText({ calories, servings }: Pick<Recipe, 'calories' | 'servings'>): string {
  const whole = `${Math.round(calories ?? 0)} kcal`
  // At 0 or 1 servings nothing is divided.
  return servings > 1 ? `${whole} total, ${Math.round((calories ?? 0) / servings)} per serving` : whole
}

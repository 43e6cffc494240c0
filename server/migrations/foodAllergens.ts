import { detectAllergens } from '@/lib/nutrition/allergens'
import { nutritionPlans } from '../rooms/nutrition'
import { foodLinesIn, withStoredAllergens } from '../rooms/nutrition/allergens'
import { recipes } from '../rooms/nutrition/recipes/records'
import type { Store } from '../store'

/**
 * Recipes and templates keep the allergens that were found when they were saved, and lists leave them out by these. Many
 * foods weren't known then: spaghetti had no gluten.
 */
export function findMoreAllergens(store: Store) {
  const allergensIn = (record: { org_id?: string; detected_allergens_json?: string[] | null }, content: unknown) => {
    const stored = record.detected_allergens_json ?? []
    const told = detectAllergens(foodLinesIn(content)).filter((allergen) => !stored.includes(allergen))
    if (told.length === 0) return null
    const all = { detected_allergens_json: [...stored, ...told] }
    const { detected_allergens_json } = withStoredAllergens(store, { ...record, ...all }, all, content)
    return detected_allergens_json.length > stored.length ? detected_allergens_json : null
  }
  for (const recipe of store.list(recipes)) {
    const detected_allergens_json = allergensIn(recipe, recipe.ingredients_json)
    if (detected_allergens_json) store.put(recipes, { ...recipe, detected_allergens_json })
  }
  for (const plan of store.list(nutritionPlans)) {
    const detected_allergens_json = allergensIn(plan, plan.content_json)
    if (detected_allergens_json) store.put(nutritionPlans, { ...plan, detected_allergens_json })
  }
}

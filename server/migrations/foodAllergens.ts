import { nutritionPlans } from '../rooms/nutrition'
import { withStoredAllergens } from '../rooms/nutrition/allergens'
import { recipes } from '../rooms/nutrition/recipes/records'
import type { Store } from '../store'

/**
 * Recipes and templates keep the allergens that were found when they were saved, and lists leave them out by these. Many
 * foods weren't known then: spaghetti had no gluten.
 */
export function findMoreAllergens(store: Store) {
  const allergensIn = (record: { org_id?: string; detected_allergens_json?: string[] | null }, content: unknown) => {
    const stored = record.detected_allergens_json ?? []
    const found = withStoredAllergens(store, record, { detected_allergens_json: stored }, content)
    return found.detected_allergens_json.some((allergen) => !stored.includes(allergen)) ? found : null
  }
  for (const recipe of store.list(recipes)) {
    const found = allergensIn(recipe, recipe.ingredients_json)
    if (found) store.put(recipes, { ...recipe, ...found })
  }
  for (const plan of store.list(nutritionPlans)) {
    const found = allergensIn(plan, plan.content_json)
    if (found) store.put(nutritionPlans, { ...plan, ...found })
  }
}

import type { Store } from '../../store'
import { ifGiven } from '../../store/query'
import { nutritionPlans } from '.'
import { withStoredAllergens } from './allergens'
import { recipes } from './recipes/records'

/**
 * Recipes and templates keep the allergens that were found when they were saved, and lists leave them out by these. Since
 * then somebody may have given those of a food, or more foods are known by their names: spaghetti had no gluten.
 */
export function findMoreAllergens(store: Store, { org_id, foodId }: { org_id?: string; foodId?: string } = {}) {
  const allergensIn = (record: { org_id?: string; detected_allergens_json?: string[] | null }, content: unknown) => {
    if (foodId && !JSON.stringify(content ?? null).includes(foodId)) return null
    const stored = record.detected_allergens_json ?? []
    const found = withStoredAllergens(store, record, { detected_allergens_json: stored }, content)
    return found.detected_allergens_json.some((allergen) => !stored.includes(allergen)) ? found : null
  }
  for (const recipe of store.list(recipes, { org_id: ifGiven(org_id) })) {
    const found = allergensIn(recipe, recipe.ingredients_json)
    if (found) store.put(recipes, { ...recipe, ...found })
  }
  for (const plan of store.list(nutritionPlans, { org_id: ifGiven(org_id) })) {
    const found = allergensIn(plan, plan.content_json)
    if (found) store.put(nutritionPlans, { ...plan, ...found })
  }
}

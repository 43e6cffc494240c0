import { ALLERGEN_INFO, type AllergenInfo, type AllergenKey, CATEGORY_ALLERGENS } from '@/data/nutrition/allergens'
import { lookUp } from '@/lib/base/objects'
import { toldByName } from './foodWords'

export { ALLERGEN_INFO, type AllergenInfo, type AllergenKey } from '@/data/nutrition/allergens'

/** What a line of a plan or a recipe tells about its food. */
export interface FoodLine {
  foodId?: string | null
  foodName?: string | null
  category?: string | null
  /** What the food library says; it wins over name and category. */
  allergens_json?: string[] | null
}

/**
 * The allergens of one food: those stored with it, else those that its name tells. The category adds its own where the
 * name says nothing of them: breaded pollack is fish too, while almond milk filed under dairy is no milk.
 */
export function allergensOfFood(
  name: string | null | undefined,
  category: string | null | undefined,
  stored?: string[] | null,
): string[] {
  if (stored?.length) return [...new Set(stored)]
  const { holds, without } = toldByName(name ?? '')
  const found = [...holds].filter((one): one is AllergenKey => one in ALLERGEN_INFO)
  const ofCategory = lookUp(CATEGORY_ALLERGENS, category ?? '') ?? []
  return ofCategory.some((one) => holds.has(one) || without.has(one)) ? found : [...found, ...ofCategory]
}

/** "Gluten, Dairy" */
export const allergenNames = (keys: string[] | null | undefined) =>
  (keys ?? []).map((key) => lookUp(ALLERGEN_INFO as Record<string, AllergenInfo>, key)?.label ?? key).join(', ')

/** These come first in a list of allergens; the others follow by name. */
const FIRST_ALLERGENS = ['gluten', 'dairy', 'eggs', 'peanuts', 'tree_nuts', 'soy', 'fish', 'shellfish']

/** The allergens of all foods together, in the order in which they are shown. */
export function detectAllergens(foods: FoodLine[]): string[] {
  const found = new Set(foods.flatMap((food) => allergensOfFood(food.foodName, food.category, food.allergens_json)))
  const first = FIRST_ALLERGENS.filter((key) => found.delete(key))
  return [...first, ...[...found].sort()]
}

import { ALLERGEN_WORDS, type AllergenKey, CATEGORY_ALLERGENS } from '@/data/nutrition/allergens'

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
 * The words as whole words, in the singular and in the plain plural: a plan "without peanuts" must not offer "Peanuts".
 * Words of one term stand apart by any number of blanks.
 */
export const ALLERGEN_NAME_PATTERNS: { pattern: RegExp; allergens: AllergenKey[] }[] = ALLERGEN_WORDS.map(
  ({ words, allergens }) => ({
    pattern: new RegExp(`\\b(?:${words.join('|').replaceAll(' ', '\\s*')})(?:e?s)?\\b`, 'i'),
    allergens,
  }),
)

/** The allergens of one food: those stored with it, else those that its name tells, else those of its category. */
export function allergensOfFood(
  name: string | null | undefined,
  category: string | null | undefined,
  stored?: string[] | null,
): string[] {
  if (stored?.length) return [...new Set(stored)]
  const found = ALLERGEN_NAME_PATTERNS.filter(({ pattern }) => pattern.test((name ?? '').toLowerCase()))
  if (found.length) return [...new Set(found.flatMap(({ allergens }) => allergens))]
  return [...(CATEGORY_ALLERGENS[category ?? ''] ?? [])]
}

/** These come first in a list of allergens; the others follow by name. */
const FIRST_ALLERGENS = ['gluten', 'dairy', 'eggs', 'peanuts', 'tree_nuts', 'soy', 'fish', 'shellfish']

/** The allergens of all foods together, in the order in which they are shown. */
export function detectAllergens(foods: FoodLine[]): string[] {
  const found = new Set(foods.flatMap((food) => allergensOfFood(food.foodName, food.category, food.allergens_json)))
  const first = FIRST_ALLERGENS.filter((key) => found.delete(key))
  return [...first, ...[...found].sort()]
}

import { DIETARY_TAGS } from '@/data/foods/tags'
import { computeAutoTags, valuesPer100g } from '@/lib/foods/autoTags'
import { foods } from '../rooms/foods/records'
import type { Store } from '../store'

/**
 * Foods of imported tables keep the tags that were worked out for them. Some were said to suit people whom they don't:
 * spaghetti was gluten-free. What a coach has edited since is theirs.
 */
export function forgetUntrueTags(store: Store) {
  const dietary = new Set<string>(DIETARY_TAGS)
  for (const food of store.list(foods)) {
    if (!food.source_json || food.is_edited) continue
    const values = valuesPer100g(food.nutrients_per_gram_json, food.micronutrients_json)
    const told = new Set<string>(computeAutoTags(food.category, food.name, values, food.allergens_json))
    const tags_json = food.tags_json.filter((tag) => !dietary.has(tag) || told.has(tag))
    if (tags_json.length < food.tags_json.length) store.put(foods, { ...food, tags_json })
  }
}

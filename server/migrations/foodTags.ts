import { untrueTags } from '@/lib/foods/autoTags'
import { foods } from '../rooms/foods/records'
import type { Store } from '../store'

/**
 * Foods of imported tables keep the tags that were worked out for them. Some were said to suit people whom they don't:
 * spaghetti was gluten-free. What a coach has edited since is theirs, and so are tags that nothing speaks against.
 */
export function forgetUntrueTags(store: Store) {
  for (const food of store.list(foods)) {
    if (!food.source_json || food.is_edited) continue
    const untrue = new Set<string>(untrueTags(food.name, food.allergens_json))
    const tags_json = food.tags_json.filter((tag) => !untrue.has(tag))
    if (tags_json.length < food.tags_json.length) store.put(foods, { ...food, tags_json })
  }
}

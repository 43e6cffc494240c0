import { normalizeSearchText } from '@/lib/base/search'
import { fineCategory } from '@/lib/foods/fineCategory'
import { normalizeFood } from '@/lib/foods/normalizeFood'
import type { Food, NamedServingUnit } from '@/lib/foods/records'
import { PLATFORM_ORG_ID } from '../../accounts'
import { cachedOfAll } from '../../cache'
import type { Store } from '../../store'
import { type FoodRow, foodOverrides, foods } from './records'

/** A food as screens get it, but for whether the organisation prefers it. */
export function presentFood({ normalized_name: _, is_edited: __, ...food }: FoodRow): Food {
  return { ...(food as Food), category_v2: fineCategory(food.category, food.name) }
}

/** In what a food can be counted, as the organisation has it; nothing for a food that is gone. */
export function servingUnitsOf(store: Store, orgId: string, foodId: string): NamedServingUnit[] {
  const food = store.get(foods, foodId)
  return food ? normalizeFood(presentFood(food), store.get(foodOverrides, `${orgId}:${foodId}`)).servingUnits : []
}

/** A food with what it is searched and sorted by. */
const entryOf = (row: FoodRow) => ({
  food: presentFood(row),
  sortName: normalizeSearchText(row.name),
  position: row.list_position == null ? Number.POSITIVE_INFINITY : Number(row.list_position),
  name: row.name,
  category: row.category,
  isPlatform: row.is_platform,
  nutrientsPerGram: row.nutrients_per_gram_json,
  micronutrients: row.micronutrients_json,
  servingUnits: row.serving_units_json,
  tags: row.tags_json,
})
export type CatalogueEntry = ReturnType<typeof entryOf>

/**
 * All foods stay in memory: a search ranks thousands of them while a coach types, and reading them takes ten times as
 * long as ranking.
 */
const allFoods = cachedOfAll(foods, entryOf)

/** The platform's foods and the organisation's own. */
export const catalogueOf = (store: Store, orgId: string): CatalogueEntry[] =>
  [...allFoods(store).values()].filter(({ food }) => food.org_id === PLATFORM_ORG_ID || food.org_id === orgId)

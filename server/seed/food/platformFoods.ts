import { readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { FIXED_FOOD_IDS } from '@/data/foods/fixedIds'
import { slugOf } from '@/lib/base/text'
import { computeAutoTags, valuesPer100g } from '@/lib/foods/autoTags'
import { parseCuratedCsv, toCuratedFood } from '@/lib/foods/curatedFoods'
import { normalizeFoodName, toBaseFoodName } from '@/lib/foods/names'
import { PLATFORM_ORG_ID } from '../../accounts'
import { foods } from '../../rooms/foods/records'
import type { Store } from '../../store'

const CURATED_LIST = join(dirname(fileURLToPath(import.meta.url)), '../../../public/data/curated-foods.csv')

/** The id under which a food of the curated list is kept, here and in every other data folder. */
export const platformFoodId = (name: string) => FIXED_FOOD_IDS[name]?.id ?? `food-${slugOf(name)}`

/** Everyday foods that every coach finds in the library. Those that are there already stay as they are. */
export function seedPlatformFoods(store: Store) {
  const list = readFileSync(CURATED_LIST, 'utf8')
  for (const [index, row] of parseCuratedCsv(list).entries()) {
    const food = toCuratedFood(row)
    const { name, category, allergens_json, nutrients_per_gram_json, micronutrients_json } = food
    const normalized_name = normalizeFoodName(name)
    if (store.count(foods, { org_id: PLATFORM_ORG_ID, normalized_name }) > 0) continue
    const values = valuesPer100g(nutrients_per_gram_json, micronutrients_json)
    store.insert(foods, {
      ...food,
      id: platformFoodId(name),
      org_id: PLATFORM_ORG_ID,
      normalized_name,
      base_food_name: food.base_food_name ?? toBaseFoodName(name),
      tags_json: [...food.tags_json, ...computeAutoTags(category, name, values, allergens_json)],
      source_json: null,
      list_position: index + 1,
      is_platform: true,
    })
  }
}

import type { Food, FoodOverride, FoodSource } from '@/lib/foods/records'
import { collection, type Row, type Stored } from '../../store'

/** A platform food belongs to the platform's own organisation. Who prefers it, its finer category and its concept aren't stored. */
export interface FoodRow extends Stored<Omit<Food, 'is_preferred' | 'category_v2' | 'core_concept_key'>> {
  /** The name as `normalizeFoodName` gives it. */
  normalized_name: string
  /** A coach has changed what a composition table says: an import leaves the food alone from then on. */
  is_edited?: boolean
}

export const foods = collection<FoodRow>('foods', { org: 'org_id', key: 'normalized_name', label: 'Food' })

/** What each organisation changes of the platform's foods: one record for each food, under the id "<organisation>:<food>". */
export const foodOverrides = collection<Stored<FoodOverride>>('food_overrides', {
  org: 'org_id',
  parent: 'platform_food_id',
  label: 'Customization',
})

interface Favourite extends Row {
  org_id: string
  food_id: string
}

/** Favourites are the organisation's, not each coach's. */
export const foodFavourites = collection<Favourite>('food_favourites', {
  org: 'org_id',
  parent: 'food_id',
  label: 'Favourite',
})

/** What a composition table says about one food. */
export type TableFood = Pick<
  Food,
  | 'name'
  | 'category'
  | 'macro_group'
  | 'nutrients_per_gram_json'
  | 'serving_units_json'
  | 'base_food_name'
  | 'preparation_state'
> & { micronutrients_json: Record<string, number>; source_json: FoodSource }

import type { Food, FoodSource } from '@/lib/foods/records'
import { collection, type Stored } from '../../store'

export interface FoodRow extends Stored<Food> {
  /** The name as `normalizeFoodName` gives it. */
  normalized_name: string
}

export const foods = collection<FoodRow>('foods', { org: 'org_id', key: 'normalized_name', label: 'Food' })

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

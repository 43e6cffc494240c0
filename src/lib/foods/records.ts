export const FOOD_CATEGORIES = [
  'protein',
  'fish_seafood',
  'carbs',
  'legumes',
  'fats',
  'oils',
  'nuts_seeds',
  'dairy',
  'vegetable',
  'fruit',
  'supplements',
  'beverages',
  'condiments',
  'sweets_snacks',
  'soups',
  'other',
] as const
export type FoodCategory = (typeof FOOD_CATEGORIES)[number]

export const MACRO_GROUPS = ['protein', 'carbs', 'fats', 'other'] as const
export type MacroGroup = (typeof MACRO_GROUPS)[number]

export const PREPARATION_STATES = ['raw', 'cooked', 'other'] as const
export type PreparationState = (typeof PREPARATION_STATES)[number]

/** A food of the library. All values are per gram of what is eaten of it. */
export interface Food {
  id: string
  org_id: string
  name: string
  category: FoodCategory
  macro_group: MacroGroup
  nutrients_per_gram_json: FoodNutrientsPerGram
  micronutrients_json?: FoodMicronutrients
  serving_units_json: ServingUnit[]
  default_serving_unit_id: string | null
  tags_json: string[]
  allergens_json: string[]
  is_platform: boolean
  is_archived: boolean
  /** The name without words of preparation: "chicken breast". */
  base_food_name: string | null
  preparation_state: PreparationState | null
  /** Null for a food that a coach entered. */
  source_json: FoodSource | null
  created_at: string
  updated_at: string
}

export interface FoodNutrientsPerGram {
  caloriesPerG: number
  proteinPerG: number
  /** Without fibre. */
  carbsPerG: number
  fatsPerG: number
  fiberPerG: number
  alcoholPerG?: number
}

/** A missing or null value was never measured; 0 is a measured nothing. */
export type FoodMicronutrients = Record<string, number | null>

export interface ServingUnit {
  unitId: string
  displayName?: string
  /** The name in older records. */
  unitLabel?: string
  gramsPerUnit: number
}

/** The composition table that a food comes from, and its number there. */
export interface FoodSource {
  origin: string
  fdcId?: number
  ukCofId?: string
  version?: string
  importedAt?: string
  priority?: number
}

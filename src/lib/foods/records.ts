import { FOOD_CATEGORY_META, type FoodCategory } from '@/data/foods/categories'
import { MACRO_GROUP_META, type MacroGroup } from '@/data/foods/macroGroups'

export type { FoodCategory }
export const FOOD_CATEGORIES = Object.keys(FOOD_CATEGORY_META) as [FoodCategory, ...FoodCategory[]]

export type { MacroGroup }
export const MACRO_GROUPS = Object.keys(MACRO_GROUP_META) as [MacroGroup, ...MacroGroup[]]

export const PREPARATION_STATES = ['raw', 'cooked', 'other'] as const
export type PreparationState = (typeof PREPARATION_STATES)[number]

/** What the server can narrow its pages of foods by. */
export interface FoodFilters {
  search?: string
  categories?: string[]
  source?: 'platform' | 'custom'
  favourites?: boolean
  prepStates?: PreparationState[]
}

/** A food of the library. All values are per gram of what is eaten of it. */
export interface Food {
  id: string
  org_id: string
  name: string
  /** One of `FOOD_CATEGORIES`, or any other text that an import brought. */
  category: string
  /** A finer category where the smart builder needs one, such as "eggs". */
  category_v2?: string
  macro_group: MacroGroup
  nutrients_per_gram_json: FoodNutrientsPerGram
  micronutrients_json?: FoodMicronutrients
  serving_units_json: ServingUnit[]
  default_serving_unit_id: string | null
  tags_json: string[]
  allergens_json: string[]
  is_platform: boolean
  is_archived: boolean
  /** The organisation that asks has marked it. */
  is_preferred?: boolean
  /** The name without words of preparation: "chicken breast". */
  base_food_name: string | null
  preparation_state: PreparationState | null
  /** Null for a food that a coach entered. */
  source_json: FoodSource | null
  core_concept_key?: string | null
  /** Place in the platform's list. */
  list_position?: number | string | null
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

/** The composition table or product service that a food comes from, and its number there. */
export interface FoodSource {
  origin: string
  fdcId?: number
  ukCofId?: string
  barcode?: string
  /** The values of a product are those of its label. */
  verified?: boolean
  version?: string
  importedAt?: string
  priority?: number
}

/** What an organisation changes of a platform food: each part that is given replaces the platform's whole. */
export interface FoodOverride {
  id: string
  org_id: string
  platform_food_id: string
  nutrients_per_gram_json?: FoodNutrientsPerGram | null
  micronutrients_json?: FoodMicronutrients | null
  serving_units_json?: ServingUnit[] | null
  tags_json?: string[] | null
  updated_at?: string
}

/** A food as every screen reads it: the record with the organisation's changes. See `normalizeFood`. */
export interface NormalizedFood {
  id: string
  orgId: string
  name: string
  isPlatform: boolean
  isGeneric: boolean
  source: 'SYSTEM' | 'COACH_CUSTOM'
  category: string
  categoryV2?: string
  macroGroup: MacroGroup
  isArchived: boolean
  isPreferred: boolean
  nutrientsPerGram: Required<FoodNutrientsPerGram>
  micronutrients?: FoodMicronutrients
  servingUnits: NamedServingUnit[]
  defaultServingUnitId?: string
  tags: string[]
  allergens: string[]
  baseFoodName?: string
  preparationState?: PreparationState
  coreConceptKey?: string
  listPosition?: number
  sourceJson: FoodSource | null
  hasOverride: boolean
  overrideId: string | null
  /** When that which the organisation can change of it was last changed. */
  updatedAt?: string
}

export type NamedServingUnit = ServingUnit & { displayName: string }

/** A food without the organisation's changes, as the food editor compares it with others. */
export interface LibraryFood
  extends Omit<
    NormalizedFood,
    | 'nutrientsPerGram'
    | 'micronutrients'
    | 'sourceJson'
    | 'categoryV2'
    | 'defaultServingUnitId'
    | 'allergens'
    | 'hasOverride'
    | 'overrideId'
  > {
  nutrientsPerGram: Omit<FoodNutrientsPerGram, 'alcoholPerG'>
  micronutrients?: Record<string, number>
  sourceJson?: FoodSource
  createdAt: string
  updatedAt: string
}

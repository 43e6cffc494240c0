import type {
  Food,
  FoodNutrientsPerGram,
  FoodOverride,
  LibraryFood,
  NamedServingUnit,
  NormalizedFood,
  ServingUnit,
} from './records'

/** "herbs_spices" as people read it, for keys that have no label. */
export const humanizeKey = (key: string | null | undefined) => (key ?? '').replaceAll('_', ' ')

/** Every unit with a name to show. */
export const normalizeServingUnits = (units: ServingUnit[] | null | undefined): NamedServingUnit[] =>
  (units ?? []).map((unit) => ({
    ...unit,
    displayName: unit.displayName || unit.unitLabel || humanizeKey(unit.unitId),
  }))

/** Public tables hold slightly negative values where carbohydrate is what remains of 100 g. */
const amount = (value: number | null | undefined) => Math.max(0, value ?? 0)

const macros = (stored: Partial<FoodNutrientsPerGram> | null | undefined) => ({
  caloriesPerG: amount(stored?.caloriesPerG),
  proteinPerG: amount(stored?.proteinPerG),
  carbsPerG: amount(stored?.carbsPerG),
  fatsPerG: amount(stored?.fatsPerG),
  fiberPerG: amount(stored?.fiberPerG),
})

/** What both views of a food take from its record as it stands. */
const identity = (food: Food) => ({
  id: food.id,
  orgId: food.org_id,
  name: food.name,
  isPlatform: food.is_platform,
  isGeneric: food.is_platform,
  source: food.is_platform ? ('SYSTEM' as const) : ('COACH_CUSTOM' as const),
  category: food.category,
  macroGroup: food.macro_group,
  isArchived: food.is_archived,
  isPreferred: food.is_preferred ?? false,
  baseFoodName: food.base_food_name || undefined,
  preparationState: food.preparation_state || undefined,
  coreConceptKey: food.core_concept_key ?? undefined,
  listPosition: food.list_position == null ? undefined : Number(food.list_position),
})

/** Lays what the organisation changed over a platform food. Changes of any other food are ignored. */
export function normalizeFood(food: Food, override?: FoodOverride | null): NormalizedFood {
  const changes = food.is_platform ? override : undefined
  const nutrients = changes?.nutrients_per_gram_json ?? food.nutrients_per_gram_json
  return {
    ...identity(food),
    categoryV2: food.category_v2 || undefined,
    nutrientsPerGram: { ...macros(nutrients), alcoholPerG: amount(nutrients?.alcoholPerG) },
    micronutrients: changes?.micronutrients_json ?? food.micronutrients_json,
    servingUnits: normalizeServingUnits(changes?.serving_units_json ?? food.serving_units_json),
    defaultServingUnitId: food.default_serving_unit_id ?? undefined,
    tags: changes?.tags_json ?? food.tags_json ?? [],
    allergens: food.allergens_json ?? [],
    sourceJson: food.source_json,
    hasOverride: Boolean(changes),
    overrideId: changes?.id ?? null,
    updatedAt: (changes ?? food).updated_at,
  }
}

/** The foods with the organisation's changes. Of two for one food the later counts. */
export function mergeOverrides(foods: Food[], overrides: FoodOverride[]): NormalizedFood[] {
  const byFood = new Map(overrides.map((override) => [override.platform_food_id, override]))
  return foods.map((food) => normalizeFood(food, byFood.get(food.id)))
}

export function toLibraryFood(food: Food): LibraryFood {
  const measured = Object.entries(food.micronutrients_json ?? {}).filter(
    (entry): entry is [string, number] => typeof entry[1] === 'number',
  )
  return {
    ...identity(food),
    nutrientsPerGram: macros(food.nutrients_per_gram_json),
    micronutrients:
      food.micronutrients_json && Object.fromEntries(measured.map(([key, value]) => [key, amount(value)])),
    servingUnits: normalizeServingUnits(food.serving_units_json),
    tags: food.tags_json ?? [],
    sourceJson: food.source_json ?? undefined,
    createdAt: food.created_at,
    updatedAt: food.updated_at,
  }
}

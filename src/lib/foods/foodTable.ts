import type { DietaryTag, NutritionTag } from '@/data/foods/tags'
import { toTenth } from '@/lib/base/numbers'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { computeFoodTags } from './autoTags'
import { carbsForDisplay } from './carbDisplay'
import type { MacroGroup, NormalizedFood, PreparationState } from './records'
import { smartFoodSearch } from './smartFoodSearch'

/** What narrows the table of the food database. */
export interface FoodTableFilters {
  categories: string[]
  /** Both may be off: then nothing is left. */
  source: { platform: boolean; custom: boolean }
  macroGroup: 'all' | MacroGroup
  preparation: 'all' | PreparationState
  preferredOnly: boolean
  dietary: DietaryTag[]
  nutritional: NutritionTag[]
}

export const NO_FOOD_FILTERS: FoodTableFilters = {
  categories: [],
  source: { platform: true, custom: true },
  macroGroup: 'all',
  preparation: 'all',
  preferredOnly: false,
  dietary: [],
  nutritional: [],
}

/** How many of the seven filters are set. */
export const countFoodFilters = (filters: FoodTableFilters) =>
  [
    filters.categories.length > 0,
    !filters.source.platform || !filters.source.custom,
    filters.macroGroup !== 'all',
    filters.preparation !== 'all',
    filters.preferredOnly,
    filters.dietary.length > 0,
    filters.nutritional.length > 0,
  ].filter(Boolean).length

function filterFoods(foods: NormalizedFood[], filters: FoodTableFilters): NormalizedFood[] {
  if (countFoodFilters(filters) === 0) return foods
  const { categories, source, macroGroup, preparation, preferredOnly } = filters
  const wantedTags = [...filters.dietary, ...filters.nutritional]
  const hasTags = (food: NormalizedFood) => {
    if (wantedTags.length === 0) return true
    const tags = computeFoodTags(food)
    return wantedTags.every((tag) => tags.has(tag))
  }
  return foods.filter(
    (food) =>
      (categories.length === 0 || categories.includes(food.category)) &&
      (food.isPlatform ? source.platform : source.custom) &&
      (macroGroup === 'all' || food.macroGroup === macroGroup) &&
      (preparation === 'all' || food.preparationState === preparation) &&
      (!preferredOnly || food.isPreferred) &&
      hasTags(food),
  )
}

/** A searched table holds no more than these. */
const RESULT_LIMIT = 200

/**
 * What the table shows of the loaded foods. They come in their order: that of the platform's list, or the best matches
 * first. Until the server has been asked for what is typed, the same ranking goes over what is loaded.
 */
export function foodsToShow(
  foods: NormalizedFood[],
  filters: FoodTableFilters,
  { typed, isAnswered }: { typed: string; isAnswered: boolean },
): NormalizedFood[] {
  const found = filterFoods(foods, filters)
  if (!typed.trim()) return found
  return isAnswered ? found.slice(0, RESULT_LIMIT) : smartFoodSearch(found, typed, { limit: RESULT_LIMIT })
}

/** What 100 g hold, as the table shows it. The ring gets `carbs`, without fibre, the text `carbsDisplay`. */
export function foodRowMacros({ nutrientsPerGram }: NormalizedFood, basis: CarbDisplayBasis) {
  const { caloriesPerG, proteinPerG, carbsPerG, fatsPerG, fiberPerG } = nutrientsPerGram
  return {
    calories: Math.round(caloriesPerG * 100),
    protein: toTenth(proteinPerG * 100),
    carbs: toTenth(carbsPerG * 100),
    carbsDisplay: toTenth(carbsForDisplay(carbsPerG, fiberPerG, basis) * 100),
    fat: toTenth(fatsPerG * 100),
  }
}

/** The unit that a food is usually counted in. The curated list keeps further household measures from its third on. */
export function tableServingLabel({ defaultServingUnitId, servingUnits }: NormalizedFood): string {
  const unit = defaultServingUnitId !== 'unit-3' && servingUnits.find(({ unitId }) => unitId === defaultServingUnitId)
  return unit ? unit.displayName : '100g'
}

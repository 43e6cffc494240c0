import { MEAL_CATEGORIES } from '@/data/nutrition/mealCategories'

/** What the libraries of plan templates and of recipes can be narrowed by. */
export interface NutritionLibraryFilters {
  categories: string[]
  tags: string[]
  excludeAllergens: string[]
  minCalories: number | null
  maxCalories: number | null
  minProtein: number | null
  maxProtein: number | null
}

export const NO_LIBRARY_FILTERS: NutritionLibraryFilters = {
  categories: [],
  tags: [],
  excludeAllergens: [],
  minCalories: null,
  maxCalories: null,
  minProtein: null,
  maxProtein: null,
}

export const FILTER_MEAL_CATEGORIES = MEAL_CATEGORIES.filter((category) => category !== 'Other')

export const FILTER_DIETARY_TAGS = [
  'Vegan',
  'Vegetarian',
  'Gluten Free',
  'Dairy Free',
  'Low Carb',
  'High Protein',
  'Low Fat',
  'High Fiber',
  'Low Calorie',
]

/** A limit of 0 is a limit. */
const countBounds = ({ minCalories, maxCalories, minProtein, maxProtein }: NutritionLibraryFilters) =>
  [minCalories, maxCalories, minProtein, maxProtein].filter((bound) => bound !== null).length

export const countLibraryFilters = (filters: NutritionLibraryFilters) =>
  filters.categories.length + filters.tags.length + filters.excludeAllergens.length + countBounds(filters)

/** The same for the lists, whose filters leave out what isn't set. */
export const listFilters = ({ categories: _, ...filters }: NutritionLibraryFilters) => ({
  tags: filters.tags,
  excludeAllergens: filters.excludeAllergens,
  minCalories: filters.minCalories ?? undefined,
  maxCalories: filters.maxCalories ?? undefined,
  minProtein: filters.minProtein ?? undefined,
  maxProtein: filters.maxProtein ?? undefined,
})

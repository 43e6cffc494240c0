/*
 * Narrows the foods and recipes of the library by the filters that are set, and counts those
 * filters. An item stays if it passes every condition, and a filter left at its starting value
 * lets all items through. Foods can be narrowed in two ways, by going through a list or by a query
 * for a server, and both take the categories of a macro from the same table. A rule changed in one
 * of them has to be changed in the other.
 */
import { MACRO_FILTER_CATEGORIES } from '@/data/nutrition/libraryFilters'
import { matchesSearch } from '@/lib/base/search'
import type { FoodFilters, PreparationState } from '@/lib/foods/records'
import type { BuilderFood, BuilderRecipe, SidebarItem } from './builderFoods'
import { matchesAnyCategory } from './recipes'

/*
 * What the library beside a plan can be narrowed by.
 */

interface SourceFilters {
  /**
   * Stands for every source other than 'SYSTEM', which showPlatform governs.
   */
  showCoach: boolean
  showPlatform: boolean
}

export type MacroFilter = 'all' | keyof typeof MACRO_FILTER_CATEGORIES

export interface LibraryFoodFilters extends SourceFilters {
  macro: MacroFilter
  /**
   * An empty list doesn't narrow. "other" finds the foods without a category.
   */
  categories: string[]
  /** Tags such as "vegan"; the server doesn't know them. */
  dietary: string[]
  /**
   * "other" also finds the foods that have no state.
   */
  prepStates: PreparationState[]
  preferredOnly: boolean
}

export interface LibraryRecipeFilters extends SourceFilters {
  categories: string[]
  /** The limits are those of the whole recipe. */
  minCalories: number | null
  /**
   * Null is no limit, whereas 0 is one. A value equal to the limit still passes.
   */
  maxCalories: number | null
  minProtein: number | null
  maxProtein: number | null
  /**
   * One of these in a recipe is enough to drop it, while one match among the tags is enough to
   * keep it.
   */
  excludedAllergens: string[]
  tags: string[]
  favouritesOnly: boolean
}

export interface PlainRecipeFilters extends SourceFilters {
  tags: string[]
}

const ALL_SOURCES: SourceFilters = { showCoach: true, showPlatform: true }

/**
 * A copy made by spreading shares these arrays, so replace them and don't push to them.
 */
export const NO_FOOD_FILTERS: LibraryFoodFilters = {
  ...ALL_SOURCES,
  macro: 'all',
  categories: [],
  dietary: [],
  prepStates: [],
  preferredOnly: false,
}

export const NO_RECIPE_FILTERS: LibraryRecipeFilters = {
  ...ALL_SOURCES,
  categories: [],
  minCalories: null,
  maxCalories: null,
  minProtein: null,
  maxProtein: null,
  excludedAllergens: [],
  tags: [],
  favouritesOnly: false,
}

export const NO_PLAIN_RECIPE_FILTERS: PlainRecipeFilters = { ...ALL_SOURCES, tags: [] }

export const countHiddenSources = ({ showCoach, showPlatform }: SourceFilters) =>
  Number(!showCoach) + Number(!showPlatform)

/**
 * Whatever isn't 'SYSTEM' counts as the coach's.
 */
const isSourceShown = (source: BuilderFood['source'], { showCoach, showPlatform }: SourceFilters) =>
  source === 'SYSTEM' ? showPlatform : showCoach

/**
 * With nothing chosen all pass; otherwise one match is enough. ['vegan'] against no tags fails.
 */
const sharesOne = (chosen: readonly string[], values: readonly string[]) =>
  !chosen.length || chosen.some((value) => values.includes(value))

/**
 * Null means that the macro sets no bounds to the categories.
 */
const macroCategories = (macro: MacroFilter) => (macro === 'all' ? null : MACRO_FILTER_CATEGORIES[macro])

/** What the panel of food filters holds; what stands outside it, the macro and the star, is not counted. */
export const countFoodPanelFilters = (filters: LibraryFoodFilters) =>
  filters.categories.length + filters.dietary.length + filters.prepStates.length + countHiddenSources(filters)

export const countFoodFilters = (filters: LibraryFoodFilters) =>
  countFoodPanelFilters(filters) + Number(filters.macro !== 'all') + Number(filters.preferredOnly)

/**
 * Compared with null and not by truth, so that a limit of 0 is counted.
 */
export const countRecipeBounds = ({ minCalories, maxCalories, minProtein, maxProtein }: LibraryRecipeFilters) =>
  [minCalories, maxCalories, minProtein, maxProtein].filter((bound) => bound !== null).length

/** All but the favourites, which have their chip outside the panel. */
export const countRecipePanelFilters = (filters: LibraryRecipeFilters) =>
  filters.categories.length +
  countRecipeBounds(filters) +
  filters.excludedAllergens.length +
  filters.tags.length +
  countHiddenSources(filters)

export const countRecipeFilters = (filters: LibraryRecipeFilters) =>
  countRecipePanelFilters(filters) + Number(filters.favouritesOnly)

export function filterLibraryFoods(foods: BuilderFood[], filters: LibraryFoodFilters, search = ''): BuilderFood[] {
  const ofMacro = macroCategories(filters.macro)
  return foods.filter((food) => {
    // An empty category becomes "other" too, which `??` would not do.
    const category = food.category || 'other'
    return (
      isSourceShown(food.source, filters) &&
      (!filters.preferredOnly || Boolean(food.isPreferred)) &&
      (!ofMacro || ofMacro.includes(category)) &&
      sharesOne(filters.categories, [category]) &&
      sharesOne(filters.dietary, food.tags) &&
      sharesOne(filters.prepStates, [food.preparationState || 'other']) &&
      matchesSearch(search, food.name)
    )
  })
}

/** No food is filed under it. */
const NO_CATEGORY = '__none__'

/** The same filters for a server that pages the foods. */
export function foodQueryOf(search: string, filters: LibraryFoodFilters): FoodFilters {
  const { macro, categories, showCoach, showPlatform, prepStates } = filters
  const ofMacro = macroCategories(macro)
  // Null unless both a macro and categories are set; then it is what they share, which may be
  // empty. "carbs" with fruit and oils leaves fruit. "fats" with fruit leaves nothing, and
  // NO_CATEGORY is sent, since an undefined list would ask for all foods. With only one of the two
  // set, its own list is sent.
  const asked = ofMacro && categories.length ? categories.filter((key) => ofMacro.includes(key)) : null
  return {
    search: search.trim() || undefined,
    categories: asked
      ? asked.length
        ? asked
        : [NO_CATEGORY]
      : (ofMacro ?? (categories.length ? categories : undefined)),
    source: showCoach === showPlatform ? undefined : showPlatform ? 'platform' : 'custom',
    favourites: filters.preferredOnly || undefined,
    prepStates: prepStates.length ? prepStates : undefined,
  }
}

/**
 * The limits are held against the item's macros as they stand, with no division by servings.
 */
export function filterSidebarItems(items: SidebarItem[], filters: LibraryRecipeFilters, search: string): SidebarItem[] {
  // Both ends belong to the range, and a null end is open.
  const isWithin = (value: number, min: number | null, max: number | null) =>
    (min === null || value >= min) && (max === null || value <= max)
  return items.filter(
    (item) =>
      isSourceShown(item.source, filters) &&
      (!filters.favouritesOnly || item.isFavourite) &&
      matchesAnyCategory(item.category, filters.categories) &&
      isWithin(item.macros.calories, filters.minCalories, filters.maxCalories) &&
      isWithin(item.macros.protein, filters.minProtein, filters.maxProtein) &&
      !filters.excludedAllergens.some((key) => item.detectedAllergens.includes(key)) &&
      sharesOne(filters.tags, item.tags) &&
      matchesSearch(search, item.name),
  )
}

/**
 * Plain recipes are narrowed by source, tags and name alone, by the same rules as above.
 */
export const filterPlainRecipes = (recipes: BuilderRecipe[], filters: PlainRecipeFilters, search: string) =>
  recipes.filter(
    (recipe) =>
      isSourceShown(recipe.source, filters) &&
      sharesOne(filters.tags, recipe.tags) &&
      matchesSearch(search, recipe.name),
  )

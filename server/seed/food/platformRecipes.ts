/*
 * Stores the curated recipes under the platform's organisation, built from the foods of that same
 * organisation. The food index is read once at the start, so the platform's foods have to be in
 * the store before this runs.
 */
import { CURATED_RECIPES, RECIPE_FOOD_NAMES } from '@/data/meals/curatedRecipes'
import type { Food } from '@/lib/foods/records'
import { buildCuratedRecipe, platformFoodIndex } from '@/lib/meals/curated/buildRecipe'
import { parseRecipeDocument, recipeKey, uniqueRecipes } from '@/lib/meals/curated/parseRecipes'
import { PLATFORM_ORG_ID } from '../../accounts'
import { foods } from '../../rooms/foods/records'
import { recipes } from '../../rooms/nutrition/recipes/records'
import type { Store } from '../../store'

/** The recipes that every coach finds in the library. Those that are there already stay as they are. */
export function seedPlatformRecipes(store: Store) {
  const index = platformFoodIndex(store.list(foods, { org_id: PLATFORM_ORG_ID }) as unknown as Food[])
  const known = new Set(store.list(recipes, { org_id: PLATFORM_ORG_ID }).map(recipeKey))
  for (const parsed of uniqueRecipes(parseRecipeDocument(CURATED_RECIPES))) {
    const { record } = buildCuratedRecipe(parsed, index, RECIPE_FOOD_NAMES)
    // A recipe that yields no record is passed over without an error, and one whose key was stored
    // before this run is not inserted again.
    if (record && !known.has(recipeKey(record))) store.insert(recipes, { ...record, org_id: PLATFORM_ORG_ID })
  }
}

/*
 * Converts food and recipe records into the shapes that the plan builders and their sidebar work
 * with, filling gaps so that arithmetic never meets a missing nutrient or unit weight. Foods go
 * through `toBuilderFood`, which works out tags and serving units with two helpers; recipes go
 * through `toBuilderRecipe` for the builder or `toSidebarItem` for the list. Those three are
 * memoized, so their results may be shared and should not be changed in place. Small helpers
 * collect food ids and tags and pick an emoji.
 */
import { DIETARY_TAGS, NUTRITION_TAGS } from '@/data/foods/tags'
import { memoize } from '@/lib/base/memoize'
import { lookUp } from '@/lib/base/objects'
import { computeAutoTags, valuesPer100g } from '@/lib/foods/autoTags'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import type { FoodMicronutrients, FoodNutrientsPerGram, NormalizedFood, PreparationState } from '@/lib/foods/records'
import { plainUnitId } from '@/lib/foods/servingUnits'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import type { Macros } from './planContent'
import type { Recipe } from './recipes'

/*
 * Foods and recipes as the plan builders use them.
 */

export interface BuilderFood {
  id: string
  name: string
  /**
   * Says the same as `source`: both come from the food's `isPlatform`.
   */
  isGeneric: boolean
  source: 'SYSTEM' | 'COACH_CUSTOM'
  category: string
  categoryV2?: string
  /** The food's own tags, and those that its values give now. */
  tags: string[]
  preparationState: PreparationState
  /** Carbohydrate is without fibre. */
  nutrientsPerGram: Omit<Required<FoodNutrientsPerGram>, 'alcoholPerG'>
  /** Always with grams. */
  servingUnits: BuilderServingUnit[]
  micronutrients?: FoodMicronutrients
  hasOverride: boolean
  /**
   * Goes through `plainUnitId` like the ids in `servingUnits`, so the two can be compared
   * directly.
   */
  defaultServingUnitId?: string
  allergens?: string[]
  isPreferred?: boolean
  /** Plans and recipes keep it; nothing new gets it. */
  isArchived?: boolean
}

export interface BuilderServingUnit {
  unitId: string
  displayName: string
  /**
   * Not 0 after `builderUnits`, so amounts can be divided by it.
   */
  gramsPerUnit: number
}

export interface BuilderRecipe {
  id: string
  name: string
  source: 'SYSTEM' | 'COACH_CUSTOM'
  tags: string[]
  /**
   * At least stands at 1 when the recipe has none or 0.
   */
  servings: number
  /** For the whole recipe. */
  ingredients: { foodId: string; quantity: number; unitId: string }[]
  instructions: string
  /**
   * Already divided by `servings`, while `ingredients` are not; scaling both by the same factor
   * would be wrong.
   */
  macrosPerServing: Macros
  category?: string
  imageUrl?: string
  prepTimeMinutes?: number
  cookTimeMinutes?: number
  detectedAllergens?: string[]
}

/** A recipe's row in the sidebar. */
export interface SidebarItem {
  id: string
  name: string
  type: 'recipe'
  source: 'SYSTEM' | 'COACH_CUSTOM'
  category: string
  tags: string[]
  /** Of the whole recipe. */
  macros: Macros
  detectedAllergens: string[]
  prepTimeMinutes?: number
  cookTimeMinutes?: number
  isFavourite: boolean
  imageUrl?: string
  /**
   * The record itself, not a copy.
   */
  originalRecipe: Recipe
}

/**
 * One object shared by all foods, so it must not be changed.
 */
const GRAMS: BuilderServingUnit = { unitId: 'g', displayName: 'g', gramsPerUnit: 1 }
/**
 * The tags that are worked out from a food's values, and so are not taken from the stored ones.
 */
const AUTOMATIC_TAGS = new Set<string>([...NUTRITION_TAGS, ...DIETARY_TAGS])

export const toBuilderFood = memoize((food: NormalizedFood): BuilderFood => {
  // Alcohol is left out, as the builder's type has no place for it. A missing value becomes 0
  // below, which the builder cannot tell from a real 0.
  const { caloriesPerG, proteinPerG, carbsPerG, fatsPerG, fiberPerG } = food.nutrientsPerGram
  return {
    id: food.id,
    name: food.name,
    isGeneric: food.isPlatform,
    source: food.isPlatform ? 'SYSTEM' : 'COACH_CUSTOM',
    category: food.category,
    categoryV2: food.categoryV2,
    tags: builderTags(food),
    preparationState: food.preparationState ?? 'other',
    nutrientsPerGram: {
      caloriesPerG: caloriesPerG ?? 0,
      proteinPerG: proteinPerG ?? 0,
      carbsPerG: carbsPerG ?? 0,
      fatsPerG: fatsPerG ?? 0,
      fiberPerG: fiberPerG ?? 0,
    },
    servingUnits: builderUnits(food),
    micronutrients: food.micronutrients,
    hasOverride: food.hasOverride,
    defaultServingUnitId: food.defaultServingUnitId && plainUnitId(food.defaultServingUnitId),
    allergens: food.allergens,
    isPreferred: food.isPreferred,
    isArchived: food.isArchived,
  }
})

/** For arithmetic in the numbers that the coach sees and types: where these are with the fibre, so is the food's. */
export function foodAsShown(food: BuilderFood, basis: CarbDisplayBasis): BuilderFood {
  // The given food is left as it is and a copy returned. In that copy carbohydrate may include
  // fibre, against the rule of `nutrientsPerGram`, so it should not go through here again: the
  // fibre would be counted twice.
  const { carbsPerG, fiberPerG } = food.nutrientsPerGram
  return {
    ...food,
    nutrientsPerGram: { ...food.nutrientsPerGram, carbsPerG: carbsForDisplay(carbsPerG, fiberPerG, basis) },
  }
}

function builderTags(food: NormalizedFood): string[] {
  // Worked out from the food's own nutrients, before `toBuilderFood` puts 0 for the missing ones.
  const values = valuesPer100g(food.nutrientsPerGram, food.micronutrients)
  // Stored automatic tags are dropped and computed anew, so one that no longer fits the values
  // disappears while hand-made tags stay. The set removes a tag that comes from both sides.
  return [
    ...new Set([
      ...food.tags.filter((tag) => !AUTOMATIC_TAGS.has(tag)),
      ...computeAutoTags(food.category || 'other', food.name, values, food.allergens),
    ]),
  ]
}

function builderUnits({ servingUnits }: NormalizedFood): BuilderServingUnit[] {
  // The display name stands in for a missing id and the other way round, with 'g' as the last
  // resort. A weight that is missing or 0 becomes 1 gram.
  const units = servingUnits.map((unit) => ({
    unitId: plainUnitId(unit.unitId || unit.displayName || 'g'),
    displayName: unit.displayName || unit.unitLabel || unit.unitId || 'g',
    gramsPerUnit: unit.gramsPerUnit || 1,
  }))
  const hasGrams = units.some(({ unitId }) => unitId === 'g')
  // A stored gram unit is replaced in its place, so that 'g' weighs exactly 1 whatever was stored.
  // Without one, grams are put in front: a food with only a 60 g piece gets g, then piece.
  return hasGrams ? units.map((unit) => (unit.unitId === 'g' ? GRAMS : unit)) : [GRAMS, ...units]
}

const recipeSource = ({ is_system }: Recipe) => (is_system ? 'SYSTEM' : 'COACH_CUSTOM')

export const toBuilderRecipe = memoize((recipe: Recipe): BuilderRecipe => {
  // None or 0 counts as one serving, which also keeps the divisions below from giving Infinity or
  // NaN. A recipe of 600 kcal with 2 servings gives 300 each.
  const servings = recipe.servings || 1
  // An empty category or image address becomes undefined. Times only lose null, so 0 minutes stay
  // 0 here, while `toSidebarItem` drops them.
  return {
    id: recipe.id,
    name: recipe.name,
    source: recipeSource(recipe),
    tags: recipe.tags_json ?? [],
    servings,
    ingredients: (recipe.ingredients_json ?? []).map(({ foodId, quantity, unitId }) => ({ foodId, quantity, unitId })),
    instructions: recipe.instructions_text ?? '',
    macrosPerServing: {
      calories: (recipe.calories ?? 0) / servings,
      protein: (recipe.protein ?? 0) / servings,
      carbs: (recipe.carbs ?? 0) / servings,
      fats: (recipe.fats ?? 0) / servings,
      fiber: (recipe.fiber ?? 0) / servings,
    },
    category: recipe.category || undefined,
    imageUrl: recipe.image_url || undefined,
    prepTimeMinutes: recipe.prep_time_minutes ?? undefined,
    cookTimeMinutes: recipe.cook_time_minutes ?? undefined,
    detectedAllergens: recipe.detected_allergens_json ?? undefined,
  }
})

/**
 * Macros are not divided by the servings here, unlike in `toBuilderRecipe`, so the two must not be
 * compared directly.
 */
export const toSidebarItem = memoize(
  (recipe: Recipe): SidebarItem => ({
    id: recipe.id,
    name: recipe.name,
    type: 'recipe',
    source: recipeSource(recipe),
    category: recipe.category || 'Other',
    tags: recipe.tags_json ?? [],
    macros: {
      calories: recipe.calories ?? 0,
      protein: recipe.protein ?? 0,
      carbs: recipe.carbs ?? 0,
      fats: recipe.fats ?? 0,
      fiber: recipe.fiber ?? 0,
    },
    detectedAllergens: recipe.detected_allergens_json ?? [],
    prepTimeMinutes: recipe.prep_time_minutes || undefined,
    cookTimeMinutes: recipe.cook_time_minutes || undefined,
    isFavourite: recipe.is_favourite ?? false,
    imageUrl: recipe.image_url || undefined,
    originalRecipe: recipe,
  }),
)

/** Every food that recipes name, swaps included. */
export const recipeFoodIds = (recipes: Recipe[]): string[] =>
  recipes
    .flatMap((recipe) => recipe.ingredients_json ?? [])
    .flatMap(({ foodId, alternatives = [] }) => [foodId, ...alternatives.map((other) => other.foodId)])
    .filter(Boolean)

/** The tags that any of the items has, in alphabetical order. */
export const distinctTags = (items: { tags: string[] }[]): string[] =>
  [...new Set(items.flatMap(({ tags }) => tags))].sort()

/**
 * Several families share one emoji, so it cannot be turned back into a category.
 */
const FAMILY_EMOJIS: Record<string, string> = {
  fruit: '🍎',
  vegetable: '🥬',
  fish_seafood: '🐟',
  protein: '🥩',
  dairy: '🥩',
  carbs: '🍚',
  legumes: '🍚',
  fats: '🥑',
  oils: '🥑',
  nuts_seeds: '🥑',
}

/**
 * No food gives an empty text, while a food of a family without an entry gets the box.
 */
export const foodEmoji = (food: Pick<BuilderFood, 'category'> | null | undefined): string =>
  food ? (lookUp(FAMILY_EMOJIS, food.category) ?? '📦') : ''

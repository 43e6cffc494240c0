/*
 * Builds a library recipe from a parsed one by finding a food for each ingredient and working out
 * its nutrients. The index from platformFoodIndex has to exist first; buildCuratedRecipe then
 * matches names with matchLibraryFood, turns each hit into a line with lineOf, and derives totals,
 * allergens and tags from those lines.
 */
import { newId } from '@/lib/base/ids'
import { roundTo } from '@/lib/base/numbers'
import { lookUp } from '@/lib/base/objects'
import type { Food } from '@/lib/foods/records'
import type { Macros } from '@/lib/nutrition/planContent'
import { type RecipeIngredient, sumIngredientMacros } from '@/lib/nutrition/recipes'
import type { ParsedIngredient, ParsedRecipe } from './parseRecipes'

export type FoodIndex = ReadonlyMap<string, Food>

/** The platform's foods by their names in lower case. */
export const platformFoodIndex = (foods: Food[]): FoodIndex =>
  new Map(foods.filter((food) => food.is_platform).map((food) => [food.name.toLowerCase(), food]))

/** By the name itself, by the library's name for it, or else the first food whose name is a part of it or the reverse. */
export function matchLibraryFood(name: string, index: FoodIndex, names: Record<string, string>): Food | undefined {
  const wanted = name.toLowerCase()
  const exact = index.get(wanted) ?? index.get(lookUp(names, name)?.toLowerCase() ?? '')
  if (exact) return exact
  // The order of the index decides between several partial hits. "rolled oats, organic" finds
  // "rolled oats" here, because it contains that name.
  for (const [known, food] of index) if (known.includes(wanted) || wanted.includes(known)) return food
}

const GRAM = { unitId: 'gram', displayName: 'gram', gramsPerUnit: 1 }
/**
 * Stands in when a food has no egg unit, or one without a weight.
 */
const GRAMS_OF_AN_EGG = 50

const eggUnit = ({ serving_units_json }: Food) =>
  serving_units_json.find(({ displayName }) => /medium|large/i.test(displayName ?? ''))

function lineOf({ quantity, unit }: ParsedIngredient, food: Food): RecipeIngredient {
  const whole = unit === 'eggs' ? eggUnit(food) : undefined
  // With a unit of 60 grams two eggs weigh 120; without a unit they weigh 2 × 50 = 100. Other
  // quantities are grams already.
  const grams = unit === 'eggs' ? quantity * (whole?.gramsPerUnit ?? GRAMS_OF_AN_EGG) : quantity
  const { unitId, displayName } = whole ?? GRAM
  const values = food.nutrients_per_gram_json
  // A nutrient that the food doesn't give counts as 0.
  const amountOf = (perGram: number | null | undefined) => roundTo((perGram ?? 0) * grams, 2)
  // Quantity and unit have to fit each other: 2 with the egg unit, but 100 with grams when the
  // food has no such unit. The nutrients are those of the whole line, not of one unit.
  return {
    id: newId(),
    foodId: food.id,
    foodName: food.name,
    category: food.category,
    quantity: whole ? quantity : grams,
    unitId: unitId ?? GRAM.unitId,
    unitLabel: displayName ?? 'medium',
    calories: amountOf(values.caloriesPerG),
    protein: amountOf(values.proteinPerG),
    carbs: amountOf(values.carbsPerG),
    fats: amountOf(values.fatsPerG),
    fiber: amountOf(values.fiberPerG),
    allergens_json: food.allergens_json ?? [],
  }
}

const tagsFor = (lines: Macros[]) => {
  const sum = (macro: keyof Macros) => lines.reduce((total, line) => total + line[macro], 0)
  // The bounds are included, so exactly 300 calories is still low. The sums cover the whole
  // recipe, which is stored as one serving.
  return [
    sum('protein') >= 30 && 'high-protein',
    sum('calories') <= 300 && 'low-calorie',
    sum('fiber') >= 5 && 'high-fiber',
  ].filter((tag) => tag !== false)
}

/** The record for the platform's library; null when none of its foods is known. `missing` names those that aren't. */
export function buildCuratedRecipe(
  { title, category, ingredients, instructions }: ParsedRecipe,
  index: FoodIndex,
  names: Record<string, string>,
) {
  const matched = ingredients.map((ingredient) => ({
    ingredient,
    food: matchLibraryFood(ingredient.name, index, names),
  }))
  const missing = matched.filter(({ food }) => !food).map(({ ingredient }) => ingredient.name)
  const lines = matched.flatMap(({ ingredient, food }) => (food ? [lineOf(ingredient, food)] : []))
  // One known food is enough for a record, and its totals then lack the unknown ones, so callers
  // should look at `missing` too. Without any line this is false, which becomes null below.
  const record = lines.length > 0 && {
    name: title,
    category,
    ingredients_json: lines,
    instructions_text: instructions,
    ...sumIngredientMacros(lines),
    detected_allergens_json: [...new Set(lines.flatMap((line) => line.allergens_json ?? []))],
    tags_json: tagsFor(lines),
    servings: 1,
  }
  return { record: record || null, missing }
}

import { toTenth } from '@/lib/base/numbers'
import { plainUnitId } from '@/lib/foods/servingUnits'
import type { BuilderFood, BuilderRecipe } from './builderFoods'
import { type IngredientLine, newIngredientLine } from './editorPlan'
import { computeLineMacros } from './lineMacros'
import type { Recipe } from './recipes'

/*
 * A recipe on its way into a plan, where it arrives as one serving.
 */

export type FoodLookup = (foodId: string) => BuilderFood | undefined

/** The one shape in which plans take recipes, stored ones and those of the builders alike. */
export interface RecipeInput {
  name: string
  servings?: number | null
  /** For the whole recipe. */
  ingredients: { foodId: string; foodName?: string; quantity: number; unitId?: string }[]
  instructions?: string | null
}

type AnyRecipe =
  | RecipeInput
  | Pick<BuilderRecipe, 'name' | 'servings' | 'ingredients' | 'instructions'>
  | Pick<Recipe, 'name' | 'servings' | 'ingredients_json' | 'instructions_text'>

export const normalizeRecipeInput = (recipe: AnyRecipe): RecipeInput => ({
  name: recipe.name,
  servings: recipe.servings,
  ingredients: ('ingredients' in recipe ? recipe.ingredients : recipe.ingredients_json) ?? [],
  instructions: 'ingredients' in recipe ? recipe.instructions : recipe.instructions_text,
})

/** The quantity of one serving. A recipe without servings is one. */
export const perServingQuantity = (quantity: number | null | undefined, servings: number | null | undefined): number =>
  toTenth((quantity ?? 0) / (servings && servings > 0 ? servings : 1))

/** One food of a serving. */
export interface RecipeServingLine {
  food: BuilderFood
  unitId: string
  quantity: number
}

const foundIngredients = (recipe: RecipeInput, findFood: FoodLookup) =>
  recipe.ingredients.flatMap((ingredient) => {
    const food = findFood(ingredient.foodId)
    const quantity = perServingQuantity(ingredient.quantity, recipe.servings)
    return food
      ? [{ food, unitId: plainUnitId(ingredient.unitId || 'g'), quantity, name: ingredient.foodName || food.name }]
      : []
  })

/** The serving's foods, without those that are not found. */
export const recipeServingLines = (recipe: RecipeInput, findFood: FoodLookup): RecipeServingLine[] =>
  foundIngredients(recipe, findFood).map(({ food, unitId, quantity }) => ({ food, unitId, quantity }))

/** The names of the foods that `recipeToLines` leaves out. */
export const missingIngredients = (recipe: RecipeInput, findFood: FoodLookup): string[] =>
  recipe.ingredients.filter(({ foodId }) => !findFood(foodId)).map(({ foodName }) => foodName || 'Unnamed food')

/** New lines for one serving. Adapted quantities stand in the order of the foods that are found. */
export const recipeToLines = (
  recipe: RecipeInput,
  optionId: string,
  firstIndex: number,
  findFood: FoodLookup,
  quantities?: number[],
): IngredientLine[] =>
  foundIngredients(recipe, findFood).map(({ food, unitId, quantity, name }, index) => {
    const amount = quantities?.[index] ?? quantity
    return {
      ...newIngredientLine(optionId, firstIndex + index),
      foodId: food.id,
      food,
      foodLabelRawText: name,
      unitId,
      quantity: amount,
      computedTotals: computeLineMacros(food, unitId, amount),
    }
  })

/** Notes with the recipe's instructions below them, under its name where they are not the only ones. */
export function appendInstructions(
  notes: string | undefined,
  { name, instructions }: Pick<RecipeInput, 'name' | 'instructions'>,
  withHeading = false,
): string | undefined {
  if (!instructions) return notes
  const block = withHeading ? `📝 ${name}:\n${instructions}` : instructions
  return notes ? `${notes}\n\n${block}` : block
}

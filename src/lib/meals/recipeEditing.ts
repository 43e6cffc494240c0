import { newStructuredPlan, type UndatedPlan, withoutDates } from '@/lib/nutrition/editorPlan'
import { type PlanFoodLookup, recipeToPlan } from '@/lib/nutrition/planConverters'
import { DEFAULT_MEAL_CATEGORY, recipeLinesOf } from '@/lib/nutrition/recipeDetails'
import type { Recipe, RecipeToSave } from '@/lib/nutrition/recipes'

/*
 * A recipe is edited as a plan of one meal, whose title and metadata hold what else there is to say about it.
 */

export const newRecipePlan = (): UndatedPlan =>
  withoutDates({ ...newStructuredPlan(''), metadata: { category: DEFAULT_MEAL_CATEGORY, tags: [], servings: 1 } })

export const planOfRecipe = (recipe: Recipe): UndatedPlan => withoutDates(recipeToPlan(recipe))

const optionOf = ({ days }: UndatedPlan) => days[0]?.mealBlocks[0]?.options[0]

/** Why the recipe can't be saved yet. */
export function recipeProblem(plan: UndatedPlan): string | null {
  const { servings } = plan.metadata ?? {}
  if (!plan.days[0]?.mealBlocks[0]) return 'Please add at least one meal'
  if (!plan.title.trim()) return 'Please enter a recipe name'
  if (!optionOf(plan)?.ingredients.some(({ foodId }) => foodId)) return 'Please add at least one ingredient'
  if (servings !== undefined && servings < 1) return 'Servings must be at least 1'
  return null
}

/** Everything but the foods. What was emptied is null, so that it is emptied on the server too. */
export const recipeFieldsOf = ({ title, metadata = {} }: UndatedPlan): Omit<RecipeToSave, 'ingredients_json'> => ({
  name: title.trim(),
  category: metadata.category || DEFAULT_MEAL_CATEGORY,
  description: metadata.description?.trim() || null,
  tags_json: metadata.tags ?? [],
  prep_time_minutes: metadata.prepTimeMinutes ?? null,
  cook_time_minutes: metadata.cookTimeMinutes ?? null,
  servings: metadata.servings ?? 1,
  instructions_text: metadata.instructions?.trim() || null,
  image_url: metadata.imageUrl || null,
})

export const recipeLinesOfPlan = (plan: UndatedPlan, foods: PlanFoodLookup) => {
  const option = optionOf(plan)
  return option ? recipeLinesOf(option, foods) : []
}

import { newId } from '@/lib/base/ids'
import { normalizeSearchText } from '@/lib/base/search'
import type { EditorPlanDay, MealOption, OptionLabel } from './editorPlan'
import { type PlanFoodLookup, toStoredLine } from './planConverters'
import { type RecipeIngredient, splitCategories } from './recipes'

/*
 * What a recipe is described with, besides its foods.
 */

export const DEFAULT_MEAL_CATEGORY = 'Lunch'

/** The categories of a recipe, of which there is always one. */
export const categoriesOf = (category: string | null | undefined): string[] => {
  const chosen = splitCategories(category)
  return chosen.length ? chosen : [DEFAULT_MEAL_CATEGORY]
}

/** Switches a category on or off; the last one stays. */
export function toggleCategory(category: string | null | undefined, name: string): string {
  const chosen = categoriesOf(category)
  const rest = chosen.filter((one) => one !== name)
  return (rest.length === chosen.length ? [...chosen, name] : rest.length ? rest : chosen).join(',')
}

const sameTag = (one: string, other: string) => one.toLowerCase() === other.toLowerCase()

const MOST_MATCHES = 8

/** Tags that fit what is being typed, those that begin with it first. */
export function matchingTags(offered: string[], chosen: string[], typed: string): string[] {
  const text = normalizeSearchText(typed.trim())
  if (text.length < 2) return []
  const found: string[] = []
  for (const tag of offered.map((one) => one.trim())) {
    const isTaken = [...chosen, ...found].some((one) => sameTag(one, tag))
    if (normalizeSearchText(tag).includes(text) && !isTaken) found.push(tag)
  }
  const startsWithText = (tag: string) => normalizeSearchText(tag).startsWith(text)
  return [...found.filter(startsWithText), ...found.filter((tag) => !startsWithText(tag))].slice(0, MOST_MATCHES)
}

/** The same list when the tag is there already, in whatever case, or empty. */
export function withTag(tags: string[], typed: string): string[] {
  const tag = typed.replace(/(?<!,),+\s*$/, '').trim()
  return tag && !tags.some((one) => sameTag(one, tag)) ? [...tags, tag] : tags
}

/** A meal on its way to becoming a recipe. The first option is the one that is saved. */
export interface RecipeDraft {
  name: string
  category: string
  tags: string[]
  options: { label: OptionLabel; customName?: string; ingredients: RecipeIngredient[] }[]
  description?: string
  prepTimeMinutes?: number
  cookTimeMinutes?: number
  instructionsText?: string
  imageUrl?: string
  detectedAllergens?: string[]
}

/** An option of a meal, or the first that is enabled; nothing when there is no such meal. */
export function mealToRecipeDraft(
  day: EditorPlanDay | undefined,
  mealIndex: number,
  optionKey?: OptionLabel,
  foodById?: PlanFoodLookup,
): RecipeDraft | null {
  const meal = day?.mealBlocks[mealIndex]
  if (!meal) return null
  const options = meal.options.filter(({ optionKey: key }) =>
    optionKey ? key === optionKey : meal.optionsEnabled[key],
  )
  return {
    name: meal.mealName,
    category: DEFAULT_MEAL_CATEGORY,
    tags: [],
    // How a dish is made stands in its option's note.
    instructionsText: options[0]?.notesToClient,
    options: options.map((option) => ({
      label: option.optionKey,
      customName: meal.optionNames?.[option.optionKey],
      ingredients: recipeLinesOf(option, foodById),
    })),
  }
}

/** The lines of an option as a recipe stores them, with ids of their own. */
export const recipeLinesOf = ({ ingredients }: MealOption, foodById?: PlanFoodLookup): RecipeIngredient[] =>
  ingredients.map((line) => {
    const { alternatives, ...stored } = toStoredLine(line, foodById)
    return {
      ...stored,
      id: newId(),
      alternatives: alternatives.map(({ foodId, foodName, quantity, unitId, unitLabel }) => ({
        id: newId(),
        foodId,
        foodName,
        quantity,
        unitId,
        unitLabel,
      })),
    }
  })

import type { BuilderFood, BuilderRecipe, SidebarItem } from './builderFoods'
import { FOOD_DRAG_TYPE, RECIPE_DRAG_TYPE, SIDEBAR_ITEM_DRAG_TYPE } from './dragTypes'
import type { OptionLabel } from './editorPlan'
import { normalizeRecipeInput, type RecipeInput } from './recipeInput'
import type { Recipe } from './recipes'

/*
 * What is dragged over a plan: foods and recipes of the library, and the plan's own lines and options.
 */

export const INGREDIENT_MOVE_TYPE = 'application/ingredient-move'
export const MEAL_OPTION_DRAG_TYPE = 'application/meal-option'

/** A line on its way to another place in its option. */
export interface IngredientMove {
  mealIndex: number
  optionKey: OptionLabel
  ingredientIndex: number
}

export type LibraryDrop = { food: BuilderFood } | { recipe: RecipeInput }

type Transfer = Pick<DataTransfer, 'types' | 'getData'>

const LIBRARY_TYPES = [FOOD_DRAG_TYPE, SIDEBAR_ITEM_DRAG_TYPE, RECIPE_DRAG_TYPE]

/** While something is dragged, only its types can be read. */
export const carriesLibraryItem = ({ types }: Pick<Transfer, 'types'>): boolean =>
  LIBRARY_TYPES.some((type) => types.includes(type))

function readJson<T>(transfer: Transfer, type: string): T | null {
  const text = transfer.getData(type)
  if (!text) return null
  try {
    return JSON.parse(text)
  } catch (error) {
    console.warn(`Failed to parse what was dropped (${type}):`, error)
    return null
  }
}

export function readLibraryDrop(transfer: Transfer): LibraryDrop | null {
  const food = readJson<BuilderFood>(transfer, FOOD_DRAG_TYPE)
  if (food) return { food }
  const item = readJson<SidebarItem>(transfer, SIDEBAR_ITEM_DRAG_TYPE)
  if (item?.originalRecipe) return { recipe: sidebarRecipe(item) }
  const recipe = readJson<BuilderRecipe | Recipe>(transfer, RECIPE_DRAG_TYPE)
  return recipe && { recipe: normalizeRecipeInput(recipe) }
}

/** The item's stored recipe, under the item's name. */
export const sidebarRecipe = (item: Pick<SidebarItem, 'name' | 'originalRecipe'>): RecipeInput =>
  normalizeRecipeInput({ ...item.originalRecipe, name: item.name })

/** Where among the lines something lands: above the first one whose middle is below the pointer. */
export function dropPositionAt(lines: Iterable<Element>, pointerY: number): number {
  const boxes = [...lines].map((line) => line.getBoundingClientRect())
  const below = boxes.findIndex(({ top, height }) => top + height / 2 > pointerY)
  return below < 0 ? boxes.length : below
}

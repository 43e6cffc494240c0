/*
 * Turns the actions of the recipe list into the menu of one recipe. The owner of the list supplies
 * one `RecipeTools` object, and the menu binds its callbacks to the recipe at hand.
 */
import type { Recipe } from '@/lib/nutrition/recipes'
import { LibraryItemMenu } from '../library/LibraryItemMenu'

/** What can be done with a recipe of the list. */
export interface RecipeTools {
  onOpen: (recipe: Recipe) => void
  onToggle: (id: string) => void
  onStar: (recipe: Recipe) => void
  onEdit: (id: string) => void
  /**
   * `seen` is passed on untouched from the menu, next to the new name.
   */
  onRename: (id: string, name: string, seen: string) => Promise<unknown>
  onDuplicate: (recipe: Recipe) => void
  onDelete: (id: string) => void
  canEdit: (recipe: Recipe) => boolean
  /**
   * One flag for the whole list, not one per recipe: while it is set, each menu given these tools
   * gets it.
   */
  isDuplicating: boolean
  isDeleting: boolean
}

interface RecipeMenuProps {
  recipe: Recipe
  tools: RecipeTools
}

export const RecipeMenu = ({ recipe, tools }: RecipeMenuProps) => (
  <LibraryItemMenu
    itemName={recipe.name}
    itemType="recipe"
    canEdit={tools.canEdit(recipe)}
    onEdit={() => tools.onEdit(recipe.id)}
    onRename={(name, seen) => tools.onRename(recipe.id, name, seen)}
    onDuplicate={() => tools.onDuplicate(recipe)}
    onDelete={() => tools.onDelete(recipe.id)}
    isDuplicating={tools.isDuplicating}
    isDeleting={tools.isDeleting}
  />
)

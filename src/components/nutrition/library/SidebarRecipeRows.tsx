/*
 * Draws one recipe of the library as a draggable row, in two shapes. The card works on a
 * `SidebarItem` and opens on a click, while the plainer row works on a `BuilderRecipe` and can
 * just be dragged or added. Both write the whole recipe into the drag data as JSON, each under its
 * own drag type, so a drop target can tell the shapes apart. Neither holds state: every action
 * goes up through the callbacks, and carbohydrate follows the shared display setting.
 */
import { memo } from 'react'
import { MacroRing } from '@/components/foods/MacroRing'
import { Badge } from '@/components/ui/Badge'
import { MEAL_CATEGORIES } from '@/data/nutrition/mealCategories'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import type { BuilderRecipe, SidebarItem } from '@/lib/nutrition/builderFoods'
import { RECIPE_DRAG_TYPE, SIDEBAR_ITEM_DRAG_TYPE } from '@/lib/nutrition/dragTypes'
import { RecipePhoto } from '../recipes/RecipePhoto'
import { AddButton, dragsAs, figuresText, LIBRARY_ROW_CLASS, RowActions, RowGrip, StarButton } from './rowParts'

/**
 * Lower-cased once here, as each tag is at the lookup, so a tag that differs from a meal category
 * just in its capitals still counts as one.
 */
const MEAL_NAMES = new Set<string>(MEAL_CATEGORIES.map((name) => name.toLowerCase()))

interface SidebarRecipeCardProps {
  item: SidebarItem
  onOpen: (item: SidebarItem) => void
  onAdd?: (item: SidebarItem) => void
  /**
   * Gets the item as it is shown, with its present `isFavourite`; turning the flag round is left
   * to the receiver.
   */
  onToggleFavourite: (item: SidebarItem) => void
}

/** A stored recipe, with the figures of the whole recipe. */
export const SidebarRecipeCard = memo(function SidebarRecipeCard({
  item,
  onOpen,
  onAdd,
  onToggleFavourite,
}: SidebarRecipeCardProps) {
  const basis = useCarbDisplayBasis()
  const { name, macros, isFavourite } = item
  // Meal categories go before the cut to three. With a category followed by tags a, b and c, the
  // card shows a, b and c; cutting first would leave a and b.
  const tags = item.tags.filter((tag) => !MEAL_NAMES.has(tag.toLowerCase())).slice(0, 3)
  // The name button has no handler of its own: pressing it, by keyboard too, makes a click that
  // bubbles to the row and opens the recipe. The star and add buttons stop their clicks from
  // bubbling, or each would open it as well.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the name in it takes the keyboard
    // biome-ignore lint/a11y/useKeyWithClickEvents: the name in it takes the keyboard
    <div
      draggable
      onDragStart={dragsAs(SIDEBAR_ITEM_DRAG_TYPE, item)}
      onClick={() => onOpen(item)}
      className={LIBRARY_ROW_CLASS}
    >
      <RecipePhoto url={item.imageUrl} alt="" className="size-14 rounded-control" />
      <span className="min-w-0 flex-1">
        <button type="button" title={name} className="line-clamp-2 text-left font-medium text-dense leading-4.5">
          {name}
        </button>
        <span className="block text-caption text-muted-foreground leading-4">
          {figuresText(macros, carbsForDisplay(macros.carbs, macros.fiber, basis))}
        </span>
        <RowTags tags={tags} />
      </span>
      <RowActions of={name}>
        <StarButton
          label={isFavourite ? 'Remove from favourites' : 'Add to favourites'}
          isSet={isFavourite}
          onToggle={() => onToggleFavourite(item)}
        />
        <AddButton label={`Add ${name} to plan`} title="Add to plan" onAdd={() => onAdd?.(item)} />
      </RowActions>
    </div>
  )
})

interface SidebarRecipeRowProps {
  recipe: BuilderRecipe
  onAdd: (recipe: BuilderRecipe) => void
}

/** A recipe in the builders' own shape, with the figures of one serving. */
export const SidebarRecipeRow = memo(function SidebarRecipeRow({ recipe, onAdd }: SidebarRecipeRowProps) {
  const basis = useCarbDisplayBasis()
  // The ring and the text line both take these figures, so they agree on one serving.
  const macros = recipe.macrosPerServing
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it can only be dragged
    <div draggable onDragStart={dragsAs(RECIPE_DRAG_TYPE, recipe)} className={LIBRARY_ROW_CLASS}>
      <RowGrip />
      <MacroRing {...macros} emoji="🍳" />
      <span className="min-w-0 flex-1">
        <span className="wrap-anywhere block font-medium text-dense leading-4.5">{recipe.name}</span>
        <span className="block text-caption text-muted-foreground leading-4">
          {figuresText(macros, carbsForDisplay(macros.carbs, macros.fiber, basis))} / serving
        </span>
        <RowTags tags={recipe.tags.slice(0, 2)} />
      </span>
      <AddButton label={`Add ${recipe.name}`} onAdd={() => onAdd(recipe)} />
    </div>
  )
})

/**
 * Gives `false` for an empty list, so a row without tags gets no empty line or margin. The tag
 * text is the key, so the tags of one recipe have to differ.
 */
const RowTags = ({ tags }: { tags: string[] }) =>
  tags.length > 0 && (
    <span className="mt-0.5 flex flex-wrap gap-1">
      {tags.map((tag) => (
        <Badge key={tag} className="h-4.5 max-w-full shrink px-1.5">
          <span className="truncate">{tag}</span>
        </Badge>
      ))}
    </span>
  )

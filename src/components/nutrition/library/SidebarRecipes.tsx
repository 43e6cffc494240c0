/*
 * Shows the recipe tab: filters on top, then an error, a spinner or the list, with a count below
 * it. Stored recipes are preferred, and the plain list appears when there are none. Search text
 * and both sets of filters live in the caller and come in as props; each list derives its visible
 * rows from them and passes these to a virtual list. Adding goes back through the handlers in
 * `library`, while favourites are changed by a mutation here.
 */
import { useCallback, useMemo } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { Spinner } from '@/components/ui/Spinner'
import { useToggleRecipeFavourite } from '@/hooks/nutrition/useRecipes'
import { useTouchDragDrop } from '@/hooks/screen/touchDragDrop'
import { useDialog } from '@/hooks/useDialog'
import { useLatest } from '@/hooks/useLatest'
import type { BuilderRecipe, SidebarItem } from '@/lib/nutrition/builderFoods'
import {
  countRecipeFilters,
  filterPlainRecipes,
  filterSidebarItems,
  type LibraryRecipeFilters,
  NO_PLAIN_RECIPE_FILTERS,
  NO_RECIPE_FILTERS,
  type PlainRecipeFilters,
} from '@/lib/nutrition/libraryFilters'
import { RecipeDetailSheet } from '../recipes/RecipeDetailSheet'
import type { FoodRecipeSidebarProps } from './FoodRecipeSidebar'
import { ClearFilters, LibraryEmpty, LibraryFooter } from './libraryList'
import { SidebarRecipeFilters, SidebarRecipeTagFilters } from './SidebarRecipeFilters'
import { SidebarRecipeCard, SidebarRecipeRow } from './SidebarRecipeRows'

interface SidebarRecipesProps {
  library: FoodRecipeSidebarProps
  search: string
  filters: LibraryRecipeFilters
  /**
   * Takes a function from the old filters to the new, not a value, so that changes made in quick
   * succession build on one another.
   */
  setFilters: (change: (filters: LibraryRecipeFilters) => LibraryRecipeFilters) => void
  plainFilters: PlainRecipeFilters
  setPlainFilters: (change: (filters: PlainRecipeFilters) => PlainRecipeFilters) => void
}

/**
 * Row heights in pixels for the virtual list, which have to follow the styles of the rows. A card
 * is its 56px photo plus 6px of padding above and below: 56 + 12 = 68.
 */
const CARD_PX = 68
const ROW_PX = 56
/**
 * One array for the whole module, so the default for missing items is the same object at each
 * render.
 */
const NO_ITEMS: SidebarItem[] = []
const keyOf = (recipe: { id: string }) => recipe.id

/** The recipe tab of the library: cards of stored recipes, or a plain list where the caller has only those. */
export function SidebarRecipes(props: SidebarRecipesProps) {
  const { library, filters, setFilters, plainFilters, setPlainFilters } = props
  // `recipesFailed` is two things at once: set, it means that loading failed, and it is the
  // function that the retry button calls.
  const { sidebarItems = NO_ITEMS, availableRecipeTags, recipesFailed, isLoadingRecipes } = library
  // Judged by the items before filtering. A search without hits therefore stays with the cards and
  // their empty message, and doesn't switch to the plain list.
  const hasCards = sidebarItems.length > 0
  // Filter controls send just the fields that they change; the rest is kept from the latest
  // filters.
  const changeFilters = useCallback(
    (changes: Partial<LibraryRecipeFilters>) => setFilters((before) => ({ ...before, ...changes })),
    [setFilters],
  )
  const changePlainFilters = useCallback(
    (changes: Partial<PlainRecipeFilters>) => setPlainFilters((before) => ({ ...before, ...changes })),
    [setPlainFilters],
  )

  // Resets both sets, whichever is on screen, so that none stays behind if the tab changes from
  // one list to the other.
  function clearFilters() {
    setFilters(() => NO_RECIPE_FILTERS)
    setPlainFilters(() => NO_PLAIN_RECIPE_FILTERS)
  }

  // The order of the cases matters: a failure is shown before the spinner, and both before either
  // list, so that an empty library isn't reported while recipes are still loading.
  return (
    <>
      <div className="flex flex-col gap-2 px-3 py-2">
        {hasCards ? (
          <SidebarRecipeFilters filters={filters} onChange={changeFilters} availableTags={availableRecipeTags} />
        ) : (
          <SidebarRecipeTagFilters
            filters={plainFilters}
            onChange={changePlainFilters}
            availableTags={availableRecipeTags}
          />
        )}
        <ClearFilters count={countRecipeFilters(filters)} onClear={clearFilters} />
      </div>
      {recipesFailed ? (
        <LoadFailed what="Recipes" onRetry={recipesFailed} className="flex-1" />
      ) : isLoadingRecipes ? (
        <Spinner label="Loading recipes" className="mx-auto my-8 size-5" />
      ) : hasCards ? (
        <RecipeCards {...props} items={sidebarItems} />
      ) : (
        <PlainRecipes {...props} />
      )}
    </>
  )
}

const LIST_CLASS = 'min-h-0 flex-1 overflow-y-auto overscroll-contain px-2'

function RecipeCards({ library, items, search, filters }: SidebarRecipesProps & { items: SidebarItem[] }) {
  const listed = useMemo(() => filterSidebarItems(items, filters, search), [items, filters, search])
  // The subject is the item as it was when clicked. `opened` below looks up its id in the current
  // items and falls back to this copy if the item has left the list, so an open sheet keeps its
  // recipe.
  const detail = useDialog<SidebarItem>()
  const { mutate: toggleFavourite } = useToggleRecipeFavourite()
  // Read through a ref at the moment of the click. A new handler from the parent then reaches the
  // cards without giving `renderCard` a new identity.
  const addItem = useLatest(library.onAddSidebarItem)
  // Taken out of the dialog object so that `renderCard` can depend on this function alone.
  const showDetail = detail.show
  const renderCard = useCallback(
    (item: SidebarItem) => (
      <SidebarRecipeCard
        item={item}
        onOpen={showDetail}
        onAdd={(added) => addItem.current?.(added)}
        onToggleFavourite={({ id, isFavourite }) => toggleFavourite({ id, isFavourite: !isFavourite })}
      />
    ),
    [showDetail, addItem, toggleFavourite],
  )
  // As it is now: it may have got another photo meanwhile.
  const opened = items.find(({ id }) => id === detail.subject?.id) ?? detail.subject

  return (
    <>
      <div ref={useTouchDragDrop()} className={LIST_CLASS}>
        {listed.length === 0 && (
          <LibraryEmpty title="No recipes found">
            {countRecipeFilters(filters) > 0 || search
              ? 'Try adjusting your filters'
              : 'Create recipes to see them here'}
          </LibraryEmpty>
        )}
        <VirtualList items={listed} rowHeight={CARD_PX} getKey={keyOf} renderItem={renderCard} label="Recipes" />
      </div>
      <LibraryFooter>
        {listed.length} of {items.length} items
      </LibraryFooter>
      <RecipeDetailSheet {...detail.props} recipe={opened?.originalRecipe} />
    </>
  )
}

/**
 * The fallback for callers without stored recipes. It has its own filters and neither a detail
 * sheet nor favourites, and its rows are added or dragged as they are.
 */
function PlainRecipes({ library, search, plainFilters }: SidebarRecipesProps) {
  const { recipes, onAddRecipe } = library
  // Filtered anew just when the recipes, the filters or the search change, not at each render.
  const listed = useMemo(() => filterPlainRecipes(recipes, plainFilters, search), [recipes, plainFilters, search])
  const addRecipe = useLatest(onAddRecipe)
  // As with the cards, the handler is read from a ref. It is a required one here, so it is called
  // without a check.
  const renderRow = useCallback(
    (recipe: BuilderRecipe) => <SidebarRecipeRow recipe={recipe} onAdd={(added) => addRecipe.current(added)} />,
    [addRecipe],
  )
  return (
    <>
      <div ref={useTouchDragDrop()} className={LIST_CLASS}>
        {listed.length === 0 && (
          <LibraryEmpty title="No recipes found">
            {recipes.length > 0 ? 'Try adjusting your filters' : 'Create recipes to see them here'}
          </LibraryEmpty>
        )}
        <VirtualList items={listed} rowHeight={ROW_PX} getKey={keyOf} renderItem={renderRow} label="Recipes" />
      </div>
      <LibraryFooter>
        {listed.length} of {recipes.length} recipes
      </LibraryFooter>
    </>
  )
}

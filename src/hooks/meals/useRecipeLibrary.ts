/*
 * Holds the state of the recipe library and offers the actions on it. Search, filters and the
 * favourites switch shape the request; the answer is then matched by category and sorted by name
 * on the client. The resulting ids feed the selection, and the bulk actions take only recipes that
 * are both shown and ticked. Changing what is shown clears the selection, which is why the setters
 * are handed out wrapped.
 */
import { useMemo, useState } from 'react'
import { useBulkRequests } from '@/hooks/bulkRequests'
import { useOrgId } from '@/hooks/core/useOrgId'
import {
  useDeleteRecipe,
  useDuplicateRecipe,
  useRecipes,
  useToggleRecipeFavourite,
  useUpdateRecipe,
} from '@/hooks/nutrition/useRecipes'
import { useDebounced } from '@/hooks/useDebounced'
import { useListSelection } from '@/hooks/useListSelection'
import { readAnew } from '@/lib/core/cache'
import { countLibraryFilters, listFilters, NO_LIBRARY_FILTERS } from '@/lib/meals/libraryFilters'
import { createRecipe, deleteRecipe } from '@/lib/nutrition/api'
import { recipesChanged, recipesQuery } from '@/lib/nutrition/cache'
import { matchesAnyCategory, type Recipe } from '@/lib/nutrition/recipes'

/**
 * A fixed array keeps the memo below from running again on each render while there is no data.
 */
const NO_RECIPES: Recipe[] = []
/**
 * One collator serves all comparisons; it orders names by the rules of the user's language, not by
 * character codes.
 */
const byName = new Intl.Collator()

/** The library of recipes: what it is narrowed to, what is selected, and what can be done with that. */
export function useRecipeLibrary() {
  const orgId = useOrgId()
  const [search, setSearch] = useState('')
  const [favouritesOnly, setFavouritesOnly] = useState(false)
  const [filters, setFilters] = useState(NO_LIBRARY_FILTERS)

  // Typing goes first: the list follows when there is time.
  const wanted = useDebounced(search)
  // The memo hands the query the same object until something in it changes; the text in it is the
  // delayed one.
  const query = useRecipes(
    useMemo(() => ({ ...listFilters(filters), search: wanted, favouritesOnly }), [filters, wanted, favouritesOnly]),
  )
  // `filter` makes a new array, so the sort that follows doesn't reorder the cached answer, which
  // others may be reading. Without the filter step a copy would be needed.
  const recipes = useMemo(
    () =>
      (query.data ?? NO_RECIPES)
        .filter(({ category }) => matchesAnyCategory(category, filters.categories))
        .sort((a, b) => byName.compare(a.name, b.name)),
    [query.data, filters.categories],
  )
  const selection = useListSelection(useMemo(() => recipes.map(({ id }) => id), [recipes]))
  // Goes through the shown recipes, so bulk actions run in the order of the list.
  const selected = recipes.filter(({ id }) => selection.isSelected(id))
  const bulk = useBulkRequests(selection, recipesChanged)
  /** What is ticked and no longer shown must not be changed unseen. */
  const narrow =
    <Value>(set: (value: Value) => void) =>
    (value: Value) => {
      // Clears the selection even if the recipes shown stay the same.
      set(value)
      selection.clear()
    }

  return {
    query,
    recipes,
    selection,
    search,
    favouritesOnly,
    filters,
    filterCount: countLibraryFilters(filters),
    isNarrowed: search.trim() !== '' || favouritesOnly || countLibraryFilters(filters) > 0,
    setSearch: narrow(setSearch),
    setFavouritesOnly: narrow(setFavouritesOnly),
    setFilters: narrow(setFilters),
    // Resets all three at once through the bare setters, then clears the selection a single time.
    showAll() {
      setSearch('')
      setFavouritesOnly(false)
      setFilters(NO_LIBRARY_FILTERS)
      selection.clear()
    },

    renaming: useUpdateRecipe(),
    duplication: useDuplicateRecipe(),
    deletion: useDeleteRecipe(),
    starring: useToggleRecipeFavourite(),
    isBusy: bulk.isBusy,
    // Reads the recipe again before copying, so the copy has its present content and not that of a
    // list loaded earlier.
    duplicateSelected: () =>
      bulk.run(selected, async ({ id }) => createRecipe(copyOf(await readAnew(recipesQuery(orgId), id), orgId)), {
        done: 'Duplicated',
        item: 'recipe',
        failed: 'Failed to duplicate recipes',
      }),
    deleteSelected: () =>
      bulk.run(selected, (recipe) => deleteRecipe(recipe.id), {
        done: 'Deleted',
        item: 'recipe',
        failed: 'Failed to delete recipes',
      }),
  }
}

/** The figures are copied with the foods that they belong to. */
const copyOf = (recipe: Recipe, org_id: string): Partial<Recipe> => {
  // These fields belong to the one stored recipe and are left out of the copy. Without `is_system`
  // and with the new `org_id`, a copy of a platform recipe becomes the organisation's own; it
  // doesn't start as a favourite either. 'Oats' is copied as 'Oats (Copy)'.
  const { id, revision, created_at, updated_at, is_system, is_favourite, ...content } = recipe
  return { ...content, org_id, name: `${recipe.name} (Copy)` }
}

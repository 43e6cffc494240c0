/*
 * Lists recipes for picking, with the typed search text kept here and the choice handed straight
 * to the caller. SearchList gets the text and the filter function and calls back for both typing
 * and picking. Rows show the number of ingredients and rounded calories: with perServing, 900 kcal
 * over 4 servings reads 225 kcal/serving, and missing or zero servings count as 1.
 */
import { useCallback, useState } from 'react'
import { SearchList } from '@/components/ui/lists/SearchList'
import { matchesSearch } from '@/lib/base/search'
import { pluralize } from '@/lib/base/text'
import type { SidebarItem } from '@/lib/nutrition/builderFoods'

interface RecipeChoiceProps {
  recipes: SidebarItem[]
  onPick: (recipe: SidebarItem) => void
  /** Shows the calories of one serving in place of the whole recipe's. */
  perServing?: boolean
}

/** The recipes of the library, to find one by typing. */
export function RecipeChoice({ recipes, onPick, perServing = false }: RecipeChoiceProps) {
  const [search, setSearch] = useState('')
  // Only the name is matched. The function keeps its identity until the recipes change, so typing
  // alone doesn't hand SearchList a new one.
  const find = useCallback((text: string) => recipes.filter(({ name }) => matchesSearch(text, name)), [recipes])
  return (
    <SearchList
      label="Recipes"
      placeholder="Search recipes..."
      search={search}
      onSearchChange={setSearch}
      find={find}
      getKey={(recipe) => recipe.id}
      onPick={onPick}
      rowHeight={48}
      empty={
        recipes.length === 0
          ? 'No saved recipes yet. Create recipes in the Recipes page to use them here.'
          : 'No recipes found'
      }
      renderItem={({ name, macros, originalRecipe }) => (
        <span className="min-w-0">
          <span className="wrap-anywhere block font-medium text-dense">{name}</span>
          <span className="block text-caption text-muted-foreground tabular-nums">
            {pluralize(originalRecipe.ingredients_json?.length ?? 0, 'item')} ·{' '}
            {perServing
              ? `${Math.round(macros.calories / Math.max(1, originalRecipe.servings || 1))} kcal/serving`
              : `${Math.round(macros.calories)} kcal`}
          </span>
        </span>
      )}
    />
  )
}

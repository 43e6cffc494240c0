/*
 * Shows the recipe library as cards or a table, with search, favourites, filters, bulk actions, a
 * detail sheet and an editor. The library hook supplies the recipes, the selection and the
 * mutations, and the page passes them on to the views through one memoized set of tools. The
 * editor's code is loaded on demand and warmed up when a recipe is opened or the pointer reaches
 * the add button. Both the buttons and a URL parameter open the editor through one small hook,
 * where null stands for a new recipe and an id for an existing one.
 */
import { ChefHat, Plus, SearchX, Star } from 'lucide-react'
import { Suspense, startTransition, useEffect, useMemo, useState } from 'react'
import { useLocation, useSearchParams } from 'react-router'
import { LibraryFilterPanel, LibraryFilters } from '@/components/meals/library/LibraryFilters'
import { RecipeCards } from '@/components/meals/recipes/RecipeCards'
import type { RecipeTools } from '@/components/meals/recipes/RecipeMenu'
import { RecipePhotoBatchControl } from '@/components/meals/recipes/RecipePhotoBatchControl'
import { RecipeTable } from '@/components/meals/recipes/RecipeTable'
import { RecipeDetailSheet } from '@/components/nutrition/recipes/RecipeDetailSheet'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Chip } from '@/components/ui/Chip'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { BulkActionBar } from '@/components/ui/library/BulkActionBar'
import { LibrarySkeletonGrid } from '@/components/ui/library/LibrarySkeletonGrid'
import { PageHeader } from '@/components/ui/PageHeader'
import { MobileListToolbar } from '@/components/ui/phone/MobileListToolbar'
import { preloadable } from '@/components/ui/preloadable'
import { SearchField } from '@/components/ui/SearchField'
import { type ViewMode, ViewToggle } from '@/components/ui/ViewToggle'
import { useAuth } from '@/hooks/core/useAuth'
import { usePhoneLayout } from '@/hooks/layout'
import { useRecipeLibrary } from '@/hooks/meals/useRecipeLibrary'
import { useDialog } from '@/hooks/useDialog'
import { useLatest } from '@/hooks/useLatest'
import { cn } from '@/lib/base/classes'
import { NO_LIBRARY_FILTERS } from '@/lib/meals/libraryFilters'
import type { Recipe } from '@/lib/nutrition/recipes'

/**
 * The dynamic import keeps the editor out of the page's own code until it is needed. The dialog is
 * a named export, so the loader has to pick it out of the module.
 */
const RecipeEditorDialog = preloadable(
  async () => (await import('@/components/meals/recipes/RecipeEditorDialog')).RecipeEditorDialog,
)

/**
 * Only a head start, so its failure is swallowed here; without the catch, a failed download would
 * surface as an unhandled rejection.
 */
const preloadEditor = () => void RecipeEditorDialog.preload().catch(() => {})

/** The coach's recipes, and those of the platform. */
export default function MealsAndRecipes() {
  const isPhone = usePhoneLayout()
  const [viewMode, setViewMode] = useState<ViewMode>('cards')
  const library = useRecipeLibrary()
  const { query, recipes, selection, favouritesOnly, setFavouritesOnly } = library
  // Holds the recipe as it was when opened; the lookup by id below swaps in the current record.
  // The held one remains the fallback when the recipe is no longer in the list, for example after
  // a search has narrowed it.
  const detail = useDialog<Recipe>()
  const editor = useEditorDialog()
  // The sheet can lead on to the editor, so the editor's code starts loading while the recipe is
  // being read.
  const open = (recipe: Recipe) => {
    preloadEditor()
    detail.show(recipe)
  }
  const tools = useRecipeTools(library, { onOpen: open, onEdit: editor.edit })
  const add = { label: 'Add New', onClick: editor.add }
  // The record may have changed since it was opened, as by a new photo.
  const opened = recipes.find(({ id }) => id === detail.subject?.id) ?? detail.subject

  // The detail sheet is mounted from the start, while the editor waits until it was opened once
  // and then stays mounted. Its Suspense has no fallback and wraps the editor alone, so loading
  // that code does not hide the list. Skeleton, error and empty state depend on the first load; a
  // later failed refetch leaves the recipes on screen.
  return (
    <div className="flex flex-col gap-4 phone:gap-3">
      <PageHeader
        title="Recipes"
        subtitle="Build your recipe library"
        actions={
          !isPhone && (
            <>
              <RecipePhotoBatchControl />
              <Button onClick={add.onClick} onPointerEnter={preloadEditor}>
                <Plus />
                {add.label}
              </Button>
            </>
          )
        }
      />
      {isPhone ? (
        <MobileListToolbar
          searchValue={library.search}
          onSearchChange={library.setSearch}
          searchPlaceholder="Search recipes..."
          filtersSheet={<LibraryFilters filters={library.filters} onChange={library.setFilters} />}
          filterCount={library.filterCount}
          onClearFilters={() => library.setFilters(NO_LIBRARY_FILTERS)}
          chips={
            <Chip
              noChevron
              icon={<Star className={cn(favouritesOnly && 'fill-current')} />}
              variant={favouritesOnly ? 'primary' : 'picker'}
              aria-pressed={favouritesOnly}
              onClick={() => setFavouritesOnly(!favouritesOnly)}
            >
              Favourites
            </Chip>
          }
          viewMode={viewMode}
          onViewModeChange={setViewMode}
          moreTitle="Recipe photos"
          moreContent={<RecipePhotoBatchControl />}
          fab={add}
        />
      ) : (
        <div className="flex flex-wrap items-center gap-2">
          <SearchField
            placeholder="Search recipes..."
            value={library.search}
            onChange={library.setSearch}
            className="min-w-48 flex-1"
          />
          <Button
            variant={favouritesOnly ? 'default' : 'outline'}
            title={favouritesOnly ? 'Show all recipes' : 'Show favourites only'}
            aria-pressed={favouritesOnly}
            onClick={() => setFavouritesOnly(!favouritesOnly)}
          >
            <Star className={cn(favouritesOnly && 'fill-current')} />
            Favourites
          </Button>
          <LibraryFilterPanel filters={library.filters} onChange={library.setFilters} />
          <ViewToggle viewMode={viewMode} onViewModeChange={setViewMode} />
        </div>
      )}

      {query.isPending && <LibrarySkeletonGrid />}
      {query.isLoadingError && (
        <Card>
          <LoadFailed what="Recipes" error={query.error} onRetry={query.refetch} busy={query.isFetching} />
        </Card>
      )}
      {query.data && recipes.length === 0 && (
        <Card>
          {library.isNarrowed ? (
            <EmptyState
              icon={<SearchX />}
              title="No recipes found"
              description="Nothing matches this search or filter."
            >
              <Button variant="outline" size="sm" onClick={library.showAll}>
                Clear search and filters
              </Button>
            </EmptyState>
          ) : (
            <EmptyState
              icon={<ChefHat />}
              title="No recipes found"
              description="Start building your recipe library"
              action={{ label: 'Create Your First Recipe', onClick: editor.add }}
            />
          )}
        </Card>
      )}
      {recipes.length > 0 && viewMode === 'cards' && (
        <RecipeCards recipes={recipes} selectedIds={selection.selectedIds} tools={tools} />
      )}
      {recipes.length > 0 && viewMode === 'list' && (
        <RecipeTable recipes={recipes} selection={selection} tools={tools} />
      )}

      <BulkActionBar
        count={selection.selectedCount}
        entityLabel="recipe"
        busy={library.isBusy}
        onClear={selection.clear}
        onDuplicate={library.duplicateSelected}
        onDelete={() => void library.deleteSelected()}
        deleteDescription="This action cannot be undone. This will permanently delete the selected recipes."
      />
      <RecipeDetailSheet
        {...detail.props}
        recipe={opened}
        onEdit={
          opened && tools.canEdit(opened)
            ? () => {
                // The sheet closes before the editor opens, so the two do not lie on top of each
                // other. The whole callback is undefined for a recipe this user may not edit.
                detail.close()
                editor.edit(opened.id)
              }
            : undefined
        }
      />
      <Suspense>
        {editor.wasOpened && <RecipeEditorDialog {...editor.props} recipeId={editor.subject ?? null} />}
      </Suspense>
    </div>
  )
}

/** The recipe editor, for a recipe or for a new one. `?new=1` in the URL opens it once. */
function useEditorDialog() {
  const dialog = useDialog<string | null>()
  const { show } = dialog
  const { pathname } = useLocation()
  const [params, setParams] = useSearchParams()
  // Both the path and the exact value count: '?new=1' on another path, or '?new=2' on this one,
  // opens nothing.
  const isAsked = pathname === '/nutrition/meals-and-recipes' && params.get('new') === '1'

  useEffect(() => {
    if (!isAsked) return
    // As a transition, opening lets React keep the current screen while the editor's code is still
    // loading.
    startTransition(() => show(null))
    // Taking the parameter away makes isAsked false, so a reload does not open the editor again.
    // Replacing the history entry keeps the back button from returning to the URL that asks for
    // it.
    setParams(
      (before) => {
        // Removes this one parameter and leaves the others: '?new=1&tab=a' becomes '?tab=a'.
        before.delete('new')
        return before
      },
      { replace: true },
    )
  }, [isAsked, setParams, show])

  return {
    ...dialog,
    // Null is a real subject here, meaning a new recipe, and the page passes it on as recipeId.
    add: () => startTransition(() => show(null)),
    edit: (recipeId: string) => startTransition(() => show(recipeId)),
  }
}

type Library = ReturnType<typeof useRecipeLibrary>

/** They stay the same between renders, so that only the cards render that changed. */
function useRecipeTools(library: Library, open: Pick<RecipeTools, 'onOpen' | 'onEdit'>): RecipeTools {
  // The handlers below read this ref when they are called, not when they are created. They can
  // therefore keep their identity and still reach the library and callbacks of the latest render;
  // using library directly would tie them to an old one or force a new object on every render.
  const latest = useLatest({ ...library, ...open })
  // Read outside the ref because the views must render again when it changes. The three plain
  // values from here on are dependencies of the memo for that reason.
  const isDuplicating = library.duplication.isPending
  const isDeleting = library.deletion.isPending
  // The strict comparison turns a missing user or flag into false, so nobody counts as an operator
  // while the user is unknown.
  const isOperator = useAuth().user?.is_super_admin === true
  return useMemo(
    () => ({
      onOpen: (recipe) => latest.current.onOpen(recipe),
      onEdit: (id) => latest.current.onEdit(id),
      onToggle: (id) => latest.current.selection.toggle(id),
      // The new value is the opposite of what the passed recipe shows: a recipe displayed as a
      // favourite sends isFavourite false.
      onStar: ({ id, is_favourite }) => latest.current.starring.mutate({ id, isFavourite: !is_favourite }),
      // Sends the name the user saw along with the new one, and returns the promise so that the
      // caller can wait for the outcome.
      onRename: (id, name, seen) => latest.current.renaming.mutateAsync({ id, name, was: { name: seen } }),
      onDuplicate: (recipe) => latest.current.duplication.mutate(recipe),
      onDelete: (id) => latest.current.deletion.mutate(id),
      // Recipes marked is_system can be edited by an operator alone; all others are editable for
      // whoever sees them here. The detail sheet asks this same function before it offers editing.
      canEdit: (recipe) => isOperator || !recipe.is_system,
      isDuplicating,
      isDeleting,
    }),
    [latest, isDuplicating, isDeleting, isOperator],
  )
}

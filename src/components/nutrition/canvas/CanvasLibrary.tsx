/*
 * Feeds one plan state to the food and recipe sidebar, either in place beside the meals or inside
 * a bottom sheet. Lists, filters and loading flags come from `state.library`, while what the coach
 * adds goes straight to the handlers of `state.canvas`. The sheet renders the in-place version, so
 * its wiring exists once and a change there reaches both.
 */
import { useCallback } from 'react'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { type PlanCanvas, targetLabel } from '@/hooks/nutrition/usePlanCanvas'
import { useLatest } from '@/hooks/useLatest'
import { FoodRecipeSidebar } from '../library/FoodRecipeSidebar'

/** The library beside the meals. Its props stay the same while the coach types in the plan. */
export function CanvasLibrary({
  state,
  className,
  resizable = false,
}: {
  state: PlanCanvas
  className?: string
  resizable?: boolean
}) {
  const { library, canvas } = state
  const latest = useLatest(library)
  // Reads `latest.current` when called, not when rendered. The callback therefore depends on the
  // holder alone and stays the same function, yet runs the newest fetch.
  const loadMore = useCallback(() => latest.current.loadMoreFoods(), [latest])
  const retryFoods = useCallback(() => latest.current.refetchFoods(), [latest])
  const retryRecipes = useCallback(() => latest.current.refetchRecipes(), [latest])
  // Each failure prop carries the retry function itself once its error flag is set, and the falsy
  // flag otherwise.
  return (
    <FoodRecipeSidebar
      foods={library.sidebarFoods}
      recipes={library.recipes}
      sidebarItems={library.sidebarItems}
      availableRecipeTags={library.sidebarItemTags}
      onAddFood={canvas.onAddFood}
      onAddRecipe={canvas.onAddRecipe}
      onAddSidebarItem={canvas.onAddSidebarItem}
      onFoodQueryChange={library.setFoodFilters}
      hasMoreFoods={library.hasMoreFoods}
      onLoadMoreFoods={loadMore}
      isLoadingFoods={library.foodsLoading}
      isFetchingMoreFoods={library.isFetchingMoreFoods}
      totalFoods={library.totalFoods}
      isLoadingRecipes={library.recipesLoading}
      foodsFailed={library.foodsError && retryFoods}
      recipesFailed={library.recipesError && retryRecipes}
      className={className}
      resizable={resizable}
    />
  )
}

/** The same on a phone, where a tap on "+" takes the place of dragging. */
export function LibrarySheet({
  state,
  open,
  onOpenChange,
}: {
  state: PlanCanvas
  open: boolean
  onOpenChange: (open: boolean) => void
}) {
  // Without a target the subtitle asks for a meal first.
  const { target } = state
  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      title="Library"
      subtitle={target ? `Tap + to add to ${targetLabel(target)}` : 'Add a meal first'}
      showClose
      data-library-sheet=""
      className="h-[85%] [@media(max-height:499px)]:h-full"
      bodyClassName="flex flex-col overflow-hidden p-0"
    >
      <CanvasLibrary state={state} className="w-full min-w-0 flex-1 border-l-0 max-md:flex" />
    </BottomSheet>
  )
}
